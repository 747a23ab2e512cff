using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>The maps and stages of the campaign: which are unlocked, which are won, and starting them.</summary>
public sealed partial class MapLevelManager : SingletonMonoDontDestroy<MapLevelManager>
{
    const int CampaignPowerUps = 10;
    public const int MaxStars = 3;

    /// <summary>The map and stage that the player has reached in the campaign.</summary>
    public int mapProcessing, stageProcessing;
    /// <summary>The stage that was selected last.</summary>
    public int mapIdSelected, stageIdSelected;

    protected override void OnCreate() => className = nameof(MapLevelManager);

    public void Init() { }

    public List<MapTotalLevel> listAllMap => ObjectDataManager.Instance.campaign.listAllMap;
    public List<RaidTotalLevel> listRaidMap => ObjectDataManager.Instance.campaign.listRaidMap;
    public List<MapLevel> mapTryHeroTutorials => ObjectDataManager.Instance.campaign.mapTryHeroTutorials;
    /// <summary>Index of the map on which the tutorial match takes place.</summary>
    public int TutorialMap => Math.Clamp(RemoteConfigValue.Instance.IndexMapTutorials, 0, mapTryHeroTutorials.Count - 1);
    public int NumberMap => listAllMap.Count;
    [PublicApi] public int NumberRaid => listRaidMap.Count;
    public int MaxItemsPowerUp => ModeManager.Instance.CurrentModePlay == TypeMode.PVEMode ? CampaignPowerUps : 1;

    public MapLevel GetDataStageRaw(int mapId, int stageId) => listAllMap[mapId].listMapState[stageId];

    /// <summary>Index of the selected stage among all stages, for tables with one row per stage.</summary>
    public int GetLevelMap() => mapIdSelected * UtilityGame.MAX_STAGE_IN_MAP + stageIdSelected;

    /// <summary>Returns a unique key for a stage at a difficulty.</summary>
    public static int KeyOf(TypeLevelMap typeMap, int mapId, int stageId) => (int)typeMap * 1_000_000 + mapId * 1_000 + stageId;

    // ---- results

    /// <summary>The account's results by map. These are the saved records themselves, not copies.</summary>
    static List<MapDataLevel> listDataMapLevel => GameManager.Instance.dataPlayerCreated.listDataMap ??= [];

    public MapDataLevel? GetMapDataLevel(int mapId) => mapId >= 0 && mapId < listDataMapLevel.Count ? listDataMapLevel[mapId] : null;
    public MapDataState? GetmapDataState(TypeLevelMap typeMap, int indexMap, int indexState) => GetMapDataLevel(indexMap)?.GetStageById(typeMap, indexState);

    /// <summary>Records a win. The caller must save it.</summary>
    public void DoneLevelStateGame(TypeLevelMap typeMap, int indexMap, int stageId, int star, int clearTime, int bestTime, int gold, int exp)
    {
        while (listDataMapLevel.Count <= indexMap) listDataMapLevel.Add(new());
        listDataMapLevel[indexMap].UpdateDataState(typeMap, stageId, star, clearTime, bestTime, gold, exp);
    }

    public bool IsCompletedStage(TypeLevelMap mapLevel, int mapId, int stageId) => GetMapStar(mapId, stageId, mapLevel) > 0;
    public bool IsCompletedMap(TypeLevelMap typeMap, int mapId) => typeMap == TypeLevelMap.None || IsCompletedStage(typeMap, mapId, UtilityGame.MAX_STAGE_ID);

    public int GetMapStar() => Enumerable.Range(0, NumberMap).Sum(GetMapStar);
    public int GetMapStar(int mapId) => UtilityGame.listTypeMap.Sum(level => GetMapStar(mapId, level));
    public int GetMapStar(int mapId, TypeLevelMap mapLevel) =>
        Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Sum(stage => GetMapStar(mapId, stage, mapLevel));
    public int GetMapStar(int mapId, int stageId, TypeLevelMap mapLevel) => mapId < 0 ? 0 : PlayerFacts.Instance.GetStarStage(mapLevel, mapId, stageId);

    /// <summary>Whether any stage was won with all stars. Such stages can be repeated with a shortcut.</summary>
    public static bool HasAllStarsSomewhere => listDataMapLevel.Exists(map => UtilityGame.listTypeMap.Any(level =>
        map.GetDataMap(level).Exists(stage => stage.star >= MaxStars)));

    /// <summary>On Normal a stage is unlocked by the previous stage, on a higher difficulty by the same stage one difficulty lower.</summary>
    public bool IsUnlocked(TypeLevelMap mapLevel, int mapId, int stageId)
    {
        if (GameManager.Instance.isTest) return true;
        if (mapLevel > TypeLevelMap.Normal) return IsCompletedStage(mapLevel - 1, mapId, stageId);
        if (mapId == 0 && stageId == 0 || IsCompletedStage(mapLevel, mapId, stageId)) return true;
        return stageId > 0 ? IsCompletedStage(mapLevel, mapId, stageId - 1) : IsCompletedStage(mapLevel, mapId - 1, UtilityGame.MAX_STAGE_ID);
    }

    /// <summary>Whether a stage can be played. A higher difficulty needs all stars on the one below it, unless the stage was won already.</summary>
    public bool IsPlayable(TypeLevelMap level, int mapId, int stageId) => IsCompletedStage(level, mapId, stageId)
        || (level == TypeLevelMap.Normal ? IsUnlocked(level, mapId, stageId) : GetMapStar(mapId, stageId, level - 1) >= MaxStars);

    /// <summary>The highest difficulty on which a stage is won, or Normal.</summary>
    public TypeLevelMap GetLevelMapMaxPass(int mapId, int stageId) =>
        UtilityGame.listTypeMap.LastOrDefault(level => IsCompletedStage(level, mapId, stageId), TypeLevelMap.Normal);

    /// <summary>The highest difficulty on which a stage is unlocked, or None.</summary>
    public TypeLevelMap GetLevelMapMaxUnlock(int mapId, int stageId) =>
        UtilityGame.listTypeMap.LastOrDefault(level => IsUnlocked(level, mapId, stageId), TypeLevelMap.None);

    public int GetTypeMapIndex(TypeLevelMap typeMap) => Math.Max(0, UtilityGame.listTypeMap.ToList().IndexOf(typeMap));

    /// <summary>Sets the player's position in the campaign: the first stage that isn't won, or the last of all stages.</summary>
    public void SetMapProcess()
    {
        (mapProcessing, stageProcessing) = (Math.Max(0, NumberMap - 1), UtilityGame.MAX_STAGE_ID);
        for (int map = 0; map < NumberMap; map++)
        {
            if (IsCompletedMap(TypeLevelMap.Normal, map)) continue;
            (mapProcessing, stageProcessing) = (map, 0);
            while (stageProcessing < UtilityGame.MAX_STAGE_ID && IsCompletedStage(TypeLevelMap.Normal, map, stageProcessing))
                stageProcessing++;
            return;
        }
    }
}
