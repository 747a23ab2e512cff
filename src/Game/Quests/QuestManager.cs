using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Quests;

/// <summary>The daily quests: who gets which, how far they are, and what they pay. Their states belong to the account.</summary>
public sealed class QuestManager : SingletonMonoDontDestroy<QuestManager>
{
    /// <summary>The levels of all four pieces of equipment together end here.</summary>
    const int HighestGear = 600;
    /// <summary>Who comes in smaller numbers than that can't be finished by the dozen: a Botch comes once.</summary>
    const int Crowd = 5;
    /// <summary>Fights of an evening.</summary>
    const int Evening = 4;
    static readonly EquipmentType[] gear = [EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Ring, EquipmentType.Amulet];

    static GameManager Hub => GameManager.Instance;
    static UserQuestData States => Hub.dataAccount.questData;
    static QuestElement? RowOf(UserQuestState state) => ObjectDataManager.Instance.questData.GetQuestById(state.id);

    /// <summary>Some reward waits.</summary>
    public bool IsCanRewardDailyQuest { get; private set; }

    protected override void OnCreate() => className = nameof(QuestManager);

    public void Init() => IsCanRewardDailyQuest = CheckCanClamQuest();

    /// <summary>It can be done today. What opens in the course of a day is asked for from the next one on.</summary>
#pragma warning disable CS8524                             // a kind that nobody thought of here is an error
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

    /// <summary>Gives out a fresh set: every quest of the table that can be done, every day.</summary>
    public void NewQuest()
    {
        var rows = ObjectDataManager.Instance.questData.listQuest.FindAll(CanBeDone);
        int upgrades = rows.FindLast(row => row.type == QuestType.UpgardeItem)?.Required ?? 0;
        States.levelRewardQuest = Hub.dataPlayerCreated.bonusLevelUp;
        var hunted = new Queue<int>(Targets(rows.Count(row => row.type == QuestType.KillMonster)));
        States.allQuestState = [.. rows.Select(row => new UserQuestState { id = row.id, target = row.type == QuestType.KillMonster ? hunted.Dequeue() : 0 })];
        // who has nearly nothing left to upgrade could never do it
        if (gear.Sum(AchievementManager.GetLevelMaxEquipment) > HighestGear - upgrades) Count(QuestType.UpgardeItem, upgrades, 0);
        Init();
        this.PostEvent(EventID.UpdateQuestProcess);
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>Whom to send the player after: each somebody else, and rather those whom the list before didn't ask for. First the latest acquaintance;
    /// whoever is wanted in greater numbers comes often enough on the way.</summary>
    static IEnumerable<int> Targets(int count)
    {
        // at the very first start the lands aren't read yet; those who come first have the first ids
        if (Hub.dataAccount.achievementData.allTimeCounterData.killedEnemies.Count == 0) return Enumerable.Range(0, count).Reverse();
        var known = Acquaintances();
        // who knows too few yet gets to know the next ones on his way
        known.InsertRange(0, OnTheWay().Except(known).Take(count - known.Count).Reverse());
        var before = States.allQuestState.FindAll(state => RowOf(state)?.type == QuestType.KillMonster).ConvertAll(state => state.target);
        var wanted = known.OrderBy(before.Contains).ToList();
        var ahead = Ahead();
        return wanted.Take(1).Concat(wanted.Skip(1).OrderBy(before.Contains).ThenByDescending(enemy => ahead.GetValueOrDefault(enemy))).Take(count);
    }

    /// <summary>How many of each he meets if he simply goes on.</summary>
    static Dictionary<int, int> Ahead()
    {
        var maps = MapLevelManager.Instance;
        maps.SetMapProcess();
        var stages = maps.listAllMap.SelectMany(map => map.listMapState).Skip(maps.mapProcessing * UtilityGame.MAX_STAGE_IN_MAP
            + maps.stageProcessing).Take(Evening);
        return stages.SelectMany(stage => stage.listEnemyId).GroupBy(slips => slips.Key).ToDictionary(kind => kind.Key, kind => kind.Sum(slips => slips.Value));
    }

    /// <summary>Those he has met and can meet again in numbers, the latest first; before all others those of open stages, for side
    /// doors let in Slips of all lands.</summary>
    static List<int> Acquaintances()
    {
        var met = new List<int>();
        foreach (var finished in Hub.dataAccount.achievementData.allTimeCounterData.killedEnemies)
            if (int.TryParse(finished.enemyId, out int id) && id >= 0) met.Insert(0, id);
        var open = Crowds(MapLevelManager.Instance.IsUnlocked).ToHashSet();
        var near = Crowds((difficulty, map, _) => MapLevelManager.Instance.IsUnlocked(difficulty, map, 0)).ToHashSet();
        return [.. met.Distinct().Where(near.Contains).OrderByDescending(open.Contains)];
    }

    static IEnumerable<int> OnTheWay() => Crowds((_, _, _) => true).Distinct();

    /// <summary>Who comes in numbers in such stages, from the first one on.</summary>
    static IEnumerable<int> Crowds(Func<TypeLevelMap, int, int, bool> stages)
    {
        var maps = MapLevelManager.Instance;
        for (int map = 0; map < maps.NumberMap; map++)
            for (int stage = 0; stage < maps.listAllMap[map].listMapState.Count; stage++)
                if (stages(TypeLevelMap.Normal, map, stage))
                    foreach (var (enemy, number) in maps.listAllMap[map].listMapState[stage].listEnemyId)
                        if (number >= Crowd && !ObjectDataManager.Instance.listBossCollection.Contains(enemy)) yield return enemy;
    }

    /// <summary>Something was done that quests may ask for.</summary>
    /// <param name="target">The enemy; 0 for all other deeds.</param>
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
            if (RowOf(state) is not { } row) continue;     // the table of another version had it
            if (row.type == QuestType.CompleteAll) all = state;
            else
            {
                if (row.type == type && state.target == target) state.value = ValueChecking.CheckedAdd(state.value, valueAdd);
                if (state.value >= row.Required) complete++;
            }
        }
        if (all != null) all.value = complete;
    }

    /// <summary>What a quest of today's set pays.</summary>
    public static ItemGroup RewardOf(QuestElement quest) =>
        new() { allItem = [.. quest.rewards.Select(range => range.GetValueGrowUp(States.levelRewardQuest))] };

    /// <summary>Takes a reward: marked and paid in one step. False if there is none to take.</summary>
    public bool ClaimQuest(int id)
    {
        if (States.GetQuest(id) is not { wasClaim: false, isComplete: true } state || RowOf(state) is not { } quest) return false;
        States.ClaimQuest(id);
        ResourcesUtil.Instance.ReceiveItem(RewardOf(quest));
        Init();
        Hub.SaveDataPlayerCreated();
        Statistics.Instance.LogEventUserBehaviour("Quest_Complete", $"{id}");
        return true;
    }
}
