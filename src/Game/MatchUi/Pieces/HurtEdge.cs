using System.Numerics;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.MatchUi;

/// <summary>Pain comes in from the edges of the picture, never over the figures: a scratch a little, a bad blow all the way. It stays while the hero is
/// nearly beaten.</summary>
public sealed class HurtEdge : Widget
{
    const float In = 0.06f, Out = 0.4f, Strength = 0.9f;
    /// <summary>How much of it a scratch shows, and being nearly beaten; and the share of his health that shows all of it.</summary>
    const float Least = 0.3f, Weak = 0.6f, Worst = 0.15f;
    const int Deep = 72;

    readonly Sprite?[] sides = new Sprite?[4];
    float shown, pain;

    /// <summary>He has just been hit.</summary>
    public bool IsHit { get; set; }
    /// <summary>Little is left of him.</summary>
    public bool IsWeak { get; set; }

    /// <summary>How far it comes in just now, from 0 to 1.</summary>
    public float Reach => MathF.Max(IsHit ? MathF.Max(Least, pain) : 0, IsWeak ? Weak : 0);

    /// <summary>What a blow has cost, as a share of his health.</summary>
    public void Feel(float share) => pain = MathF.Max(pain, MathF.Min(1, share / Worst));

    protected override void OnUpdate()
    {
        float goal = Reach;
        if (!IsHit) pain = 0;
        shown = shown < goal ? MathF.Min(goal, shown + Time.RealDelta / In) : MathF.Max(goal, shown - Time.RealDelta / Out);
    }

    protected override void OnResized() => Array.Clear(sides);

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        if (shown <= 0) return;
        float outside = (1 - shown) * Deep / 2;            // what isn't felt stays behind the edge
        var grown = Matrix3x2.CreateScale(1 + 2 * outside / Width, 1 + 2 * outside / Height, Area.Centre) * place;
        for (int i = 0; i < sides.Length; i++)
        {
            var part = Side(i);
            painter.Draw(sides[i] ??= PaintSide(i, part), Matrix3x2.CreateTranslation(Area.X + part.X, Area.Y + part.Y) * grown,
                Tint.Fade(MathF.Min(1, shown * 1.4f) * Strength));
        }
    }

    /// <summary>The middle of the picture stays free: it would only cost time.</summary>
    Box Side(int side) => side switch
    {
        0 => new(0, 0, Width, Deep),
        1 => new(0, Height - Deep, Width, Deep),
        2 => new(0, Deep, Deep, Height - 2 * Deep),
        _ => new(Width - Deep, Deep, Deep, Height - 2 * Deep),
    };

    Sprite PaintSide(int side, Box part)
    {
        var all = Size;
        return Stage.Service<Art>().Paint($"match/hurt {side} {all}", part.Size, canvas =>
        {
            canvas.ClipRect(new(0, 0, part.Width, part.Height));
            canvas.Translate(-part.X, -part.Y);
            using var paint = new SKPaint { IsAntialias = true };
            var chance = new Random(5);
            foreach (var (deep, colour, alpha) in new[] { (62f, Pigment.Vermilion, 0.5f), (34f, Pigment.Vermilion.Shade(), 0.6f) })
            {
                paint.Color = new(colour.R, colour.G, colour.B, (byte)(alpha * 255));
                using var frame = Brush.Cut(Brush.Sheet(-9, -9, all.X + 18, all.Y + 18, 1, 0), Brush.Shape(Strokes(chance, deep, all)));
                canvas.DrawPath(frame, paint);
            }
        });
    }

    /// <summary>Short wet strokes along all four sides; each ends in a point that leans forward.</summary>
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
