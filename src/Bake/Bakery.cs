using Krelo.Engine;
using Krelo.Ai;
using Krelo.Modes;

namespace Krelo.Bake;

/// <summary>Builds the game's data from the tables, or a list of all mistakes in them.</summary>
sealed partial class Bakery(Tables tables, ContentNames contentNames)
{
    public List<Problem> Problems { get; } = [];

    /// <summary>Builds the data from the content folder. Hides the console output of the tables' readers, which mention every row. Null if there are
    /// mistakes.</summary>
    public static ObjectDataManager? BakeQuietly(string content, out List<Problem> problems)
    {
        var output = Console.Out;
        var errors = Console.Error;
        Console.SetOut(TextWriter.Null);
        Console.SetError(TextWriter.Null);
        try
        {
            var bakery = new Bakery(Tables.Read(content), ContentNames.Read(content));
            problems = bakery.Problems;
            if (bakery.Bake() is not { } data) return null;
            bakery.CheckAiScripts(content, data);
            bakery.CheckRanges(content, "creatures", 3);
            bakery.CheckRanges(content, AIScripts.Folder, 6);
            bakery.CheckSwitches(content);
            bakery.CheckMaps(MapText.ReadAll(Path.Combine(content, "stages")));
            return problems.Count == 0 ? data : null;
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(errors);
        }
    }

    /// <summary>Builds all data; null if there are mistakes.</summary>
    public ObjectDataManager? Bake()
    {
        var cells = new CellCheck(new(tables, contentNames), Problems);
        foreach (var table in tables.All) cells.Check(table);
        if (Problems.Count > 0) return null;

        var data = new ObjectDataManager();
        Journal.Written += AddLoggedProblem;
        try
        {
            Fill(data);
            if (Problems.Count == 0) new Rules(tables, Problems).Check(data);
            if (Problems.Count == 0) new OutlierCheck(tables, Problems).Check();
        }
        finally { Journal.Written -= AddLoggedProblem; }
        foreach (var table in tables.Left) Problems.Add(new(table.File, 0, "no code reads this table"));
        return Problems.Count == 0 ? data : null;
    }

    /// <summary>Builds the data without any checks.</summary>
    public ObjectDataManager BakeUnchecked()
    {
        var data = new ObjectDataManager();
        Fill(data);
        return data;
    }

    /// <summary>Warnings and errors that a reader logs are mistakes in its table.</summary>
    void AddLoggedProblem(LogLevel severity, string text)
    {
        if (severity != LogLevel.Info && Environment.CurrentManagedThreadId == bakingThread)
            Problems.Add(new(currentTable?.name ?? "content/tables", 0, text));
    }

    readonly int bakingThread = Environment.CurrentManagedThreadId;
    TextAsset? currentTable;

    /// <summary>Reads a table, and adds a problem if that fails.</summary>
    void Read(string name, Action<TextAsset> read) => Try(name, () => read(currentTable = tables.Take(name)));

    void Read(string first, string second, Action<TextAsset, TextAsset> read) => Read(first, one => read(one, tables.Take(second)));

    void ReadAll(string family, Action<List<TextAsset>> read) => Try(family, () => read(tables.MatchingTables(family)));

    void Try(string name, Action read)
    {
        try { read(); }
        catch (CellException error) { Add($"{error.Column}: {error.Message}"); }
        catch (Exception error) when (error is ArgumentOutOfRangeException or IndexOutOfRangeException) { Add("it needs a row that is not in another table"); }
        catch (Exception error) when (error is FormatException or ArgumentException or KeyNotFoundException) { Add(error.Message); }
        currentTable = null;

        void Add(string message) => Problems.Add(new(tables.Find(currentTable?.name ?? name)?.File ?? $"content/tables/{name}.csv", 0, message));
    }
}
