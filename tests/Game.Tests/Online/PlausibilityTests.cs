/*
 * Checks how far the server believes what players report, and whom it shows to whom. The first
 * tests call Hero.LimitProgress and GameData directly; most others start a GameServer and talk to
 * it over HTTP through the helpers at the end, which all lead to Ask. The server's clock reads the
 * local variable now, so a test moves time by changing it between requests. Players are plain
 * numbers: Id turns them into account ids, and Ask derives their key and address from them. Ids
 * starting with "n" belong to simulated rivals and are filtered out where only real players count.
 */
using System.Net;
using System.Text;
using System.Text.Json;
using Krelo.Boot;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;
using Hero = Krelo.Server.Hero;

namespace Krelo.Tests.Online;

/// <summary>Limits for reported values, and for the influence of new accounts.</summary>
public sealed class PlausibilityTests
{
    /// <summary>
    /// Shared by the tests as the source of experience, round and skill limits, so expectations
    /// follow the game data.
    /// </summary>
    static readonly GameData facts = GameData.Load(GameData.Find());
    /// <summary>
    /// A fixed moment, so that results do not depend on the day of the test run.
    /// </summary>
    static readonly DateTime noon = new(2027, 10, 10, 12, 0, 0);
    /// <summary>How many times faster than usual the strongest known hero wins a stage. The server allows twice that.</summary>
    const int Strongest = GameData.MaxSpeedup / 2;

    /// <summary>
    /// The highest level whose required experience is covered, at most Hero.MaxLevel.
    /// </summary>
    static int LevelWith(double experience) => Enumerable.Range(0, Hero.MaxLevel + 1).Last(level => facts.ExperienceTo(level) <= experience);

    /// <summary>
    /// Reports a hero whose gear is a third of his level, rounded down (38 gives 12), and returns
    /// him as LimitProgress left him. The result can serve as the previous report of the next call;
    /// null means there was none.
    /// </summary>
    static Hero LimitedHero(int level, DateTime at, Hero? before = null)
    {
        var hero = new Hero { l = level, w = level / 3, a = level / 3, r = level / 3, v = level / 3 };
        hero.LimitProgress(before, at, facts);
        return hero;
    }

    /// <summary>
    /// A hero starts at the given level and reports again after the given hours. Three claims are
    /// tried: the best possible level, the maximum after a much shorter time, and the maximum after
    /// no time.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(38, 5)]
    [InlineData(200, 48)]
    public void Level_grows_no_faster_than_the_best_player_could(int level, double hours)
    {
        var before = LimitedHero(level, noon);
        var later = noon.AddHours(hours);
        // Starts with the experience the level requires and adds what the strongest hero earns in
        // the time, for example in 18,000 seconds for 5 hours.
        int best = LevelWith(facts.ExperienceTo(level) + facts.experienceASecond * Strongest * hours * 3600);
        Assert.Equal(best, LimitedHero(best, later, before).l);
        // The same number now counts as minutes, a sixtieth of the time. Even with the server's
        // double allowance, the claim must be cut to no more than best.
        Assert.InRange(LimitedHero(Hero.MaxLevel, noon.AddMinutes(hours), before).l, level, best);
        // No time has passed, so nothing can be gained.
        Assert.Equal(level, LimitedHero(Hero.MaxLevel, noon, before).l);
    }

    /// <summary>Regular players won 8 and 13 rounds at these levels.</summary>
    [Theory, InlineData(38, 8), InlineData(81, 13), InlineData(499, 60)]
    public void Theatre_rounds_are_limited_by_level(int level, int won) => Assert.InRange(facts.MaxRounds(level), 2 * won, 20 * won);

