/*
 * Tests how far the server believes what players claim. Hero.Follow is given a claim, the hero
 * known before, the time and the Facts, and cuts level and power to what play could have brought.
 * The tests work out the best possible result themselves, then check that this much is accepted
 * and that larger claims end near it. The last one sends scores to a running server and reads the
 * list back.
 */
using System.Text;
using System.Text.Json;
using Krelo.Boot;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Server;
using Hero = Krelo.Server.Hero;

namespace Krelo.Tests.Online;

/// <summary>Players are believed what play can bring, and not a point more.</summary>
public sealed class BeliefTests
{
    /// <summary>
    /// Loaded once for all cases; a problem in the data fails the test through Assert.Fail.
    /// </summary>
    static readonly Facts facts = Facts.Load(Facts.Find(), Assert.Fail);
    static readonly DateTime noon = new(2027, 10, 10, 12, 0, 0);
    /// <summary>The strongest hero takes so much less than the usual time. He plays nothing but the stage that pays best, and never rests.</summary>
    const int Strongest = Facts.Quickest / 2;

    /// <summary>
    /// The highest level whose required experience is covered. Last would throw if even level 0
    /// needed more.
    /// </summary>
    static int LevelWith(double experience) => Enumerable.Range(0, Hero.MostLevels + 1).Last(level => facts.WayTo(level) <= experience);

    /// <summary>
    /// Meets a hero who claims this level, with gear at a third of it: 38 gives 12. Follow changes
    /// the claim in place, so the result holds what was believed. Without before, it is the first
    /// meeting.
    /// </summary>
    static Hero Met(int level, DateTime at, Hero? before = null)
    {
        var hero = new Hero { l = level, w = level / 3, a = level / 3, r = level / 3, v = level / 3 };
        hero.Follow(before, at, facts);
        return hero;
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(38, 5)]
    [InlineData(200, 48)]
    public void A_level_grows_as_fast_as_the_best_one_can_play_and_no_faster_than_anybody(int level, double hours)
    {
        var (before, later) = (Met(level, noon), noon.AddHours(hours));
        // Experience at the start plus that of uninterrupted play: the rate per second, times the
        // strongest hero's factor, times the seconds in these hours.
        int best = LevelWith(facts.WayTo(level) + facts.experienceASecond * Strongest * hours * 3600);
        Assert.Equal(best, Met(best, later, before).l);
        // The same number as minutes, a sixtieth of the time: the greatest claim may bring
        // something, but no more than the full hours would.
        Assert.InRange(Met(Hero.MostLevels, noon.AddMinutes(hours), before).l, level, best);
        // Without time passing, nothing is gained.
        Assert.Equal(level, Met(Hero.MostLevels, noon, before).l);
    }

    /// <summary>Regular players of these levels had won 8 and 13 rounds.</summary>
    [Theory, InlineData(38, 8), InlineData(81, 13), InlineData(499, 60)]
    public void The_Theatre_has_as_many_rounds_as_a_hero_can_stand(int level, int won) => Assert.InRange(facts.MostRounds(level), 2 * won, 20 * won);

    [Fact]
    public void Whoever_comes_from_elsewhere_or_begins_anew_is_believed()
    {
        var before = Met(300, noon);
        // A first claim of 300 has nothing to be measured against, and a fall from 300 to 0 is no
        // gain.
        Assert.Equal((300, 0), (before.l, Met(0, noon, before).l));
    }

