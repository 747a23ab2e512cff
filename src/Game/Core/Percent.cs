namespace Krelo.Core;

/// <summary>Formats percentages such as "42%" without allocating strings.</summary>
public static class Percent
{
    /// <param name="share">0 to 1. The percentage is rounded down.</param>
    /// <param name="into">Buffer for the text; 8 characters are enough.</param>
    public static ReadOnlySpan<char> Write(float share, Span<char> into)
    {
        ((int)(share * 100)).TryFormat(into, out int length);
        into[length] = '%';
        return into[..(length + 1)];
    }
}
