/*
 * Supplies the two immutable values that the drawing code passes around, a colour and a rectangle.
 * Colours keep straight alpha through fading, mixing and parsing, and are multiplied by it only on
 * the way to the graphics device. Boxes store corner and size, and derive their edges from these.
 * Neither type checks its values on construction, so a box can have a negative size.
 */
using System.Globalization;

namespace Krelo.Engine;

/// <summary>A colour with straight alpha; each channel from 0 to 255.</summary>
public readonly record struct Colour(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Colour White = new(255, 255, 255), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    /// <summary>
    /// Whole-number constants pick the byte constructor instead: new(1, 1, 1) is almost black,
    /// new(1f, 1f, 1f) is white.
    /// </summary>
    public Colour(float r, float g, float b, float a = 1) : this(Byte(r), Byte(g), Byte(b), Byte(a)) { }

    /// <summary>
    /// Clamping keeps the cast from overflowing, and adding 0.5 rounds to the nearest step: 0.5
    /// becomes 128.
    /// </summary>
    static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);

    public float Alpha => A / 255f;

    /// <summary>Perceived brightness, from 0 to 1.</summary>
    public float Brightness => (0.299f * R + 0.587f * G + 0.114f * B) / 255;

    public Colour Fade(float alpha) => this with { A = Byte(alpha * A / 255f) };

    public static Colour Mix(Colour from, Colour to, float amount)
    {
        // The difference is an int, so it may be negative: from 200 to 100 by 0.25 gives 175.
        byte MixChannel(byte a, byte b) => (byte)(a + (b - a) * Math.Clamp(amount, 0, 1) + 0.5f);
        return new(MixChannel(from.R, to.R), MixChannel(from.G, to.G), MixChannel(from.B, to.B), MixChannel(from.A, to.A));
    }

    /// <summary>
    /// Division by 255 lets white leave the other colour unchanged; fractions are dropped, so 128 *
    /// 128 gives 64.
    /// </summary>
    public static Colour operator *(Colour a, Colour b) =>
        new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255), (byte)(a.A * b.A / 255));

    /// <summary>Parses "#rrggbb" and "#rrggbbaa"; the number sign is optional.</summary>
    public static Colour Parse(string text) => TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour.");

    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        colour = White;
        text = text.TrimStart('#');
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits))
            return false;
        // Appends full alpha, so that both forms unpack alike: ff8000 becomes ff8000ff.
        if (text.Length == 6) bits = bits << 8 | 255;
        colour = new((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;
    }

    public static implicit operator Colour(string text) => Parse(text);

    /// <summary>The colour multiplied by its alpha, as the graphics device needs it.</summary>
    internal Microsoft.Xna.Framework.Color Premultiplied =>
        A == 255 ? new(R, G, B, A) : new((byte)(R * A / 255), (byte)(G * A / 255), (byte)(B * A / 255), A);

    public override string ToString() => $"#{R:x2}{G:x2}{B:x2}{A:x2}";
}

/// <summary>A rectangle, given by its corner and size.</summary>
public readonly record struct Box(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;
    public System.Numerics.Vector2 Centre => new(X + Width / 2, Y + Height / 2);
    public System.Numerics.Vector2 Size => new(Width, Height);
    public bool IsEmpty => Width <= 0 || Height <= 0;

    /// <summary>
    /// Right and bottom edges are excluded, so a point on the border of two adjoining boxes belongs
    /// to one only.
    /// </summary>
    public bool Contains(System.Numerics.Vector2 p) => p.X >= X && p.X < Right && p.Y >= Y && p.Y < Bottom;
    public bool Overlaps(in Box b) => X < b.Right && b.X < Right && Y < b.Bottom && b.Y < Bottom;
    public Box Inflate(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    public static Box FromEdges(float left, float top, float right, float bottom) => new(left, top, right - left, bottom - top);
    /// <summary>
    /// Boxes that lie apart give a negative size, which IsEmpty reports: spans 0 to 10 and 20 to 30
    /// give width -10.
    /// </summary>
    public static Box Common(in Box a, in Box b) =>
        FromEdges(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Min(a.Right, b.Right), MathF.Min(a.Bottom, b.Bottom));
}
