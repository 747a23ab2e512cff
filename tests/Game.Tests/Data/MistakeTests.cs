using System.Text.RegularExpressions;
using Krelo.Bake;
using Krelo.Engine;

namespace Krelo.Tests.Data;

/// <summary>Makes the same mistakes in all tables and compares the error messages with "mistakes.txt". Messages about invalid cells are followed by the invalid
/// values and the number of columns that report them, messages about a missing last row by the tables.
/// After an intended change, update it: SEEN=new dotnet test tests/Game.Tests -c Release --filter MistakeTests</summary>
public sealed partial class MistakeTests
{
    static readonly string file = Path.Combine(Folders.Content, "..", "tests", "Game.Tests", "Data", "mistakes.txt");
    static readonly Tables tables = Tables.Read(Folders.Content);
    static readonly ContentNames contentNames = ContentNames.Read(Folders.Content);

    /// <summary>Invalid values, which replace the cells of each table's first row.</summary>
    static readonly string[] wrongCells = ["zzz", "", "-7", "99999", "1.5", "Resources:Gold:0", "0~0"];

    [Fact]
    public void Error_messages_match_their_summary()
    {
        var wrongColumns = from wrong in wrongCells
                           from table in tables.All
                           from problem in CheckCells(Change(table, rows => rows[0] = [.. rows[0].Select(_ => wrong)]))
                           let parts = problem.Message.Split(": ", 2)              // the column and the message
                           group wrong == "" ? "nothing" : wrong by (Column: WithoutNumbers($"{table.Name} {parts[0]}"), Message: WithoutValues(parts[^1]));
        var cells = from column in wrongColumns
                    group column by $"{column.Key.Message} [{string.Join(", ", column.Distinct())}]" into columns
                    select $"{columns.Key} columns: {columns.Count()}";
        var rows = from folder in tables.All.Select(table => table.Name.Split('/')[0]).Distinct()
                   from problem in Bake(folder, rows => rows.RemoveAt(rows.Count - 1))
                   group WithoutNumbers(problem.File.Replace('\\', '/').Split("tables/")[^1]) by WithoutValues(problem.Message) into places
                   select $"{places.Key} [no last row] {string.Join(", ", places.Distinct().Order(StringComparer.Ordinal))}";
        Difference.CompareFile(file, [.. cells.Concat(rows).Order(StringComparer.Ordinal)]);

        // Numbered tables and columns of the same kind are counted once.
        static string WithoutNumbers(string name) => Numbers().Replace(name, "#");
        static string WithoutValues(string message) => Values().Replace(message, "…");
    }

    /// <summary>Leaves out each part of a cell, as in "11:30" for "11:30:00", or adds a letter to it.</summary>
    [Fact]
    public void Errors_of_incomplete_cells_name_the_value()
    {
        var kinds = new CellKinds(tables, contentNames);
        var unclear = new SortedSet<string>();
        var cells = from table in tables.All.Where(table => !table.IsGenerated && Columns.Of(table.Name) is (true, _))
                    from row in table.Rows(header: true)
                    from cell in table.Header.Zip(row.Cells)
                    let kind = CellCheck.KindOf(cell.First, Columns.Of(table.Name)!.Value.Columns)!.TrimEnd('+')
                    where cell.Second.AsSpan().ContainsAny(":~") && kind is not ("new" or "place" or "rising")
                    select (Kind: kind, Text: cell.Second);
        foreach (var (kind, text) in cells.DistinctBy(cell => (cell.Kind, cell.Text.Count(letter => letter is ':' or '~'))))
            foreach (Match part in Parts().Matches(text))
                foreach (var wrong in (string[])[text.Remove(part.Index, part.Length), text.Insert(part.Index + part.Value.TrimEnd(':', '~').Length, "x")])
                {
                    string? message;
                    try { message = kinds.Check(kind, wrong); }
                    catch (Exception error) { message = error.GetType().Name; }
                    if (message != null && !Parts().Matches(wrong).Any(rest => message.Contains(rest.Value.Trim(':', '~')))) unclear.Add($"{kind} \"{wrong}\": {message}");
                }
        Assert.True(unclear.Count == 0, $"Errors that don't name the wrong value:\n{string.Join('\n', unclear)}");
    }

    static List<Problem> CheckCells(Table table)
    {
        var problems = new List<Problem>();
        new CellCheck(new(tables, contentNames), problems).Check(table);
        return problems;
    }

    /// <summary>Applies a change to all tables of a folder, except those in which the cell check finds the mistake already.</summary>
    static List<Problem> Bake(string folder, Action<List<string[]>> change)
    {
        var copy = tables.Copy();
        foreach (var table in tables.All.Where(table => table.Name.StartsWith(folder + "/")))
            if (Change(table, change) is var wrong && CheckCells(wrong).Count == 0) copy.Put(table.Name, wrong.Text, table.File);
        var bakery = new Bakery(copy, contentNames);
        bakery.Bake();
        return bakery.Problems;
    }

    static Table Change(Table table, Action<List<string[]>> change)
    {
        bool hasHeader = Columns.Of(table.Name)!.Value.Header;
        var rows = table.Rows(hasHeader).Select(row => row.Cells).ToList();
        if (rows.Count > 0) change(rows);
        return new(table.Name, table.File,
            string.Join('\n', (hasHeader ? [table.Header] : Array.Empty<string[]>()).Concat(rows).Select(row => string.Join(',', row))));
    }

    /// <summary>Matches numbers, and the name of a skill after its number.</summary>
    [GeneratedRegex(@"(?<=skills/)\d+_\w+|\d+")]
    private static partial Regex Numbers();
    /// <summary>Matches the parts of a message that come from the tables.</summary>
    [GeneratedRegex("""^-?[\d.:~]+|"[^"]*"|(?<=than )-?[\d.]+|(?<=there is no \w+ )\S+$""")]
    private static partial Regex Values();
    [GeneratedRegex("[^:~]+[:~]?|[:~]")]
    private static partial Regex Parts();
}
