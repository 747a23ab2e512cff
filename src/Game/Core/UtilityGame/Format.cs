using System.Globalization;
using System.Numerics;

namespace Krelo.Core;

public static partial class UtilityGame
{
    static readonly CultureInfo Plain = CultureInfo.InvariantCulture;

    /// <summary>Formats a text, with numbers in the style of the current language. Returns "Error Content!" instead of throwing.</summary>
    public static string Format(string? format, params object?[] args)
    {
        try { return string.Format(Numerals.Current, format!, args); }
        catch { return "Error Content!"; }
    }

    /// <summary>Abbreviates a large number: 12399 becomes "12.3K". Rounds down.</summary>
    public static string ConvertKMT(long number) => number < 10_000 ? Numerals.Integer(number) : Shorten(number);

    public static string ConvertKMT(float number) => number < 10_000 ? number.ToString(Numerals.Current) : Shorten(number);

    static string Shorten(double number)
    {
        var (tenth, letter) = number switch { < 1e6 => (1e2, 'K'), < 1e9 => (1e5, 'M'), < 1e12 => (1e8, 'B'), _ => (1e11, 'T') };
        return (Math.Truncate(number / tenth) / 10).ToString("0.#", Numerals.Current) + letter;
    }

    public static string FormatNumber(long number) => Numerals.Integer(number);

    // ---- times

    public static string TimeSpanToString(TimeSpan time) => Format("{0:D2}:{1:D2}:{2:D2}", (int)time.TotalHours, time.Minutes, time.Seconds);

    /// <summary>The time of day, this number of seconds after midnight.</summary>
    [PublicApi] public static string ConvertIntTimeToString(int seconds) => TimeSpanToString(TimeSpan.FromSeconds(seconds % 86400));

    /// <summary>Splits seconds into minutes (X) and seconds (Y).</summary>
    public static Vector2 ConvertTime(int seconds) => new(seconds / 60, seconds % 60);

    public static int ConvertSecond(Vector2 time) => (int)(time.X * 60 + time.Y);

    /// <summary>Parses "yyyyMMddHHmmss" and ignores further characters. Throws if the text is invalid.</summary>
    public static DateTime ConvertStringTime(string text) =>
        DateTime.ParseExact(text.Length > 14 ? text[..14] : text, "yyyyMMddHHmmss", Plain);

    public static string ConvertTimeToString(DateTime time) => time.Year + time.ToString("MMddHHmmss", Plain);

    /// <summary>Parses the Date header of an HTTP response, with or without the day of the week. Null if it is invalid.</summary>
    public static DateTime? GetTimeFromString(string? text) =>
        DateTime.TryParseExact(text?.Trim(), ["d MMM yyyy HH:mm:ss 'GMT'", "r"], Plain, DateTimeStyles.None, out var time) ? time : null;

    // ---- versions

    public static string GetVersion() => typeof(UtilityGame).Assembly.GetName().Version!.ToString(3);

    /// <summary>Converts "1.2.3" to 10203.</summary>
    public static int ConvertVersionToNumber(string version)
    {
        var parts = version.Split('.');
        if (parts.Length < 3) throw new FormatException($"\"{version}\" is no version of three numbers.");
        return int.Parse(parts[0], Plain) * 10000 + int.Parse(parts[1], Plain) * 100 + int.Parse(parts[2], Plain);
    }

    // ---- data texts

    [PublicApi] public static string[] ReadLineContent(string text) => text.Split('\n');

    [PublicApi] public static string[] ReadValInContent(string text) => text.Trim().Split(',');

    /// <summary>Parses a range: "1~2" is (1, 2), and "1" is (1, 1).</summary>
    [PublicApi] public static Vector2 ReadValRandom(string text)
    {
        var parts = text.Trim().Split('~');
        float first = float.Parse(parts[0], Plain);
        return new(first, parts.Length == 2 ? float.Parse(parts[1], Plain) : first);
    }

    /// <summary>Parses a pair: "1:2" is (1, 2), and "1" is (1, 0).</summary>
    [PublicApi] public static Vector2 ReadValVector2(string text, char separator)
    {
        var parts = text.Trim().Split(separator);
        return new(float.Parse(parts[0], Plain), parts.Length == 2 ? float.Parse(parts[1], Plain) : 0);
    }

    [PublicApi] public static Vector2Int ReadVector2Int(string text, char separator)
    {
        try
        {
            var parts = text.Split(separator);
            return new(int.Parse(parts[0], Plain), int.Parse(parts[1], Plain));
        }
        catch (Exception error)
        {
            Log.Error(error);
            return new();
        }
    }

    // ---- accents

    /// <summary>The base letters, followed by the accented forms of each.</summary>
    static readonly string[] VietnameseSigns =
    [
        "aAeEoOuUiIdDyYn",
        "áàạảãâấầậẩẫăắằặẳẵä", "ÁÀẠẢÃÂẤẦẬẨẪĂẮẰẶẲẴ",
        "éèẹẻẽêếềệểễ", "ÉÈẸẺẼÊẾỀỆỂỄ",
        "óòọỏõôốồộổỗơớờợởỡ", "ÓÒỌỎÕÔỐỒỘỔỖƠỚỜỢỞỠ",
        "úùụủũưứừựửữü", "ÚÙỤỦŨƯỨỪỰỬỮ",
        "íìịỉĩ", "ÍÌỊỈĨ",
        "đ", "Đ",
        "ýỳỵỷỹ", "ÝỲỴỶỸ",
        "ñ",
    ];

    /// <summary>Removes the accents of Vietnamese letters.</summary>
    [PublicApi] public static string RemoveSign4VietnameseString(string text) => string.Create(text.Length, text, (letters, from) =>
    {
        for (int i = 0; i < letters.Length; i++)
        {
            int row = from[i] < 128 ? -1 : Array.FindIndex(VietnameseSigns, 1, forms => forms.Contains(from[i]));
            letters[i] = row < 0 ? from[i] : VietnameseSigns[0][row - 1];
        }
    });
}
