/*
 * Turns the logs of simulated players into text tables and judges the balance by them. Write is
 * the entry point: it prints the sections one after another and returns the verdict of PrintAims,
 * the only section that decides anything. The campaign table averages over players, the wallet
 * shows the first player alone, and the offers and the month come from the tables without these
 * players. Everything about a won stage is looked up in First by the Goal that GoalAt builds. The
 * aims look up wins through the last map of the last difficulty, so players must have been
 * simulated that far before Write is called.
 */
namespace Krelo.Balance;

/// <summary>Prints the progress of some simulated players, and whether the aims of the balance are met.</summary>
sealed class Report(ObjectDataManager data, Player[] players, TextWriter output)
{
    /// <summary>
    /// The order is a contract: a position here is also the index into Held, Earned and Spent of a
    /// WalletState, and the kind passed to LongestIdleHours.
    /// </summary>
    static readonly string[] currencies = ["gold", "soul", "skip", "stamina"];

    /// <summary>Prints everything. Returns whether all aims are met.</summary>
    public bool Write()
    {
        PrintCampaign();
        PrintWallet(players[0]);
        PrintOffers();
        PrintMonth();
        return PrintAims();
    }

    /// <summary>
    /// Places number the stages of a difficulty through all its maps, so place / Curve.Stages gives
    /// the map back. Without a stage, the goal is the map's boss, which stands for finishing the
    /// map.
    /// </summary>
    static Goal GoalAt(int difficulty, int map, int stage = StagePlan.BossStage) => new(difficulty, map * Curve.Stages + stage);
    static IEnumerable<Goal> Stages(int difficulty, int map) => Enumerable.Range(0, Curve.Stages).Select(stage => GoalAt(difficulty, map, stage));

    /// <summary>Averages by map: the hero at its end, the most common enemy there, and the rewards of its stages.</summary>
    void PrintCampaign()
    {
        output.WriteLine("              hours level  gear  damage  health   enemy its hit  kill   gold    exp defeats");
        for (int d = 0; d < Curve.Difficulties; d++)
            for (int map = 0; map < Curve.Maps; map++)
            {
                // Players who haven't beaten the map's boss are left out of its row. For the
                // others, each stage of the map must have an entry in First, because the averages
                // below read them all.
                var columns = players.Where(player => player.First.ContainsKey(GoalAt(d, map))).Select(player =>
                {
                    var end = player.First[GoalAt(d, map)];
                    var won = Stages(d, map).Select(stage => player.First[stage]).ToList();
                    var row = data.listDataGameDifficult[UtilityGame.GetTypeMapId(StagePlan.TypeOf(d))];
                    // The first enemy listed for the map stands for all its ordinary ones, at the
                    // level of the boss stage and adjusted by the row of the difficulty. Its hit
                    // is then its attack less the hero's defence.
                    var enemy = Combat.FightRules.Enemy(data.dataLevelConfigPVE[Lands.EnemiesIn(map)[0]].dataState[0].dataLevel[StagePlan.BossStage], row);
                    return new[]
                    {
                        end.At / 60, end.Level, end.Gear, end.Stats.Damage, end.Stats.Health, enemy.HpMax, enemy.Attack - end.Stats.Defence,
                        won.Average(win => win.Match.SecondsPerKill), won.Average(win => win.Gold), won.Average(win => win.Exp),
                        player.Defeats.Count(defeat => defeat.Goal.Difficulty == d && defeat.Goal.Place / Curve.Stages == map),
                    };
                }).ToList();
                // Average throws on an empty sequence, so a map that nobody finished gets no row.
                if (columns.Count == 0) continue;
                // 11 is the length of the array above. A new column needs a change here, in the
                // format string and in the heading.
                var mean = Enumerable.Range(0, 11).Select(i => (object)columns.Average(column => column[i]));
                output.WriteLine(string.Format("{0,-9} {1} {2,7:0.0} {3,5:0} {4,5:0} {5,7:0} {6,7:0} {7,7:0} {8,7:0} {9,5:0.0} {10,6:0} {11,6:0} {12,7:0}",
                    [StagePlan.NameOf(d), map + 1, .. mean]));
            }
    }

