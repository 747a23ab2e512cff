using Krelo.Engine;

namespace Krelo.Bake;

/// <summary>Turns the tables into what the game loads, or into a list of all mistakes.</summary>
sealed partial class Bakery(Tables tables, Pantry pantry)
{
    public List<Problem> Problems { get; } = [];

    /// <summary>Bakes what lies in the content folder, without the readers' talk about every row.</summary>
    public static ObjectDataManager? BakeQuietly(string content, out List<Problem> problems)
    {
        var (output, errors) = (Console.Out, Console.Error);
        Console.SetOut(TextWriter.Null);
        Console.SetError(TextWriter.Null);
        try
        {
            var bakery = new Bakery(Tables.Read(content), Pantry.Read(content));
            problems = bakery.Problems;
            if (bakery.Bake() is not { } data) return null;
            bakery.CheckMinds(content, data);
            return problems.Count == 0 ? data : null;
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(errors);
        }
    }

    /// <summary>Everything the game reads; null if there were mistakes.</summary>
    public ObjectDataManager? Bake()
    {
        var cells = new CellCheck(new(tables, pantry), Problems);
        foreach (var table in tables.All) cells.Check(table);
        if (Problems.Count > 0) return null;

        var data = new ObjectDataManager();
        Journal.Written += Listen;
        try
        {
            Fill(data);
            if (Problems.Count == 0) new Rules(tables, Problems).Check(data);
        }
        finally { Journal.Written -= Listen; }
        foreach (var table in tables.Left) Problems.Add(new(table.File, 0, "nothing reads this table"));
        return Problems.Count == 0 ? data : null;
    }

    /// <summary>What the readers make of the tables, whether it fits together or not.</summary>
    public ObjectDataManager FillOnly()
    {
        var data = new ObjectDataManager();
        Fill(data);
        return data;
    }

    /// <summary>What a reader logs as wrong is wrong with the table.</summary>
    void Listen(Weight weight, string text)
    {
        if (weight != Weight.Info && Environment.CurrentManagedThreadId == thread) Problems.Add(new(reading?.name ?? "content/tables", 0, text));
    }

    readonly int thread = Environment.CurrentManagedThreadId;
    TextAsset? reading;

    /// <summary>Reads one table, and puts down whatever goes wrong with it.</summary>
    void Read(string name, Action<TextAsset> read) => Try(name, () => read(reading = tables.Take(name)));

    void Read(string first, string second, Action<TextAsset, TextAsset> read) => Read(first, one => read(one, tables.Take(second)));

    void ReadAll(string family, Action<List<TextAsset>> read) => Try(family, () => read(tables.Family(family)));

    void Try(string name, Action read)
    {
        try { read(); }
        catch (CellException error) { Add($"{error.Column}: {error.Message}"); }
        catch (Exception error) when (error is FormatException or ArgumentException or KeyNotFoundException or IndexOutOfRangeException) { Add(error.Message); }
        reading = null;

        void Add(string message) => Problems.Add(new(tables.Find(reading?.name ?? name)?.File ?? $"content/tables/{name}.csv", 0, message));
    }
}
