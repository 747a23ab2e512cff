using System.Globalization;

namespace Krelo.Server;

/// <summary>A row of a high score list.</summary>
readonly record struct HighScore(string Id, string Name, int Hero, int Level, long Points, int Trust = TrustService.Established);

/// <summary>High scores: total score, and pumpkins of this year's Lantern Night. The lists include the simulated players.</summary>
sealed class HighScores(Store store, ServerClock clock, Players players,
    TrustService trustService, SimulatedPlayers simulatedPlayers, SeededRandom seededRandom, GameData gameData)
{
    const int Scores = 3, Pumpkins = 4, TopRows = 10, RowsAround = 5, MaxSimulatedPumpkins = 3000, MaxPlayers = 5000;
    /// <summary>Score of a simulated player, divided by the square of his level.</summary>
    const double ScoreOfLevel = 290;

    /// <summary>How long after Lantern Night results are still accepted.</summary>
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

    /// <summary>Key of a list in the table "board". Each Lantern Night has its own, which is shown until the next one.</summary>
    int KeyOf(int kind, DateTime now) => kind == Scores ? 0 : LanternNight(now).From.Year;

    (DateTime From, DateTime Until) LanternNight(DateTime now)
    {
        var run = Year(now.Year);
        return run.From <= now ? run : Year(now.Year - 1);

        (DateTime From, DateTime Until) Year(int year) => (On(gameData.lanternsFrom, year), On(gameData.lanternsUntil, year));
        static DateTime On(string day, int year) =>
            DateTime.TryParseExact($"{year}-{day}", "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : new(year, 10, 31);
    }

    // ---- saving

    GameResponse SaveScore(GameRequest request, Player player)
    {
        var id = player.Id;
        if (KindOf(request["bo"]) is not { } kind || !long.TryParse(request["po"], CultureInfo.InvariantCulture, out long points) || points < 0)
            return ResultCode.Invalid;
        if (kind == Pumpkins && request.Now > LanternNight(request.Now).Until + GracePeriod) return ResultCode.Success;  // the event is over
        var key = KeyOf(kind, request.Now);
        // All heroes of a player share one row, which shows the hero used last.
        var first = Players.AccountOf(id);
        var last = first + "99999";
        var (known, at) = store.Query($"select points, at from board where kind={kind} and key={key} and id between {first} and {last} order by points desc limit 1",
            row => (row.GetInt64(0), row.GetInt64(1))) is [var before] ? before : default;
        var name = players.DisplayName(player, request["na"]);
        var hero = Hero.ClampHero(request.Int("hi"));
        var level = players.LevelOf(player, request.Int("lv"));
        long now = (long)(request.Now - DateTime.UnixEpoch).TotalSeconds;
        points = Math.Clamp(points, known, Math.Max(known, (long)(kind == Scores ? MaxScore(level, known, now - at) : MaxPumpkins(request.Now))));
        int trust = trustService.LevelOf(id, level);
        store.Execute($"""
            insert into board values ({kind}, {key}, {id}, {name}, {hero}, {level}, {points}, {now}, {trust})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=max(points, excluded.points), at=excluded.at, trust=excluded.trust
            """);
        store.Execute($"delete from board where kind={kind} and key={key} and id<>{id} and id between {first} and {last}");
        if (cache.TryGetValue(kind, out var list))         // updates the cache, since rebuilding it takes long
        {
            list.All.RemoveAll(row => row.Id.StartsWith(first, StringComparison.Ordinal));
            var who = new HighScore(id, name, hero, level, points, trust);
            int place = list.All.BinarySearch(who, byPoints);
            list.All.Insert(place < 0 ? ~place : place, who);
        }
        return ResultCode.Success;
    }

    /// <summary>Score is earned with experience, so the level limits it. At the highest level the time since the last result does.</summary>
    double MaxScore(int level, long known, long seconds) =>
        Math.Max(gameData.scoreAPoint * gameData.ExperienceTo(level + 1), known > 0 ? known + GameData.MaxGain(gameData.scoreASecond, TimeSpan.FromSeconds(seconds)) : 0);

    /// <summary>Most pumpkins that can have been collected since the event began.</summary>
    double MaxPumpkins(DateTime now) => GameData.MaxGain(gameData.pumpkinsASecond, now - LanternNight(now).From);

    // ---- lists

    /// <summary>The first ten rows and those around the player.</summary>
    GameResponse Show(GameRequest request)
    {
        if (KindOf(request["bo"]) is not { } kind) return ResultCode.Invalid;
        var all = RankFor(request, kind).Where(line => line.IsPeer);
        int own = all.Where(line => line.Who.Id == request["id"]).Select(line => line.Place).FirstOrDefault(-1);
        var rows = all.Where(line => line.Place < TopRows || own >= 0 && Math.Abs(line.Place - own) <= RowsAround)
            .Select(line => new { pl = line.Place, id = line.Who.Id, na = NameOf(line.Who), hi = line.Who.Hero, lv = line.Who.Level, po = line.Who.Points });
        return GameResponse.Of(new { er = ResultCode.Success, dt = rows });
    }

    /// <summary>Names of simulated players are created only for visible rows.</summary>
    public string NameOf(in HighScore who) => SimulatedPlayers.PersonOf(who.Id) is { } person ? simulatedPlayers.Name(person) : who.Name;

    List<HighScore> List(int kind, DateTime now)
    {
        if (cache.TryGetValue(kind, out var known) && (now - known.At).Duration() < CacheTime)
            return known.All;
        var all = TrustService.AtLeast(TrustService.Hidden).SelectMany(trust => store.Query($"""
            select b.id, coalesce(nullif(p.name, ''), b.name), b.hero, b.level, b.points from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={KeyOf(kind, now)} and b.trust={trust} order by b.points desc limit {MaxPlayers}
            """, row => new HighScore(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt64(4), trust))).ToList();
        all.AddRange(Enumerable.Range(0, SimulatedPlayers.Count).Select(person =>
            new HighScore(SimulatedPlayers.Id(person), "", simulatedPlayers.HeroOf(person), simulatedPlayers.Level(person),
                kind == Scores ? ScoreOf(person, now) : PumpkinsOf(person, now))));
        all.Sort(byPoints);
        cache[kind] = (now, all);
        return all;
    }

    /// <summary>Score of a simulated player, which depends on his level and grows every day.</summary>
    long ScoreOf(int person, DateTime now)
    {
        double level = simulatedPlayers.Level(person) + 1, days = Math.Max(0, (now - clock.FirstWeek).TotalDays);
        return 10 * (long)(ScoreOfLevel / 10 * level * level * (0.8 + 0.4 * seededRandom.Fraction(person, 30))
            * (1 + days * 0.004 * seededRandom.Fraction(person, 31)));
    }

    /// <summary>Pumpkins of a simulated player. Few have many.</summary>
    long PumpkinsOf(int person, DateTime now)
    {
        var (from, until) = LanternNight(now);
        double share = Math.Clamp((now - from) / (until - from), 0, 1);
        return (long)(MaxSimulatedPumpkins * Math.Pow(seededRandom.Fraction(person, from.Year, 32), 3) * Math.Pow(share, 0.6 + seededRandom.Fraction(person, 33)));
    }

    /// <summary>All rows with their ranks for the player who sends the request. Players with a lower trust level get a rank, but don't move others
    /// down.</summary>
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
