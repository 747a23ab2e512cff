/*
 * Takes one snapshot of a stage's settings when it is constructed and a second one on request,
 * then lists the keys whose values differ. Settings stored as JSON are spread over dotted paths,
 * so that one changed number shows up alone and not as a whole changed record.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>All that is kept of a game, and what a match has changed of it: "inventory.resources.0.value 500>530".</summary>
sealed class Kept(Stage stage)
{
    readonly Dictionary<string, string> before = All(stage);

    public string Changes()
    {
        var now = All(stage);
        // A key that only one snapshot holds has null on the other side and prints nothing there.
        // Null differs from "", so a new but empty entry is listed too. Paths are cut to their
        // last three parts after sorting by the full key.
        return string.Join(' ', before.Keys.Union(now.Keys).Where(key => before.GetValueOrDefault(key) != now.GetValueOrDefault(key))
            .Order(StringComparer.Ordinal)
            .Select(key => $"{string.Join('.', key.Split('.').TakeLast(3))} {before.GetValueOrDefault(key)}>{now.GetValueOrDefault(key)}"));
    }

    static Dictionary<string, string> All(Stage stage)
    {
        var all = new Dictionary<string, string>();
        foreach (var (key, value) in stage.Service<Settings>().Copy(key => key != "DeviceIdentity"))
            if (value is ['t', '{' or '[', ..]) Add(key, JsonNode.Parse(value[1..]));
            else all[key] = Plain(value);
        return all;

        void Add(string path, JsonNode? node)
        {
            switch (node)
            {
                case JsonObject record: foreach (var (name, part) in record) Add($"{path}.{name}", part); break;
                case JsonArray row: for (int i = 0; i < row.Count; i++) Add($"{path}.{i}", row[i]); break;
                default: all[path] = Plain(node?.ToJsonString() ?? ""); break;
            }
        }
    }

    /// <summary>Numbers of this length are drawn for each account.</summary>
    static string Plain(string value) => Regex.Replace(value, "[0-9]{12,}|[;|\n]", "");
}
