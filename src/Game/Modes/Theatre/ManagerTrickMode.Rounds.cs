using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>Who comes in a round, and whose strength each of them has.</summary>
public sealed partial class ManagerTrickMode
{
    /// <summary>These never lend their strength: they are too large or too slow for it.</summary>
    static readonly int[] enemyF = [6, 14, 22, 30, 7, 15, 23, 31, 38, 46];

    /// <summary>How often a hero is as strong as his first round asks: he must not fall at once, nor walk through it in his sleep.</summary>
    const float Ahead = 2.3f;
    const int LastFirstRound = 100;

    public int mapId;
    StateDataInMap DataEnemyState = new();

    int stageId => StageIn(Round);

    /// <summary>The stage within the land that a round borrows.</summary>
    static int StageIn(int round) => Math.Max((round - 1) % UtilityGame.MAX_STAGE_IN_MAP, 0);

    /// <summary>The round with which an evening begins: the last one that is not too hard for who comes.</summary>
    static int FirstRoundFor(int power)
    {
        int round = 1;
        while (round < LastFirstRound && AskedIn(round + 1) * Ahead <= power) round++;
        return round;
    }

    /// <summary>The round to which a shortcut leads: where the farthest evening has ended, unless he has outgrown it since.</summary>
    public static int ShortcutFor(int power, DataPlayer record) => Math.Max(FirstRoundFor(power), record.skipRoundTrickMode);

    /// <summary>The rounds that a shortcut saves: those before the first one are behind everybody.</summary>
    public static int RoundsPassed(int power, DataPlayer record) => ShortcutFor(power, record) - FirstRoundFor(power);

    /// <summary>The power that a round asks of a hero, as the mean of the lands that may be drawn.</summary>
    static float AskedIn(int round)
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
        HandOver.typeLevelMap = difficult;
        DataEnemyState = new();
        DataEnemyState.SetSpawnPointEnemy(StageOf(mapId, stageId).ListDataSpawnEnemy);
        Map.SpawnPoint.randomIdEnemy = Exchange(DataEnemyState.listIdEnemy);
        listSpawnEnemy = [];
        Map.SpawnEnemyMap(DataEnemyState.spawnPoinEnemy);
    }

    /// <summary>Everybody gets the strength of somebody, perhaps his own.</summary>
    static Dictionary<int, int> Exchange(List<int> kinds)
    {
        List<int> strengths = [.. kinds];
        for (int i = 0; i < strengths.Count; i++)
        {
            int other = RandNumber.Random(0, strengths.Count);
            if (Keeps(strengths[i]) || Keeps(strengths[other])) continue;
            (strengths[i], strengths[other]) = (strengths[other], strengths[i]);
        }
        return kinds.Select((kind, i) => (kind, strengths[i])).ToDictionary();
    }

    static bool Keeps(int enemy) => enemyF.Contains(enemy) || Data.listBossCollection.Contains(enemy);

    // ---- drawings

    /// <summary>The stage itself; who comes is painted while the wheels turn.</summary>
    public static IEnumerable<string> Drawings(Stage stage) => [.. Engine.Land.Drawings(stage, Land, false), "theatre"];

    /// <summary>Has everybody painted who may come in the next round.</summary>
    void WarmRound()
    {
        var rates = MapsOf(Round)?.rate ?? [];
        for (int map = 0; map < rates.Count; map++)
            if (map == 0 || rates[map] > rates[map - 1]) Stage.Service<Art>().Load([.. MapBuilder.Drawings(Stage, StageOf(map, stageId).listEnemyId.Keys)]);
    }
}
