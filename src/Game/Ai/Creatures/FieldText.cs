using System.Globalization;
using System.Numerics;
using System.Reflection;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Finds fields by their names, and reads their values from texts.</summary>
static class FieldText
{
    public static FieldInfo? Find(Type type, string name) => type.GetField(name, BindingFlags.Public | BindingFlags.Instance);

    /// <summary>Reads a value. For a bool, an empty text is true; two numbers are a vector, and several words a list.</summary>
    public static bool TryRead(Type type, string text, out object? value)
    {
        value = null;
        if (type == typeof(string)) value = text;
        else if (type == typeof(string[])) value = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        else if (type == typeof(bool)) value = text is "" or "yes" ? true : text == "no" ? false : null;
        else if (type == typeof(int)) value = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int whole) ? whole : null;
        else if (type == typeof(float)) value = Number(text);
        else if (type == typeof(IndexRandom[])) value = Weights(text);
        else if (type == typeof(Vector2))
            value = text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var x, var y] && Number(x) is { } a && Number(y) is { } b
                ? new Vector2(a, b)
                : null;
        else if (type == typeof(Colour)) value = Pigment.TryParse(text, out var pigment) ? pigment : text.StartsWith('#') ? (Colour)text : default(Colour?);
        else if (type.IsEnum) value = Enum.TryParse(type, text, out var one) ? one : null;
        return value != null;
    }

    public static float? Number(string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float n) ? n : null;

    /// <summary>Reads "1:2 3:1": index 1 is chosen twice as often as index 3.</summary>
    static IndexRandom[]? Weights(string text)
    {
        var all = new List<IndexRandom>();
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (word.Split(':') is [var index, var weight] && int.TryParse(index, out int number) && Number(weight) is { } random)
                all.Add(new() { index = number, random = random });
            else return null;
        return [.. all];
    }

    /// <summary>Returns the name most similar to a misspelt word, or null if none is similar.</summary>
    public static string? Nearest(string word, IEnumerable<string> names)
    {
        const int slips = 2;
        var best = names.Select(name =>
            (Name: name, Far: name.Contains(word, StringComparison.OrdinalIgnoreCase) && word.Length > 3 ? 1 : EditDistance.Of(word, name))).MinBy(n => n.Far);
        return best.Far <= slips ? best.Name : null;
    }

    /// <summary>Describes how a value of this type is written, for error messages.</summary>
    public static string Example(Type type) =>
        type == typeof(bool) ? "nothing, yes or no"
            : type == typeof(int) ? "a whole number"
            : type == typeof(float) ? "a number"
            : type == typeof(Vector2) ? "two numbers"
        : type == typeof(IndexRandom[]) ? "attacks and weights, as in 1:2 3:1"
        : type.IsEnum ? string.Join(", ", Enum.GetNames(type)) : type == typeof(Colour) ? "a pigment" : "names";
}
