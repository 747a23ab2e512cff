using System.Numerics;

namespace Krelo.Engine;

/// <summary>The gold rim around the focused widget.</summary>
public sealed partial class Focus
{
    const float MoveTime = 0.08f, Straight = 24;

    Box from, shown;
    Widget? rimOn;
    Sprite? rim;
    float radius;
    double since;

    /// <summary>Draws the rim, below its widget. It moves there from the one that was focused before.</summary>
    internal void DrawRim(Painter painter, Widget under)
    {
        if (!IsShown) { rimOn = null; return; }
        var to = ScreenBoundsOf(under);
        if (under != rimOn)
        {
            from = rimOn == null ? to : shown;
            since = stage.Clock.RealNow;
            rimOn = under;
            rim = null;
        }
        float t = Ease.OutQuad.At((float)(stage.Clock.RealNow - since) / MoveTime);
        shown = new(from.X + (to.X - from.X) * t, from.Y + (to.Y - from.Y) * t, from.Width + (to.Width - from.Width) * t,
            from.Height + (to.Height - from.Height) * t);
        if (rim == null || radius != under.Radius) { rim = Rim(under.Radius); radius = under.Radius; }
        painter.Slice(rim, shown, radius, Matrix3x2.Identity, Colour.White);
    }

    /// <summary>One sprite for widgets of all sizes. It is hollow, so that it can surround transparent ones.</summary>
    Sprite Rim(float radius) => stage.Service<Art>().Paint($"widgets/rim {radius:0.#}", new(2 * radius + Straight), canvas =>
    {
        const float gap = 2, wide = 7, low = 2;            // low: the rim is wider at the bottom, where the ink of a button would hide it
        canvas.ClipPath(Around(-1, 0), SkiaSharp.SKClipOperation.Difference, antialias: true);
        new Cutout("focus", weight: 2).Fill(Pigment.Gold, Around(wide, low), shade: 0).FillOnly(Pigment.Ink, Around(gap, 0)).Draw(canvas, 0);

        SkiaSharp.SKPath Around(float by, float down)
        {
            float side = 2 * radius + Straight + 2 * by;
            return Brush.Sheet(-by - down / 2, -by, side + down / 2, side + down, MathF.Max(0, radius + by), bend: 0, seed: 3);
        }
    }, margin: 16);
}
