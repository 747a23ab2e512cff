namespace Krelo.Gallery.Tests;

/// <summary>A few letters for words that nobody would read.</summary>
static class Letters
{
    /// <summary>One for each number below 64.</summary>
    public const string Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+-";

    public static string Of(string words) => Of(Number(words));

    /// <summary>Four for the lower 24 bits.</summary>
    public static string Of(uint number) => string.Create(4, number, static (letters, number) =>
    {
        for (int i = 0; i < 4; i++) letters[i] = Alphabet[(int)(number >> 6 * i & 63)];
    });

    public static uint Read(ReadOnlySpan<char> letters)
    {
        uint number = 0;
        for (int i = 0; i < 4; i++) number |= (uint)Alphabet.IndexOf(letters[i]) << 6 * i;
        return number;
    }

    public static uint Number(string words)
    {
        uint sum = 2166136261;
        foreach (char c in words) sum = (sum ^ c) * 16777619;
        return (sum ^ sum >> 15) & 0xffffff;
    }
}
