using System.Numerics;

namespace Krelo.Engine;

/// <summary>Draws a brush stroke along the path of a figure's weapon while it cuts. Afterwards only bristles are left, which fade out.</summary>
public sealed class WeaponStroke : VisibleComponent
{
    // seconds after the blade has stopped cutting: until the bristles appear, and until they are gone
    const float HoldSeconds = 0.03f, GoneAfter = 0.13f;

    Figure? figure;
    double latest;
    float sinceCut;

    public Colour Colour { get; set; } = Pigment.Vermilion;

    public WeaponStroke() => Order = DrawLayers.Effects - 1;

    protected internal override void OnStart() => figure = Get<Figure>();

    protected internal override void OnLateUpdate()
    {
        if (figure is not { IsFrozen: false } || figure.WeaponTrail is not [.., var last]) return;       // during hit-stop, the stroke stands still as well
        sinceCut = last.Time == latest ? sinceCut + Stage.Clock.Delta : 0;
        latest = last.Time;
    }

    /// <summary>The figure reports the path in world coordinates, so the object's own position doesn't matter.</summary>
    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (figure == null || sinceCut >= GoneAfter || figure.WeaponTrail is not { Length: > 3 } all || Renderer.Of(Stage).Camera is not { } camera)
            return;
        int first = all.Length - 1;                        // finds the start of the last attack: each has a path of its own
        while (first > 0 && all[first].Time - all[first - 1].Time < 1.5 * Clock.Tick) first--;
        var smear = all[first..];
        if (smear.Length < 4) return;

        var look = PixelsToWorld * camera.View(camera.InterpolatedPosition(Stage.Clock.Interpolation));
        Span<Ribbon.Point> path = stackalloc Ribbon.Point[36];
        float blade = 0, whole = 0, gone = 0;
        for (int i = 1; i < smear.Length; i++) whole += Vector2.Distance(smear[i - 1].Tip, smear[i].Tip);
        for (int i = 0, at = 0; i < path.Length; i++)      // in equal steps, whatever the speed of the blade, so that curves stay round
        {
            float goal = whole * i / (path.Length - 1), step = Vector2.Distance(smear[at].Tip, smear[at + 1].Tip);
            while (gone + step < goal && at < smear.Length - 2)
            {
                gone += step;
                at++;
                step = Vector2.Distance(smear[at].Tip, smear[at + 1].Tip);
            }
            var a = smear[at];
            var b = smear[at + 1];
            var way = step > 0 ? Math.Clamp((goal - gone) / step, 0, 1) : 0;
            Vector2 tip = Vector2.Lerp(a.Tip, b.Tip, way) * new Vector2(1, -1) * Camera.PixelsPerUnit,
                grip = Vector2.Lerp(a.Grip, b.Grip, way) * new Vector2(1, -1) * Camera.PixelsPerUnit;
            float length = Vector2.Distance(tip, grip);
            path[i] = new(tip, length > 0 ? (tip - grip) / length : default);
            blade = MathF.Max(blade, length);
        }
        var stroke = Stage.Service<BrushMarks>().Ribbon(Colour, sinceCut > HoldSeconds);
        float fade = sinceCut <= HoldSeconds ? 1 : 1 - (sinceCut - HoldSeconds) / (GoneAfter - HoldSeconds);
        Ribbon.Draw(painter, stroke, path, Math.Clamp(blade / 120, 0.4f, 1.4f), look, Colour.White.Fade(fade));
    }
}
