using System.Numerics;

namespace Krelo.Engine;

/// <summary>The moving parts of a land. Their drawings are the groups of "alive.svg", each at its place on a layer; "alive.txt" defines how they move.
/// Everything depends only on the time, so that the same moment always looks the same.</summary>
public sealed class LandMotion
{
    /// <summary>How far a part may extend beyond the ends of its layer, in px.</summary>
    public const float Reach = 420;
    const float Round = 2 * MathF.PI;

    readonly Art art;
    readonly List<MovingPart> parts;

    LandMotion(Art art, List<MovingPart> parts)
    {
        this.art = art;
        this.parts = parts;
    }

    /// <summary>Reads the moving parts of a land in content/art/lands. Null if there are none.</summary>
    public static LandMotion? Of(Stage stage, string land, TimeOfDay hour = TimeOfDay.Day)
    {
        string file = Path.Combine(stage.Options.Content, "art", "lands", land, "alive");
        if (hour == TimeOfDay.Evening && File.Exists(file + "_late.txt")) file += "_late";
        return File.Exists(file + ".txt")
            ? new(stage.Service<Art>(), MovingPart.Read(file + ".txt", $"lands/{land}/{Path.GetFileName(file)}", Journal.Error))
            : null;
    }

    /// <summary>All drawings with a fixed place on a layer, for showing the land as a still picture.</summary>
    public IEnumerable<Sprite> Still(int sheet, bool behind) =>
        parts.Where(p =>
            p.Sheet == sheet && p.IsBehind == behind && p.At.Length == 0 && p.Motion is not (Motion.Blow or Motion.Glow)).Select(p => p.SpriteOf(art));

