/*
 * Works out the progress of achievements, chooses the step of each type to display, and pays
 * rewards. GetCurrentStepAchievement derives the progress from counters, equipment and completed
 * maps, so there is no separate value to keep in step. GetListAchievementCurrent caches its choice
 * in current until Init clears it or a refresh rebuilds it. ClaimAchievement saves the claim and
 * the reward together, refreshes that list, lets AchievementServer report changes, and posts an
 * event.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Quests;

/// <summary>Achievements, each with several steps. The progress isn't stored, but calculated from the player's statistics.</summary>
public sealed class AchievementManager : SingletonMonoDontDestroy<AchievementManager>
{
    /// <summary>
    /// Pairs with numerals by index, so both arrays must keep the same order and length.
    /// </summary>
    static readonly TypeLevelMap[] difficulties = [TypeLevelMap.Normal, TypeLevelMap.Hard, TypeLevelMap.Extreme, TypeLevelMap.Nightmare, TypeLevelMap.Hell];
    /// <summary>
    /// The underscore keeps the endings distinct: a key ending in "_iv" doesn't end in "_v", nor
    /// one ending in "_ii" in "_i".
    /// </summary>
    static readonly string[] numerals = ["_i", "_ii", "_iii", "_iv", "_v"];

    /// <summary>
    /// An empty list counts as not built yet. Callers receive this very list, not a copy, so
    /// sorting it elsewhere changes the order here too.
    /// </summary>
    readonly List<AchievementCsv> current = [];

    public AchievementServer achievementServer { get; private set; } = null!;

    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static List<AchievementCsv> Table => ObjectDataManager.Instance.listAchievement;
    static AllTimeCounterData Counters => Hub.dataAccount.achievementData.allTimeCounterData;

    protected override void OnCreate()
    {
        className = nameof(AchievementManager);
        achievementServer = Object.GetOrAdd<AchievementServer>();
    }

    public void Init() => current.Clear();

    /// <summary>Reports changed achievements to the platform's game service.</summary>
    public void StartLoad() => achievementServer.SyncAllAchievement();

    // ---- progress

    public static int GetCurrentStepAchievement(AchievementCsv row) => row.type switch
    {
        AchievementType.Level => Hub.dataPlayerCreated.bonusLevelUp,
        AchievementType.Perfectionism => Maps.GetMapStar(),
        AchievementType.MonsterHunter => GameCounter.Instance.GetAllTimeTypeKilledMonsterCount(),
        AchievementType.Combative => GameCounter.Instance.GetAllTimeKilledMonstersCount(),
        AchievementType.GenerousMan => (int)Math.Min(Counters.SpenedSoul, int.MaxValue),
        AchievementType.Bloodthirsty => GetLevelMaxEquipment(EquipmentType.Weapon),
        AchievementType.FearOfDeath => GetLevelMaxEquipment(EquipmentType.Armor),
        AchievementType.Immortal => GetLevelMaxEquipment(EquipmentType.Ring),
        AchievementType.Artificer => GetLevelMaxEquipment(EquipmentType.Amulet),
        AchievementType.PerfectArmed => Math.Min(Math.Min(GetLevelMaxEquipment(EquipmentType.Weapon), GetLevelMaxEquipment(EquipmentType.Armor)),
            Math.Min(GetLevelMaxEquipment(EquipmentType.Ring), GetLevelMaxEquipment(EquipmentType.Amulet))),
        AchievementType.CombatExpert => Counters.PassPVEBattleCount,
        >= AchievementType.CavalrymanIsNothing and <= AchievementType.InsectAgain => MapStep(row),
        AchievementType.BecomeAGod => Array.TrueForAll(difficulties, difficulty => Maps.IsCompletedMap(difficulty, Maps.NumberMap - 1)) ? 1 : -1,
        AchievementType.BattleTime => Counters.PassPVPBattleCount,
        AchievementType.GoodGambler => Counters.WinPVPBattleInBetCount,
        AchievementType.UnluckyMan => Counters.LosePVPBattleInBetCount,
        AchievementType.RoadToGlory => Counters.BestPVPRank < 1 ? 1_000_000 : Counters.BestPVPRank,
        _ => Default(row),
    };

    /// <summary>
    /// Incremental rows start counting at 0; the others use -1 for not completed.
    /// </summary>
    static int Default(AchievementCsv row) => row.isIncremental ? 0 : -1;

    /// <summary>1 if the land of the row is completed at the difficulty that the end of its key stands for; otherwise -1.</summary>
    static int MapStep(AchievementCsv row)
    {
        // A key ending in "_iv" gives index 3 and so Nightmare. Without a known ending the index
        // is -1, and the row gets its default. The map is the distance of the type from
        // CavalrymanIsNothing, so the order of those enum values must follow the order of the
        // maps.
        int difficulty = Array.FindLastIndex(numerals, row.idString.EndsWith);
        return difficulty < 0 ? Default(row) : Maps.IsCompletedMap(difficulties[difficulty], row.type - AchievementType.CavalrymanIsNothing) ? 1 : -1;
    }

    /// <summary>Highest equipment level of a type among all heroes, counted from 1.</summary>
    public static int GetLevelMaxEquipment(EquipmentType type) => Hub.dataPlayerCreated.listPlayerCreated.Select(slot => type switch
    {
        EquipmentType.Weapon => slot.LvWeapon + 1,
        EquipmentType.Armor => slot.LvArmor + 1,
        EquipmentType.Ring => slot.LvRing + 1,
        EquipmentType.Amulet => slot.LvVong + 1,
        _ => 0,
    }).DefaultIfEmpty().Max();

    // ---- list and rewards

    /// <summary>The current step of each achievement. After the last step has been claimed, it stays in the list.</summary>
    public List<AchievementCsv> GetListAchievementCurrent(bool isRefresh = false)
    {
        if (!isRefresh && current.Count > 0) return current;
        bool mayBet = Hub.dataAccount.betData.IsEnable;
        current.Clear();
        foreach (var row in Table)
        {
            // The description holds the localization key; it is translated when the row is
            // displayed.
            row.description = row.idString;
            // The first row of a type that passes is taken, so the table must list the steps of a
            // type in ascending order. With three steps and the first one rewarded, the second is
            // taken; with all three rewarded, the third stays because it is the last of its type.
            if (row.IsRewarded && !row.isLastOfType || current.Exists(taken => taken.type == row.type))
                continue;
            // The two achievements about bets are left out while betting is disabled.
            if (mayBet || row.type is not (AchievementType.GoodGambler or AchievementType.UnluckyMan))
                current.Add(row);
        }
        return current;
    }

    /// <summary>A reward can be claimed.</summary>
    public bool IsCanReward => GetListAchievementCurrent().Exists(row => row.IsCanReward);

    /// <summary>Claims a reward and saves it in one step. Returns false if it can't be claimed.</summary>
    public bool ClaimAchievement(int id)
    {
        bool isPaid = false;
        // An unknown id and a row that can't be rewarded both skip the payment, which also
        // prevents paying twice.
        if (Table.Find(row => row.id == id) is { IsCanReward: true } row)
        {
            Hub.dataAccount.achievementData.achievementClaimed.Add(id);
            // Saving is put off to the next line, so that the claim and its reward are written
            // together. Saving between them could keep one without the other.
            ResourcesUtil.Instance.AddResource(row.reward, save: false);
            Hub.SaveDataPlayerCreated();
            isPaid = true;
        }
        // The refresh follows the claim, because the next step of the type can only take its place
        // once this one counts as rewarded.
        GetListAchievementCurrent(isRefresh: true);
        achievementServer.AchievementProgress_onProgressComplete();
        this.PostEvent(EventID.UpdateAchievementProcess);
        return isPaid;
    }
}
