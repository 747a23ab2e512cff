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
        WriteAccountKeys($"select id, key, banned from account where id={account}", AccountKeyFile);

    /// <summary>Updates the database by the file.</summary>
    public void MergeAccountKeyFile()
    {
        if (folder != null) MergeAccountKeyFile(connection, folder);
    }

    /// <summary>Rewrites the file with one line for each account.</summary>
    public void RewriteAccountKeyFile()
    {
        if (folder == null) return;
        var path = Path.Combine(folder, AccountKeyFile);
        File.Delete(path + ".new");                        // remains if the disk was full
        WriteAccountKeys($"select id, key, banned from account", AccountKeyFile + ".new");
        File.Move(path + ".new", path, true);
    }

    void WriteAccountKeys(FormattableString question, string file)
    {
        if (folder == null) return;
        var options = new FileStreamOptions { Mode = FileMode.Append, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using var lines = new StreamWriter(Path.Combine(folder, file), Encoding.ASCII, options);
            using var owners = Prepare(question).ExecuteReader();
            while (owners.Read()) lines.Write(new Owner(owners.GetString(0), owners.GetString(1), owners.GetBoolean(2)));
        }
        catch (IOException error) { throw new SqliteException(error.Message, DiskFull); }
    }

    readonly record struct Owner(string Account, string Key, bool IsBanned)
    {
        /// <summary>Parses a line. Null if it is incomplete, as after a full disk.</summary>
        public static Owner? Read(string line) =>
            line.Split(' ') is [{ Length: 12 } account, { Length: 64 } key, "in" or "out"] part ? new(account, key, part[2] == "out") : null;

        public override string ToString() => $"\n{Account} {Key} {(IsBanned ? "out" : "in")}";
    }

    static void MergeAccountKeyFile(SqliteConnection line, string folder)
    {
        var path = Path.Combine(folder, AccountKeyFile);
        if (!File.Exists(path)) return;
        using var command = line.CreateCommand();
        var id = command.Parameters.Add("$id", SqliteType.Text);
        var key = command.Parameters.Add("$key", SqliteType.Text);
        var banned = command.Parameters.Add("$banned", SqliteType.Integer);
        object? Run(Owner owner)
        {
            id.Value = owner.Account;
            key.Value = owner.Key;
            banned.Value = owner.IsBanned ? 1 : 0;
            return command.ExecuteScalar();
        }
        // Usually nothing has changed, though the file may have a million lines. The last line of an account counts.
        var changed = new Dictionary<string, Owner>();
        command.CommandText = "select 1 from account where id=$id and key=$key and banned=$banned";
        foreach (var text in File.ReadLines(path))
        {
            if (Owner.Read(text) is not { } owner) continue;
            if (Run(owner) == null) changed[owner.Account] = owner;
            else changed.Remove(owner.Account);
        }
        command.CommandText = """
            insert into account (id, key, banned) values ($id, $key, $banned)
                on conflict do update set key=excluded.key, banned=excluded.banned, trust=iif(excluded.banned, 0, trust);
            """;
        foreach (var owner in changed.Values) Run(owner);
    }
}
