using System.Numerics;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.MatchUi;

/// <summary>Drawings that only the HUD uses.</summary>
static class HudArt
{
    static Art Art => Stage.Current.Service<Art>();

    /// <summary>Returns the area in which a drawing fills a square around a point.</summary>
    public static Box FitInSquare(Sprite drawing, Vector2 middle, float side)
    {
        var size = drawing.Size * (side / MathF.Max(drawing.Size.X, drawing.Size.Y));
        return new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
    }

    /// <summary>Returns a polygon with twelve corners around a point, for cropping portraits.</summary>
    public static Vector2[] Circle(Vector2 middle, float radius) => [.. Enumerable.Range(0, 12).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
        return middle + new Vector2(cos, sin) * radius;
    })];

    static Sprite Paint(string key, float w, float h, float x, float y, Func<Cutout> cut, float margin = 8) => Art.Paint("match/" + key, new(w, h), canvas =>
    {
        canvas.Translate(x, y);
        cut().Draw(canvas);
    }, margin);

    /// <summary>The golden arrow that leads to the next section.</summary>
    public static Sprite Onward => Paint("onward", 148, 100, 74, 50, () => new Cutout("onward", weight: 6) { Hair = 2 }
        .Fill(Pigment.Gold, "-62,-17! -20,-24 18,-22! 12,-50! 40,-28 74,0! 38,30 10,50! 16,22! -20,24 -66,20! -48,8! -74,2! -50,-6!", shade: 8)
        .Line("#fff3b0", "-40,-10 -10,-14 20,-12", 6));

    /// <summary>A wind sock that points to the right.</summary>
    public static Sprite WindSock => Paint("sock", 47, 40, 3, 20, () => new Cutout("sock", weight: 3)
        .Fill(Pigment.Umber, "-3,-20! 3,-20! 3,20! -3,20!", shade: 2).Fill(Pigment.White, "3,-18! 44,-11! 44,3! 3,6!", shade: 4)
        .FillOnly(Pigment.Vermilion, "12,-17! 22,-15! 22,5! 12,6!").FillOnly(Pigment.Vermilion, "33,-13! 44,-11! 44,3! 33,4!"));

    /// <summary>The ground behind the action buttons. Its lower edge lies outside the screen.</summary>
    public static Sprite Ledge(float w) => Paint($"ledge {w}", w, 60, 0, 0, () => new Cutout("ledge", weight: 4)
        .Fill(Pigment.Purse, Brush.Sheet(0, 0, w, 84, radius: 18, bend: 1.2f, seed: 3), shade: 0)
        .Line(Pigment.Ochre, $"16,7 {w / 2},6 {w - 16},7", 2.4f, Taper.Blunt));

    /// <summary>The empty place of a locked button.</summary>
    public static Sprite LockedButton(float size) => Paint($"hollow {size}", size, size, size / 2, size / 2, () =>
    {
        float r = size * 0.42f;
        var hole = Brush.Sheet(-r, -r, 2 * r, 2 * r, r, bend: 0.6f, seed: 3);
        return new Cutout("hollow", weight: 3.5f).Fill(Pigment.Trough, hole, shade: 0)
            .FillOnly(Pigment.Ink.Fade(0.45f), Brush.Cut(hole, Brush.Moved(hole, 0, 5)));
    });

    /// <summary>The groove in which the stick moves to the left and to the right.</summary>
    public static Sprite Groove(float w, float h) =>
        Paint($"groove {w} {h}", w, h, 0, 0, () =>
            new Cutout("groove", weight: 4).Fill(Pigment.Purse, Brush.Sheet(0, 0, w, h, h / 2, bend: 0.8f, seed: 3), shade: 0));

    /// <summary>A flash over a round button.</summary>
    public static Sprite Flash(float size) => Art.Paint($"match/flash {size}", new(size, size), canvas =>
    {
        using var paint = new SKPaint { Color = new(Pigment.White.R, Pigment.White.G, Pigment.White.B), IsAntialias = true };
        canvas.DrawCircle(size / 2, size / 2, size / 2, paint);
    });
}