    void PrintWallet(Player player)
    {
        output.WriteLine("\nWallet: amount held, then earned and spent per hour since the line above\n hour"
            + string.Concat(currencies.Select(kind => $"{kind,26}")));
        // Rates are differences to the line printed before, so the first line compares with entry
        // 0. With 900 more gold earned between the lines for hours 3 and 6, the latter shows +300.
        var before = player.WalletByHour[0];
        // Hours beyond the end of the player's log are dropped instead of being indexed.
        foreach (int hour in new[] { 1, 3, 6, 10, 15, 25, 40, 60, 80, 100, 120 }.Where(hour => hour < player.WalletByHour.Count))
        {
            var now = player.WalletByHour[hour];
            double span = now.Hour - before.Hour;
            output.WriteLine($"{now.Hour,5:0}" + string.Concat(currencies.Select((_, i) =>
                $"{now.Held[i],10:0} {(now.Earned[i] - before.Earned[i]) / span,7:+0} {-(now.Spent[i] - before.Spent[i]) / span,7:0}")));
            before = now;
        }
        output.WriteLine($"Heroes bought with soul after {string.Join(", ", player.HeroPurchases.Values.Select(at => $"{at / 60:0}"))} hours; "
            + $"{player.Treats} costumes and other treats at 150 souls");
    }

    /// <summary>The least and the most valuable offers for souls, by level.</summary>
    void PrintOffers()
    {
        output.WriteLine("\nMinutes of play that offers save for each minute that their souls take to earn\nlevel" + $"{"least",36}{"most",36}");
        foreach (int level in Deals.Levels)
        {
            // Ascending order puts the most valuable offer last. The least valuable is the first
            // one without HasMore, so an offer with HasMore can appear only in the right column.
            var deals = Deals.At(data, level).OrderBy(deal => deal.WorthAtLevel(level)).ToList();
            output.WriteLine($"{level,5}"
                + string.Concat(new[] { deals.Find(deal => !deal.HasMore), deals[^1] }.Select(deal => $"{deal.Name,32}{deal.WorthAtLevel(level),4:0.0}")));
        }
    }

    static readonly int[] evenings = [1, 2, 3, 4, 5, 7, 10, 15, 20, 25, 30];

    /// <summary>Compares a month of players who never pay with a month of players who turn everything into strength.</summary>
    void PrintMonth()
    {
        output.WriteLine("\nLevel and strength in a month: players who never pay, and players who turn everything into strength, with their lead in evenings\nevening"
            + string.Concat(Enum.GetNames<SpendingHabit>().Select(name => $"{name,26}")));
        // Enum.GetValues sorts as Enum.GetNames does, which keeps the columns under their
        // headings. The lead is measured against sprees[0], so the habit with the lowest value
        // must be the one that never pays.
        var sprees = Enum.GetValues<SpendingHabit>().Select(spree => new AverageProgress(data, spree)).ToList();
        foreach (int evening in evenings)
            output.WriteLine($"{evening,7}" + string.Concat(sprees.Select(month =>
                $"{month.Level(evening),12:0}{month.Strength(evening),7:0.0}{month.EveningsAheadOf(sprees[0], evening),7:+0}")));
    }

    // ---- aims

    readonly record struct Aim(string Name, double Low, double High, Func<Player, double> Value);

    /// <summary>Hours until a map was finished; 0 for map -1.</summary>
    static double HoursUntil(Player player, int difficulty, int map) => map < 0 ? 0 : player.First[GoalAt(difficulty, map)].At / 60;

