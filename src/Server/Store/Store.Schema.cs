using System.Buffers.Binary;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

// Database schema, migrations and repair.
public sealed partial class Store
{
    /// <summary>Each script upgrades the schema by one version. Existing scripts must not be changed.</summary>
    /// <remarks>
    /// Ids: the account of the same player in the paid edition has the prefix "b", a simulated player the prefix "n".<br/>
    /// copy: backups of games; edition tells the free one from the paid one.<br/>
    /// week.told: week in which the player was told his place. player.told: time of his last reported level.<br/>
    /// season.marks: penalty marks; three of them lead one step down. rivals are simulated opponents, people are real ones.<br/>
    /// trust: see <see cref="TrustService"/>: 0 hidden, 1 newcomer with a high level, 2 newcomer, 3 established.
    /// </remarks>
    static readonly string[] migrations =
    [
        """
        create table account (id text primary key, key text not null) without rowid;
        create table player (id text primary key, account text not null, name text not null default '', name_key text unique, hero text, level integer not null default 0,
            power integer not null default 0, lifetime integer not null default 1000, duels integer not null default 0, won integer not null default 0, quits integer not null default 0,
            banned integer not null default 0, gift_pass integer not null default 0, met text not null default '', seen text not null default '') without rowid;
        create index player_account on player(account);
        create index player_level on player(level);
        create table week (number integer not null, id text not null, points integer not null, duels integer not null, place integer, told integer, primary key (number, id)) without rowid;
        create index week_points on week(number, points);
        create index week_player on week(id);
        create table season (number integer not null, id text not null, step integer not null, marks integer not null, wins integer not null, fights integer not null,
            beaten text not null, rivals text not null, people text not null, power_first integer not null, power_last integer not null, primary key (number, id)) without rowid;
        create index season_step on season(number, step);
        create index season_player on season(id);
        create table reward (id text not null, season integer not null, answer text not null, at text not null, primary key (id, season)) without rowid;
        create table board (kind integer not null, key integer not null, id text not null, name text not null, hero integer not null, level integer not null,
            points integer not null, at integer not null, primary key (kind, key, id)) without rowid;
        create index board_points on board(kind, key, points);
        create table copy (account text not null, edition integer not null, version integer not null, at text not null, device text not null, text text not null,
            primary key (account, edition, version)) without rowid;
        create table used (code text not null, user text not null, at text not null, primary key (code, user)) without rowid;
        create table heard (signature text primary key, answer text not null, at text not null) without rowid;
        create table setting (name text primary key, value text not null) without rowid;
        """,
        // Each backup contains its owner, so that it can be assigned after the account table was damaged.
        """
        alter table copy add column owner text not null default '';
        update copy set owner=coalesce((select key from account where id=ltrim(copy.account, 'b')), '');
        """,
        // simulated players met in duels
        "create table friend (account text not null, person integer not null, at text not null, primary key (account, person)) without rowid;",
        // Adds bans per account, and deletes all data of a player with his account.
        """
        alter table account add column guest text not null default '';
        alter table account add column banned integer not null default 0;
        update account set banned=1 where id in (select ltrim(account, 'b') from player where banned=1);
        update account set guest='0' where id not in (select ltrim(account, 'b') from player where hero is not null union select ltrim(account, 'b') from copy
            union select substr(ltrim(id, 'b'), 1, 12) from board);
        insert or ignore into player (id, account) select distinct id, substr(id, 1, iif(id like 'b%', 13, 12)) from board where id not like 'n%';
        alter table player add column strength integer not null default 0;
        create index account_guest on account(guest) where guest<>'';
        drop index week_points;
        create index week_points on week(number, points, duels);
        drop index player_level;
        create index player_seen on player(seen) where hero is not null;
        create index board_player on board(id);
        create trigger account_gone after delete on account begin
            delete from player where account in (old.id, 'b' || old.id);
            delete from friend where account=old.id;
        end;
        create trigger player_gone after delete on player begin
            delete from week where id=old.id;
            delete from season where id=old.id;
            delete from reward where id=old.id;
            delete from board where id=old.id;
        end;
        """,
        // Players without the server's shared password are no longer stored.
        "delete from account where guest<>''; drop index account_guest; alter table account drop column guest;",
        // record against each simulated player in the current week
        """
        alter table friend add column week integer not null default 0;
        alter table friend add column duels integer not null default 0;
        alter table friend add column won integer not null default 0;
        alter table player drop column strength;
        """,
        // days on which a player was seen, and time of the last reported level
        """
        alter table account add column days integer not null default 0;
        update account set days=14;
        alter table player add column told integer not null default 0;
        """,
        // Trust levels are stored in each table that is sorted by them.
        """
        alter table account add column trust integer not null default 0;
        alter table player add column trust integer not null default 0;
        alter table week add column trust integer not null default 0;
        alter table board add column trust integer not null default 0;
        update account set trust=iif(banned, 0, iif(days>=5, 3, 2));
        update player set trust=(select trust from account where id=ltrim(player.account, 'b'));
        update week set trust=(select trust from player where player.id=week.id);
        update board set trust=coalesce((select trust from player where player.id=board.id), 3);
        create index account_key on account(key);
        drop index player_seen;
        create index player_seen on player(trust, seen) where hero is not null;
        drop index week_points;
        create index week_points on week(number, trust, points, duels);
        drop index board_points;
        create index board_points on board(kind, key, trust, points desc, at);
        create trigger account_trusted after update of trust on account when new.trust<>old.trust begin
            update player set trust=iif(new.trust=2 and level>=100, 1, new.trust) where account in (new.id, 'b' || new.id);
            update board set trust=iif(new.trust=2 and level>=100, 1, new.trust) where id in (select id from player where account in (new.id, 'b' || new.id));
            update week set trust=iif(id=(select id from week best where best.number=week.number and best.id in (select id from player where account in (new.id, 'b' || new.id))
                order by points desc limit 1), new.trust, 0) where id in (select id from player where account in (new.id, 'b' || new.id));
        end;
        """,
        // last visit, to delete the data of absent newcomers first
        """
        alter table account add column seen text not null default '';
        update account set seen=max(coalesce((select max(seen) from player where player.account in (account.id, 'b' || account.id)), ''),
            coalesce((select max(at) from copy where copy.account in (account.id, 'b' || account.id)), ''));
        create index account_seen on account(trust, seen) where seen<>'' and banned=0;
        """,
        // finds hidden players to delete
        "create index player_gone on player(seen) where trust=0;",
        // finds a player's latest hero
        "drop index player_account; create index player_account on player(account, seen);",
    ];

