using System.Text.Json;

namespace Krelo.Server;

/// <summary>The Ladder: a group for every season, wins in it, and a step up or down at its end.</summary>
sealed class Ladder(Store store, ServerClock clock, Players players, Doorman doorman, Neighbours neighbours, Dice dice, Facts facts)
{
    const int Fights = 50, Rows = 50, WinsToRise = 40, WinsToStay = 10, MostMarks = 3;
    static readonly TimeSpan RewardTwice = TimeSpan.FromMinutes(10), ListRest = TimeSpan.FromMinutes(1);

    sealed record Season(int Number, int Step, int Marks, int Wins, int Fights, string Beaten, string Rivals, string People, int PowerFirst, int PowerLast);

    /// <summary>One line of the lists; the short names are those of the text.</summary>
    sealed record Row(string id, string na, int lv, int rk, int poh, int poch, int wi, int wa, int tw, int h = 0);

    /// <summary>Those whom everybody sees who is trusted as far.</summary>
    readonly (DateTime At, int Season, string Text)[] lists = new (DateTime, int, string)[Doorman.Known + 1];

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ladder/update_player_data", players.Only(ask => Hero.Read(ask["dt"]), hero => hero.id, Keep), Demand.Password);
        routes.Post("/ladder/get_group", players.Only(Group));
        routes.Post("/ladder/update_win_lose", players.Only(Read, fight => fight.Id, Report), Demand.Password | Demand.Signature, "dt");
        routes.Post("/ladder/get_leaderboard", Lists, Demand.Password);
        routes.Post("/ladder/get_reward_ladder", players.Only(Reward));
        routes.Get("/ladder/get_all_reward", _ =>
            Answer.Of(new { er = Code.Good, dt = facts.stepRewards.Select((points, step) => new { id = step, lp = points }) }));
        routes.Post("/ladder/check_on_last_ladder", ask =>
            store.One<long>($"select count(*) from season where id={ask["id"]} and number={clock.SeasonOf(ask.Now).Number - 1}") > 0 ? Code.Good : Code.Bad);
    }

    static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    Season? Find(string id, int atMost) => store.First($"""
        select number, step, marks, wins, fights, beaten, rivals, people, power_first, power_last from season where id={id} and number<={atMost} order by number desc limit 1
        """, row => new Season(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetString(5), row.GetString(6), row.GetString(7), row.GetInt32(8), row.GetInt32(9)));

    /// <summary>His season, which begins when he first asks in it. The one before ends with that.</summary>
    Season Enter(Player player, DateTime now)
    {
        int number = clock.SeasonOf(now).Number;
        var last = Find(player.Id, number);
        if (last?.Number == number) return last;
        var (step, marks) = last == null ? (0, 0) : After(last);
        if (last is { Fights: > 0 })
        {
            var reward = JsonSerializer.Serialize(new { id = last.Step, lp = facts.stepRewards[Math.Min(last.Step, facts.stepRewards.Count - 1)],
                lrr = last.Step, cr = step, lw = last.Wins, lsr = last.Number });
            store.Do($"insert or ignore into reward values ({player.Id}, {last.Number}, {reward}, {""})");
        }
        var people = PeopleOn(step, player, number, []);
        var rivals = string.Join(' ', Enumerable.Range(1, Fights).Select(rival => $"r{number}{rival:00}"));
        store.Do($"insert into season values ({number}, {player.Id}, {step}, {marks}, 0, 0, {""}, {rivals}, {string.Join(' ', people)}, {player.Power}, {player.Power})");
        return Find(player.Id, number)!;
    }

    /// <summary>The others on a step: those who climb this season, and those who did in the last one.</summary>
    /// <param name="known">They stand there already.</param>
    string[] PeopleOn(int step, Player player, int number, string[] known)
    {
        var people = known.Append(player.Id).Select(Players.PersonOf).ToHashSet();                     // each comes with one hero
        return [.. Doorman.From(Doorman.Strange).Reverse().SelectMany(trust => store.All($"""
            select s.id, s.number, s.step, s.marks, s.wins, s.fights
            from (select id, seen from player r where hero is not null and trust={trust}
                and r.seen || r.id>=coalesce((select o.seen || o.id from player o where o.account=r.account order by o.seen desc, o.id desc limit 1 offset {Players.Together - 1}), '')
                order by seen desc limit {Players.Latest}) p cross join season s on s.id=p.id
            where s.number in ({number - 1}, {number}) and s.step between {step - 1} and {step + 1} order by s.number desc, p.seen desc
            """, row => (Id: row.GetString(0),
                Season: new Season(row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), "", "", "", 0, 0))))
            .DistinctBy(other => other.Id).Where(other => (other.Season.Number == number ? other.Season.Step : After(other.Season).Step) == step)
            .Select(other => other.Id).Where(id => people.Add(Players.PersonOf(id))).Take(Fights)];
    }

    /// <summary>Who came to his step later takes the place of a neighbour whom he hasn't beaten; or that of somebody who is trusted less, or gone.</summary>
    Season Welcome(Player player, Season season)
    {
        var (known, beaten) = (Words(season.People), Words(season.Beaten));
        var all = known.Concat(PeopleOn(season.Step, player, season.Number, known));
        var people = string.Join(' ', all.OrderByDescending(id => beaten.Contains(id) ? long.MaxValue : store.One<long>($"select trust from player where id={id}"))
            .Take(Fights - beaten.Except(known).Count()));
        if (people == season.People) return season;
        store.Do($"update season set people={people} where id={player.Id} and number={season.Number}");
        return season with { People = people };
    }

    /// <summary>The neighbours who have the places that others leave them. A fight with one of those may have begun before: it counts.</summary>
    /// <param name="others">Those of the group whom he can meet, or has beaten.</param>
    static IEnumerable<string> NeighboursOf(Season season, int others)
    {
        var (all, beaten) = (Words(season.Rivals), Words(season.Beaten));
        var gone = all.Reverse().Except(beaten).Take(all.Length + others - Fights).ToHashSet();
        return all.Where(rival => !gone.Contains(rival));
    }

    (int Step, int Marks) After(Season season) => season switch
    {
        { Fights: 0 } => (season.Step, season.Marks),
        { Wins: >= WinsToRise } => (Math.Min(season.Step + 1, facts.stepRewards.Count - 1), 0),
        { Wins: >= WinsToStay } => (season.Step, Math.Max(season.Marks - 1, 0)),
        _ when season.Marks + 1 < MostMarks => (season.Step, season.Marks + 1),
        _ => (Math.Max(season.Step - 1, 0), 0),
    };

    // ---- a player's season

    Answer Keep(Question ask, Player player, Hero hero)
    {
        players.Keep(player, hero);
        store.Do($"update season set power_last={hero.po}, power_first=iif(power_first=0, {hero.po}, power_first) where id={hero.id} and number={clock.SeasonOf(ask.Now).Number}");
        return Code.Good;
    }

    Answer Group(Question ask, Player player)
    {
        var id = player.Id;
        if (Hero.Read(player.Hero) is not { } own) return Code.Unknown;
        var season = Welcome(player, Enter(player, ask.Now));
        var members = Words(season.People)
            .Select(other => (Player: players.Find(other), Season: Find(other, season.Number)))
            .Where(other => other.Player is { Hero: not "", Trust: > Doorman.OfCrowd })
            .Select(other =>
                new { dt = neighbours.Fit(players.HeroOf(other.Player!), own),
                    dtl = new { id = other.Player!.Id, wi = other.Season?.Number == season.Number ? other.Season.Wins : 0, rk = season.Step,
                        wa = other.Season?.Marks ?? 0 } }).ToArray();
        int total = (int)store.One<long>($"select sum(wins) from season where id={id}");
        var group = new
        {
            ldtu = members,
            pdt = new { id, wi = season.Wins, rk = season.Step, wa = season.Marks, tw = total, poch = season.PowerLast - season.PowerFirst,
                poh = season.PowerLast },
            ldid = Words(season.Beaten),
            lbid = NeighboursOf(season, Words(season.People).Intersect(Words(season.Beaten)).Union(members.Select(other => other.dtl.id)).Count()),
        };
        return Answer.Of(new { er = Code.Good, dt = Packed.Pack(Answer.Of(group).Text), tr = Math.Max(Fights - season.Fights, 0) });
    }

    /// <summary>A win counts once for each rival of his own group.</summary>
    Answer Report(Question ask, Player player, Fight fight)
    {
        var (id, rival) = fight;
        int number = clock.SeasonOf(ask.Now).Number;
        if (Find(id, number) is not { } season) return Code.Unknown;
        if (season.Number != number) return Answer.Of(new { er = Code.Closed, ss = number });      // it ended while he fought: the code alone would only mean "later"
        bool isWin = rival != "" && Words(season.Rivals).Concat(Words(season.People)).Contains(rival);
        if (isWin && Words(season.Beaten).Contains(rival)) return Code.Good;
        if (rival != "" && !isWin) return Code.Bad;
        if (season.Fights >= Fights && !isWin || season.Wins >= Fights) return Code.Good;
        store.Do($"update season set fights=fights+1, wins=wins+{(isWin ? 1 : 0)}, beaten={(isWin ? $"{season.Beaten} {rival}".Trim() : season.Beaten)} where id={id} and number={number}");
        return Code.Good;
    }

    /// <summary>Who fought, and whom he beat; nobody after a defeat.</summary>
    sealed record Fight(string Id, string Rival);

    static Fight? Read(Question ask)
    {
        try
        {
            using var report = JsonDocument.Parse(ask["dt"]);
            string Part(string name) =>
                report.RootElement.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
            return new(Part("id"), Part("did"));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { return null; }
    }

    /// <summary>Paid once. The game says which seasons were paid already, and hears the same answer until this one is, too: it may have been lost on the way.
    /// Older games don't say it, and have ten minutes.</summary>
    Answer Reward(Question ask, Player player)
    {
        var id = player.Id;
        if (player.Hero == "") return Code.Unknown;
        Enter(player, ask.Now);
        var due = store.All($"select season, answer, at from reward where id={id} order by season desc limit 1", row =>
            (Season: row.GetInt32(0), Text: row.GetString(1), At: row.GetString(2)));
        if (due is not [var reward]) return Code.Bad;
        if (ask["ss"] != "" ? reward.Season < ask.Whole("ss") : ServerClock.Read(reward.At) is { } told && ask.Now - told > RewardTwice) return Code.Bad;
        if (reward.At == "") store.Do($"update reward set at={ServerClock.Write(ask.Now)} where id={id} and season={reward.Season}");
        return Answer.Of(new { er = Code.Good, dt = reward.Text });
    }

    // ---- the lists

    Answer Lists(Question ask)
    {
        var (season, peers) = (clock.SeasonOf(ask.Now), doorman.Guest(ask).Peers);
        ref var list = ref lists[peers];
        if (list.Season != season.Number || (ask.Now - list.At).Duration() > ListRest)
            list = (ask.Now, season.Number, Packed.Pack(Answer.Of(MakeLists(season, ask.Now, peers)).Text));
        return Answer.Of(new { er = Code.Good, dt = list.Text });
    }

    int FaceOf(string id) =>
        (Neighbours.PersonOf(id) is { } person ? neighbours.Hero(person) : players.Find(id) is { Hero: not "" } player ? Hero.Read(player.Hero) : null)?.h ?? 0;

    object MakeLists(Week season, DateTime now, int peers)
    {
        int highest = facts.stepRewards.Count - 1;         // the neighbours climbed long before this server knew a season
        var rows = Enumerable.Range(0, Neighbours.Count).Select(person =>
        {
            int level = neighbours.Level(person), power = facts.PowerAt(level);
            int wins = (int)(dice.Whole(10, Fights + 1, person, season.Number, 10) * season.Share(now));
            int more = (int)(power * 0.04 * dice.Share(person, season.Number, 11) * season.Share(now));
            return new Row(Neighbours.Id(person), neighbours.Name(person), level, (int)Math.Round(highest * level / 494.0), power + more, more, wins, 0,
                wins + (season.Number - 1) * dice.Whole(5, 45, person, 12));
        }).ToList();
        rows.AddRange(store.All($"""
            select p.id, p.name, p.level, s.step, s.power_last, s.power_last-s.power_first, s.wins, s.marks, (select sum(wins) from season t where t.id=s.id)
            from season s join player p on p.id=s.id where s.number={season.Number} and p.name<>'' and p.trust>={peers}
            """, row => new Row(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7), row.GetInt32(8))));
        object Best(Func<Row, int> value)
        {
            var best = rows.OrderByDescending(row => row.rk).ThenByDescending(value).Take(Rows).Select(row => row with { h = FaceOf(row.id) }).ToArray();
            return new { dt = best, dtl = best[^1] };
        }
        return new { bpl = Best(row => row.poh), wll = Best(row => row.tw), bpcl = Best(row => row.poch) };
    }
}