    /// <summary>Draws the moving parts of one layer, either those behind or those in front of it.</summary>
    /// <param name="where">Transforms the layer into screen units.</param>
    /// <param name="copy">The number of the copy, if the layer repeats; -1 if it doesn't.</param>
    public void Draw(Painter painter, int sheet, bool behind, in Matrix3x2 where, float width, int copy, in WindState air, BentGrass? bentGrass = null,
        Colour? tint = null)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            var part = parts[i];
            if (part.Sheet != sheet || part.IsBehind != behind) continue;
            var sprite = part.SpriteOf(art);
            if (!painter.Prepare(sprite)) continue;
            var one = new Moment(painter, part, sprite, width, copy, air, bentGrass, tint ?? Colour.White);
            if (part.Motion == Motion.Blow) { one.DrawLeaves(where, i); continue; }
            for (int at = 0; at < Math.Max(part.At.Length, 1); at++) one.Draw(where, at, i * 1.7f + at * 2.4f + copy * 0.9f);
        }
    }

    /// <summary>Draws a part at one moment.</summary>
    readonly ref struct Moment(Painter painter, MovingPart part, Sprite sprite, float width, int copy, WindState air, BentGrass? bentGrass, Colour tint)
    {
        readonly Box box = sprite.Bounds;
        bool IsAlone => copy < 0;
        float Start => IsAlone ? 0 : copy * width;

        public void Draw(in Matrix3x2 where, int at, float own)
        {
            var move = part.At.Length == 0 ? default : part.At[at] - box.Centre;
            if (float.IsNaN(move.Y)) move.Y = 0;
            if (part.Motion is Motion.Drift or Motion.Fly) move += DriftOffset(move.X, own);
            var place = Matrix3x2.CreateTranslation(move) * where;
            if (part.Motion is Motion.Hang or Motion.Swing && box.Y < 0) place = FromAbove(place);
            if (!IsSeen(place)) return;
            float swing = part.Every <= 0 ? 0 : (float)(air.Time / part.Every % 100) * Round + own, x = Start + move.X + box.Centre.X;
            switch (part.Motion)                           // all multiples of swing below are whole turns after 100 turns, when it begins anew
            {
                case Motion.Still or Motion.Drift: painter.Draw(sprite, place, tint); break;
                case Motion.Swing:
                    float angle = part.By * (MathF.Sin(swing) * (0.3f + air.Gust(x)) + air.Wind * air.Gust(x)) * Angles.ToRadians;
                    painter.Draw(sprite, Matrix3x2.CreateRotation(-angle, new(box.Centre.X, box.Y)) * place, tint);
                    break;
                case Motion.Glow:
                    painter.Draw(sprite, place, tint.Fade(0.62f + 0.2f * MathF.Sin(swing) + 0.18f * MathF.Sin(swing * 2.7f + 1) * MathF.Sin(swing * 0.37f)));
                    break;
                case Motion.Rise:
                    DrawSteam(place, swing / Round, own);
                    DrawSteam(place, swing / Round + 0.5f, own + 2);
                    break;
                case Motion.Hang: Bend(place, 1, 5, swing, x, own); break;
                case Motion.Stand: Bend(place, 4, 6, swing, x, own); break;
                case Motion.Flags: Bend(place, 12, 2, swing, x, own); break;
                case Motion.Pennant: Bend(place, 10, 1, swing, x, own); break;
                case Motion.Fly: Bend(place, 2, 1, swing, x, own); break;
                case Motion.Grass: Bend(place, 1, 3, swing, x, own); break;
            }
        }

        /// <summary>The movement of clouds and birds, which come back at the other end. Birds stay together, but not in step.</summary>
        Vector2 DriftOffset(float from, float own)
        {
            float span = IsAlone ? width + 2 * box.Width : width, start = IsAlone ? -box.Width : 0, first = box.X + from;
            double x = first + part.Speed * air.Time;
            if (part.Motion == Motion.Fly) x += 9 * Wave(0.21f, own);
            return new((float)(start + (x - start) % span) - first, part.Motion == Motion.Fly ? 5 * Wave(0.33f, own * 2) : 0);
        }

        /// <summary>If the window is higher than the layer, moves parts that hang from the upper edge up to that of the window.</summary>
        Matrix3x2 FromAbove(in Matrix3x2 transform)
        {
            float gap = Vector2.Transform(new(box.X, 0), transform).Y - painter.Visible.Y;
            return gap > 0 ? transform * Matrix3x2.CreateTranslation(0, -gap) : transform;
        }

        bool IsSeen(in Matrix3x2 transform)
        {
            var low = Vector2.Transform(new(box.X, box.Y), transform);
            var high = Vector2.Transform(new(box.Right, box.Bottom), transform);
            var seen = painter.Visible;
            const float More = 60;
            return high.X > seen.X - More && low.X < seen.Right + More && high.Y > seen.Y - More && low.Y < seen.Bottom + More;
        }

        // ---- bending

        void Bend(in Matrix3x2 transform, int columns, int rows, float swing, float x, float own)
        {
            Span<Vector2> above = stackalloc Vector2[columns + 1], below = stackalloc Vector2[columns + 1];
            float gust = air.Gust(x), press = part.Motion == Motion.Grass && bentGrass != null ? bentGrass.At(x) : 0;
            Vector2 cell = new(box.Width / columns, box.Height / rows);
            for (int row = 0; row <= rows; row++)
            {
                for (int column = 0; column <= columns; column++)
                {
                    var share = new Vector2((float)column / columns, (float)row / rows);
                    below[column] = new Vector2(box.X, box.Y) + share * box.Size + Push(share, swing, gust, press, own);
                }
                for (int column = 0; row > 0 && column < columns; column++)
                    painter.Stretch(sprite, new(box.X + column * cell.X, box.Y + (row - 1) * cell.Y, cell.X, cell.Y),
                        [above[column], above[column + 1], below[column + 1], below[column]], transform, tint);
                below.CopyTo(above);
            }
        }

        /// <summary>How far a point of the drawing is moved. It is given by its share of the width and height.</summary>
        Vector2 Push(Vector2 at, float swing, float gust, float press, float own)
        {
            float by = part.By, lean = air.Wind * (0.3f + gust) * 1.5f;
            switch (part.Motion)
            {
                case Motion.Hang:
                    float low = at.Y * MathF.Sqrt(at.Y), away = by * low * (lean + (0.25f + 0.5f * gust) * MathF.Sin(swing - at.Y * 1.5f));
                    return new(away, -MathF.Abs(away) * 0.2f);
                case Motion.Stand:
                    float high = (1 - at.Y) * MathF.Sqrt(1 - at.Y), far = by * high * (lean + (0.15f + 0.4f * gust) * MathF.Sin(swing));
                    float rustle = by * 0.22f * (0.4f + gust) * MathF.Min(high * 4, 1);
                    return new(far + rustle * MathF.Sin(swing * 1.9f - at.X * 5 + at.Y * 3),
                        MathF.Abs(far) * 0.1f + rustle * MathF.Sin(swing * 1.6f + at.X * 6));
                case Motion.Flags:
                    float free = MathF.Sin(at.X * MathF.PI), beat = swing * 1.3f - at.X * 11;
                    return new(by * at.Y * free * (lean * 0.8f + (0.2f + 0.6f * gust) * MathF.Sin(beat)),
                        by * 0.4f * free * MathF.Sin(swing * 0.6f) * (0.3f + gust));
                case Motion.Pennant:
                    float along = by < 0 ? 1 - at.X : at.X, loose = along * MathF.Sqrt(along), slack = 0.5f * MathF.Max(0, 1 - gust);
                    return new(-by * 0.5f * loose * slack, MathF.Abs(by) * loose * ((0.35f + 0.4f * gust) * MathF.Sin(swing - along * 7) + slack));
                case Motion.Fly:
                    float tip = MathF.Abs(at.X - 0.5f) * 2, rest = Math.Clamp(Wave(0.45f, own * 1.9f) * 2 + 0.7f, 0, 1);
                    float wing = (0.35f + MathF.Sin(swing)) * rest;
                    return new((0.5f - at.X) * MathF.Abs(wing) * by * 0.5f, by * wing * (tip - 0.35f));
                default:
                    float top = (1 - at.Y) * MathF.Sqrt(1 - at.Y), bent = Math.Clamp(lean + (0.15f + 0.35f * gust) * MathF.Sin(swing) + press * 3.5f, -4, 4);
                    return new(by * top * bent, by * top * MathF.Abs(bent) * 0.45f);
            }
        }

        /// <summary>Draws steam, which begins low, curls upwards and dissolves while the next cloud begins.</summary>
        void DrawSteam(in Matrix3x2 transform, float round, float own)
        {
            const int Rows = 8;
            float life = round - MathF.Floor(round), strength = MathF.Sin(life * MathF.PI);
            float up = part.By * (0.5f - life), grow = 0.82f + 0.3f * life, middle = box.Centre.X;
            var faded = tint.Fade(strength * strength);
            Vector2 left = default, right = default;
            for (int row = 0; row <= Rows; row++)
            {
                float down = (float)row / Rows, high = 1 - down, wave = life * 5 - high * 3.6f + own;
                float curl = part.By * 0.3f * high * MathF.Sin(wave) + air.Wind * high * high * part.By * 1.1f, half = box.Width / 2 * grow;
                var (l, r) = (new Vector2(middle - half + curl, box.Y + down * box.Height + up * (0.35f + high)),
                    new Vector2(middle + half + curl, box.Y + down * box.Height + up * (0.35f + high)));
                if (row > 0)
                    painter.Stretch(sprite, new(box.X, box.Y + (row - 1f) / Rows * box.Height, box.Width, box.Height / Rows), [left, right, r, l], transform,
                        faded);
                (left, right) = (l, r);
            }
        }

        /// <summary>Draws leaves in the wind: a few on a fair day, all of them in a storm. Each falls slowly, turns over, and appears again at the
        /// top.</summary>
        public void DrawLeaves(in Matrix3x2 where, int seed)
        {
            for (int i = 0; i < part.Count; i++)
            {
                float chance = Fraction((seed + 1) * 0.7548f + i * 0.5698f), other = Fraction((seed + 1) * 0.3247f + i * 0.7549f);
                float shown = Math.Clamp((0.25f + 0.9f * MathF.Abs(air.Wind)) * part.Count - i, 0, 1);
                if (shown == 0) return;
                float fall = Fraction(chance + air.Time * part.Speed * (0.7f + 0.6f * other) / (part.Between.Bottom - part.Between.Top));
                float x = width * Fraction(other + air.Distance * (0.45f + 0.3f * chance) / width + 0.012f * Wave(0.9f, i * 2));
                float y = part.Between.Top + (part.Between.Bottom - part.Between.Top) * fall + 12 * Wave(1.3f, i * 1.7f);
                float turn = (float)(air.Time * (0.8f + other) % Round) + i * 2, flat = Wave(1.7f + chance, i);
                shown *= Math.Clamp(MathF.Min(fall, 1 - fall) * 8, 0, 1) * (IsAlone ? Math.Clamp(MathF.Min(x, width - x) / 80, 0, 1) : 1);
                painter.Draw(sprite,
                    Matrix3x2.CreateTranslation(-box.Centre) * Matrix3x2.CreateScale(1, 0.25f + 0.75f * MathF.Abs(flat)) * Matrix3x2.CreateRotation(turn)
                        * Matrix3x2.CreateTranslation(x, y) * where,
                    tint.Fade(shown));
            }
        }

        float Wave(float pace, float from) => (float)Math.Sin(air.Time * pace + from);

        static float Fraction(double value) => (float)(value - Math.Floor(value));
    }
}
