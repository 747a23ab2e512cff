using Krelo.Modes;

namespace Krelo.Quests;

/// <summary>A stage where a Slip can be met.</summary>
/// <param name="WhyClosed">What has to be won first; null if it is open.</param>
public sealed record Whereabouts(int Map, int StageId, string? WhyClosed)
{
    public string Sign => $"{Map + 1}-{StageId + 1}";

    /// <summary>The open stage where most of them are, and the latest of several; while there is none, the first one where they will
    /// be. Null for whoever comes nowhere.</summary>
    public static Whereabouts? Of(int enemy)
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
        var open = homes.Where(home => maps.IsOpen(TypeLevelMap.Normal, home.Map, home.StageId)).ToArray();
        var (land, at, _) = open.Length > 0 ? open.Reverse().MaxBy(home => home.Number) : homes[0];
        return new(land, at, open.Length > 0 ? null : UtilityGame.OpensAfter(land, at));
    }
}
