using System.Diagnostics;
using System.Globalization;

namespace Krelo.Engine;

/// <summary>The state in which the game found its settings.</summary>
public enum SettingsHealth
{
    /// <summary>Everything could be read, or this is the first start.</summary>
    Good,
    /// <summary>The file was damaged, and the last good copy was restored.</summary>
    Restored,
    /// <summary>The file was damaged and there was no good copy: the player starts anew.</summary>
    Lost,
    /// <summary>The file can't be written, usually because another running game uses it: nothing will be saved.</summary>
    NotKept,
}

/// <summary>Why saving fails at the moment.</summary>
public enum SaveError { None, DiskFull, Refused, OtherGame }

/// <summary>Stores integers, floats and texts by name, on disk.</summary>
/// <remarks>
/// They are kept in memory and written automatically, a moment after they have changed. Changes made in the same update are saved together or not at all.
/// </remarks>
public sealed class Settings : IStageService, IDisposable
{
    static readonly TimeSpan SaveInterval = TimeSpan.FromSeconds(1), ShortSaveInterval = TimeSpan.FromSeconds(0.25);

    readonly Dictionary<string, Setting> values = [];
    readonly Dictionary<string, object> pendingRecords = [];
    SettingsFile? file;
    KeyValuePair<string, Setting>[] copy = [];
    Task<bool>? writing;
    long lastWrite;
    bool changed, isSaveRequested;

    /// <summary>The state of the saved settings, so that the player can be told about damage.</summary>
    public SettingsHealth Health => file == null ? SettingsHealth.Good : file.HasLock ? file.Health : SettingsHealth.NotKept;

    /// <summary>Why the last attempt to save failed. Further attempts follow, so this may change back to <see cref="SaveError.None"/>.</summary>
    public SaveError SaveError => file?.SaveError ?? SaveError.None;

    /// <summary>Whether settings are saved. False if there is no folder or another running game uses it.</summary>
    public bool IsPersistent => file is { HasLock: true };

    void IStageService.Initialize(Stage stage)
    {
        stage.FrameEnding += TakeRecords;
        if (stage.Options.Data is not { } folder) return;
        file = new(folder);
        file.Load(values);
        stage.FrameEnding += Write;                             // and Stage.Quit saves them at the end
    }

    /// <summary>Takes over the folder from another running game once that has ended, and reads what it has saved. What was set here in the meantime is lost.
    /// Returns false while the other game is running.</summary>
    public bool TakeOver()
    {
        if (file is not { HasLock: false }) return true;
        if (!file.TryLock()) return false;
        values.Clear();
        pendingRecords.Clear();
        changed = false;
        file.Load(values);
        return true;
    }

    public bool Has(string key) => values.ContainsKey(key) || pendingRecords.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => (int)Math.Clamp(GetLong(key, otherwise), int.MinValue, int.MaxValue);
    public long GetLong(string key, long otherwise = 0) => values.TryGetValue(key, out var value) ? value.AsLong ?? otherwise : otherwise;
    public float GetFloat(string key, float otherwise = 0) => values.TryGetValue(key, out var value) ? value.AsFloat ?? otherwise : otherwise;
    public string GetText(string key, string otherwise = "") =>
        pendingRecords.TryGetValue(key, out var record) ? Record.Write(record) : values.TryGetValue(key, out var value) ? value.Text ?? otherwise : otherwise;

    public void SetInt(string key, long value) => Set(key, new(SettingKind.Integer, value, Content: null));
    public void SetFloat(string key, float value) => Set(key, new(SettingKind.Float, BitConverter.SingleToInt32Bits(value), Content: null));
    public void SetText(string key, string value) => Set(key, new(SettingKind.Text, 0, value));

    /// <summary>Stores an object as JSON (see <see cref="Record"/>), as it is at the end of this update. Another thread writes it, so that the game never
    /// waits, however large it is.</summary>
    public void SetRecord(string key, object record) => pendingRecords[key] = record;

    void TakeRecords()
    {
        if (pendingRecords.Count == 0) return;
        foreach (var (key, record) in pendingRecords) values[key] = new(SettingKind.Text, 0, Snapshot.Of(record));
        pendingRecords.Clear();
        changed = true;
    }