    // Reports of a hero: hours since the last one, reported level, and accepted level.
    [Theory]
    [InlineData("0:400=400")]                              // played elsewhere before
    [InlineData("0:300=300 24:0=0 0.1:300=300")]           // restored a backup after a new start
    [InlineData("0:38=38 -36:39=39 0.1:40=40")]            // the server's clock was ahead
    [InlineData("0:38=38 24:46=46 -24:38=38 24:47=47")]    // the server's data were restored
    [InlineData("0:5=5 0.01:499=22 1:499=256")]            // impossible progress is cut
    public void Levels_are_limited_by_the_experience_possible_since_the_last_report(string story)
    {
        Hero? hero = null;
        var at = noon;
        foreach (var word in story.Split(' '))
        {
            // "24:46=46" becomes 24, 46 and 46. The invariant culture makes "0.1" mean the same on
            // every machine.
            double[] part = [.. word.Split(':', '=').Select(number => double.Parse(number, System.Globalization.CultureInfo.InvariantCulture))];
            // Hours add up from report to report, and negative ones turn the clock back.
            at = at.AddHours(part[0]);
            // The accepted hero is the base of the next report, not the claimed one. In the last
            // story 499 is cut to 22, and the following hour counts from there.
            hero = LimitedHero((int)part[1], at, hero);
            Assert.Equal((int)part[2], hero.l);
        }
    }

    /// <summary>With the highest skills and any two charms.</summary>
    [Theory, InlineData(20), InlineData(120), InlineData(499)]
    public void Power_is_limited_to_what_the_level_allows(int level)
    {
        // The battle points come from the game's own managers, which need a stage with the
        // registered parts.
        using var stage = new Stage(new());
        GameParts.Register(stage);
        var data = ObjectDataManager.Instance;
        var gear = Math.Min(level, Hero.MaxGear);
        // Charms count as available one level early.
        int[] charms = [.. data.accessoriesData.AccessoriesDataDict.Where(charm => charm.Value.levelRequired <= level + 1).Select(charm => charm.Key)];
        // Tries each hero with each pair of available charms and keeps the highest battle points
        // the game itself calculates.
        int best = 0;
        for (int hero = 0; hero < Hero.Heroes; hero++)
        {
            // A flat list of pairs: a key of 100 times the skill's index, then its value from
            // SkillAt. Three skills give the keys 0, 100 and 200.
            List<int> skills = [.. Enumerable.Range(0, data.GetSkillsConnection(hero).listSkills.Count)
                .SelectMany(skill => new[] { skill * 100, facts.SkillAt(hero, skill, level) })];
            // Requiring other > one tries each pair once and never puts on the same charm twice.
            foreach (int one in charms)
                foreach (int other in charms.Where(other => other > one))
                    best = Math.Max(best, GameManager.Instance.GetBattlePoint(new DataPlayerInGamePlay
                        { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = skills, al = [one, 10, other, 10] }));
        }
        // Sends a first report with the same level and gear as above, and returns the power that
        // LimitProgress leaves.
        int Believed(int power)
        {
            var hero = new Hero { l = level, w = gear, a = gear, r = gear, v = gear, po = power };
            hero.LimitProgress(before: null, noon, facts);
            return hero.po;
        }
        // The strongest build the game allows must pass uncut, while an absurd claim may keep at
        // most twice its power.
        Assert.Equal(best, Believed(best));
        Assert.InRange(Believed(int.MaxValue), best, 2 * best);
    }

    // date, list, level, reported value, value reported for two weeks, whether it is accepted
    [Theory]
    [InlineData("2027-10-12", "score", 38, 487_400, 0, true)]  // a regular player after 12 evenings
    [InlineData("2027-10-12", "score", 81, 1_919_340, 0, true)]  // and after 30
    [InlineData("2027-10-12", "score", 38, 4_874_000, 0, false)]
    [InlineData("2027-10-12", "score", 499, 1_000_000_000_000, 0, false)]
    [InlineData("2027-10-12", "score", 499, 306_000_000, 300_000_000, true)]
    [InlineData("2027-10-12", "score", 499, 330_000_000, 300_000_000, false)]
    [InlineData("2027-10-10", "pumpkins", 38, 50_000, 0, false)]
    [InlineData("2027-10-12", "pumpkins", 38, 5_000, 0, true)]
    [InlineData("2027-11-03", "pumpkins", 38, 60_000, 0, true)]
    public async Task Scores_are_limited_to_what_play_can_bring(string day, string board, int level, long says, long before, bool isSo)
    {
        // One hour into the day. The date matters: at level 38, 50,000 pumpkins are too many on 10
        // October, but 60,000 are accepted on 3 November.
        var now = DateTime.Parse(day).AddHours(1);
        await using var server = await GameServer.Start(new() { Clock = () => now });
        Task Post(long points) => SendForm(server, 1, "/ranking/post_score", $"&bo={board}&na=Umber&lv={level}&po={points}");
        // Builds up a history of fourteen daily reports; without an earlier value the loop does
        // not run.
        for (int evening = 0; evening < 14 && before > 0; evening++, now = now.AddDays(1))
            await Post(before);
        // The loop ends a day after its last report. Stepping back and adding an hour places the
        // tested report one hour after it, so 300 million may grow to 306 million, but not to 330
        // million.
        if (before > 0) now = now.AddDays(-1);
        now = now.AddHours(1);
        await Post(says);
        long shown = (await List(server, 1, board)).Single(row => row.Id == Id(1)).Points;
        // A value that is not believed is lowered, not dropped: the player still finds himself in
        // the list with at least one point.
        Assert.Equal(isSo, shown == says);
        Assert.InRange(shown, 1, says);
    }

