using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>A hero with his stored results.</summary>
public sealed record Player(string Id, string Name, string Hero, int Level, int Power,
    int Lifetime, int Duels, int Won, string LastRivals, string Seen, long LevelAt = 0, int Trust = 0)
{
    public IEnumerable<string> RecentRivals => LastRivals.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>Accounts, names and heroes of the players.</summary>
/// <param name="isForOne">Single-player server.</param>
sealed partial class Players(Store store, PlayerKeys keys, RateLimiter rateLimiter, TrustService trustService, GameData gameData, bool isForOne = false)
{
    const int MinName = 4, MaxName = 24, NewAccountsPerMinute = 60, NewAccountsPerDay = 1000, MaxHeroes = 20;
    /// <summary>Rivals are chosen among the heroes who played last: so many in all, and so many of each player.</summary>
    public const int RecentPlayers = 400, RecentHeroesOfPlayer = 3;
    static readonly TimeSpan VisitInterval = TimeSpan.FromMinutes(1);

    readonly QuotaCounter newThisMinute = new(), newToday = new(TimeSpan.FromDays(1));
    /// <summary>Time of the current request.</summary>
    DateTime now;

    [GeneratedRegex(@"\Ab?[0-9]{12}[0-9]{1,4}\z")] private static partial Regex IdForm { get; }
    [GeneratedRegex(@"\Ab?[0-9]{12}\z")] private static partial Regex AccountForm { get; }
    [GeneratedRegex(@"\A[a-zA-Z0-9. \-_()'?\[\]]+\z")] private static partial Regex NameForm { get; }
    /// <summary>Four Korean letters are invisible.</summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{Nd}. \-_()'?\[\]]|[\u115F\u1160\u3164\uFFA0]")] private static partial Regex NotInNames { get; }

    /// <summary>A hero's id is the account number and the number of the slot, with the prefix "b" in the paid edition. Both editions share the account
    /// number.</summary>
    public static string AccountNumber(string id) => id.TrimStart('b') is { Length: > 12 } hero ? hero[..12] : id.TrimStart('b');
    public static string AccountOf(string id) => id.StartsWith('b') ? AccountInPaidEdition(AccountNumber(id)) : AccountNumber(id);
    public static string AccountInPaidEdition(string accountNumber) => "b" + accountNumber;
    public static bool IsId(string id) => IdForm.IsMatch(id);

    // ---- authentication

    /// <summary>Wraps a route that requires the key of the hero's player.</summary>
    /// <param name="read">Reads the request; null if it is invalid.</param>
    /// <param name="who">Returns the id of the hero.</param>
    public Func<GameRequest, GameResponse> ForOwner<T>(Func<GameRequest, T?> read, Func<T, string> who,
        Func<GameRequest, Player, T, GameResponse> reply) where T : class => request =>
        read(request) is not { } asked ? ResultCode.Invalid
        : !IsOwner(request, who(asked)) ? ResultCode.WrongPassword
        : IsBanned(who(asked)) ? ResultCode.Banned
        : reply(request, RecordVisit(who(asked), request), asked);

    /// <summary>Wraps a route that requires the key of the hero's player, and whose field "id" names the hero.</summary>
    public Func<GameRequest, GameResponse> ForOwner(Func<GameRequest, Player, GameResponse> reply) =>
        ForOwner(request => request["id"], id => id, (request, player, _) => reply(request, player));

    /// <summary>True if the request has the key of the hero's player. An account belongs to the first key that was used with it.</summary>
    public bool IsOwner(GameRequest request, string id) => IsId(id) && IsOwnerOfAccount(request, AccountOf(id));

    public bool IsOwnerOfAccount(GameRequest request, string account)
    {
        var key = request.Keys[0];
        if (!rateLimiter.AllowRequest(request.Address, key)) throw new BadHttpRequestException("too many of one player", 429);
        if (!AccountForm.IsMatch(account) || key.Length is < 24 or > 128) return false;
        var person = account.TrimStart('b');               // both editions share the account
        var known = store.Scalar<string>($"select key from account where id={person}");
        if (known != null && !keys.IsOwner(request, person, known)) return false;
        request.Player = person;
        if (known != null) return true;
        // Requests without the password are answered, but nothing is stored for them.
        if (!request.HasPassword) return true;
        if (request.Address != ""
            && !(newThisMinute.TryUse(request.Address, NewAccountsPerMinute, request.Now) && newToday.TryUse(request.Address, NewAccountsPerDay, request.Now)))
            throw new BadHttpRequestException("too many new players at once", 429);
        if (isForOne) TakeOverAccounts(person);
        store.Execute($"insert into account (id, key) values ({person}, {PlayerKey.Digest(key)})");
        if (!isForOne) store.SaveAccountKey(person);
        return true;
    }

    /// <summary>The account exists.</summary>
    public bool IsRegistered(string id) => store.Scalar<long>($"select count(*) from account where id={AccountNumber(id)}") != 0;

    bool IsBanned(string id) => store.Scalar<long>($"select banned from account where id={AccountNumber(id)}") != 0;

    /// <summary>Gives all data to a new account. On a single-player server it replaces the previous one, which was lost or left on another machine.</summary>
    void TakeOverAccounts(string person)
    {
        foreach (var old in store.Query($"select id from account order by (select max(seen) from player where ltrim(account, 'b')=account.id)", row =>
            row.GetString(0)))
        {
            store.Execute($"update or replace player set id=replace(id, {old}, {person}), account=replace(account, {old}, {person}) where ltrim(account, 'b')={old}");
            store.Execute($"update or replace week set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Execute($"update or replace season set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Execute($"update or replace reward set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Execute($"update or replace board set id=replace(id, {old}, {person}) where ltrim(id, 'b') like {old + "%"}");
            store.Execute($"update or replace friend set account={person} where account={old}");
            store.Execute($"update or replace used set user=replace(user, {old}, {person}) where ltrim(user, 'b')={old}");
            store.Execute($"delete from account where id={old}");
        }
    }

    // ---- heroes

    public Player? Find(string id) =>
        store.QueryFirst($"select id, name, coalesce(hero, ''), level, power, lifetime, duels, won, met, seen, told, trust from player where id={id}", row =>
            new Player(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3),
                row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7),
                row.GetString(8), row.GetString(9), row.GetInt64(10), row.GetInt32(11)));

    /// <summary>Stores that a hero was used. If a player has too many heroes, the one unused for longest is deleted.</summary>
    Player RecordVisit(string id, GameRequest request)
    {
        now = request.Now;
        var known = Find(id);
        var person = AccountNumber(id);
        var time = ServerClock.Write(now);
        if (known != null && string.CompareOrdinal(known.Seen, ServerClock.Write(now - VisitInterval)) > 0)
            return known;
        if (known == null && !IsRegistered(id)) return new(id, "", "", 0, 0, Rating.Start, 0, 0, "", "");
        if (known == null)
            store.Execute($"""
                delete from player where id in (select id from player where account in ({person}, {AccountInPaidEdition(person)})
                    order by seen desc limit -1 offset {MaxHeroes - 1})
                """);
        if (store.Scalar<long>($"select exists (select * from player where account in ({person}, {AccountInPaidEdition(person)}) and seen>={time[..8]})") == 0)
            trustService.RecordDay(person, request.Address, now);
        store.Execute($"""
            insert into player (id, account, seen, trust) values ({id}, {AccountOf(id)}, {time}, {trustService.LevelOf(id, known?.Level ?? 0)})
            on conflict do update set seen=excluded.seen, trust=excluded.trust
            """);
        return Find(id)!;
    }

    /// <summary>Limits a reported level to what is possible for this hero.</summary>
    public int LevelOf(Player player, int reported)
    {
        var hero = new Hero { l = Hero.ClampLevel(reported) };
        if (isForOne) return hero.l;
        hero.LimitProgress(SavedHero(player), now, gameData);
        if (player.Hero == "") store.Execute($"update player set level=max(level, {hero.l}), told={hero.at} where id={player.Id}");
        return hero.l;
    }

    /// <summary>The hero as last reported. Before the first duel only his level is known.</summary>
    static Hero? SavedHero(Player player) => player.Hero != "" ? Hero.Read(player.Hero) : new() { l = player.Level, top = player.Level, at = player.LevelAt };

    public void SaveHero(Player player, Hero hero)
    {
        if (!isForOne) hero.LimitProgress(SavedHero(player), now, gameData);
        hero.id = player.Id;
        hero.n = DisplayName(player, hero.n);
        store.Execute($"update player set hero={CompressedText.Pack(hero.Write())}, level={hero.l}, power={hero.po}, trust={trustService.LevelOf(player.Id, hero.l)} where id={player.Id}");
    }

    /// <summary>A hero as others meet him, limited to what his level allows.</summary>
    public Hero HeroOf(Player player)
    {
        var hero = Hero.Read(player.Hero) ?? new();        // null if the disk has damaged it
        hero.id = player.Id;
        hero.n = DisplayName(player, hero.n);
        hero.LimitToLevel(gameData);
        return hero;
    }

    // ---- names

    /// <summary>A name can't look like a player's id.</summary>
    public static bool IsAllowed(string name) => name.Trim() is { Length: >= MinName and <= MaxName } text && NameForm.IsMatch(text) && !IsId(text);

    /// <summary>Letters of other scripts, and the Latin letters that they look like.</summary>
    const string Lookalikes = "авекмнорстухіјѕԁαβεζηικμνορτυχ", Latin = "abekmhopctyxijsdabezhikmnoptyx";

    /// <summary>Names with the same key count as equal: case, spaces and similar letters are ignored.</summary>
    public static string NameKey(string name) =>
        string.Concat(name.Replace(" ", "").ToLowerInvariant().Select(letter => Lookalikes.IndexOf(letter) is >= 0 and var at ? Latin[at] : letter));

    /// <summary>Equal for names that readers may confuse, though both can be registered. Punctuation and invisible letters are ignored too.</summary>
    public static string ShapeOf(string name) => string.Concat(NameKey(name).Where(char.IsLetterOrDigit)).Replace('1', 'l').Replace('i', 'l').Replace('0', 'o');

    static string Clean(string name)
    {
        name = NotInNames.Replace(name, "").Trim();
        return name[..Math.Min(name.Length, MaxName)];
    }

    /// <summary>The name shown in lists: the registered one, or the reported one if it is valid and free. Never empty.</summary>
    public string DisplayName(Player player, string reported) => player.Name != "" ? player.Name
        : Clean(reported) is var name && (!name.Any(char.IsLetterOrDigit) || IsId(name)) ? player.Id
        : IsFree(name, player.Id) ? name : name + " (2)";

    /// <summary>True if no other player has the name; one's own heroes can pass it on. Names of banned players are free.</summary>
    public bool IsFree(string name, string forWhom = "") =>
        store.Scalar<string>($"select id from player where name_key={NameKey(name)}") is not { } owner || AccountNumber(owner) == AccountNumber(forWhom)
            || IsBanned(owner);

    /// <summary>Registers a name for a hero and releases his former one. Returns false if it is invalid or taken.</summary>
    public bool TryRename(string id, string name)
    {
        name = name.Trim();
        if (!IsAllowed(name) || !IsFree(name, id)) return false;
        store.Execute($"update player set name='', name_key=null where name_key={NameKey(name)} and id<>{id} and exists (select * from player where id={id})");
        store.Execute($"update player set name={name}, name_key={NameKey(name)} where id={id} and name<>{name}");
        return true;
    }
}
