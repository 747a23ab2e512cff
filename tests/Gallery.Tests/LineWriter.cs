using System.Globalization;
using System.Numerics;
using System.Text;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Composes a line. Numbers are rounded to integers.</summary>
sealed class LineWriter
{
    readonly StringBuilder text = new();

    public LineWriter Add(string word)
    {
        text.Append(word);
        return this;
    }

    public LineWriter Add(float number)
    {
        text.Append(CultureInfo.InvariantCulture, $" {RoundToInteger(number)}");
        return this;
    }

    public LineWriter Add(Vector2 place) => Add(place.X).Add(place.Y);

    public LineWriter Add(Colour colour)
    {
        Add($" {colour.R:x2}{colour.G:x2}{colour.B:x2}");
        return colour.A == 255 ? this : Add(colour.A / 16f);
    }

    /// <summary>Rounds with a threshold that few numbers are close to: many are halves or thirds.</summary>
    public static long RoundToInteger(double number) => (long)Math.Floor(Math.Clamp(number, -1e12, 1e12) + 0.63);

    public string Finish()
    {
        var line = text.ToString();
        text.Clear();
        return line;
    }
}
