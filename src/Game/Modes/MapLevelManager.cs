using Krelo.Core;
using Krelo.Data;

namespace Krelo.Modes;

/// <summary>The maps and stages of the campaign, and which of them are open.</summary>
public sealed class MapLevelManager : SingletonMonoDontDestroy<MapLevelManager>
{
    protected override void OnCreate() => className = nameof(MapLevelManager);

    public void Init() { }

    public List<MapTotalLevel> listAllMap => ObjectDataManager.Instance.campaign.listAllMap;
    public int NumberMap => listAllMap.Count;

    public MapLevel GetDataStageRaw(int mapId, int stageId) => listAllMap[mapId].listMapState[stageId];

    public bool IsCompletedStage(TypeLevelMap mapLevel, int mapId, int stageId) => GetMapStar(mapId, stageId, mapLevel) > 0;

    public int GetMapStar(int mapId, int stageId, TypeLevelMap mapLevel) => PlayerFacts.Now.GetStarStage(mapLevel, mapId, stageId);

    public int GetMapStar(int mapId, TypeLevelMap mapLevel) => Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Sum(stage => GetMapStar(mapId, stage, mapLevel));

    /// <summary>On Sketch a stage opens with the one before it, on any other difficulty with the same stage one difficulty lower.</summary>
    public bool IsUnlocked(TypeLevelMap mapLevel, int mapId, int stageId)
    {
        if (mapLevel > TypeLevelMap.Normal) return IsCompletedStage(mapLevel - 1, mapId, stageId);
        if (mapId == 0 && stageId == 0 || IsCompletedStage(mapLevel, mapId, stageId)) return true;
        return stageId > 0 ? IsCompletedStage(mapLevel, mapId, stageId - 1) : IsCompletedStage(mapLevel, mapId - 1, UtilityGame.MAX_STAGE_ID);
    }
}
