/*
 * Turns a horizontal pull into the held actions MoveLeft and MoveRight. Press, drag, drop,
 * release, cancel and disabling lead to Pull, which sets the knob's offset and both actions
 * together, so that the picture and the walking agree. OnUpdate separately fades the stick and its
 * key chips in or out, depending on whether the pointer is in use.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>A stick for walking with the mouse. It is visible while the player uses the mouse instead of the keys.</summary>
public sealed class TouchStick : Widget
{
    const float Knob = 54, Dead = 8, MaxPull = 44, TouchMargin = 24, FadeSeconds = 0.2f;

    HeldAction left = null!, right = null!;
    Group keys = null!;
    Sprite? groove, knob;
    float pull, shown;

    public TouchStick() => TakesInput = true;

    protected override void OnCreate()
    {
        var input = Stage.Service<Input>();
        // Starts at the final value, so that there is no fade when the stick appears.
        shown = input.IsByPointer ? 1 : 0;
        (left, right) = (new(input, InputHandler.MoveLeft), new(input, InputHandler.MoveRight));
        keys = this.Put<Group>("keys", new(0, 0, Width, Height));
        KeyChip.PutOn(keys, InputHandler.MoveLeft, new(0, Height / 2));
        KeyChip.PutOn(keys, InputHandler.MoveRight, new(Width, Height / 2));
    }

    protected override void OnPress(Vector2 at) => Pull(at, held: true);
    /// <summary>
    /// Accepts a drag in any direction, though Pull uses only its horizontal part.
    /// </summary>
    protected override bool TakesDrag(Vector2 way) => true;
    protected override void OnDrag(Vector2 at, Vector2 by) => Pull(at, held: true);
    protected override void OnDrop(Vector2 at) => Pull(at, held: false);
    protected override void OnRelease(bool inside) => Pull(default, held: false);
    protected override void OnCancel() => Pull(default, held: false);

    protected override void OnDisable()
    {
        base.OnDisable();
        // Lets go of a direction that is still held, or it would outlast the stick.
        if (pull != 0) Pull(default, held: false);
    }

    void Pull(Vector2 at, bool held)
    {
        // A point 60 to the right of the centre gives 44 and holds right. One 5 to the right moves
        // the knob but holds neither action, because 5 is within Dead.
        pull = held ? Math.Clamp(Object.ToLocal(at).X - Area.Centre.X, -MaxPull, MaxPull) : 0;
        left.Hold(pull < -Dead);
        right.Hold(pull > Dead);
    }

    protected override void OnUpdate()
    {
        // The full fade takes 0.2 seconds; a step of 0.05 seconds changes shown by 0.25.
        keys.Alpha = shown = Math.Clamp(shown + Time.RealDelta / (Stage.Service<Input>().IsByPointer ? FadeSeconds : -FadeSeconds), 0, 1);
    }

    public override bool Contains(Vector2 point) => Area.Inflate(TouchMargin).Contains(point);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (shown <= 0) return;
        painter.Draw(groove ??= HudArt.Groove(Width, Height), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint.Fade(shown));
        painter.Draw(knob ??= Paper.Round(Knob, Pigment.Slate), Matrix3x2.CreateTranslation(Area.Centre + new Vector2(pull - Knob / 2, -Knob / 2)) * transform,
            Tint.Fade(shown));
    }
}