    /// <summary>On the first evening a cheater and an experienced player look the same. Each sees his own results, and others see them later.</summary>
    [Fact]
    public async Task High_level_newcomers_lead_no_list_before_they_are_established()
    {
        const int Liar = 1, Regular = 2, Veteran = 3, Stage = 2_000_000;
        // The lists are asked by name, the boards by kind and stage, as List expects.
        string[] lists = ["score", "pumpkins"], boards = ["0 0", "1 0", $"2 {Stage}"];
        var now = new DateTime(2027, 10, 15, 20, 0, 0);
        await using var server = await GameServer.Start(new() { Clock = () => now });
        // One evening of play: a report to both high score lists and to the three leaderboards.
        async Task Evening(int who, int level, long score, int pumpkins, int seconds, int round, int time)
        {
            await SendForm(server, who, "/ranking/post_score", $"&bo=score&lv={level}&po={score}");
            await SendForm(server, who, "/ranking/post_score", $"&bo=pumpkins&lv={level}&po={pumpkins}");
            await PostResult(server, who, level, RankType.Survival, seconds);
            // Round 60 becomes 60,050,000, the number expected near the end of the test.
            await PostResult(server, who, level, RankType.TrickMode, round * 1_000_000 + 50_000);
            await PostResult(server, who, level, RankType.Campaign, time, Stage);
        }
        // The ids in the top rows, the two high score lists first and the three leaderboards after
        // them. The slices below rely on this order.
        async Task<string[]> First(int inEyesOf)
        {
            var first = new List<string>();
            foreach (var board in (string[])[.. lists, .. boards]) first.Add((await List(server, inEyesOf, board))[0].Id);
            return [.. first];
        }

        await Evening(Regular, level: 38, score: 487_400, pumpkins: 500, seconds: 1000, round: 25, time: 15);
        await Evening(Liar, level: 499, long.MaxValue, int.MaxValue, 3600, 100, 12);
        await Evening(Veteran, level: 499, score: 150_000_000, pumpkins: 4000, seconds: 900, round: 60, time: 20);
        // To himself, the newcomer with the impossible results leads everywhere.
        Assert.All(await First(inEyesOf: Liar), first => Assert.Equal(Id(Liar), first));
        var seen = await First(inEyesOf: Regular);
        // For others, simulated rivals lead the high score lists, and the regular player leads the
        // leaderboards although both newcomers reported better results.
        Assert.All(seen[..2], first => Assert.StartsWith("n", first));
        Assert.All(seen[2..], first => Assert.Equal(Id(Regular), first));
        // This route takes the console key in place of the password. The ban comes after the views
        // above, which need the player in place.
        Assert.Equal(200, await SendForm(server, Liar, "/pvp/set_ban", "&ch=true", server.Secrets.ConsoleKey));

        // Four more evenings make five days of play for the veteran, who also improves his
        // campaign time from 20 to 14.
        for (int evening = 1; evening < 5; evening++)
        {
            now = now.AddDays(1);
            await Evening(Veteran, level: 499, score: 151_000_000, pumpkins: 4000, seconds: 900, round: 60, time: 14);
        }
        Assert.All((await First(inEyesOf: Regular))[..2], first => Assert.Equal(Id(Veteran), first));
        foreach (var (board, points) in new[] { (boards[1], 60_050_000), (boards[2], 14) })
        {
            var real = (await List(server, Veteran, board)).Where(row => !row.Id.StartsWith('n'));  // simulated rivals
            // Points are compared for the veteran only; the other row is reduced to its id. The
            // cast to int matters, because a boxed tuple with a long would not equal the expected
            // one. The exact list also shows that the banned player is gone.
            Assert.Equal([(Id(Veteran), points), Id(Regular)], real.Select(row => row.Id == Id(Veteran) ? (object)(row.Id, (int)row.Points) : row.Id));
        }
    }

