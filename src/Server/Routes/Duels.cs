namespace Krelo.Server;

/// <summary>Duels: the week's list, opponents, and what a finished week was worth.</summary>
sealed class Duels(Store store, ServerClock clock, Players players, Doorman doorman, Neighbours neighbours, Friends friends, Office office, Facts facts, Random luck)
{
    const int Start = Rating.Start, NotPlaced = 99999, Shown = 7, Near = 25, Remembered = 5, Few = 3, Likely = 20, RecentNames = 20, MostRating = 99_999;
    /// <summary>So many duels may have ended while this server couldn't be reached.</summary>
    const int MostUnheard = 10;
    static readonly TimeSpan Present = TimeSpan.FromDays(30), Late = TimeSpan.FromHours(1);

    readonly Queue<int> named = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/pvp/leaderboard", Leaderboard);
        routes.Post("/pvp/valid_join_pvp", players.Only(Join));
        routes.Post("/pvp/check_require_change_name", players.Only((ask, player) => players.Name(player.Id, ask["na"]) ? Code.Good : Code.OtherName));
        routes.Post("/pvp/check_name", ask => Players.IsAllowed(ask["na"]) && players.IsFree(ask["na"].Trim()) ? Code.Good : Code.OtherName);
        routes.Post("/pvp/matching", players.Only(Match));
        routes.Get("/pvp/get_name_random", _ => NameAnybody());
        routes.Post("/pvp/battle_end", players.Only(Report), Demand.Password);
        routes.Post("/pvp/last_rank", LastRank);
        routes.Post("/pvp/check_giftcode", GiftPass);
    }

    // ---- the list

    Answer Leaderboard(Question ask)
    {
        var (week, peers) = (clock.WeekOf(ask.Now), doorman.Guest(ask).Peers);
        var others = neighbours.List(week, ask.Now);
        var rows = Doorman.From(peers).SelectMany(trust => store.All($"""
            select p.id, p.duels, w.points, p.level, p.name, p.won, p.hero from week w join player p on p.id=w.id
            where w.number={week.Number} and w.trust={trust} and w.duels>0 and p.hero is not null order by w.points desc limit {Shown}
            """, row => (id: row.GetString(0), bc: row.GetInt32(1), el: row.GetInt32(2), lv: row.GetInt32(3), na: row.GetString(4),
                wr: row.GetInt32(1) < 1 ? 0.5f : (float)row.GetInt32(5) / row.GetInt32(1), hero: row.GetString(6)))).ToList();
        rows.AddRange(others.Take(Shown).Select(other =>
            (Neighbours.Id(other.Person), other.Duels, other.Points, neighbours.Level(other.Person), neighbours.Name(other.Person),
            other.WinRate, neighbours.PackedHero(other.Person))));
        var best = rows.OrderByDescending(row => row.el).Take(Shown).Select((row, place) => new { row.id, row.bc, row.el, row.lv, row.na, rk = place, row.wr,
            h = Hero.Read(row.hero)?.h ?? 0 }).ToArray();
        var top = rows.OrderByDescending(row => row.el).Take(3).Select(row => row.hero).ToArray();
        int? points = (int?)store.One<long?>($"select points from week where number={week.Number} and id={ask["id"]} and duels>0");
        return Answer.Of(new
        {
            er = Code.Good,
            l7 = new { l0 = best[0], l1 = best[1], l2 = best[2], l3 = best[3], l4 = best[4], l5 = best[5], l6 = best[6] },
            rk = points is { } won ? PlaceOf(week.Number, won, others, peers) : -1,             // whoever has fought nobody this week has no place
            t3 = new { t0 = top[0], t1 = top[1], t2 = top[2] },
        });
    }

    /// <param name="peers">How far those are trusted who can be above him.</param>
    int PlaceOf(int week, int points, Standing[] others, int peers) => Neighbours.Above(others, points) + Doorman.From(peers)
        .Sum(trust => (int)store.One<long>($"select count(*) from week where number={week} and trust={trust} and duels>0 and points>{points}"));

    // ---- the way in

    Answer Join(Question ask, Player player) =>
        office.IsTooOld(ask["vs"], ask.Whole("pf")) ? Code.OldVersion : players.Name(player.Id, ask["na"]) ? Code.Good : Code.OtherName;

    // ---- opponents

    /// <summary>Real people come first, and come again: whoever he met longest ago. "no" is whom he doesn't want now, and "dt" he
    /// himself as he is today.</summary>
    Answer Match(Question ask, Player player)
    {
        var (id, unwanted) = (player.Id, ask["no"]);
        var today = Hero.Read(ask["dt"]);
        if (today != null && ask.IsInvited) players.Keep(player, today);       // strangers may ask, but nobody meets them
        var own = today ?? Hero.Read(player.Hero);
        if (own != null) player = player with { Level = own.l };
        if (RivalOf(player, unwanted, ask.Now, doorman.Guest(ask).Peers) is { } rival)
        {
            Remember(player, rival.Id);
            var hero = players.HeroOf(rival);
            return Show(own == null ? hero : neighbours.Fit(hero, own), rival.Lifetime, rival.Duels, rival.WinRate);
        }
        var other = friends.After(id, clock.WeekOf(ask.Now).Number, NeighbourOf(player, unwanted, ask.Now));
        Remember(player, Neighbours.Id(other.Person));
        friends.Meet(id, other.Person, ask.Now);
        var neighbour = neighbours.Hero(other.Person);
        return Show(own == null ? neighbour : neighbours.Equal(neighbour, other.Person, own), neighbours.LifetimeOf(other), other.Duels, other.WinRate);

        // whoever has shown no hero of his own makes up one for the name
        Answer Show(Hero hero, int rating, int duels, float winRate) => own == null ? Answer.Of(new { er = Code.NoRival, na = hero.n })
            : Answer.Of(new { er = Code.Good, na = hero.n, dt = Packed.Pack(hero.Write()), el = rating, bc = duels, lv = hero.l, wr = winRate });
    }

    void Remember(Player player, string rival) => store.Do($"""
        update player set met={string.Join(' ', player.LastMet.Where(other => other != rival).Append(rival).TakeLast(Remembered))} where id={player.Id}
        """);

    /// <summary>Somebody real of those who were here last, and near if there are many. Null where nobody else plays.</summary>
    /// <param name="peers">How far those are trusted whom he meets first.</param>
    Player? RivalOf(Player player, string unwanted, DateTime now, int peers)
    {
        var met = player.LastMet.ToList();
        var all = Doorman.From(Doorman.Strange).SelectMany(trust => store.All($"""
            select id, name, level, lifetime from player p where hero is not null and trust={trust} and seen>{ServerClock.Write(now - Present)}
                and p.seen || p.id>=coalesce((select o.seen || o.id from player o where o.account=p.account order by o.seen desc, o.id desc limit 1 offset {Players.Together - 1}), '')
            order by seen desc limit {Players.Latest}
            """, row => (Id: row.GetString(0), Name: row.GetString(1), Level: row.GetInt32(2), Lifetime: row.GetInt32(3), Trust: Math.Min(trust, peers), IsKnown: trust == Doorman.Known))).ToList();
        foreach (var (trust, near, enough) in (ReadOnlySpan<(int, int, int)>)[(peers, Near, Remembered + 1), (peers, int.MaxValue, Few), (Doorman.Strange, int.MaxValue, 1)])
        {
            var others = all.Where(other => other.Trust >= trust && other.Name != "" && other.Name != unwanted && Math.Abs(other.Level - player.Level) <= near)
                .OrderByDescending(other => other.Trust).ThenBy(other => Math.Abs(other.Lifetime - player.Lifetime))
                .DistinctBy(other => Players.PersonOf(other.Id)).Where(other => Players.PersonOf(other.Id) != Players.PersonOf(player.Id)).ToList();
            // whoever is new himself meets some who are known, however many come with him
            others = [.. others.Where(other => other.IsKnown).Take(Few).Union(others).Take(Remembered + 1)];
            if (others.Count >= enough) return players.Find(others.MinBy(other => met.IndexOf(other.Id)).Id);
        }
        return null;
    }

    /// <summary>One of those who have won about as much as he in their lives. None of those whom he met last, nor anybody called like them: he would seem to
    /// have another past.</summary>
    Standing NeighbourOf(Player player, string unwanted, DateTime now)
    {
        var met = player.LastMet.Select(Neighbours.PersonOf).OfType<int>().Select(neighbours.Name).Append(unwanted).ToHashSet();
        Standing[] near = [.. neighbours.List(clock.WeekOf(now), now).OrderBy(other => Math.Abs(neighbours.LifetimeOf(other) - player.Lifetime))
            .DistinctBy(other => neighbours.Name(other.Person)).Where(other => !met.Contains(neighbours.Name(other.Person))).Take(Likely)];
        return near[luck.Next(near.Length)];
    }

    /// <summary>Somebody who wasn't named a moment ago.</summary>
    Answer NameAnybody()
    {
        int person;
        do person = luck.Next(Neighbours.Count);
        while (named.Contains(person));
        named.Enqueue(person);
        if (named.Count > RecentNames) named.Dequeue();
        return Answer.Of(new { er = Code.Good, na = neighbours.Name(person) });
    }

    // ---- reports

    /// <summary>A report is believed as far as it can be true. The same one may come twice. Duels are counted anew every week; the
    /// rating for life goes on.</summary>
    Answer Report(Question ask, Player before)
    {
        var id = before.Id;
        if (Hero.Read(ask["dt"]) is not { } hero) return Code.Bad;
        if (!players.Name(id, ask["na"])) return Code.OtherName;
        int duels = Math.Max(ask.Whole("bc"), 0);
        players.Keep(before with { Name = ask["na"].Trim() }, hero);
        store.Do($"""
            update player set duels={duels}, won={Math.Clamp(ask.Whole("bw"), 0, duels)}, quits={Math.Clamp(ask.Whole("bs"), 0, duels)}, lifetime={Math.Clamp(ask.Whole("lel"), 0, MostRating)}
            where id={id}
            """);
        if (RivalOf(before, ask["rv"]) is >= 0 and var rival)
        {
            friends.Meet(id, rival, ask.Now);
            if (duels != before.Duels) friends.Remember(id, rival, clock.WeekOf(ask.Now).Number, hasWon: ask.Whole("bw") <= before.Won);
        }
        // a duel over midnight still counts for the week that he hasn't seen the end of; whoever begins a new game has no old week
        var week = clock.WeekOf(ask.Now);
        bool isOfLastWeek = ask.Now - week.Start < Late
            && duels >= before.Duels
            && store.One<long>($"select count(*) from week where number={week.Number - 1} and id={id} and place is null") > 0;
        int number = isOfLastWeek ? week.Number - 1 : week.Number;
        int known = store.One<long>($"select count(*) from week where number={number} and id={id}") > 0 ? before.Duels : 0;
        int more = duels == known ? 0 : Math.Clamp(duels - known, 1, MostUnheard);
        store.Do($"insert into week (number, id, points, duels) values ({number}, {id}, {Start}, {more}) on conflict do update set duels=duels+{more}");
        store.Do($"update week set points=min({Math.Max(ask.Whole("wel"), 0)}, {Start}+duels*{facts.eloWin}) where number={number} and id={id}");
        // of all his heroes only the best one takes a place from others
        var person = Players.PersonOf(id);
        var best = store.One<string>($"""
            select id from week where number={number} and id in (select id from player where account in ({person}, {"b" + person})) order by points desc limit 1
            """);
        store.Do($"""
            update week set trust=iif(id={best}, {doorman.TrustIn(id, hero.l)}, {Doorman.OfCrowd})
            where number={number} and id in (select id from player where account in ({person}, {"b" + person}))
            """);
        return Code.Good;
    }

    /// <summary>A report names its rival. Should two neighbours be called so, it is the one whom he met last; -1 for nobody.</summary>
    int RivalOf(Player player, string name) =>
        player.LastMet.Reverse().Select(Neighbours.PersonOf).FirstOrDefault(met => met is { } person && neighbours.Name(person) == name) ?? neighbours.Find(name);

    /// <summary>The place in the last finished week. That answer closes the week for him. It is the same until his game says that it was paid; older games
    /// don't say it, and hear it until the next week ends.</summary>
    Answer LastRank(Question ask)
    {
        var id = ask["id"];
        if (!players.IsOwner(ask, id)) return Code.WrongPassword;
        int now = clock.WeekOf(ask.Now).Number;
        var last = store.All($"select number, points, place, told from week where id={id} and number<{now} and duels>0 order by number desc limit 1",
            row =>
                (Number: row.GetInt32(0), Points: row.GetInt32(1), Place: row.IsDBNull(2) ? -1 : row.GetInt32(2),
                    Told: row.IsDBNull(3) ? now : row.GetInt32(3)));
        if (last is not [var week] || (ask["ss"] != "" ? week.Number < ask.Whole("ss") : week.Told != now)) return Answer.Of(new { er = Code.Good, rk = NotPlaced });
        int place = week.Place;
        if (place < 0)
        {
            place = PlaceOf(week.Number, week.Points, neighbours.Last(clock.Week(week.Number)), doorman.Guest(ask).Peers);
            store.Do($"update week set place={place}, told={now} where number={week.Number} and id={id}");
            store.Do($"update week set place={NotPlaced}, told=0 where id={id} and place is null and number<{week.Number}");
            store.Do($"update player set duels=0, won=0, quits=0 where id={id}");             // with this answer his game begins to count anew
        }
        return Answer.Of(new { er = Code.Good, rk = place });
    }

    Answer GiftPass(Question ask)
    {
        if (!players.IsOwner(ask, ask["id"])) return Code.WrongPassword;
        return store.Do($"update player set gift_pass=gift_pass-1 where id={ask["id"]} and gift_pass>0") > 0 ? Code.Good : Code.Used;
    }
}
