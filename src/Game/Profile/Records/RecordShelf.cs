using System.Reflection;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>What became of the player's records when they were last read.</summary>
public enum RecordHealth
{
    Good,
    /// <summary>A text was damaged: an earlier copy was taken.</summary>
    Restored,
    /// <summary>A text was damaged, and there was no good copy of it.</summary>
    Lost,
}

/// <summary>Reads the player's records out of the settings, and never loses one.</summary>
/// <remarks>
/// Beside each text lie packed copies of how it was at the last two starts that could read it. A text that can't be read is put aside under a
/// key of its own, and the newest good copy takes its place.
/// </remarks>
public sealed class RecordShelf
{
    const string Copy = ".copy", OlderCopy = ".copy2", Damaged = ".damaged";

    static Settings Settings => Stage.Current.Service<Settings>();

    public static RecordShelf Instance => Stage.Current.Service<RecordShelf>();

    /// <summary>The worst that happened since it was last set to <see cref="RecordHealth.Good"/>.</summary>
    public RecordHealth Health { get; set; }

    /// <summary>The record of a key; null if there never was one, or none that can be read.</summary>
    public T? Load<T>(string key) where T : class
    {
        var text = Settings.GetText(key);
        if (text != "")
        {
            if (Read<T>(text) is { } record)
            {
                Keep(key, text);
                return record;
            }
            PutAside(key, text);
        }
        foreach (var place in new[] { key + Copy, key + OlderCopy })
        {
            if (Unpack(Settings.GetText(place)) is not { } copy || Read<T>(copy) is not { } record) continue;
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

    /// <summary>The player deletes it: no copy must bring it back.</summary>
    public void Remove(string key)
    {
        Settings.Remove(key);
        Settings.Remove(key + Copy);
        Settings.Remove(key + OlderCopy);
    }

    static void Keep(string key, string text)
    {
        var packed = StringCompressor.CompressString(text);
        var last = Settings.GetText(key + Copy);
        if (packed == last) return;
        if (last != "") Settings.SetText(key + OlderCopy, last);
        Settings.SetText(key + Copy, packed);
    }

    static void PutAside(string key, string text)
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
        Mend(record);
        return record;
    }

    /// <summary>Gives a record what its text says is missing ("null") where a fresh one has something, and drops missing entries of lists.</summary>
    static void Mend(object record)
    {
        if (record is System.Collections.IList list)
        {
            for (int i = list.Count - 1; i >= 0; i--)
                if (list[i] is not { } item) list.RemoveAt(i);
                else if (IsRecord(item.GetType())) Mend(item);
                else break;                                // plain numbers need no care
            return;
        }
        object? fresh = null;
        foreach (var field in record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            if (!IsRecord(field.FieldType) && field.FieldType != typeof(string) || field.IsInitOnly) continue;
            if (field.GetValue(record) is { } value)
            {
                if (IsRecord(field.FieldType)) Mend(value);
            }
            else field.SetValue(record, field.GetValue(fresh ??= Activator.CreateInstance(record.GetType())!));
        }
    }

    static bool IsRecord(Type type) => !type.IsValueType && type != typeof(string) && !type.IsAssignableTo(typeof(Delegate));
}
