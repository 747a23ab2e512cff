using System.Text.RegularExpressions;

namespace Krelo.Bake;

/// <summary>Finds single cells that break a regularity of the cells around them, as typing errors do: a digit too many, a repeated row, two swapped values.
/// It knows nothing about the meaning of the columns. Generated tables are skipped.</summary>
sealed partial class OutlierCheck(Tables tables, List<Problem> problems)
{
    /// <summary>Columns with an intended outlier.</summary>
    static readonly string[] intended = ["events/christmas_quests required", "events/christmas_shop maxBuyTimes"];

    /// <summary>Ends all messages.</summary>
    public const string Hint = " (if this is intended, add the column to OutlierCheck.cs)";

    /// <summary>Kinds of columns whose numbers are amounts, not ids.</summary>
    static readonly string[] amounts =
        ["count", "number", "share", "whole", "period", "rising", "seconds", "between", "item", "range", "growth", "videorange", "any"];

    /// <summary>Kinds of columns whose cells often begin or end alike.</summary>
    static readonly string[] texts = ["key", "picture", "music", "text", "item"];

    /// <summary>An outlier must differ by this factor from what is expected: at an end of a series, and between two neighbours.</summary>
    const double EndFactor = 4, MiddleFactor = 2.5;

    /// <summary>Least numbers of cells from which a regularity can be told.</summary>
    const int Series = 5, Order = 6, Group = 3;

    /// <summary>A number of a column, or of one part of its cells, such as the souls in "Resources:Soul:5".</summary>
    readonly record struct Amount(int Row, double Value);

    sealed record Sheet(Table Table, (int Line, string[] Cells)[] Rows)
    {
        public string[] Header { get; } = Table.Header;
        public string[] Column(int column) => [.. Rows.Select(row => row.Cells[column])];
    }

    public void Check()
    {
        var sheets = tables.All.Where(table => !table.IsGenerated && Columns.Of(table.Name) is (true, _))
            .Select(table => new Sheet(table, [.. table.Rows(header: true)])).ToList();
        foreach (var sheet in sheets) Check(sheet);
        CheckRewards(sheets);
        foreach (var family in sheets.GroupBy(sheet => Digits().Replace(sheet.Table.Name, "#")))
            CheckFamily([.. family]);
        foreach (var folder in sheets.Where(sheet => sheet.Rows.Length == 1).GroupBy(sheet => sheet.Table.Name.Split('/')[0]))
            CheckSingleRows([.. folder]);
    }

    void Check(Sheet sheet)
    {
        var kinds = Columns.Of(sheet.Table.Name)!.Value.Columns;
        var columns = Enumerable.Range(0, sheet.Header.Length).ToList();
        bool IsAmount(int column) => amounts.Contains(CellCheck.KindOf(sheet.Header[column], kinds)?.TrimEnd('+', '~', '?'));
        var series = (from column in columns.Where(IsAmount)
                      from row in Enumerable.Range(0, sheet.Rows.Length)
                      from part in Amounts(sheet.Rows[row].Cells[column])
                      group new Amount(row, part.Value) by (Column: column, part.Name)).ToList();
        // the rows of one type are a series of their own
        var types = columns.Select(sheet.Column).Where(cells =>
            cells.Distinct().Count() is > 1 and var count && count <= cells.Length / Group && !Array.Exists(cells, cell => cell.Any(char.IsDigit))).ToList();
        foreach (var one in series)
            foreach (var rows in types.SelectMany(cells => one.GroupBy(amount => cells[amount.Row])).Prepend<IEnumerable<Amount>>(one))
                CheckSeries(sheet, one.Key.Column, [.. rows]);
        foreach (var (one, cells) in series.SelectMany(one => types.Select(cells => (one, cells))))
            CheckOrder(sheet, one.Key.Column, one, cells);
        foreach (var (i, one) in series.Index())
            foreach (var other in series.Skip(i + 1)) CheckRatio(sheet, one.Key.Column, other.Key.Column, [.. one], [.. other]);
        foreach (int column in columns.Where(IsAmount)) CheckRepetition(sheet, column);
        foreach (int column in columns.Where(column => texts.Contains(CellCheck.KindOf(sheet.Header[column], kinds))))
            CheckTexts(sheet, column);
        foreach (int column in columns)
            foreach (int other in columns.Where(other => other != column)) CheckNames(sheet, column, other);
        foreach (int column in columns)
            foreach (int key in columns.Where(key => key != column).Prepend(-1)) CheckGroups(sheet, column, key);
        CheckStoreIds(sheet);
    }