    static void Migrate(SqliteConnection database)
    {
        using var read = database.CreateCommand();
        read.CommandText = "pragma user_version";
        int version = (int)(long)read.ExecuteScalar()!;
        if (version > migrations.Length) throw new InvalidOperationException("The server's data are of a newer version of the game.");
        for (; version < migrations.Length; version++)
        {
            using var step = database.CreateCommand();
            step.CommandText = $"begin; {migrations[version]} pragma user_version={version + 1}; commit;";
            step.ExecuteNonQuery();
        }
    }

    static List<string> Tables(SqliteConnection database) => Column(database, "select name from sqlite_master where type='table' and name not like 'sqlite_%'");

    static List<string> Column(SqliteConnection database, string question)
    {
        using var command = database.CreateCommand();
        command.CommandText = question;
        using var rows = command.ExecuteReader();
        var column = new List<string>();
        while (rows.Read()) column.Add(rows.GetString(0));
        return column;
    }

    /// <summary>A thorough check. A quick one would miss wrong indexes, and the next request would find them again.</summary>
    internal const string Check = "pragma integrity_check(1)";
    const int Corrupt = 11, NotADatabase = 26;

    /// <summary>SQLite has found damage in the file.</summary>
    internal static bool IsDamage(SqliteException error) => error.SqliteErrorCode is Corrupt or NotADatabase;

    /// <summary>Opens the database. If it is damaged or gone, a new one is made of the latest intact backup and all readable rows of newer files.</summary>
    static SqliteConnection OpenOrRepair(string path, Action<string> log)
    {
        var backups = Maintenance.BackupsIn(Path.GetDirectoryName(path)!);
        bool isGone = backups.Length > 0 && new FileInfo(path) is not { Exists: true, Length: > 0 };
        if (!isGone && OpenIntact(path) is { } database) return database;
        // A failing disk damages the data again and again. Only the first and the last damaged database are kept.
        var broken = path + (File.Exists(path + ".broken") ? ".broken2" : ".broken");
        var fresh = path + ".new";
        foreach (var end in (string[])["", "-wal", "-shm"]) File.Delete(fresh + end);  // remains if a repair was interrupted
        var damaged = backups.TakeWhile(copy => !Maintenance.IsIntact(copy)).ToList();
        if (damaged.Count < backups.Length) File.Copy(backups[damaged.Count], fresh);
        using (var made = Open(fresh))
        {
            Migrate(made);
            foreach (var source in damaged.AsEnumerable().Reverse().Append(path).Where(File.Exists))
                Salvage(source, made, log);
        }
        if (File.Exists(path)) log($"The data were damaged and are set aside as {Path.GetFileName(broken)}.");
        if (backups.Length > 0) log($"What was lost is there again as it was on {File.GetLastWriteTimeUtc(backups[0]):yyyy-MM-dd HH:mm}.");
        foreach (var end in (string[])["-wal", "-shm"])
        {
            File.Delete(broken + end);
            if (File.Exists(path + end)) File.Move(path + end, broken + end);
        }
        // There is a database at every moment: without one, the next start would begin with an empty one or the latest backup.
        if (File.Exists(path)) File.Replace(fresh, path, broken);
        else File.Move(fresh, path);
        return Open(path);
    }

