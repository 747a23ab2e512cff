using System.Text.Json;

namespace Krelo.Engine;

/// <summary>The kinds of figures by name: "hero0", "five-leg-goat". Each is read once for each stage.</summary>
public sealed class Figures
{
    static readonly string[] folders = ["heroes", "monsters", "bosses", "pets", "theatre"];

    readonly Stage stage = Stage.Current;
    readonly Art art = Stage.Current.Service<Art>();           // kinds are also read on other threads, which can't create it
    readonly Dictionary<string, FigureKind?> kinds = [];
    readonly Dictionary<string, JsonElement> files = [];
    Task? readAhead;

    /// <summary>The names of all figures, folder by folder.</summary>
    public IEnumerable<string> Names => folders.Select(f => PathOf("art", f)).Where(Directory.Exists)
        .SelectMany(f => Directory.GetDirectories(f).Order(StringComparer.Ordinal)).Select(f => Path.GetFileName(f)!)
        // the other folders contain costumes
        .Where(name => File.Exists(PathOf("figures", name + ".json")) || folders.Any(f => File.Exists(PathOf("art", f, name, "rig.json"))));

    public bool Has(string name) => FolderOf(name) != null;

    /// <summary>The folder of a figure's drawings in content/art, such as "heroes/hero0"; null if there is no such figure.</summary>
    public string? FolderOf(string name) => name == "" ? null : folders.Select(f => $"{f}/{name}").FirstOrDefault(f => Directory.Exists(PathOf("art", f)));

    /// <summary>Reads some kinds on another thread, each with one clip, before they are needed.</summary>
    public void ReadAhead(string clip, params string[] names) => readAhead = Task.Run(() =>
    {
        foreach (var name in names) ReadKind(name)?.Find(clip);
    });

    /// <summary>A kind of figure. Logs a warning and returns null if there is none of this name.</summary>
    public FigureKind? Find(string name)
    {
        readAhead?.Wait();
        readAhead = null;
        return ReadKind(name);
    }

    FigureKind? ReadKind(string name)
    {
        if (kinds.TryGetValue(name, out var known)) return known;
        try { kinds[name] = Read(name); }
        catch (Exception error) when (error is IOException or JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            Journal.Error($"Figure \"{name}\" can't be read: {error.Message}");
            kinds[name] = null;
        }
        return kinds[name];
    }

    FigureKind? Read(string name)
    {
        var text = new FigureText();
        var folder = FolderOf(name);
        if (folder == null)
        {
            Journal.Warn($"There is no figure \"{name}\".");
            return null;
        }
        JsonElement rig;
        if (folder.StartsWith("heroes/"))
        {
            rig = Open("art", "skeleton.json");
            text.Merge(Open("figures", "human.json"));
            text.Merge(Open("figures", name + ".json"));
        }
        else      // merged from the poses of its rig, what all of these figures share, the rules for its build and its weight, and its own entries
        {
            rig = Open("art", folder, "rig.json");
            text.Merge(rig);
            text.Merge(Open("figures", "slips.json"));
            var own = text["figures"][name];
            if (own.TryGetProperty("build", out var build)) text.Merge(text["builds"][build.GetString()!]);
            text.Merge(text["weights"][own.GetProperty("weight").GetString()!]);
            text.Merge(own);
        }
        return new(stage, art, name, folder, rig, text);
    }

    string PathOf(params string[] path) => Path.Combine([stage.Options.Content, .. path]);

    JsonElement Open(params string[] path)
    {
        var file = PathOf(path);
        if (files.TryGetValue(file, out var known)) return known;
        using var document = JsonDocument.Parse(File.ReadAllBytes(file));
        return files[file] = document.RootElement.Clone();
    }
}
