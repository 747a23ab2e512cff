using Krelo.Profile;

namespace Krelo.Core;

// Storage of the player's records in the settings. All changes within one update are written together.
public static partial class UtilityGame
{
    public static void SaveDataAccount(DataAccount userData) => Stored.SetRecord(DataAccountObscured, userData);
    public static void SaveUserData(DataCreatePlayer userData) => Stored.SetRecord(DataCreatePlayerObscured, userData);

    /// <summary>Saves the play record of the hero at an index of the list, under its slot id.</summary>
    public static void SaveSlotData(int slotIndex, int slotid)
    {
        if (GameManager.Instance.GetDataPlayer(slotIndex) is { } record) Stored.SetRecord(DataPlayerObscured + slotid, record);
    }

    public static void SaveSlotData(int slotId, string value) => SaveSlotData(DataPlayerObscured + slotId, value);
    public static void SaveSlotData(string key, string value) => Stored.SetText(key, value);

    public static DataAccount LoadDataAccount(out bool isNew)
    {
        var record = RecordStore.Instance.Load<DataAccount>(DataAccountObscured);
        isNew = record == null;
        return record ?? new();
    }

    /// <param name="old">The currencies that the profile contains in addition to those in the inventory.</param>
    public static DataCreatePlayer LoadDataCreatePlayer(out ResourcesOldClass old)
    {
        old = new();
        if (RecordStore.Instance.Load<DataCreatePlayer>(DataCreatePlayerObscured) is not { } record)
            return new();
        old = new()
        {
            isNew = false,
            _gold = record._gold,
            _gems = record._gems,
            _skips = record._skips,
            _coinNormal = record._coinNormal,
            _coinVip = record._coinVip,
            _ladderPoint = record._ladderPoint,
        };
        return record;
    }

    /// <summary>Loads a play record. A record of an older version is moved to its new key.</summary>
    public static DataPlayer LoadDataPlayer(int slotId)
    {
        if (RecordStore.Instance.Load<DataPlayer>(DataPlayerObscured + slotId) is { } record)
            return record;
        if (RecordStore.Instance.Load<DataPlayer>(DataPlayer + slotId) is not { } old) return new();
        Stored.SetRecord(DataPlayerObscured + slotId, old);
        RecordStore.Instance.Remove(DataPlayer + slotId);
        return old;
    }

    public static void RemoveDataPlayer(int slotId)
    {
        Log.Info("RemoveDataPlayer: slotIndex:" + slotId);
        RecordStore.Instance.Remove(DataPlayerObscured + slotId);
        RecordStore.Instance.Remove(DataPlayer + slotId);   // otherwise the record of an older version would be loaded again
    }

    /// <summary>Parses the name of an item kind, ignoring case.</summary>
    [PublicApi] public static TypeResources GetTypeResource(string type) => XMathf.ParseEnum<TypeResources>(type);
}
