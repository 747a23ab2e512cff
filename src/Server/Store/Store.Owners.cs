using System.Text;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

// Whose each account is, and who is banned, once more in a file of its own. It stays as it is when an older copy takes the place of the data: accounts that were
// made since would belong to the first stranger who asks.
public sealed partial class Store
{
    const string OwnersName = "owners.txt";
    const int DiskFull = 13;

    /// <summary>Writes down how an account stands now. It must be in the file before anybody hears that it is his.</summary>
    public void SaveOwner(string account) => WriteOwners(Query($"select id, key, banned from account where id={account}", Owner.From), OwnersName);

    /// <summary>The data and the file tell each other what they have missed.</summary>
    public void SyncOwners()
    {
        if (folder == null) return;
        var noted = SyncOwners(connection, folder);
        WriteOwners(Query($"select id, key, banned from account", Owner.From).Except(noted), OwnersName);
    }

    /// <summary>Each account stands in the file once again, however often it has changed.</summary>
    public void CompactOwners()
    {
        if (folder == null) return;
        var path = Path.Combine(folder, OwnersName);
        File.Delete(path + ".new");                        // the disk was full
        WriteOwners(Query($"select id, key, banned from account", Owner.From), OwnersName + ".new");
        File.Move(path + ".new", path, true);
    }

    void WriteOwners(IEnumerable<Owner> owners, string file)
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

        /// <summary>A line that a full disk has cut off is none, and the next one begins anew.</summary>
        public static Owner? Read(string line) =>
            line.Split(' ') is [{ Length: 12 } account, { Length: 64 } key, "in" or "out"] part ? new(account, key, part[2] == "out") : null;

        public override string ToString() => $"\n{Account} {Key} {(IsBanned ? "out" : "in")}";
    }

    /// <returns>What stands in the file; the last word about each account.</returns>
    static ICollection<Owner> SyncOwners(SqliteConnection line, string folder)
    {
        var path = Path.Combine(folder, OwnersName);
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
