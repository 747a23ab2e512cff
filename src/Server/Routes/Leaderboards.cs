using System.Text.Json;

namespace Krelo.Server;

/// <summary>Leaderboards for waves, tricks and stages. Simulated players are the first rivals, and on a single-player server they beat the player's results
/// from time to time.</summary>
sealed class Leaderboards(Store store, Players players, TrustService trustService, SimulatedPlayers simulatedPlayers, GameData gameData, Random random)
{
    const int Waves = 0, Tricks = 1, Campaign = 2, MinSeconds = 5, MaxSeconds = 3600, RoundPoints = 1_000_000, MaxPointsInRound = 100_000,
        MaxRows = 100, MaxChallenges = 3;
    /// <summary>Parts of a stage's key, which is difficulty, land and stage. Difficulties are counted from 2.</summary>
    const int Difficulty = 1_000_000, Easiest = 2, Hardest = 6, Land = 1_000, Stages = 15;
    /// <summary>Results of the first simulated rivals, relative to the first real result.</summary>
    static readonly (double Least, double Most)[] firstRivals = [(1.05, 1.16), (1.01, 1.08), (0.88, 0.98)];
    /// <summary>Highest results by which newcomers influence simulated rivals for waves and tricks, since those rivals are shown above newcomers.</summary>
    static readonly int[] newcomerCap = [600, 20 * RoundPoints];

    sealed record Row(string Id, string Name, int Hero, int Level, int Points, long At, int Trust = TrustService.Established);

