/*
 * Checks how battles, kills, spending and play time end up in the counters, and how quests, the
 * statistics page and the hero package use them. Play loads a profile; what a test needs at
 * loading, such as a store or an old record, must be provided before it. Counter, Player, Hub and
 * Data are shared by the code under test, so the tests change them directly and read the results
 * there. Quests reported by the counters are collected in profileNeeds.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

public class CounterTests : ProfileTest
{
    /// <summary>
    /// Stands for an enemy in the hub's events. The kind is the number under which kills are looked
    /// up, as text, and sightings are listed.
    /// </summary>
    sealed record Foe(int Kind, bool IsBoss = false, bool IsUncounted = false) : ICountedEnemy
    {
        /// <summary>
        /// The same for all kinds, so the total score shows how many kills were counted: 3 × 250 =
        /// 750.
        /// </summary>
        public int GetScore() => 250;
    }

    [Fact]
    public void Defeated_enemies_are_counted_except_in_hero_trials()
    {
        Play();
        // The counter learns of enemies through events, so it has to listen before the first one
        // is posted.
        Counter.RegisterListener();
        foreach (var foe in new Foe[] { new(12), new(12), new(7, IsBoss: true), new(3, IsUncounted: true) })
        {
            Hub.PostEvent(EventID.SawEnemy, foe);
            Hub.PostEvent(EventID.KillEnemy, foe);
        }
        // While a hero is tried out, neither the third kill of kind 12 nor the sight of kind 40
        // may leave a trace.
        Hub.isTryingHero = true;
        Hub.PostEvent(EventID.KillEnemy, new Foe(12));
        Hub.PostEvent(EventID.SawEnemy, new Foe(40));
        Hub.isTryingHero = false;
        var all = Counter.allTimeCounterData;
        Assert.Equal((2, 1, 3, 2, 750),
            (all.GetKilledEnemy("12"), all.GetKilledEnemy("7"), all.GetAllKilledEnemies(), all.GetTotalKilledEnemyType(), all.Score));
        // A kind is listed once however often it is seen, and the uncounted foe is listed too
        // although its kill is not counted.
        Assert.Equal([12, 7, 3], all.sawEnemies);
        // Only the two ordinary kills reach the quests; the boss and the uncounted foe do not.
        Assert.Equal([(QuestType.KillMonster, 1, 12), (QuestType.KillMonster, 1, 12)], profileNeeds.Quests);
    }

    [Fact]
    public void Winning_streak_spans_duels_and_Ladder_and_ignores_the_campaign()
    {
        Play();
        // The Ladder win and the duel win make a streak of 2, as the lost campaign stage between
        // them is ignored. The lost Ladder fight ends it, and the last win starts again at 1. Were
        // the stage counted, the highest would be 1.
        foreach (var (mode, isWin) in ((TypeMode, bool)[])[(TypeMode.Ladder, true), (TypeMode.PVEMode, false), (TypeMode.PVPMode, true),
            (TypeMode.Ladder, false), (TypeMode.Ladder, true)])
            new FightEnd(mode, isWin).Report();
        Assert.Equal(2, Counter.allTimeCounterData.HighestWinstreak);
    }

    [Fact]
    public void Battles_are_counted_by_mode_and_bet()
    {
        Play();
        var heard = Events(EventID.UpdateAchievementProcess);
        // The last two arguments are the bets in cinnabar and gold; a battle counts as a bet if
        // one of them is above 0.
        Counter.AddPassBattle(1, TypeMode.PVPMode, 0, 50);
        Counter.AddPassBattle(1, TypeMode.PVPMode, 0, 0);
        Counter.AddPassBattle(1, TypeMode.RaidMode, 0, 0);
        Counter.AddPassBattle(1, TypeMode.PVEMode, 0, 0);
        Counter.AddWinBattle(3, TypeMode.Ladder, 10, 0);
        var all = Counter.allTimeCounterData;
        // The raid changes none of these counts but still announces progress, hence five events
        // for five calls.
        Assert.Equal((2, 1, 1, 3, 3, 5),
            (all.PassPVPBattleCount, all.PassPVPBattleInBetCount, all.PassPVEBattleCount, all.WinPVPBattleCount, all.WinPVPBattleInBetCount, heard.Count));
        // Three wins reported in one call advance the quest by 1, not by 3.
        Assert.Equal([(QuestType.WinPVP, 1, 0)], profileNeeds.Quests);
        Counter.TrySaveBestPVPRank(5);
        // A lower rank is better, so 9 must not replace 5.
        Counter.TrySaveBestPVPRank(9);
        Counter.AddSpendSoul(long.MaxValue - 3);
        // The sum would exceed the range of long and must stop at its maximum instead of turning
        // negative.
        Counter.AddSpendSoul(10);
        Assert.Equal((5, long.MaxValue), (all.BestPVPRank, all.SpenedSoul));
    }

    /// <summary>Compares all counters before and after each action, so that an action that changes a wrong counter is found.</summary>
    [Fact]
    public void Each_action_changes_only_its_own_counters()
    {
        stage.Provide<Store>(new Shop());
        Play();
        // The row for pumpkins expects them to be counted, so the event must not be over. In the
        // table below, Counts names each field that may change and by how much, in the order of
        // CounterValues; an empty text means that nothing may change.
        Hub.isEndHaloweenEvent = false;
        (string Deed, Action<int> Do, string Counts)[] deeds =
        [
            ("a duel for gold", n => Counter.AddPassBattle(n, TypeMode.PVPMode, 0, 50), "passPVPBattleCount 7 passPVPBattleInBetCount 7 joinedBattesArena 7"),
            ("a duel for nothing", n => Counter.AddPassBattle(n, TypeMode.PVPMode, 0, 0), "passPVPBattleCount 7 joinedBattesArena 7"),
            ("a duel for cinnabar", n => Counter.AddPassBattle(n, TypeMode.PVPMode, 5, 0), "passPVPBattleCount 7 passPVPBattleInBetCount 7 joinedBattesArena 7"),
            ("the Ladder", n => Counter.AddPassBattle(n, TypeMode.Ladder, 0, 0), "passPVPBattleCount 7 joinedBattesArena 7"),
            ("a stage", n => Counter.AddPassBattle(n, TypeMode.PVEMode, 0, 0), "passBattleCount 7"),
            ("a raid", n => Counter.AddPassBattle(n, TypeMode.RaidMode, 0, 0), ""),
            ("a won duel for gold", n => Counter.AddWinBattle(n, TypeMode.PVPMode, 0, 50), "winPVPBattleCount 7 winPVPBattleInBetCount 7"),
            ("a won duel for nothing", n => Counter.AddWinBattle(n, TypeMode.PVPMode, 0, 0), "winPVPBattleCount 7"),
            ("a won stage", n => Counter.AddWinBattle(n, TypeMode.PVEMode, 0, 0), "winBattleCount 7"),
            ("a won raid", n => Counter.AddWinBattle(n, TypeMode.RaidMode, 0, 0), ""),
            ("a won duel today", Counter.AddDailyWinPVPBattleCounter, "today.winPVPBattleCount 7 list.winPVPBattleCount 7"),
            ("score", n => Counter.AddScores(n, 2), "score 14"),
            ("cinnabar", n => Counter.AddUsedResourceAmount(TypeResourcesValue.Soul, n), "spenedSoul 7"),
            ("gold", n => Counter.AddUsedResourceAmount(TypeResourcesValue.Gold, n), ""),
            ("films", Counter.AddWatchAdsCount, "today.watchAdsCount 7"),
            ("sharing", Counter.AddShareNumber, "shareNumber 7"),
            ("inviting", Counter.AddInviteNumber, "inviteNumber 7"),
            ("pumpkins", Counter.AddPumpkins, "pumkinScore 7"),
            ("the prices of the tables", n => Counter.AddSpendMoney(n), "spentMoney 7"),
            ("the counters of another hero", n => Hub.dataAccount.achievementData.AddCounter(CountersWith(n)),
                "spenedSoul 7 passBattleCount 7 winBattleCount 7 passPVPBattleCount 7 winPVPBattleCount 7 passPVPBattleInBetCount 7 winPVPBattleInBetCount 7 winBetTimes -357 totalPlayedTimeMinutes 7"),
            ("surviving", Counter.TrySaveDailyBestSurvivalTime, "today.bestSurvivalTime 4 list.bestSurvivalTime 4"),
        ];
        foreach (var (deed, tell, counts) in deeds)
        {
            // Taken anew for each deed, so what earlier rows added does not matter.
            var before = CounterValues();
            // Two different amounts tell adding from replacing: a sum grows by 7, a best value
            // only reaches 4, and a score with the factor 2 grows by 14.
            tell(3);
            tell(4);
            var more = CounterValues().Where(figure => figure.Value != before[figure.Key]).Select(figure => $"{figure.Key} {figure.Value - before[figure.Key]}");
            // The deed is put into both texts only so that a failure names the row.
            Assert.Equal($"{deed}: {counts}", $"{deed}: {string.Join(' ', more)}");
        }
    }

    static AllTimeCounterData CountersWith(int value)
    {
        var counters = new AllTimeCounterData();
        // Fills the public int and long fields found by reflection, so a newly added counter takes
        // part without a change here. Fields of other types keep their defaults.
        foreach (var field in typeof(AllTimeCounterData).GetFields().Where(field => field.FieldType == typeof(int) || field.FieldType == typeof(long)))
            field.SetValue(counters, Convert.ChangeType(value, field.FieldType));
        return counters;
    }

    /// <summary>
    /// Reads the public number fields of six records into one table. The two daily records share
    /// field names and therefore need prefixes; ToDictionary throws if the others ever get a name
    /// in common.
    /// </summary>
    static Dictionary<string, double> CounterValues() => new (string Name, object Record)[]
    {
        ("", Counter.allTimeCounterData), ("today.", Counter.dailyCounterData), ("list.", Counter.dailyCounterDataEvent), ("", Counter.allSlotDailyCounterData),
        ("", Counter.allTimeAllSlotCounterData), ("", Counter.spentMoneyCounter),
    }.SelectMany(part => part.Record.GetType().GetFields().Where(field => field.FieldType.IsPrimitive && field.FieldType != typeof(bool))
        .Select(field => (part.Name + field.Name, Convert.ToDouble(field.GetValue(part.Record))))).ToDictionary();

    /// <summary>Money spent always counts towards the membership, and towards the winter event only while it runs.</summary>
    [Theory, InlineData(true, 0), InlineData(false, 5)]
    public void Money_counts_for_the_winter_event_only_while_it_runs(bool isOver, float ofSnow)
    {
        stage.Provide<Store>(new Shop());
        Play();
        Hub.isEndNoelEvent = isOver;
        Counter.AddSpendLocalMoney(5);
        // The gift code is worth the store's price of 99 for each of the two, so the membership
        // gets 5 + 2 × 99 = 203. The event gets only the 5 spent directly.
        Counter.AddSpendLocalMoneyWithGifeCode(2);
        Assert.Equal((203, ofSnow), (Player.accumulateSpendLocal, Player.accumulateSpendLocalEvent));
    }

    /// <summary>Each counter has its own value, so that the name of the displayed one is known.</summary>
    [Fact]
    public void Statistics_page_shows_the_right_counters()
    {
        Play();
        var counters = typeof(AllTimeCounterData).GetFields().Where(field => field.FieldType == typeof(int)).ToList();
        // Values start at 1, so that 0 means a figure is not taken from one of these counters. A
        // displayed value v leads back to the counter at index v - 1.
        foreach (var (i, counter) in counters.Index()) counter.SetValue(Counter.allTimeCounterData, i + 1);
        var shown = typeof(DataPersonalRecord).GetProperties().Where(figure => figure.PropertyType == typeof(int))
            .Select(figure => (figure.Name, Value: (int)figure.GetValue(Hero.dataPersonalRecord)!)).Where(figure => figure.Value > 0)
            .Select(figure => $"{figure.Name} {counters.ElementAtOrDefault(figure.Value - 1)?.Name}");
        // The pairs also fix sources whose names differ, such as WinBetTimes, which shows
        // winPVPBattleInBetCount.
        Assert.Equal(["TotalPlayedTimeMinutes totalPlayedTimeMinutes", "TotalStagePassed passBattleCount", "HighestCombo highestCombo", "HighestElo highestElo",
            "JoinedBattesArena joinedBattesArena", "WinBattlesArena winPVPBattleCount", "WinBetTimes winPVPBattleInBetCount",
            "HighestWinStreak highestWinstreak"], shown);
    }

    /// <summary>
    /// Places count from 0 through all maps with 15 stages each: 14 is the last stage of the first
    /// map, "1-15", and 17 is 15 + 2, "2-3". Gaps are allowed, as the furthest stage won decides.
    /// Without a win the page names "1-1".
    /// </summary>
    [Theory, InlineData("1-1"), InlineData("1-1", 0), InlineData("1-15", 0, 14), InlineData("2-1", 0, 14, 15), InlineData("2-3", 0, 15, 17)]
    public void Statistics_page_names_the_last_stage_won(string name, params int[] won)
    {
        Play();
        Player.listDataMap = [new(), new()];
        foreach (int place in won) Player.listDataMap[place / 15].UpdateDataState(TypeLevelMap.Normal, place % 15, 1, 9, 9, 1, 0);
        // The space before the name keeps "1-1" from matching the end of a name such as "11-1".
        Assert.EndsWith(" " + name, Hero.dataPersonalRecord.HighestMapPassed);
    }

    [Fact]
    public void Daily_reset_clears_only_daily_counters()
    {
        Play();
        Counter.AddWatchAdsCount(9);
        Counter.TrySaveDailyBestSurvivalTime(50);
        Counter.AddShareNumber(2);
        Counter.ResetGameCounter();
        // Replaces the records in memory, so the 9 and the 50 expected below can only come from
        // storage. The 7 likewise has to be overwritten by a loaded 0.
        Counter.dailyCounterData = new();
        Counter.dailyCounterDataEvent = new();
        Counter.allSlotDailyCounterData = new() { shareNumber = 7 };
        Counter.LoadValue();
        // The reset clears the best time of the day and the shares, but keeps the films watched
        // and the best time in the event's record.
        Assert.Equal((0, 9, 50, 0),
            (Counter.dailyCounterData.BestSurvivalTime, Counter.dailyCounterData.WatchAdsCount, Counter.dailyCounterDataEvent.BestSurvivalTime,
                Counter.allSlotDailyCounterData.ShareNumber));
    }

    [Fact]
    public void Play_time_counts_toward_online_gifts_and_triggers_autosave()
    {
        Counter.Init();
        RunFor(5);                                            // the profile isn't loaded yet
        Play();
        // Not saved here, so the gold can survive the restart only through the autosave.
        Wallet.AddResource(Coins(TypeResourcesValue.Gold, 77), save: false);
        long gold = Wallet.GetResourceGold();
        RunFor(11);
        // The five seconds before the profile was loaded must not count; with them it would be
        // about 16.
        Assert.InRange(Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive, 10, 12);
        Restart();
        Play();
        Assert.Equal(gold, Wallet.GetResourceGold());
        // Time since the last autosave may be lost, so only some of it has to be there.
        Assert.InRange(Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive, 1, 12);
    }

    [Fact]
    public void Claimable_quests_are_sorted_first()
    {
        Play();
        Data.questData.listQuest = [.. Enumerable.Range(0, 6).Select(id => new QuestElement { id = id, required = 3 })];
        // With 3 required, quests 2 and 5 can be claimed, 3 is unfinished and 1 is already
        // claimed; they are expected in this order of groups. List.Sort is not stable, so the
        // order of 2 before 5 must come from the comparison itself.
        List<UserQuestState> quests = [new() { id = 3 }, new() { id = 1, wasClaim = true }, new() { id = 2, value = 3 }, new() { id = 5, value = 4 }];
        quests.Sort();
        Assert.Equal([2, 5, 3, 1], quests.Select(quest => quest.id));
        Assert.Equal(0, quests[0].CompareTo(quests[0]));
    }

    [Fact]
    public void Spending_from_older_versions_is_converted_once()
    {
        var step = Data.listAccumulateSpendData[1];
        stage.Provide<Store>(new Shop());
        // Written before Play, since the conversion happens while the profile loads. One and a
        // half times the requirement of the step becomes one and a half times the store's price of
        // 99, which is 148.5.
        Settings.SetText("SpentMoneyCounterData", $"{{\"spentMoney\":{step.require * 1.5f}}}");
        Play();
        Assert.Equal(1.5f * 99, Player.accumulateSpendLocal, 0.1f);
        // Loading again must not add the converted amount a second time, which would give 297.
        Counter.LoadSpentMoneyCounterData();
        Assert.Equal(1.5f * 99, Player.accumulateSpendLocal, 0.1f);
    }

    sealed class Shop : Store
    {
        /// <summary>
        /// One price for all ids, on which the expected sums of 203 and 148.5 rest.
        /// </summary>
        public override decimal GetPriceById(string id) => 99;
    }

    [Fact]
    public void Hero_package_waits_for_the_next_stage_after_all_were_skipped()
    {
        Play();
        UtilityGame.currentTimeServerTimeZoneZero = today;
        var hero = Data.inAppPurchaseHero.purchaseHeroDatas[0];
        (hero.idMapUnlock, hero.idStageUnlock) = (0, 0);
        int free = hero.HeroId;
        // A single package with three stage conditions, so skipping its hero means that all
        // packages are skipped.
        Data.generalGameData.advancePackageData = [new() { hero = new(TypeResources.Hero, free, 1), stageConditions = [4, 14, 29] }];
        var pack = Hub.dataAccount.advancePackData;
        pack.NextPack();
        Assert.Equal((0, today.Date), (pack.indexPackCurrent, pack.dayShow!.DateTime));
        // With only one package, the next one is the same again, shown a day later.
        pack.NextPack();
        Assert.Equal(today.Date.AddDays(1), pack.dayShow.DateTime);
        pack.heroSkip = [free];
        pack.stageSet = 14;
        pack.NextPack();
        // Stage 29 follows 14 in the conditions. The list of skipped heroes is emptied for the new
        // round, and -1 means that no package is chosen yet.
        Assert.Equal((29, -1, 0, true), (pack.stageSet, pack.indexPackCurrent, pack.heroSkip.Count, pack.isAutoShow));
        pack.heroSkip = [free];
        pack.NextPack();
        // No condition follows 29, so the stage stays and the package no longer shows itself.
        Assert.Equal((29, false), (pack.stageSet, pack.isAutoShow));
    }
}
