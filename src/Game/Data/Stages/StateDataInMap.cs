/*
 * Turns the spawn table of a stage into concrete enemies for one match, nested as sections, waves
 * and enemies. SetSpawnPointEnemy walks records that are already parsed, while AddData reads the
 * text of a plan line by line. Both draw a number for each group and then a level for each enemy,
 * and collect the kinds in listIdEnemy. Both append to the existing plan and clear nothing.
 */
using System.Numerics;

namespace Krelo.Data;

/// <summary>An enemy of a planned wave.</summary>
public class DataEnemyInfo
{
    public int id;
    public int level;
    public bool isSpec;

    public DataEnemyInfo() { }

    public DataEnemyInfo(int id, int level, bool isSpec)
    {
        this.id = id;
        this.level = level;
        this.isSpec = isSpec;
    }
}

/// <summary>A planned wave.</summary>
public class TurnEnemy
{
    public List<DataEnemyInfo> dataEnemy = [];
    public int numEnemyToNext;

    public void AddDataEnemy(DataEnemyInfo dataVal, int conTurn)
    {
        dataEnemy.Add(dataVal);
        // The limit belongs to the whole wave, so the enemy added last decides it. A group whose
        // drawn count is 0 leaves it unchanged.
        numEnemyToNext = conTurn;
    }
}

/// <summary>The planned waves of a section.</summary>
public class SpawnPointEnemy(int pointSpawn)
{
    public List<TurnEnemy> turnEnemy = [];
    [PublicApi] public int idSpawnPoint = pointSpawn;

    public void AddTurnEnemy(TurnEnemy turnVal) => turnEnemy.Add(turnVal);

    public int CountEnemy() => turnEnemy.Sum(turn => turn.dataEnemy.Count);
}

/// <summary>The enemies of one match, drawn from the stage's spawn table when it starts.</summary>
public class StateDataInMap
{
    public List<SpawnPointEnemy> spawnPoinEnemy = [];
    /// <summary>
    /// Position of AddData in the plan: the dump fields hold numbers as written, the index fields
    /// hold list positions. A first line with section 5 gives dump_spawn 5 and index_spawn 0.
    /// </summary>
    public int dump_spawn, index_spawn, dump_turn, index_turn;
    /// <summary>The kinds of enemies in the plan, without duplicates, in the order of their appearance.</summary>
    public List<int> listIdEnemy = [];

    public void SetSpawnPointEnemy(List<DataSpawnEnemy> table)
    {
        foreach (var section in table)
        {
            var planned = new SpawnPointEnemy(section.spawnPointid);
            AddSpawnPoint(planned);
            foreach (var turn in section.dataSpawnPoint)
            {
                var wave = new TurnEnemy();
                foreach (var enemies in turn.dataEnemyOfTurn)
                {
                    int count = Draw(enemies.randNumEnemy);
                    AddKind(enemies.idE);
                    AddEnemies(wave, enemies, count);
                }
                planned.AddTurnEnemy(wave);
            }
        }
    }

    /// <summary>Draws the enemies from the text of a stage plan.</summary>
    [PublicApi] public void AddData(string text)
    {
        foreach (var line in SpawnLine.Read(text))
        {
            // Only a change from the previous line counts: sections 1, 2, 1 become three entries.
            if (spawnPoinEnemy.Count == 0 || line.Section != dump_spawn)
            {
                AddSpawnPoint(new(line.Section));
                dump_spawn = line.Section;
                index_spawn = spawnPoinEnemy.Count - 1;
                index_turn = 0;
            }
            var section = spawnPoinEnemy[index_spawn];
            // The check for an empty section matters when its first wave has the same number as
            // the last wave before it; otherwise index_turn would point into an empty list.
            if (section.turnEnemy.Count == 0 || line.Turn != dump_turn)
            {
                section.AddTurnEnemy(new());
                (dump_turn, index_turn) = (line.Turn, section.turnEnemy.Count - 1);
            }
            int count = Draw(line.Enemies.randNumEnemy);
            if (count > 0) AddKind(line.Enemies.idE);
            AddEnemies(section.turnEnemy[index_turn], line.Enemies, count);
        }
    }

    public void AddSpawnPoint(SpawnPointEnemy point) => spawnPoinEnemy.Add(point);

    void AddKind(int enemy)
    {
        if (!listIdEnemy.Contains(enemy)) listIdEnemy.Add(enemy);
    }

    static void AddEnemies(TurnEnemy wave, DataEnemySpawn enemies, int count)
    {
        // The level is drawn anew for each enemy, so one group can mix levels.
        for (int i = 0; i < count; i++) wave.AddDataEnemy(new(enemies.idE, Draw(enemies.randomLevel), enemies.isSpecial), enemies.numEnemyToNext);
    }

    /// <summary>
    /// The cast cuts off the fraction: a draw of 2.9 gives 2.
    /// </summary>
    static int Draw(Vector2 range) => (int)RandNumber.Random(range.X, range.Y);
}
