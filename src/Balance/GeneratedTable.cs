using System.Globalization;
using Krelo.Bake;

namespace Krelo.Balance;

/// <summary>A generated table. Without a header its columns are known by position, and a comment lists their names.</summary>
sealed record GeneratedTable(string Name, string Header, IEnumerable<object[]> Rows)
{
    const string mark = "# Written by src/Balance: change the curves there, not this table.", columns = "# Columns: ";

    public static IEnumerable<GeneratedTable> All =>
        [.. HeroPlan.Tables, .. SkillPlan.Tables, .. EnemyPlan.Tables, .. StagePlan.Tables, .. CharmPlan.Tables, .. LootPlan.Tables, .. SidePlan.Tables];

    /// <summary>The text of the file. Comment lines at the head of the old text are kept.</summary>
    public string Text(string? old)
    {
        var notes = (old ?? "").Split('\n').TakeWhile(line => line.StartsWith('#')).Where(line => line != mark && !line.StartsWith(columns));
        var header = Header != "" ? Header.Replace(' ', ',') : columns + string.Join(", ", Columns.Of(Name)!.Value.Columns.Select(column => column.Name));
        return string.Concat(notes.Prepend(mark).Append(header).Concat(Rows.Select(row => string.Join(',', row.Select(Cell)))).Select(line => line + "\n"));
    }

    static string Cell(object value) => value is not double number ? value.ToString()!
        : Abs(number) < 1e5 ? number.ToString("G6", CultureInfo.InvariantCulture) : Round(number).ToString("F0", CultureInfo.InvariantCulture);

    /// <summary>Writes the tables that have changed, and returns their number.</summary>
    public static int Write(string folder)
    {
        int count = 0;
        foreach (var sheet in All)
        {
            var file = Path.Combine(folder, sheet.Name + ".csv");
            var old = File.Exists(file) ? File.ReadAllText(file) : null;
            var text = sheet.Text(old);
            if (text == old) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
            count++;
        }
        return count;
    }
}