    /// <summary>The attacker has 50 accounts with several heroes each.</summary>
    [Fact]
    public async Task Many_new_accounts_take_no_places_from_established_players()
    {
        const int Friends = 7;
        var now = new DateTime(2027, 10, 11, 20, 0, 0);
        await using var server = await GameServer.Start(new() { Clock = () => now });
        // Plays one evening with one hero. All results grow with the number of duels, so whoever
        // plays more would rank higher on each list.
        async Task Evening(int who, int duels, int slot = 0)
        {
            var id = $"{100_000_000_000 + who}{slot}";
            var name = $"{(who <= Friends ? "Friend" : "Bot")} {who}x{slot}";
            var hero = CompressedText.Pack("{\"h\":1,\"l\":40,\"po\":70000}");
            // Duels are reported in steps of ten with a running total: 30 duels send 10, 20 and
            // 30, while 11 send 10 and 20.
            for (int duel = 0; duel < duels; duel += 10)
                await Ask(server, who, "/pvp/battle_end",
                    $"pa={server.Secrets.Password}&id={id}&na={name}&lel={1000 + who}&wel=9999&bc={duel + 10}&bw={duel + 10}&dt={Uri.EscapeDataString(hero)}");
            // 11 duels give 660, 1,000,000 and 49, and 30 duels give 1800, 3,000,000 and 30. On
            // the campaign board the lower number is better.
            foreach (var (kind, points, stage) in new[] { (0, 60 * duels, 0), (1, duels / 10 * 1_000_000, 0), (2, 60 - duels, 2_000_000) })
                await Ask(server, who, "/ranking/updateRanking",
                    $"pa={server.Secrets.Password}&data={{\"tr\":{kind},\"id\":\"{id}\",\"na\":\"{name}\",\"lv\":40,\"rp\":{points},\"mp\":{stage}}}");
            await Ask(server, who, "/ranking/post_score", $"pa={server.Secrets.Password}&id={id}&na={name}&bo=score&lv=40&po={10_000 * duels}");
        }
        // Everything one player sees, as arrays of strings: his weekly rank, the rivals he meets,
        // his friends, and four boards.
        async Task<string[][]> SeenBy(int who)
        {
            var week = await Ask(server, who, "/pvp/leaderboard", $"id={Id(who)}");
            var friends = await Ask(server, who, "/pvp/friends", $"id={Id(who)}");
            // A sorted set, because neither the order of the searches nor repeated rivals should
            // count as a difference.
            var rivals = new SortedSet<string>();
            for (int search = 0; search < Friends; search++)
                rivals.Add((await Ask(server, who, "/pvp/matching", $"id={Id(who)}")).GetProperty("na").GetString()!);
            var boards = new List<string[]>();
            foreach (var board in (string[])["score", "0 0", "1 0", "2 2000000"]) boards.Add([.. (await List(server, who, board)).Select(row => $"{row}")]);
            return [[$"{week.GetProperty("rk")}", $"{week.GetProperty("l7")}"], [.. rivals],
                [.. friends.GetProperty("dt").EnumerateArray().Select(friend => $"{friend}")], .. boards];
        }

        // Five days of play, with 11 to 17 duels each, establish the friends.
        for (int day = 0; day < 5; day++, now = now.AddDays(1))
            for (int who = 1; who <= Friends; who++) await Evening(who, 10 + who);
        // The clock stands still from here on, so a difference can only come from the new
        // accounts.
        var before = await SeenBy(1);
        for (int bot = FirstWithSharedAddress; bot < FirstWithSharedAddress + 50; bot++)
            for (int slot = 0; slot < 2; slot++) await Evening(bot, 30, slot);
        // Compares section by section. Each is cut to its former length, so new rows at the end
        // are allowed, but none may be inserted, changed or lost.
        Assert.Equal(before, (await SeenBy(1)).Zip(before, (after, before) => after[..before.Length]));  // further rows may follow
    }

