using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>A player's hero as the server knows him.</summary>
public sealed record Player(string Id, string Account, string Name, string Hero, int Level, int Power, int Lifetime, int Duels, int Won, bool Banned,
    string Met)
{
    /// <summary>Rivals whom he met last.</summary>
    public IEnumerable<string> LastMet => Met.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>The players: their accounts, names and heroes.</summary>
/// <param name="isForOne">Nobody but one player comes here.</param>
sealed partial class Players(Store store, bool isForOne = false)
{
    const int ShortestName = 4, LongestName = 24, NewOnesOfAddress = 60;

    readonly Tries newOnes = new();

    [GeneratedRegex(@"^b?\d{12}\d{1,4}$")] private static partial Regex IdForm { get; }
    [GeneratedRegex(@"^b?\d{12}$")] private static partial Regex AccountForm { get; }
    [GeneratedRegex(@"^[a-zA-Z0-9. \-_()'?\[\]]+$")] private static partial Regex NameForm { get; }

    /// <summary>A hero's id is that of his player and the number of his slot.</summary>
    public static string AccountOf(string id) => id[..(id.StartsWith('b') ? 13 : 12)];
    /// <summary>The same in both editions.</summary>
    public static string PersonOf(string id) => AccountOf(id).TrimStart('b');

    // ---- who asks

    /// <summary>Whoever asks about a hero is his player: the first one to name an account has shown its key, and nobody else knows that.</summary>
    public bool IsOwner(Question ask, string id) => IdForm.IsMatch(id) && IsOwnerOfAccount(ask, AccountOf(id));

    public bool IsOwnerOfAccount(Question ask, string account)
    {
        var key = ask.Headers["ow"].ToString();
        if (!AccountForm.IsMatch(account) || key.Length is < 24 or > 128) return false;
        var digest = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)));
        var person = account.TrimStart('b');               // both editions belong to one
        if (store.One<string>($"select key from account where id={person}") is { } known) return Signatures.AreSame(digest, known);
        // a single stranger could fill the disk with players, and take all their names
        if (ask.From != "" && !newOnes.LetPass(ask.From, NewOnesOfAddress, ask.Now)) throw new BadHttpRequestException("too many new players at once", 429);
        if (isForOne) MoveIn(person);
        store.Do($"insert into account values ({person}, {digest})");
        return true;
    }

    /// <summary>The only player comes with a new account, for the old one is lost, or he has brought this one along: he goes on with
    /// his names, his step and his friends.</summary>
    void MoveIn(string person)
    {
        foreach (var old in store.All($"select id from account order by (select max(seen) from player where ltrim(account, 'b')=account.id)", row =>
            row.GetString(0)))
        {
            store.Do($"update or replace player set id=replace(id, {old}, {person}), account=replace(account, {old}, {person}) where ltrim(account, 'b')={old}");
            store.Do($"update or replace week set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Do($"update or replace season set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Do($"update or replace reward set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Do($"update or replace board set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Do($"update or replace friend set account={person} where account={old}");
            store.Do($"update or replace used set user=replace(user, {old}, {person}) where ltrim(user, 'b')={old}");
            store.Do($"delete from account where id={old}");
        }
    }

    // ---- heroes

    public Player? Find(string id) =>
        store.First($"select id, account, name, hero, level, power, lifetime, duels, won, banned, met from player where id={id}", Read);

    public static Player Read(Microsoft.Data.Sqlite.SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetString(2),
        row.IsDBNull(3) ? "" : row.GetString(3), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7), row.GetInt32(8), row.GetBoolean(9),
        row.GetString(10));

    /// <summary>Makes sure that a hero has his row, and notes that he was here.</summary>
    public void See(string id, DateTime now) =>
        store.Do($"insert into player (id, account, seen) values ({id}, {AccountOf(id)}, {ServerClock.Write(now)}) on conflict do update set seen=excluded.seen");

    public bool IsBanned(string id) => store.One<long>($"select banned from player where id={id}") != 0;

    public void Keep(string id, Hero hero)
    {
        hero.id = id;
        store.Do($"update player set hero={Packed.Pack(hero.Write())}, level={hero.l}, power={hero.po} where id={id}");
    }

    // ---- names

    public static bool IsAllowed(string name) => name.Trim() is { Length: >= ShortestName and <= LongestName } text && NameForm.IsMatch(text);

    /// <summary>Large and small letters make no other name, nor do blanks.</summary>
    static string KeyOf(string name) => name.Replace(" ", "").ToLowerInvariant();

    public bool IsFree(string name, string forWhom = "") => (store.One<string>($"select id from player where name_key={KeyOf(name)}") ?? forWhom) == forWhom;

    /// <summary>Writes a name down as his, and gives his old one back. False if it is against the rule or somebody else's.</summary>
    public bool Name(string id, string name)
    {
        name = name.Trim();
        if (!IsAllowed(name) || !IsFree(name, id)) return false;
        store.Do($"update player set name={name}, name_key={KeyOf(name)} where id={id} and name<>{name}");
        return true;
    }
}
