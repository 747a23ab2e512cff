using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>What came into the bag since somebody last looked into it.</summary>
static class Novelty
{
    const string Key = "BagSeen";

    /// <summary>By kind of thing, the newest id that was there.</summary>
    public sealed class Seen { public List<int> newest = []; }

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>Read once for each list, not for each thing.</summary>
    public static Seen Last => Settings.GetText(Key) is { Length: > 0 } text && Record.TryRead<Seen>(text, out var seen) ? seen : new();

    /// <summary>Whoever played before there were marks isn't told that everything is new.</summary>
    public static void Begin()
    {
        if (!Settings.Has(Key)) Look();
    }

    static IEnumerable<ItemAccessories> Bag => Enumerable.Range(0, BagList.Count).SelectMany(BagList.All);

    /// <summary>How many things nobody has seen yet. A stack counts once, however large it is.</summary>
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

    public static void Look()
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
