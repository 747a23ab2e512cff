using System.Diagnostics;
using System.Globalization;

namespace Krelo.Engine;

/// <summary>What the game found when it opened its settings.</summary>
public enum SettingsHealth
{
    /// <summary>All is there, or this is the first start.</summary>
    Good,
    /// <summary>The file was damaged: the last good copy was taken.</summary>
    Restored,
    /// <summary>The file was damaged and there was no good copy: everything begins anew.</summary>
    Lost,
    /// <summary>They can be read but not written, as a rule because another running game keeps them: nothing will be saved.</summary>
    NotKept,
}

/// <summary>Why nothing is saved at the moment.</summary>
public enum SaveTrouble { None, DiskFull, Refused, OtherGame }

/// <summary>Whole numbers, floats and texts by name, which outlive the program.</summary>
/// <remarks>
/// They are kept in memory and written by themselves a moment after they changed. What changed within one update is stored together or not at all.
/// </remarks>
public sealed class Settings : IStageService, IDisposable
{
    static readonly TimeSpan Rest = TimeSpan.FromSeconds(1), ShortRest = TimeSpan.FromSeconds(0.25);

    readonly Dictionary<string, Setting> values = [];
    readonly Dictionary<string, object> due = [];
    SettingsFile? file;
    KeyValuePair<string, Setting>[] copy = [];
    Task<bool>? writing;
    long lastWrite;
    bool changed, hurried;

    /// <summary>Whether the stored settings were readable, so that the player can be told.</summary>
    public SettingsHealth Health => file == null ? SettingsHealth.Good : file.IsOurs ? file.Health : SettingsHealth.NotKept;

    /// <summary>What keeps the game from being saved just now. It goes on trying, so this may pass.</summary>
    public SaveTrouble Trouble => file?.Trouble ?? SaveTrouble.None;

    /// <summary>False if nothing outlives the program: there is no folder, or another running game keeps it.</summary>
    public bool IsKept => file is { IsOurs: true };

    void IStageService.Join(Stage stage)
    {
        stage.Ending += TakeRecords;
        if (stage.Options.Data is not { } folder) return;
        file = new(folder);
        file.Load(values);
        stage.Ending += Write;                             // and at the end of the game the stage sees to it
    }

    /// <summary>Takes the folder over from another running game as soon as that one has ended, with all that it saved. What was set here meanwhile is
    /// forgotten. False while it still runs.</summary>
    public bool TakeOver()
    {
        if (file is not { IsOurs: false }) return true;
        if (!file.TryClaim()) return false;
        values.Clear();
        due.Clear();
        changed = false;
        file.Load(values);
        return true;
    }

    public bool Has(string key) => values.ContainsKey(key) || due.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => (int)Math.Clamp(GetLong(key, otherwise), int.MinValue, int.MaxValue);
    public long GetLong(string key, long otherwise = 0) => values.TryGetValue(key, out var value) ? value.AsLong ?? otherwise : otherwise;
    public float GetFloat(string key, float otherwise = 0) => values.TryGetValue(key, out var value) ? value.AsFloat ?? otherwise : otherwise;
    public string GetText(string key, string otherwise = "") =>
        due.TryGetValue(key, out var record) ? Record.Write(record) : values.TryGetValue(key, out var value) ? value.Text ?? otherwise : otherwise;

    public void SetInt(string key, long value) => Set(key, new(SettingKind.Whole, value, null));
    public void SetFloat(string key, float value) => Set(key, new(SettingKind.Float, BitConverter.SingleToInt32Bits(value), null));
    public void SetText(string key, string value) => Set(key, new(SettingKind.Text, 0, value));

    /// <summary>Keeps a record as its text (see <see cref="Record"/>), in the state that it has at the end of this update. However
    /// long it is, the game never waits for it.</summary>
    public void SetRecord(string key, object record) => due[key] = record;

    void TakeRecords()
    {
        if (due.Count == 0) return;
        foreach (var (key, record) in due) values[key] = new(SettingKind.Text, 0, Snapshot.Of(record));
        due.Clear();
        changed = true;
    }

    void Set(string key, Setting value)
    {
        due.Remove(key);
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Remove(string key)
    {
        due.Remove(key);
        changed |= values.Remove(key);
    }

    /// <summary>Removes all but some.</summary>
    public void RemoveAll(Func<string, bool>? but = null)
    {
        TakeRecords();
        foreach (var key in values.Keys)
            if (but?.Invoke(key) != true) changed |= values.Remove(key);
    }

    // ---- all at once, for a copy that goes elsewhere: a letter for the kind, then the value

    public Dictionary<string, string> Copy(Func<string, bool> wanted)
    {
        TakeRecords();
        return values.Where(one => wanted(one.Key)).OrderBy(one => one.Key, StringComparer.Ordinal).ToDictionary(one => one.Key, one => one.Value.Kind switch
        {
            SettingKind.Whole => "i" + one.Value.Number.ToString(CultureInfo.InvariantCulture),
            SettingKind.Float => "f" + one.Value.AsFloat!.Value.ToString("R", CultureInfo.InvariantCulture),
            _ => "t" + one.Value.Text,
        });
    }

    /// <summary>Puts such a copy beside what is there. What makes no sense is left out.</summary>
    public void Put(Dictionary<string, string> copy)
    {
        foreach (var (key, value) in copy)
            switch (value)
            {
                case ['i', ..] when long.TryParse(value.AsSpan(1), CultureInfo.InvariantCulture, out long whole): SetInt(key, whole); break;
                case ['f', ..] when float.TryParse(value.AsSpan(1), CultureInfo.InvariantCulture, out float number): SetFloat(key, number); break;
                case ['t', ..]: SetText(key, value[1..]); break;
            }
    }

    /// <summary>Runs a great change: if it fails, everything is as it was before.</summary>
    public void AllOrNothing(Action change)
    {
        var (values, due) = (this.values.ToArray(), this.due.ToArray());
        try { change(); }
        catch
        {
            this.values.Clear();
            this.due.Clear();
            foreach (var (key, value) in values) this.values[key] = value;
            foreach (var (key, value) in due) this.due[key] = value;
            changed = true;
            throw;
        }
    }

    /// <summary>Asks for the changes to be written at the end of this update rather than a moment later.</summary>
    public void Save() => hurried = true;

    /// <summary>Writes what has changed and waits until it is safe. False if it isn't.</summary>
    public bool Flush()
    {
        if (file is not { IsOurs: true }) return false;
        TakeRecords();
        if (IsWritten() && !changed) return true;
        Begin();
        return IsWritten();
    }

    void Write()
    {
        if (file is not { IsOurs: true } || writing is { IsCompleted: false } || !changed && writing == null) return;
        if (!IsWritten() || !changed || lastWrite != 0 && Stopwatch.GetElapsedTime(lastWrite) < (hurried ? ShortRest : Rest)) return;
        Begin();
    }

    /// <summary>Waits for the last write; if it failed, its changes are due again.</summary>
    bool IsWritten()
    {
        if (writing == null) return true;
        bool done = writing.Result;
        writing = null;
        lastWrite = Stopwatch.GetTimestamp();
        changed |= !done;
        return done;
    }

    // Neither texts nor copies of records change, so a copy of the table is all that the other thread needs.
    void Begin()
    {
        int count = values.Count;
        if (copy.Length < count) copy = new KeyValuePair<string, Setting>[count * 2];
        ((ICollection<KeyValuePair<string, Setting>>)values).CopyTo(copy, 0);
        changed = hurried = false;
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
