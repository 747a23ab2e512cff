using System.Text;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

// The owners of accounts, and bans, are also written to a text file. If an older backup of the database is restored, accounts created since then still belong
// to their owners.
public sealed partial class Store
{
    const string AccountKeyFile = "owners.txt";
    const int DiskFull = 13;

    /// <summary>Writes an account to the file. Must be called before the response confirms the account.</summary>
    public void SaveAccountKey(string account) =>
        WriteAccountKeys(Query($"select id, key, banned from account where id={account}", Owner.From), AccountKeyFile);

    /// <summary>Merges the file and the database.</summary>
    public void MergeAccountKeyFile()
    {
        if (folder == null) return;
        var noted = MergeAccountKeyFile(connection, folder);
        WriteAccountKeys(Query($"select id, key, banned from account", Owner.From).Except(noted), AccountKeyFile);
    }

    /// <summary>Rewrites the file with one line for each account.</summary>
    public void RewriteAccountKeyFile()
    {
        if (folder == null) return;
        var path = Path.Combine(folder, AccountKeyFile);
        File.Delete(path + ".new");                        // remains if the disk was full
        WriteAccountKeys(Query($"select id, key, banned from account", Owner.From), AccountKeyFile + ".new");
        File.Move(path + ".new", path, true);
    }

    void WriteAccountKeys(IEnumerable<Owner> owners, string file)
    {
        if (folder == null) return;
        var options = new FileStreamOptions { Mode = FileMode.Append, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using var lines = new FileStream(Path.Combine(folder, file), options);
            lines.Write(Encoding.ASCII.GetBytes(string.Concat(owners)));
        }
        catch (IOException error) { throw new SqliteException(error.Message, DiskFull); }
    }

    readonly record struct Owner(string Account, string Key, bool IsBanned)
    {
        public static Owner From(SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetInt32(2) != 0);

        /// <summary>Parses a line. Null if it is incomplete, as after a full disk.</summary>
        public static Owner? Read(string line) =>
            line.Split(' ') is [{ Length: 12 } account, { Length: 64 } key, "in" or "out"] part ? new(account, key, part[2] == "out") : null;

        public override string ToString() => $"\n{Account} {Key} {(IsBanned ? "out" : "in")}";
    }

    /// <returns>The latest entry of each account in the file.</returns>
    static ICollection<Owner> MergeAccountKeyFile(SqliteConnection line, string folder)
    {
        var path = Path.Combine(folder, AccountKeyFile);
        var owners = new Dictionary<string, Owner>();
        if (!File.Exists(path)) return owners.Values;
        foreach (var text in File.ReadLines(path))
            if (Owner.Read(text) is { } owner) owners[owner.Account] = owner;
        using var write = line.CreateCommand();
        write.CommandText = """
            insert into account (id, key, banned) values ($id, $key, $banned)
                on conflict do update set key=excluded.key, banned=excluded.banned, trust=iif(excluded.banned, 0, trust);
            """;
        var (id, key, banned) = (write.Parameters.Add("$id", SqliteType.Text), write.Parameters.Add("$key", SqliteType.Text),
            write.Parameters.Add("$banned", SqliteType.Integer));
        foreach (var owner in owners.Values)
        {
            (id.Value, key.Value, banned.Value) = (owner.Account, owner.Key, owner.IsBanned ? 1 : 0);
            write.ExecuteNonQuery();
        }
        return owners.Values;
    }
}
