using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>A player's hero as the server knows him.</summary>
public sealed record Player(string Id, string Name, string Hero, int Level, int Power, int Lifetime, int Duels, int Won, string Met, string Seen, long Told = 0,
    int Trust = 0)
{
    /// <summary>Rivals whom he met last.</summary>
    public IEnumerable<string> LastMet => Met.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    public float WinRate => Duels < 1 ? 0.5f : (float)Won / Duels;
}

/// <summary>The players: their accounts, names and heroes. Whatever is kept belongs to one of them, and goes with him.</summary>
/// <param name="isForOne">Nobody but one player comes here.</param>
sealed partial class Players(Store store, Keys keys, Turnstile turnstile, Doorman doorman, Facts facts, bool isForOne = false)
{
    const int ShortestName = 4, LongestName = 24, NewOnesOfAddress = 60, NewOnesOfDay = 1000, MostHeroes = 20;
    /// <summary>Somebody to fight with is found among so many who were here last: that takes no longer where thousands play. Of one player so many come along, else a few
    /// could fill it.</summary>
    public const int Latest = 400, Together = 3;
    static readonly TimeSpan Visit = TimeSpan.FromMinutes(1);

    readonly Tries newOnes = new(), newToday = new(TimeSpan.FromDays(1));
    /// <summary>When the one came who is being served.</summary>
    DateTime now;

    [GeneratedRegex(@"\Ab?[0-9]{12}[0-9]{1,4}\z")] private static partial Regex IdForm { get; }
    [GeneratedRegex(@"\Ab?[0-9]{12}\z")] private static partial Regex AccountForm { get; }
    [GeneratedRegex(@"\A[a-zA-Z0-9. \-_()'?\[\]]+\z")] private static partial Regex NameForm { get; }
    /// <summary>Among the letters are four of Korean that nobody sees.</summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{Nd}. \-_()'?\[\]]|[\u115F\u1160\u3164\uFFA0]")] private static partial Regex NoLetter { get; }

    /// <summary>A hero's id is that of his player and the number of his slot. That of the player is the same in both editions.</summary>
    public static string PersonOf(string id) => id.TrimStart('b') is { Length: > 12 } hero ? hero[..12] : id.TrimStart('b');
    public static string AccountOf(string id) => (id.StartsWith('b') ? "b" : "") + PersonOf(id);
    public static bool IsId(string id) => IdForm.IsMatch(id);

    // ---- who asks

    /// <summary>Serves players alone. Whoever asks has shown the key of the hero whom he names.</summary>
    /// <param name="read">What is asked; nothing if it can't be read.</param>
    /// <param name="who">The hero whom it names.</param>
    public Func<Question, Answer> Only<T>(Func<Question, T?> read, Func<T, string> who, Func<Question, Player, T, Answer> reply) where T : class => ask =>
        read(ask) is not { } asked ? Code.Bad
        : !IsOwner(ask, who(asked)) ? Code.WrongPassword
        : IsBanned(who(asked)) ? Code.Banned
        : reply(ask, Come(who(asked), ask), asked);

    /// <summary>The same where "id" names the hero.</summary>
    public Func<Question, Answer> Only(Func<Question, Player, Answer> reply) => Only(ask => ask["id"], id => id, (ask, player, _) => reply(ask, player));

    /// <summary>Whoever asks about a hero is his player: the first guest to name an account has shown its key, and nobody else knows that.</summary>
    public bool IsOwner(Question ask, string id) => IsId(id) && IsOwnerOfAccount(ask, AccountOf(id));

    public bool IsOwnerOfAccount(Question ask, string account)
    {
        var key = ask.Keys[0];
        if (!turnstile.LetPass(ask.From, key)) throw new BadHttpRequestException("too many of one player", 429);
        if (!AccountForm.IsMatch(account) || key.Length is < 24 or > 128) return false;
        var person = account.TrimStart('b');               // both editions belong to one
        var known = store.One<string>($"select key from account where id={person}");
        if (known != null && !keys.IsOwner(ask, person, known)) return false;
        ask.Player = person;
        if (known != null) return true;
        // Older games show the password only with their first duel. Until then they are answered like everybody, but nothing is written down:
        // neither a name nor an account belongs to whoever wasn't invited.
        if (!ask.IsInvited) return true;
        if (ask.From != "" && !(newOnes.LetPass(ask.From, NewOnesOfAddress, ask.Now) && newToday.LetPass(ask.From, NewOnesOfDay, ask.Now)))
            throw new BadHttpRequestException("too many new players at once", 429);
        if (isForOne) MoveIn(person);
        store.Do($"insert into account (id, key) values ({person}, {PlayerKey.Digest(key)})");
        if (!isForOne) store.NoteOwner(person);
        return true;
    }

    /// <summary>He has shown the password at least once.</summary>
    public bool IsKnown(string id) => store.One<long>($"select count(*) from account where id={PersonOf(id)}") != 0;

