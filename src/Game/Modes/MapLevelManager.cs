using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>The maps and stages of the campaign: which are open, which are won, and the way into them.</summary>
public sealed partial class MapLevelManager : SingletonMonoDontDestroy<MapLevelManager>
{
    const int CampaignPowerUps = 10;
    public const int StarsOfAll = 3;

    /// <summary>Where the player is in the campaign.</summary>
    public int mapProcessing, stageProcessing;
    /// <summary>The stage that was picked last.</summary>
    public int mapIdSelected, stageIdSelected;

    protected override void OnCreate() => className = nameof(MapLevelManager);

    public void Init() { }

    public List<MapTotalLevel> listAllMap => ObjectDataManager.Instance.campaign.listAllMap;
    public List<RaidTotalLevel> listRaidMap => ObjectDataManager.Instance.campaign.listRaidMap;
    public List<MapLevel> mapTryHeroTutorials => ObjectDataManager.Instance.campaign.mapTryHeroTutorials;
    /// <summary>The map of the very first match.</summary>
    public int LessonMap => Math.Clamp(RemoteConfigValue.Instance.IndexMapTutorials, 0, mapTryHeroTutorials.Count - 1);
    public int NumberMap => listAllMap.Count;
    [Offered] public int NumberRaid => listRaidMap.Count;
    public int MaxItemsPowerUp => ModeManager.Instance.CurrentModePlay == TypeMode.PVEMode ? CampaignPowerUps : 1;

    public MapLevel GetDataStageRaw(int mapId, int stageId) => listAllMap[mapId].listMapState[stageId];

    /// <summary>Map and stage in one number, for tables with a row a stage.</summary>
    public int GetLevelMap() => mapIdSelected * UtilityGame.MAX_STAGE_IN_MAP + stageIdSelected;

    /// <summary>Difficulty, map and stage in one number.</summary>
    public static int KeyOf(TypeLevelMap typeMap, int mapId, int stageId) => (int)typeMap * 1_000_000 + mapId * 1_000 + stageId;

    // ---- what is won

    /// <summary>The results of the account, map by map: the very records that are saved.</summary>
    static List<MapDataLevel> listDataMapLevel => GameManager.Instance.dataPlayerCreated.listDataMap ??= [];

    public MapDataLevel? GetMapDataLevel(int mapId) => mapId >= 0 && mapId < listDataMapLevel.Count ? listDataMapLevel[mapId] : null;
    public MapDataState? GetmapDataState(TypeLevelMap typeMap, int indexMap, int indexState) => GetMapDataLevel(indexMap)?.GetStageById(typeMap, indexState);

    /// <summary>Writes a win down. Who calls it saves.</summary>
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

    /// <summary>There is a stage that he needn't fight in any more.</summary>
    public static bool HasAllStarsSomewhere => listDataMapLevel.Exists(map => UtilityGame.listTypeMap.Any(level =>
        map.GetDataMap(level).Exists(stage => stage.star >= StarsOfAll)));

    /// <summary>On Sketch a stage opens with the one before it, on any other difficulty with the same stage one difficulty lower.</summary>
    public bool IsUnlocked(TypeLevelMap mapLevel, int mapId, int stageId)
    {
        if (GameManager.Instance.isTest) return true;
        if (mapLevel > TypeLevelMap.Normal) return IsCompletedStage(mapLevel - 1, mapId, stageId);
        if (mapId == 0 && stageId == 0 || IsCompletedStage(mapLevel, mapId, stageId)) return true;
        return stageId > 0 ? IsCompletedStage(mapLevel, mapId, stageId - 1) : IsCompletedStage(mapLevel, mapId - 1, UtilityGame.MAX_STAGE_ID);
    }

    /// <summary>It can be played. A harder one opens when the one before it has all its stars, and stays open once it was won.</summary>
    public bool IsOpen(TypeLevelMap level, int mapId, int stageId) => IsCompletedStage(level, mapId, stageId)
        || (level == TypeLevelMap.Normal ? IsUnlocked(level, mapId, stageId) : GetMapStar(mapId, stageId, level - 1) >= StarsOfAll);

    /// <summary>The hardest difficulty on which a stage is won; Sketch if there is none.</summary>
    public TypeLevelMap GetLevelMapMaxPass(int mapId, int stageId) =>
        UtilityGame.listTypeMap.LastOrDefault(level => IsCompletedStage(level, mapId, stageId), TypeLevelMap.Normal);

    /// <summary>The hardest difficulty on which a stage is open.</summary>
    public TypeLevelMap GetLevelMapMaxUnlock(int mapId, int stageId) =>
        UtilityGame.listTypeMap.LastOrDefault(level => IsUnlocked(level, mapId, stageId), TypeLevelMap.None);

    public int GetTypeMapIndex(TypeLevelMap typeMap) => Math.Max(0, UtilityGame.listTypeMap.ToList().IndexOf(typeMap));

    /// <summary>Finds out where the player is: at the first stage that he hasn't won, or at the very last one.</summary>
    public void SetMapProcess()
    {
        (mapProcessing, stageProcessing) = (Math.Max(0, NumberMap - 1), UtilityGame.MAX_STAGE_ID);
        for (int map = 0; map < NumberMap; map++)
        {
            if (IsCompletedMap(TypeLevelMap.Normal, map)) continue;
            (mapProcessing, stageProcessing) = (map, 0);
            while (stageProcessing < UtilityGame.MAX_STAGE_ID && IsCompletedStage(TypeLevelMap.Normal, map, stageProcessing)) stageProcessing++;
            return;
        }
    }
}
