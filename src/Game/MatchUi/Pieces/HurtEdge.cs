using System.Numerics;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.MatchUi;

/// <summary>Red edges of the screen that show damage. They reach further inwards the more a hit costs, and stay while the hero has little health.</summary>
public sealed class HurtEdge : Widget
{
    const float AppearSeconds = 0.06f, FadeSeconds = 0.4f, Strength = 0.9f;
    /// <summary>Reach after a light hit, and with little health; and the share of health whose loss gives the full reach.</summary>
    const float MinReach = 0.3f, WeakReach = 0.6f, FullReachLoss = 0.15f;
    const int EdgeDepth = 72;

    readonly Sprite?[] sides = new Sprite?[4];
    float visibleReach, hitReach;

    /// <summary>True while the hero was hit a moment ago.</summary>
    public bool IsHit { get; set; }
    /// <summary>True while the hero has little health.</summary>
    public bool IsWeak { get; set; }

    /// <summary>How far the edges reach inwards, from 0 to 1.</summary>
    public float Reach => MathF.Max(IsHit ? MathF.Max(MinReach, hitReach) : 0, IsWeak ? WeakReach : 0);

    /// <summary>Reports a hit. <paramref name="share"/> is the lost share of the hero's health.</summary>
    public void ReportHit(float share) => hitReach = MathF.Max(hitReach, MathF.Min(1, share / FullReachLoss));

    protected override void OnUpdate()
    {
        float goal = Reach;
        if (!IsHit) hitReach = 0;
        visibleReach = visibleReach < goal ? MathF.Min(goal, visibleReach + Time.RealDelta / AppearSeconds) : MathF.Max(goal, visibleReach - Time.RealDelta / FadeSeconds);
    }

    protected override void OnResized() => Array.Clear(sides);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (visibleReach <= 0) return;
        float outside = (1 - visibleReach) * EdgeDepth / 2;            // the rest stays outside the screen
        var grown = Matrix3x2.CreateScale(1 + 2 * outside / Width, 1 + 2 * outside / Height, Area.Centre) * transform;
        for (int i = 0; i < sides.Length; i++)
        {
            var part = Side(i);
            painter.Draw(sides[i] ??= PaintSide(i, part), Matrix3x2.CreateTranslation(Area.X + part.X, Area.Y + part.Y) * grown,
                Tint.Fade(MathF.Min(1, visibleReach * 1.4f) * Strength));
        }
    }

    /// <summary>Returns the area of one edge. The middle of the screen is left out, because drawing it would only cost time.</summary>
    Box Side(int side) => side switch
    {
        0 => new(0, 0, Width, EdgeDepth),
        1 => new(0, Height - EdgeDepth, Width, EdgeDepth),
        2 => new(0, EdgeDepth, EdgeDepth, Height - 2 * EdgeDepth),
        _ => new(Width - EdgeDepth, EdgeDepth, EdgeDepth, Height - 2 * EdgeDepth),
    };

    Sprite PaintSide(int side, Box part)
    {
        var all = Size;
        return Stage.Service<Art>().Paint($"match/hurt{side} {all}", part.Size, canvas =>
        {
            canvas.ClipRect(new(0, 0, part.Width, part.Height));
            canvas.Translate(-part.X, -part.Y);
            using var paint = new SKPaint { IsAntialias = true };
            var chance = new Random(5);
            foreach (var (deep, colour, alpha) in new[] { (62f, Pigment.Vermilion, 0.5f), (34f, Pigment.Vermilion.Shade(), 0.6f) })
            {
                paint.Color = new(colour.R, colour.G, colour.B, (byte)(alpha * 255));
                using var frame = Brush.Cut(Brush.Sheet(-9, -9, all.X + 18, all.Y + 18, radius: 1, bend: 0), Brush.Shape(Strokes(chance, deep, all)));
                canvas.DrawPath(frame, paint);
            }
        });
    }

    /// <summary>Returns the outline of short brush strokes along all four sides, as points for <see cref="Brush.Shape"/>: "x,y x,y!", where "!" makes
    /// a corner.</summary>
    static string Strokes(Random chance, float deep, Vector2 all)
    {
        var text = new System.Text.StringBuilder();
        void Side(Vector2 from, Vector2 way, Vector2 inward, float length)
        {
            for (float t = 30; t < length - 40;)
            {
                float step = 26 + chance.Next(46), high = deep * (0.35f + 0.65f * (float)chance.NextDouble());
                Vector2 foot = from + way * t + inward * deep * 0.16f, tip = from + way * (t + step * 0.72f) + inward * high;
                text.Append(FormattableString.Invariant($"{foot.X:0},{foot.Y:0} {tip.X:0},{tip.Y:0}! "));
                t += step;
            }
        }
        Side(default, Vector2.UnitX, Vector2.UnitY, all.X);
        Side(new(all.X, 0), Vector2.UnitY, -Vector2.UnitX, all.Y);
        Side(all, -Vector2.UnitX, -Vector2.UnitY, all.X);
        Side(new(0, all.Y), -Vector2.UnitY, Vector2.UnitX, all.Y);
        return text.ToString().TrimEnd();
    }
}
