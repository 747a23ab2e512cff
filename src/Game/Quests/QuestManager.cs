using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Quests;

/// <summary>Daily quests: selects them, counts their progress and pays their rewards. The progress is stored in the account.</summary>
public sealed class QuestManager : SingletonMonoDontDestroy<QuestManager>
{
    /// <summary>Sum of the highest levels of the four equipment types.</summary>
    const int HighestGear = 600;
    /// <summary>Minimum number of enemies of a kind in a stage. Rarer ones are unsuitable for quests that require several.</summary>
    const int MinEnemies = 5;
    /// <summary>Number of stages ahead that are considered when enemies are selected.</summary>
    const int StagesAhead = 4;
    static readonly EquipmentType[] gear = [EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Ring, EquipmentType.Amulet];

    static GameManager Hub => GameManager.Instance;
    static UserQuestData States => Hub.dataAccount.questData;
    static QuestElement? RowOf(UserQuestState state) => ObjectDataManager.Instance.questData.GetQuestById(state.id);

    /// <summary>A reward can be claimed.</summary>
    public bool IsCanRewardDailyQuest { get; private set; }

    protected override void OnCreate() => className = nameof(QuestManager);

    public void Init() => IsCanRewardDailyQuest = CheckCanClamQuest();

    /// <summary>Whether a quest can be done with what is unlocked at the start of the day.</summary>
#pragma warning disable CS8524                             // an unnamed enum value can't occur, but a missing case must stay an error
    static bool CanBeDone(QuestElement quest) => quest.type switch
    {
        QuestType.Craft => ModeManager.Instance.CanUnlockAccessory && ResourcesUtil.Instance.GetResourceRecipes().Count > 0,
        QuestType.PlayRaid => ModeManager.Instance.CanUnlockRaidMode,
        QuestType.WinPVP => ModeManager.Instance.CanUnlockLadder || ModeManager.Instance.CanUnlockPVPMode,
        QuestType.UseSkip => MapLevelManager.HasAllStarsSomewhere
            && ResourcesUtil.Instance.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Skip, quest.required),
        QuestType.None or QuestType.KillMonster or QuestType.UpgardeItem or QuestType.WatchAds or QuestType.CompleteAll => true,
    };