    bool IsBanned(string id) => store.One<long>($"select banned from account where id={PersonOf(id)}") != 0;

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
        store.First($"select id, name, coalesce(hero, ''), level, power, lifetime, duels, won, met, seen, told, trust from player where id={id}", row =>
            new Player(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7),
                row.GetString(8), row.GetString(9), row.GetInt64(10), row.GetInt32(11)));

    /// <summary>Notes that a hero was here. One more than his player can have takes the place of whoever wasn't for longest.</summary>
    Player Come(string id, Question ask)
    {
        now = ask.Now;
        var (known, person, time) = (Find(id), PersonOf(id), ServerClock.Write(now));
        if (known != null && string.CompareOrdinal(known.Seen, ServerClock.Write(now - Visit)) > 0) return known;
        if (known == null && !IsKnown(id)) return new(id, "", "", 0, 0, Rating.Start, 0, 0, "", "");
        if (known == null)
            store.Do($"""
                delete from player where id in (select id from player where account in ({person}, {"b" + person}) order by seen desc limit -1 offset {MostHeroes - 1})
                """);
        if (store.One<long>($"select exists (select * from player where account in ({person}, {"b" + person}) and seen>={time[..8]})") == 0)
            doorman.Greet(person, ask.From, now);
        store.Do($"""
            insert into player (id, account, seen, trust) values ({id}, {AccountOf(id)}, {time}, {doorman.TrustIn(id, known?.Level ?? 0)})
            on conflict do update set seen=excluded.seen, trust=excluded.trust
            """);
        return Find(id)!;
    }

    /// <summary>The level that a hero can have, whatever is said of him.</summary>
    public int LevelOf(Player player, int says)
    {
        var hero = new Hero { l = Hero.LevelOf(says) };
        if (isForOne) return hero.l;
        hero.Follow(Known(player), now, facts);
        if (player.Hero == "") store.Do($"update player set level=max(level, {hero.l}), told={hero.at} where id={player.Id}");
        return hero.l;
    }

    /// <summary>As he was when the server heard of him last. Before his first duel only results tell of him: by the highest level that they spoke of.</summary>
    static Hero? Known(Player player) => player.Hero != "" ? Hero.Read(player.Hero) : new() { l = player.Level, top = player.Level, at = player.Told };

    public void Keep(Player player, Hero hero)
    {
        if (!isForOne) hero.Follow(Known(player), now, facts);
        (hero.id, hero.n) = (player.Id, Called(player, hero.n));
        store.Do($"update player set hero={Packed.Pack(hero.Write())}, level={hero.l}, power={hero.po}, trust={doorman.TrustIn(player.Id, hero.l)} where id={player.Id}");
    }

    /// <summary>A hero as others meet him: whatever was said of him, he has no more than the game gives to somebody of his level.</summary>
    public Hero HeroOf(Player player)
    {
        var hero = Hero.Read(player.Hero) ?? new();        // null if the disk has damaged it
        (hero.id, hero.n) = (player.Id, Called(player, hero.n));
        hero.Limit(facts);
        return hero;
    }

    // ---- names

    /// <summary>Nobody is called like the number of somebody else.</summary>
    public static bool IsAllowed(string name) => name.Trim() is { Length: >= ShortestName and <= LongestName } text && NameForm.IsMatch(text) && !IsId(text);

    /// <summary>Letters of other scripts, and those that they look like.</summary>
    const string Foreign = "авекмнорстухіјѕԁαβεζηικμνορτυχ", Latin = "abekmhopctyxijsdabezhikmnoptyx";

    /// <summary>Large and small letters make no other name, nor do blanks, or letters that only look like others.</summary>
    public static string KeyOf(string name) =>
        string.Concat(name.Replace(" ", "").ToLowerInvariant().Select(letter => Foreign.IndexOf(letter) is >= 0 and var at ? Latin[at] : letter));

    static string Clean(string name)
    {
        name = NoLetter.Replace(name, "").Trim();
        return name[..Math.Min(name.Length, LongestName)];
    }

    /// <summary>What somebody is called on a list: by his name, or as he says while he has none yet. Nobody goes under another one's, nor under none.</summary>
    public string Called(Player player, string says) => player.Name != "" ? player.Name
        : Clean(says) is var name && (!name.Any(char.IsLetterOrDigit) || IsId(name)) ? player.Id
        : IsFree(name, player.Id) ? name : name + " (2)";

    /// <summary>It belongs to whoever had it first, until he is thrown out.</summary>
    public bool IsFree(string name, string forWhom = "") =>
        store.One<string>($"select id from player where name_key={KeyOf(name)}") is not { } owner || owner == forWhom || IsBanned(owner);

    /// <summary>Writes a name down as his, and gives his old one back. False if it is against the rule or somebody else's.</summary>
    public bool Name(string id, string name)
    {
        name = name.Trim();
        if (!IsAllowed(name) || !IsFree(name, id)) return false;
        store.Do($"update player set name='', name_key=null where name_key={KeyOf(name)} and id<>{id} and exists (select * from player where id={id})");
        store.Do($"update player set name={name}, name_key={KeyOf(name)} where id={id} and name<>{name}");
        return true;
    }
}
