/*
 * Puts load on the server with invented players, in two ways. TestSever sends ladder entries,
 * while PushUserData sends battle results built from the name lists and the kinds of bots, loading
 * both if they are empty. Both run as routines spread over many frames, so the game goes on
 * meanwhile. PushUser replaces the shared endBattleData before each SendEndBattle, whose answers
 * raise the counters that PrintResult reports.
 */
using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.DevTools;

/// <summary>Ranges for the values of one kind of bot.</summary>
public sealed class DataBot
{
    /// <summary>
    /// Each array is a pair of lower and upper bound for RandomBetween, which reads both entries;
    /// the empty defaults have to be replaced before a bot is used.
    /// </summary>
    public int[] eloLifeTime = [], eloWeek = [], w = [], a = [], r = [], v = [], lv = [], bc = [], wr = [];
}

// Load tests of the server, with bots.
public sealed partial class TestServer
{
    const int LadderBots = 2000, BattlesOfBot = 400;

    public TreeSkillPVP[] listTreeSkillPVP = [];
    public List<string> listFirstName = [], listLastName = [];
    public List<DataBot> listBotData = [];

    public void LoadName()
    {
        var names = ObjectDataManager.Instance.generalGameData.allName;
        (listFirstName, listLastName) = ([.. names.firstName], [.. names.lastName]);
        Print($"{listFirstName.Count} first names, {listLastName.Count} last names");
    }

    /// <summary>Defines weak, average and strong bots.</summary>
    public void LoadBot()
    {
        listBotData =
        [
            new() { eloLifeTime = [1000, 1400], eloWeek = [1000, 1200], lv = [5, 40], w = [0, 15], a = [0, 15], r = [0, 15], v = [0, 15], bc = [1, 40],
                wr = [20, 50] },
            new() { eloLifeTime = [1400, 2200], eloWeek = [1000, 1500], lv = [40, 150], w = [15, 60], a = [15, 60], r = [15, 60], v = [15, 60], bc = [40, 300],
                wr = [35, 65] },
            new() { eloLifeTime = [2200, 4000], eloWeek = [1200, 2100], lv = [150, 499], w = [60, 149], a = [60, 149], r = [60, 149], v = [60, 149],
                bc = [300, 2000], wr = [50, 80] },
        ];
        Print($"{listBotData.Count} kinds of bots");
    }

    public void InitTree()
    {
        listTreeSkillPVP = Ladder.listTreeSkillPVP;
        Print($"{listTreeSkillPVP.Length} skills");
    }

    /// <summary>
    /// The upper bound is left out, so [5, 40] gives 5 to 39. If the bounds are equal or reversed,
    /// the lower one is the result.
    /// </summary>
    static int RandomBetween(int[] bounds) => bounds[1] <= bounds[0] ? bounds[0] : RandNumber.Random(bounds[0], bounds[1]);
    /// <summary>
    /// Draws in steps of five by dividing the bounds first: [1000, 1200] becomes [200, 240], which
    /// gives 1000 to 1195.
    /// </summary>
    static int RandomMultipleOfFive(int[] bounds) => 5 * RandomBetween([bounds[0] / 5, bounds[1] / 5]);

    public void TestSever() => Run(CreateTestData());

    static IEnumerator CreateTestData()
    {
        for (int i = 0; i < LadderBots; i++)
        {
            var hero = new DataPlayerInGamePlay
            {
                po = RandNumber.Random(1000, 10_000), id = "Test_Id" + i, n = "Test_Name_New" + i, sn = RandNumber.Random(0, 3), l = RandNumber.Random(0, 499),
                h = RandNumber.Random(0, 3),
            };
            Ladder.UpdateDataPlayer(Record.Write(hero), callback: null);
            // Two frames pass after each entry, so the 2000 entries are spread over about 4000
            // frames.
            yield return null;
            yield return null;
        }
    }

    public void PushUserData()
    {
        // MakeBattle draws from the name lists by index and would fail on empty ones; without
        // kinds of bots, PushUser would send nothing.
        if (listFirstName.Count == 0) LoadName();
        if (listBotData.Count == 0) LoadBot();
        Run(PushUser());
        Run(PrintResult());
    }

    IEnumerator PrintResult()
    {
        // Ends when taken and refused results together reach 3 * 400 = 1200, with the three kinds
        // of LoadBot, or when a second passes without a new answer. The start value -1 can't equal
        // a count, so that second condition doesn't stop the first pass.
        for (int lastCount = -1; success + failed < listBotData.Count * BattlesOfBot && lastCount != success + failed;)
        {
            lastCount = success + failed;
            yield return UtilityGame.OneSecond;
            Print($"{success} taken, {failed} refused", failed > 0);
        }
    }

    IEnumerator PushUser()
    {
        foreach (var bot in listBotData)
            for (int i = 0; i < BattlesOfBot; i++)
            {
                endBattleData = MakeBattle(bot);
                SendEndBattle();
                yield return null;
            }
    }

    public EndBattleData MakeBattle(DataBot bot)
    {
        var name = $"{listFirstName[RandNumber.Random(0, listFirstName.Count)]} {listLastName[RandNumber.Random(0, listLastName.Count)]}";
        var level = RandomBetween(bot.lv);
        var battles = RandomBetween(bot.bc);
        var rate = RandomBetween(bot.wr) / 100f;
        // Rounds down: 30 battles at a rate of 25 give 7.5, so 7 are won. The last draw below then
        // runs from 0 to 22, under the 23 that remain.
        int won = (int)(rate * battles);
        var hero = new DataPlayerInGamePlay
        {
            l = level, h = RandNumber.Random(0, 2), n = name, sn = RandNumber.Random(0, 2) == 1 ? -1 : RandNumber.Random(0, 7),
            w = RandomBetween(bot.w), a = RandomBetween(bot.a), r = RandomBetween(bot.r), v = RandomBetween(bot.v),
        };
        // Keeps the id of the previous result, so all bots report under one player. Name and level
        // were drawn once and are used both here and in the compressed hero, so the two agree.
        return new()
        {
            id = endBattleData.id, na = name, lel = RandomMultipleOfFive(bot.eloLifeTime), wel = RandomMultipleOfFive(bot.eloWeek), lv = level, bc = battles, wr = rate, bw = won,
            bs = RandomBetween([0, battles - won]), dt = StringCompressor.CompressString(Record.Write(hero)),
        };
    }
}
