namespace Krelo.Core;

/// <summary>Writes shares as "42%", again and again without a new string.</summary>
public static class Percent
{
    /// <param name="share">0 to 1; parts of a hundredth are left out.</param>
    /// <param name="into">Room for the text: 8 letters are enough.</param>
    public static ReadOnlySpan<char> Write(float share, Span<char> into)
    {
        ((int)(share * 100)).TryFormat(into, out int length);
        into[length] = '%';
        return into[..(length + 1)];
    }
}
