using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Rays of light about one point, longer than any screen. A drawing of them all would take long to paint: it is one ray, laid down again and again.</summary>
sealed class LightRays : Widget
{
    const int Count = 14;
    const float Long = 1150, Wide = 230;

    public static Sprite Ray => Engine.Stage.Current.Service<Art>().Paint("charms/ray", new(Long, Wide),
        canvas => new Cutout("ray").Flat(Colour.White, Brush.Shape($"0,{Wide / 2}! {Long},0! {Long},{Wide}!")).Draw(canvas));

    Sprite? ray;

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        ray ??= Ray;
        for (int i = 0; i < Count; i++)
            painter.Draw(ray, Matrix3x2.CreateTranslation(0, -Wide / 2) * Matrix3x2.CreateScale(1, i % 2 == 0 ? 1 : 0.58f)
                * Matrix3x2.CreateRotation(i * MathF.Tau / Count + 0.05f * MathF.Sin(i * 2.4f)) * place, Tint);
    }
}
