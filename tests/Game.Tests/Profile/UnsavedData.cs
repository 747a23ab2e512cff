using System.Text.Json.Nodes;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Profile;

/// <summary>Finds changes that a power failure would undo.</summary>
static class UnsavedData
{
    /// <summary>Fields that are created when they are first read.</summary>
    static readonly string[] lazyFields = ["turnRaid", "dataSkinHero"];

    /// <summary>Ends the game like a power failure. Fails if the player has lost something.</summary>
    public static void CutPower(Stage stage)
    {
        var lost = stage.ServiceOrNull<Settings>() == null ? [] : List(stage).ToList();
        stage.Dispose();
        Assert.True(lost.Count == 0, "Changed, but not saved: " + string.Join(", ", lost));
    }

    /// <summary>Fields of the profile, the account and the hero in play that differ from the saved ones.</summary>
    public static IEnumerable<string> List(Stage stage)
    {
        var hub = GameManager.Instance;
        return hub.currentDataPlayer is not { } hero ? [] :
        [
            .. Compare(stage, UtilityGame.DataCreatePlayerObscured, hub.dataPlayerCreated), .. Compare(stage, UtilityGame.DataAccountObscured, hub.dataAccount),
            .. Compare(stage, UtilityGame.DataPlayerObscured + hub.selectedSlotId, hero),
        ];
    }

    static IEnumerable<string> Compare(Stage stage, string key, object record) =>
        Compare(key, JsonNode.Parse(stage.Service<Settings>().GetText(key) is { Length: > 0 } text ? text : "{}"), JsonNode.Parse(Record.Write(record)))
            .Where(change => !Array.Exists(lazyFields, change.Contains));

    static IEnumerable<string> Compare(string path, JsonNode? disk, JsonNode? memory) => (disk, memory) switch
    {
        _ when JsonNode.DeepEquals(disk, memory) => [],
        (JsonObject a, JsonObject b) => a.Concat(b).Select(part => part.Key).Distinct().SelectMany(name => Compare($"{path}.{name}", a[name], b[name])),
        (JsonArray a, JsonArray b) when Sorted(a).SequenceEqual(Sorted(b)) => [],
        _ => [path],
    };

    static IEnumerable<string?> Sorted(JsonArray list) => list.Select(one => one?.ToJsonString()).Order(StringComparer.Ordinal);
}
