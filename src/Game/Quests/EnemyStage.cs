using Krelo.Modes;

namespace Krelo.Quests;

/// <summary>A stage in which an enemy appears.</summary>
/// <param name="LockReason">What has to be won to unlock the stage; null if it is unlocked.</param>
public sealed record EnemyStage(int Map, int StageId, string? LockReason)
{
    public string StageNumber => $"{Map + 1}-{StageId + 1}";

    /// <summary>The unlocked stage with the most enemies of this kind, the latest one if there are several. If none is unlocked, the first stage with them;
    /// null if there is none.</summary>
    public static EnemyStage? Of(int enemy)
    {
        var maps = MapLevelManager.Instance;
        (int Map, int StageId, int Number)[] homes =
        [
            .. from map in Enumerable.Range(0, maps.NumberMap)
               from stage in Enumerable.Range(0, maps.listAllMap[map].listMapState.Count)
               let number = maps.listAllMap[map].listMapState[stage].listEnemyId.GetValueOrDefault(enemy)
               where number > 0
               select (map, stage, number),
        ];
        if (homes.Length == 0) return null;
        var open = homes.Where(home => maps.IsPlayable(TypeLevelMap.Normal, home.Map, home.StageId)).ToArray();
        var (land, at, _) = open.Length > 0 ? open.Reverse().MaxBy(home => home.Number) : homes[0];
        return new(land, at, open.Length > 0 ? null : UtilityGame.UnlockCondition(land, at));
    }
}
