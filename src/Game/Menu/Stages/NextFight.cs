using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Menu;

/// <summary>A stage on one of its difficulties, and how strong a hero should be for it.</summary>
public readonly record struct NextFight(TypeLevelMap Level, int Map, int StageId, int Power)
{
    /// <summary>Somebody with less of the power that a stage asks for has no chance there.</summary>
    const float Least = 0.58f;

    /// <summary>With so much of it, it is still won more often than not. Whoever has less reads it in red.</summary>
    const float Enough = 0.85f;

    static MapLevelManager Maps => MapLevelManager.Instance;

    public static bool IsEnough(float power, int asked) => power >= Enough * asked;

    /// <summary>On which difficulty a stage is offered to the hero: the hardest one that was won or opened there, but none that only
    /// another hero is strong enough for.</summary>
    public static TypeLevelMap Suited(TypeLevelMap hardest, int map, int stageId)
    {
        float power = GameManager.Instance.GetBattlePoint();
        while (hardest > TypeLevelMap.Normal && !IsEnough(power, StagePower.Of(hardest, map, stageId))) hardest--;
        return hardest;
    }

    static NextFight At(TypeLevelMap level, int map, int stageId) => new(level, map, stageId, StagePower.Of(level, map, stageId));

    /// <summary>Where the campaign stands. Who has won it all is led to the easiest stage that still has stars for him, and a hero who is too new for either to
    /// the hardest one that suits him.</summary>
    public static NextFight For(float power)
    {
        var campaign = At(TypeLevelMap.Normal, Maps.mapProcessing, Maps.stageProcessing);
        bool isOver = Maps.IsCompletedStage(TypeLevelMap.Normal, campaign.Map, campaign.StageId);
        if (!isOver && power >= Least * campaign.Power) return campaign;
        var open = AllOpen().ToArray();
        if (isOver
            && open.Where(fight => fight.Stars < MapLevelManager.StarsOfAll).OrderBy(fight => fight.Power).FirstOrDefault(campaign) is var next
            && power >= Least * next.Power)
            return next;
        return open.Where(fight => fight.Power <= power).OrderByDescending(fight => fight.Power).FirstOrDefault(At(TypeLevelMap.Normal, 0, 0));
    }

    /// <summary>After a win: the next stage of its difficulty that isn't won yet, or the one behind it if only another hero is strong enough for that.
    /// Who has won it all goes on where he is, or where the street leads.</summary>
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
                && At(Suited(open, map, stageId), map, stageId) is var fight && power >= Least * fight.Power ? fight : null;
        }
    }

    public int Stars => Maps.GetMapStar(Map, StageId, Level);

    static IEnumerable<NextFight> AllOpen() =>
        from map in Enumerable.Range(0, Maps.NumberMap)
        from stage in Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP)
        from level in UtilityGame.listTypeMap
        where Maps.IsOpen(level, map, stage)
        select At(level, map, stage);
}
