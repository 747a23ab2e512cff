using System.Numerics;

namespace Krelo.Profile;

/// <summary>The player's progress on one map, with a list of stages for each difficulty.</summary>
public sealed partial class MapDataLevel
{
    public List<MapDataState> listDataState = [], listDataStateHard = [], listDataStateExtems = [], listDataStateNightMate = [], listDataStateHell = [];
    /// <summary>From a difficulty that no longer exists.</summary>
    public List<MapDataState> listDataEasy = [];

    /// <summary>All six lists, hardest difficulty first.</summary>
    internal IEnumerable<(TypeLevelMap Difficulty, List<MapDataState> Stages)> Lists =>
    [
        (TypeLevelMap.Hell, listDataStateHell), (TypeLevelMap.Nightmare, listDataStateNightMate), (TypeLevelMap.Extreme, listDataStateExtems),
        (TypeLevelMap.Hard, listDataStateHard), (TypeLevelMap.Normal, listDataState), (TypeLevelMap.Normal, listDataEasy),
    ];

    public void InitMap()
    {
        listDataEasy = [];
        listDataState = [];
        listDataStateHard = [];
        listDataStateExtems = [];
        listDataStateNightMate = [];
        listDataStateHell = [];
    }

    /// <summary>The stages of a difficulty. A list that is missing in older data is created.</summary>
    public List<MapDataState> GetDataMap(TypeLevelMap typeMap = TypeLevelMap.Normal) => typeMap switch
    {
        TypeLevelMap.Hard => listDataStateHard ??= [],
        TypeLevelMap.Extreme => listDataStateExtems ??= [],
        TypeLevelMap.Nightmare => listDataStateNightMate ??= [],
        TypeLevelMap.Hell => listDataStateHell ??= [],
        _ => listDataState ??= [],
    };

    public MapDataState? GetStageById(TypeLevelMap mapLevel, int stageId) => GetDataMap(mapLevel).Find(stage => stage.mapLevel == stageId);

    [PublicApi] public bool CheckCompelte(TypeLevelMap typeMap, int level) => GetStageById(typeMap, level)?.complete ?? false;

    /// <summary>Stores the result of a match. The highest number of stars is kept; the other values are replaced. Times are in seconds.</summary>
    public void UpdateDataState(TypeLevelMap typeMap, int stageId, int star, int clearTime, int bestTime, int gold, int exp)
    {
        if (GetStageById(typeMap, stageId) is not { } stage)
        {
            AddMapDataState(typeMap, stageId, star, clearTime, bestTime, gold, exp);
            return;
        }
        stage.star = Math.Max(stage.star, star);
        stage.complete |= star > 0;
        (stage.clearTime, stage.bestTime) = (UtilityGame.ConvertTime(clearTime), UtilityGame.ConvertTime(bestTime));
        (stage.gold, stage.exp) = (gold, exp);
    }

    public void AddMapDataState(TypeLevelMap typeMap, int stageId, int star, int clearTime, int bestTime, int gold, int exp) => GetDataMap(typeMap).Add(new()
    {
        mapLevel = stageId,
        star = star,
        clearTime = UtilityGame.ConvertTime(clearTime),
        bestTime = UtilityGame.ConvertTime(bestTime),
        gold = gold,
        exp = exp,
        complete = star > 0,
    });
}

/// <summary>The player's progress in one stage. Times are minutes (X) and seconds (Y).</summary>
public sealed partial class MapDataState
{
    /// <summary>Index of the stage on its map.</summary>
    public int mapLevel;
    public int star;
    public Vector2 clearTime, bestTime;
    public int gold, exp;
    public bool complete;

    public MapDataState() { }

    public MapDataState(int level, int star, float clearTime_x, float clearTime_y, float bestTime_x, float bestTime_y, int gold, int exp, bool isComplete)
    {
        mapLevel = level;
        this.star = star;
        this.gold = gold;
        this.exp = exp;
        complete = isComplete;
        (clearTime, bestTime) = (new(clearTime_x, clearTime_y), new(bestTime_x, bestTime_y));
    }

    public bool IsComplete => complete;
}
