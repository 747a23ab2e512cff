global using CsvRow = System.Collections.Generic.Dictionary<string, string>;

using System.Numerics;

namespace Krelo.Data;

/// <summary>A table cell has an invalid value.</summary>
public sealed class CellException(string column, string message) : FormatException(message)
{
    public string Column { get; } = column;
}

/// <summary>Reads typed values from the cells of a table row. Used only by the bake, since the running game has no text tables.</summary>
public static class Cells
{
    public static string String(this CsvRow row, string column) =>
        row.TryGetValue(column, out var text) ? text : throw new CellException(column, "the column is missing");

    /// <summary>Empty for a missing column or an empty cell.</summary>
    public static string Optional(this CsvRow row, string column) => row.GetValueOrDefault(column) ?? "";

    public static int Int(this CsvRow row, string column)
    {
        var text = row.String(column);
        return int.TryParse(text, out int number) ? number : throw new CellException(column, $"\"{text}\" should be a whole number");
    }

    /// <summary>An integer that the player's records store in 16 bits.</summary>
    public static int Short(this CsvRow row, string column) =>
        row.Int(column) is var number && number == (short)number ? number : throw new CellException(column, $"{number} should lie between -32768 and 32767");

    public static float Float(this CsvRow row, string column)
    {
        var text = row.String(column);
        return float.TryParse(text, out float number) ? number : throw new CellException(column, $"\"{text}\" should be a number");
    }

    public static bool Bool(this CsvRow row, string column)
    {
        var text = row.String(column);
        return bool.TryParse(text, out bool truth) ? truth : throw new CellException(column, $"\"{text}\" should be True or False");
    }

    public static T EnumValue<T>(this CsvRow row, string column) where T : struct, Enum
    {
        var text = row.String(column);
        return Enum.TryParse(text, true, out T value) && Enum.IsDefined(value) ? value
            : throw new CellException(column, $"\"{text}\" should be one of {string.Join(", ", Enum.GetNames<T>().Take(12))}");
    }

    /// <summary>Parses a cell with the given function. Errors are reported with the column name.</summary>
    public static T Read<T>(this CsvRow row, string column, Func<string, T> read)
    {
        var text = row.String(column);
        try { return read(text); }
        catch (FormatException error) { throw new CellException(column, error.Message); }
    }

    public static Item Item(this CsvRow row, string column) => row.Read(column, text => new Item(text.Trim()));

    /// <summary>An item; an empty one for an empty cell.</summary>
    public static Item ItemOrNone(this CsvRow row, string column) => row.String(column).Trim() == "" ? new Item() : row.Item(column);

    /// <summary>A list of values separated by "~"; empty for an empty cell.</summary>
    public static List<T> List<T>(this CsvRow row, string column, Func<string, T> read) =>
        row.Read(column, text => SplitList(text).Select(read).ToList());

    public static List<int> Ints(this CsvRow row, string column) => row.List(column, Int);

    public static IEnumerable<string> SplitList(string text) => text.Trim() is { Length: > 0 } full ? full.Split('~') : [];

    /// <summary>Two numbers separated by "~". If there is only one, the second is <paramref name="otherwise"/>, or else equal to the first.</summary>
    public static Vector2 Pair(this CsvRow row, string column, float? otherwise = null) => row.Read(column, text => Pair(text, otherwise));

    public static Vector2 Pair(string text, float? otherwise = null)
    {
        var parts = text.Trim().Split('~');
        float first = Float(parts[0]);
        return new(first, parts.Length == 2 ? Float(parts[1]) : otherwise ?? first);
    }

    public static int Int(string text) => int.TryParse(text, out int number) ? number : throw new FormatException($"\"{text}\" should be a whole number");
    public static float Float(string text) => float.TryParse(text, out float number) ? number : throw new FormatException($"\"{text}\" should be a number");
}
