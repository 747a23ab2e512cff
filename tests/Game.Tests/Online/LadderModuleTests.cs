/*
 * Drives the client's Ladder module against the test server and calls its bot generator directly.
 * Tests on a group sign in, send the selected hero and then fetch the group, as an unknown hero is
 * answered with 502. The group is cached in the settings of the selected slot together with the
 * time of its fetch, and AgeCachedGroup rewrites that time instead of waiting. Fights go straight
 * to the server, so their effect shows in a group once the cache is 600 seconds old. Bots are
 * random, so those tests draw many and check ranges.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Client side of the Ladder: requests, cached data and bots.</summary>
public class LadderModuleTests : ServerTest
{
    ServerModuleLadder Ladder => client.ModuleLadder;
    Settings Settings => stage.Service<Settings>();

    /// <summary>
    /// The level is taken from the selected hero, so that hero has to be selected before his id is
    /// sent.
    /// </summary>
    void SendHero(string id) =>
        Assert.Equal(200, Answer<int>(done =>
            Ladder.UpdateDataPlayer(Record.Write(new DataPlayerInGamePlay { id = id, n = "Pip", l = Hub.currentDataPlayer!.Level, po = 900 }), done)));

    /// <summary>
    /// Season 2 is the one that runs at the tests' starting time.
    /// </summary>
    AllDataGroupMem GroupOf(string id, int season = 2)
    {
        var (er, group) = Answer<int, AllDataGroupMem?>(done => Ladder.GetGroupData(id, season, done));
        Assert.Equal(200, er);
        return group!;
    }

    /// <summary>Sets the age of the cached group.</summary>
    void AgeCachedGroup(int seconds) => Settings.SetRecord(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId, new TimeInGame(Time.LocalNow.AddSeconds(-seconds)));

    /// <summary>
    /// The first id is the fighter and did his rival. The result is the server's code.
    /// </summary>
    int Fight(string id, string rival) => Answer<int>(done => Ladder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = id, did = rival }), done));

    [Fact]
    public void Ladder_group_is_cached_and_its_bots_stay_for_the_season()
    {
        var id = SignIn();
        // The server doesn't know the hero until SendHero has run.
        Assert.Equal(502, Answer<int, AllDataGroupMem?>(done => Ladder.GetGroupData(id, 2, done)).Item1);
        SendHero(id);
        var group = GroupOf(id);
        Assert.Equal((50, 50), (group.ldtu.Count, group.ldtu.Select(member => member.dt.n).Distinct().Count()));
        Assert.Equal(UtilityGame.MAX_HERO, group.ldtu.Select(member => member.dt.h).Distinct().Count());

        Assert.Equal(200, Fight(id, group.lbid[0]));
        // At 595 seconds the cached group still counts: the fight is missing and all 50 turns are
        // left. At 600 it is fetched again and shows the win and 49 turns.
        AgeCachedGroup(595);
        Assert.Equal((0, 50), (GroupOf(id).ldid.Count, Hub.currentDataPlayer!.numTurnBattleLadder));
        AgeCachedGroup(600);
        var later = GroupOf(id);
        Assert.Equal((49, group.lbid[0]), (Hub.currentDataPlayer!.numTurnBattleLadder, later.ldtu[^1].dtl.id));  // the beaten member is last
        // Compared without regard to order, because the beaten member has moved to the end.
        Assert.Equal(Texts(group), Texts(later));

        now = now.AddDays(30);
        Assert.True(Settings.Has(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId));
        // The answer 502 also removes the time of the cached group, and without it the next
        // request goes to the server.
        Assert.Equal(502, Fight("1234567890120", ""));     // an unknown player's group is requested again
        Assert.False(Settings.Has(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId));
        Assert.Equal((int)ErrorCode.Season_Over, Fight(id, group.lbid[1]));

        static IEnumerable<string> Texts(AllDataGroupMem group) => group.ldtu.Select(member => Record.Write(member)).Order();
    }

    /// <summary>A hero's season is found even if its slot and its position in the list differ.</summary>
    [Fact]
    public void Each_hero_has_own_ladder_season()
    {
        SignIn();
        foreach (int hero in new[] { 1, 2 }) Hub.CreateHero(hero, $"{hero}");
        Hub.RemovePlayer(1);
        // Selects the hero and returns his id. The cache belongs to the selected slot, so this
        // also decides which group AgeCachedGroup and GroupOf work on.
        string Play(int place)
        {
            Hub.SelectPlayerStartGame(place);
            return Hub.currentDataPlayer!.GetPVPId();
        }
        (int, int, int) Stand(int place) => (GroupOf(Play(place)).pdt.wi, Ladder.Wins, Hub.currentDataPlayer!.NumberTurnLadderAvailable);
        foreach (int place in new[] { 0, 1 }) SendHero(Play(place));
        var rivals = GroupOf(Play(0)).lbid;
        for (int win = 0; win < 2; win++) Assert.Equal(200, Fight(Play(0), rivals[win]));
        // Hero 0 was selected last, so it is his cache that grows old.
        AgeCachedGroup(601);
        // Wins according to the server, wins counted by the client and turns left: two fights
        // leave 48 of 50. The other hero's figures must not move.
        Assert.Equal((2, 2, 48), Stand(0));
        Assert.Equal((0, 0, 50), Stand(1));
        Assert.Equal(200, Fight(Play(1), rivals[0]));
        AgeCachedGroup(601);
        Assert.Equal((1, 1, 49), Stand(1));
        Assert.Equal((2, 2, 48), Stand(0));
        var first = Play(0);
        Play(1);
        // The second hero is selected while a win of the first is confirmed. It raises the first
        // one's count from 2 to 3 and leaves the 1 of the selected hero alone.
        Assert.Equal((3, 1), (Ladder.CountWin(rivals[2], first), Ladder.Wins));  // confirmation of the other hero's last fight
    }

    [Fact]
    public void Bots_wear_other_charms_of_the_same_rarity_at_similar_levels()
    {
        var charms = ObjectDataManager.Instance.accessoriesData.AccessoriesDataDict;
        // Charms are a flat list of id and level in turn, here two ids of the same rarity, both at
        // level 4.
        int[] worn = [.. charms.Where(charm => (int)charm.Value.rarity == 1).Take(2).SelectMany(charm => (int[])[charm.Key, 4])];
        for (int bot = 0; bot < 20; bot++)
        {
            var theirs = ServerModuleLadder.GetRandomAccessories(worn, UtilityGame.MAX_HERO_LEVEL, hero: 0);
            Assert.Equal(worn.Length, theirs.Count);
            // Even positions hold ids, so this compares the two charms: a bot must not wear the
            // same one twice.
            Assert.NotEqual(theirs[0], theirs[2]);
            for (int i = 0; i < theirs.Count; i += 2)
            {
                Assert.Equal(1, (int)charms[theirs[i]].rarity);
                // Level 4 may become anything from one lower to two higher.
                Assert.InRange(theirs[i + 1], 3, 6);
            }
        }
    }

    [Fact]
    public void Friends_are_in_each_other_s_ladder_group()
    {
        var id = SignIn();
        SendHero(id);
        var before = GroupOf(id);
        // Beats a bot before the friend arrives, to see later that beaten bots aren't the ones to
        // make room.
        Assert.Equal(200, Fight(id, before.lbid[^1]));

        var own = (Account.Instance.id, Account.Instance.key);
        Account.Instance.id = "123456789012";
        Account.Instance.key = new('y', 32);
        var friend = SignIn();
        SendHero(friend);
        AgeCachedGroup(601);
        // A player who joins finds his friend first in his group, which still has 50 members.
        Assert.Equal((50, id), (GroupOf(friend).ldtu.Count, GroupOf(friend).ldtu[0].dtl.id));

        ((Account.Instance.id, Account.Instance.key), var theirs) = (own, (Account.Instance.id, Account.Instance.key));
        SignIn();
        AgeCachedGroup(601);
        var after = GroupOf(id);
        Assert.Equal((50, friend), (after.ldtu.Count, after.ldtu[0].dtl.id));
        Assert.Contains(before.lbid[^1], after.lbid);      // beaten bots stay
        // The group stays at 50, so exactly one bot had to leave for the friend.
        var gone = Assert.Single(before.lbid.Except(after.lbid));
        Assert.DoesNotContain(after.ldtu, member => member.dtl.id == gone);
        Assert.Equal(200, Fight(id, gone));                // the fight may have begun before
        Assert.Equal(200, Fight(id, friend));
        AgeCachedGroup(601);
        // The three wins are the early bot, the one that left the group and the friend, who was
        // beaten last and so ends the list.
        Assert.Equal((50, 3, friend), (GroupOf(id).ldtu.Count, GroupOf(id).pdt.wi, GroupOf(id).ldid[^1]));

        // One hour after the end of season 2. Both groups and standings start afresh, but friends
        // still meet.
        now = new(2027, 3, 6, 1, 0, 0);                    // next season, in which both start without wins
        (Account.Instance.id, Account.Instance.key) = theirs;
        SignIn();
        AgeCachedGroup(601);
        var next = GroupOf(friend, 3).ldtu;
        Assert.Equal((50, id, 0), (next.Count, next[0].dtl.id, next[0].dtl.wi));
    }

    [Fact]
    public void Season_lists_and_rewards_are_reported()
    {
        var id = SignIn();
        var (er, season) = Answer<int, TimeAndSesionLadder?>(Ladder.GetTimeEndLadder);
        // Times are texts of year, month, day, hour, minute and second, so this season lasts three
        // days.
        Assert.Equal((200, 2, "20270303000000", "20270306000000"), (er, season!.ss, season.ts, season.te));
        // First 502 for an unknown hero, then 404 for one who is known but has no earlier season
        // to be rewarded for.
        Assert.Equal(502, Answer<int, string?>(done => Ladder.GetRewardedLadder(id, done)).Item1);
        SendHero(id);
        Assert.Equal(404, Answer<int, string?>(done => Ladder.GetRewardedLadder(id, done)).Item1);
        Assert.Equal(404, Answer<int>(done => Ladder.CheckOnLadderBefore(id, done)));
        var rewards = Answer<int, AllRewardLadder?>(Ladder.GetAllRewardedLadder).Item2!;
        Assert.Equal(ObjectDataManager.Instance.generalGameData.listRankLadder.Select(step => step.rankReward), rewards.dt!.Select(step => step.lp));
        var lists = Answer<int, DataLeaderBoardTabResult?>(Ladder.GetLeaderBoardLadder).Item2!;
        Assert.Equal((50, 50, 50), (lists.bpl.dt.Length, lists.wll.dt.Length, lists.bpcl.dt.Length));
    }

    /// <summary>
    /// A bot's level lies between about 0.7 and 1.3 times the player's: 54 gives 38 to 69. At 4
    /// there is no spread, and the row for 499 goes no higher than 499.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 4, 0)]
    [InlineData(10, 7, 12, 4)]
    [InlineData(54, 38, 69, 20)]
    [InlineData(499, 350, 499, 20)]
    public void Bots_are_about_as_strong_as_the_player(int level, int least, int most, int skills)
    {
        SignIn();
        var charm = ObjectDataManager.Instance.accessoriesData.AccessoriesDataDict.Values.First(row => row.rarity == RarityType.COMMON);
        // The charms are pairs of id and level. Step 3 is more than season 2 allows, so that the
        // limit shows in the result.
        var template = new DataUser { dt = new() { l = level, w = 148, e = 95, al = [charm.id, 9, -1, -1] }, dtl = new() { rk = 3 } };
        for (int i = 0; i < 200; i++)
        {
            // The var pattern matches whatever the call returns. It is there to name the bot so
            // that both its parts can be taken from one draw.
            var (hero, place) = Ladder.GetBotRandom(template, "r1", i, season: 2) is var bot ? (bot.dt, bot.dtl) : default;
            Assert.InRange(hero.l, least, most);
            Assert.InRange(hero.w, 143, UtilityGame.MAX_EQUIPMENT_LEVEL);
            Assert.InRange(hero.e, 75, 98);
            Assert.InRange(Ladder.GetSkill(level).Count, 0, skills);
            Assert.Equal((2, 0), (place.rk, place.wa));    // steps are limited by the number of the season
            Assert.True(hero.po > 0);
            Assert.All(hero.sl.Chunk(2), skill => Assert.InRange(skill[1], 1, level < 100 ? 4 : 10));  // only skills that the level allows
            Assert.All(hero.al.Chunk(2), pair => Assert.True(AccessoriesHelper.GetAccessoryData(pair[0]).levelRequired < hero.l && pair[1] <= 10));
        }
    }

    /// <summary>Each level of a skill more than doubles the damage.</summary>
    [Theory]
    [InlineData(3, 3)]
    [InlineData(0, 1)]
    public void Bots_have_no_higher_skills_than_the_player(int best, int most)
    {
        SignIn();
        // Skills are pairs of id and level, so the levels are 1, best and 2. With best = 0 the
        // player has no skills at all.
        var template = new DataUser { dt = new() { l = 55, w = 15, sl = best > 0 ? [0, 1, 1000, best, 400, 2] : [] }, dtl = new() };
        var levels = Enumerable.Range(0, 50).SelectMany(i => Ladder.GetBotRandom(template, "r1", i, season: 2).dt.sl.Chunk(2)).Select(skill => skill[1]);
        // Equality over 50 bots shows both that the limit holds and that it is reached: 3 for a
        // player whose best is 3, and 1 for one without skills.
        Assert.Equal(most, levels.Max());
    }

    /// <summary>Power is compared for the same kind of hero.</summary>
    [Theory]
    [InlineData(11, 7, 0)]
    [InlineData(39, 13, 1)]
    [InlineData(79, 20, 1), InlineData(79, 20, 2)]
    public void Power_of_bots_is_within_a_tenth_of_the_player_s(int level, int gear, int hero)
    {
        SignIn();
        var template = new DataUser { dt = new() { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = [0, 2, 100, 2] }, dtl = new() };
        Assert.All(Enumerable.Range(0, 200), i =>
        {
            var bot = Ladder.GetBotRandom(template, "r1", i, season: 2).dt;
            // A hero of the bot's kind, with the bot's skills and charms but the player's level
            // and gear. What remains between the two powers comes from level and gear alone, and
            // it has to stay within 0.89 to 1.11.
            float equal = Hub.GetBattlePoint(new() { h = bot.h, l = level, w = gear, a = gear, r = gear, v = gear, sl = bot.sl, al = bot.al });
            Assert.InRange(bot.po / equal, 0.89f, 1.11f);
        });
    }

    /// <summary>The data come from other players.</summary>
    [Fact]
    public void Invalid_members_of_a_group_are_corrected()
    {
        SignIn();
        // The first two members have no hero and are dropped. The third is kept with its values
        // corrected: kind 77 becomes 0, level 9999 the highest one, gear -4 becomes 0, a missing
        // name an empty one, and the unusable skills and charms are removed.
        var text = """{"ldtu":[null,{"dt":null},{"dt":{"h":77,"l":9999,"w":-4,"sl":[99900,1,100],"al":[123456,3],"n":null},"dtl":{"id":"a","rk":99,"wi":-1}}],"pdt":null,"ldid":null,"lbid":[null]}""";
        Settings.SetText(UtilityGame.KeyGroupLadder + Hub.selectedSlotId, StringCompressor.CompressString(text));
        // An age of zero makes the text count as a fresh group, so it is read from the settings
        // and the server isn't asked.
        AgeCachedGroup(0);
        var member = Assert.Single(GroupOf("1").ldtu);
        Assert.Equal((0, UtilityGame.MAX_HERO_LEVEL, 0, 0, 0, ""),
            (member.dt.h, member.dt.l, member.dt.w, member.dt.sl.Count, member.dt.al.Count, member.dt.n));
        // Step 99 becomes the last existing step, and wins can't be less than 0.
        Assert.Equal((LadderSteps.Count - 1, 0), (member.dtl.rk, member.dtl.wi));
    }

    [Fact]
    public void Beaten_members_are_sorted_last()
    {
        var group = new AllDataGroupMem { ldtu = [Of("A"), Of("B"), Of("C")], ldid = ["A", "B"] };
        ServerModuleLadder.SortAllGroupData(group);
        // C is unbeaten and comes first. The beaten ones follow in reverse order of their defeat,
        // so A, beaten first, is last.
        Assert.Equal("CBA", string.Concat(group.ldtu.Select(member => member.dtl.id)));

        static DataUser Of(string id) => new() { dtl = new() { id = id } };
    }

    [Fact]
    public void Closed_server_leaves_the_cached_group()
    {
        var id = SignIn();
        SendHero(id);
        var group = GroupOf(id);
        Config.Instance.SetHosts("http://127.0.0.1:1");
        AgeCachedGroup(601);
        // An unreachable server gives 999 and no group, but the cached one must survive this.
        Assert.Equal((999, null), Answer<int, AllDataGroupMem?>(done => Ladder.GetGroupData(id, 2, done)));
        Config.Instance.SetHosts(server.Address);
        Assert.True(Answer<bool>(done => client.SendSetLock(isLock: true, done)));
        // The server is locked now and the cached group is over 600 seconds old, yet GroupOf gets
        // its 200 and all members. Other requests report the lock as 401.
        Assert.Equal(group.ldtu.Count, GroupOf(id).ldtu.Count);
        Assert.Equal((401, null), Answer<int, TimeAndSesionLadder?>(Ladder.GetTimeEndLadder));
        Assert.Equal(401, Fight(id, group.lbid[0]));       // not the end of the season
    }
}
