namespace Krelo.Server;

/// <summary>Duels: weekly ranking, matchmaking and reports.</summary>
sealed class Duels(Store store, ServerClock clock, Players players, TrustService trustService,
    SimulatedPlayers simulatedPlayers, Friends friends, AdminConsole console, GameData gameData, Random random)
{
    const int Start = Rating.Start, MaxRating = 99_999, NotPlaced = 99999, LeaderboardRows = 7, RecentNames = 20;
    /// <summary>Matchmaking: greatest difference in level if there are enough opponents; least number of real ones to choose from; and number of simulated ones
    /// among which chance decides.</summary>
    const int MaxLevelGap = 25, RememberedRivals = 5, MinCandidates = 3, MaxCandidates = 20;
    /// <summary>Most duels that one report may add, since earlier ones may not have reached the server.</summary>
    const int MaxMissedReports = 10;
    static readonly TimeSpan RecentlySeen = TimeSpan.FromDays(30), GracePeriod = TimeSpan.FromHours(1);

    readonly Queue<int> recentNames = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/pvp/leaderboard", Leaderboard);
        routes.Post("/pvp/valid_join_pvp", players.ForOwner(Join));
        routes.Post("/pvp/check_require_change_name",
            players.ForOwner((request, player) => players.TryRename(player.Id, request["na"]) ? ResultCode.Success : ResultCode.OtherName));
        routes.Post("/pvp/check_name", request => Players.IsAllowed(request["na"]) && players.IsFree(request["na"].Trim())
            ? ResultCode.Success : ResultCode.OtherName);
        routes.Post("/pvp/matching", players.ForOwner(Match));
        routes.Get("/pvp/get_name_random", _ => RandomName());
        routes.Post("/pvp/battle_end", players.ForOwner(Report), RouteOptions.Password);
        routes.Post("/pvp/last_rank", LastRank);
        routes.Post("/pvp/check_giftcode", UseGiftPass);
    }

    // ---- weekly ranking

    GameResponse Leaderboard(GameRequest request)
    {
        var week = clock.WeekOf(request.Now);
        var peers = trustService.ViewerOf(request).Peers;
        var others = simulatedPlayers.Ranking(week, request.Now);
        var rows = TrustService.AtLeast(peers).SelectMany(trust => store.Query($"""
            select p.id, p.duels, w.points, p.level, p.name, p.won, p.hero from week w join player p on p.id=w.id
            where w.number={week.Number} and w.trust={trust} and w.duels>0 and p.hero is not null order by w.points desc limit {LeaderboardRows}
            """, row => (id: row.GetString(0), bc: row.GetInt32(1), el: row.GetInt32(2), lv: row.GetInt32(3), na: row.GetString(4),
                wr: row.GetInt32(1) < 1 ? 0.5f : (float)row.GetInt32(5) / row.GetInt32(1), hero: row.GetString(6)))).ToList();
        rows.AddRange(others.Take(LeaderboardRows).Select(other =>
            (SimulatedPlayers.Id(other.Person), other.Duels, other.Points, simulatedPlayers.Level(other.Person), simulatedPlayers.Name(other.Person),
            other.WinRate, simulatedPlayers.PackedHero(other.Person))));
        var best = rows.OrderByDescending(row => row.el).Take(LeaderboardRows)
            .Select((row, place) => new { row.id, row.bc, row.el, row.lv, row.na, rk = place, row.wr, h = Hero.Read(row.hero)?.h ?? 0 }).ToArray();
        var top = rows.OrderByDescending(row => row.el).Take(3).Select(row => row.hero).ToArray();
        int? points = (int?)store.Scalar<long?>($"select points from week where number={week.Number} and id={request["id"]} and duels>0");
        return GameResponse.Of(new
        {
            er = ResultCode.Success,
            l7 = new { l0 = best[0], l1 = best[1], l2 = best[2], l3 = best[3], l4 = best[4], l5 = best[5], l6 = best[6] },
            rk = points is { } won ? PlaceOf(week.Number, won, others, peers) : -1,  // no rank before the first duel of the week
            t3 = new { t0 = top[0], t1 = top[1], t2 = top[2] },
        });
    }

    /// <summary>Rank in a week, from 0.</summary>
    /// <param name="peers">Least trust level of players who can rank above.</param>
    int PlaceOf(int week, int points, Standing[] others, int peers) => SimulatedPlayers.CountAbove(others, points) + TrustService.AtLeast(peers)
        .Sum(trust => (int)store.Scalar<long>($"select count(*) from week where number={week} and trust={trust} and duels>0 and points>{points}"));

    // ---- joining

    GameResponse Join(GameRequest request, Player player) =>
        console.IsTooOld(request["vs"], request.Int("pf")) ? ResultCode.OldVersion
            : players.TryRename(player.Id, request["na"]) ? ResultCode.Success : ResultCode.OtherName;

    // ---- matchmaking

    /// <summary>Finds an opponent. Real players come first, those met longest ago before others. The field "no" excludes a name, and "dt" is the player's
    /// current hero.</summary>
    GameResponse Match(GameRequest request, Player player)
    {
        var id = player.Id;
        var unwanted = request["no"];
        var currentHero = Hero.Read(request["dt"]);
        if (currentHero != null && request.HasPassword) players.SaveHero(player, currentHero);  // without the password nothing is stored
        var own = currentHero ?? Hero.Read(player.Hero);
        if (own != null) player = player with { Level = own.l };
        if (FindRealRival(player, unwanted, request.Now, trustService.ViewerOf(request).Peers) is { } rival)
        {
            RememberRival(player, rival.Id);
            var hero = players.HeroOf(rival);
            return Show(own == null ? hero : simulatedPlayers.MakeFair(hero, own), rival.Lifetime, rival.Duels, rival.WinRate);
        }
        var other = friends.StandingAfterDuels(id, clock.WeekOf(request.Now).Number, FindSimulatedRival(player, unwanted, request.Now));
        RememberRival(player, SimulatedPlayers.Id(other.Person));
        friends.Add(id, other.Person, request.Now);
        var simulatedRival = simulatedPlayers.Hero(other.Person);
        return Show(own == null ? simulatedRival : simulatedPlayers.MatchStrength(simulatedRival, other.Person, own), simulatedPlayers.LifetimeOf(other), other.Duels, other.WinRate);

        // Without a hero of the player, only a name is returned, and the game creates the opponent.
        GameResponse Show(Hero hero, int rating, int duels, float winRate) => own == null ? GameResponse.Of(new { er = ResultCode.NoRival, na = hero.n })
            : GameResponse.Of(new { er = ResultCode.Success, na = hero.n, dt = CompressedText.Pack(hero.Write()), el = rating, bc = duels, lv = hero.l, wr = winRate });
    }

    void RememberRival(Player player, string rival) => store.Execute($"""
        update player set met={string.Join(' ', player.RecentRivals.Where(other => other != rival).Append(rival).TakeLast(RememberedRivals))} where id={player.Id}
        """);

    /// <summary>Finds a real opponent among the recent players, of a similar level if there are enough. Null if there is none.</summary>
    /// <param name="peers">Least trust level of preferred opponents.</param>
    Player? FindRealRival(Player player, string unwanted, DateTime now, int peers)
    {
        var met = player.RecentRivals.ToList();
        var all = TrustService.AtLeast(TrustService.HighLevelNewcomer).SelectMany(trust => store.Query($"""
            select id, name, level, lifetime from player p where hero is not null and trust={trust} and seen>{ServerClock.Write(now - RecentlySeen)}
                and p.seen || p.id>=coalesce((select o.seen || o.id from player o where o.account=p.account order by o.seen desc, o.id desc limit 1 offset {Players.RecentHeroesOfPlayer - 1}), '')
            order by seen desc limit {Players.RecentPlayers}
            """, row => (Id: row.GetString(0), Name: row.GetString(1), Level: row.GetInt32(2), Lifetime: row.GetInt32(3), Trust: Math.Min(trust, peers), IsKnown: trust == TrustService.Established))).ToList();
        foreach (var (trust, near, enough) in (ReadOnlySpan<(int, int, int)>)[(peers, MaxLevelGap, RememberedRivals + 1),
            (peers, int.MaxValue, MinCandidates), (TrustService.HighLevelNewcomer, int.MaxValue, 1)])
        {
            var others = all.Where(other => other.Trust >= trust && other.Name != "" && other.Name != unwanted && Math.Abs(other.Level - player.Level) <= near)
                .OrderByDescending(other => other.Trust).ThenBy(other => Math.Abs(other.Lifetime - player.Lifetime))
                .DistinctBy(other => Players.AccountNumber(other.Id))
                .Where(other => Players.AccountNumber(other.Id) != Players.AccountNumber(player.Id)).ToList();
            // Newcomers always meet some established players, however many other newcomers there are.
            others = [.. others.Where(other => other.IsKnown).Take(MinCandidates).Union(others).Take(RememberedRivals + 1)];
            if (others.Count >= enough) return players.Find(others.MinBy(other => met.IndexOf(other.Id)).Id);
        }
        return null;
    }

    /// <summary>A simulated opponent with a similar lifetime rating. Excludes recent opponents and others with their names, who would have different
    /// records.</summary>
    Standing FindSimulatedRival(Player player, string unwanted, DateTime now)
    {
        var met = player.RecentRivals.Select(SimulatedPlayers.PersonOf).OfType<int>().Select(simulatedPlayers.Name).Append(unwanted).ToHashSet();
        Standing[] near = [.. simulatedPlayers.Ranking(clock.WeekOf(now), now).OrderBy(other => Math.Abs(simulatedPlayers.LifetimeOf(other) - player.Lifetime))
            .DistinctBy(other => simulatedPlayers.Name(other.Person)).Where(other => !met.Contains(simulatedPlayers.Name(other.Person))).Take(MaxCandidates)];
        return near[random.Next(near.Length)];
    }

    /// <summary>A name that was not returned recently.</summary>
    GameResponse RandomName()
    {
        int person;
        do person = random.Next(SimulatedPlayers.Count);
        while (recentNames.Contains(person));
        recentNames.Enqueue(person);
        if (recentNames.Count > RecentNames) recentNames.Dequeue();
        return GameResponse.Of(new { er = ResultCode.Success, na = simulatedPlayers.Name(person) });
    }

    // ---- reports

    /// <summary>Stores the result of a duel, limited to what is possible. Reports may be repeated. Duels are counted per week, the lifetime rating is
    /// kept.</summary>
    GameResponse Report(GameRequest request, Player before)
    {
        var id = before.Id;
        if (Hero.Read(request["dt"]) is not { } hero) return ResultCode.Invalid;
        if (!players.TryRename(id, request["na"])) return ResultCode.OtherName;
        int duels = Math.Max(request.Int("bc"), 0);
        players.SaveHero(before with { Name = request["na"].Trim() }, hero);
        store.Execute($"""
            update player set duels={duels}, won={Math.Clamp(request.Int("bw"), 0, duels)}, quits={Math.Clamp(request.Int("bs"), 0, duels)}, lifetime={Math.Clamp(request.Int("lel"), 0, MaxRating)}
            where id={id}
            """);
        if (SimulatedRivalOf(before, request["rv"]) is >= 0 and var rival)
        {
            friends.Add(id, rival, request.Now);
            if (duels != before.Duels) friends.CountDuel(id, rival, clock.WeekOf(request.Now).Number, hasWon: request.Int("bw") <= before.Won);
        }
        // A duel that began before midnight counts for the old week, unless its rank was already requested.
        var week = clock.WeekOf(request.Now);
        bool isOfLastWeek = request.Now - week.Start < GracePeriod
            && duels >= before.Duels
            && store.Scalar<long>($"select count(*) from week where number={week.Number - 1} and id={id} and place is null") > 0;
        int number = isOfLastWeek ? week.Number - 1 : week.Number;
        int known = store.Scalar<long>($"select count(*) from week where number={number} and id={id}") > 0 ? before.Duels : 0;
        int more = duels == known ? 0 : Math.Clamp(duels - known, 1, MaxMissedReports);
        store.Execute($"insert into week (number, id, points, duels) values ({number}, {id}, {Start}, {more}) on conflict do update set duels=duels+{more}");
        store.Execute($"update week set points=min({Math.Max(request.Int("wel"), 0)}, {Start}+duels*{gameData.eloWin}) where number={number} and id={id}");
        // Only the best hero of a player is ranked for others.
        var person = Players.AccountNumber(id);
        var best = store.Scalar<string>($"""
            select id from week where number={number} and id in (select id from player where account in ({person}, {Players.AccountInPaidEdition(person)}))
            order by points desc limit 1
            """);
        store.Execute($"""
            update week set trust=iif(id={best}, {trustService.LevelOf(id, hero.l)}, {TrustService.Hidden})
            where number={number} and id in (select id from player where account in ({person}, {Players.AccountInPaidEdition(person)}))
            """);
        return ResultCode.Success;
    }

    /// <summary>Index of the simulated opponent with this name, preferably one met recently; -1 if there is none.</summary>
    int SimulatedRivalOf(Player player, string name) =>
        player.RecentRivals.Reverse().Select(SimulatedPlayers.PersonOf)
            .FirstOrDefault(met => met is { } person && simulatedPlayers.Name(person) == name) ?? simulatedPlayers.Find(name);

    /// <summary>Rank in the last finished week, from 0. It is final once requested, and is repeated until the game reports the prize as paid in "ss". Without
    /// that field, it is repeated until the next week ends.</summary>
    GameResponse LastRank(GameRequest request)
    {
        var id = request["id"];
        if (!players.IsOwner(request, id)) return ResultCode.WrongPassword;
        int now = clock.WeekOf(request.Now).Number;
        var last = store.Query($"select number, points, place, told from week where id={id} and number<{now} and duels>0 order by number desc limit 1",
            row =>
                (Number: row.GetInt32(0), Points: row.GetInt32(1), Place: row.IsDBNull(2) ? -1 : row.GetInt32(2),
                    Told: row.IsDBNull(3) ? now : row.GetInt32(3)));
        if (last is not [var week] || (request["ss"] != "" ? week.Number < request.Int("ss") : week.Told != now))
            return GameResponse.Of(new { er = ResultCode.Success, rk = NotPlaced });
        int place = week.Place;
        if (place < 0)
        {
            place = PlaceOf(week.Number, week.Points, simulatedPlayers.FinalRanking(clock.Week(week.Number)), trustService.ViewerOf(request).Peers);
            store.Execute($"update week set place={place}, told={now} where number={week.Number} and id={id}");
            store.Execute($"update week set place={NotPlaced}, told=0 where id={id} and place is null and number<{week.Number}");
            store.Execute($"update player set duels=0, won=0, quits=0 where id={id}");  // the game resets its counters too
        }
        return GameResponse.Of(new { er = ResultCode.Success, rk = place });
    }

    GameResponse UseGiftPass(GameRequest request)
    {
        if (!players.IsOwner(request, request["id"])) return ResultCode.WrongPassword;
        return store.Execute($"update player set gift_pass=gift_pass-1 where id={request["id"]} and gift_pass>0") > 0
            ? ResultCode.Success : ResultCode.AlreadyUsed;
    }
}