    /// <summary>All skills as far as they go, and whichever two charms.</summary>
    [Theory, InlineData(20), InlineData(120), InlineData(499)]
    public void The_most_power_that_a_hero_can_have_is_his_and_no_more(int level)
    {
        // The managers used below need a stage with the game's parts registered.
        using var stage = new Stage(new());
        GameParts.Register(stage);
        var (data, gear) = (ObjectDataManager.Instance, Math.Min(level, Hero.MostGear));
        int[] charms = [.. data.accessoriesData.AccessoriesDataDict.Where(charm => charm.Value.levelRequired <= level + 1).Select(charm => charm.Key)];
        int best = 0;
        for (int hero = 0; hero < Hero.Heroes; hero++)
        {
            // Numbers in pairs: skill 2 becomes 200, followed by the highest level it can have
            // here.
            List<int> skills = [.. Enumerable.Range(0, data.GetSkillsConnection(hero).listSkills.Count).SelectMany(skill => new[] { skill * 100, facts.SkillAt(hero, skill, level) })];
            foreach (int one in charms)
                foreach (int other in charms.Where(other => other > one))
                    best = Math.Max(best, GameManager.Instance.GetBattlePoint(new DataPlayerInGamePlay
                        { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = skills, al = [one, 10, other, 10] }));
        }
        int Believed(int power)
        {
            var hero = new Hero { l = level, w = gear, a = gear, r = gear, v = gear, po = power };
            hero.Follow(null, noon, facts);
            return hero.po;
        }
        Assert.Equal(best, Believed(best));
        // The limit may lie above the true best, but at most at twice that.
        Assert.InRange(Believed(int.MaxValue), best, 2 * best);
    }

    // day, board, level, what he says, what he said an hour ago, whether that is so
    [Theory]
    [InlineData("2027-10-12", "score", 38, 487_400, 0, true)]              // a regular player after twelve evenings
    [InlineData("2027-10-12", "score", 81, 1_919_340, 0, true)]            // and after thirty
    [InlineData("2027-10-12", "score", 38, 4_874_000, 0, false)]
    [InlineData("2027-10-12", "score", 499, 1_000_000_000_000, 0, false)]
    [InlineData("2027-10-12", "score", 499, 106_000_000, 100_000_000, true)]
    [InlineData("2027-10-10", "pumpkins", 38, 50_000, 0, false)]
    [InlineData("2027-10-12", "pumpkins", 38, 5_000, 0, true)]
    [InlineData("2027-11-03", "pumpkins", 38, 60_000, 0, true)]
    public async Task A_list_shows_as_much_as_play_brings(string day, string board, int level, long says, long before, bool isSo)
    {
        // The day matters: 50,000 pumpkins are too many on 10 October, while 60,000 pass on 3
        // November. The server reads this variable through Clock, so changing it later moves its
        // time.
        var now = DateTime.Parse(day).AddHours(1);
        await using var server = await GameServer.Start(new() { Facts = Facts.Find(), Clock = () => now });
        using var web = new HttpClient();
        async Task<string> Ask(string route, string form)
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, server.Address + route) { Content = new StringContent(form, Encoding.UTF8, "application/x-www-form-urlencoded") };
            request.Headers.Add("ow", "the-key-of-player-number-one");
            using var reply = await web.SendAsync(request);
            return await reply.Content.ReadAsStringAsync();
        }
        Task<string> Post(long points) => Ask("/ranking/post_score", $"pa={server.Secrets.Password}&bo={board}&id=1000000000010&na=Umber&lv={level}&po={points}");
        // An earlier claim raises what is believed an hour later: 106,000,000 follows 100,000,000.
        if (before > 0) await Post(before);
        now = now.AddHours(1);
        // The reply is the same for exaggerated claims; only the list reveals what was believed.
        Assert.Equal("{\"er\":200}", await Post(says));
        using var list = JsonDocument.Parse(await Ask("/ranking/get_scores", $"bo={board}&id=1000000000010"));
        // Single fails if the player is missing or listed twice.
        long shown = list.RootElement.GetProperty("dt").EnumerateArray().Single(row => row.GetProperty("id").GetString() == "1000000000010").GetProperty("po").GetInt64();
        Assert.Equal(isSo, shown == says);
        // An exaggerated score is lowered, but the player stays on the list with at least one
        // point.
        Assert.InRange(shown, 1, says);
    }
}
