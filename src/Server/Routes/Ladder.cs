/*
 * Runs a seasonal contest in which a player moves between steps by his wins against a group of 50
 * opponents. Nothing is evaluated when a season ends: StartSeason, called by Group and Reward,
 * creates the new season row on demand and turns the player's previous row into his new step and a
 * stored reward. Group gives places to real players first and the rest to simulated ones, Report
 * writes results into the season row, and Reward sends what was stored. Lists ranks real and
 * simulated players together and is cached in memory, while seasons and rewards live in the store.
 */
using System.Text.Json;

namespace Krelo.Server;

/// <summary>The Ladder: groups, fights, seasons and their rewards.</summary>
sealed class Ladder(Store store, ServerClock clock, Players players, TrustService trustService, SimulatedPlayers simulatedPlayers, SeededRandom seededRandom, GameData gameData)
{
    /// <summary>
    /// Fights is both the number of fights in a season and the size of a group, so changing it
    /// changes both. The wins and marks here are the thresholds of StepAfter.
    /// </summary>
    const int Fights = 50, Rows = 50, WinsToRise = 40, WinsToStay = 10, MaxPenaltyMarks = 3;
    static readonly TimeSpan RewardRepeats = TimeSpan.FromMinutes(10), CacheTime = TimeSpan.FromMinutes(1);

    /// <summary>
    /// BeatenRivals, Rivals and RealPlayers hold ids separated by spaces. Rivals stays as it was
    /// created, RealPlayers can change with AddLateMembers, and BeatenRivals gains one id with
    /// every counted win.
    /// </summary>
    sealed record Season(int Number, int Step, int PenaltyMarks, int Wins, int Fights, string BeatenRivals, string Rivals, string RealPlayers, int PowerFirst, int PowerLast);

    /// <summary>A row of the lists. The short names are those of the JSON format.</summary>
    sealed record Row(string id, string na, int lv, int rk, int poh, int poch, int wi, int wa, int tw, int h = 0);