    /// <summary>Average minutes between two upgrades, during a span in hours.</summary>
    static double MinutesBetweenUpgrades(Player player, double from, double to) =>
        60 * (to - from) / Max(1, player.BoughtUpgrades.Count(buy => buy.At >= from * 60 && buy.At < to * 60));

    /// <summary>Number of the first ten wins that are followed by an upgrade before the next win. With <paramref name="alone"/>, only upgrades that the stage's
    /// bonus pays by itself count.</summary>
    static double WinsWithUpgrade(Player player, bool alone) => Enumerable.Range(0, 10).Count(stage =>
    {
        // The next stage's win closes the window, so ten stages need eleven wins. An upgrade at
        // the very moment of a win counts for that win, not for the one before. With alone, each
        // price is compared with the bonus by itself, not the sum of several purchases.
        var (win, next) = (player.First[GoalAt(0, map: 0, stage)], player.First[GoalAt(0, map: 0, stage + 1)]);
        return player.BoughtUpgrades.Exists(buy => buy.At >= win.At && buy.At < next.At && (!alone || buy.Price <= win.Bonus));
    });

    /// <summary>
    /// One number for each map of each difficulty. Averaging over the stages keeps a single odd
    /// stage from deciding the minimum or maximum that the aims take.
    /// </summary>
    static IEnumerable<double> Hits(Player player) => from d in Enumerable.Range(0, Curve.Difficulties) from map in Enumerable.Range(0, Curve.Maps)
                                                      select Stages(d, map).Average(stage => player.First[stage].Match.HitsTaken);

    /// <summary>
    /// One number for each difficulty, the mean over its map bosses.
    /// </summary>
    static IEnumerable<double> BossFights(Player player) => Enumerable.Range(0, Curve.Difficulties)
        .Select(d => Enumerable.Range(0, Curve.Maps).Average(map => player.First[GoalAt(d, map)].Match.Boss));

    /// <summary>Longest time in hours during which a currency was not earned, or not spent.</summary>
    static double LongestIdleHours(Player player, int kind)
    {
        double worst = 0;
        // Earning and spending are followed separately, each from hour 0, and the longer gap wins.
        // Regular income therefore can't hide a currency that is never spent.
        foreach (var book in new Func<WalletState, double[]>[] { books => books.Earned, books => books.Spent })
        {
            double last = 0;
            foreach (var (before, now) in player.WalletByHour.Zip(player.WalletByHour.Skip(1)))
            {
                if (book(now)[kind] > book(before)[kind]) last = now.Hour;
                // Measured at each entry, so a gap still open at the end counts too. With hourly
                // entries up to 12 and earnings only at hours 2 and 9, the earning gap is 6,
                // reached at hour 8.
                worst = Max(worst, now.Hour - last);
            }
        }
        return worst;
    }

    /// <summary>Largest number that can occur, in millions: the last boss on Hell at the highest enemy level, or the power of a fully upgraded hero.</summary>
    double LargestNumber()
    {
        double boss = data.dataLevelConfigPVE[46].dataState[0].dataLevel[^1].HpMax * data.listDataGameDifficult[^1].hp;
        // Levels count from 0, hence the 1 subtracted. A 1 in Worn adds 1 to the factor of its
        // stat, which doubles the stat if no skill adds a share.
        var shape = new SimulatedHero(data) { Level = Curve.HeroLevels - 1, Gear = [149, 149, 149, 149], Worn = [1, 1, 1, 0, 0, 0, 0, 0] }.Now;
        return Max(boss, Power.Of((float)shape.Damage, (float)shape.Defence, (float)shape.Health)) / 1e6;
    }

