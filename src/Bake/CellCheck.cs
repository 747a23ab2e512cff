/*
 * Compares one table with the columns declared for its name and adds the mistakes to the shared
 * list of problems. Check(Table) gets the declaration from Columns, gives each column of the
 * header a kind through KindOf, and then walks the rows from top to bottom. Each cell goes to the
 * private Check, which handles the kinds that depend on earlier rows and leaves the others to
 * CellKinds. What it remembers about earlier rows is kept per column and starts anew with each
 * table, so the rows must come in the order of the file.
 */
namespace Krelo.Bake;

/// <summary>Checks the columns of a table, and each cell against the kind of its column.</summary>
sealed class CellCheck(CellKinds kinds, List<Problem> problems)
{
    public void Check(Table table)
    {
        if (Columns.Of(table.Name) is not var (withHeader, columns))
        {
            problems.Add(new(table.File, 0, "no code reads a table of this name"));
            return;
        }
        // Without a header the declared names take its place, so cells are matched to columns by
        // position alone.
        var header = withHeader ? table.Header : [.. columns.Select(column => column.Name)];
        // The kind is null for an unknown column. Such a column is reported once below, and its
        // cells are skipped.
        var wanted = header.Select(name => KindOf(name, columns)).ToArray();
        // Problems with the header or with the table as a whole have no row of their own, so they
        // point to the first line that holds a row, or to 0 if there is none.
        int head = table.Rows(header: false).Select(row => row.Line).FirstOrDefault();
        foreach (var (name, kind) in header.Zip(wanted))
            if (kind == null) problems.Add(new(table.File, head, $"unknown column \"{name}\""));
        // Repeated columns, such as reward_*, may be absent altogether. A ? in the kind doesn't
        // excuse a column: its cells may be empty, but the column must be there.
        foreach (var (name, _) in columns)
            if (!name.EndsWith('*') && !header.Contains(name)) problems.Add(new(table.File, head, $"the column \"{name}\" is missing"));

        var last = new float[header.Length];
        var seen = header.Select(_ => new HashSet<string>()).ToArray();
        var told = new HashSet<(int, string)>();            // reports the same mistake once, however many rows have it
        int place = 0;
        foreach (var (line, cells) in table.Rows(withHeader))
        {
            // A row of the wrong length is still checked, as far as it has both a cell and a
            // column.
            if (cells.Length != header.Length)
                problems.Add(new(table.File, line, $"{cells.Length} cells in place of {header.Length}; write | for a comma inside a value"));
            // Check must run for each cell of a known kind, even if its mistake was told before,
            // because it also updates last and seen. told.Add comes at the end so that it records
            // real problems.
            for (int i = 0; i < Math.Min(cells.Length, header.Length); i++)
                if (wanted[i] is { } kind && Check(kind, cells[i], place, ref last[i], seen[i]) is { } problem && told.Add((i, problem)))
                    problems.Add(new(table.File, line, $"{header[i]}: {problem}"));
            // Rows with mistakes count too, so one bad row doesn't shift the expected place of
            // those below it.
            place++;
        }
        if (place == 0) problems.Add(new(table.File, head, "there is no row"));
    }

    /// <summary>What is wrong with a cell, or null. The kinds new, place, rising and those with a + depend on the rows before.</summary>
    string? Check(string kind, string cell, int place, ref float last, HashSet<string> seen)
    {
        switch (kind)
        {
            case "new":
                // The id is checked as a number first, so text that isn't a count never gets into
                // seen.
                return kinds.Check("count", cell) ?? (seen.Add(cell) ? null : $"another row has the id {cell} already");
            case "place":
                return cell == $"{place}" ? null : $"\"{cell}\" should be {place}: the rows count from 0";
            case "rising" or [.., '+']:
                bool isStrict = kind == "rising";
                // This check has to come before float.Parse, which throws on text that isn't a
                // number. A cell that fails leaves last as it was, so the next row is compared
                // with the latest number that could be read.
                if (kinds.Check(isStrict ? "number" : kind[..^1], cell) is { } problem) return problem;
                // Takes what follows the last colon, so an item that ends in :500 is compared by
                // its amount, 500. Without a colon LastIndexOf gives -1, and the whole cell is
                // used.
                float number = float.Parse(cell[(cell.LastIndexOf(':') + 1)..]), before = last;
                // Kept even if the number falls, so that one slip is reported once: in 10, 5, 6
                // the 5 is wrong, but the 6 is compared with 5 and passes.
                last = number;
                // The first row has nothing above it. After that, equal numbers pass for a kind
                // with +, but not for rising.
                if (place == 0 || number > before || number == before && !isStrict) return null;
                return isStrict ? $"{cell} should be greater than {before} in the row above" : $"{cell} should not be less than {before} in the row above";
        }
        return kinds.Check(kind, cell);
    }

    /// <summary>Kind of a column; null if the table has no such column.</summary>
    public static string? KindOf(string column, (string Name, string Kind)[] columns)
    {
        // For reward_0 the end is 7, which gives reward_ and 0: the first part equals reward_*
        // without its star, and the second is a number, so the column matches. reward_range fails
        // at the number and needs a declaration of its own. Without an underscore the end is 0,
        // and just an exact name can match.
        int end = column.LastIndexOf('_') + 1;
        foreach (var (name, kind) in columns)
            if (name == column || name.EndsWith('*') && end > 0 && name[..^1] == column[..end] && int.TryParse(column[end..], out _))
                return kind;
        return null;
    }
}