    /// <summary>
    /// Four friends play on five days. Then 70 others and the newcomer arrive at the same moment,
    /// and he must still see and meet the friends.
    /// </summary>
    [Fact]
    public async Task Newcomers_find_their_friends_among_many_other_newcomers()
    {
        const int Friends = 4, Newcomer = 9, Liars = 70;
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        async Task Come(int who, int rating, int score)
        {
            await Duel(server, who, rating: rating);
            await SendForm(server, who, "/ranking/post_score", $"&bo=score&lv=40&po={score}");
        }
        for (int evening = 0; evening < 5; evening++, now = now.AddDays(1))
            for (int who = 1; who <= Friends; who++) await Come(who, rating: 1100 + 100 * who, score: 1000);
        for (int liar = 10; liar < 10 + Liars; liar++) await Come(liar, rating: 1000, score: 400_000);
        await Come(Newcomer, rating: 1000, score: 10);
        var friends = (await Ask(server, Newcomer, "/pvp/friends", $"id={Id(Newcomer)}"))
            .GetProperty("dt").EnumerateArray().Select(friend => friend.GetProperty("id").GetString());
        // Ids of real players have equal length, so text order is number order. Only the friends,
        // 1 to 4, come before player 9; the others start at 10.
        Assert.Equal(Friends, friends.Count(friend => friend!.CompareTo(Id(Newcomer)) < 0));
        int met = 0;
        for (int search = 0; search < 12; search++)
            if (await Search(server, Newcomer) <= Friends) met++;
        // Exactly half of the twelve searches lead to established players.
        Assert.Equal(6, met);                              // he also meets other newcomers
    }

    /// <summary>Rivals are chosen among those who played last.</summary>
    [Fact]
    public async Task Players_with_many_heroes_hide_no_rivals()
    {
        const int Friends = 4, Liars = 20, Heroes = 20;
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        // Everyone plays on five days, so the two groups differ only in what follows.
        for (int evening = 0; evening < 5; evening++, now = now.AddDays(1))
            foreach (int who in (int[])[.. Enumerable.Range(1, Friends), .. Enumerable.Range(10, Liars)])
                await Duel(server, who);
        // Adds 400 duels by 20 players, all later than the last duel of the friends. If each hero
        // counted separately, they would fill the list of recent players.
        for (int liar = 10; liar < 10 + Liars; liar++)
            for (int hero = 0; hero < Heroes; hero++) await Duel(server, liar, rating: 1100 + 10 * hero, slot: hero);
        var met = new HashSet<int>();
        for (int search = 0; search < 6; search++) met.Add(await Search(server, 1));
        // A set, since searches may repeat a rival. All three friends other than player 1 himself
        // must turn up.
        Assert.Equal(Friends - 1, met.Count(who => who <= Friends));
    }

    [Fact]
    public async Task Leaderboard_shows_one_hero_per_player_to_others()
    {
        await using var server = await GameServer.Start(new() { Clock = () => noon });
        await PostResult(server, 2, level: 40, RankType.Survival, points: 800);
        // Two heroes tie at 1000 seconds. The one reported first, in slot 1, is expected to
        // represent the player.
        foreach (var (slot, seconds) in new[] { (0, 900), (1, 1000), (2, 1000), (3, 700) })
            await Ask(server, 1, "/ranking/updateRanking",
                $"pa={server.Secrets.Password}&data={{\"tr\":0,\"id\":\"{Id(1)[..12]}{slot}\",\"na\":\"Hero {slot}\",\"rp\":{seconds}}}");
        async Task<IEnumerable<string>> Real(int inEyesOf) => (await List(server, inEyesOf, "0 0")).Select(row => row.Id).Where(id => !id.StartsWith('n'));
        Assert.Equal([Id(1)[..12] + "1", Id(2)], await Real(inEyesOf: 2));
        // The owner sees all four of his heroes and the other player.
        Assert.Equal(5, (await Real(inEyesOf: 1)).Count());
    }

