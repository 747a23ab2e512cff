using System.Text.Json;

namespace Krelo.Engine;

/// <summary>Poses, clips and settings of one kind of figure, merged from its files. Later files replace entries of earlier ones; null removes them.</summary>
sealed class FigureText
{
    static readonly Dictionary<string, JsonElement> nothing = [];
    readonly Dictionary<string, Dictionary<string, JsonElement>> sections = [];

    public void Merge(JsonElement json)
    {
        foreach (var section in json.EnumerateObject())
        {
            if (section.Value.ValueKind != JsonValueKind.Object) continue;
            if (!sections.TryGetValue(section.Name, out var all)) sections[section.Name] = all = [];
            foreach (var entry in section.Value.EnumerateObject())
                if (entry.Value.ValueKind == JsonValueKind.Null) all.Remove(entry.Name);
                else all[entry.Name] = entry.Value;
        }
    }

    public IReadOnlyDictionary<string, JsonElement> this[string section] => sections.GetValueOrDefault(section, nothing);

    public float Number(string section, string name, float otherwise) => this[section].TryGetValue(name, out var v) ? v.GetSingle() : otherwise;

    /// <summary>The delay, in seconds, with which a channel follows the hips.</summary>
    public float DelayOf(string channel) => Number("late", channel, 0) * Number("manner", "loose", 1);
}
