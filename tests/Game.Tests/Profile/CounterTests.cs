using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

public class CounterTests : ProfileTest
{
    sealed record Foe(int Kind, bool IsBoss = false, bool IsUncounted = false) : ICountedEnemy
    {
        public int GetScore() => 250;
    }

    [Fact]
    public void Beaten_enemies_count_unless_a_hero_is_only_tried()
    {
        Play();
        Counter.RegisterListener();
        foreach (var foe in new Foe[] { new(12), new(12), new(7, IsBoss: true), new(3, IsUncounted: true) })
        {
            Hub.PostEvent(EventID.SawEnemy, foe);
            Hub.PostEvent(EventID.KillEnemy, foe);
        }
        Hub.isTryingHero = true;
        Hub.PostEvent(EventID.KillEnemy, new Foe(12));
        Hub.PostEvent(EventID.SawEnemy, new Foe(40));
        Hub.isTryingHero = false;
        var all = Counter.allTimeCounterData;
        Assert.Equal((2, 1, 3, 2, 750),
            (all.GetKilledEnemy("12"), all.GetKilledEnemy("7"), all.GetAllKilledEnemies(), all.GetTotalKilledEnemyType(), all.Score));
        Assert.Equal([12, 7, 3], all.sawEnemies);
        Assert.Equal([(QuestType.KillMonster, 1, 12), (QuestType.KillMonster, 1, 12)], around.Quests);
    }

    [Fact]
    public void A_row_of_wins_over_heroes_leads_over_the_Ladder_and_past_Slips()
    {
        Play();
        foreach (var (mode, isWin) in ((TypeMode, bool)[])[(TypeMode.Ladder, true), (TypeMode.PVEMode, false), (TypeMode.PVPMode, true),
            (TypeMode.Ladder, false), (TypeMode.Ladder, true)])
            new FightEnd(mode, isWin).Tell();
        Assert.Equal(2, Counter.allTimeCounterData.HighestWinstreak);
    }

    [Fact]
    public void Battles_count_by_mode_and_bet()
    {
        Play();
        var heard = Events(EventID.UpdateAchievementProcess);
        Counter.AddPassBattle(1, TypeMode.PVPMode, 0, 50);
        Counter.AddPassBattle(1, TypeMode.PVPMode, 0, 0);
        Counter.AddPassBattle(1, TypeMode.RaidMode, 0, 0);
        Counter.AddPassBattle(1, TypeMode.PVEMode, 0, 0);
        Counter.AddWinBattle(3, TypeMode.Ladder, 10, 0);
        var all = Counter.allTimeCounterData;
        Assert.Equal((2, 1, 1, 3, 3, 5),
            (all.PassPVPBattleCount, all.PassPVPBattleInBetCount, all.PassPVEBattleCount, all.WinPVPBattleCount, all.WinPVPBattleInBetCount, heard.Count));
        Assert.Equal([(QuestType.WinPVP, 1, 0)], around.Quests);
        Counter.TrySaveBestPVPRank(5);
        Counter.TrySaveBestPVPRank(9);
        Counter.AddSpendSoul(long.MaxValue - 3);
        Counter.AddSpendSoul(10);
        Assert.Equal((5, long.MaxValue), (all.BestPVPRank, all.SpenedSoul));
    }

    [Fact]
    public void A_new_day_begins_some_counts_anew_and_both_copies_are_loaded()
    {
        Play();
        Counter.AddWatchAdsCount(9);
        Counter.TrySaveDailyBestSurvivalTime(50);
        Counter.AddShareNumber(2);
        Counter.ResetGameCounter();
        (Counter.dailyCounterData, Counter.dailyCounterDataEvent, Counter.allSlotDailyCounterData) = (new(), new(), new() { shareNumber = 7 });
        Counter.LoadValue();
        Assert.Equal((0, 9, 50, 0),
            (Counter.dailyCounterData.BestSurvivalTime, Counter.dailyCounterData.WatchAdsCount, Counter.dailyCounterDataEvent.BestSurvivalTime,
                Counter.allSlotDailyCounterData.ShareNumber));
    }

    [Fact]
    public void Time_in_the_game_counts_and_saves_now_and_then()
    {
        Counter.Init();
        Pass(5);                                            // nobody is loaded yet
        Play();
        Wallet.AddResource(Coins(TypeResourcesValue.Gold, 77), false);
        long gold = Wallet.GetResourceGold();
        Pass(11);
        Assert.InRange(Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive, 10, 12);
        Restart();
        Play();
        Assert.Equal(gold, Wallet.GetResourceGold());
        Assert.InRange(Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive, 1, 12);
    }

    [Fact]
    public void Quests_are_in_the_order_of_what_can_be_claimed()
    {
        Play();
        Data.questData.listQuest = [.. Enumerable.Range(0, 6).Select(id => new QuestElement { id = id, required = 3 })];
        List<UserQuestState> quests = [new() { id = 3 }, new() { id = 1, wasClaim = true }, new() { id = 2, value = 3 }, new() { id = 5, value = 4 }];
        quests.Sort();
        Assert.Equal([2, 5, 3, 1], quests.Select(quest => quest.id));
        Assert.Equal(0, quests[0].CompareTo(quests[0]));
    }

    [Fact]
    public void Spending_of_older_versions_becomes_the_players_money_once()
    {
        var step = Data.listAccumulateSpendData[1];
        stage.Provide<Store>(new Shop());
        Settings.SetText("SpentMoneyCounterData", $"{{\"spentMoney\":{step.require * 1.5f}}}");
        Play();
        Assert.Equal(1.5f * 99, Player.accumulateSpendLocal, 0.1f);
        Counter.LoadSpentMoneyCounterData();
        Assert.Equal(1.5f * 99, Player.accumulateSpendLocal, 0.1f);
    }

    sealed class Shop : Store
    {
        public override decimal GetPriceById(string id) => 99;
    }

    [Fact]
    public void A_pack_around_a_hero_waits_for_the_next_stage_when_all_were_passed()
    {
        Play();
        UtilityGame.currentTimeServerTimeZoneZero = today;
        var hero = Data.inAppPurchaseHero.purchaseHeroDatas[0];
        (hero.idMapUnlock, hero.idStageUnlock) = (0, 0);
        int free = hero.HeroId;
        Data.generalGameData.advancePackageData = [new() { hero = new(TypeResources.Hero, free, 1), stageConditions = [4, 14, 29] }];
        var pack = Hub.dataAccount.advancePackData;
        pack.NextPack();
        Assert.Equal((0, today.Date), (pack.indexPackCurrent, pack.dayShow!.DateTime));
        pack.NextPack();
        Assert.Equal(today.Date.AddDays(1), pack.dayShow.DateTime);
        (pack.heroSkip, pack.stageSet) = ([free], 14);
        pack.NextPack();
        Assert.Equal((29, -1, 0, true), (pack.stageSet, pack.indexPackCurrent, pack.heroSkip.Count, pack.isAutoShow));
        pack.heroSkip = [free];
        pack.NextPack();
        Assert.Equal((29, false), (pack.stageSet, pack.isAutoShow));
    }
}
