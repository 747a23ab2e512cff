using System.Numerics;

namespace Krelo.Data;

/// <summary>A section of a stage, up to the next gate, with its waves.</summary>
public class DataSpawnEnemy
{
    public int spawnPointid;
    public List<DataTurnEnemy> dataSpawnPoint = [];
}

/// <summary>A wave.</summary>
public class DataTurnEnemy
{
    public List<DataEnemySpawn> dataEnemyOfTurn = [];
}

/// <summary>A group of enemies of one kind within a wave.</summary>
public class DataEnemySpawn
{
    public Vector2 randomLevel;
    public Vector2 randNumEnemy;
    public bool isSpecial;
    /// <summary>The next wave starts when at most this many enemies are left.</summary>
    public int numEnemyToNext;
    public int idE;
}

/// <summary>A line of a stage plan: section, wave, enemy, special, levels, count, remaining enemies that start the next wave.</summary>
readonly struct SpawnLine
{
    public readonly int Section, Turn;
    public readonly DataEnemySpawn Enemies;

    SpawnLine(string[] values)
    {
        Section = Cells.Int(values[0]);
        Turn = Cells.Int(values[1]);
        Enemies = new()
        {
            idE = Cells.Int(values[2]),
            isSpecial = bool.TryParse(values[3], out bool special) ? special : throw new FormatException($"\"{values[3]}\" should be True or False"),
            randomLevel = Cells.Pair(values[4]),
            randNumEnemy = Cells.Pair(values[5]),
            numEnemyToNext = Cells.Int(values[6]),
        };
    }

    /// <summary>Lines with fewer than seven values are ignored.</summary>
    public static IEnumerable<SpawnLine> Read(string text)
    {
        foreach (var line in text.Split('\n'))
            if (line.Trim().Split(',') is { Length: >= 7 } values) yield return new(values);
    }
}

/// <summary>The spawn table of a stage, and its total power.</summary>
public abstract class SpawnPoint
{
    /// <summary>Called while loading for each special enemy that isn't a boss.</summary>
    [NonSerialized] public Action? onLoadSpawnPoint;
    public int dump_spawn, index_spawn, dump_turn, index_turn;
    public float power;
    public int timeInMap;
    /// <summary>Remaining seconds required for three stars and for two.</summary>
    public int time3Star, time2Star;
    /// <summary>Name of the background music.</summary>
    public string bgAudio = "";
    public List<DataSpawnEnemy> listDataSpawnEnemy = [];
    /// <summary>Minimum number of each enemy, by enemy id.</summary>
    public DictionaryOfNumberAndNumber listEnemyId = [];

    public List<DataSpawnEnemy> ListDataSpawnEnemy => listDataSpawnEnemy;

    /// <summary>Parses a stage plan. A new section or wave begins where its number changes.</summary>
    public virtual void LoadDataSpawnPoint(TextAsset dataMap, ObjectDataManager? objectDataManager)
    {
        listDataSpawnEnemy.Clear();
        listEnemyId.Clear();
        foreach (var line in SpawnLine.Read(dataMap.text))
        {
            if (listDataSpawnEnemy.Count == 0 || line.Section != dump_spawn)
            {
                listDataSpawnEnemy.Add(new() { spawnPointid = line.Section });
                dump_spawn = line.Section;
                index_spawn = listDataSpawnEnemy.Count - 1;
                index_turn = 0;
            }
            var turns = listDataSpawnEnemy[index_spawn].dataSpawnPoint;
            if (turns.Count == 0 || line.Turn != dump_turn)
            {
                turns.Add(new());
                (dump_turn, index_turn) = (line.Turn, turns.Count - 1);
            }
            var enemies = line.Enemies;
            turns[index_turn].dataEnemyOfTurn.Add(enemies);
            if (enemies.isSpecial && objectDataManager != null && !objectDataManager.listBossCollection.Contains(enemies.idE))
                onLoadSpawnPoint?.Invoke();
            listEnemyId[enemies.idE] = listEnemyId.GetValueOrDefault(enemies.idE) + (int)MathF.Round(enemies.randNumEnemy.X);
        }
    }

    public abstract void LoadDataPower(ObjectDataManager objectDataManager);

    /// <summary>Sums up the power of all enemies, at their maximum level and number.</summary>
    public void LoadDataPower(TypeLevelMap typeMap, ObjectDataManager? objectDataManager)
    {
        if (objectDataManager == null) return;
        power = 0;
        foreach (var enemies in listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn))
        {
            if (!objectDataManager.dataLevelConfigPVE.TryGetValue(enemies.idE, out var levels))
            {
                Log.Error($"The enemy {enemies.idE} has no levels");
                continue;
            }
            power += levels.GetPower(Highest(enemies.randomLevel), enemies.isSpecial, typeMap, objectDataManager) * Highest(enemies.randNumEnemy);
        }
    }

    static int Highest(Vector2 range) => (int)MathF.Round(MathF.Max(range.X, range.Y));
}
