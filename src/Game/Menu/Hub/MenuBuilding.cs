using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>A building of the main menu that opens a window. While it is locked it is drawn as a pencil sketch. Its origin is the middle of its lower
/// edge.</summary>
public sealed class MenuBuilding : Pressable, ILocalized
{
    const float PaintTime = 0.9f;

    Sprite? painted, sketch, open;
    Picture sign = null!, padlock = null!;
    Label words = null!;
    string name = "";
    string? unlockStage;
    bool next;
    double paintedSince = -10;
    string drawing = "";

    /// <summary>Path of the drawing, such as "places/shop". The sketch is "places/shop_sketch".</summary>
    public string Drawing
    {
        get => drawing;
        set
        {
            drawing = value;
            painted = null;
            sketch = null;
        }
    }

    /// <summary>Whether there is a second drawing, such as "places/side-doors_open", for the hovered building.</summary>
    public bool Opens { get; set; }
    /// <summary>Scale of the drawing.</summary>
    public float DrawingScale { get; set; } = 0.62f;

    /// <summary>Further area that can be clicked, relative to the origin.</summary>
    public Box ExtraClickArea { get; set; }
    public override bool Contains(Vector2 point) => base.Contains(point) || ExtraClickArea.Contains(point);

    protected override bool IgnoresLeftoverPress => true;

    /// <summary>Adds a sign with the name.</summary>
    /// <param name="board">Area of the sign, relative to the upper left corner.</param>
    public void Build(string name, Box board)
    {
        this.name = name;
        sign = this.Put<Picture>("sign", board, p =>
        {
            p.Sprite = Paper.Plate(board.Width, board.Height, Pigment.White, radius: 8, shade: 4, weight: 3.2f);
            p.Fit = PictureFit.Native;
        });
        words = sign.Put<Label>("name", new(7, 0, board.Width - 14, board.Height - 1), l => l.Style = MenuText.Heading(17, align: Align.Centre));
        padlock = sign.Put<Picture>("lock", new(board.Width / 2 - 36, board.Height / 2 - 11, 22, 22), p => p.Sprite = Paper.Icon("lock", 22));
        UpdateText();
    }

    void UpdateText()
    {
        words.Text = unlockStage ?? Localize.GetLocalizedString(name);
        words.Colour = unlockStage != null ? Pigment.Umber : Pigment.Ink;
        words.Frame = words.Frame with { X = unlockStage != null ? 24 : 7 };
        padlock.Object.Show(unlockStage != null);
    }

    void ILocalized.OnLocalize() => UpdateText();

    /// <param name="why">Why it is locked; null unlocks it.</param>
    /// <param name="stage">The stage that unlocks it, such as "1-10". The sign shows it.</param>
    /// <param name="isNext">True for the building that is unlocked next: its sign is golden.</param>
    public void Close(string? why, string? stage = null, bool isNext = false)
    {
        IsDisabled = why != null;
        DisabledReason = why;
        unlockStage = why != null ? stage : null;
        next = why != null && isNext;
        UpdateText();
    }

    /// <summary>Number in the red dot: 0 hides it, below 0 it shows "!".</summary>
    public int Waiting
    {
        get => sign.Dot().Count;
        set
        {
            var dot = sign.Dot();
            dot.Frame = new(sign.Width - 8, -11, 20, 20);
            dot.Count = value;
        }
    }

    /// <summary>Unlocks it, with an animation that paints it.</summary>
    public void PaintIn()
    {
        Close(why: null);
        paintedSince = Stage.Clock.RealNow;
    }

    /// <summary>Unfolds the building from the ground.</summary>
    public void PopUp(float delay)
    {
        Object.Scale = new(1, 0.02f);
        Tween.Value(Object, 0, 1, 0.32f,
            t => Object.Scale = new(1, t < 0.6f ? 1.06f * Ease.OutQuad.At(t / 0.6f) : 1.06f - 0.06f * Ease.InOutSine.At((t - 0.6f) / 0.4f)),
            Ease.Linear).Delay(delay);
    }

    protected override Vector2 ExtraOffset => default;

    protected override void OnLookChanged()
    {
        painted = null;
        sketch = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        painted ??= Stage.Service<Art>().Get(drawing);
        float lit = HighlightAmount, size = DrawingScale * (1 + 0.035f * lit - 0.02f * PressAmount),
            wet = Math.Clamp((float)(Stage.Clock.RealNow - paintedSince) / PaintTime, 0, 1);
        var foot = Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(Area.Centre.X, Area.Bottom) * transform;
        sign.Tint = Colour.Mix(Colour.White, Pigment.Gold, next ? 0.55f : 0.7f * lit);
        if (IsDisabled || wet < 1) painter.Draw(sketch ??= Stage.Service<Art>().Get(drawing + "_sketch"), foot, Tint);
        if (IsDisabled) return;
        var part = painted.Canvas;
        if (wet < 1) part = part with { Width = part.Width * wet };
        if (wet < 1) painter.Draw(painted, part, part, foot, Tint); else painter.Draw(painted, foot, Tint);
        if (lit > 0 && Opens) painter.Draw(open ??= Stage.Service<Art>().Get(drawing + "_open"), foot, Tint.Fade(lit));
        else if (lit > 0) painter.Draw(painted, foot, Tint.Fade(0.24f * lit), 1, Pigment.Gold.Lighten());
    }
}
