/*
 * Completes the daily quests and every achievement step through the deeds of the base class, and
 * checks that each can be claimed only after completion and only once. The two ActionFor overloads
 * translate a type into a deed; the tests repeat it until the live quest state or achievement row
 * reports completion, then claim. All of this works on the shared singletons, so a deed may also
 * advance quests or achievements other than the tested one. Since one red dot stands for all of
 * them, the tests claim the other rewards before they read it. Begin has to run first, because the
 * dot is read from the main menu.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.HeroRooms;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;

namespace Krelo.Tests.Quests;

/// <summary>Completes every quest and every achievement by performing the required actions.</summary>
[Trait("Takes", "long")]
public class QuestActionTests : QuestActionsTest
{
    /// <summary>Number of stages in the first land that are left for earning stars in matches.</summary>
    const int StagesToFight = 9;

    static QuestManager Quests => QuestManager.Instance;
    static AchievementManager Achievements => AchievementManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static AllTimeCounterData Counted => GameCounter.Instance.allTimeCounterData;
    /// <summary>
    /// These are the table rows that define the quests. The player's progress is kept apart from
    /// them, in questData.allQuestState, and the two are joined by quest id.
    /// </summary>
    static List<QuestElement> Today => ObjectDataManager.Instance.questData.listQuest;

    // ---- actions for quests and achievements

    Action? ActionFor(QuestType type, int target) => type switch
    {
        QuestType.KillMonster => () => Fight(TypeLevelMap.Normal, map: 0, StageOf(target)),
        QuestType.UpgardeItem => () => UpgradeEquipment(EquipmentType.Ring),
        QuestType.UseSkip => () => Sweep(0, number: 0),
        QuestType.Craft => Craft,
        QuestType.PlayRaid => Raid,
        QuestType.WinPVP => () => Duel(wins: true),
        _ => null,
    };

    /// <summary>The stage of the first land with the most enemies of a kind.</summary>
    static int StageOf(int enemy) =>
        Maps.listAllMap[0].listMapState.Select((level, number) => (number, level.listEnemyId.GetValueOrDefault(enemy))).MaxBy(row => row.Item2).number;

    /// <summary>The action that completes a step of an achievement. The first step is completed by actions alone. For later steps that would take too long, the
    /// second function sets the statistics to just before the goal.</summary>
    (Action<int> Do, Action<int>? Before)? ActionFor(AchievementType type) => type switch
    {
        AchievementType.Level => (_ => GainLevel(), AlmostReach),
        AchievementType.Perfectionism => (_ => Fight(TypeLevelMap.Normal, map: 0, Counted.PassPVEBattleCount), WinStars),
        AchievementType.MonsterHunter => (_ => FightNewEnemies(), null),
        AchievementType.Combative =>
            (_ => Fight(TypeLevelMap.Normal, map: 0, number: 0), kills => Counted.AddKilledEnemy("2", kills - 1 - Counted.GetAllKilledEnemies())),
        AchievementType.GenerousMan => (_ => UpgradeEquipment(EquipmentStat.All.First(piece => !piece.IsFinished).Type, TypeResourcesValue.Soul), null),
        AchievementType.Bloodthirsty => (_ => UpgradeEquipment(EquipmentType.Weapon), null),
        AchievementType.FearOfDeath => (_ => UpgradeEquipment(EquipmentType.Armor), null),
        AchievementType.Immortal => (_ => UpgradeEquipment(EquipmentType.Ring), null),
        AchievementType.Artificer => (_ => UpgradeEquipment(EquipmentType.Amulet), null),
        AchievementType.PerfectArmed => (_ => { for (var piece = EquipmentType.Weapon; piece <= EquipmentType.Amulet; piece++) UpgradeEquipment(piece); }, null),
        AchievementType.CombatExpert => (_ => Fight(TypeLevelMap.Normal, map: 0, number: 0), fights => Counted.PassPVEBattleCount = fights - 1),
        >= AchievementType.CavalrymanIsNothing and <= AchievementType.InsectAgain =>
            (step => Fight(UtilityGame.listTypeMap[step], type - AchievementType.CavalrymanIsNothing, UtilityGame.MAX_STAGE_ID), null),
        AchievementType.BecomeAGod =>
            (_ => { foreach (var difficulty in UtilityGame.listTypeMap) Fight(difficulty, Maps.NumberMap - 1, UtilityGame.MAX_STAGE_ID); }, null),
        AchievementType.BattleTime => (_ => Duel(wins: true), duels => Counted.PassPVPBattleCount = duels - 1),
        AchievementType.GoodGambler => (_ => Duel(wins: true, gold: 100), wins => Counted.WinPVPBattleInBetCount = Counted.PassPVPBattleInBetCount = wins - 1),
        AchievementType.UnluckyMan => (_ => Duel(wins: false, gold: 100), defeats => Counted.PassPVPBattleInBetCount = defeats - 1),
        AchievementType.RoadToGlory => (_ => OpenRanking(), RiseTo),
        _ => null,
    };

    /// <summary>Sets the experience to just below a level, counted from 1.</summary>
    static void AlmostReach(int level) => Hub.UpdateLevelPlayer(level - 2, Hub.HeroLv.GetExpRequiredForLevel(level - 2) - 1);

    /// <summary>Plays the stage with the most enemies that the player has never defeated. Late stages are preferred, since bosses only pass through early
    /// ones.</summary>
    void FightNewEnemies()
    {
        // Strangers counts kinds of enemies, not their number: a stage with one new kind ten times
        // scores 1, a stage with two new kinds once each scores 2.
        var places = Maps.listAllMap.SelectMany((land, map) => land.listMapState.Select((level, number) =>
            (map, number, Strangers: level.listEnemyId.Keys.Count(enemy => Counted.GetKilledEnemy($"{enemy}") == 0))));
        // Tuples compare by their first item, then by the second: (2, 5) beats both (2, 3) and (1,
        // 9). On a full tie MaxBy keeps the first entry, so the earlier land wins.
        var (map, number, _) = places.MaxBy(place => (place.Strangers, place.number));
        Fight(TypeLevelMap.Normal, map, number);
    }

    /// <summary>Wins all required stars but one, without matches.</summary>
    static void WinStars(int stars)
    {
        // One star stays open for the real match that follows. With a goal of 30 and 12 stars
        // owned, 17 are missing; at zero or below, the loops award nothing.
        int missing = stars - 1 - Maps.GetMapStar();
        foreach (var difficulty in UtilityGame.listTypeMap)
            for (int map = 0; map < Maps.NumberMap; map++)
                for (int number = difficulty == TypeLevelMap.Normal && map == 0 ? StagesToFight : 0; number < UtilityGame.MAX_STAGE_IN_MAP && missing > 0; number++)
                {
                    // Stars already won on a stage don't count again. A stage with 1 star and 1
                    // missing is raised to 2, which lowers the missing number by 1; a stage with 3
                    // stars stays at 3 and changes nothing.
                    int has = Maps.GetMapStar(map, number, difficulty), wins = Math.Min(3, has + missing);
                    Maps.WinStage(map, number, stars: wins, difficulty);
                    missing -= wins - has;
                }
    }

    // ---- claims other rewards first, so that the red dot depends on a single one

    static void ClaimQuests() => Today.ForEach(quest => Quests.ClaimQuest(quest.id));

    /// <summary>
    /// The list is read anew after each claim, because a claimed step gives way to the next one,
    /// which may be ready as well. The loop relies on a claimed row no longer reporting
    /// IsCanReward.
    /// </summary>
    static void ClaimAchievements(AchievementCsv? except = null)
    {
        while (Achievements.GetListAchievementCurrent(isRefresh: true)
            .Find(row => row != except && row.IsCanReward) is { } row) Achievements.ClaimAchievement(row.id);
    }

    // ---- tests

    [Fact]
    public void Every_daily_quest_can_be_completed_and_pays_once()
    {
        Begin();
        ResourcesUtil.Instance.AddResource([new(TypeResources.Recipes, 0, 1)], save: true);
        // Winning the stages that unlock features brings the quests for those features into the
        // next list.
        foreach (var door in ObjectDataManager.Instance.generalGameData.listDataUnlock)
            MapLevelManager.Instance.WinStage(door.mapId, door.stageRequired);
        Quests.NewQuest();                                 // a new list includes what the stages have unlocked
        // With one state per table row, the lookups by id below find a state for every quest.
        Assert.Equal(Today.Count, Hub.dataAccount.questData.allQuestState.Count);
        // This quest has no deed of its own. It is left out of the loop and claimed last, when the
        // others have completed it.
        var all = Today.Single(quest => quest.type == QuestType.CompleteAll);
        foreach (var quest in Today.Where(quest => quest != all))
        {
            // The state is the live object, so the loop below sees the progress that the deed
            // makes.
            var state = Hub.dataAccount.questData.GetQuest(quest.id)!;
            var deed = ActionFor(quest.type, state.target) ?? throw new InvalidOperationException($"Nobody does anything for {quest.type}.");
            // This also demands that no earlier deed has already completed this quest, so a deed
            // with side effects on a later quest fails here.
            Assert.False(Quests.ClaimQuest(quest.id) || Quests.ClaimQuest(all.id), $"{quest.type} can be taken too early.");
            // Each deed must bring at least one unit of progress on average: a quest that requires
            // 3 gets three deeds, and the check before a fourth one fails.
            for (int tries = 0; !state.isComplete; tries++)
            {
                Assert.True(tries < quest.Required, $"{quest.type} stands at {state.value} of {quest.Required}.");
                // The previous deed may have finished an achievement, whose dot would make the
                // next check fail.
                ClaimAchievements();
                Assert.False(HasDot);
                deed();
            }
            ClaimAchievements();
            Take(quest);
        }
        Take(all);
        Assert.False(HasDot);
    }

    void Take(QuestElement quest)
    {
        Assert.True(HasDot, $"{quest.type} shows no dot.");
        // ConvertAll runs at once, so the balances are read before the claim; a lazy Select would
        // read them afterwards. Owning 5 and being paid 2 makes 7 due. Each item may occur only
        // once in a reward, since every entry starts from the same balance.
        var pays = QuestManager.RewardOf(quest).allItem.ConvertAll(item => (item, Due: Has(item) + item.value));
        Assert.True(Quests.ClaimQuest(quest.id));
        Assert.False(Quests.ClaimQuest(quest.id));
        Assert.All(pays, pay => Assert.Equal(pay.Due, Has(pay.item)));

        static long Has(Item item) => ResourcesUtil.Instance.GetCountItemByIdItem(item.type, item.id);
    }

    /// <summary>
    /// Reading the enum gives a new achievement type its own test case, which fails by name until
    /// ActionFor knows a deed for it.
    /// </summary>
    public static TheoryData<AchievementType> AllAchievements => [.. Enum.GetValues<AchievementType>().Where(type => type != AchievementType.None)];

    [Theory, MemberData(nameof(AllAchievements))]
    public void Every_step_of_an_achievement_can_be_reached_and_pays_once(AchievementType type)
    {
        Begin();
        Hub.dataAccount.betData.isEnable = true;           // betting is available only to players of earlier versions
        var (deed, before) = ActionFor(type) ?? throw new InvalidOperationException($"Nobody does anything for {type}.");
        // The position in this list is passed to the deed as the step. Land achievements use it as
        // an index into listTypeMap, so their rows must follow the order of the difficulties.
        var steps = ObjectDataManager.Instance.listAchievement.FindAll(row => row.type == type);
        Assert.NotEmpty(steps);
        for (int step = 0; step < steps.Count; step++)
        {
            var row = steps[step];
            bool isHelped = step > 0 && before != null;
            // Kills, for example, are raised to 999 for a goal of 1000, so that a single fight
            // must finish the step.
            if (isHelped) before!(row.totalSteps);
            // Checked after the help, this proves that the statistics stop short of the goal. It
            // also fails if the deed for the previous step has reached this one too.
            Assert.False(Achievements.ClaimAchievement(row.id), $"{row.idString} can be taken too early.");
            for (int tries = 0; !row.IsCanReward; tries++)
            {
                // A helped step gets exactly one deed, any other step at most as many as its goal.
                Assert.True(tries < (isHelped ? 1 : row.totalSteps), $"{row.idString} stands at {row.CurrentStep} of {row.totalSteps}.");
                ClaimOthers();
                deed(step);
            }
            Assert.True(HasDot, $"{row.idString} shows no dot.");
            // The first look at the dot could have seen another reward. Once those are claimed,
            // only this row can still light it.
            ClaimOthers();
            Assert.True(HasDot, $"{row.idString} shows no dot of its own.");
            // Read after the other claims, because they can pay souls too and would distort the
            // difference.
            long soul = Owned(TypeResourcesValue.Soul);
            Assert.True(Achievements.ClaimAchievement(row.id));
            Assert.False(Achievements.ClaimAchievement(row.id));
            Assert.Equal(soul + row.rewardValue, Owned(TypeResourcesValue.Soul));
            Assert.False(HasDot, $"After {row.idString} the dot stays.");

            void ClaimOthers()
            {
                ClaimQuests();
                ClaimAchievements(row);
            }
        }
    }
}
