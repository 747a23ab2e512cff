using System.Diagnostics;
using System.Runtime.CompilerServices;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>The server's memory: one file, and one connection that everybody uses in turn.</summary>
/// <remarks>Its commands are written as interpolated texts, yet what stands in their braces always goes as a parameter: <c>Do($"delete
/// from week where id={id}")</c>.</remarks>
public sealed partial class Store : IDisposable
{
    public const string FileName = "server.db", BackupName = "server-copy.db";
    const int ReadOnly = 8;
    /// <summary>What is left of a disk, beside the room for the next copy of the data, when large things aren't taken any more; and when nothing may grow.</summary>
    internal const long Reserve = 128 << 20, LastReserve = 16 << 20;
    /// <summary>So much more room is made than must be, for those who come within the next minute; and so long that may take.</summary>
    const long CleanupMargin = 16 << 20;
    static readonly TimeSpan MaxCleanupTime = TimeSpan.FromSeconds(0.2);

    readonly SqliteConnection connection;
    readonly string? folder;
    readonly Func<long> freeSpace;
    readonly Dictionary<string, SqliteCommand> commands = [];
    readonly Lock transactionLock = new();

    /// <param name="folder">Null keeps everything in memory.</param>
    /// <param name="left">What is left of the disk, in bytes. If nothing is said, the disk itself is asked.</param>
    public Store(string? folder, Action<string> log, Func<long>? left = null)
    {
        (this.folder, this.freeSpace) = (folder, left ?? (() => folder == null ? long.MaxValue : FreeSpaceIn(folder)));
        if (folder == null) connection = Open(":memory:");
        else
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, FileName);
            Maintenance.RestoreIfMissing(folder, log);
            connection = OpenOrRepair(path, log);
        }
        Migrate(connection);
    }

    static SqliteConnection Open(string path)
    {
        var line = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = 5 }.ToString());
        try
        {
            line.Open();
            using var first = line.CreateCommand();
            // what was committed outlives a kill of the program; a failure of the power may cost the last moments, never the file. After much work the journal
            // gives its room back
            first.CommandText = "pragma journal_mode=wal; pragma journal_size_limit=16000000; pragma synchronous=normal; pragma cache_size=-4000; pragma busy_timeout=5000;";
            first.ExecuteNonQuery();
            return line;
        }
        catch
        {
            line.Dispose();
            throw;
        }
    }

    /// <summary>Runs one request's work: all of it is kept, or nothing.</summary>
    public T InTransaction<T>(Func<T> work)
    {
        lock (transactionLock)
        {
            Begin();
            try
            {
                var result = work();
                Execute($"commit");
                return result;
            }
            catch
            {
                try { Execute($"rollback"); }
                catch (SqliteException) { }                // it was rolled back by itself
                throw;
            }
        }
    }

    /// <summary>Who will write says so at once: another server on the same folder then waits for a moment, where both would wait for
    /// each other until one gives up.</summary>
    void Begin()
    {
        try { Execute($"begin immediate"); }
        catch (SqliteException error) when (error.SqliteErrorCode == ReadOnly) { Execute($"begin"); }
    }

    /// <summary>There is room on the disk for something large; or at least for something small.</summary>
    public bool HasSpace => freeSpace() > SpaceForBackup(DataLength) + Reserve;
    public bool HasMinimalSpace => freeSpace() > LastReserve;

    /// <summary>What must be left to make a copy of data of that length.</summary>
    internal static long SpaceForBackup(long length) => length + Math.Min(length, Reserve);

    /// <summary>To be called every minute: thousands go a little at a time, and nobody waits for that. What a crowd left, or somebody who was banned, is of no use after
    /// a month. Where room is short, whatever somebody left who isn't known makes it, his safe copies and his results: first that of those who are trusted least,
    /// then of whoever was away for longest. He has his game at home, and his account stays.</summary>
    public void FreeSpace(DateTime now)
    {
        long Missing() => SpaceForBackup(DataLength) + Reserve + CleanupMargin - freeSpace();
        bool helps = Missing() <= DataLength;                  // otherwise something else has filled the disk, and nobody goes in vain
        for (var work = Stopwatch.StartNew(); work.Elapsed < MaxCleanupTime;)
        {
            if (Execute($"delete from player where id=(select id from player where trust=0 and seen<{ServerClock.Write(now.AddDays(-30))} order by seen limit 1)") > 0) continue;
            if (!helps || Missing() <= 0 || Scalar<string>($"""
                select id from account where seen<>'' and banned=0 and trust<{TrustService.Established} and seen<{ServerClock.Write(now.AddDays(-1))} order by trust, seen limit 1
                """) is not { } person) return;
            Execute($"delete from copy where account in ({person}, {"b" + person})");
            Execute($"delete from player where account in ({person}, {"b" + person})");
            Execute($"delete from friend where account={person}");
            Execute($"update account set seen='' where id={person}");
        }
    }

    /// <summary>Nobody can tell of every folder: one of the network need not belong to any drive.</summary>
    internal static long FreeSpaceIn(string folder)
    {
        try { return new DriveInfo(folder).AvailableFreeSpace; }
        catch (Exception error) when (error is ArgumentException or IOException or UnauthorizedAccessException) { return long.MaxValue; }
    }

    /// <summary>The length of the data, in bytes. Their file may be longer: what was deleted left room in it.</summary>
    public long DataLength => Scalar<long>(FormattableStringFactory.Create(LengthOfData));
    internal const string LengthOfData = "select (page_count-freelist_count)*page_size from pragma_page_count, pragma_freelist_count, pragma_page_size";

    /// <summary>Rows changed so far.</summary>
    public long Changes => Scalar<long>($"select total_changes()");

    /// <summary>Runs a command and tells how many rows it changed.</summary>
    public int Execute(FormattableString command) => Prepare(command).ExecuteNonQuery();

    /// <summary>The first value of the first row, or the default if there is none.</summary>
    public T? Scalar<T>(FormattableString question)
    {
        var value = Prepare(question).ExecuteScalar();
        return value is null or DBNull ? default : (T)Convert.ChangeType(value, Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T));
    }

    public List<T> Query<T>(FormattableString question, Func<SqliteDataReader, T> read)
    {
        var rows = new List<T>();
        using var reader = Prepare(question).ExecuteReader();
        while (reader.Read()) rows.Add(read(reader));
        return rows;
    }

    public T? QueryFirst<T>(FormattableString question, Func<SqliteDataReader, T> read) where T : class
    {
        using var reader = Prepare(question).ExecuteReader();
        return reader.Read() ? read(reader) : null;
    }

    SqliteCommand Prepare(FormattableString text)
    {
        if (!commands.TryGetValue(text.Format, out var command))
        {
            command = connection.CreateCommand();
            var names = new object[text.ArgumentCount];
            for (int i = 0; i < names.Length; i++)
            {
                names[i] = "$" + i;
                command.Parameters.Add(new SqliteParameter("$" + i, null));
            }
            command.CommandText = string.Format(text.Format, names);
            commands[text.Format] = command;
        }
        for (int i = 0; i < text.ArgumentCount; i++) command.Parameters[i].Value = text.GetArgument(i) ?? DBNull.Value;
        return command;
    }

    /// <summary>All that was played begins anew; accounts, copies of games and settings stay. The file as it was is kept beside the new one.</summary>
    public void DeletePlay(DateTime now)
    {
        if (folder != null)
        {
            Execute($"commit");                                 // a file can only be copied between two steps
            try { Execute($"vacuum into {Path.Combine(folder, $"server-until-{ServerClock.Write(now)}.db")}"); }
            finally { Execute($"begin immediate"); }
        }
        foreach (var table in Tables(connection).Except(["account", "copy", "setting"]))
        {
            using var forget = connection.CreateCommand();
            forget.CommandText = $"delete from {table}";
            forget.ExecuteNonQuery();
        }
    }

    /// <summary>What is older than a year is of no use to anybody, but for the last step on which somebody stood.</summary>
    public void DeleteOld(int week, int season)
    {
        Execute($"delete from week where number<{week - 52}");
        Execute($"delete from season where number<{season - 156} and exists (select * from season later where later.id=season.id and later.number>season.number)");
        Execute($"delete from reward where season<{season - 156} and at<>''");
    }

    /// <summary>The clock was wrong for a while: what was done in days that are still to come was done now.</summary>
    public void MoveFutureDatesBack(DateTime now, int week, int season)
    {
        var time = ServerClock.Write(now);
        Execute($"update or replace week set number={week}, place=null, told=null where number>{week} and number=(select max(number) from week other where other.id=week.id)");
        Execute($"delete from week where number>{week}");
        Execute($"update week set told={week} where told>{week}");
        Execute($"update or replace season set number={season} where number>{season} and number=(select max(number) from season other where other.id=season.id)");
        Execute($"delete from season where number>{season}");
        Execute($"update or replace reward set season={season - 1} where season>={season}");
        Execute($"update reward set at={time} where at>{time}");
        Execute($"update player set seen={time} where seen>{time}");
        Execute($"update used set at={time} where at>{time}");
        Execute($"update heard set at={time} where at>{time}");
        Execute($"update board set at={(long)(now - DateTime.UnixEpoch).TotalSeconds} where at>{(long)(now - DateTime.UnixEpoch).TotalSeconds} and id not like 'n%'");
    }

    // ---- single values by name

    public string? Setting(string name) => Scalar<string>($"select value from setting where name={name}");
    public void Set(string name, string value) => Execute($"insert into setting values ({name}, {value}) on conflict do update set value=excluded.value");

    public void Dispose()
    {
        lock (transactionLock)
        {
            foreach (var command in commands.Values) command.Dispose();
            commands.Clear();
            connection.Dispose();                                // writes the journal back
        }
    }
}