    /// <summary>All players share one address, as in a school.</summary>
    [Fact]
    public async Task Visible_newcomers_per_address_are_limited_per_day()
    {
        // On the first day the list is checked after 28 pupils, on the second after 45, though all
        // 45 play on both days.
        const int Class = 28, School = 45;
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        foreach (int pupils in new[] { Class, School })
        {
            for (int who = FirstWithSharedAddress; who < FirstWithSharedAddress + School; who++)
            {
                await Duel(server, who);
                await SendForm(server, who, "/ranking/post_score", "&bo=score&lv=4&po=100");
                // Checked as soon as this number of pupils has played today, before the rest
                // arrive.
                if (who == FirstWithSharedAddress + pupils - 1)
                {
                    var friends = (await Ask(server, FirstWithSharedAddress, "/pvp/friends", $"id={Id(FirstWithSharedAddress)}")).GetProperty("dt").EnumerateArray();
                    // The first pupil sees everyone but himself: 27 others, then 44 on the second
                    // day.
                    Assert.Equal(pupils - 1, friends.Count(friend => !friend.GetProperty("id").GetString()!.StartsWith('n')));
                }
                // The name is taken at once, also for pupils who come after the check of the
                // visible list.
                Assert.Equal(406, (await Ask(server, 1, "/pvp/check_name", $"na=Player {who} 0")).GetProperty("er").GetInt32());
            }
            // More than a full day, so the daily limit starts anew.
            now = now.AddHours(25);
        }
    }

    /// <summary>
    /// Uses TrustService directly with a store of its own. A hundred accounts play from one address
    /// for thirty days, and the address lets only a few of them rise.
    /// </summary>
    [Fact]
    public void One_player_per_address_becomes_established_each_day()
    {
        using var store = new Krelo.Server.Store(folder: null, Assert.Fail);
        var trust = new TrustService(store, isForOne: false);
        for (int who = 0; who < 100; who++) store.Execute($"insert into account (id, key) values ({who}, {""})");
        int Known() => Enumerable.Range(0, 100).Count(who => trust.LevelOf($"{who}", level: 40) == TrustService.Established);
        // Accounts come a second apart and in the same order each day.
        for (int day = 0; day < 30; day++)
            for (int who = 0; who < 100; who++) trust.RecordDay($"{who}", "203.0.113.7", noon.AddDays(day).AddSeconds(who));
        // One a day allows at most 30 in 30 days.
        Assert.InRange(Known(), 10, 30);
        store.Execute($"insert into account (id, key) values ({"newcomer"}, {""})");
        // The established players come first on the next day, so they use the address before the
        // newcomer does.
        for (int who = 0; who < 100; who++)
            if (trust.LevelOf($"{who}") == TrustService.Established) trust.RecordDay($"{who}", "203.0.113.7", noon.AddDays(31));
        trust.RecordDay("newcomer", "203.0.113.7", noon.AddDays(31));
        Assert.Equal(TrustService.Newcomer, trust.LevelOf("newcomer"));  // the limit of the address is used up
    }

    /// <summary>An attacker uses accounts from several addresses for five days.</summary>
    [Fact]
    public async Task Console_lists_the_leaders_until_they_are_banned()
    {
        const int Friends = 3, Liars = 7, Stage = 2_000_000;
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        // Moves the clock on by a day before the players report. Odd and even numbers play
        // different stages, so the leaders are spread over two boards.
        async Task Evening(int first, int last, int duels)
        {
            now = now.AddDays(1);
            for (int who = first; who <= last; who++)
            {
                await Duel(server, who, duels);
                await PostResult(server, who, level: 40, RankType.Campaign, points: 60 - duels, Stage + who % 2);
            }
        }
        // Takes the player number back out of the id: for player 10 the characters 6 to 11 are
        // "000010". Sorting makes the result comparable with a range.
        async Task<int[]> Leaders() => [.. (await Ask(server, 1, "/pvp/who", $"pa={server.Secrets.ConsoleKey}")).GetProperty("dt").EnumerateArray()
            .Select(who => int.Parse(who.GetProperty("id").GetString()![6..12])).Order()];

        for (int evening = 0; evening < 6; evening++) await Evening(1, Friends, duels: 5);
        // The second group plays later and with better results than the friends.
        for (int evening = 0; evening < 6; evening++) await Evening(10, 9 + Liars, duels: 10);
        // Friends may be listed as well at this point, so only numbers from 10 on are compared.
        Assert.Equal(Enumerable.Range(10, Liars), (await Leaders()).Where(who => who >= 10));
        // A single request bans several accounts, with their ids separated by commas.
        var liars = string.Join(',', Enumerable.Range(10, Liars).Select(Id));
        Assert.Equal(200, (await Ask(server, 1, "/pvp/set_ban", $"pa={server.Secrets.ConsoleKey}&ch=true&id={liars}")).GetProperty("er").GetInt32());
        await Evening(1, Friends, duels: 5);
        // With the others banned, the friends are the only leaders left.
        Assert.Equal(Enumerable.Range(1, Friends), await Leaders());
    }

