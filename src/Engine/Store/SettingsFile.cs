using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Krelo.Engine;

/// <summary>The file of the settings. It always holds one complete save, even if the program or the machine stops while writing.</summary>
/// <remarks>
/// A save is written to "settings.new", which replaces "settings" once it is safely on disk; the previous file stays as "settings.old". Format: magic number,
/// number of the save, count of values, the values, and a checksum of all that.
/// </remarks>
sealed class SettingsFile : IDisposable
{
    const uint FileSignature = 0x3153_534B;                         // "KSS1"
    const int HeaderLength = 16;

    readonly string path;
    readonly ArrayBufferWriter<byte> textBuffer = new();
    FileStream? lockFile;
    long save;
    volatile SaveError saveError;

    public SettingsFile(string folder)
    {
        path = Path.Combine(folder, "settings");
        try
        {
            Directory.CreateDirectory(folder);
            Retry(Claim);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            saveError = SaveErrorOf(error);
            Journal.Warn($"Nothing will be saved, for the settings belong to another running game or can't be written: {error.Message}");
        }
    }

    void Claim() => lockFile = new(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>Tries again to lock the folder that another running game uses.</summary>
    public bool TryLock()
    {
        try { Claim(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
        saveError = SaveError.None;
        return true;
    }

    /// <summary>Retries a file operation for a second. A game that was closed a moment ago may still be writing, and on Windows a virus scanner may lock the
    /// file, which then can't be opened or replaced.</summary>
    static void Retry(Action operation)
    {
        for (int tries = 20; ; tries--)
        {
            try { operation(); return; }
            catch (IOException) when (tries > 0) { Thread.Sleep(50); }
            catch (UnauthorizedAccessException) when (tries > 0 && OperatingSystem.IsWindows()) { Thread.Sleep(50); }
        }
    }

    static SaveError SaveErrorOf(Exception error) => (error.HResult & 0xffff) switch
    {
        28 or 122 or 39 or 112 => SaveError.DiskFull,    // no space, or the user's quota is used up; the last two on Windows
        11 or 35 or 32 or 33 => SaveError.OtherGame,     // locked by another process, on Linux, macOS and Windows
        _ => SaveError.Refused,
    };

    /// <summary>Why the last save failed, if it did.</summary>
    public SaveError SaveError => saveError;

    /// <summary>Whether this game has locked the folder, so that no other one writes there.</summary>
    public bool HasLock => lockFile != null;
    public SettingsHealth Health { get; private set; }

    public void Load(Dictionary<string, Setting> values)
    {
        if (Read(path, values)) return;
        bool damaged = KeepDamagedFile(path);
        if (Read(path + ".new", values))
        {
            // The program was stopped before it had renamed the new file, which is the latest save.
            if (HasLock && !File.Exists(path)) File.Move(path + ".new", path);
        }
        else if (Read(path + ".old", values)) damaged = true;
        else if (KeepDamagedFile(path + ".old") || damaged)
        {
            Health = SettingsHealth.Lost;
            Journal.Error($"The settings in {path} are damaged, and there is no good copy.");
            return;
        }
        if (!damaged) return;
        Health = SettingsHealth.Restored;
        Journal.Error($"The settings in {path} were damaged: the last good copy was taken.");
    }

    /// <summary>Renames a damaged file, so that it is kept. Returns false if there is no such file.</summary>
    bool KeepDamagedFile(string file)
    {
        if (!File.Exists(file)) return false;
        int number = 1;
        while (File.Exists($"{path}.damaged{number}")) number++;
        try
        {
            if (HasLock) File.Move(file, $"{path}.damaged{number}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            saveError = SaveErrorOf(error);
            Journal.Error($"Nothing will be saved, for {file} can neither be read nor moved: {error.Message}");
            Dispose();
        }
        return true;
    }

    bool Read(string file, Dictionary<string, Setting> values)
    {
        if (!File.Exists(file)) return false;
        byte[] all = [];
        try { Retry(() => all = File.ReadAllBytes(file)); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return false; }
        var bytes = all.AsSpan();
        if (bytes.Length < HeaderLength + 4
            || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != FileSignature
            || BinaryPrimitives.ReadUInt32LittleEndian(bytes[^4..]) != ChecksumStream.SumOf(bytes[..^4]))
            return false;
        save = BinaryPrimitives.ReadInt64LittleEndian(bytes[4..]);
        int count = BinaryPrimitives.ReadInt32LittleEndian(bytes[12..]);
        values.EnsureCapacity(count);
        bytes = bytes[HeaderLength..];
        for (int i = 0; i < count; i++)
        {
            var key = Text(ref bytes);
            var kind = (SettingKind)bytes[0];
            bytes = bytes[1..];
            if (kind == SettingKind.Text) { values[key] = new(kind, 0, Text(ref bytes)); continue; }
            values[key] = new(kind, BinaryPrimitives.ReadInt64LittleEndian(bytes), Content: null);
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

    /// <summary>Writes a new save. Returns false and logs an error if that fails.</summary>
    public bool Write(ReadOnlySpan<KeyValuePair<string, Setting>> values)
    {
        try
        {
            using (var file = new FileStream(path + ".new", FileMode.Create, FileAccess.Write, FileShare.None, 0))
            {
                var sum = new ChecksumStream(file);
                using var writer = new BinaryWriter(new BufferedStream(sum, 1 << 16), Encoding.UTF8, leaveOpen: true);
                writer.Write(FileSignature);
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
            if (File.Exists(path)) Retry(() => File.Move(path, path + ".old", true));
            Retry(() => File.Move(path + ".new", path));
            saveError = SaveError.None;
            return true;
        }
        catch (Exception error)
        {
            if (saveError == SaveError.None) Journal.Error($"The settings could not be saved, which will be tried again: {error.Message}");
            var why = SaveErrorOf(error);
            saveError = why == SaveError.OtherGame ? SaveError.Refused : why;          // no other game writes here
            return false;
        }

        static void Text(BinaryWriter writer, string text)
        {
            writer.Write(Encoding.UTF8.GetByteCount(text));
            writer.Write(text.AsSpan());
        }
    }

    /// <summary>Writes a record without creating a long string first.</summary>
    void Write(BinaryWriter writer, object content)
    {
        textBuffer.ResetWrittenCount();
        Record.Write(content, textBuffer);
        writer.Write(textBuffer.WrittenCount);
        writer.Write(textBuffer.WrittenSpan);
    }

    public void Dispose()
    {
        lockFile?.Dispose();
        lockFile = null;
    }
}
