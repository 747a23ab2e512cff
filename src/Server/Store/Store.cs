using System.Diagnostics;
using System.Runtime.CompilerServices;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>The SQLite database, with one connection that all requests share.</summary>
/// <remarks>Commands are interpolated strings whose values become parameters: <c>Execute($"delete from week where id={id}")</c>.</remarks>
public sealed partial class Store : IDisposable
{
    public const string FileName = "server.db", BackupName = "server-copy.db";
    const int ReadOnly = 8;
    /// <summary>Free disk space that must remain after a backup of the database. With less, backups of newcomers' games are refused.</summary>
    internal const long Reserve = 128 << 20;
    /// <summary>With less free disk space than this, nothing may be added.</summary>
    internal const long LastReserve = 16 << 20;
    /// <summary>Extra space that a cleanup makes, and the longest time that it may take.</summary>
    const long CleanupMargin = 16 << 20;
    const int WeeksPerYear = 52, SeasonsPerYear = 3 * WeeksPerYear;
    static readonly TimeSpan MaxCleanupTime = TimeSpan.FromSeconds(0.2);

    readonly SqliteConnection connection;
    readonly string? folder;
    readonly Func<long> freeSpace;
    readonly Dictionary<string, SqliteCommand> commands = [];
    readonly Lock transactionLock = new();

