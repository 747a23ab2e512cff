using System.Text.Json;

namespace Krelo.Server;

/// <summary>Who is best at waves, tricks and stages. On every stage some neighbours have been before; where only one player is, they
/// try to beat him now and then.</summary>
sealed class Boards(Store store, Players players, Doorman doorman, Neighbours neighbours, Facts facts, Random luck)
{
    const int Waves = 0, Tricks = 1, Campaign = 2, FewestSeconds = 5, MostSeconds = 3600, RoundPoints = 1_000_000, MostInRound = 100_000,
        MostRows = 100, Challenges = 3;
    /// <summary>What a stage's key is made of: so much for each difficulty and each land, and one for each of the stages. Difficulties
    /// are counted from 2.</summary>
    const int Difficulty = 1_000_000, Easiest = 2, Hardest = 6, Land = 1_000, Stages = 15;
    /// <summary>How much better those are who come along with the first result.</summary>
    static readonly (double Least, double Most)[] beginners = [(1.05, 1.16), (1.01, 1.08), (0.88, 0.98)];
    /// <summary>Waves and tricks of good players. Whoever isn't known yet draws neighbours no further than this: they stay when he goes.</summary>
    static readonly int[] good = [600, 20 * RoundPoints];

    sealed record Row(string Id, string Name, int Hero, int Level, int Points, long At, int Trust = Doorman.Known);

