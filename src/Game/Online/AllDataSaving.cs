/*
 * Turns the game's records into one compressed text and back. InitData must run before Pack: it
 * fills the list that Pack writes, and Unpack rejects a backup whose list lacks the profile.
 * Unpack rebuilds the profile first, because its slots tell which hero records to look for.
 */
using System.Text.Json;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>A backup of the whole game: the short forms of all records, by their settings keys.</summary>
public sealed class AllDataSaving
{
    /// <summary>
    /// Pack and Unpack must agree on this key; after a change, Unpack would reject backups made
    /// before it.
    /// </summary>
    const string Others = "SESSION";

    public List<DataSaving> listDataSaving = [];

    public sealed class DataSaving
    {
        /// <summary>Settings key and JSON text of a record.</summary>
        public string key = "", value = "";
    }

    /// <summary>Collects the current state of the game.</summary>
    public void InitData()
    {
        var hub = GameManager.Instance;
        listDataSaving = [];
        Add(UtilityGame.DataCreatePlayerObscured, new ShortDataCreatePlayer(hub.dataPlayerCreated));
        Add(UtilityGame.DataAccountObscured, new ShortDataAccount(hub.dataAccount));
        // A slot without a loaded hero gets its record from LoadDataPlayer, so heroes not in use
        // are backed up too.
        foreach (var slot in hub.dataPlayerCreated.listPlayerCreated)
            Add(UtilityGame.DataPlayerObscured + slot.indexCreate, new ShortDataPlayer(slot.dataPlayer ?? UtilityGame.LoadDataPlayer(slot.indexCreate)));
        var others = new ShortDataOthers();
        others.SetData();
        Add(Others, others);
    }

    void Add(string key, object record)
    {
        // The first record under a key stays, for example when two slots share an indexCreate.
        if (listDataSaving.Exists(entry => entry.key == key)) Log.Error($"The copy has {key} twice");
        else listDataSaving.Add(new() { key = key, value = Record.Write(record) });
    }

    public string Pack() => StringCompressor.CompressString(Record.Write(this));

    /// <summary>Returns null and logs an error if any part is missing or can't be read.</summary>
    public static GameBackup? Unpack(string? packed)
    {
        try
        {
            var all = RecordStore.Read<AllDataSaving>(StringCompressor.DecompressString(packed ?? "")) ?? throw new JsonException("It is no copy of a game.");
            // DistinctBy keeps the first entry of a key; without it, ToDictionary would throw on a
            // duplicate and the whole backup would be refused.
            var texts = all.listDataSaving.DistinctBy(entry => entry.key).ToDictionary(entry => entry.key, entry => entry.value);
            var profile = new DataCreatePlayer(Read<ShortDataCreatePlayer>(texts, UtilityGame.DataCreatePlayerObscured));
            // ToList reads the heroes here, inside the try. A lazy query would throw only later,
            // in the caller.
            var heroes = profile.listPlayerCreated.Select(slot =>
                (slot.indexCreate, new DataPlayer(Read<ShortDataPlayer>(texts, UtilityGame.DataPlayerObscured + slot.indexCreate)))).ToList();
            return new(profile, new(Read<ShortDataAccount>(texts, UtilityGame.DataAccountObscured)), heroes, Read<ShortDataOthers>(texts, Others));
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or IOException or JsonException or ArgumentException)
        {
            Log.Error($"A copy of the game can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// A missing key and an unreadable text end in the same exception, so one bad part rejects the
    /// whole backup.
    /// </summary>
    static T Read<T>(Dictionary<string, string> texts, string key) where T : class =>
        texts.TryGetValue(key, out var text) && RecordStore.Read<T>(text) is { } record
            ? record
            : throw new JsonException($"Its part {key} is missing or damaged.");
}

/// <summary>A valid backup.</summary>
public sealed record GameBackup(DataCreatePlayer Profile, DataAccount Account, IReadOnlyList<(int Slot, DataPlayer Record)> Heroes, ShortDataOthers Others);
