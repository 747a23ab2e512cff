using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Disk space and backups of a server's database.</summary>
static class Maintenance
{
    const int StartupSpace = 8 << 20, MaxBackups = 7;
    /// <summary>Free space that old backups must leave for players' data.</summary>
    const long SpaceForPlayers = 512 << 20;

    /// <summary>Creates a file that is deleted if the disk is full, so that the server can still start. It has random contents, since some file systems
    /// compress zeros.</summary>
    public static void ReserveStartupSpace(string folder)
    {
        var path = Path.Combine(folder, "room-to-start");
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);  // the database contains whole games
        long space = Store.FreeSpaceIn(folder);
        if (space < StartupSpace) File.Delete(path);
        if (space < 4 * StartupSpace || File.Exists(path)) return;
        using var file = File.Create(path);
        var piece = new byte[64 << 10];
        while (file.Length < StartupSpace)
        {
            RandomNumberGenerator.Fill(piece);
            file.Write(piece);
        }
    }

    // ---- database backups

    /// <summary>Paths of the backups, latest first. The names of older ones contain their dates.</summary>
    public static string[] BackupsIn(string folder) =>
        [.. Directory.GetFiles(folder, Path.ChangeExtension(Store.BackupName, null) + "*.db").OrderDescending(StringComparer.Ordinal)];

    /// <summary>Creates a consistent backup while the server runs. Backups of the last days are kept.</summary>
    /// <returns>False if the data are damaged.</returns>
    public static bool BackUp(string folder, Action<string> log)
    {
        var path = Path.Combine(folder, Store.FileName);
        var copy = Path.Combine(folder, Store.BackupName);
        var made = copy + ".new";
        try
        {
            if (Query(path, Store.Check) is not "ok") return false;
            long length = (long)Query(path, Store.LengthOfData)!, needed = Store.SpaceForBackup(length);
            DeleteOldBackups(folder, needed);
            if (Store.FreeSpaceIn(folder) < needed) throw new IOException("the disk is almost full");
            File.Delete(made);
            Query(path, "vacuum into $file", made);
            if (File.Exists(copy))
            {
                var day = File.GetLastWriteTimeUtc(copy);
                var isPoorer = CountData(made) < CountData(copy);
                var older = Path.ChangeExtension(copy, null) + $"-{day:yyyy-MM-dd}.db";
                if (isPoorer && HasLostData(made, otherPath: copy))
                    log($"The data have less than half of what they had on {day:yyyy-MM-dd}. If that isn't meant, put {Path.GetFileName(older)} back.");
                bool isKept = isPoorer || day.Date != DateTime.UtcNow.Date;
                if (isKept && (!File.Exists(older) || CountData(copy) >= CountData(older)))
                    File.Move(copy, older, true);
            }
            File.Move(made, copy, true);
            DeleteOldBackups(folder, needed + SpaceForPlayers);  // leaves space for the next backup
        }
        catch (SqliteException error) when (Store.IsDamage(error)) { return false; }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"Today's copy of the data failed, the last one stays: {error.Message}");
        }
        return true;
    }

    /// <summary>Deletes the oldest backups if there are too many or the disk is short of space. Never deletes one that has far more data than the
    /// latest.</summary>
    static void DeleteOldBackups(string folder, long space)
    {
        var copies = BackupsIn(folder);
        for (int i = copies.Length - 1; i > 0; i--)
            if ((i >= MaxBackups || Store.FreeSpaceIn(folder) < space) && !HasLostData(copies[0], otherPath: copies[i]))
                File.Delete(copies[i]);
    }

    public static bool IsIntact(string path)
    {
        try { return Query(path, "pragma user_version") is > 0L && Query(path, Store.Check) is "ok"; }  // an empty file is no copy
        catch (SqliteException) { return false; }
    }

    static bool HasLostData(string copy, string otherPath) => 2 * CountData(copy) < CountData(otherPath);

    /// <summary>Number of heroes and games in a database, without those of hidden players (banned, or too many from one address), who are deleted in large numbers.
    /// Accounts begin with "b" in the paid edition. 0 if the database can't be read.</summary>
    static long CountData(string path)
    {
        try
        {
            return IsIntact(path) ? (long)Query(path, $"""
                select count(*) from (select account from player union all select account from copy)
                where ltrim(account, 'b') in (select id from account where trust>{TrustService.Hidden})
                """)! : 0;
        }
        catch (SqliteException) { return 0; }
    }

    static object? Query(string path, string question, string file = "")
    {
        using var line = Store.Connect(path);
        using var ask = line.CreateCommand();
        ask.CommandText = question;
        ask.Parameters.AddWithValue("$file", file);
        return ask.ExecuteScalar();
    }

    /// <summary>If the operator has removed the database or replaced it by a backup, the journal of the old one is deleted. SQLite would apply it to the new
    /// file.</summary>
    public static void DeleteForeignJournal(string path)
    {
        if (File.Exists(path) && HasJournal(path)) return;
        foreach (var end in (string[])["-wal", "-shm"]) File.Delete(path + end);
    }

    /// <summary>True if the file was opened in WAL mode. New backups never were.</summary>
    static bool HasJournal(string path)
    {
        const int Version = 18, Journalled = 2;
        using var file = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        Span<byte> head = stackalloc byte[Version + 1];
        return file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || head[Version] == Journalled;
    }
}
