using System.Text.RegularExpressions;

namespace Krelo.Data;

/// <summary>Parses CSV tables. A comma always separates cells; within a value it is written as "|".</summary>
public static partial class CSVReader
{
    public const string SPLIT_RE = ",", LINE_SPLIT_RE = @"\r\n|\n\r|\n|\r", comma = "|";
    public static readonly char[] TRIM_CHARS = ['"'];

    /// <summary>Returns one dictionary per line, from column name to cell. Lines with an empty first cell are skipped.</summary>
    public static List<CsvRow> Read(TextAsset table)
    {
        var rows = new List<CsvRow>();
        var lines = Lines(table.text);
        if (lines.Length <= 1) return rows;
        var header = lines[0].Split(SPLIT_RE);
        for (int line = 1; line < lines.Length; line++)
        {
            var cells = lines[line].Split(SPLIT_RE);
            if (cells[0] == "") continue;
            var row = new CsvRow(header.Length);
            for (int i = 0; i < header.Length && i < cells.Length; i++) row[header[i]] = Clean(cells[i]);
            rows.Add(row);
        }
        return rows;
    }

    /// <summary>Returns the cells of each column.</summary>
    public static Dictionary<string, List<string>> ReadPro(TextAsset table)
    {
        var columns = new Dictionary<string, List<string>>();
        var lines = Lines(table.text);
        if (lines.Length <= 1) return columns;
        var header = lines[0].Split(SPLIT_RE);
        foreach (var name in header)
            if (name != "") columns.TryAdd(name, []);
        foreach (var line in lines.Skip(1))
        {
            var cells = line.Split(SPLIT_RE);
            for (int i = 0; i < header.Length && i < cells.Length; i++)
                if (header[i] != "") columns[header[i]].Add(Clean(cells[i]));
        }
        return columns;
    }

    public static string[] Lines(string text) => LineEnds().Split(text);

    static string Clean(string cell) => cell.Trim(TRIM_CHARS).Replace(comma, ",");

    [GeneratedRegex(LINE_SPLIT_RE)]
    private static partial Regex LineEnds();
}
