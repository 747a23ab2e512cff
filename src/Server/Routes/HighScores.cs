using System.Globalization;

namespace Krelo.Server;

/// <summary>Somebody on a list of the best.</summary>
readonly record struct HighScore(string Id, string Name, int Hero, int Level, long Points, int Trust = TrustService.Established);

/// <summary>The two lists of everybody: the scores of all time, and who has picked most pumpkins in this year's Lantern Night. The neighbours are on both, and
/// go on while the player sleeps.</summary>
sealed class HighScores(Store store, ServerClock clock, Players players, TrustService trustService, Neighbours neighbours, SeededRandom seededRandom, Facts facts)
{
    const int Scores = 3, Pumpkins = 4, TopRows = 10, RowsAround = 5, Basket = 3000, MaxPlayers = 5000;
    /// <summary>What somebody has gathered on his way to a level, over the square of that level.</summary>
    const double ScoreOfLevel = 290;

    /// <summary>So long after the last evening it can still be told.</summary>
    static readonly TimeSpan GracePeriod = TimeSpan.FromDays(1);
    static readonly TimeSpan CacheTime = TimeSpan.FromMinutes(1);

    static readonly Comparer<HighScore> byPoints = Comparer<HighScore>.Create((a, b) =>
        a.Points != b.Points ? b.Points.CompareTo(a.Points) : string.CompareOrdinal(b.Id, a.Id));

