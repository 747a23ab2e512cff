using System.Collections;
using System.Globalization;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Small tools around numbers, colours and the words of data texts.</summary>
public static class XMathf
{
    /// <summary>Random numbers from <paramref name="minNumber"/> up to below <paramref name="maxNumber"/>, each once as long as there are enough.</summary>
    [Offered] public static List<int> GetRandomListUnique(int count, int minNumber, int maxNumber)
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

    [Offered] public static byte ToByte(float f) => (byte)(Math.Clamp(f, 0, 1) * 255);

    public static string ToRGBHex(Colour colour) => UtilityGame.Format("{0:X2}{1:X2}{2:X2}", colour.R, colour.G, colour.B);

    public static string ToUITextFormat(string text, Colour colour) => ToUITextFormat(text, ToRGBHex(colour));
    public static string ToUITextFormat(string text, string hexColor) => $"[{hexColor}]{text}[-]";

    /// <summary>The member that a text names, in any case; the zero member, with a line in the log, if there is none.</summary>
    public static T ParseEnum<T>(string text) where T : struct, Enum
    {
        try { return Enum.Parse<T>(text, ignoreCase: true); }
        catch (Exception error) { Log.Error(error.Message); return default; }
    }

    /// <summary>The pieces of a list cell; they are always parted by "~".</summary>
    [Offered] public static List<T> SplitStringToList<T>(string value, char separator = '~') =>
        [.. value.Split('~').Select(part => (T)Convert.ChangeType(part, typeof(T), CultureInfo.InvariantCulture))];

    /// <summary>Waits on while the game is paused.</summary>
    [Offered] public static IEnumerator WaitForRealSeconds(float delay)
    {
        if (delay > 0) yield return Wait.RealSeconds(delay);
    }
}