    /// <summary>A reported result. The short names are those of the JSON format.</summary>
    sealed record Result(int tr = 0, string id = "", string na = "", int hi = 0, int lv = 0, int rp = 0, int mp = 0);

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ranking/updateRanking", players.ForOwner(Read, result => result.id, SaveResult), RouteOptions.Password);
        routes.Post("/ranking/getRanking", Show);
        routes.Post("/ranking/get_exchange_rate", request =>
            gameData.exchangeRates.TryGetValue(request["cd"], out float rate)
                ? GameResponse.Of(new { er = ResultCode.Success, cd = request["cd"], ex = rate }) : ResultCode.Invalid);
    }

    /// <summary>Stored value of a result, for which higher is always better.</summary>
    static int SortValue(int kind, int points) => kind == Campaign ? -points : points;

    bool IsPossible(Result result) => result.tr switch
    {
        Waves => result.rp is >= MinSeconds and <= MaxSeconds,
        Campaign => UsualSeconds(result.mp) is > 0 and var usual && result.rp >= Math.Max(usual / GameData.MaxSpeedup, MinSeconds) && result.rp <= MaxSeconds,
        Tricks => result.rp > 0 && result.rp % RoundPoints <= MaxPointsInRound,
        _ => false,
    };

    Result? Read(GameRequest request)
    {
        try { return JsonSerializer.Deserialize<Result>(request["data"]) is { id: not null, na: not null } result && IsPossible(result) ? result : null; }
        catch (JsonException) { return null; }
    }

    GameResponse SaveResult(GameRequest request, Player player, Result result)
    {
        var kind = result.tr;
        var key = result.tr == Campaign ? result.mp : 0;
        var worth = SortValue(result.tr, result.rp);
        var now = Seconds(request.Now);
        int level = players.LevelOf(player, result.lv);
        if (kind == Tricks && result.rp / RoundPoints > gameData.MaxRounds(level)) return ResultCode.Invalid;
        int trust = trustService.LevelOf(result.id, level);
        store.Execute($"""
            insert into board values ({kind}, {key}, {result.id}, {players.DisplayName(player, result.na)}, {Hero.ClampHero(result.hi)}, {level}, {worth}, {now}, {trust})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=excluded.points, at=excluded.at, trust=excluded.trust
            where excluded.points>points
            """);
        var leader = store.QueryFirst($"""
            select id, points from board where kind={kind} and key={key} and trust={TrustService.Established} and at<={now} order by points desc, at limit 1
            """, row => new { Id = row.GetString(0), Points = row.GetInt32(1) });
        long rivals = store.Scalar<long>($"select count(*) from board where kind={kind} and key={key} and id>'n'");
        if (rivals == 0 && kind == Campaign)
            foreach (var row in InitialRows(key)) AddRow(kind, key, row);
        else if (rivals == 0)
            foreach (var (least, most) in firstRivals)
                AddSimulatedRival(kind, key, leader?.Points ?? Math.Min(worth, newcomerCap[kind]), least + (most - least) * random.NextDouble(), now);
        else if (leader?.Id == result.id && rivals < firstRivals.Length + MaxChallenges
            && store.Scalar<long>($"select count(*) from board where kind={kind} and key={key} and id>'n' and at>{now}") == 0)
            AddSimulatedRival(kind, key, leader.Points, 1.01 + 0.02 * random.NextDouble(), now + random.Next(1 * 86400, 3 * 86400));
        return ResultCode.Success;
    }

    /// <summary>Adds a simulated rival whose result is better by a factor, now or at a later time. Times are never below half of the first one.</summary>
    void AddSimulatedRival(int kind, int key, int worth, double better, long at)
    {
        int person;
        do person = random.Next(SimulatedPlayers.Count);         // not on this board yet
        while (store.Scalar<long>($"select count(*) from board where kind={kind} and key={key} and id={SimulatedPlayers.Id(person)}") > 0);
        int points = kind switch
        {
            Campaign =>
                Math.Min((int)Math.Round(worth / better),
                    Math.Min((int)(store.Scalar<long?>($"select min(points) from board where kind={kind} and key={key} and trust={TrustService.Established}")
                        ?? worth) / 2, -MinSeconds)),
            // The rest of the points depends on the time.
            Tricks => worth / RoundPoints * RoundPoints + MaxPointsInRound
                - (int)((MaxPointsInRound - Math.Min(worth % RoundPoints, MaxPointsInRound)) / better),
            _ => Math.Min((int)Math.Round(worth * better), MaxSeconds),
        };
        AddRow(kind, key, RowOf(person, points, at));
    }

    Row RowOf(int person, int points, long at) =>
        new(SimulatedPlayers.Id(person), simulatedPlayers.Name(person), simulatedPlayers.HeroOf(person), simulatedPlayers.Level(person), points, at);

    void AddRow(int kind, int key, Row row) =>
        store.Execute($"insert or ignore into board values ({kind}, {key}, {row.Id}, {row.Name}, {row.Hero}, {row.Level}, {row.Points}, {row.At}, {row.Trust})");

    bool IsEmpty(int kind, int key) => store.Scalar<long>($"select exists (select * from board where kind={kind} and key={key})") == 0;

    /// <summary>Results of simulated players on a stage that no player has won. They are stored only with the first real result.</summary>
    List<Row> InitialRows(int key)
    {
        int usual = UsualSeconds(key);
        return usual <= 0
            ? []
            : [.. simulatedPlayers.FirstOnStage(key)
                .Select(who => RowOf(who.Person, SortValue(Campaign, Math.Max((int)(usual * who.Pace), MinSeconds)), 0))
                .OrderByDescending(row => row.Points)];
    }

    /// <summary>Usual time of a stage in seconds; 0 if the key is invalid.</summary>
    int UsualSeconds(int key)
    {
        var (difficulty, place) = Math.DivRem(key, Difficulty);
        var (land, stage) = Math.DivRem(place, Land);
        return difficulty is < Easiest or > Hardest || stage >= Stages ? 0 : gameData.stageSeconds.ElementAtOrDefault(land * Stages + stage);
    }

    static long Seconds(DateTime time) => (long)(time - DateTime.UnixEpoch).TotalSeconds;

    GameResponse Show(GameRequest request)
    {
        int kind = request.Int("tr"), key = kind == Campaign ? request.Int("mp") : 0, size = Math.Clamp(request.Int("sl"), 1, MaxRows);
        var (me, peers) = trustService.ViewerOf(request);
        // Others see only the best hero of each player.
        var rows = TrustService.AtLeast(TrustService.Hidden).SelectMany(trust => store.Query($"""
            select b.id, coalesce(nullif(p.name, ''), b.name), b.hero, b.level, b.points, b.at from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={key} and b.trust={trust} and b.at<={Seconds(request.Now)}
                and (p.account in ({me}, {Players.AccountInPaidEdition(me)}) or not exists
                (select * from board o where o.kind=b.kind and o.key=b.key and o.id between p.account and p.account || ':' and (o.points, b.id)>(b.points, o.id)))
            order by b.points desc, b.at limit {size}
            """, row => new Row(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt64(5),
                Players.AccountNumber(row.GetString(0)) == me ? peers : Math.Min(trust, peers))))
            .Where(row => row.Trust > TrustService.Hidden).OrderByDescending(row => row.Trust)
            .ThenByDescending(row => row.Points).ThenBy(row => row.At).Take(size).ToList();
        if (rows.Count == 0 && kind == Campaign && IsEmpty(kind, key)) rows = [.. InitialRows(key).Take(size)];
        // Results of less trusted players are shown as no better than those above them.
        for (int i = 1; i < rows.Count; i++) rows[i] = rows[i] with { Points = Math.Min(rows[i].Points, rows[i - 1].Points) };
        var board = new
        {
            minPoint = rows.Count < size || rows[^1].Trust < peers ? 0 : SortValue(kind, rows[^1].Points),
            users = rows.Select((row, place) =>
                new { UserId = row.Id, row.Name, Rank = place, HeroId = row.Hero, row.Level, Point = SortValue(kind, row.Points), MapId = key,
                    TimeUpdate = row.At }),
        };
        return GameResponse.Of(new { er = ResultCode.Success, data = GameResponse.Of(board).Text });
    }
}