    /// <summary>A result as it is sent; the short names are those of the text.</summary>
    sealed record Result(int tr = 0, string id = "", string na = "", int hi = 0, int lv = 0, int rp = 0, int mp = 0);

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ranking/updateRanking", players.Only(Read, result => result.id, Take), Demand.Password);
        routes.Post("/ranking/getRanking", Show);
        routes.Post("/ranking/get_exchange_rate", ask =>
            facts.exchangeRates.TryGetValue(ask["cd"], out float rate) ? Answer.Of(new { er = Code.Good, cd = ask["cd"], ex = rate }) : Code.Bad);
    }

    /// <summary>Inside, more is always better: few seconds on a stage are many below none.</summary>
    static int Worth(int kind, int points) => kind == Campaign ? -points : points;

    bool IsPossible(Result result) => result.tr switch
    {
        Waves => result.rp is >= FewestSeconds and <= MostSeconds,
        Campaign => UsualSeconds(result.mp) is > 0 and var usual && result.rp >= Math.Max(usual / Facts.Quickest, FewestSeconds) && result.rp <= MostSeconds,
        Tricks => result.rp > 0 && result.rp % RoundPoints <= MostInRound,
        _ => false,
    };

    Result? Read(Question ask)
    {
        try { return JsonSerializer.Deserialize<Result>(ask["data"]) is { id: not null, na: not null } result && IsPossible(result) ? result : null; }
        catch (JsonException) { return null; }
    }

    Answer Take(Question ask, Player player, Result result)
    {
        var (kind, key, worth, now) = (result.tr, result.tr == Campaign ? result.mp : 0, Worth(result.tr, result.rp), Seconds(ask.Now));
        int level = players.LevelOf(player, result.lv);
        if (kind == Tricks && result.rp / RoundPoints > facts.MostRounds(level)) return Code.Bad;
        int trust = doorman.TrustIn(result.id, level);
        bool isNew = IsEmpty(kind, key), isKnown = trust == Doorman.Known;
        store.Do($"""
            insert into board values ({kind}, {key}, {result.id}, {players.Called(player, result.na)}, {Hero.Which(result.hi)}, {level}, {worth}, {now}, {trust})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=excluded.points, at=excluded.at, trust=excluded.trust
            where excluded.points>points
            """);
        if (isNew && kind == Campaign && FirstOn(key) is { Count: > 0 } first)
            foreach (var row in first) Write(kind, key, row);
        else if (isNew)
            foreach (var (least, most) in beginners)
                Enter(kind, key, isKnown ? worth : Math.Min(worth, good[kind]), least + (most - least) * luck.NextDouble(), now);
        else if (isKnown && store.First($"select id, points from board where kind={kind} and key={key} and trust={trust} and at<={now} order by points desc, at limit 1", row =>
            new { Id = row.GetString(0), Points = row.GetInt32(1) }) is { } leader && leader.Id == result.id
            && store.One<long>($"select count(*) from board where kind={kind} and key={key} and id>'n'") < beginners.Length + Challenges
            && store.One<long>($"select count(*) from board where kind={kind} and key={key} and id>'n' and at>{now}") == 0)
            Enter(kind, key, leader.Points, 1.01 + 0.02 * luck.NextDouble(), now + luck.Next(1 * 86400, 3 * 86400));
        return Code.Good;
    }

    /// <summary>A neighbour does so much better than somebody, now or some day soon. Nobody gets below half of the first time.</summary>
    void Enter(int kind, int key, int worth, double better, long at)
    {
        int person;
        do person = luck.Next(Neighbours.Count);           // somebody who isn't on the board yet
        while (store.One<long>($"select count(*) from board where kind={kind} and key={key} and id={Neighbours.Id(person)}") > 0);
        int points = kind switch
        {
            Campaign =>
                Math.Min((int)Math.Round(worth / better),
                    Math.Min((int)(store.One<long?>($"select min(points) from board where kind={kind} and key={key} and trust={Doorman.Known}") ?? worth) / 2, -FewestSeconds)),
            // what is left of that is the time
            Tricks => worth / RoundPoints * RoundPoints + MostInRound - (int)((MostInRound - Math.Min(worth % RoundPoints, MostInRound)) / better),
            _ => Math.Min((int)Math.Round(worth * better), MostSeconds),
        };
        Write(kind, key, RowOf(person, points, at));
    }

    Row RowOf(int person, int points, long at) =>
        new(Neighbours.Id(person), neighbours.Name(person), neighbours.HeroOf(person), neighbours.Level(person), points, at);

    void Write(int kind, int key, Row row) =>
        store.Do($"insert or ignore into board values ({kind}, {key}, {row.Id}, {row.Name}, {row.Hero}, {row.Level}, {row.Points}, {row.At}, {row.Trust})");

    bool IsEmpty(int kind, int key) => store.One<long>($"select exists (select * from board where kind={kind} and key={key})") == 0;

    /// <summary>Who has been on a stage before the first player wins it. They are written down with his result: asking alone leaves nothing behind.</summary>
    List<Row> FirstOn(int key)
    {
        int usual = UsualSeconds(key);
        return usual <= 0
            ? []
            : [.. neighbours.FirstOn(key)
                .Select(who => RowOf(who.Person, Worth(Campaign, Math.Max((int)(usual * who.Pace), FewestSeconds)), 0))
                .OrderByDescending(row => row.Points)];
    }

    /// <summary>How long a stage takes; 0 if there is none with such a key.</summary>
    int UsualSeconds(int key)
    {
        var (difficulty, place) = Math.DivRem(key, Difficulty);
        var (land, stage) = Math.DivRem(place, Land);
        return difficulty is < Easiest or > Hardest || stage >= Stages ? 0 : facts.stageSeconds.ElementAtOrDefault(land * Stages + stage);
    }

    static long Seconds(DateTime time) => (long)(time - DateTime.UnixEpoch).TotalSeconds;

    Answer Show(Question ask)
    {
        int kind = ask.Whole("tr"), key = kind == Campaign ? ask.Whole("mp") : 0, size = Math.Clamp(ask.Whole("sl"), 1, MostRows);
        var (me, peers) = doorman.Guest(ask);
        // others see the best of somebody's heroes: with all of them he could fill the board
        var rows = Doorman.From(Doorman.OfCrowd).SelectMany(trust => store.All($"""
            select b.id, coalesce(nullif(p.name, ''), b.name), b.hero, b.level, b.points, b.at from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={key} and b.trust={trust} and b.at<={Seconds(ask.Now)} and (p.account in ({me}, {"b" + me}) or not exists
                (select * from board o where o.kind=b.kind and o.key=b.key and o.id between p.account and p.account || ':' and (o.points, b.id)>(b.points, o.id)))
            order by b.points desc, b.at limit {size}
            """, row => new Row(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt64(5),
                Players.PersonOf(row.GetString(0)) == me ? peers : Math.Min(trust, peers))))
            .Where(row => row.Trust > Doorman.OfCrowd).OrderByDescending(row => row.Trust).ThenByDescending(row => row.Points).ThenBy(row => row.At).Take(size).ToList();
        if (rows.Count == 0 && kind == Campaign && IsEmpty(kind, key)) rows = [.. FirstOn(key).Take(size)];
        // whoever comes behind others has done no better than they, as far as anybody can tell
        for (int i = 1; i < rows.Count; i++) rows[i] = rows[i] with { Points = Math.Min(rows[i].Points, rows[i - 1].Points) };
        var board = new
        {
            minPoint = rows.Count < size || rows[^1].Trust < peers ? 0 : Worth(kind, rows[^1].Points),
            users = rows.Select((row, place) =>
                new { UserId = row.Id, row.Name, Rank = place, HeroId = row.Hero, row.Level, Point = Worth(kind, row.Points), MapId = key,
                    TimeUpdate = row.At }),
        };
        return Answer.Of(new { er = Code.Good, data = Answer.Of(board).Text });
    }
}