#pragma warning restore CS8524

    public bool CheckCanClamQuest() => States.allQuestState.Exists(state => !state.wasClaim && state.isComplete);

    /// <summary>Starts a new day's list with all quests that can be done.</summary>
    public void NewQuest()
    {
        var rows = ObjectDataManager.Instance.questData.listQuest.FindAll(CanBeDone);
        int upgrades = rows.FindLast(row => row.type == QuestType.UpgardeItem)?.Required ?? 0;
        States.levelRewardQuest = Hub.dataPlayerCreated.bonusLevelUp;
        var hunted = new Queue<int>(Targets(rows.Count(row => row.type == QuestType.KillMonster)));
        States.allQuestState = [.. rows.Select(row => new UserQuestState { id = row.id, target = row.type == QuestType.KillMonster ? hunted.Dequeue() : 0 })];
        // equipment that is almost complete leaves too few upgrades, so the quest counts as done
        if (gear.Sum(AchievementManager.GetLevelMaxEquipment) > HighestGear - upgrades) Count(QuestType.UpgardeItem, upgrades, 0);
        Init();
        this.PostEvent(EventID.UpdateQuestProcess);
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>Selects the enemies of the hunting quests: first the one that the player met last, then those that are most frequent in the next stages.
    /// Enemies of the previous list are avoided.</summary>
    static IEnumerable<int> Targets(int count)
    {
        // at the very first start the stages aren't loaded yet; the enemies of the first stage have the lowest ids
        if (Hub.dataAccount.achievementData.allTimeCounterData.killedEnemies.Count == 0) return Enumerable.Range(0, count).Reverse();
        var known = MetEnemies();
        // fill up with enemies of the next stages if the player has met too few
        known.InsertRange(0, EnemiesOfAllStages().Except(known).Take(count - known.Count).Reverse());
        var before = States.allQuestState.FindAll(state => RowOf(state)?.type == QuestType.KillMonster).ConvertAll(state => state.target);
        var wanted = known.OrderBy(before.Contains).ToList();
        var ahead = UpcomingEnemies();
        return wanted.Take(1).Concat(wanted.Skip(1).OrderBy(before.Contains).ThenByDescending(enemy => ahead.GetValueOrDefault(enemy))).Take(count);
    }

    /// <summary>Number of enemies of each kind in the next stages.</summary>
    static Dictionary<int, int> UpcomingEnemies()
    {
        var maps = MapLevelManager.Instance;
        maps.SetMapProcess();
        var stages = maps.listAllMap.SelectMany(map => map.listMapState).Skip(maps.mapProcessing * UtilityGame.MAX_STAGE_IN_MAP
            + maps.stageProcessing).Take(StagesAhead);
        return stages.SelectMany(stage => stage.listEnemyId).GroupBy(slips => slips.Key).ToDictionary(kind => kind.Key, kind => kind.Sum(slips => slips.Value));
    }

    /// <summary>Enemies that the player has met and that are numerous in an unlocked land. Those of unlocked stages come first, then the ones met
    /// last.</summary>
    static List<int> MetEnemies()
    {
        var met = new List<int>();
        foreach (var finished in Hub.dataAccount.achievementData.allTimeCounterData.killedEnemies)
            if (int.TryParse(finished.enemyId, out int id) && id >= 0) met.Insert(0, id);
        var open = FrequentEnemies(MapLevelManager.Instance.IsUnlocked).ToHashSet();
        var near = FrequentEnemies((difficulty, map, _) => MapLevelManager.Instance.IsUnlocked(difficulty, map, 0)).ToHashSet();
        return [.. met.Distinct().Where(near.Contains).OrderByDescending(open.Contains)];
    }

    static IEnumerable<int> EnemiesOfAllStages() => FrequentEnemies((_, _, _) => true).Distinct();

    /// <summary>Enemies that are numerous in the given stages, in the order of the stages. Bosses are left out.</summary>
    static IEnumerable<int> FrequentEnemies(Func<TypeLevelMap, int, int, bool> stages)
    {
        var maps = MapLevelManager.Instance;
        for (int map = 0; map < maps.NumberMap; map++)
            for (int stage = 0; stage < maps.listAllMap[map].listMapState.Count; stage++)
                if (stages(TypeLevelMap.Normal, map, stage))
                    foreach (var (enemy, number) in maps.listAllMap[map].listMapState[stage].listEnemyId)
                        if (number >= MinEnemies && !ObjectDataManager.Instance.listBossCollection.Contains(enemy))
                            yield return enemy;
    }

    /// <summary>Counts an action for the quests that ask for it.</summary>
    /// <param name="target">Id of the enemy; 0 for other actions.</param>
    public void AddValueToQuest(QuestType type, int valueAdd, int target)
    {
        Count(type, valueAdd, target);
        Init();
        this.PostEvent(EventID.UpdateQuestProcess);
        Hub.SaveDataPlayerCreated();
    }

    static void Count(QuestType type, int valueAdd, int target)
    {
        UserQuestState? all = null;
        int complete = 0;
        foreach (var state in States.allQuestState)
        {
            if (RowOf(state) is not { } row) continue;     // a quest of another version's table
            if (row.type == QuestType.CompleteAll) all = state;
            else
            {
                if (row.type == type && state.target == target) state.value = ValueChecking.CheckedAdd(state.value, valueAdd);
                if (state.value >= row.Required) complete++;
            }
        }
        if (all != null) all.value = complete;
    }

    /// <summary>Reward of a quest, which depends on the level at the start of the day.</summary>
    public static ItemGroup RewardOf(QuestElement quest) =>
        new() { allItem = [.. quest.rewards.Select(range => range.GetValueGrowUp(States.levelRewardQuest))] };

    /// <summary>Claims a reward and saves it in one step. Returns false if it can't be claimed.</summary>
    public bool ClaimQuest(int id)
    {
        if (States.GetQuest(id) is not { wasClaim: false, isComplete: true } state || RowOf(state) is not { } quest)
            return false;
        States.ClaimQuest(id);
        ResourcesUtil.Instance.ReceiveItem(RewardOf(quest));
        Init();
        Hub.SaveDataPlayerCreated();
        Statistics.Instance.LogEventUserBehaviour("Quest_Complete", $"{id}");
        return true;
    }
}