    readonly Dictionary<int, (DateTime At, List<HighScore> All)> cache = [];

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ranking/post_score", players.ForOwner(SaveScore), RouteOptions.Password);
        routes.Post("/ranking/get_scores", Show);
    }

    static int? KindOf(string board) => board switch { "score" => Scores, "pumpkins" => Pumpkins, _ => null };

    /// <summary>Each Lantern Night has a list of its own, by the year in which it began; the last one stays until the next.</summary>
    int KeyOf(int kind, DateTime now) => kind == Scores ? 0 : LanternNight(now).From.Year;

    (DateTime From, DateTime Until) LanternNight(DateTime now)
    {
        var run = Year(now.Year);
        return run.From <= now ? run : Year(now.Year - 1);

        (DateTime From, DateTime Until) Year(int year) => (On(facts.lanternsFrom, year), On(facts.lanternsUntil, year));
        static DateTime On(string day, int year) =>
            DateTime.TryParseExact($"{year}-{day}", "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : new(year, 10, 31);
    }

    // ---- a player's own

    GameResponse SaveScore(GameRequest request, Player player)
    {
        var id = player.Id;
        if (KindOf(request["bo"]) is not { } kind || !long.TryParse(request["po"], CultureInfo.InvariantCulture, out long points) || points < 0) return ResultCode.Invalid;
        if (kind == Pumpkins && request.Now > LanternNight(request.Now).Until + GracePeriod) return ResultCode.Success;        // there were none to pick since
        // all heroes of a player gather together: he stands there once, as the one who plays now
        var (key, first, last) = (KeyOf(kind, request.Now), Players.AccountOf(id), Players.AccountOf(id) + "99999");
        var (known, at) = store.Query($"select points, at from board where kind={kind} and key={key} and id between {first} and {last} order by points desc limit 1",
            row => (row.GetInt64(0), row.GetInt64(1))) is [var before] ? before : default;
        var (name, hero, level) = (players.DisplayName(player, request["na"]), Hero.ClampHero(request.Int("hi")), players.LevelOf(player, request.Int("lv")));
        long now = (long)(request.Now - DateTime.UnixEpoch).TotalSeconds;
        points = Math.Clamp(points, known, Math.Max(known, (long)(kind == Scores ? MaxScore(level, known, now - at) : MaxPumpkins(request.Now))));
        int trust = trustService.LevelOf(id, level);
        store.Execute($"""
            insert into board values ({kind}, {key}, {id}, {name}, {hero}, {level}, {points}, {now}, {trust})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=max(points, excluded.points), at=excluded.at, trust=excluded.trust
            """);
        store.Execute($"delete from board where kind={kind} and key={key} and id<>{id} and id between {first} and {last}");
        if (cache.TryGetValue(kind, out var list))        // working it out again for everybody who tells his score would keep the others waiting
        {
            list.All.RemoveAll(row => row.Id.StartsWith(first, StringComparison.Ordinal));
            var who = new HighScore(id, name, hero, level, points, trust);
            int place = list.All.BinarySearch(who, byPoints);
            list.All.Insert(place < 0 ? ~place : place, who);
        }
        return ResultCode.Success;
    }

    /// <summary>Score comes with experience, so his level tells how much there can be. On the last one only time tells it.</summary>
    double MaxScore(int level, long known, long seconds) =>
        Math.Max(facts.scoreAPoint * facts.ExperienceTo(level + 1), known > 0 ? known + Facts.MaxGain(facts.scoreASecond, TimeSpan.FromSeconds(seconds)) : 0);

    /// <summary>As many as he can have picked since the first lantern was lit.</summary>
    double MaxPumpkins(DateTime now) => Facts.MaxGain(facts.pumpkinsASecond, now - LanternNight(now).From);

    // ---- the lists

    /// <summary>The first ten, and those around the player.</summary>
    GameResponse Show(GameRequest request)
    {
        if (KindOf(request["bo"]) is not { } kind) return ResultCode.Invalid;
        var all = RankFor(request, kind).Where(line => line.IsPeer);
        int own = all.Where(line => line.Who.Id == request["id"]).Select(line => line.Place).FirstOrDefault(-1);
        var rows = all.Where(line => line.Place < TopRows || own >= 0 && Math.Abs(line.Place - own) <= RowsAround)
            .Select(line => new { pl = line.Place, id = line.Who.Id, na = NameOf(line.Who), hi = line.Who.Hero, lv = line.Who.Level, po = line.Who.Points });
        return GameResponse.Of(new { er = ResultCode.Success, dt = rows });
    }

    /// <summary>Those of neighbours are looked up only for whoever is shown.</summary>
    public string NameOf(in HighScore who) => Neighbours.PersonOf(who.Id) is { } person ? neighbours.Name(person) : who.Name;

    List<HighScore> List(int kind, DateTime now)
    {
        if (cache.TryGetValue(kind, out var known) && (now - known.At).Duration() < CacheTime) return known.All;
        var all = TrustService.AtLeast(TrustService.Hidden).SelectMany(trust => store.Query($"""
            select b.id, coalesce(nullif(p.name, ''), b.name), b.hero, b.level, b.points from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={KeyOf(kind, now)} and b.trust={trust} order by b.points desc limit {MaxPlayers}
            """, row => new HighScore(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt64(4), trust))).ToList();
        all.AddRange(Enumerable.Range(0, Neighbours.Count).Select(person =>
            new HighScore(Neighbours.Id(person), "", neighbours.HeroOf(person), neighbours.Level(person),
                kind == Scores ? ScoreOf(person, now) : PumpkinsOf(person, now))));
        all.Sort(byPoints);
        cache[kind] = (now, all);
        return all;
    }

    /// <summary>As much as his level says, and a little more every day: some are busier than others.</summary>
    long ScoreOf(int person, DateTime now)
    {
        double level = neighbours.Level(person) + 1, days = Math.Max(0, (now - clock.FirstWeek).TotalDays);
        return 10 * (long)(ScoreOfLevel / 10 * level * level * (0.8 + 0.4 * seededRandom.Fraction(person, 30)) * (1 + days * 0.004 * seededRandom.Fraction(person, 31)));
    }

    /// <summary>Most people fill a pocket, a few of them a cart.</summary>
    long PumpkinsOf(int person, DateTime now)
    {
        var (from, until) = LanternNight(now);
        double share = Math.Clamp((now - from) / (until - from), 0, 1);
        return (long)(Basket * Math.Pow(seededRandom.Fraction(person, from.Year, 32), 3) * Math.Pow(share, 0.6 + seededRandom.Fraction(person, 33)));
    }

    /// <summary>Everybody in the eyes of whoever asks, the best first. Those who are trusted less than he have the place that would be theirs, and take it from
    /// nobody.</summary>
    public IEnumerable<(HighScore Who, int Place, bool IsPeer)> RankFor(GameRequest request, int kind = Scores)
    {
        int place = 0, peers = trustService.ViewerOf(request).Peers;
        foreach (var who in List(kind, request.Now))
        {
            bool isPeer = who.Trust >= peers || who.Id == request["id"];
            yield return (who, place, isPeer);
            if (isPeer) place++;
        }
    }
}