    /// <summary>Leaderboards add simulated rivals close to a player's result, and show them above newcomers.</summary>
    [Fact]
    public async Task Simulated_rivals_do_not_follow_results_of_newcomers()
    {
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        // Three reports of a very high result, four days apart, are not enough to pull the
        // simulated rivals up; they stay at 700 or below.
        for (int evening = 0; evening < 3; evening++, now = now.AddDays(4)) await PostResult(server, 1, level: 499, RankType.Survival, points: 3600);
        Assert.All((await List(server, 1, "0 0")).Where(row => row.Id.StartsWith('n')), row => Assert.InRange(row.Points, 1, 700));
    }

    [Fact]
    public async Task Simulated_rivals_of_a_banned_player_follow_others()
    {
        const int Liar = 1, Player = 2;
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        Task<List<(string Id, long Points)>> Survival() => List(server, Player, "0 0");
        // The other player reports 3000 to 3005 over 20 days, while this one only fights duels and
        // so has no survival result yet.
        for (int evening = 0; evening < 6; evening++, now = now.AddDays(4))
        {
            await Duel(server, Player);
            await PostResult(server, Liar, level: 40, RankType.Survival, points: 3000 + evening);
        }
        await PostResult(server, Player, level: 40, RankType.Survival, points: 800);
        // The top row may be the other player or a simulated rival close to him.
        Assert.InRange((await Survival())[0].Points, 3000, 3600);
        await Ask(server, Liar, "/pvp/set_ban", $"pa={server.Secrets.ConsoleKey}&ch=true&id={Id(Liar)}");
        // The ban removes his row and also the rivals that followed him.
        Assert.Equal([(Id(Player), 800)], await Survival());
        // The weaker result brings new rivals without replacing the 800: they lead with 840 to
        // 930, close to the better result.
        await PostResult(server, Player, level: 40, RankType.Survival, points: 30);
        Assert.Equal(4, (await Survival()).Count);
        Assert.InRange((await Survival())[0].Points, 840, 930);
    }

    /// <summary>
    /// The level falls from 300 to 0 with a new start and returns with the backup. All three
    /// reports must be shown unchanged.
    /// </summary>
    [Fact]
    public async Task Restored_game_gets_its_level_back()
    {
        var now = noon;
        await using var server = await GameServer.Start(new() { Clock = () => now });
        foreach (int level in new[] { 300, 0, 300 })
        {
            await SendForm(server, 1, "/ranking/post_score", $"&bo=score&lv={level}&po=1000");
            var rows = (await Ask(server, 1, "/ranking/get_scores", $"bo=score&id={Id(1)}")).GetProperty("dt").EnumerateArray();
            Assert.Equal(level, rows.Single(row => row.GetProperty("id").GetString() == Id(1)).GetProperty("lv").GetInt32());
            // Six minutes are far too short to reach level 300 by playing, so the last report
            // passes only because the server knew that level before.
            now = now.AddMinutes(6);
        }
    }

    // ---- requests

    /// <summary>Players from this number on share one address.</summary>
    const int FirstWithSharedAddress = 100;

    readonly HttpClient web = new();

    /// <summary>
    /// Twelve digits for the player and one for the hero's slot: player 7 has "1000000000070".
    /// Tests replace the last digit to report other heroes.
    /// </summary>
    static string Id(int who) => $"{100_000_000_000 + who}0";