    /// <summary>A product has the same id in both stores.</summary>
    void CheckStoreIds(Sheet sheet)
    {
        foreach (var (column, name) in sheet.Header.Index())
            if (Array.FindIndex(sheet.Header, other => other != name && other.Equals(name.Replace("ios", "android", StringComparison.OrdinalIgnoreCase),
                StringComparison.OrdinalIgnoreCase)) is >= 0 and var android)
                for (int row = 0; row < sheet.Rows.Length; row++)
                {
                    var cells = sheet.Rows[row].Cells;
                    if (cells[column] != cells[android])
                        Add(sheet, row, column, $"{cells[column]} should be equal to the {sheet.Header[android]}, {cells[android]}, as in all other rows");
                }
    }

    /// <summary>Reports free rewards that are much larger than all others of the same thing in any table.</summary>
    void CheckRewards(List<Sheet> sheets)
    {
        const double factor = 3;
        var rewards = from sheet in sheets.Where(sheet => FreeRewards().IsMatch(sheet.Table.Name))
                      from column in Enumerable.Range(0, sheet.Header.Length)
                      where RewardColumn().IsMatch(sheet.Header[column])
                      from row in Enumerable.Range(0, sheet.Rows.Length)
                      from part in sheet.Rows[row].Cells[column].Split('~')
                      let pieces = part.Split(':')
                      where pieces.Length > 2 && pieces[0] != "Skin" && int.TryParse(pieces[2], out _)
                      let thing = pieces[0] == "Resources" ? $"{(TypeResourcesValue)Currency(pieces[1])}" : pieces[0]
                      group (sheet, row, column, Amount: int.Parse(pieces[2])) by thing;
        foreach (var (thing, all) in rewards.Select(thing => (thing.Key, thing.OrderByDescending(reward => reward.Amount).ToArray())))
        {
            if (all.Length <= Group) continue;
            var (sheet, row, column, amount) = all[0];
            int next = all[1].Amount;
            if (amount > factor * next) Add(sheet, row, column, $"it gives {amount} of {thing}; no other reward gives more than {next}");
        }

        static int Currency(string text) => int.TryParse(text, out int id) ? id : (int)Enum.Parse<TypeResourcesValue>(text);
    }

    /// <summary>Reports a number that is far from its neighbours, or the only one that breaks the order, while the others rise or fall smoothly.</summary>
    void CheckSeries(Sheet sheet, int column, Amount[] series)
    {
        if (series.Length < Series) return;
        var values = series.Select(amount => amount.Value).ToArray();
        int zeros = values.TakeWhile(value => value == 0).Count();
        int odd = values.Length - zeros < Series || values[zeros..].Min() <= 0 ? -1 : FarOut([.. values[zeros..].Select(value => Math.Log(value))]);
        if (odd >= 0) odd += zeros;
        if (odd < 0 && series.Length >= Order && !IsOrdered(values, strictly: false))
            odd = Array.FindIndex(values, value => IsOrdered([.. Without(values, Array.IndexOf(values, value))], strictly: true));
        if (odd < 0) return;
        var near = values[Math.Max(0, odd - 2)..Math.Min(values.Length, odd + 3)];
        Add(sheet, series[odd].Row, column, $"{values[odd]} is out of line with the rows around it: {string.Join(", ", near)}");
    }

    /// <summary>Index of the only number that doesn't fit between its neighbours; -1 if there is none.</summary>
    static int FarOut(double[] values)
    {
        var gaps = Gaps(values);
        return Enumerable.Range(0, values.Length).Where(i => gaps[i] > Math.Log(i == 0 || i == values.Length - 1 ? EndFactor : MiddleFactor))
            .Select(i => (Index: i, Others: Gaps([.. Without(values, i)]).Max())).Where(one => gaps[one.Index] > 2 * one.Others + 0.3)
            .OrderBy(one => one.Others).Select(one => one.Index).FirstOrDefault(-1);
    }

    /// <summary>How far each number is from the middle of its neighbours; at the ends, from where the next two lead.</summary>
    static double[] Gaps(double[] values)
    {
        double End(double end, double next, double second) => Math.Max(0, Math.Max(Math.Min(0, 2 * (next - second)) - (end - next),
            end - next - Math.Max(0, 2 * (next - second))));
        var middle = Enumerable.Range(1, values.Length - 2).Select(i => Math.Abs(values[i] - (values[i - 1] + values[i + 1]) / 2));
        return [End(values[0], values[1], values[2]), .. middle, End(values[^1], values[^2], values[^3])];
    }

    /// <summary>Reports the only type whose numbers don't rise from row to row, or don't fall.</summary>
    void CheckOrder(Sheet sheet, int column, IEnumerable<Amount> series, string[] types)
    {
        var groups = series.GroupBy(amount => types[amount.Row]).Select(rows => rows.ToArray()).Where(rows => rows.Length >= Group).ToList();
        foreach (int direction in (ReadOnlySpan<int>)[1, -1])
        {
            bool IsSteady(Amount[] rows) => rows.Zip(rows.Skip(1)).All(pair => Math.Sign(pair.Second.Value - pair.First.Value) == direction);
            if (groups.Count <= Group || groups.Where(rows => !IsSteady(rows)).Take(2).ToArray() is not [var odd])
                continue;
            double[] values = [.. odd.Select(amount => amount.Value)];
            if (IsOrdered(values, strictly: false)) continue;
            Add(sheet, odd[0].Row, column,
                $"{string.Join(", ", values)} should {(direction > 0 ? "rise" : "fall")} from row to row, as for all other types");
        }
    }

