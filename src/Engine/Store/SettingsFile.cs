using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Krelo.Engine;

/// <summary>The settings on disk: always one whole save, whatever moment the program or the machine stops at.</summary>
/// <remarks>
/// A save goes to "settings.new", which takes the place of "settings" once it is safe on the disk; the file before it stays as "settings.old".
/// Inside: a mark, the number of the save, the count of values, the values, and a checksum of it all.
/// </remarks>
sealed class SettingsFile : IDisposable
{
    const uint Mark = 0x3153_534B;                         // "KSS1"
    const int Head = 16;

    readonly string path;
    readonly ArrayBufferWriter<byte> words = new();
    FileStream? claim;
    long save;
    volatile SaveTrouble trouble;

    public SettingsFile(string folder)
    {
        path = Path.Combine(folder, "settings");
        try
        {
            Directory.CreateDirectory(folder);
            Insist(Claim);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            trouble = TroubleOf(error);
            Journal.Warn($"Nothing will be saved, for the settings belong to another running game or can't be written: {error.Message}");
        }
    }

    void Claim() => claim = new(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>Asks once more for the folder that another running game kept.</summary>
    public bool TryClaim()
    {
        try { Claim(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
        trouble = SaveTrouble.None;
        return true;
    }

    /// <summary>A game that was closed a moment ago may still be writing; and on Windows a virus scanner that looks into a file keeps
    /// others out of it. This one waits for them.</summary>
    static void Insist(Action deed)
    {
        for (int tries = 20; ; tries--)
        {
            try { deed(); return; }
            catch (IOException) when (tries > 0) { Thread.Sleep(50); }
        }
    }

    static SaveTrouble TroubleOf(Exception error) => (error.HResult & 0xffff) switch
    {
        28 or 122 or 39 or 112 => SaveTrouble.DiskFull,    // the disk, or the player's share of it; the last two on Windows
        11 or 35 or 32 or 33 => SaveTrouble.OtherGame,     // somebody holds it: Linux, macOS, Windows
        _ => SaveTrouble.Refused,
    };

    /// <summary>Why the last save failed, if it did.</summary>
    public SaveTrouble Trouble => trouble;

    /// <summary>No other running game writes here.</summary>
    public bool IsOurs => claim != null;
    public SettingsHealth Health { get; private set; }

    public void Load(Dictionary<string, Setting> values)
    {
        if (Read(path, values)) return;
        bool damaged = SetAside(path);
        if (Read(path + ".new", values))
        {
            // The program was stopped while the files changed places, or before: this is the latest save.
            if (IsOurs && !File.Exists(path)) File.Move(path + ".new", path);
        }
        else if (Read(path + ".old", values)) damaged = true;
        else if (SetAside(path + ".old") || damaged)
        {
            Health = SettingsHealth.Lost;
            Journal.Error($"The settings in {path} are damaged, and there is no good copy.");
            return;
        }
        if (!damaged) return;
        Health = SettingsHealth.Restored;
        Journal.Error($"The settings in {path} were damaged: the last good copy was taken.");
    }

    /// <summary>Gives a damaged file a name that nothing writes to. False if there is none.</summary>
    bool SetAside(string file)
    {
        if (!File.Exists(file)) return false;
        int number = 1;
        while (File.Exists($"{path}.damaged{number}")) number++;
        try
        {
            if (IsOurs) File.Move(file, $"{path}.damaged{number}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            trouble = TroubleOf(error);
            Journal.Error($"Nothing will be saved, for {file} can neither be read nor moved: {error.Message}");
            Dispose();
        }
        return true;
    }

    bool Read(string file, Dictionary<string, Setting> values)
    {
        if (!File.Exists(file)) return false;
        byte[] all = [];
        try { Insist(() => all = File.ReadAllBytes(file)); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
        var bytes = all.AsSpan();
        if (bytes.Length < Head + 4
            || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != Mark
            || BinaryPrimitives.ReadUInt32LittleEndian(bytes[^4..]) != SummingStream.SumOf(bytes[..^4]))
            return false;
        save = BinaryPrimitives.ReadInt64LittleEndian(bytes[4..]);
        int count = BinaryPrimitives.ReadInt32LittleEndian(bytes[12..]);
        values.EnsureCapacity(count);
        bytes = bytes[Head..];
        for (int i = 0; i < count; i++)
        {
            var key = Text(ref bytes);
            var kind = (SettingKind)bytes[0];
            bytes = bytes[1..];
            if (kind == SettingKind.Text) { values[key] = new(kind, 0, Text(ref bytes)); continue; }
            values[key] = new(kind, BinaryPrimitives.ReadInt64LittleEndian(bytes), null);
            bytes = bytes[8..];
        }
        return true;

        static string Text(ref Span<byte> from)
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(from);
            var text = Encoding.UTF8.GetString(from.Slice(4, length));
            from = from[(4 + length)..];
            return text;
        }
    }

    /// <summary>False, with one line in the journal, if the disk refuses.</summary>
    public bool Write(ReadOnlySpan<KeyValuePair<string, Setting>> values)
    {
        try
        {
            using (var file = new FileStream(path + ".new", FileMode.Create, FileAccess.Write, FileShare.None, 0))
            {
                var sum = new SummingStream(file);
                using var writer = new BinaryWriter(new BufferedStream(sum, 1 << 16), Encoding.UTF8, leaveOpen: true);
                writer.Write(Mark);
                writer.Write(++save);
                writer.Write(values.Length);
                foreach (var (key, value) in values)
                {
                    Text(writer, key);
                    writer.Write((byte)value.Kind);
                    if (value.Kind != SettingKind.Text) writer.Write(value.Number);
                    else if (value.Content is string text) Text(writer, text);
                    else Write(writer, value.Content!);
                }
                writer.Flush();
                file.Write(BitConverter.GetBytes(sum.Sum));
                file.Flush(flushToDisk: true);
            }
            if (File.Exists(path)) Insist(() => File.Move(path, path + ".old", true));
            Insist(() => File.Move(path + ".new", path));
            trouble = SaveTrouble.None;
            return true;
        }
        catch (Exception error)
        {
            if (trouble == SaveTrouble.None) Journal.Error($"The settings could not be saved, which will be tried again: {error.Message}");
            trouble = TroubleOf(error) is var why && why == SaveTrouble.OtherGame ? SaveTrouble.Refused : why;       // no game writes here but this one
            return false;
        }

        static void Text(BinaryWriter writer, string text)
        {
            writer.Write(Encoding.UTF8.GetByteCount(text));
            writer.Write(text.AsSpan());
        }
    }

    /// <summary>A record goes straight into the file: no long text has to be made and thrown away.</summary>
    void Write(BinaryWriter writer, object content)
    {
        words.ResetWrittenCount();
        Record.Write(content, words);
        writer.Write(words.WrittenCount);
        writer.Write(words.WrittenSpan);
    }

    public void Dispose()
    {
        claim?.Dispose();
        claim = null;
    }
}
