using Microsoft.Data.Sqlite;

namespace Krelo.Server;

// What the file looks like, and how an older one becomes today's.
public sealed partial class Store
{
    /// <summary>Each step leads from one version of the file to the next. Steps are only ever added.</summary>
    static readonly string[] steps =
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
    ];

    void Grow()
    {
        int version = (int)One<long>($"pragma user_version");
        if (version > steps.Length) throw new InvalidOperationException("The server's data are of a newer version of the game.");
        for (; version < steps.Length; version++)
        {
            using var step = line.CreateCommand();
            step.CommandText = $"begin; {steps[version]} pragma user_version={version + 1}; commit;";
            step.ExecuteNonQuery();
        }
    }

    /// <summary>A damaged file is set aside, and the copies of games that can still be read move into a new one.</summary>
    static SqliteConnection OpenSound(string path, Action<string> say)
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
        var broken = path + ".broken";
        foreach (var end in (string[])["", "-wal", "-shm"])
            if (File.Exists(path + end)) File.Move(path + end, broken + end, true);
            else File.Delete(broken + end);
        say($"The data were damaged and are set aside as {Path.GetFileName(broken)}.");
        var fresh = Open(path);
        Save(broken, fresh, say);
        return fresh;
    }

    static void Save(string broken, SqliteConnection fresh, Action<string> say)
    {
        using (var make = fresh.CreateCommand())
        {
            make.CommandText = $"begin; {steps[0]} pragma user_version=1; commit;";
            make.ExecuteNonQuery();
        }
        int saved = 0;
        try
        {
            using var old = Open(broken);
            using var read = old.CreateCommand();
            read.CommandText = "select account, edition, version, at, device, text from copy";
            using var rows = read.ExecuteReader();
            using var write = fresh.CreateCommand();
            write.CommandText = "insert or ignore into copy values ($0, $1, $2, $3, $4, $5)";
            for (int i = 0; i < 6; i++) write.Parameters.Add(new($"${i}", null));
            while (rows.Read())
            {
                for (int i = 0; i < 6; i++) write.Parameters[i].Value = rows.GetValue(i);
                saved += write.ExecuteNonQuery();
            }
        }
        catch (SqliteException) { }                        // what comes after the damage can't be read
        say($"{saved} copies of games were saved.");
    }
}