    /// <summary>Reports one or two rows where a cell doesn't contain the name or number from another column, as it does in all other rows. Two swapped cells
    /// make two.</summary>
    void CheckNames(Sheet sheet, int column, int other)
    {
        var names = sheet.Column(other);
        if (names.Where(name => name != "").Distinct().Count() < Series) return;
        var odd = Enumerable.Range(0, names.Length).Where(row => names[row] != "" && !Words(sheet.Rows[row].Cells[column]).Contains(Words(names[row]))).Take(3).ToArray();
        if (odd.Length is 1 or 2)
            foreach (int row in odd)
                Add(sheet, row, column, $"{sheet.Rows[row].Cells[column]} should contain the {sheet.Header[other]}, {names[row]}, as in all other rows");

        static string Words(string text) => $"_{NoWord().Replace(text, "_").ToLowerInvariant()}_";
    }

    /// <summary>Reports the only row where two amounts aren't in about the same ratio.</summary>
    void CheckRatio(Sheet sheet, int first, int second, Amount[] one, Amount[] other)
    {
        const double steady = 1.3, odd = 2.5;
        var ratios = one.Where(amount => amount.Value > 0).Join(other.Where(amount => amount.Value > 0), amount => amount.Row, amount => amount.Row,
            (a, b) => new Amount(a.Row, b.Value / a.Value)).OrderBy(amount => amount.Value).ToArray();
        if (ratios.Length < Series) return;
        foreach (var (ratio, rest) in new[] { (ratios[0], ratios[1..]), (ratios[^1], ratios[..^1]) })
        {
            double low = rest[0].Value, high = rest[^1].Value;
            if (high > steady * low || ratio.Value * odd > low && ratio.Value < high * odd)
                continue;
            Add(sheet, ratio.Row, second, $"it is {ratio.Value:0.###} times the {sheet.Header[first]}; in the other rows {low:0.###} to {high:0.###} times");
        }
    }

    /// <summary>Reports the only cell that differs within its group, while all rows with the same value in another column are otherwise alike. Without such a
    /// column, all rows are one group.</summary>
    void CheckGroups(Sheet sheet, int column, int key)
    {
        var cells = sheet.Column(column);
        bool areNumbers = Array.TrueForAll(cells, cell => double.TryParse(cell, out _));
        if (areNumbers && IsOrdered([.. cells.Select(double.Parse)], strictly: false)) return;
        var groups = Enumerable.Range(0, cells.Length).GroupBy(row => key < 0 ? "" : sheet.Rows[row].Cells[key]).Select(rows => rows.ToArray()).ToList();
        if (key < 0 ? !areNumbers || cells.Length < Series : groups.Count(rows => rows.Length >= Group) < 2)
            return;
        var odd = groups.Select(rows => (Rows: rows, Usual: rows.CountBy(row => cells[row]).MaxBy(pair => pair.Value).Key))
            .SelectMany(group => group.Rows.Where(row => cells[row] != group.Usual).Select(row => (Row: row, group.Usual, group.Rows.Length)))
            .Take(2).ToArray();
        if (odd is not [var (only, usual, size)] || size < Group) return;
        if (key < 0 ? double.Parse(usual) <= 0 || double.Parse(cells[only]) <= 0 : Without(cells, only).Distinct().Count() == 1)
            return;
        Add(sheet, only, column, $"{cells[only]} should probably be {usual}, as in all other rows"
            + (key < 0 ? "" : $" with the {sheet.Header[key]} {sheet.Rows[only].Cells[key]}"));
    }

    /// <summary>Reports the only number that occurs once, if all others are repeated.</summary>
    void CheckRepetition(Sheet sheet, int column)
    {
        var cells = sheet.Column(column);
        if (!Array.TrueForAll(cells, cell => double.TryParse(cell, out double number) && number > 0))
            return;
        var counts = cells.CountBy(cell => cell).OrderBy(value => value.Value).Take(2).ToArray();
        if (cells.Length > 2 * Series && counts is [{ Value: 1 } odd, { Value: >= Group } next])
            Add(sheet, Array.IndexOf(cells, odd.Key), column, $"no other row has {odd.Key}, but all other values occur several times, such as {next.Key}");
    }

