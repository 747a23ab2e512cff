using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Walks where the mouse pulls it. It is seen from a click until a key is pressed.</summary>
public sealed class TouchStick : Widget
{
    const float Knob = 68, Dead = 12, Most = 46, Fading = 0.2f;

    HeldKey left = null!, right = null!;
    Group keys = null!;
    Sprite? ground, ring, knob;
    Vector2 pull;
    bool isHeld, isShown;
    float shown;

    public TouchStick() => TakesInput = true;

    protected override void OnCreate()
    {
        var input = Stage.Service<Input>();
        (left, right) = (new(input, InputHandler.MoveLeft), new(input, InputHandler.MoveRight));
        keys = this.Put<Group>("keys", new(0, 0, Width, Height));
        KeyChip.PutOn(keys, InputHandler.MoveLeft, new(6, Height / 2));
        KeyChip.PutOn(keys, InputHandler.MoveRight, new(Width - 6, Height / 2));
    }

    protected override void OnPress(Vector2 at) => Pull(at, held: true);
    protected override bool TakesDrag(Vector2 way) => true;
    protected override void OnDrag(Vector2 at, Vector2 by) => Pull(at, held: true);
    protected override void OnDrop(Vector2 at) => Pull(at, held: false);
    protected override void OnRelease(bool inside) => Pull(default, held: false);
    protected override void OnCancel() => Pull(default, held: false);

    protected override void OnDisable()
    {
        base.OnDisable();
        if (isHeld) Pull(default, held: false);
    }

    void Pull(Vector2 at, bool held)
    {
        (isHeld, pull) = (held, default);
        if (held)
        {
            var way = Object.ToLocal(at) - Area.Centre;
            pull = way * MathF.Min(1, Most / MathF.Max(1, way.Length()));
        }
        left.Hold(pull.X < -Dead);
        right.Hold(pull.X > Dead);
    }

    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        if (input.PointerDown) isShown = true;
        else if (input is { AnyKeyPressed: true, PointerReleased: false }) isShown = false;
        keys.Alpha = shown = Math.Clamp(shown + Time.RealDelta / (isShown ? Fading : -Fading), 0, 1);
    }

    public override bool Contains(Vector2 point) => Vector2.DistanceSquared(point, Area.Centre) <= Width * Width * 0.4f;

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        if (shown <= 0) return;
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * place;
        painter.Draw(ground ??= HudArt.StickGround(Width), corner, Tint.Fade(shown));
        painter.Draw(ring ??= Paper.Ring(Width, 13, Pigment.White), corner, Tint.Fade(shown * 0.75f));
        painter.Draw(knob ??= Paper.Round(Knob, Pigment.Slate), Matrix3x2.CreateTranslation(Area.Centre + pull - new Vector2(Knob / 2)) * place, Tint.Fade(shown * 0.92f));
    }
}