    static SqliteConnection? OpenIntact(string path)
    {
        SqliteConnection? database = null;
        try
        {
            database = Open(path);
            using var check = database.CreateCommand();
            check.CommandText = Check;
            if (check.ExecuteScalar() is "ok") return database;
        }
        catch (SqliteException error) when (IsDamage(error)) { }
        database?.Dispose();
        return null;
    }

    /// <summary>Extends a truncated file to the length in its header, since SQLite refuses to open it otherwise.</summary>
    static void PadTruncatedFile(string path)
    {
        const int Head = 32;
        const long MostMissing = 1L << 30;
        try
        {
            using var file = File.Open(path, FileMode.Open, FileAccess.ReadWrite);
            Span<byte> head = stackalloc byte[Head];
            if (file.ReadAtLeast(head, Head, throwOnEndOfStream: false) < Head || !head.StartsWith("SQLite format 3\0"u8))
                return;
            int page = BinaryPrimitives.ReadUInt16BigEndian(head[16..]);
            long missing = BinaryPrimitives.ReadUInt32BigEndian(head[28..]) * (page == 1 ? 65_536L : page) - file.Length;
            if (missing is > 0 and <= MostMissing) file.SetLength(file.Length + missing);
        }
        // Without space on the disk, only the readable part is restored.
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    static void Salvage(string path, SqliteConnection fresh, Action<string> log)
    {
        var saved = new List<string>();
        PadTruncatedFile(path);
        try
        {
            using var old = Connect(path);
            foreach (var table in Tables(fresh).Intersect(Tables(old)))
            {
                // Rows behind the damage can be read in reverse order.
                int rows = Salvage(old, fresh, table, "asc", out bool isWhole) + (isWhole ? 0 : Salvage(old, fresh, table, "desc", out _));
                // Rows between two damaged pages can be found by their owners.
                if (!isWhole && table == "copy")
                    rows += Column(fresh, "select id from account union select 'b' || id from account")
                        .Sum(owner => Salvage(old, fresh, table, "asc", out _, owner));
                if (rows > 0) saved.Add($"{table} {rows}{(isWhole ? "" : " (not all)")}");
            }
        }
        catch (SqliteException error) when (error.SqliteErrorCode != DiskFull) { }  // nothing can be read
        MergeAccountKeyFile(fresh, Path.GetDirectoryName(path)!);
        using (var keys = fresh.CreateCommand())
        {
            // Without its key, an account would belong to whoever uses it next.
            keys.CommandText = """
                insert or ignore into account (id, key) select ltrim(account, 'b'), owner from copy where owner<>'';
                delete from copy where ltrim(account, 'b') not in (select id from account);
                delete from player where ltrim(account, 'b') not in (select id from account);
                update copy set owner=(select key from account where id=ltrim(copy.account, 'b'));
                """;
            keys.ExecuteNonQuery();
        }
        log($"Saved from {Path.GetFileName(path)}: {(saved.Count == 0 ? "nothing" : string.Join(", ", saved))}.");
    }

    static int Salvage(SqliteConnection old, SqliteConnection fresh, string table, string order, out bool isWhole, string? owner = null)
    {
        isWhole = false;
        int saved = 0;
        using var step = fresh.BeginTransaction();
        try
        {
            using var read = old.CreateCommand();
            read.Parameters.AddWithValue("$owner", owner ?? "");
            read.CommandText = $"select * from {table} {(owner == null ? "" : "where account=$owner ")}order by {string.Join(", ", Column(fresh, $"select name from pragma_table_info('{table}') where pk>0 order by pk").Select(name => $"{name} {order}"))}";
            using var rows = read.ExecuteReader();
            using var write = fresh.CreateCommand();
            var kept = Column(fresh, $"select name from pragma_table_info('{table}')");  // damaged files may have an older schema
            var names = Enumerable.Range(0, rows.FieldCount).Select(rows.GetName).Intersect(kept).ToArray();
            // A game's backup never changes, but its text may be damaged here without an error. So one from the database backup is kept.
            write.CommandText = $"insert or {(table == "copy" ? "ignore" : "replace")} into {table} ({string.Join(", ", names)}) values ({string.Join(", ", names.Select(name => "$" + name))})";
            foreach (var name in names) write.Parameters.Add(new("$" + name, null));
            while (rows.Read())
            {
                for (int i = 0; i < names.Length; i++) write.Parameters[i].Value = rows[names[i]];
                saved += write.ExecuteNonQuery();
            }
            isWhole = true;
        }
        catch (SqliteException error) when (error.SqliteErrorCode != DiskFull) { }
        step.Commit();
        return saved;
    }
}
