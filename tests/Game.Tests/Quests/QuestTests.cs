/*
 * Checks the rules of quests and achievements directly on the managers, without menus or matches:
 * which quests a day offers, what counts towards them, and what a claim pays and stores. Tests set
 * up progress by winning stages through MapLevelManager or by writing counters and hero levels.
 * NewQuest then stands for the start of a day, and a changed precondition shows in the list only
 * after it. The helpers read live state on each call, so a test that needs earlier values must
 * copy them first.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;

namespace Krelo.Tests.Quests;

public class QuestTests : OnePlayerTest
{
    public QuestTests()
    {
        stage.Scenes.Register("scene", () => { });
        stage.Scenes.Load("scene");
        stage.Update();
    }

    static QuestManager Quests => QuestManager.Instance;
    static AchievementManager Achievements => AchievementManager.Instance;
    static AllTimeCounterData Counted => Hub.dataAccount.achievementData.allTimeCounterData;
    static List<UserQuestState> States => Hub.dataAccount.questData.allQuestState;
    /// <summary>
    /// Returns only the first match. A player has two hunting quests, so tests about those go
    /// through Hunted or an index instead.
    /// </summary>
    static UserQuestState Of(QuestType type) => States.First(state => ObjectDataManager.Instance.questData.GetQuestById(state.id)!.type == type);
    static long Soul => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.Soul);

    [Fact]
    public void New_player_gets_only_quests_that_can_be_done()
    {
        // Other tests rely on this order: they address the hunting quests as the first two states
        // and compare the progress of all four by position.
        Assert.Equal([QuestType.KillMonster, QuestType.KillMonster, QuestType.UpgardeItem, QuestType.CompleteAll], Asked);
        Assert.Equal([1, 0], Hunted);                        // the goats of stage 1-2, and the farmers of the first stages
        Assert.False(Quests.IsCanRewardDailyQuest);
    }

    /// <summary>
    /// The query is lazy and reads the states anew each time it is enumerated, so it shows the
    /// targets after the latest NewQuest.
    /// </summary>
    static IEnumerable<int> Hunted =>
        States.Where(state => ObjectDataManager.Instance.questData.GetQuestById(state.id)!.type == QuestType.KillMonster).Select(state => state.target);
    static IEnumerable<QuestType> Asked => States.Select(state => ObjectDataManager.Instance.questData.GetQuestById(state.id)!.type);

    /// <summary>Quests for unlocked features appear on the next day.</summary>
    [Theory]
    [InlineData(QuestType.Craft, 0, 5), InlineData(QuestType.WinPVP, 0, 14), InlineData(QuestType.PlayRaid, 1, 0), InlineData(QuestType.UseSkip, 0, 0)]
    public void Quests_appear_when_their_feature_is_unlocked(QuestType type, int map, int stageId)
    {
        // Recipe and shortcuts are handed out first, so that only the won stage can make the
        // difference between the two lists.
        ResourcesUtil.Instance.AddResource([new(TypeResources.Recipes, 0, 1), new(TypeResources.Resources, (int)TypeResourcesValue.Skip, 9)], save: true);
        // Two stars are not enough for the shortcut quest. Its case wins this very stage again
        // with the default stars, and only then may the quest appear.
        MapLevelManager.Instance.WinStage(0, 0, stars: 2);
        Quests.NewQuest();
        Assert.DoesNotContain(type, Asked);
        MapLevelManager.Instance.WinStage(map, stageId);
        Quests.NewQuest();
        Assert.Contains(type, Asked);
    }

    [Theory]
    [InlineData(TypeMode.PVPMode), InlineData(TypeMode.Ladder)]
    public void Duel_wins_count_in_every_duel_mode(TypeMode mode)
    {
        // This is the stage that unlocks the duel quest, as in the cases above; without it, Of
        // would find no such state.
        MapLevelManager.Instance.WinStage(0, 14);
        Quests.NewQuest();
        GameCounter.Instance.AddWinBattle(1, mode, 0, 0);
        Assert.True(Of(QuestType.WinPVP).isComplete);
    }

    /// <summary>6 and 7 are rare enemies or bosses; 24 belongs to a land that is still locked.</summary>
    [Theory]
    [InlineData("3 7 5", 5, 3), InlineData("3 5 7", 5, 3), InlineData("7", 0, 2), InlineData("rider", 0, 2), InlineData("3 5 6", 5, 3),
        InlineData("0 24", 0, 2), InlineData("2 1 5 3", 3, 1)]
    public void Hunting_quests_choose_recently_met_enemies_that_are_numerous(string finished, int few, int many)
    {
        (States[0].target, States[1].target) = (2, 2);     // as if chosen on the previous day
        // One kill each makes an enemy known. "3 7 5" yields 5 and 3, leaving out 7. "7" and
        // "rider" both yield 0 and 2, so a rare enemy and an id that isn't a number are passed
        // over alike.
        Counted.killedEnemies = [.. finished.Split(' ').Select(id => new KilledEnemyCounter(id, number: 1))];
        Quests.NewQuest();
        Assert.Equal([few, many], Hunted);
    }

    [Fact]
    public void Hunting_quests_change_their_enemies_every_day()
    {
        Counted.killedEnemies = [.. "0 1 2 3 4".Split(' ').Select(id => new KilledEnemyCounter(id, number: 1))];
        for (int stageId = 0; stageId < 9; stageId++) MapLevelManager.Instance.WinStage(0, stageId);
        // Select is lazy, so each NewQuest runs only when the assertion asks for the next day.
        // Joining to a string fixes that day's targets before the next list replaces them.
        var days = Enumerable.Range(0, 3).Select(_ =>
        {
            Quests.NewQuest();
            return string.Join(' ', Hunted);
        });
        // The third day repeats the first: only the targets of the previous day are avoided, not
        // those of earlier days.
        Assert.Equal(["4 2", "3 1", "4 2"], days);         // the most frequent enemies of the stages before 1-13
    }

    [Fact]
    public void Quest_reward_can_be_claimed_once_after_completion()
    {
        var upgrade = Of(QuestType.UpgardeItem);
        long before = Soul;
        Assert.False(Quests.ClaimQuest(upgrade.id));
        Quests.AddValueToQuest(QuestType.UpgardeItem, 2, 0);
        Assert.True(Quests.IsCanRewardDailyQuest && upgrade.isComplete);
        // The final quest counts completed quests, not claimed ones, so it already stands at 1
        // before the reward is taken.
        Assert.Equal(1, Of(QuestType.CompleteAll).value);
        Assert.True(Quests.ClaimQuest(upgrade.id));
        // With the only finished quest claimed, nothing is left to take, as the final quest is
        // still incomplete at 1.
        Assert.False(Quests.ClaimQuest(upgrade.id) || Quests.IsCanRewardDailyQuest);
        Assert.Equal(before + 2, Soul);
    }

    /// <summary>Levels gained during the day don't change the rewards.</summary>
    [Fact]
    public void Quest_rewards_depend_on_the_level_at_the_start_of_the_day()
    {
        // The second round shows that a new day takes over the new level: 30 is kept although the
        // player rises to 35, then 60 although he rises to 65.
        foreach (int level in new[] { 30, 60 })
        {
            Hub.dataPlayerCreated.bonusLevelUp = level;
            Quests.NewQuest();
            Hub.dataPlayerCreated.bonusLevelUp = level + 5;
            Assert.Equal(level, Hub.dataAccount.questData.levelRewardQuest);
        }
    }

    [Fact]
    public void Action_counts_only_for_the_matching_quest()
    {
        // Copied to an array, so that the enemies are fixed before any progress is added.
        int[] hunted = [.. Hunted];
        Quests.AddValueToQuest(QuestType.KillMonster, 2, hunted[1]);
        // No hunting quest asks for 99, so these kills must count nowhere.
        Quests.AddValueToQuest(QuestType.KillMonster, 2, 99);
        // The last 0 belongs to the final quest: two kills don't complete a hunt yet, or it would
        // stand at 1.
        Assert.Equal([0, 2, 0, 0], States.Select(state => state.value));
        Quests.AddValueToQuest(QuestType.KillMonster, 1, hunted[0]);
        Assert.Equal([1, 2, 0, 0], States.Select(state => state.value));
    }

    /// <summary>Each equipment type has achievements of its own, for which the best hero counts.</summary>
    [Fact]
    public void Equipment_achievements_use_the_best_piece_of_all_heroes()
    {
        Hub.CreateHero(1, "Ben");
        var (first, second) = (Hub.dataPlayerCreated.listPlayerCreated[0], Hub.dataPlayerCreated.listPlayerCreated[1]);
        // Each hero leads in two pieces, so neither hero's levels alone give the expected result.
        // Stored levels start at 0 and the result counts from 1: the best weapon is stored as 10
        // and reported as 11.
        first.LvWeapon = 10;
        first.LvArmor = 1;
        first.LvRing = 30;
        first.LvVong = 1;
        second.LvWeapon = 1;
        second.LvArmor = 20;
        second.LvRing = 1;
        second.LvVong = 40;
        Assert.Equal([11, 21, 31, 41],
            new[] { EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Ring, EquipmentType.Amulet }.Select(AchievementManager.GetLevelMaxEquipment));
    }

    [Fact]
    public void Final_quest_is_completed_with_all_others()
    {
        // Enemy 0 matches just the hunt for that enemy, so this loop leaves the other hunt open.
        foreach (var row in ObjectDataManager.Instance.questData.listQuest) Quests.AddValueToQuest(row.type, 100, 0);
        // Hunts advance only with their own target as the argument, hence one call for each enemy
        // on the list.
        foreach (int enemy in Hunted.ToList()) Quests.AddValueToQuest(QuestType.KillMonster, 100, enemy);
        Assert.True(Of(QuestType.CompleteAll).isComplete);
        // The final quest doesn't count itself: with four states it ends at 3.
        Assert.Equal(States.Count - 1, Of(QuestType.CompleteAll).value);
    }

    [Theory]
    [InlineData(598, 0), InlineData(599, 2)]
    public void Upgrade_quest_counts_as_done_if_equipment_is_almost_complete(int levels, int done)
    {
        var slot = Hub.dataPlayerCreated.listPlayerCreated[0];
        // The sum counts each of the four pieces from 1, while stored levels start at 0. For 599
        // the weapon is stored as 595, and the three others add 1 each, as does the weapon itself.
        slot.LvWeapon = levels - 4;
        slot.LvArmor = 0;
        slot.LvRing = 0;
        slot.LvVong = 0;
        Quests.NewQuest();
        // At 599 the new list starts the quest at 2, which is enough to complete it; at 598, one
        // level less, it starts at 0.
        Assert.Equal(done, Of(QuestType.UpgardeItem).value);
    }

    // ---- achievements

    static AchievementCsv Row(AchievementType type) => Achievements.GetListAchievementCurrent(isRefresh: true).First(row => row.type == type);

    [Fact]
    public void Claimed_step_of_an_achievement_is_replaced_by_the_next_one()
    {
        // These kills reach the first step but stay one short of the second, so the same counter
        // serves both the successful and the refused claim.
        Counted.killedEnemies = [new("1", number: 999)];
        var first = Row(AchievementType.Combative);
        long before = Soul;
        Assert.True(Achievements.ClaimAchievement(first.id));
        Assert.False(Achievements.ClaimAchievement(first.id));
        var second = Row(AchievementType.Combative);
        Assert.NotEqual(first.id, second.id);
        Assert.DoesNotContain(first, Achievements.GetListAchievementCurrent());
        Assert.False(Achievements.ClaimAchievement(second.id));   // 999 of 1000
        Assert.Equal(before + first.rewardValue, Soul);
        // Reading the stored records back shows that the claim itself saves both sides, the paid
        // souls and the claimed id. If only one were saved, a restart could lose the reward or pay
        // it twice.
        var stored = Engine.Record.Read<DataCreatePlayer>(stage.Service<Settings>().GetText(UtilityGame.DataCreatePlayerObscured));
        Assert.Equal(Soul, stored.Inventory.resources.Find(coin => coin.idItem == (int)TypeResourcesValue.Soul)!.value);
        Assert.Contains(first.id,
            Engine.Record.Read<DataAccount>(stage.Service<Settings>().GetText(UtilityGame.DataAccountObscured)).achievementData.achievementClaimed);
    }

    [Fact]
    public void Last_step_of_an_achievement_stays_in_the_list()
    {
        // The kills exceed every goal, so the loop can claim step after step until the current row
        // is already rewarded. If the last step left the list, First would throw.
        Counted.killedEnemies = [new("1", number: 100_000_000)];
        while (Row(AchievementType.Combative) is { IsRewarded: false } row) Assert.True(Achievements.ClaimAchievement(row.id));
        Assert.True(Row(AchievementType.Combative).isLastOfType);
    }

    [Fact]
    public void Rank_achievement_requires_a_rank_at_least_as_good()
    {
        var row = Row(AchievementType.RoadToGlory);
        // Better ranks are smaller numbers, so a plain comparison would accept 0 as better than
        // any required rank; it must not count.
        Counted.BestPVPRank = 0;
        Assert.False(row.IsCanReward);
        Counted.BestPVPRank = row.totalSteps;
        Assert.True(row.IsCanReward);
    }

    /// <summary>Unconfirmed achievements are reported again.</summary>
    [Fact]
    public void Confirmation_marks_only_its_own_achievement_as_reported()
    {
        var table = ObjectDataManager.Instance.listAchievement;
        // Every row starts out as reported, so the only one without the mark afterwards is the one
        // that was confirmed.
        foreach (var row in table) row.wasChange = true;
        Achievements.achievementServer.SyncAchievementSuccess(table[1]);
        Assert.Equal([table[1]], table.Where(row => !row.wasChange));
    }

    [Fact]
    public void Land_achievement_requires_its_last_stage_at_that_difficulty()
    {
        var rows = ObjectDataManager.Instance.listAchievement.Where(row => row.type == AchievementType.ObnoxiousInsect).ToList();
        MapLevelManager.Instance.WinStage(1, UtilityGame.MAX_STAGE_ID, stars: 1, TypeLevelMap.Hard);
        // The rows follow the difficulties, and the win on Hard satisfies just the second. It
        // doesn't count for the easier row before it, and a single star is enough.
        Assert.Equal([false, true, false, false, false], rows.Select(row => row.IsCanReward));
    }
}
