using System.Text.RegularExpressions;

namespace Krelo.Bake;

/// <summary>A table as a text file. Lines at its head that begin with # are comments.</summary>
sealed class Table
{
    readonly string[] lines;

    public Table(string name, string file, string text)
    {
        Name = name;
        File = file;
        lines = CSVReader.Lines(text);
        CommentLineCount = lines.TakeWhile(line => line.StartsWith('#')).Count();
        Asset = new(name, string.Join('\n', lines.Skip(CommentLineCount)));
    }

    public string Text => string.Join('\n', lines);

    /// <summary>Path below content/tables, without the extension.</summary>
    public string Name { get; }
    public string File { get; }
    public TextAsset Asset { get; }
    /// <summary>Number of comment lines.</summary>
    int CommentLineCount { get; }

    /// <summary>Whether the table is written by src/Balance, which says so in its first line.</summary>
    public bool IsGenerated => lines is [var first, ..] && first.StartsWith("# Written by");

    public string[] Header => lines.Length > CommentLineCount ? lines[CommentLineCount].Split(',') : [];

    /// <summary>The rows with their line numbers.</summary>
    public IEnumerable<(int Line, string[] Cells)> Rows(bool header) => lines.Select((line, i) => (i + 1, line.Split(',')))
        .Skip(CommentLineCount + (header ? 1 : 0)).Where(row => row.Item2 is not [""]);
}

/// <summary>All tables by name. Remembers which ones were read, because an unread table is a mistake.</summary>
sealed class Tables
{
    readonly SortedDictionary<string, Table> tables = new(StringComparer.Ordinal);
    readonly HashSet<string> readNames = [];

    public static Tables Read(string content)
    {
        var all = new Tables();
        var folder = Path.Combine(content, "tables");
        foreach (var file in Directory.EnumerateFiles(folder, "*.csv", SearchOption.AllDirectories))
            all.Put(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'), File.ReadAllText(file), file);
        return all;
    }

    /// <summary>Returns a copy in which no table is marked as read.</summary>
    public Tables Copy()
    {
        var copy = new Tables();
        foreach (var (name, table) in tables) copy.tables[name] = table;
        return copy;
    }

    public int Count => tables.Count;
    public IEnumerable<Table> All => tables.Values;
    public IEnumerable<Table> Left => tables.Values.Where(table => !readNames.Contains(table.Name));

    public void Put(string name, string text, string? file = null) => tables[name] = new(name, file ?? name + ".csv", text);

    public Table? Find(string name) => tables.GetValueOrDefault(name);

    /// <summary>Returns a table and marks it as read.</summary>
    public TextAsset Take(string name)
    {
        if (Find(name) is not { } table) throw new FormatException($"there is no table {name}");
        readNames.Add(name);
        return table.Asset;
    }

    /// <summary>Returns all tables whose name matches a pattern such as "accessories/crate#_rates", ordered by the number in its place.</summary>
    public List<TextAsset> MatchingTables(string pattern)
    {
        var names = new Regex($"^{pattern.Replace("#", @"(\d+)")}$");
        var family = tables.Keys.Where(name => names.IsMatch(name)).OrderBy(name => int.Parse(names.Match(name).Groups[1].Value)).Select(Take).ToList();
        return family.Count > 0 ? family : throw new FormatException($"there is no table like {pattern}");
    }
}
