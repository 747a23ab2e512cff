using System.Buffers.Binary;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

// What the file looks like, and how an older one becomes today's.
public sealed partial class Store
{
    /// <summary>Each step leads from one version of the file to the next. Steps are only ever added.</summary>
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
        // each copy knows whose it is: what is left of a damaged file still belongs to somebody
        """
        alter table copy add column owner text not null default '';
        update copy set owner=coalesce((select key from account where id=ltrim(copy.account, 'b')), '');
        """,
        // neighbours whom a player has met in duels
        "create table friend (account text not null, person integer not null, at text not null, primary key (account, person)) without rowid;",
        // Guests are those who haven't shown the invitation yet. Whoever is banned is so with all his heroes. What somebody did goes when he goes.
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
        // nothing is kept any more of people who never showed the invitation
        "delete from account where guest<>''; drop index account_guest; alter table account drop column guest;",
        // what came of a player's duels with a neighbour in the week of the last one; strength is worked out when two meet
        """
        alter table friend add column week integer not null default 0;
        alter table friend add column duels integer not null default 0;
        alter table friend add column won integer not null default 0;
        alter table player drop column strength;
        """,
        // on how many days somebody was here, and when a result told the level of a hero; whoever is here already is known
        """
        alter table account add column days integer not null default 0;
        update account set days=14;
        alter table player add column told integer not null default 0;
        """,
        // how far somebody is trusted stands wherever many are counted or sorted. Of all his heroes only the best one takes a place in a week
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
        // when somebody was here last who has left anything: whoever isn't known and was away for longest makes room for others
        """
        alter table account add column seen text not null default '';
        update account set seen=max(coalesce((select max(seen) from player where player.account in (account.id, 'b' || account.id)), ''),
            coalesce((select max(at) from copy where copy.account in (account.id, 'b' || account.id)), ''));
        create index account_seen on account(trust, seen) where seen<>'' and banned=0;
        """,
        // a crowd goes a little at a time
        "create index player_gone on player(seen) where trust=0;",
        // whom somebody played last is found at once, however many heroes he has
        "drop index player_account; create index player_account on player(account, seen);",
    ];

    static void Migrate(SqliteConnection line)
    {
        using var read = line.CreateCommand();
        read.CommandText = "pragma user_version";
        int version = (int)(long)read.ExecuteScalar()!;
        if (version > migrations.Length) throw new InvalidOperationException("The server's data are of a newer version of the game.");
        for (; version < migrations.Length; version++)
        {
            using var step = line.CreateCommand();
            step.CommandText = $"begin; {migrations[version]} pragma user_version={version + 1}; commit;";
            step.ExecuteNonQuery();
        }
    }

    static List<string> Tables(SqliteConnection line) => Column(line, "select name from sqlite_master where type='table' and name not like 'sqlite_%'");

    static List<string> Column(SqliteConnection line, string question)
    {
        using var ask = line.CreateCommand();
        ask.CommandText = question;
        using var rows = ask.ExecuteReader();
        var column = new List<string>();
        while (rows.Read()) column.Add(rows.GetString(0));
        return column;
    }

    /// <summary>A damaged file is set aside. Everything that can still be read moves into the latest copy, or into a new file where there is none.</summary>
    static SqliteConnection OpenOrRepair(string path, Action<string> log)
    {
        SqliteConnection? line = null;
        try
        {
            line = Open(path);
            using var check = line.CreateCommand();
            check.CommandText = "pragma quick_check(1)";
            if (check.ExecuteScalar() is "ok") return line;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is 11 or 26) { }     // damaged, or no database at all
        line?.Dispose();
        PadTruncatedFile(path);
        var (broken, fresh) = (path + ".broken", path + ".new");
        for (int number = 2; File.Exists(broken); number++) broken = $"{path}.broken{number}";
        File.Delete(fresh);
        var copy = Maintenance.LatestIntactBackup(Path.GetDirectoryName(path)!);
        if (copy != null) File.Copy(copy, fresh);
        using (var made = Open(fresh))
        {
            Migrate(made);
            Salvage(path, made, log);
        }
        foreach (var end in (string[])["", "-wal", "-shm"])
            if (File.Exists(path + end)) File.Move(path + end, broken + end, true);
        File.Move(fresh, path);
        log($"The data were damaged and are set aside as {Path.GetFileName(broken)}.");
        if (copy != null) log($"What was lost is there again as it was on {File.GetLastWriteTimeUtc(copy):yyyy-MM-dd HH:mm}.");
        return Open(path);
    }

    /// <summary>A file whose end is missing can't be read at all, though its own beginning says how long it was. Room in place of the
    /// end is enough to reach the rest.</summary>
    static void PadTruncatedFile(string path)
    {
        const int Head = 32;
        const long MostMissing = 1L << 30;
        try
        {
            using var file = File.Open(path, FileMode.Open, FileAccess.ReadWrite);
            Span<byte> head = stackalloc byte[Head];
            if (file.ReadAtLeast(head, Head, throwOnEndOfStream: false) < Head || !head.StartsWith("SQLite format 3\0"u8)) return;
            int page = BinaryPrimitives.ReadUInt16BigEndian(head[16..]);
            long missing = BinaryPrimitives.ReadUInt32BigEndian(head[28..]) * (page == 1 ? 65_536L : page) - file.Length;
            if (missing is > 0 and <= MostMissing) file.SetLength(file.Length + missing);
        }
        // a full disk, say: then only what can be reached is saved
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    static bool IsDamage(SqliteException error) => error.SqliteErrorCode != 13;        // a full disk is none: then nothing has changed yet

    static void Salvage(string path, SqliteConnection fresh, Action<string> log)
    {
        var saved = new List<string>();
        try
        {
            using var old = Open(path);
            foreach (var table in Tables(fresh))
            {
                // what comes after the damage can't be reached from the front, but from the back
                int rows = Salvage(old, fresh, table, "asc", out bool isWhole) + (isWhole ? 0 : Salvage(old, fresh, table, "desc", out _));
                // and what lies between two damages by its owner's name
                if (!isWhole && table == "copy")
                    rows += Column(fresh, "select id from account union select 'b' || id from account").Sum(owner => Salvage(old, fresh, table, "asc", out _, owner));
                if (rows > 0) saved.Add($"{table} {rows}{(isWhole ? "" : " (not all)")}");
            }
        }
        catch (SqliteException error) when (IsDamage(error)) { }       // nothing at all can be read
        SyncOwners(fresh, Path.GetDirectoryName(path)!);
        using (var keys = fresh.CreateCommand())
        {
            // what has lost its owner's key would belong to the first stranger who asks
            keys.CommandText = """
                insert or ignore into account (id, key) select ltrim(account, 'b'), owner from copy where owner<>'';
                delete from copy where ltrim(account, 'b') not in (select id from account);
                delete from player where ltrim(account, 'b') not in (select id from account);
                update copy set owner=(select key from account where id=ltrim(copy.account, 'b'));
                """;
            keys.ExecuteNonQuery();
        }
        log($"Saved from the damaged data: {(saved.Count == 0 ? "nothing" : string.Join(", ", saved))}.");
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
            var kept = Column(fresh, $"select name from pragma_table_info('{table}')");      // an older file has columns that are no more
            var names = Enumerable.Range(0, rows.FieldCount).Select(rows.GetName).Intersect(kept).ToArray();
            write.CommandText = $"insert or {(owner == null ? "replace" : "ignore")} into {table} ({string.Join(", ", names)}) values ({string.Join(", ", names.Select(name => "$" + name))})";
            foreach (var name in names) write.Parameters.Add(new("$" + name, null));
            while (rows.Read())
            {
                for (int i = 0; i < names.Length; i++) write.Parameters[i].Value = rows[names[i]];
                saved += write.ExecuteNonQuery();
            }
            isWhole = true;
        }
        catch (SqliteException error) when (IsDamage(error)) { }
        step.Commit();
        return saved;
    }
}
