using System.Globalization;

namespace Krelo.Server;

/// <summary>Somebody on a list of the best.</summary>
readonly record struct Famous(string Id, string Name, int Hero, int Level, long Points, int Trust = Doorman.Known);

/// <summary>The two lists of everybody: the scores of all time, and who has picked most pumpkins in this year's Lantern Night. The neighbours are on both, and
/// go on while the player sleeps.</summary>
sealed class Fame(Store store, ServerClock clock, Players players, Doorman doorman, Neighbours neighbours, Dice dice, Facts facts)
{
    const int Scores = 3, Pumpkins = 4, Best = 10, Beside = 5, Basket = 3000, MostPlayers = 5000;
    /// <summary>What somebody has gathered on his way to a level, over the square of that level.</summary>
    const double ScoreOfLevel = 290;

    /// <summary>So long after the last evening it can still be told.</summary>
    static readonly TimeSpan Late = TimeSpan.FromDays(1);
    static readonly TimeSpan Rest = TimeSpan.FromMinutes(1);

    static readonly Comparer<Famous> byPoints = Comparer<Famous>.Create((a, b) =>
        a.Points != b.Points ? b.Points.CompareTo(a.Points) : string.CompareOrdinal(b.Id, a.Id));

    readonly Dictionary<int, (DateTime At, List<Famous> All)> worked = [];

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ranking/post_score", players.Only(Take), Demand.Password);
        routes.Post("/ranking/get_scores", Show);
    }

    static int? KindOf(string board) => board switch { "score" => Scores, "pumpkins" => Pumpkins, _ => null };

    /// <summary>Each Lantern Night has a list of its own, by the year in which it began; the last one stays until the next.</summary>
    int KeyOf(int kind, DateTime now) => kind == Scores ? 0 : Lanterns(now).From.Year;

    (DateTime From, DateTime Until) Lanterns(DateTime now)
    {
        var run = Year(now.Year);
        return run.From <= now ? run : Year(now.Year - 1);

        (DateTime From, DateTime Until) Year(int year) => (On(facts.lanternsFrom, year), On(facts.lanternsUntil, year));
        static DateTime On(string day, int year) =>
            DateTime.TryParseExact($"{year}-{day}", "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : new(year, 10, 31);
    }

    // ---- a player's own

    Answer Take(Question ask, Player player)
    {
        var id = player.Id;
        if (KindOf(ask["bo"]) is not { } kind || !long.TryParse(ask["po"], CultureInfo.InvariantCulture, out long points) || points < 0) return Code.Bad;
        if (kind == Pumpkins && ask.Now > Lanterns(ask.Now).Until + Late) return Code.Good;        // there were none to pick since
        // all heroes of a player gather together: he stands there once, as the one who plays now
        var (key, first, last) = (KeyOf(kind, ask.Now), Players.AccountOf(id), Players.AccountOf(id) + "99999");
        var (known, at) = store.All($"select points, at from board where kind={kind} and key={key} and id between {first} and {last} order by points desc limit 1",
            row => (row.GetInt64(0), row.GetInt64(1))) is [var before] ? before : default;
        var (name, hero, level) = (players.Called(player, ask["na"]), Hero.Which(ask.Whole("hi")), players.LevelOf(player, ask.Whole("lv")));
        long now = (long)(ask.Now - DateTime.UnixEpoch).TotalSeconds;
        points = Math.Clamp(points, known, Math.Max(known, (long)(kind == Scores ? MostScore(level, known, now - at) : MostPumpkins(ask.Now))));
        int trust = doorman.TrustIn(id, level);
        store.Do($"""
            insert into board values ({kind}, {key}, {id}, {name}, {hero}, {level}, {points}, {now}, {trust})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=max(points, excluded.points), at=excluded.at, trust=excluded.trust
            """);
        store.Do($"delete from board where kind={kind} and key={key} and id<>{id} and id between {first} and {last}");
        if (worked.TryGetValue(kind, out var list))        // working it out again for everybody who tells his score would keep the others waiting
        {
            list.All.RemoveAll(row => row.Id.StartsWith(first, StringComparison.Ordinal));
            var who = new Famous(id, name, hero, level, points, trust);
            int place = list.All.BinarySearch(who, byPoints);
            list.All.Insert(place < 0 ? ~place : place, who);
        }
        return Code.Good;
    }

    /// <summary>Score comes with experience, so his level tells how much there can be. On the last one only time tells it.</summary>
    double MostScore(int level, long known, long seconds) =>
        Math.Max(facts.scoreAPoint * facts.WayTo(level + 1), known > 0 ? known + Facts.Play(facts.scoreASecond, TimeSpan.FromSeconds(seconds)) : 0);

    /// <summary>As many as he can have picked since the first lantern was lit.</summary>
    double MostPumpkins(DateTime now) => Facts.Play(facts.pumpkinsASecond, now - Lanterns(now).From);

    // ---- the lists

    /// <summary>The first ten, and those around the player.</summary>
    Answer Show(Question ask)
    {
        if (KindOf(ask["bo"]) is not { } kind) return Code.Bad;
        var all = Seen(ask, kind).Where(line => line.IsPeer);
        int own = all.Where(line => line.Who.Id == ask["id"]).Select(line => line.Place).FirstOrDefault(-1);
        var rows = all.Where(line => line.Place < Best || own >= 0 && Math.Abs(line.Place - own) <= Beside)
            .Select(line => new { pl = line.Place, id = line.Who.Id, na = NameOf(line.Who), hi = line.Who.Hero, lv = line.Who.Level, po = line.Who.Points });
        return Answer.Of(new { er = Code.Good, dt = rows });
    }

    /// <summary>Those of neighbours are looked up only for whoever is shown.</summary>
    public string NameOf(in Famous who) => Neighbours.PersonOf(who.Id) is { } person ? neighbours.Name(person) : who.Name;

    List<Famous> List(int kind, DateTime now)
    {
        if (worked.TryGetValue(kind, out var known) && (now - known.At).Duration() < Rest) return known.All;
        var all = Doorman.From(Doorman.OfCrowd).SelectMany(trust => store.All($"""
            select b.id, coalesce(nullif(p.name, ''), b.name), b.hero, b.level, b.points from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={KeyOf(kind, now)} and b.trust={trust} order by b.points desc limit {MostPlayers}
            """, row => new Famous(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt64(4), trust))).ToList();
        all.AddRange(Enumerable.Range(0, Neighbours.Count).Select(person =>
            new Famous(Neighbours.Id(person), "", neighbours.HeroOf(person), neighbours.Level(person),
                kind == Scores ? ScoreOf(person, now) : PumpkinsOf(person, now))));
        all.Sort(byPoints);
        worked[kind] = (now, all);
        return all;
    }

    /// <summary>As much as his level says, and a little more every day: some are busier than others.</summary>
    long ScoreOf(int person, DateTime now)
    {
        double level = neighbours.Level(person) + 1, days = Math.Max(0, (now - clock.FirstWeek).TotalDays);
        return 10 * (long)(ScoreOfLevel / 10 * level * level * (0.8 + 0.4 * dice.Share(person, 30)) * (1 + days * 0.004 * dice.Share(person, 31)));
    }

    /// <summary>Most people fill a pocket, a few of them a cart.</summary>
    long PumpkinsOf(int person, DateTime now)
    {
        var (from, until) = Lanterns(now);
        double share = Math.Clamp((now - from) / (until - from), 0, 1);
        return (long)(Basket * Math.Pow(dice.Share(person, from.Year, 32), 3) * Math.Pow(share, 0.6 + dice.Share(person, 33)));
    }

    /// <summary>Everybody in the eyes of whoever asks, the best first. Those who are trusted less than he have the place that would be theirs, and take it from
    /// nobody.</summary>
    public IEnumerable<(Famous Who, int Place, bool IsPeer)> Seen(Question ask, int kind = Scores)
    {
        int place = 0, peers = doorman.Guest(ask).Peers;
        foreach (var who in List(kind, ask.Now))
        {
            bool isPeer = who.Trust >= peers || who.Id == ask["id"];
            yield return (who, place, isPeer);
            if (isPeer) place++;
        }
    }
}
