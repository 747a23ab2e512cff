/*
 * Builds a stroke sprite and a text block on the first paint that needs them and keeps both in
 * cached. New text or text size goes through Fit, which sets Width; a new colour or a resize only
 * empties the cache, so the next Paint rebuilds it. WipeIn animates Painted, which Paint turns
 * into a clip.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>A title on a brush stroke, which is as wide as the text needs. It can be wiped in from the left.</summary>
public sealed class Title : Widget
{
    (Sprite? Stroke, TextBlock? Text) cached;
    string text = "";
    Colour colour = Pigment.Vermilion;
    float size = 28;

    public string Text { get => text; set { if (text != value) { text = value; Fit(); } } }
    public Colour Colour { get => colour; set { colour = value; cached = default; } }
    public Colour TextColour { get; set { field = value; cached = default; } } = Pigment.White;
    public float TextSize { get => size; set { size = value; Fit(); } }
    /// <summary>The smallest width, for short texts.</summary>
    public float MinWidth { get; set; } = 260;
    /// <summary>The visible share, from 0 to 1.</summary>
    public float Painted { get; set; } = 1;

    TextStyle Style => new(size, Face.Display, TextColour, colour.Rim(), size * 0.11f, Align.Centre, ShrinkToFit: true);

    void Fit()
    {
        // Needed even though OnResized does the same: an unchanged Width raises no resize, and the
        // old text would stay.
        cached = default;
        // Rounds up to a multiple of 8: text 200 wide at Height 50 gives 305, so 312.
        Width = MathF.Max(MinWidth, MathF.Ceiling((Stage.Service<Typesetter>().Measure(text, Style).X + Height * 2.1f) / 8) * 8);
    }

    public TweenRun WipeIn(float delay = 0)
    {
        // Hides the title at once, also during the delay.
        Painted = 0;
        return Tween.Value(Object, 0, 1, 0.14f, t => Painted = t, Ease.InOutSine).Delay(delay);
    }

    protected override void OnResized() => cached = default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (Painted <= 0) return;
        cached.Stroke ??= Paper.Swash(Width, Height, colour);
        if (Painted < 1)
        {
            // The margin of 20 keeps paint beyond the area visible; at Width 300, half painted
            // ends exactly mid-stroke.
            var seen = new Box(Area.X - 20, Area.Y - 20, (Width + 40) * Painted, Height + 40);
            Vector2 a = Vector2.Transform(new(seen.X, seen.Y), transform), b = Vector2.Transform(new(seen.Right, seen.Bottom), transform);
            painter.Clip(Box.FromEdges(a.X, a.Y, b.X, b.Y));
        }
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(cached.Stroke, corner, Tint);
        cached.Text ??= Stage.Service<Typesetter>().Set(text, Style, new(Width - Height * 1.3f, Height));
        cached.Text.Draw(painter, Matrix3x2.CreateTranslation(Height * 0.53f, 0) * corner, Tint);
    }
}
