using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Looks after the folder of a server that runs for years.</summary>
static class Caretaker
{
    const int RoomToStart = 8 << 20;

    /// <summary>A file that only takes room: where something has filled the disk, it makes way for the next start. Some disks make nothing of zeros.</summary>
    public static void KeepRoom(string folder)
    {
        var path = Path.Combine(folder, "room-to-start");
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);       // whole games lie in it
        long room = Store.RoomIn(folder);
        if (room < RoomToStart) File.Delete(path);
        if (room < 4 * RoomToStart || File.Exists(path)) return;
        using var file = File.Create(path);
        var piece = new byte[64 << 10];
        while (file.Length < RoomToStart)
        {
            RandomNumberGenerator.Fill(piece);
            file.Write(piece);
        }
    }

    /// <summary>A whole copy of the data, while everybody plays on: the file itself changes all the time, and whoever copies it by hand gets it torn.</summary>
    public static void KeepCopy(string folder, Action<string> say)
    {
        var (path, copy) = (Path.Combine(folder, Store.FileName), Path.Combine(folder, Store.CopyName));
        try
        {
            if (Store.RoomIn(folder) < 2 * new FileInfo(path).Length) throw new IOException("the disk is almost full");
            File.Delete(copy + ".new");
            using (var line = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString()))
            {
                line.Open();
                using var write = line.CreateCommand();
                write.CommandText = "vacuum into $copy";
                write.Parameters.AddWithValue("$copy", copy + ".new");
                write.ExecuteNonQuery();
            }
            File.Move(copy + ".new", copy, true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            say($"Today's copy of the data failed, the last one stays: {error.Message}");
        }
    }

    /// <summary>Where the data are gone, the copy goes on. If somebody has put a copy in their place, the journal beside it belongs to those that were there:
    /// it would be written into the copy.</summary>
    public static void TakeCopy(string folder, Action<string> say)
    {
        var (path, copy) = (Path.Combine(folder, Store.FileName), Path.Combine(folder, Store.CopyName));
        if (!File.Exists(path) && File.Exists(copy))
        {
            File.Copy(copy, path + ".new", true);
            File.Move(path + ".new", path);
            say($"{Store.FileName} was gone. The server goes on with the copy of {File.GetLastWriteTimeUtc(copy):yyyy-MM-dd HH:mm}.");
        }
        if (!File.Exists(path) || IsInUse(path)) return;
        foreach (var end in (string[])["-wal", "-shm"]) File.Delete(path + end);
    }

    /// <summary>Data that were opened once say in their head that they have a journal. A copy has none yet.</summary>
    static bool IsInUse(string path)
    {
        const int Version = 18, Journalled = 2;
        using var file = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        Span<byte> head = stackalloc byte[Version + 1];
        return file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || head[Version] == Journalled;
    }
}
