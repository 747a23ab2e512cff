using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Krelo.Core;

namespace Krelo.Gallery.Tests;

/// <summary>Summarizes what has changed in the saved data: "Gold +180, Soul -5". Entries of a list are identified by their id, not their position.</summary>
static partial class Changes
{
    /// <summary>Fields that change with time, or hold only a position in a list.</summary>
    static readonly string[] ignoredFields = ["idOnInventory", "timeInGameFromLastReceive", "LastPlayGameTime", "type"];
    /// <summary>Currencies are stored in the wallet and, under older names, beside it.</summary>
    static readonly Dictionary<string, TypeResourcesValue> coins = new()
    {
        ["_gold"] = TypeResourcesValue.Gold, ["_gems"] = TypeResourcesValue.Soul,
        ["_skips"] = TypeResourcesValue.Skip, ["_stamina"] = TypeResourcesValue.Stamina,
        ["_coinNormal"] = TypeResourcesValue.CoinNormal, ["_coinVip"] = TypeResourcesValue.CoinVip,
    };

    /// <summary>Returns changes of what the player owns, and of all other saved data.</summary>
    public static (List<string> Things, List<string> Notes) Between(Dictionary<string, string> before, Dictionary<string, string> now)
    {
        var things = new List<string>();
        var notes = new List<string>();
        foreach (var key in before.Keys.Union(now.Keys).Order(StringComparer.Ordinal))
        {
            var old = before.GetValueOrDefault(key, "");
            var text = now.GetValueOrDefault(key, "");
            if (old == text) continue;
            var (from, to) = (ValuesByPath(old), ValuesByPath(text));
            foreach (var part in from.Keys.Union(to.Keys))
                if (from.GetValueOrDefault(part, "") is var was && to.GetValueOrDefault(part, "") is var isNow && was != isNow
                    && !ignoredFields.Contains(part.Split('.')[^1]) && !ignoredFields.Contains(key)
                    && Change(ChangeRecorder.Normalize(was), ChangeRecorder.Normalize(isNow)) is { } change)
                    if (Coin(part) is { } coin) things.Add($"{coin}{change}");
                    else (part.Contains(".inventoryNew.") ? things : notes).Add(Name(key + part) + change);
        }
        return ([.. CombineSimilar(things).OrderBy(thing => thing.Contains('[')).ThenBy(thing => thing, StringComparer.Ordinal)],
            [.. CombineSimilar(notes).Order(StringComparer.Ordinal)]);
    }

    /// <summary>Combines several changes of one kind to its name, because most of them are random.</summary>
    static IEnumerable<string> CombineSimilar(List<string> all) => all.Distinct().GroupBy(one => Numbers().Replace(one.Split(' ')[0], ""))
        .SelectMany(kind => kind.Count() == 1 ? kind.ToList() : [kind.Key]);

    /// <summary>The difference of a number, or the new text. For dates and lists, which differ each time, only that they have changed. Null if nothing
    /// has.</summary>
    static string? Change(string was, string isNow) =>
        was == isNow || IsNothing(was) && IsNothing(isNow) ? null
        : double.TryParse(IsNothing(was) ? "0" : was, CultureInfo.InvariantCulture, out double less)
            && double.TryParse(IsNothing(isNow) ? "0" : isNow, CultureInfo.InvariantCulture, out double more)
            ? string.Create(CultureInfo.InvariantCulture, $" {Math.Round(more - less, 2):+0.##;-0.##}")
        : isNow.Any(letter => letter == '[' || char.IsDigit(letter)) ? "" : $" = {isNow}";

    static bool IsNothing(string value) => value is "" or "0" or "false" or "\"\"" or "null" or "[]";

    static string? Coin(string part) => part.Split('.')[^1] is var name && coins.TryGetValue(name, out var coin) ? coin.ToString()
        : WalletEntry().Match(part) is { Success: true } one ? ((TypeResourcesValue)int.Parse(one.Groups[1].Value)).ToString() : null;

    /// <summary>The last two parts of a path.</summary>
    static string Name(string part) => string.Join('.', part.Split('.').TakeLast(2)).Replace("'", "");

    /// <summary>All values of a saved record by their path.</summary>
    static Dictionary<string, string> ValuesByPath(string text)
    {
        var parts = new Dictionary<string, string>();
        var taken = new HashSet<string>();
        if (text.StartsWith("t{") || text.StartsWith("t["))
            foreach (var (i, record) in text[1..].Split('\n', StringSplitOptions.RemoveEmptyEntries).Index())
            {
                using var document = JsonDocument.Parse(record);
                Read(i == 0 ? "" : $"/{i}", document.RootElement);
            }
        else parts[""] = IntegerValue().IsMatch(text) ? text[1..] : text;
        return parts;

        void Read(string path, JsonElement node, string? number = null)
        {
            if (node.ValueKind == JsonValueKind.Object && node.TryGetProperty("Year", out var year))
                parts[path] = $"{year}-{node.GetProperty("Month")}-{node.GetProperty("Day")} {node.GetProperty("Hours")}h";
            else if (node.ValueKind == JsonValueKind.Object)
            {
                foreach (var part in node.EnumerateObject()) if (part.Name != number) Read($"{path}.{part.Name}", part.Value);
            }
            else if (node.ValueKind == JsonValueKind.Array && node.EnumerateArray().Any(one => one.ValueKind == JsonValueKind.Object))
                foreach (var (i, one) in node.EnumerateArray().Index())
                {
                    var own = IdFieldOf(one);
                    var place = $"{path}[{(own == null ? i : one.GetProperty(own))}]";
                    while (!taken.Add(place)) place += "'";
                    Read(place, one, own);
                }
            else parts[path] = node.GetRawText();
        }
    }

    /// <summary>Name of the field that identifies an entry of a list; null if there is none.</summary>
    static string? IdFieldOf(JsonElement one)
    {
        if (one.ValueKind == JsonValueKind.Object)
            foreach (var part in one.EnumerateObject())
                if (part.Name != "idOnInventory" && IdFieldName().IsMatch(part.Name)) return part.Name;
        return null;
    }

    [GeneratedRegex(@"^i-?\d+$")]
    private static partial Regex IntegerValue();
    [GeneratedRegex("^(id|id[A-Z].*|.*Id|key|Product)$")]
    private static partial Regex IdFieldName();
    [GeneratedRegex(@"\.inventoryNew\.resources\[(\d+)\]\.value$")]
    private static partial Regex WalletEntry();
    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers();
}
