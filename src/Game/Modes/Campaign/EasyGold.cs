using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>A won stage that the hero can repeat for gold: with a shortcut if he has one, else by playing it.</summary>
public readonly record struct EasyGold(TypeLevelMap Level, int Map, int StageId, int Gold, bool ByShortcut)
{
    static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>Returns the stage that pays best; null if none is won or the stamina doesn't suffice.</summary>
    public static EasyGold? Find()
    {
        var wallet = ResourcesUtil.Instance;
        bool Has(TypeResourcesValue what, int value) => wallet.CheckResource(TypeResources.Resources, (int)what, value);
        var won = WonStages().Where(run => Has(TypeResourcesValue.Stamina, Maps.GetDataStageRaw(run.Map, run.StageId).stamina)).ToList();
        if (Has(TypeResourcesValue.Skip, 1) && won.Exists(run => run.ByShortcut)) return won.Where(run => run.ByShortcut).MaxBy(run => run.Gold);
        int power = GameManager.Instance.GetBattlePoint();
        won.RemoveAll(run => StagePower.Of(run.Level, run.Map, run.StageId) > power);
        return won.Count == 0 ? null : won.MaxBy(run => run.Gold) with { ByShortcut = false };
    }

    static IEnumerable<EasyGold> WonStages() =>
        from map in Enumerable.Range(0, Maps.NumberMap)
        from stage in Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP)
        from level in UtilityGame.listTypeMap
        let stars = Maps.GetMapStar(map, stage, level)
        where stars > 0
        select new EasyGold(level, map, stage, ExpectedGold(level, map, stage), stars == MapLevelManager.MaxStars);

    /// <summary>Expected gold: what was found there last time, and the bonus for the win.</summary>
    static int ExpectedGold(TypeLevelMap level, int map, int stage) => Math.Max(0, Maps.GetmapDataState(level, map, stage)?.gold ?? 0)
        + (int)(Maps.GetDataStageRaw(map, stage).rwGold * ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(level)].gold);
}