    /// <summary>Cached lists, by the trust level of the player who requests them.</summary>
    readonly (DateTime At, int Season, string Text)[] lists = new (DateTime, int, string)[TrustService.Established + 1];

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/ladder/update_player_data", players.ForOwner(request => Hero.Read(request["dt"]), hero => hero.id, SaveHero), RouteOptions.Password);
        routes.Post("/ladder/get_group", players.ForOwner(Group));
        routes.Post("/ladder/update_win_lose", players.ForOwner(Read, fight => fight.Id, Report), RouteOptions.Password | RouteOptions.Signature, "dt");
        routes.Post("/ladder/get_leaderboard", Lists, RouteOptions.Password);
        routes.Post("/ladder/get_reward_ladder", players.ForOwner(Reward));
        routes.Get("/ladder/get_all_reward", _ =>
            GameResponse.Of(new { er = ResultCode.Success, dt = gameData.stepRewards.Select((points, step) => new { id = step, lp = points }) }));
        // Looks for a row of exactly the season before this one, so a player who last took part
        // two seasons ago gets Invalid.
        routes.Post("/ladder/check_on_last_ladder", request =>
            store.Scalar<long>($"select count(*) from season where id={request["id"]} and number={clock.SeasonOf(request.Now).Number - 1}") > 0
                ? ResultCode.Success : ResultCode.Invalid);
    }

    /// <summary>
    /// A new season has an empty list of beaten rivals; removing empty entries makes that no ids
    /// instead of one empty id.
    /// </summary>
    static string[] Split(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Returns the newest row up to that season, which may be an older one. Callers have to compare
    /// Number before they use it as the current season.
    /// </summary>
    Season? Find(string id, int atMost) => store.QueryFirst($"""
        select number, step, marks, wins, fights, beaten, rivals, people, power_first, power_last from season where id={id} and number<={atMost} order by number desc limit 1
        """, row => new Season(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetString(5), row.GetString(6), row.GetString(7), row.GetInt32(8), row.GetInt32(9)));

    /// <summary>The player's current season. The first request of a season creates it, and evaluates the one before.</summary>
    Season StartSeason(Player player, DateTime now)
    {
        int number = clock.SeasonOf(now).Number;
        var last = Find(player.Id, number);
        if (last?.Number == number) return last;
        // Seasons without a row are skipped, so absence costs nothing. For example, 9 wins with 2
        // marks lead one step down and clear the marks, 10 wins keep the step and take one mark
        // off, and 40 wins lead one step up.
        var (step, marks) = last == null ? (0, 0) : StepAfter(last);
        if (last is { Fights: > 0 })
        {
            // Points are those of the step he played on, while "cr" is the step he moves to. The
            // index is limited in case the table has fewer steps than the stored one.
            var reward = JsonSerializer.Serialize(new { id = last.Step, lp = gameData.stepRewards[Math.Min(last.Step, gameData.stepRewards.Count - 1)],
                lrr = last.Step, cr = step, lw = last.Wins, lsr = last.Number });
            // Stored before the new season row: if that insert fails, the next request comes
            // through here again, and "or ignore" keeps the reward that is already there. The
            // empty last value means it has not been sent yet.
            store.Execute($"insert or ignore into reward values ({player.Id}, {last.Number}, {reward}, {""})");
        }
        var people = PlayersOnStep(step, player, number, []);
        // Makes 50 ids from season and number, so rival 3 of season 12 is "r1203" and ids differ
        // from one season to the next.
        var rivals = string.Join(' ', Enumerable.Range(1, Fights).Select(rival => $"r{number}{rival:00}"));
        // First and last power start equal, so the gain in this season begins at zero.
        store.Execute($"insert into season values ({number}, {player.Id}, {step}, {marks}, 0, 0, {""}, {rivals}, {string.Join(' ', people)}, {player.Power}, {player.Power})");
        return Find(player.Id, number)!;
    }

    /// <summary>Real players on the same step, in this season or after the last one.</summary>
    /// <param name="known">Members of the group so far, who are excluded.</param>
    string[] PlayersOnStep(int step, Player player, int number, string[] known)
    {
        // The set starts with the accounts already in the group and the player's own. Add returns
        // false for an account that is in it, which drops further heroes of the same player.
        var people = known.Append(player.Id).Select(Players.AccountNumber).ToHashSet();  // one hero of each player
        // The inner query takes recently seen heroes of one trust level, and of an account just
        // its latest few. Steps from one below to one above are read because StepAfter moves by
        // one at most; the exact step is checked afterwards. Somebody who ended last season on
        // step 4 with 41 wins thus matches step 5. Rows of this season come first, so DistinctBy
        // prefers them to last season's.
        return [.. TrustService.AtLeast(TrustService.HighLevelNewcomer).Reverse().SelectMany(trust => store.Query($"""
            select s.id, s.number, s.step, s.marks, s.wins, s.fights
            from (select id, seen from player r where hero is not null and trust={trust}
                and r.seen || r.id>=coalesce((select o.seen || o.id from player o where o.account=r.account order by o.seen desc, o.id desc limit 1 offset {Players.RecentHeroesOfPlayer - 1}), '')
                order by seen desc limit {Players.RecentPlayers}) p cross join season s on s.id=p.id
            where s.number in ({number - 1}, {number}) and s.step between {step - 1} and {step + 1} order by s.number desc, p.seen desc
            """, row => (Id: row.GetString(0),
                Season: new Season(row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), BeatenRivals: "", Rivals: "",
                    RealPlayers: "", PowerFirst: 0, PowerLast: 0))))
            .DistinctBy(other => other.Id).Where(other => (other.Season.Number == number ? other.Season.Step : StepAfter(other.Season).Step) == step)
            .Select(other => other.Id).Where(id => people.Add(Players.AccountNumber(id))).Take(Fights)];
    }

    /// <summary>Adds players who reached the step later. They replace simulated opponents, or players with a lower trust level, unless those are
    /// beaten.</summary>
    Season AddLateMembers(Player player, Season season)
    {
        var known = Split(season.RealPlayers);
        var beaten = Split(season.BeatenRivals);
        var all = known.Concat(PlayersOnStep(season.Step, player, season.Number, known));
        // Beaten players sort first and so keep their places; among equal trust, known members
        // stay ahead of new ones because the sort is stable. Beaten simulated rivals keep places
        // too: with 12 beaten, 5 of them real, 43 places remain for real players.
        var people = string.Join(' ',
            all.OrderByDescending(id => beaten.Contains(id) ? long.MaxValue : store.Scalar<long>($"select trust from player where id={id}"))
                .Take(Fights - beaten.Except(known).Count()));
        if (people == season.RealPlayers) return season;
        store.Execute($"update season set people={people} where id={player.Id} and number={season.Number}");
        return season with { RealPlayers = people };
    }

    /// <summary>Simulated opponents for the places without a real player. A fight against one who was replaced still counts, since it may have begun
    /// before.</summary>
    /// <param name="others">Number of places taken by real players.</param>
    static IEnumerable<string> SimulatedRivalsOf(Season season, int others)
    {
        var all = Split(season.Rivals);
        var beaten = Split(season.BeatenRivals);
        // Drops unbeaten rivals from the end of the list, one for each place taken by a real
        // player. With 50 rivals and 8 real players, the last 8 unbeaten ones go; beaten ones
        // stay.
        var gone = all.Reverse().Except(beaten).Take(all.Length + others - Fights).ToHashSet();
        return all.Where(rival => !gone.Contains(rival));
    }

    (int Step, int PenaltyMarks) StepAfter(Season season) => season switch
    {
        { Fights: 0 } => (season.Step, season.PenaltyMarks),
        { Wins: >= WinsToRise } => (Math.Min(season.Step + 1, gameData.stepRewards.Count - 1), 0),
        { Wins: >= WinsToStay } => (season.Step, Math.Max(season.PenaltyMarks - 1, 0)),
        _ when season.PenaltyMarks + 1 < MaxPenaltyMarks => (season.Step, season.PenaltyMarks + 1),
        _ => (Math.Max(season.Step - 1, 0), 0),
    };

    // ---- the player's season

    GameResponse SaveHero(GameRequest request, Player player, Hero hero)
    {
        players.SaveHero(player, hero);
        // Changes a season that exists but doesn't create one. The first power is filled in once,
        // while it is zero, so that the gain is measured from the first known value.
        store.Execute($"update season set power_last={hero.po}, power_first=iif(power_first=0, {hero.po}, power_first) where id={hero.id} and number={clock.SeasonOf(request.Now).Number}");
        return ResultCode.Success;
    }

    GameResponse Group(GameRequest request, Player player)
    {
        var id = player.Id;
        // The player's own hero is needed to adjust those of the members, so there is no group
        // without it.
        if (Hero.Read(player.Hero) is not { } own) return ResultCode.Unknown;
        var season = AddLateMembers(player, StartSeason(player, request.Now));
        // Members who have no hero or are hidden stay in the stored list but aren't shown. Find
        // may return an older season, whose wins must not count here, hence the comparison.
        var members = Split(season.RealPlayers)
            .Select(other => (Player: players.Find(other), Season: Find(other, season.Number)))
            .Where(other => other.Player is { Hero: not "", Trust: > TrustService.Hidden })
            .Select(other =>
                new { dt = simulatedPlayers.MakeFair(players.HeroOf(other.Player!), own),
                    dtl = new { id = other.Player!.Id, wi = other.Season?.Number == season.Number ? other.Season.Wins : 0, rk = season.Step,
                        wa = other.Season?.PenaltyMarks ?? 0 } }).ToArray();
        // StartSeason has made sure of at least one row, so the sum is not null.
        int total = (int)store.Scalar<long>($"select sum(wins) from season where id={id}");
        // Beaten real players who are no longer shown still count as taken places in "lbid";
        // otherwise a simulated rival would come back for each of them.
        var group = new
        {
            ldtu = members,
            pdt = new { id, wi = season.Wins, rk = season.Step, wa = season.PenaltyMarks, tw = total, poch = season.PowerLast - season.PowerFirst,
                poh = season.PowerLast },
            ldid = Split(season.BeatenRivals),
            lbid = SimulatedRivalsOf(season, Split(season.RealPlayers).Intersect(Split(season.BeatenRivals)).Union(members.Select(other => other.dtl.id)).Count()),
        };
        // Late wins can raise the number of fights above 50, so the remainder is kept from going
        // below zero.
        return GameResponse.Of(new { er = ResultCode.Success, dt = CompressedText.Pack(GameResponse.Of(group).Text), tr = Math.Max(Fights - season.Fights, 0) });
    }

    /// <summary>Stores the result of a fight. Each opponent can be beaten once.</summary>
    GameResponse Report(GameRequest request, Player player, Fight fight)
    {
        var (id, rival) = fight;
        int number = clock.SeasonOf(request.Now).Number;
        // Uses Find rather than StartSeason, so a report doesn't begin a season. If the player's
        // newest row is an older one, he gets the current number back instead.
        if (Find(id, number) is not { } season) return ResultCode.Unknown;
        // the code alone would mean that the server is closed
        if (season.Number != number) return GameResponse.Of(new { er = ResultCode.Closed, ss = number });
        bool isWin = rival != "" && Split(season.Rivals).Concat(Split(season.RealPlayers)).Contains(rival);
        // A win that is reported again is answered with success but not counted, so the game can
        // resend it.
        if (isWin && Split(season.BeatenRivals).Contains(rival)) return ResultCode.Success;
        if (rival != "" && !isWin) return ResultCode.Invalid;
        // After 50 fights defeats are ignored, but wins still count up to 50: with 50 fights and
        // 45 wins, another win makes it 51 and 46.
        if (season.Fights >= Fights && !isWin || season.Wins >= Fights) return ResultCode.Success;
        store.Execute($"update season set fights=fights+1, wins=wins+{(isWin ? 1 : 0)}, beaten={(isWin ? $"{season.BeatenRivals} {rival}".Trim() : season.BeatenRivals)} where id={id} and number={number}");
        return ResultCode.Success;
    }

    /// <summary>Result of a fight. The rival is empty after a defeat.</summary>
    sealed record Fight(string Id, string Rival);

    static Fight? Read(GameRequest request)
    {
        try
        {
            using var report = JsonDocument.Parse(request["dt"]);
            // A missing or non-text field becomes empty, so a report without "did" is read as a
            // defeat.
            string Part(string name) =>
                report.RootElement.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
            return new(Part("id"), Part("did"));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { return null; }
    }

    /// <summary>The reward of the last season. It is repeated until the game reports it as paid in "ss"; without that field, for ten minutes.</summary>
    GameResponse Reward(GameRequest request, Player player)
    {
        var id = player.Id;
        if (player.Hero == "") return ResultCode.Unknown;
        // Called for its effect: it evaluates the season before and stores the reward that the
        // next query looks for.
        StartSeason(player, request.Now);
        var due = store.Query($"select season, answer, at from reward where id={id} order by season desc limit 1", row =>
            (Season: row.GetInt32(0), Text: row.GetString(1), At: row.GetString(2)));
        if (due is not [var reward]) return ResultCode.Invalid;
        // With "ss" at 12, a reward of season 12 is sent and one of season 11 is refused.
        if (request["ss"] != "" ? reward.Season < request.Int("ss") : ServerClock.Read(reward.At) is { } told && request.Now - told > RewardRepeats)
            return ResultCode.Invalid;
        // Written at the first sending and not renewed, so repeats don't extend the ten minutes.
        if (reward.At == "") store.Execute($"update reward set at={ServerClock.Write(request.Now)} where id={id} and season={reward.Season}");
        return GameResponse.Of(new { er = ResultCode.Success, dt = reward.Text });
    }

    // ---- lists

    GameResponse Lists(GameRequest request)
    {
        var season = clock.SeasonOf(request.Now);
        var peers = trustService.ViewerOf(request).Peers;
        // The reference makes the assignment below change the array itself and not a copy.
        ref var list = ref lists[peers];
        if (list.Season != season.Number || (request.Now - list.At).Duration() > CacheTime)
            list = (request.Now, season.Number, CompressedText.Pack(GameResponse.Of(MakeLists(season, request.Now, peers)).Text));
        return GameResponse.Of(new { er = ResultCode.Success, dt = list.Text });
    }

    /// <summary>
    /// Gives 0 when there is no readable hero. It may look up a player, so Best calls it after
    /// cutting the list to the shown rows.
    /// </summary>
    int HeroIndexOf(string id) =>
        (SimulatedPlayers.PersonOf(id) is { } person ? simulatedPlayers.Hero(person) : players.Find(id) is { Hero: not "" } player ? Hero.Read(player.Hero) : null)?.h ?? 0;

    object MakeLists(Week season, DateTime now, int peers)
    {
        int highest = gameData.stepRewards.Count - 1;         // simulated players are on all steps from the beginning
        var rows = Enumerable.Range(0, SimulatedPlayers.Count).Select(person =>
        {
            int level = simulatedPlayers.Level(person), power = gameData.PowerAt(level);
            // The draws depend on person and season, not on the time, so within a season just the
            // progress changes them. A draw of 30 wins at half of the season shows 15.
            int wins = (int)(seededRandom.Int(10, Fights + 1, person, season.Number, 10) * season.Progress(now));
            int more = (int)(power * 0.04 * seededRandom.Fraction(person, season.Number, 11) * season.Progress(now));
            // Steps are spread in proportion to level. Total wins add a fixed draw for each
            // earlier season: in season 4 a draw of 20 gives 60 plus the current wins.
            return new Row(SimulatedPlayers.Id(person), simulatedPlayers.Name(person), level, (int)Math.Round(highest * level / 494.0), power + more, more, wins, 0,
                wins + (season.Number - 1) * seededRandom.Int(5, 45, person, 12));
        }).ToList();
        rows.AddRange(store.Query($"""
            select p.id, p.name, p.level, s.step, s.power_last, s.power_last-s.power_first, s.wins, s.marks, (select sum(wins) from season t where t.id=s.id)
            from season s join player p on p.id=s.id where s.number={season.Number} and p.name<>'' and p.trust>={peers}
            """, row => new Row(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5), row.GetInt32(6), row.GetInt32(7), row.GetInt32(8))));
        object Best(Func<Row, int> value)
        {
            // Step comes before value, so a weaker player on a higher step is listed first. Taking
            // the last row needs at least one, which the simulated players provide.
            var best = rows.OrderByDescending(row => row.rk).ThenByDescending(value).Take(Rows).Select(row => row with { h = HeroIndexOf(row.id) }).ToArray();
            return new { dt = best, dtl = best[^1] };
        }
        return new { bpl = Best(row => row.poh), wll = Best(row => row.tw), bpcl = Best(row => row.poch) };
    }
}
