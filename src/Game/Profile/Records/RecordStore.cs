using System.Reflection;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Result of loading the player's records.</summary>
public enum RecordHealth
{
    Good,
    /// <summary>A record was damaged and was restored from a copy.</summary>
    Restored,
    /// <summary>A record was damaged, and no copy was readable.</summary>
    Lost,
}

/// <summary>Loads the player's records from the settings and restores damaged ones.</summary>
/// <remarks>Each record has compressed copies from the last two launches at which it was readable. A damaged text is kept under its own key, and the newest
/// readable copy replaces it.</remarks>
public sealed class RecordStore
{
    const string Copy = ".copy", OlderCopy = ".copy2", Damaged = ".damaged";

    static Settings Settings => Stage.Current.Service<Settings>();

    public static RecordStore Instance => Stage.Current.Service<RecordStore>();

    /// <summary>The worst result since this was last set to <see cref="RecordHealth.Good"/>.</summary>
    public RecordHealth Health { get; set; }

    /// <summary>Loads a record; null if it doesn't exist or neither it nor a copy is readable.</summary>
    public T? Load<T>(string key) where T : class
    {
        var text = Settings.GetText(key);
        if (text != "")
        {
            if (Read<T>(text) is { } record)
            {
                BackUp(key, text);
                return record;
            }
            StoreDamaged(key, text);
        }
        foreach (var place in new[] { key + Copy, key + OlderCopy })
        {
            if (Unpack(Settings.GetText(place)) is not { } copy || Read<T>(copy) is not { } record)
                continue;
            Log.Error($"The record {key} was damaged or gone: an earlier copy was taken.");
            Settings.SetText(key, copy);
            Health = (RecordHealth)Math.Max((int)Health, (int)RecordHealth.Restored);
            return record;
        }
        if (text == "") return null;
        Log.Error($"The record {key} is damaged, and there is no good copy.");
        Settings.Remove(key);
        Health = RecordHealth.Lost;
        return null;
    }

    /// <summary>Deletes a record and its copies, so that it isn't restored.</summary>
    public void Remove(string key)
    {
        Settings.Remove(key);
        Settings.Remove(key + Copy);
        Settings.Remove(key + OlderCopy);
    }

    static void BackUp(string key, string text)
    {
        var packed = StringCompressor.CompressString(text);
        var last = Settings.GetText(key + Copy);
        if (packed == last) return;
        if (last != "") Settings.SetText(key + OlderCopy, last);
        Settings.SetText(key + Copy, packed);
    }

    static void StoreDamaged(string key, string text)
    {
        int number = 1;
        while (Settings.Has($"{key}{Damaged}{number}") && Settings.GetText($"{key}{Damaged}{number}") != text) number++;
        Settings.SetText($"{key}{Damaged}{number}", text);
    }

    static string? Unpack(string packed)
    {
        if (packed == "") return null;
        try { return StringCompressor.DecompressString(packed); }
        catch (Exception error) when (error is FormatException or InvalidDataException or IOException)
        {
            Log.Error(error.Message);
            return null;
        }
    }

    internal static T? Read<T>(string text) where T : class
    {
        if (!Record.TryRead<T>(text, out var record)) return null;
        FillMissingFields(record);
        return record;
    }

    /// <summary>Replaces null fields by their default values, and removes null entries from lists.</summary>
    static void FillMissingFields(object record)
    {
        if (record is System.Collections.IList list)
        {
            for (int i = list.Count - 1; i >= 0; i--)
                if (list[i] is not { } item) list.RemoveAt(i);
                else if (IsRecord(item.GetType())) FillMissingFields(item);
                else break;                                // a list of plain values needs no check
            return;
        }
        object? fresh = null;
        foreach (var field in record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            if (!IsRecord(field.FieldType) && field.FieldType != typeof(string) || field.IsInitOnly)
                continue;
            if (field.GetValue(record) is { } value)
            {
                if (IsRecord(field.FieldType)) FillMissingFields(value);
            }
            else field.SetValue(record, field.GetValue(fresh ??= Activator.CreateInstance(record.GetType())!));
        }
    }

    static bool IsRecord(Type type) => !type.IsValueType && type != typeof(string) && !type.IsAssignableTo(typeof(Delegate));
}
