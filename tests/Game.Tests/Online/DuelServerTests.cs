/*
 * Plays whole stories of duels through the client against a server: joining, searching for rivals,
 * reporting, ranking, prizes, bans, names and the console. Most tests sign in for a hero's id,
 * build reports with Duel, send them with Report and move now to reach another week. Answer turns
 * the callbacks of the client into return values. The hero in Hub and the account in
 * Account.Instance are shared state, so tests with several players must exchange them by hand. The
 * tests of ratings and fairness call SimulatedPlayers, Rating and Hero directly.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

public class DuelServerTests : ServerTest
{
    /// <summary>A report of a hero with the same rating for life and for the week, who has won all his duels.</summary>
    EndBattleData Duel(string id, int number, int points) => new()
    {
        id = id, na = "Madder Lake", lv = 20, lel = points, wel = points, bc = number, bw = number, wr = 1,
        dt = StringCompressor.CompressString(Record.Write(new DataPlayerInGamePlay { id = id, l = 9000, w = 300, n = "Madder Lake", sl = [100, 2, 400, 3] })),
    };

    (int, bool) Report(EndBattleData duel) => Answer<int, bool>(done => client.SendEndBattle(duel, done, isNoti: false));

    /// <summary>
    /// Notes the prize of this hero as paid, under the week number that the server gives at this
    /// moment, so now must be moved before the call.
    /// </summary>
    void MarkPaid(string id) => PaidRewards.SetPaid(PaidRewards.Week, id, Answer<int, int>(client.GetSession).Item2);

    /// <summary>
    /// Rounded, since a product such as 0.7 × 10 can miss the whole number as a float.
    /// </summary>
    static int WinsOf(BaseUserLeaderBoard row) => (int)MathF.Round(row.wr * row.bc);

    [Fact]
    public void Weekly_rank_is_repeated_until_the_prize_was_paid()
    {
        var id = SignIn();
        Hub.currentDataPlayer!.Level = 20;
        Assert.Equal(200, Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done)));
        var (search, rival) = Answer<int, FindMatchingData?>(done => client.FindMatching(id, done));
        Assert.Equal(200, search);
        Assert.NotEqual("", rival!.na);

        // More points than any simulated player can have by now.
        for (int duel = 3; duel <= 30; duel += 3) Assert.Equal((200, true), Report(Duel(id, duel, 1000 + 20 * duel)));
        Assert.Equal((200, true), Report(Duel(id, number: 30, 1600)));  // repeated, as after a lost response
        Assert.Equal((200, true), Report(Duel(id, number: 31, 9999)));  // impossible rating
        var (_, list) = Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(id, done));
        Assert.Equal(7, list!.l7!.Rows.Count());
        Assert.All(list.l7.Rows, row => Assert.InRange(row.lv + 1, 14, 500));  // duels open at level 14
        // Ratings must match wins and defeats.
        Assert.All(list.l7.Rows.Where(row => row.id != id), row => Assert.Equal(1000 + 20 * WinsOf(row) - 15 * (row.bc - WinsOf(row)), row.el));
        var mine = Assert.Single(list.l7.Rows, row => row.id == id);
        // 1600 after 30 duels and 20 for one more win: the repeated report added nothing, and the
        // claimed 9999 brought no more than a win can.
        Assert.Equal((1620, 0), (mine.el, mine.rk));       // first in the middle of the week
        Assert.Equal(0, list.rk);
        var heroes = new[] { list.t3!.t0!, list.t3.t1!, list.t3.t2! }.Select(packed =>
            Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(packed))).ToArray();
        Assert.All(heroes, hero => Assert.NotEqual("", hero.n));
        // The report claimed 9000 for l and 300 for w, and both come back as 20.
        Assert.Equal((id, 20, 20), (heroes[0].id, heroes[0].l, heroes[0].w));

        now = new(2027, 3, 8, 0, 1, 0);
        Assert.Equal((200, true), Report(Duel(id, number: 32, 1640)));  // begun before midnight
        var first = Answer<int, int>(done => client.GetLastRank(id, done));
        Assert.Equal(200, first.Item1);
        Assert.InRange(first.Item2, 20, 2000);             // the others went on until Sunday
        Assert.Equal(first, Answer<int, int>(done => client.GetLastRank(id, done)));
        now = now.AddDays(7);
        Assert.Equal(first, Answer<int, int>(done => client.GetLastRank(id, done)));  // repeated, since the prize wasn't paid yet
        MarkPaid(id);
        Assert.Equal((200, 99999), Answer<int, int>(done => client.GetLastRank(id, done)));
    }

    [Fact]
    public void New_week_is_reported_to_each_hero_until_paid()
    {
        SignIn();
        foreach (int hero in new[] { 1, 2 }) Hub.CreateHero(hero, $"{hero}");
        Hub.RemovePlayer(1);                               // slot and position differ now
        // Returns the number of the week that the client reports as new, or 0 if its second
        // callback isn't called. That one must come no later than the first, which ends the
        // waiting.
        int Due(int place)
        {
            Hub.SelectPlayerStartGame(place);
            var week = 0;
            var isTold = false;
            client.GetSessionInPVP(() => isTold = true, begun => week = begun);
            Until(() => isTold);
            return week;
        }
        Assert.Equal((0, 0), (Due(0), Due(1)));            // the first week of both heroes
        now = now.AddDays(7);
        Assert.Equal((2, 2), (Due(0), Due(1)));
        // Due(1) ran last, so the hero at place 1 is selected and only his week counts as paid.
        MarkPaid(Hub.currentDataPlayer!.GetPVPId());
        Assert.Equal((2, 0), (Due(0), Due(1)));
    }

    [Fact]
    public void Lifted_ban_keeps_all_ratings()
    {
        var id = SignIn();
        Report(Duel(id, number: 1, 1020));
        // Both differ from the reported 1020, so a rating overwritten with the server's would
        // show.
        Hub.currentDataPlayer!.EloWeek = 1500;
        Hub.currentDataPlayer.EloLifeTime = 1600;
        foreach (bool isBanned in new[] { true, false, true })
        {
            Assert.True(Answer<bool>(done => { if (isBanned) client.SendBanUser(id, done); else client.SendUnbanUser(id, done); }));
            int answer = isBanned ? Answer<int, FindMatchingData?>(done => client.FindMatching(id, done)).Item1
                : Answer<int>(done => client.CheckValidJoinPVP(id, "Madder", done));
            Assert.Equal((isBanned ? 405 : 200, isBanned, 1500, 1600),
                (answer, Hub.dataPlayerCreated.isCheated, Hub.currentDataPlayer.EloWeek, Hub.currentDataPlayer.EloLifeTime));
        }
    }

    [Fact]
    public void Refused_names_never_ban_the_player()
    {
        SignIn();
        Hub.CreateHero(1, "Vera");
        Hub.SelectPlayerStartGame(1);
        var heroes = Hub.dataPlayerCreated.listPlayerCreated.ConvertAll(slot => slot.dataPlayer!);
        // Passes the error straight to the client, without a request. Hero 1 is selected, so only
        // he has to take another name, and the account isn't marked as cheated.
        for (int refusal = 1; refusal <= 3; refusal++) client.GetErrorCode((int)ErrorCode.Change_Name);
        Assert.Equal((false, true, false), (Hub.dataPlayerCreated.isCheated, heroes[1].isRequireChangeName, heroes[0].isRequireChangeName));
    }

    [Fact]
    public void Lifetime_rating_survives_the_week()
    {
        var id = SignIn();
        int PointsOfWeek()
        {
            // Otherwise a second call soon after the first might not ask the server. The result is
            // 0 if the hero isn't among the rows shown.
            client.cooldownLeaderBoardRequest = 0;
            return Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(id, done)).Item2!.l7!.Rows.SingleOrDefault(row => row.id == id)?.el ?? 0;
        }
        EndBattleData Rated(int number, int week, int life)
        {
            var duel = Duel(id, number, week);
            duel.lel = life;
            return duel;
        }
        void Win(int duels, int life)
        {
            for (int duel = 1; duel <= duels; duel++) Report(Rated(duel, 1000 + 20 * duel, life + 20 * duel));
        }
        Win(1, 1800);
        now = new(2027, 3, 8, 0, 5, 0);                    // at the beginning of a week, a few wins are enough to lead the ranking
        Answer<int, int>(done => client.GetLastRank(id, done));
        Win(8, 1680);                                      // counters start again each week
        Assert.Equal(1160, PointsOfWeek());
        // The last report had 1680 + 8 × 20 = 1840 for life and 1160 for the week. The range
        // surrounds 1840, so rivals are chosen by the lifetime rating.
        Assert.InRange(Answer<int, FindMatchingData?>(done => client.FindMatching(id, done)).Item2!.el, 1780, 1900);

        now = new(2027, 3, 22, 2, 0, 0);                   // the player has started a new game, which doesn't ask for last week's rank
        Win(9, 1000);
        Assert.Equal(1180, PointsOfWeek());
    }

    [Fact]
    public void Unsent_duel_is_reported_later_unless_its_week_is_over()
    {
        var id = SignIn();
        now = new(2027, 3, 8, 0, 5, 0);                    // at the beginning of a week, a few wins are enough to lead the ranking
        Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done));
        client.GetTimeArena();
        client.SyncTime();
        // The client must know the server's time before the duels, since an unsent report is
        // judged by its week.
        Until(() => client.serverTime != null && UtilityGame.serverNow != null);
        Hub.currentDataPlayer!.namePVP = "Madder Lake";
        void Win(int duels)
        {
            // Nobody listens there, so the reports fail and one stays stored under KeyUnsentDuel
            // and the id. The server is connected again at the end, so that the list can be asked
            // for.
            client.Connect("http://127.0.0.1:1", new());
            for (int duel = 0; duel < duels; duel++)
            {
                Hub.currentDataPlayer!.battleWin++;
                Hub.currentDataPlayer.EloWeek += 20;
                Assert.False(Report(DuelReport.Create()).Item2);
            }
            client.Connect(server.Address,
                new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
        }
        int? Points()
        {
            client.cooldownLeaderBoardRequest = 0;
            return Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(id, done)).Item2!.l7!.Rows.SingleOrDefault(row => row.id == id)?.el;
        }
        Win(8);
        Assert.Null(Points());
        client.ResendDuel();
        // The key vanishes once the report is delivered.
        Until(() => !stage.Service<Settings>().Has(ServerManager.KeyUnsentDuel + id));
        Assert.Equal(1160, Points());

        Win(1);
        now = now.AddDays(7);
        UtilityGame.SyncServerTime(now);
        client.ResendDuel();
        // That nothing is counted can't be waited for, so sixty updates give a wrongly sent report
        // time to arrive.
        for (int i = 0; i < 60; i++) stage.Update();
        Assert.Null(Points());                             // an old report doesn't count for the new week
    }

    [Fact]
    public void Neighbours_keep_their_record_and_are_not_met_again_soon()
    {
        var id = SignIn();
        Report(Duel(id, number: 3, 1300));
        var met = Enumerable.Range(0, 24).Select(_ => Search(id)).ToList();
        // Nobody comes again within the next five searches.
        for (int i = 0; i < met.Count; i++) Assert.DoesNotContain(met[i].na, met.Skip(i + 1).Take(5).Select(rival => rival.na));
        Assert.All(met.GroupBy(rival => rival.na), rival => Assert.Single(rival.Select(now => (now.el, now.bc, now.wr)).Distinct()));
        Assert.All(met, rival => Assert.InRange(rival.el, 1250, 1350));

        var beaten = met[^1];
        var won = Duel(id, number: 4, 1300);                       // the rating must stay, since it decides who is met
        won.rv = beaten.na;
        Report(won);
        var again = Search(id);
        // Rivals take turns, so the beaten one has to be searched for. 300 tries with 40 ms
        // between them last at least 12 seconds before the test fails.
        for (int i = 0; i < 300 && again.na != beaten.na; i++)
        {
            Thread.Sleep(40);                              // below the rate limit
            again = Search(id);
        }
        Assert.Equal((beaten.el - 15, beaten.bc + 1), (again.el, again.bc));  // the defeat is stored
        // With one more defeat wr falls while the product stays: 12 of 20 is 0.6 and 12 of 21
        // about 0.571, and both give 12.
        Assert.Equal(MathF.Round(beaten.wr * beaten.bc), MathF.Round(again.wr * again.bc));
    }

    /// <summary>So every win improves the rank, even after many defeats.</summary>
    [Theory, InlineData(0.1), InlineData(40), InlineData(167)]
    public void A_third_of_the_neighbours_stand_below_the_start(double hours)
    {
        var neighbours = new Krelo.Server.SimulatedPlayers(new SeededRandom(7), GameData.Load(GameData.Find()));
        var week = new Week(1, new(2027, 3, 8), new(2027, 3, 15));
        var list = neighbours.Ranking(week, week.Start.AddHours(hours));
        Assert.InRange(list.Count(who => who.Points < Rating.Start) / (double)list.Length, 0.3, 0.37);
        Assert.All(list, who => Assert.Equal(who.Points, Rating.Start + 20 * who.Won - 15 * (who.Duels - who.Won)));
        // At each of nine steps from 860 to 1020 somebody must stand within the next 20 points,
        // which is what one win brings. Otherwise the win would pass nobody.
        for (int points = 860; points < 1040; points += 20)
            Assert.True(Krelo.Server.SimulatedPlayers.CountAbove(list, points) > Krelo.Server.SimulatedPlayers.CountAbove(list, points + 20), $"{points}");
    }

    /// <summary>
    /// A win brings 20 points and a defeat takes 15, starting from 1000. So 1025 needs two wins and
    /// a defeat, 40 − 15 = 25, while 1005 needs one of each and 955 three defeats.
    /// </summary>
    [Theory]
    [InlineData(1000, 0, 0, 0), InlineData(1020, 0, 1, 1), InlineData(985, 0, 1, 0), InlineData(955, 3, 3, 0), InlineData(1025, 0, 3, 2),
        InlineData(1005, 1, 2, 1)]
    public void Rating_tells_the_fewest_duels_behind_it(int rating, int least, int duels, int won) => Assert.Equal((duels, won), Rating.FewestDuels(rating, least));

    /// <summary>Otherwise players would rise in the ranking without winning.</summary>
    [Fact]
    public void Neighbours_never_lose_points_during_a_week()
    {
        var neighbours = new Krelo.Server.SimulatedPlayers(new SeededRandom(7), GameData.Load(GameData.Find()));
        var week = new Week(1, new(2027, 3, 8), new(2027, 3, 15));
        var before = new Dictionary<int, int>();
        // Looks every seven hours, from 0 to 161, 24 times in all. Week and seed are the same for
        // all looks, so only the hour differs. Somebody seen for the first time is compared with
        // 0.
        for (int hour = 0; hour < 24 * 7; hour += 7)
            foreach (var who in neighbours.Ranking(week, week.Start.AddHours(hour)))
            {
                Assert.True(who.Points >= before.GetValueOrDefault(who.Person),
                    $"{who.Person} falls from {before.GetValueOrDefault(who.Person)} to {who.Points} in hour {hour}.");
                before[who.Person] = who.Points;
            }
    }

    [Fact]
    public void Names_are_unique_and_requests_need_the_owner_s_key()
    {
        var id = SignIn();
        int Rename(string who, string name) => Answer<int>(done => client.CheckRequiredChangeName(who, name, done));
        Assert.Equal(200, Rename(id, "Umber"));
        Assert.Equal(406, Rename(id, "<b>"));
        Assert.Equal(406, Rename(id, "abc"));
        // The first twelve characters of an id are the account and the last is the hero, so both
        // belong to one player, who may use a name twice.
        Assert.Equal((200, 200), (Rename(id[..12] + "1", "Umber"), Rename(id, "Umber")));    // another hero of the same player

        var key = Account.Instance.key;
        Account.Instance.key = new('x', 32);               // another player who knows the id
        // The id is right and only the key is wrong, so 501 comes from the check of the owner.
        Assert.Equal(501, Rename(id, "Stolen"));
        Assert.Equal((501, false), Report(Duel(id, number: 1, 1020)));
        // Spaces and capitals don't make another name, so this one counts as Umber, which is
        // taken.
        Assert.Equal(406, Rename("1234567890120", "U M B E R"));
        Assert.Equal(200, Rename("1234567890120", "Ochre"));

        Account.Instance.key = key;
        Assert.Equal(200, Answer<int>(done => client.CheckRequiredChangeName(id, "Sienna", done)));
        Assert.Equal(200, Answer<int>(done => client.CheckName("Umber", done)));  // released by the change
    }

    /// <summary>
    /// Hero 0 of the account 123456789012.
    /// </summary>
    const string Friend = "1234567890120";

    /// <summary>Switches between the accounts of two players.</summary>
    void SwapAccounts(ref (string, string) other) => ((Account.Instance.id, Account.Instance.key), other) = (other, (Account.Instance.id, Account.Instance.key));

    /// <summary>
    /// Fails unless the server finds somebody, so callers use the rival without a check. Whoever is
    /// named in exceptName is left out.
    /// </summary>
    FindMatchingData Search(string id, string exceptName = "")
    {
        var (er, rival) = Answer<int, FindMatchingData?>(done => client.FindMatching(id, done, exceptName));
        Assert.Equal(200, er);
        return rival!;
    }

    /// <summary>
    /// Undoes the packing that Duel does for dt.
    /// </summary>
    static DataPlayerInGamePlay HeroOf(FindMatchingData rival) => Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(rival.dt));

    [Fact]
    public void Real_players_meet_with_equal_strength()
    {
        var id = SignIn();
        var friend = ("123456789012", new string('y', 32));
        // Gives the hero in Hub a level, with the weapon and one skill to match: level 17 gives
        // skill level 2 and level 60 gives 7. SwapAccounts changes only the account, so Play has
        // to follow each swap before the next search.
        void Play(int level)
        {
            Hub.currentDataPlayer!.Level = level;
            Hub.currentDataPlayer.itemWeapon.level = level;
            Hub.currentDataPlayer.skillData = [new(indexSkill: 0, level / 10 + 1, indexSelect: 0, isEquip: true, isSelect: false)];
        }

        Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done));
        Play(17);
        Search(id);                                        // no other real player yet
        SwapAccounts(ref friend);
        Answer<int>(done => client.CheckValidJoinPVP(Friend, "Ochre", done));
        Play(60);
        for (int duel = 0; duel < 3; duel++)
        {
            var rival = Search(Friend);
            Assert.Equal("Madder Lake", rival.na);
            // Madder Lake searched at level 17, but Ochre at 60 meets him at about 60. The server
            // fits the rival to whoever searches.
            Assert.InRange(HeroOf(rival).l, 58, 62);
            Assert.Equal([0, 7], HeroOf(rival).sl);        // another skill level would double the damage
            SwapAccounts(ref friend);
            Play(17);
            rival = Search(id);
            Assert.Equal(("Ochre", "Ochre"), (rival.na, HeroOf(rival).n));
            Assert.InRange(HeroOf(rival).l, 15, 19);
            Assert.InRange(HeroOf(rival).w, 15, 19);
            Assert.Equal([0, 2], HeroOf(rival).sl);
            SwapAccounts(ref friend);
            Play(60);
        }
        var neighbour = Search(Friend, exceptName: "Madder Lake").na;  // excludes the name
        Assert.NotEqual("Madder Lake", neighbour);
        // With the only other real player excluded, a simulated one steps in. With that one
        // excluded, the real one returns.
        Assert.Equal("Madder Lake", Search(Friend, exceptName: neighbour).na);
    }

    [Fact]
    public void Real_players_take_turns_and_equal_ones_stay_unchanged()
    {
        var id = SignIn();
        Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done));
        Hub.currentDataPlayer!.Level = 20;
        for (int player = 0; player < 3; player++)
        {
            // This variable holds the account that isn't signed in, so the second swap of each
            // pass gives the player's own back.
            var other = ($"12345678901{player}", new string('y', 32));
            SwapAccounts(ref other);
            var duel = Duel(Account.Instance.id + "0", number: 7, 1020 + 20 * player);
            var hero = DuelReport.Hero();
            // only the first one is as strong as the player
            hero.l = 18 + player;
            hero.e = 700;
            // Once, twice and three times the value that DuelReport.Hero gives, so the later
            // guests differ clearly and have to be adjusted.
            hero.po *= player + 1;
            duel.na = "Guest " + player;
            duel.dt = StringCompressor.CompressString(Record.Write(hero));
            Assert.Equal((200, true), Report(duel));
            SwapAccounts(ref other);
        }
        for (int round = 0; round < 2; round++)
        {
            // Three searches must meet all three guests, so nobody comes twice before the others
            // have had a turn. The order within a round is free, so they are sorted by name.
            var met = Enumerable.Range(0, 3).Select(_ => Search(id)).OrderBy(rival => rival.na).ToList();
            Assert.Equal(["Guest 0", "Guest 1", "Guest 2"], met.Select(rival => rival.na));
            // Experience of another level would raise the level at the start of the duel.
            Assert.Equal([700, 0, 0], met.Select(rival => (int)HeroOf(rival).e));
            Assert.Equal(18, met[0].lv);
            Assert.Equal([(1020, 7), (1040, 7), (1060, 7)], met.Select(rival => (rival.el, rival.bc)));  // only his strength is adjusted
        }
    }

    [Fact]
    public void Players_without_a_duel_have_no_weekly_rank()
    {
        var id = SignIn();
        now = new(2027, 3, 8, 0, 0, 30);
        LeaderBoardData List()
        {
            client.cooldownLeaderBoardRequest = 0;
            return Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(id, done)).Item2!;
        }
        Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done));
        Assert.Equal(-1, List().rk);
        Report(Duel(id, number: 0, 1000));                         // a change of name, not a duel
        Assert.Equal(-1, List().rk);
        Assert.DoesNotContain(List().l7!.Rows, row => row.id == id);
        Report(Duel(id, number: 1, 1020));
        Assert.InRange(List().rk, 20, 1000);               // some players have duelled since midnight
        now = now.AddDays(7);
        Assert.InRange(Answer<int, int>(done => client.GetLastRank(id, done)).Item2, 100, 3000);
        MarkPaid(id);
        // This week has only a report without a duel, so after the paid prize no new rank may
        // follow a week later.
        Report(Duel(id, number: 0, 1000));
        now = now.AddDays(7);
        Assert.Equal(99999, Answer<int, int>(done => client.GetLastRank(id, done)).Item2);
    }

    [Fact]
    public void Each_hero_has_own_rank()
    {
        var id = SignIn();
        Report(Duel(id, number: 1, 1020));
        Hub.CreateHero(1, "Woad");
        Hub.SelectPlayerStartGame(1);
        int[] places = [.. new[] { id, Hub.currentDataPlayer!.GetPVPId() }
            .Select(one => Answer<int, LeaderBoardData?>(done => client.GetLeaderBoard(one, done)).Item2!.rk)];
        // The report of the first hero gives no place to the second, though both belong to the
        // same account. If it fails, the message shows both places.
        Assert.True(places is [>= 0, -1], string.Join(' ', places));
    }

    [Fact]
    public void Console_needs_its_own_key()
    {
        var id = SignIn();
        Report(Duel(id, number: 1, 1020));
        Assert.False(Answer<bool>(done => client.SendBanUser("nobody", done)));
        Assert.True(Answer<bool>(done => client.SendBanUser(id, done)));
        Assert.Equal((405, false), Report(Duel(id, number: 2, 1040)));
        Assert.True(Answer<bool>(done => client.SendUnbanUser(id, done)));

        Assert.True(Answer<bool>(done => client.SendSetVersion(0, 20000, 10500, done)));
        // A missing answer becomes (0, 0), so the comparison fails with a message instead of an
        // exception.
        Assert.Equal((20000, 10500), Answer<VersionRequiredData?>(done => client.SendGetVersion(done)) is { } version ? (version.cv, version.fv) : default);
        Assert.Equal("", Answer<string>(done => client.SendUpdateVersion("Amiga", "1.2.3", done)));
        Assert.Equal("1.2.3", Answer<string>(done => client.SendUpdateVersion("Android", "1.2.3", done)));

        Assert.True(Answer<bool>(done => client.SendSetLock(isLock: true, done)));
        Assert.Equal(401, Answer<int, int>(done => client.GetSession(done)).Item1);
        Assert.True(ServerManager.isMaintain);
        // The console has to answer while players are locked out, or the lock couldn't be lifted
        // with it.
        Assert.True(Answer<bool>(done => client.SendSetLock(isLock: false, done)));

        client.configSercurity.consoleKey = client.configSercurity.password;  // the password of all players
        // Comes last, since the client no longer has the right console key.
        Assert.False(Answer<bool>(done => client.SendResetDB(done)));
    }

    [Fact]
    public void Fairness_of_a_duel_is_symmetric()
    {
        // The two are close in l, 20 and 22, but po is twice as large. Both directions are asked,
        // since a rule that looks only for a stronger rival would let the strong one meet the
        // weak.
        Krelo.Server.Hero weak = new() { l = 20, po = 500 }, strong = new() { l = 22, po = 1000 };
        Assert.Equal((false, false), (weak.IsFairRivalOf(strong), strong.IsFairRivalOf(weak)));
    }
}
