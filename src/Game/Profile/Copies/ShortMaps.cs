/*
 * Converts campaign progress to a compact form and back through matching constructors.
 * ShortMapDataLevel turns each of a map's six stage lists into a list of ShortMapDataState, and
 * the constructors of MapDataLevel and MapDataState rebuild the full records from them. A value
 * added on one side needs its counterpart on the other, or it is lost in a restore.
 */
using System.Numerics;

namespace Krelo.Profile;

// The campaign progress as stored in backups.

public sealed class ShortMapDataLevel
{
    public List<ShortMapDataState> no = [], ha = [], ex = [], ni = [], he = [], es = [];

    public ShortMapDataLevel() { }

    public ShortMapDataLevel(MapDataLevel map)
    {
        no = Short(map.listDataState);
        ha = Short(map.listDataStateHard);
        ex = Short(map.listDataStateExtems);
        ni = Short(map.listDataStateNightMate);
        he = Short(map.listDataStateHell);
        es = Short(map.listDataEasy);
    }

    /// <summary>
    /// A null list becomes an empty one, so null doesn't survive the round trip, and Full can do
    /// without a null check for records made here.
    /// </summary>
    static List<ShortMapDataState> Short(List<MapDataState>? stages) => [.. (stages ?? []).Select(stage => new ShortMapDataState(stage))];
}

public sealed class ShortMapDataState
{
    public int ml, st;
    public Vector2 ct, bt;
    public int go, ex;
    public bool ic;

    public ShortMapDataState() { }

    public ShortMapDataState(MapDataState stage)
    {
        ml = stage.mapLevel;
        st = stage.star;
        ct = stage.clearTime;
        bt = stage.bestTime;
        go = stage.gold;
        ex = stage.exp;
        ic = stage.IsComplete;
    }
}

public sealed partial class MapDataLevel
{
    public MapDataLevel() { }

    public MapDataLevel(ShortMapDataLevel map)
    {
        listDataState = Full(map.no);
        listDataStateHard = Full(map.ha);
        listDataStateExtems = Full(map.ex);
        listDataStateNightMate = Full(map.ni);
        listDataStateHell = Full(map.he);
        listDataEasy = Full(map.es);
    }

    static List<MapDataState> Full(List<ShortMapDataState> stages) => [.. stages.Select(stage => new MapDataState(stage))];
}

public sealed partial class MapDataState
{
    public MapDataState(ShortMapDataState stage)
    {
        mapLevel = stage.ml;
        star = stage.st;
        clearTime = stage.ct;
        bestTime = stage.bt;
        gold = stage.go;
        exp = stage.ex;
        // Taken from the IsComplete property on the way out, but restored straight into this
        // field.
        complete = stage.ic;
    }
}
