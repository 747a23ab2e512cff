using System.Numerics;

namespace Krelo.Engine;

/// <summary>Rays of light from one point, longer than any screen. Only one ray is painted, and drawn repeatedly: a picture of all of them would take long to
/// paint.</summary>
public sealed class LightRays : Widget
{
    const int Count = 14;
    const float Long = 1150, Wide = 230;

    /// <summary>The sprite of a ray, to paint it in advance.</summary>
    public static Sprite Ray => Stage.Current.Service<Art>().Paint("paper/ray", new(Long, Wide),
        canvas => new Cutout("ray").FillOnly(Colour.White, Brush.Shape($"0,{Wide / 2}! {Long},0! {Long},{Wide}!")).Draw(canvas));

    static readonly Vector2[] seen = [new(0, Wide / 2 - 2), new(Long, -2), new(Long, Wide + 2), new(0, Wide / 2 + 2)];      // the rest of the sprite is empty

    Sprite? ray;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        ray ??= Ray;
        painter.BeginNewCalls();                                  // separate draw calls, because large rotated quads would slow down those below
        for (int i = 0; i < Count; i++)
            painter.Draw(ray, seen, Matrix3x2.CreateTranslation(0, -Wide / 2) * Matrix3x2.CreateScale(1, i % 2 == 0 ? 1 : 0.58f)
                * Matrix3x2.CreateRotation(i * MathF.Tau / Count + 0.05f * MathF.Sin(i * 2.4f)) * transform, Tint);
        painter.BeginNewCalls();
    }
}
