using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>The enemies of a round, and how they swap their stats.</summary>
public sealed partial class ManagerTrickMode
{
    /// <summary>Enemies that never swap their stats, because they are too large or too slow.</summary>
    static readonly int[] enemyF = [6, 14, 22, 30, 7, 15, 23, 31, 38, 46];

    /// <summary>Power of the hero relative to the power that his first round requires, so that it is neither deadly nor boring.</summary>
    const float FirstRoundMargin = 2.3f;
    const int LastFirstRound = 100;

    public int mapId;
    StateDataInMap DataEnemyState = new();

    int stageId => StageIn(Round);

    /// <summary>Index of the campaign stage from which a round takes its enemies.</summary>
    static int StageIn(int round) => Math.Max((round - 1) % UtilityGame.MAX_STAGE_IN_MAP, 0);

    /// <summary>Returns the round in which a hero of this power starts: the last one that isn't too hard for him.</summary>
    static int FirstRoundFor(int power)
    {
        int round = 1;
        while (round < LastFirstRound && RequiredPower(round + 1) * FirstRoundMargin <= power)
            round++;
        return round;
    }

    /// <summary>Returns the round in which a shortcut starts: the highest round reached, or the normal first round if that is higher by now.</summary>
    public static int ShortcutFor(int power, DataPlayer record) => Math.Max(FirstRoundFor(power), record.skipRoundTrickMode);

    /// <summary>Returns the number of rounds that a shortcut skips.</summary>
    public static int RoundsPassed(int power, DataPlayer record) => ShortcutFor(power, record) - FirstRoundFor(power);

    /// <summary>Returns the power that a round requires, averaged over the maps that may be drawn.</summary>
    static float RequiredPower(int round)
    {
        float sum = 0;
        int before = 0;
        foreach (var (map, rate) in (MapsOf(round)?.rate ?? []).Index())
        {
            if (rate > before) sum += (rate - before) / 100f * StagePower.InRound(round, map, StageIn(round));
            before = rate;
        }
        return sum;
    }

    static ItemRoundMapTrickModeData? MapsOf(int round) =>
        Data.roundMapTrickModeData.data is { Count: > 0 } rows ? rows[Math.Min(round, rows.Count - 1)] : null;

    public int RandomMap()
    {
        int draw = RandNumber.Random(0, 100);
        if (MapsOf(Round)?.rate.FindIndex(rate => rate >= draw) is >= 0 and var map) mapId = map;
        return mapId;
    }

    static MapLevel StageOf(int map, int stage)
    {
        var maps = MapLevelManager.Instance;
        return maps.GetDataStageRaw(Math.Clamp(map, 0, maps.NumberMap - 1), stage);
    }

    public void PlayRound()
    {
        RandomMap();
        SceneData.typeLevelMap = difficult;
        DataEnemyState = new();
        DataEnemyState.SetSpawnPointEnemy(StageOf(mapId, stageId).ListDataSpawnEnemy);
        Map.SpawnPoint.randomIdEnemy = SwapStats(DataEnemyState.listIdEnemy);
        listSpawnEnemy = [];
        Map.SpawnEnemyMap(DataEnemyState.spawnPoinEnemy);
    }

    /// <summary>Assigns each kind of enemy the stats of a random other one, or its own.</summary>
    static Dictionary<int, int> SwapStats(List<int> kinds)
    {
        List<int> strengths = [.. kinds];
        for (int i = 0; i < strengths.Count; i++)
        {
            int other = RandNumber.Random(0, strengths.Count);
            if (KeepsStats(strengths[i]) || KeepsStats(strengths[other])) continue;
            (strengths[i], strengths[other]) = (strengths[other], strengths[i]);
        }
        return kinds.Select((kind, i) => (kind, strengths[i])).ToDictionary();
    }

    static bool KeepsStats(int enemy) => enemyF.Contains(enemy) || Data.listBossCollection.Contains(enemy);

    // ---- drawings

    /// <summary>The drawings of the map. Those of the enemies are loaded while the two wheels draw the next round.</summary>
    public static IEnumerable<string> Drawings(Stage stage) => [.. Engine.Land.Drawings(stage, Land), "theatre"];

    /// <summary>Loads the drawings of all enemies that may appear in the next round.</summary>
    void PreloadRound()
    {
        var rates = MapsOf(Round)?.rate ?? [];
        for (int map = 0; map < rates.Count; map++)
            if (map == 0 || rates[map] > rates[map - 1]) Stage.Service<Art>().Load([.. MapBuilder.Drawings(Stage, StageOf(map, stageId).listEnemyId.Keys)]);
    }
}
