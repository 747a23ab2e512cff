using System.Numerics;

namespace Krelo.Engine;

/// <summary>Paints the way of a figure's weapon through the air while it cuts; then only the hairs remain, and go.</summary>
public sealed class WeaponStroke : Drawn
{
    const float Hold = 0.03f, Gone = 0.13f;                // seconds after the blade has stopped cutting

    Figure? figure;
    double latest;
    float still;

    public Colour Colour { get; set; } = Pigment.Vermilion;

    public WeaponStroke() => Order = Bands.Effects - 1;

    protected internal override void OnStart() => figure = Get<Figure>();

    protected internal override void OnLateUpdate()
    {
        if (figure == null || figure.Smear is not [.., var last]) return;
        still = last.Time == latest ? still + Stage.Clock.Delta : 0;
        latest = last.Time;
    }

    /// <summary>The figure tells the path in the space of the world, so the object's own place doesn't matter.</summary>
    public override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (figure == null || still >= Gone || figure.Smear is not { Length: > 3 } all || Renderer.Of(Stage).Camera is not { } camera) return;
        int first = all.Length - 1;                        // of the last blow: the one before has a path of its own
        while (first > 0 && all[first].Time - all[first - 1].Time < 1.5 * Clock.Tick) first--;
        var smear = all[first..];
        if (smear.Length < 4) return;

        var look = WorldArt * camera.View(camera.Seen(Stage.Clock.Between));
        Span<Ribbon.Point> path = stackalloc Ribbon.Point[20];
        float blade = 0;
        for (int i = 0; i < path.Length; i++)
        {
            float at = i * (smear.Length - 1) / (float)(path.Length - 1);
            var (a, b, way) = (smear[(int)at], smear[Math.Min((int)at + 1, smear.Length - 1)], at - (int)at);
            Vector2 tip = Vector2.Lerp(a.Tip, b.Tip, way) * new Vector2(1, -1) * Camera.PixelsPerUnit, grip = Vector2.Lerp(a.Grip, b.Grip, way) * new Vector2(1, -1) * Camera.PixelsPerUnit;
            float length = Vector2.Distance(tip, grip);
            path[i] = new(tip, length > 0 ? (tip - grip) / length : default);
            blade = MathF.Max(blade, length);
        }
        var stroke = Stage.Service<BrushMarks>().Ribbon(Colour, still > Hold);
        float fade = still <= Hold ? 1 : 1 - (still - Hold) / (Gone - Hold);
        Ribbon.Draw(painter, stroke, path, Math.Clamp(blade / 120, 0.4f, 1.4f), look, Colour.White.Fade(fade));
    }
}
