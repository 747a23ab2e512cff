using System.Text.Json;

namespace Krelo.Server;

/// <summary>Who is best at waves, tricks and stages. Where only one player is, neighbours try to beat him now and then.</summary>
sealed class Boards(Store store, Players players, Neighbours neighbours, Facts facts)
{
    const int Waves = 0, Tricks = 1, Campaign = 2, FewestSeconds = 5, MostSeconds = 3600, RoundPoints = 1_000_000, MostInRound = 100_000, MostRounds = 1000, MostRows = 100, Challenges = 3;
    static readonly double[] beginners = [1.09, 1.03, 0.96];

    /// <summary>A result as it is sent; the short names are those of the text.</summary>
    sealed record Result(int tr = 0, string id = "", string na = "", int hi = 0, int lv = 0, int rp = 0, int mp = 0);

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ranking/updateRanking", Take, Demand.Password);
        routes.Post("/ranking/getRanking", Show);
        routes.Post("/ranking/get_exchange_rate", ask => facts.exchangeRates.TryGetValue(ask["cd"], out float rate) ? Answer.Of(new { er = Code.Good, cd = ask["cd"], ex = rate }) : Code.Bad);
    }

    /// <summary>Inside, more is always better: few seconds on a stage are many below none.</summary>
    static int Worth(int kind, int points) => kind == Campaign ? -points : points;

    static bool IsPossible(Result result) => result.tr switch
    {
        Waves or Campaign => result.rp is >= FewestSeconds and <= MostSeconds,
        Tricks => result.rp > 0 && result.rp % RoundPoints <= MostInRound && result.rp / RoundPoints <= MostRounds,
        _ => false,
    };

    Answer Take(Question ask)
    {
        Result? result;
        try { result = JsonSerializer.Deserialize<Result>(ask["data"]); }
        catch (JsonException) { result = null; }
        if (result is not { id: not null, na: not null } || !IsPossible(result)) return Code.Bad;
        if (!players.IsOwner(ask, result.id)) return Code.WrongPassword;
        if (players.IsBanned(result.id)) return Code.Banned;
        var (kind, key, worth, now) = (result.tr, result.tr == Campaign ? result.mp : 0, Worth(result.tr, result.rp), Seconds(ask.Now));
        bool isNew = store.One<long>($"select count(*) from board where kind={kind} and key={key}") == 0;
        store.Do($"""
            insert into board values ({kind}, {key}, {result.id}, {Shorten(result.na)}, {Math.Clamp(result.hi, 0, 4)}, {Math.Clamp(result.lv, 0, 499)}, {worth}, {now})
            on conflict do update set name=excluded.name, hero=excluded.hero, level=excluded.level, points=excluded.points, at=excluded.at where excluded.points>points
            """);
        if (isNew)
            foreach (double better in beginners) Enter(kind, key, worth, better, now);
        else if (store.First($"select id from board where kind={kind} and key={key} and at<={now} order by points desc, at limit 1", row => row.GetString(0)) == result.id
            && store.One<long>($"select count(*) from board where kind={kind} and key={key} and id like 'n%'") < beginners.Length + Challenges
            && store.One<long>($"select count(*) from board where kind={kind} and key={key} and at>{now}") == 0)
            Enter(kind, key, worth, 1.01 + 0.02 * Random.Shared.NextDouble(), now + Random.Shared.Next(1 * 86400, 3 * 86400));
        return Code.Good;
    }

    static string Shorten(string name) => name.Length <= 40 ? name : name[..40];

    /// <summary>A neighbour does so much better than somebody, now or some day soon. Nobody gets below half of the first time.</summary>
    void Enter(int kind, int key, int worth, double better, long at)
    {
        int person = Random.Shared.Next(Neighbours.Count);
        int points = kind switch
        {
            Campaign => Math.Min((int)Math.Round(worth / better), Math.Min((int)(store.One<long?>($"select min(points) from board where kind={kind} and key={key}") ?? worth) / 2, -FewestSeconds)),
            Tricks => worth / RoundPoints * RoundPoints + MostInRound - (int)((MostInRound - Math.Min(worth % RoundPoints, MostInRound)) / better),        // what is left of that is the time
            _ => Math.Min((int)Math.Round(worth * better), MostSeconds),
        };
        store.Do($"insert or ignore into board values ({kind}, {key}, {Neighbours.Id(person)}, {neighbours.Name(person)}, {neighbours.Hero(person).h}, {neighbours.Level(person)}, {points}, {at})");
    }

    static long Seconds(DateTime time) => (long)(time - DateTime.UnixEpoch).TotalSeconds;

    Answer Show(Question ask)
    {
        int kind = ask.Whole("tr"), key = kind == Campaign ? ask.Whole("mp") : 0, size = Math.Clamp(ask.Whole("sl"), 1, MostRows);
        var rows = store.All($"""
            select b.id, b.name, b.hero, b.level, b.points, b.at from board b left join player p on p.id=b.id
            where b.kind={kind} and b.key={key} and b.at<={Seconds(ask.Now)} and coalesce(p.banned, 0)=0 order by b.points desc, b.at limit {size}
            """, row => (Id: row.GetString(0), Name: row.GetString(1), Hero: row.GetInt32(2), Level: row.GetInt32(3), Points: Worth(kind, row.GetInt32(4)), At: row.GetInt64(5)));
        var board = new
        {
            minPoint = rows.Count < size ? 0 : rows[^1].Points,
            users = rows.Select((row, place) => new { UserId = row.Id, row.Name, Rank = place, HeroId = row.Hero, row.Level, Point = row.Points, MapId = key, TimeUpdate = row.At }),
        };
        return Answer.Of(new { er = Code.Good, data = Answer.Of(board).Text });
    }
}
