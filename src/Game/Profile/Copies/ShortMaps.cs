using System.Numerics;

namespace Krelo.Profile;

// The campaign progress as stored in backups.

public sealed class ShortMapDataLevel
{
    public List<ShortMapDataState> no = [], ha = [], ex = [], ni = [], he = [], es = [];

    public ShortMapDataLevel() { }

    public ShortMapDataLevel(MapDataLevel map)
    {
        (no, ha, ex) = (Short(map.listDataState), Short(map.listDataStateHard), Short(map.listDataStateExtems));
        (ni, he, es) = (Short(map.listDataStateNightMate), Short(map.listDataStateHell), Short(map.listDataEasy));
    }

    static List<ShortMapDataState> Short(List<MapDataState>? stages) => [.. (stages ?? []).Select(stage => new ShortMapDataState(stage))];
}

public sealed class ShortMapDataState
{
    public int ml, st;
    public Vector2 ct, bt;
    public int go, ex;
    public bool ic;

    public ShortMapDataState() { }
    public ShortMapDataState(MapDataState stage) =>
        (ml, st, ct, bt, go, ex, ic) = (stage.mapLevel, stage.star, stage.clearTime, stage.bestTime, stage.gold, stage.exp, stage.IsComplete);
}

public sealed partial class MapDataLevel
{
    public MapDataLevel() { }

    public MapDataLevel(ShortMapDataLevel map)
    {
        (listDataState, listDataStateHard, listDataStateExtems) = (Full(map.no), Full(map.ha), Full(map.ex));
        (listDataStateNightMate, listDataStateHell, listDataEasy) = (Full(map.ni), Full(map.he), Full(map.es));
    }

    static List<MapDataState> Full(List<ShortMapDataState> stages) => [.. stages.Select(stage => new MapDataState(stage))];
}

public sealed partial class MapDataState
{
    public MapDataState(ShortMapDataState stage) =>
        (mapLevel, star, clearTime, bestTime, gold, exp, complete) = (stage.ml, stage.st, stage.ct, stage.bt, stage.go, stage.ex, stage.ic);
}
