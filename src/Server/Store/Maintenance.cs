using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Looks after the folder of a server that runs for years.</summary>
static class Maintenance
{
    const int StartupSpace = 8 << 20, MaxBackups = 7;
    /// <summary>Older copies never take this.</summary>
    const long SpaceForPlayers = 512 << 20;

    /// <summary>A file that only takes room: where something has filled the disk, it makes way for the next start. Some disks make nothing of zeros.</summary>
    public static void ReserveStartupSpace(string folder)
    {
        var path = Path.Combine(folder, "room-to-start");
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);       // whole games lie in it
        long room = Store.FreeSpaceIn(folder);
        if (room < StartupSpace) File.Delete(path);
        if (room < 4 * StartupSpace || File.Exists(path)) return;
        using var file = File.Create(path);
        var piece = new byte[64 << 10];
        while (file.Length < StartupSpace)
        {
            RandomNumberGenerator.Fill(piece);
            file.Write(piece);
        }
    }

    // ---- copies of the data

    /// <summary>The latest first; older ones are called by their days.</summary>
    static string[] BackupsIn(string folder) =>
        [.. Directory.GetFiles(folder, Path.ChangeExtension(Store.BackupName, null) + "*.db").OrderDescending(StringComparer.Ordinal)];

    /// <summary>The latest that can be read to its end; null if there is none.</summary>
    public static string? LatestIntactBackup(string folder) => BackupsIn(folder).FirstOrDefault(IsIntact);

    /// <summary>A whole copy of the data, while everybody plays on: the file itself changes all the time, and whoever copies it by hand gets it torn. One of
    /// each day is kept for a week.</summary>
    public static void BackUp(string folder, Action<string> log)
    {
        var (path, copy) = (Path.Combine(folder, Store.FileName), Path.Combine(folder, Store.BackupName));
        var made = copy + ".new";
        try
        {
            if (!IsIntact(path)) throw new IOException("the data are damaged. Start the server anew, and it mends them");
            long length = (long)Query(path, Store.LengthOfData)!, needed = Store.SpaceForBackup(length);
            DeleteOldBackups(folder, needed);
            if (Store.FreeSpaceIn(folder) < needed) throw new IOException("the disk is almost full");
            File.Delete(made);
            Query(path, "vacuum into $file", made);
            if (File.Exists(copy))
            {
                var (day, isPoor) = (File.GetLastWriteTimeUtc(copy), HasLostData(made, beside: copy));
                var older = Path.ChangeExtension(copy, null) + $"-{day:yyyy-MM-dd-HHmm}.db";
                if (isPoor) log($"The data have less than half of what they had on {day:yyyy-MM-dd}. If that isn't meant, put {Path.GetFileName(older)} back.");
                if (isPoor || day.Date != DateTime.UtcNow.Date) File.Move(copy, older, true);
            }
            File.Move(made, copy, true);
            DeleteOldBackups(folder, needed + SpaceForPlayers);     // for tomorrow's, too
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"Today's copy of the data failed, the last one stays: {error.Message}");
        }
    }

    /// <summary>The oldest copies go if there are enough, or too little room. What has far more in it than the latest never does: something may have gone wrong
    /// since.</summary>
    static void DeleteOldBackups(string folder, long room)
    {
        var copies = BackupsIn(folder);
        for (int i = copies.Length - 1; i > 0; i--)
            if ((i >= MaxBackups || Store.FreeSpaceIn(folder) < room) && !HasLostData(copies[0], beside: copies[i])) File.Delete(copies[i]);
    }

    static bool IsIntact(string path)
    {
        try { return Query(path, "pragma quick_check(1)") is "ok"; }
        catch (SqliteException) { return false; }
    }

    static bool HasLostData(string copy, string beside) => 2 * CountData(copy) < CountData(beside);

    /// <summary>How many heroes and games are in a file. Those of a crowd come by thousands, and nothing is wrong when they go. 0 if it can't be read, or is of an
    /// older version.</summary>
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
        using var line = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        line.Open();
        using var ask = line.CreateCommand();
        ask.CommandText = question;
        ask.Parameters.AddWithValue("$file", file);
        return ask.ExecuteScalar();
    }

    /// <summary>Where the data are gone, or nothing is in their file, the latest copy goes on. If somebody has put a copy in their place, the journal beside it
    /// belongs to those that were there: it would be written into the copy.</summary>
    public static void RestoreIfMissing(string folder, Action<string> log)
    {
        var path = Path.Combine(folder, Store.FileName);
        if (new FileInfo(path) is not { Exists: true, Length: > 0 } && (LatestIntactBackup(folder) ?? BackupsIn(folder).FirstOrDefault()) is { } copy)
        {
            File.Copy(copy, path + ".new", true);
            File.Move(path + ".new", path, true);
            log($"{Store.FileName} was gone. The server goes on with the copy of {File.GetLastWriteTimeUtc(copy):yyyy-MM-dd HH:mm}.");
        }
        if (!File.Exists(path) || HasJournal(path)) return;
        foreach (var end in (string[])["-wal", "-shm"]) File.Delete(path + end);
    }

    /// <summary>Data that were opened once say in their head that they have a journal. A copy has none yet.</summary>
    static bool HasJournal(string path)
    {
        const int Version = 18, Journalled = 2;
        using var file = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        Span<byte> head = stackalloc byte[Version + 1];
        return file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || head[Version] == Journalled;
    }
}
