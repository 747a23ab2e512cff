using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Tracks which items were added since the inventory was last opened. They are marked as new.</summary>
static class NewItems
{
    const string Key = "BagSeen";

    /// <summary>The highest inventory id that the player has seen, for each item type.</summary>
    public sealed class Seen { public List<int> newest = []; }

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>State of the last visit. Reads the settings on each call, so call it once for each list, not for each item.</summary>
    public static Seen Last => Settings.GetText(Key) is { Length: > 0 } text && Record.TryRead<Seen>(text, out var seen) ? seen : new();

    /// <summary>On the first start, marks everything as seen, so that the items of an older save don't appear as new.</summary>
    public static void InitializeSeen()
    {
        if (!Settings.Has(Key)) MarkAllSeen();
    }

    static IEnumerable<ItemAccessories> Bag => Enumerable.Range(0, BagList.Count).SelectMany(BagList.All);

    /// <summary>Number of new entries. A stack counts once.</summary>
    public static int Count
    {
        get
        {
            var last = Last;
            return Bag.Where(entry => !last.Has(entry)).DistinctBy(entry => (entry.type, entry.idOnInventory)).Count();
        }
    }

    public static bool Has(this Seen seen, ItemAccessories entry) =>
        entry.idOnInventory <= (seen.newest.Count > (int)entry.type ? seen.newest[(int)entry.type] : -1);

    /// <summary>Marks all items as seen.</summary>
    public static void MarkAllSeen()
    {
        var seen = new Seen();
        foreach (var entry in Bag)
        {
            while (seen.newest.Count <= (int)entry.type) seen.newest.Add(-1);
            seen.newest[(int)entry.type] = Math.Max(seen.newest[(int)entry.type], entry.idOnInventory);
        }
        Settings.SetRecord(Key, seen);
    }
}