    IEnumerable<Aim> Aims
    {
        get
        {
            int hero = data.inAppPurchaseHero.purchaseHeroDatas[0].gem;
            yield return new("first stage, seconds", 60, 90, player => player.First[GoalAt(0, map: 0, stage: 0)].Match.Minutes * 60);
            yield return new("first stage, tries", 1, 1, player => player.First[GoalAt(0, map: 0, stage: 0)].Tries);
            // Reads the first defeat, so each player must have lost at least once. Places count
            // from 0: a defeat at place 7 is reported as stage 8.
            yield return new("stage of the first defeat", 8, 12, player => player.Defeats[0].Goal.Place + 1);
            for (int map = 0; map < Curve.Maps; map++)
            {
                // A for loop shares one variable among its lambdas. The copy ties each aim to its
                // own map even if the aims are collected before they are evaluated.
                int at = map;
                // The time between the ends of two maps. For the first map, HoursUntil gives 0 for
                // map -1, so the whole time counts.
                yield return new($"hours in map {at + 1}", 1.25, 3.75, player => HoursUntil(player, 0, at) - HoursUntil(player, 0, at - 1));
            }
            yield return new("hours to the end of Normal", 12, 18, player => HoursUntil(player, 0, Curve.Maps - 1));
            yield return new("hours to the end of Hell", 100, 200, player => HoursUntil(player, Curve.Difficulties - 1, Curve.Maps - 1));
            yield return new("hits an ordinary enemy takes, weakest map", 2, 5, player => Hits(player).Min());
            // Together with the aim above, this holds every map between the same bounds, not just
            // their average.
            yield return new("hits an ordinary enemy takes, toughest map", 2, 5, player => Hits(player).Max());
            yield return new("boss fight in seconds, fastest difficulty", 45, 90, player => BossFights(player).Min());
            yield return new("boss fight in seconds, slowest difficulty", 45, 90, player => BossFights(player).Max());
            yield return new("first ten wins that are followed by an upgrade", 10, 10, player => WinsWithUpgrade(player, alone: false));
            yield return new("first ten wins whose bonus alone pays an upgrade", 10, 10, player => WinsWithUpgrade(player, alone: true));
            yield return new("minutes between upgrades, hours 2 to 5", 9, 20, player => MinutesBetweenUpgrades(player, 2, 5));
            yield return new("minutes between upgrades, hours 5 to 15", 10, 20, player => MinutesBetweenUpgrades(player, 5, 15));
            yield return new("minutes between upgrades, hours 15 to 100", 10, 20, player => MinutesBetweenUpgrades(player, 15, 100));
            yield return new($"souls earned by the end of map 2, a hero costs {hero}", hero, 999, player => player.First[GoalAt(0, map: 1)].Soul);
            yield return new("defeats an hour", 0, 5, player => 60 * player.Defeats.Count / player.Minutes);
            yield return new("evenings cut short by stamina", 0, 10, player => player.SessionsWithoutStamina);
            yield return new("largest number of the game, in millions", 0, 2147, _ => LargestNumber());
            // Here no copy is needed, because foreach gives each lambda fresh variables.
            foreach (var (i, kind) in currencies.Index())
                yield return new($"longest hours without earning or spending {kind}", 0, 12, player => LongestIdleHours(player, i));
        }
    }

    /// <summary>Prints the aims. An aim is met if it is met for more than half of the players.</summary>
    bool PrintAims()
    {
        output.WriteLine("\nAims");
        bool all = true;
        foreach (var (name, low, high, value) in Aims)
        {
            var got = players.Select(value).ToList();
            // Bounds are inclusive with a small tolerance: 1.246 still meets a lower bound of
            // 1.25. More than half must pass, so five players need three, and two of four are not
            // enough.
            bool holds = 2 * got.Count(number => number >= low - 0.005 && number <= high + 0.005) > got.Count;
            // Keeps going after a miss, so that the whole list is printed. Program turns a false
            // result into exit code 2.
            all &= holds;
            output.WriteLine($"{(holds ? "holds" : "MISSED"),-6} {name,-62} {low,5} to {high,-5} {string.Join("  ", got.Select(number => $"{number:0.0}"))}");
        }
        return all;
    }
}
