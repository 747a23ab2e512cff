using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>A player's hero as the server knows him.</summary>
public sealed record Player(string Id, string Name, string Hero, int Level, int Power, int Lifetime, int Duels, int Won, string LastRivals, string Seen, long LevelAt = 0,
    int Trust = 0)
{
    /// <summary>Rivals whom he met last.</summary>
    public IEnumerable<string> RecentRivals => LastRivals.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>The players: their accounts, names and heroes. Whatever is kept belongs to one of them, and goes with him.</summary>
/// <param name="isForOne">Nobody but one player comes here.</param>
sealed partial class Players(Store store, PlayerKeys keys, RateLimiter rateLimiter, TrustService trustService, Facts facts, bool isForOne = false)
{
    const int MinName = 4, MaxName = 24, NewAccountsPerMinute = 60, NewAccountsPerDay = 1000, MaxHeroes = 20;
    /// <summary>Somebody to fight with is found among so many who were here last: that takes no longer where thousands play. Of one player so many come along, else a few
    /// could fill it.</summary>
    public const int RecentPlayers = 400, RecentHeroesOfPlayer = 3;
    static readonly TimeSpan VisitInterval = TimeSpan.FromMinutes(1);

    readonly QuotaCounter newThisMinute = new(), newToday = new(TimeSpan.FromDays(1));
    /// <summary>When the one came who is being served.</summary>
    DateTime now;

    [GeneratedRegex(@"\Ab?[0-9]{12}[0-9]{1,4}\z")] private static partial Regex IdForm { get; }
    [GeneratedRegex(@"\Ab?[0-9]{12}\z")] private static partial Regex AccountForm { get; }
    [GeneratedRegex(@"\A[a-zA-Z0-9. \-_()'?\[\]]+\z")] private static partial Regex NameForm { get; }
    /// <summary>Among the letters are four of Korean that nobody sees.</summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{Nd}. \-_()'?\[\]]|[\u115F\u1160\u3164\uFFA0]")] private static partial Regex NotInNames { get; }

    /// <summary>A hero's id is that of his player and the number of his slot. That of the player is the same in both editions.</summary>
    public static string AccountNumber(string id) => id.TrimStart('b') is { Length: > 12 } hero ? hero[..12] : id.TrimStart('b');
    public static string AccountOf(string id) => (id.StartsWith('b') ? "b" : "") + AccountNumber(id);
    public static bool IsId(string id) => IdForm.IsMatch(id);

    // ---- who asks

    /// <summary>Serves players alone. Whoever asks has shown the key of the hero whom he names.</summary>
    /// <param name="read">What is asked; nothing if it can't be read.</param>
    /// <param name="who">The hero whom it names.</param>
    public Func<GameRequest, GameResponse> ForOwner<T>(Func<GameRequest, T?> read, Func<T, string> who, Func<GameRequest, Player, T, GameResponse> reply) where T : class => request =>
        read(request) is not { } asked ? ResultCode.Invalid
        : !IsOwner(request, who(asked)) ? ResultCode.WrongPassword
        : IsBanned(who(asked)) ? ResultCode.Banned
        : reply(request, RecordVisit(who(asked), request), asked);

    /// <summary>The same where "id" names the hero.</summary>
    public Func<GameRequest, GameResponse> ForOwner(Func<GameRequest, Player, GameResponse> reply) => ForOwner(request => request["id"], id => id, (request, player, _) => reply(request, player));

    /// <summary>Whoever asks about a hero is his player: the first guest to name an account has shown its key, and nobody else knows that.</summary>
    public bool IsOwner(GameRequest request, string id) => IsId(id) && IsOwnerOfAccount(request, AccountOf(id));

    public bool IsOwnerOfAccount(GameRequest request, string account)
    {
        var key = request.Keys[0];
        if (!rateLimiter.AllowRequest(request.Address, key)) throw new BadHttpRequestException("too many of one player", 429);
        if (!AccountForm.IsMatch(account) || key.Length is < 24 or > 128) return false;
        var person = account.TrimStart('b');               // both editions belong to one
        var known = store.Scalar<string>($"select key from account where id={person}");
        if (known != null && !keys.IsOwner(request, person, known)) return false;
        request.Player = person;
        if (known != null) return true;
        // Older games show the password only with their first duel. Until then they are answered like everybody, but nothing is written down:
        // neither a name nor an account belongs to whoever wasn't invited.
        if (!request.HasPassword) return true;
        if (request.Address != "" && !(newThisMinute.TryUse(request.Address, NewAccountsPerMinute, request.Now) && newToday.TryUse(request.Address, NewAccountsPerDay, request.Now)))
            throw new BadHttpRequestException("too many new players at once", 429);
        if (isForOne) TakeOverAccounts(person);
        store.Execute($"insert into account (id, key) values ({person}, {PlayerKey.Digest(key)})");
        if (!isForOne) store.SaveOwner(person);
        return true;
    }

    /// <summary>He has shown the password at least once.</summary>
    public bool IsRegistered(string id) => store.Scalar<long>($"select count(*) from account where id={AccountNumber(id)}") != 0;

    bool IsBanned(string id) => store.Scalar<long>($"select banned from account where id={AccountNumber(id)}") != 0;

    /// <summary>The only player comes with a new account, for the old one is lost, or he has brought this one along: he goes on with
    /// his names, his step and his friends.</summary>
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
            new Player(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7),
                row.GetString(8), row.GetString(9), row.GetInt64(10), row.GetInt32(11)));

    /// <summary>Notes that a hero was here. One more than his player can have takes the place of whoever wasn't for longest.</summary>
    Player RecordVisit(string id, GameRequest request)
    {
        now = request.Now;
        var (known, person, time) = (Find(id), AccountNumber(id), ServerClock.Write(now));
        if (known != null && string.CompareOrdinal(known.Seen, ServerClock.Write(now - VisitInterval)) > 0) return known;
        if (known == null && !IsRegistered(id)) return new(id, "", "", 0, 0, Rating.Start, 0, 0, "", "");
        if (known == null)
            store.Execute($"""
                delete from player where id in (select id from player where account in ({person}, {"b" + person}) order by seen desc limit -1 offset {MaxHeroes - 1})
                """);
        if (store.Scalar<long>($"select exists (select * from player where account in ({person}, {"b" + person}) and seen>={time[..8]})") == 0)
            trustService.RecordDay(person, request.Address, now);
        store.Execute($"""
            insert into player (id, account, seen, trust) values ({id}, {AccountOf(id)}, {time}, {trustService.LevelOf(id, known?.Level ?? 0)})
            on conflict do update set seen=excluded.seen, trust=excluded.trust
            """);
        return Find(id)!;
    }

    /// <summary>The level that a hero can have, whatever is said of him.</summary>
    public int LevelOf(Player player, int says)
    {
        var hero = new Hero { l = Hero.ClampLevel(says) };
        if (isForOne) return hero.l;
        hero.LimitProgress(SavedHero(player), now, facts);
        if (player.Hero == "") store.Execute($"update player set level=max(level, {hero.l}), told={hero.at} where id={player.Id}");
        return hero.l;
    }

    /// <summary>As he was when the server heard of him last. Before his first duel only results tell of him: by the highest level that they spoke of.</summary>
    static Hero? SavedHero(Player player) => player.Hero != "" ? Hero.Read(player.Hero) : new() { l = player.Level, top = player.Level, at = player.LevelAt };

    public void SaveHero(Player player, Hero hero)
    {
        if (!isForOne) hero.LimitProgress(SavedHero(player), now, facts);
        (hero.id, hero.n) = (player.Id, DisplayName(player, hero.n));
        store.Execute($"update player set hero={Packed.Pack(hero.Write())}, level={hero.l}, power={hero.po}, trust={trustService.LevelOf(player.Id, hero.l)} where id={player.Id}");
    }

    /// <summary>A hero as others meet him: whatever was said of him, he has no more than the game gives to somebody of his level.</summary>
    public Hero HeroOf(Player player)
    {
        var hero = Hero.Read(player.Hero) ?? new();        // null if the disk has damaged it
        (hero.id, hero.n) = (player.Id, DisplayName(player, hero.n));
        hero.LimitToLevel(facts);
        return hero;
    }

    // ---- names

    /// <summary>Nobody is called like the number of somebody else.</summary>
    public static bool IsAllowed(string name) => name.Trim() is { Length: >= MinName and <= MaxName } text && NameForm.IsMatch(text) && !IsId(text);

    /// <summary>Letters of other scripts, and those that they look like.</summary>
    const string Lookalikes = "авекмнорстухіјѕԁαβεζηικμνορτυχ", Latin = "abekmhopctyxijsdabezhikmnoptyx";

    /// <summary>Large and small letters make no other name, nor do blanks, or letters that only look like others.</summary>
    public static string NameKey(string name) =>
        string.Concat(name.Replace(" ", "").ToLowerInvariant().Select(letter => Lookalikes.IndexOf(letter) is >= 0 and var at ? Latin[at] : letter));

    static string Clean(string name)
    {
        name = NotInNames.Replace(name, "").Trim();
        return name[..Math.Min(name.Length, MaxName)];
    }

    /// <summary>What somebody is called on a list: by his name, or as he says while he has none yet. Nobody goes under another one's, nor under none.</summary>
    public string DisplayName(Player player, string says) => player.Name != "" ? player.Name
        : Clean(says) is var name && (!name.Any(char.IsLetterOrDigit) || IsId(name)) ? player.Id
        : IsFree(name, player.Id) ? name : name + " (2)";

    /// <summary>It belongs to whoever had it first, until he is thrown out.</summary>
    public bool IsFree(string name, string forWhom = "") =>
        store.Scalar<string>($"select id from player where name_key={NameKey(name)}") is not { } owner || owner == forWhom || IsBanned(owner);

    /// <summary>Writes a name down as his, and gives his old one back. False if it is against the rule or somebody else's.</summary>
    public bool TryRename(string id, string name)
    {
        name = name.Trim();
        if (!IsAllowed(name) || !IsFree(name, id)) return false;
        store.Execute($"update player set name='', name_key=null where name_key={NameKey(name)} and id<>{id} and exists (select * from player where id={id})");
        store.Execute($"update player set name={name}, name_key={NameKey(name)} where id={id} and name<>{name}");
        return true;
    }
}