    void Set(string key, Setting value)
    {
        pendingRecords.Remove(key);
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Remove(string key)
    {
        pendingRecords.Remove(key);
        changed |= values.Remove(key);
    }

    /// <summary>Removes all settings.</summary>
    /// <param name="keep">Returns true for keys that stay.</param>
    public void RemoveAll(Func<string, bool>? keep = null)
    {
        TakeRecords();
        foreach (var key in values.Keys)
            if (keep?.Invoke(key) != true) changed |= values.Remove(key);
    }

    // ---- export and import: each value follows a letter for its type

    public Dictionary<string, string> Export(Func<string, bool> wanted)
    {
        TakeRecords();
        return values.Where(one => wanted(one.Key)).OrderBy(one => one.Key, StringComparer.Ordinal).ToDictionary(one => one.Key, one => one.Value.Kind switch
        {
            SettingKind.Integer => "i" + one.Value.Number.ToString(CultureInfo.InvariantCulture),
            SettingKind.Float => "f" + one.Value.AsFloat!.Value.ToString("R", CultureInfo.InvariantCulture),
            _ => "t" + one.Value.Text,
        });
    }

    /// <summary>Imports such a copy and keeps settings with other keys. Invalid values are ignored.</summary>
    public void Import(Dictionary<string, string> copy)
    {
        foreach (var (key, value) in copy)
            switch (value)
            {
                case ['i', ..] when long.TryParse(value.AsSpan(1), CultureInfo.InvariantCulture, out long whole): SetInt(key, whole); break;
                case ['f', ..] when float.TryParse(value.AsSpan(1), CultureInfo.InvariantCulture, out float number): SetFloat(key, number); break;
                case ['t', ..]: SetText(key, value[1..]); break;
            }
    }

    /// <summary>Runs a change of many settings. If it throws, all settings are as before.</summary>
    public void ChangeAtomically(Action change)
    {
        var values = this.values.ToArray();
        var pendingRecords = this.pendingRecords.ToArray();
        try { change(); }
        catch
        {
            this.values.Clear();
            this.pendingRecords.Clear();
            foreach (var (key, value) in values) this.values[key] = value;
            foreach (var (key, value) in pendingRecords) this.pendingRecords[key] = value;
            changed = true;
            throw;
        }
    }

    /// <summary>Has the changes written at the end of this update, rather than a moment later.</summary>
    public void Save() => isSaveRequested = true;

    /// <summary>Writes all changes and waits until they are on disk. Returns false if that fails.</summary>
    public bool Flush()
    {
        if (file is not { HasLock: true }) return false;
        TakeRecords();
        if (IsWritten() && !changed) return true;
        Begin();
        return IsWritten();
    }

    void Write()
    {
        if (file is not { HasLock: true } || writing is { IsCompleted: false } || !changed && writing == null)
            return;
        if (!IsWritten() || !changed || lastWrite != 0 && Stopwatch.GetElapsedTime(lastWrite) < (isSaveRequested ? ShortSaveInterval : SaveInterval))
            return;
        Begin();
    }

    /// <summary>Waits for the last write. If it failed, its changes are pending again.</summary>
    bool IsWritten()
    {
        if (writing == null) return true;
        bool done = writing.Result;
        writing = null;
        lastWrite = Stopwatch.GetTimestamp();
        changed |= !done;
        return done;
    }

    // Texts and snapshots of records never change, so the other thread only needs a copy of the dictionary.
    void Begin()
    {
        int count = values.Count;
        if (copy.Length < count) copy = new KeyValuePair<string, Setting>[count * 2];
        ((ICollection<KeyValuePair<string, Setting>>)values).CopyTo(copy, 0);
        changed = isSaveRequested = false;
        writing = Task.Run(() =>
        {
            bool done = file!.Write(copy.AsSpan(0, count));
            Array.Clear(copy);
            return done;
        });
    }

    public void Dispose()
    {
        Flush();
        file?.Dispose();
        file = null;
    }
}
