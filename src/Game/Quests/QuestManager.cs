using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Quests;

/// <summary>The daily quests: who gets which, how far they are, and what they pay. Their states belong to the account.</summary>
public sealed class QuestManager : SingletonMonoDontDestroy<QuestManager>
{
    /// <summary>The levels of all four pieces of equipment together end here.</summary>
    const int HighestGear = 600;
    const int FirstTarget = 2;
    static readonly EquipmentType[] gear = [EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Ring, EquipmentType.Amulet];

    static GameManager Hub => GameManager.Instance;
    static UserQuestData States => Hub.dataAccount.questData;
    static QuestElement? RowOf(UserQuestState state) => ObjectDataManager.Instance.questData.GetQuestById(state.id);

    /// <summary>Some reward waits.</summary>
    public bool IsCanRewardDailyQuest { get; private set; }

    protected override void OnCreate() => className = nameof(QuestManager);

    public void Init() => IsCanRewardDailyQuest = CheckCanClamQuest();

    public bool CheckCanClamQuest() => States.allQuestState.Exists(state => !state.wasClaim && state.isComplete);

    /// <summary>Gives out a fresh set: every quest of the table, every day.</summary>
    public void NewQuest()
    {
        var rows = ObjectDataManager.Instance.questData.listQuest;
        int target = LastFinished(), upgrades = rows.FindLast(row => row.type == QuestType.UpgardeItem)?.Required ?? 0;
        States.levelRewardQuest = Hub.dataPlayerCreated.bonusLevelUp;
        States.allQuestState = [.. rows.Select(row => new UserQuestState { id = row.id, target = row.type == QuestType.KillMonster ? target : 0 })];
        // who has nearly nothing left to upgrade could never do it
        if (gear.Sum(AchievementManager.GetLevelMaxEquipment) > HighestGear - upgrades) Count(QuestType.UpgardeItem, upgrades, 0);
        Init();
        this.PostEvent(EventID.UpdateQuestProcess);
        Hub.SaveDataPlayerCreated();
    }

    /// <summary>The enemy that the player met last for the first time, bosses left out.</summary>
    static int LastFinished()
    {
        var finished = Hub.dataAccount.achievementData.allTimeCounterData.killedEnemies;
        for (int i = finished.Count - 1; i >= 0; i--)
            if (int.TryParse(finished[i].enemyId, out int id) && id >= 0 && !ObjectDataManager.Instance.listBossCollection.Contains(id)) return id;
        return FirstTarget;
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
        Statistics.Now.LogEventUserBehaviour("Quest_Complete", $"{id}");
        return true;
    }
}