    /// <summary>
    /// Posts a form as the given player and returns the JSON answer. The key in the header stands
    /// for his device, and the forwarded address is his own below FirstWithSharedAddress and a
    /// common one from there on.
    /// </summary>
    async Task<JsonElement> Ask(GameServer server, int who, string route, string form)
    {
        while (true)
        {
            // Built anew on each turn, because a request message can be sent only once.
            using var request = new HttpRequestMessage(HttpMethod.Post, server.Address + route)
                { Content = new StringContent(form, Encoding.UTF8, "application/x-www-form-urlencoded") };
            request.Headers.Add("ow", $"the-key-of-player-number-{who}");
            request.Headers.Add("X-Forwarded-For", who < FirstWithSharedAddress ? $"203.0.113.{who}" : "198.51.100.7");
            using var reply = await web.SendAsync(request);
            // Only the rate limit leads to another try; other error codes throw and fail the test.
            // The JSON document is not disposed, since the returned element reads from it.
            if (reply.StatusCode != HttpStatusCode.TooManyRequests)
                return JsonDocument.Parse(await reply.EnsureSuccessStatusCode().Content.ReadAsStringAsync()).RootElement;
            await Task.Delay(100);                         // rate limit per second
        }
    }

    /// <summary>Searches for a rival and returns the number at the end of his name.</summary>
    async Task<int> Search(GameServer server, int who) =>
        int.Parse((await Ask(server, who, "/pvp/matching", $"id={Id(who)}")).GetProperty("na").GetString()!.Split(' ')[1]);

    /// <summary>
    /// Reports duels that were all won. The name has the form "Player 7 0", and Search reads its
    /// second word to tell who was met.
    /// </summary>
    Task Duel(GameServer server, int who, int duels = 1, int rating = 1000, int slot = 0) => Ask(server, who, "/pvp/battle_end",
        $"pa={server.Secrets.Password}&id={Id(who)[..12]}{slot}&na=Player {who} {slot}&lel={rating}&wel=9999&bc={duels}&bw={duels}"
        + $"&dt={Uri.EscapeDataString(CompressedText.Pack("{\"h\":1,\"l\":40}"))}");

    /// <summary>
    /// Doubled braces become single ones in an interpolated string, so data is a JSON object.
    /// </summary>
    Task PostResult(GameServer server, int who, int level, RankType kind, int points, int stage = 0) => SendForm(server, who, "/ranking/updateRanking",
        $"&data={{\"tr\":{(int)kind},\"id\":\"{Id(who)}\",\"na\":\"Player {who}\",\"lv\":{level},\"rp\":{points},\"mp\":{stage}}}");

    /// <summary>
    /// Adds password and id in front, so form must begin with "&amp;". A code other than 200 fails
    /// the test here, and callers need not check it.
    /// </summary>
    async Task<int> SendForm(GameServer server, int who, string route, string form, string? password = null)
    {
        int code = (await Ask(server, who, route, $"pa={password ?? server.Secrets.Password}&id={Id(who)}{form}")).GetProperty("er").GetInt32();
        Assert.Equal(200, code);
        return code;
    }

    /// <summary>Rows of a high score list, or of a leaderboard given as "KIND STAGE". Hidden ranks are empty.</summary>
    async Task<List<(string Id, long Points)>> List(GameServer server, int who, string board)
    {
        // Exactly two words mean a leaderboard; a single word such as "score" goes on to the high
        // score lists.
        if (board.Split(' ') is [var kind, var stage])
        {
            // The answer carries the rows as JSON text inside a JSON string, hence the second
            // parsing.
            var text = (await Ask(server, who, "/ranking/getRanking", $"tr={kind}&mp={stage}&sl=50")).GetProperty("data").GetString()!;
            return [.. JsonDocument.Parse(text).RootElement.GetProperty("users").EnumerateArray()
                .Select(row => (row.GetProperty("UserId").GetString()!, row.GetProperty("Point").GetInt64()))];
        }
        var rows = new List<(string, long)>();
        // Blank rows fill the gaps, so that a row's index equals its "pl": after two rows, a row
        // with 5 is preceded by three empty ones.
        foreach (var row in (await Ask(server, who, "/ranking/get_scores", $"bo={board}&id={Id(who)}")).GetProperty("dt").EnumerateArray())
        {
            while (rows.Count < row.GetProperty("pl").GetInt32()) rows.Add(("", 0));
            rows.Add((row.GetProperty("id").GetString()!, row.GetProperty("po").GetInt64()));
        }
        return rows;
    }
}