    /// <param name="folder">Null keeps the data in memory.</param>
    /// <param name="getFreeSpace">Returns the free disk space in bytes. Null asks the system.</param>
    public Store(string? folder, Action<string> log, Func<long>? getFreeSpace = null)
    {
        this.folder = folder;
        this.freeSpace = getFreeSpace ?? (() => folder == null ? long.MaxValue : FreeSpaceIn(folder));
        if (folder == null) connection = Open(":memory:");
        else
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, FileName);
            Maintenance.DeleteForeignJournal(path);
            connection = OpenOrRepair(path, log);
        }
        Migrate(connection);
    }

    internal static SqliteConnection Connect(string path)
    {
        var opened = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = 5 }.ToString());
        opened.Open();
        return opened;
    }

    static SqliteConnection Open(string path)
    {
        var opened = Connect(path);
        try
        {
            using var first = opened.CreateCommand();
            // Committed data survive a crash of the program. A power failure may lose the last moments, but never damages the file.
            first.CommandText = "pragma journal_mode=wal; pragma journal_size_limit=16000000; pragma synchronous=normal; pragma cache_size=-4000; pragma busy_timeout=5000;";
            first.ExecuteNonQuery();
            return opened;
        }
        catch
        {
            opened.Dispose();
            throw;
        }
    }

    /// <summary>Runs work in a transaction, which is rolled back if it throws.</summary>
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
                catch (SqliteException) { }                // already rolled back
                throw;
            }
        }
    }

    /// <summary>Takes the write lock at once. Otherwise two servers on one folder could wait for each other.</summary>
    void Begin()
    {
        try { Execute($"begin immediate"); }
        catch (SqliteException error) when (error.SqliteErrorCode == ReadOnly) { Execute($"begin"); }
    }

    /// <summary>True if there is space for large data; or at least for small ones.</summary>
    public bool HasSpace => freeSpace() > SpaceForBackup(DataLength) + Reserve;
    public bool HasMinimalSpace => freeSpace() > LastReserve;

    /// <summary>Disk space needed for a backup of a database of this length.</summary>
    internal static long SpaceForBackup(long length) => length + Math.Min(length, Reserve);

    /// <summary>Deletes data that are no longer needed, in steps that don't delay requests: hidden players after a month and, if the disk is short of space,
    /// results and backups of newcomers. Those with the lowest trust level go first, then those absent for longest. Must be called every minute.</summary>
    public void FreeSpace(DateTime now)
    {
        long Missing() => SpaceForBackup(DataLength) + Reserve + CleanupMargin - freeSpace();
        bool helps = Missing() <= DataLength;              // otherwise other files fill the disk
        var monthAgo = ServerClock.Write(now.AddDays(-30));
        for (var work = Stopwatch.StartNew(); work.Elapsed < MaxCleanupTime;)
        {
            if (Scalar<string>($"""
                delete from player where id=(select id from player p where trust=0 and seen<{monthAgo}
                    and not exists (select * from account where id=ltrim(p.account, 'b') and banned=1 and seen>={monthAgo}) order by seen limit 1)
                returning account
                """) is { } account)
            {
                // There may be thousands, and all accounts that end on the same day are deleted at once.
                var owner = Players.AccountNumber(account);
                Execute($"""
                    delete from friend where account={owner}
                        and not exists (select * from player where account in ({owner}, {Players.AccountInPaidEdition(owner)}))
                    """);
                continue;
            }
            if (!helps || Missing() <= 0 || Scalar<string>($"""
                select id from account where seen<>'' and banned=0 and trust<{TrustService.Established} and seen<{ServerClock.Write(now.AddDays(-1))} order by trust, seen limit 1
                """) is not { } person) return;
            Execute($"delete from copy where account in ({person}, {Players.AccountInPaidEdition(person)})");
            // Nobody can take over a hidden player's id, since nobody sees it. Others keep their accounts.
            if (Execute($"delete from account where id={person} and trust={TrustService.Hidden}") > 0) continue;
            Execute($"delete from player where account in ({person}, {Players.AccountInPaidEdition(person)})");
            Execute($"delete from friend where account={person}");
            Execute($"update account set seen='' where id={person}");
        }
    }

    /// <summary>Free disk space. Unlimited if unknown, as for some network folders.</summary>
    internal static long FreeSpaceIn(string folder)
    {
        try { return new DriveInfo(folder).AvailableFreeSpace; }
        catch (Exception error) when (error is ArgumentException or IOException or UnauthorizedAccessException) { return long.MaxValue; }
    }

    /// <summary>Length of the data in bytes, without unused pages of the file.</summary>
    public long DataLength => Scalar<long>(FormattableStringFactory.Create(LengthOfData));
    internal const string LengthOfData = "select (page_count-freelist_count)*page_size from pragma_page_count, pragma_freelist_count, pragma_page_size";

    /// <summary>Number of rows changed since the start.</summary>
    public long Changes => Scalar<long>($"select total_changes()");

    /// <summary>Runs a command and returns the number of changed rows.</summary>
    public int Execute(FormattableString command) => Prepare(command).ExecuteNonQuery();

    /// <summary>The first value of the first row; default if there is none.</summary>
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

    /// <summary>Deletes all results. Accounts, backups and settings are kept. The old database is saved beside the new one.</summary>
    public void DeletePlay(DateTime now)
    {
        if (folder != null)
        {
            Execute($"commit");                            // VACUUM can't run in a transaction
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

    /// <summary>Deletes accounts of hidden players without heroes and backups, after a month. Others keep theirs: somebody else could take over their ids.
    /// Accounts without a date of the last visit, as after an older backup was restored, get this one.</summary>
    public void DeleteUnusedAccounts(DateTime now)
    {
        Execute($"update account set seen={ServerClock.Write(now)} where seen=''");
        Execute($"""
            delete from account where banned=0 and trust={TrustService.Hidden} and seen<{ServerClock.Write(now.AddDays(-30))}
                and not exists (select * from player where player.account in (account.id, 'b' || account.id))
                and not exists (select * from copy where copy.account in (account.id, 'b' || account.id))
            """);
    }

    /// <summary>Deletes weeks and seasons that are older than a year, except each player's last season, which contains his step.</summary>
    public void DeleteOld(int week, int season)
    {
        Execute($"delete from week where number<{week - WeeksPerYear}");
        Execute($"delete from season where number<{season - SeasonsPerYear} and exists (select * from season later where later.id=season.id and later.number>season.number)");
        Execute($"delete from reward where season<{season - SeasonsPerYear} and at<>''");
    }

    /// <summary>Moves dates in the future to the present, after the clock was ahead. Simulated players, whose ids begin with "n", keep theirs.</summary>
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
        Execute($"update account set seen={time} where seen>{time}");
        Execute($"update used set at={time} where at>{time}");
        Execute($"update heard set at={time} where at>{time}");
        Execute($"update board set at={(long)(now - DateTime.UnixEpoch).TotalSeconds} where at>{(long)(now - DateTime.UnixEpoch).TotalSeconds} and id not like 'n%'");
    }

    // ---- settings by name

    public string? Setting(string name) => Scalar<string>($"select value from setting where name={name}");
    public void Set(string name, string value) => Execute($"insert into setting values ({name}, {value}) on conflict do update set value=excluded.value");

    public void Dispose()
    {
        lock (transactionLock)
        {
            foreach (var command in commands.Values) command.Dispose();
            commands.Clear();
            connection.Dispose();                          // also writes the journal back
        }
    }
}