    /// <summary>Reports the only cell that doesn't begin or end like all others, such as the price in another currency.</summary>
    void CheckTexts(Sheet sheet, int column)
    {
        var cells = sheet.Column(column);
        if (cells.Length <= Group) return;
        for (int row = 0; row < cells.Length; row++)
        {
            var others = Without(cells, row).ToList();
            int start = Enumerable.Range(0, others[0].Length + 1).Last(length => others.TrueForAll(other => other.StartsWith(others[0][..length])));
            int end = Enumerable.Range(0, others[0].Length + 1).Last(length => others.TrueForAll(other => other.EndsWith(others[0][^length..])));
            var (head, tail) = (LastSeparator().Match(others[0][..start]).Value, FirstSeparator().Match(others[0][^end..]).Value);
            if (!cells[row].StartsWith(head)) Add(sheet, row, column, $"{cells[row]} doesn't begin with {head}, as all other rows do");
            if (!cells[row].EndsWith(tail)) Add(sheet, row, column, $"{cells[row]} doesn't end with {tail}, as all other rows do");
        }
    }

    /// <summary>Reports cells that differ from the same cell of all other tables of a family, which are alike.</summary>
    void CheckFamily(List<Sheet> family)
    {
        if (family.Count <= Group) return;
        foreach (var sheet in family)
            for (int row = 0; row < sheet.Rows.Length; row++)
                for (int column = 0; column < sheet.Header.Length; column++)
                {
                    var others = family.Where(other => other != sheet && row < other.Rows.Length && other.Header.SequenceEqual(sheet.Header))
                        .Select(other => other.Rows[row].Cells[column]).ToList();
                    var cell = sheet.Rows[row].Cells[column];
                    if (others.Count >= Group && others.Distinct().Count() == 1 && others[0] != cell)
                        Add(sheet, row, column,
                            $"{cell} should probably be {others[0]}, as in all other tables like {family.Find(other => other != sheet)!.Table.Name}");
                }
    }

    /// <summary>Reports numbers that are far from those in the columns of the same name in other tables with a single row.</summary>
    void CheckSingleRows(Sheet[] folder)
    {
        var numbers = from sheet in folder
                      from column in Enumerable.Range(0, sheet.Header.Length)
                      where double.TryParse(sheet.Rows[0].Cells[column], out double value) && value > 0
                      group (Sheet: sheet, Column: column, Value: double.Parse(sheet.Rows[0].Cells[column])) by sheet.Header[column];
        foreach (var all in numbers.Select(numbers => numbers.OrderBy(number => number.Value).ToArray()).Where(all => all.Length >= Group))
            foreach (var (odd, next) in new[] { (all[0], all[1]), (all[^1], all[^2]) })
                if (Math.Abs(Math.Log(odd.Value / next.Value)) > Math.Log(MiddleFactor))
                    Add(odd.Sheet, 0, odd.Column, $"{odd.Value} is far from the {next.Value} in {next.Sheet.Table.Name}, and from all other tables of this kind");
    }

    void Add(Sheet sheet, int row, int column, string message)
    {
        if (intended.Contains($"{sheet.Table.Name} {sheet.Header[column]}")) return;
        if (problems.Exists(problem => problem.File == sheet.Table.File && problem.Line == sheet.Rows[row].Line))
            return;
        problems.Add(new(sheet.Table.File, sheet.Rows[row].Line, $"{sheet.Header[column]}: {message}{Hint}"));
    }

    /// <summary>The numbers in a cell, each with a name of what it counts. Parts of a cell are separated by ~, and those of an item by colons.</summary>
    static IEnumerable<(string Name, double Value)> Amounts(string cell)
    {
        foreach (var (i, part) in cell.Split('~').Index())
        {
            var pieces = part.Split(':');
            int first = Math.Min(2, pieces.Length - 1);
            for (int k = first; k < pieces.Length; k++)
                if (double.TryParse(pieces[k], out double value)) yield return ($"{string.Join(':', pieces[..first])} {i} {k}", value);
        }
    }

    static bool IsOrdered(double[] values, bool strictly)
    {
        var steps = values.Zip(values.Skip(1), (a, b) => Math.Sign(b - a)).Distinct().ToArray();
        return !(steps.Contains(1) && steps.Contains(-1)) && !(strictly && steps.Contains(0));
    }

    static IEnumerable<T> Without<T>(IEnumerable<T> all, int index) => all.Where((_, i) => i != index);

    [GeneratedRegex("^(gifts|events|quests|accessories/chest_item)")]
    private static partial Regex FreeRewards();
    [GeneratedRegex("^(reward|group|prize|item)")]
    private static partial Regex RewardColumn();
    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
    [GeneratedRegex(@"\W+")]
    private static partial Regex NoWord();
    [GeneratedRegex(@"^.*[:/_-]")]
    private static partial Regex LastSeparator();
    [GeneratedRegex(@"[/_-].*$")]
    private static partial Regex FirstSeparator();
}
