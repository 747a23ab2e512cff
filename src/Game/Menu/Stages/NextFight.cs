using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Menu;

/// <summary>A stage at one of its difficulties, and its recommended power.</summary>
public readonly record struct NextFight(TypeLevelMap Level, int Map, int StageId, int Power)
{
    /// <summary>Below this share of the recommended power a hero has no chance.</summary>
    const float MinPowerShare = 0.58f;

    static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>Returns the difficulty that is offered for a stage: the highest one that was won or unlocked, or a lower one if the hero is too weak for
    /// it.</summary>
    public static TypeLevelMap SuitableDifficulty(TypeLevelMap hardest, int map, int stageId)
    {
        float power = GameManager.Instance.GetBattlePoint();
        while (hardest > TypeLevelMap.Normal && !StagePower.IsEnough(power, StagePower.Of(hardest, map, stageId)))
            hardest--;
        return hardest;
    }

    static NextFight At(TypeLevelMap level, int map, int stageId) => new(level, map, stageId, StagePower.Of(level, map, stageId));

    /// <summary>Returns the fight that the main menu suggests: the next stage of the campaign. When all are won it is the easiest stage with missing stars, and
    /// for a hero who is too weak it is the hardest stage that suits him.</summary>
    public static NextFight For(float power)
    {
        var campaign = At(TypeLevelMap.Normal, Maps.mapProcessing, Maps.stageProcessing);
        bool isOver = Maps.IsCompletedStage(TypeLevelMap.Normal, campaign.Map, campaign.StageId);
        if (!isOver && power >= MinPowerShare * campaign.Power) return campaign;
        var open = AllOpen().ToArray();
        var next = open.Where(fight => fight.Stars < MapLevelManager.MaxStars).OrderBy(fight => fight.Power).FirstOrDefault(campaign);
        if (isOver && power >= MinPowerShare * next.Power) return next;
        return open.Where(fight => fight.Power <= power).OrderByDescending(fight => fight.Power).FirstOrDefault(At(TypeLevelMap.Normal, map: 0, 0));
    }

    /// <summary>Returns the fight after a win: the next stage that isn't won on this difficulty, or the stage right after this one if the hero is too weak for
    /// that. If neither fits, it is the fight that the main menu suggests.</summary>
    public static NextFight After(TypeLevelMap level, int map, int stageId)
    {
        const int land = UtilityGame.MAX_STAGE_IN_MAP;
        Maps.SetMapProcess();
        float power = GameManager.Instance.GetBattlePoint();
        var street = For(power);
        bool isOver = Maps.IsCompletedStage(TypeLevelMap.Normal, Maps.mapProcessing, Maps.stageProcessing);
        int behind = map * land + stageId + 1, all = Maps.NumberMap * land, next = behind;
        while (next < all && Maps.IsCompletedStage(level, next / land, next % land)) next++;
        return Offer(next) ?? (isOver ? null : Offer(behind)) ?? street;

        NextFight? Offer(int place)
        {
            var (map, stageId) = Math.DivRem(place, land);
            return place < all && Maps.GetLevelMapMaxUnlock(map, stageId) is var open and not TypeLevelMap.None
                && At(SuitableDifficulty(open, map, stageId), map, stageId) is var fight && power >= MinPowerShare * fight.Power ? fight : null;
        }
    }

    public int Stars => Maps.GetMapStar(Map, StageId, Level);

    static IEnumerable<NextFight> AllOpen() =>
        from map in Enumerable.Range(0, Maps.NumberMap)
        from stage in Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP)
        from level in UtilityGame.listTypeMap
        where Maps.IsPlayable(level, map, stage)
        select At(level, map, stage);
}
