using System.Globalization;
using System.Numerics;
using System.Text;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Something that was seen, and two letters for it: those that it has here, and those that it may have where numbers end in another last bit.</summary>
readonly record struct Line(string Text, string Letters, string Lower, string Upper)
{
    public bool Is(string letters) => letters == Letters || letters == Lower || letters == Upper;

    /// <summary>Of what is seen now, what wasn't seen before, and how much it is altogether.</summary>
    public static IEnumerable<Line> Since(IEnumerable<Line> before, List<Line> now)
    {
        var known = before.Select(line => line.Text).ToHashSet();
        return [.. now.Where(line => !known.Contains(line.Text)), new Writer().Add($"{now.Count} lines").Finish()];
    }

    /// <summary>What is new, and how much is gone: whatever else is there doesn't count.</summary>
    public static IEnumerable<Line> Between(List<Line> before, List<Line> now)
    {
        var (known, left) = (before.Select(line => line.Text).ToHashSet(), now.Select(line => line.Text).ToHashSet());
        return [.. now.Where(line => !known.Contains(line.Text)), new Writer().Add($"{before.Count(line => !left.Contains(line.Text))} gone").Finish()];
    }
}

/// <summary>Puts lines together. Numbers are whole in them.</summary>
sealed class Writer
{
    const float Slack = 0.0005f, Aside = 0.13f;            // most numbers lie on halves and thirds: these aren't where the rounding turns

    readonly StringBuilder text = new(), lower = new(), upper = new();

    public Writer Add(string word)
    {
        text.Append(word);
        lower.Append(word);
        upper.Append(word);
        return this;
    }

    public Writer Add(float number)
    {
        Add(text, number);
        Add(lower, number - Slack);
        Add(upper, number + Slack);
        return this;

        static void Add(StringBuilder to, float number) => to.Append(CultureInfo.InvariantCulture, $" {(long)MathF.Floor(Math.Clamp(number, -1e9f, 1e9f) + 0.5f + Aside)}");
    }

    public Writer Add(Vector2 place) => Add(place.X).Add(place.Y);

    public Writer Add(Colour colour)
    {
        Add($" {colour.R:x2}{colour.G:x2}{colour.B:x2}");
        return colour.A == 255 ? this : Add(colour.A / 16f);
    }

    public Line Finish()
    {
        var line = new Line(text.ToString(), Letters(text), Letters(lower), Letters(upper));
        text.Clear();
        lower.Clear();
        upper.Clear();
        return line;
    }

    public override string ToString() => text.ToString();

    static string Letters(StringBuilder line)
    {
        uint sum = Start;
        foreach (var chunk in line.GetChunks()) sum = Add(sum, chunk.Span);
        return Letters(sum);
    }

    public static string LettersOf(string line) => Letters(Add(Start, line));

    const uint Start = 2166136261;
    /// <summary>One for each number below 64.</summary>
    public const string Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+-";

    static uint Add(uint sum, ReadOnlySpan<char> text)
    {
        foreach (char c in text) sum = (sum ^ c) * 16777619;
        return sum;
    }

    static string Letters(uint sum)
    {
        sum ^= sum >> 15;
        return $"{Alphabet[(int)(sum & 63)]}{Alphabet[(int)(sum >> 6 & 63)]}";
    }
}
