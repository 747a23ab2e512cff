using Krelo.Core;
using Krelo.Data;

namespace Krelo.Modes;

/// <summary>The maps and stages of the campaign.</summary>
public sealed class MapLevelManager : SingletonMonoDontDestroy<MapLevelManager>
{
    protected override void OnCreate() => className = nameof(MapLevelManager);

    public void Init() { }

    public List<MapTotalLevel> listAllMap => ObjectDataManager.Instance.campaign.listAllMap;

    public MapLevel GetDataStageRaw(int mapId, int stageId) => listAllMap[mapId].listMapState[stageId];
}
