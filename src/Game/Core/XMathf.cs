using System.Collections;
using System.Globalization;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Helpers for random lists, colours, enums and data texts.</summary>
public static class XMathf
{
    /// <summary>Random numbers from <paramref name="minNumber"/> to below <paramref name="maxNumber"/>; distinct, unless the range is too small.</summary>
    [PublicApi] public static List<int> GetRandomListUnique(int count, int minNumber, int maxNumber)
    {
        bool tooFew = Math.Abs((long)maxNumber - minNumber) < count;
        var list = new List<int>(Math.Max(count, 0));
        while (list.Count < count)
        {
            int number = RandNumber.Random(minNumber, maxNumber);
            if (tooFew || !list.Contains(number)) list.Add(number);
        }
        return list;
    }

    [PublicApi] public static byte ToByte(float f) => (byte)(Math.Clamp(f, 0, 1) * 255);

    public static string ToRGBHex(Colour colour) => UtilityGame.Format("{0:X2}{1:X2}{2:X2}", colour.R, colour.G, colour.B);

    public static string ToUITextFormat(string text, Colour colour) => ToUITextFormat(text, ToRGBHex(colour));
    public static string ToUITextFormat(string text, string hexColor) => $"[{hexColor}]{text}[-]";

    /// <summary>Parses the name of an enum member, ignoring case. An unknown name is logged and gives the default value.</summary>
    public static T ParseEnum<T>(string text) where T : struct, Enum
    {
        try { return Enum.Parse<T>(text, ignoreCase: true); }
        catch (Exception error) { Log.Error(error.Message); return default; }
    }

    /// <summary>Splits a list cell and converts its parts. The separator is always "~"; the parameter is ignored.</summary>
    [PublicApi] public static List<T> SplitStringToList<T>(string value, char separator = '~') =>
        [.. value.Split('~').Select(part => (T)Convert.ChangeType(part, typeof(T), CultureInfo.InvariantCulture))];

    /// <summary>Waits in real time, which also passes while the game is paused.</summary>
    [PublicApi] public static IEnumerator WaitForRealSeconds(float delay)
    {
        if (delay > 0) yield return Wait.RealSeconds(delay);
    }
}
