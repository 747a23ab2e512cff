using System.Collections;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The map of trick mode. Counts the enemies that are left in a round.</summary>
public sealed class ManagerMapTrickMode : ManagerMapBase
{
    bool isRunning;

    public ManagerTrickModeSpawnEnemy SpawnPoint => (ManagerTrickModeSpawnEnemy)ManagerSpawnEnemyBase.controls!;

    /// <summary>Raised when the last enemy of a round is defeated.</summary>
    public event Action? finishRound;

    public override void SetPosCamera() =>
        ManagerStateCamera.Instance?.UpdatePosGate(SpawnPoint.posGateLeft.WorldPosition.X, SpawnPoint.posGateRight.WorldPosition.X);

    public void SpawnEnemyMap(List<SpawnPointEnemy> plan)
    {
        numEnemy = plan.Sum(point => point.turnEnemy.Sum(turn => turn.dataEnemy.Count(enemy => !enemy.isSpec)));
        isRunning = true;
        SpawnPoint.StartSpawn(plan);
        CheckRound();                                      // a round without enemies is over at once
    }

    public override void EnemyDie(EnemyController enemy)
    {
        if (enemy.dontCountDie) return;
        CountDefeatedEnemy();
        CheckRound();
    }

    void CheckRound()
    {
        if (!isRunning || numEnemy > 0) return;
        isRunning = false;
        finishRound?.Invoke();
    }
}

/// <summary>Spawns the enemies of a round one after the other. They have swapped their stats.</summary>
public sealed class ManagerTrickModeSpawnEnemy : ManagerSpawnEnemyBase
{
    const float SpawnInterval = 1;

    /// <summary>For each kind of enemy the kind whose stats it has.</summary>
    public Dictionary<int, int> randomIdEnemy = [];

    static ManagerTrickMode Match => (ManagerTrickMode)ManagerModeBase.Instance!;

    public void StartSpawn(List<SpawnPointEnemy> plan)
    {
        StopSpawn();
        Run(SpawnAll(plan));
    }

    public void StopSpawn() => StopSequences();

    IEnumerator SpawnAll(List<SpawnPointEnemy> plan)
    {
        foreach (var point in plan)
        {
            listTurnEnemy = point;
            foreach (var enemy in point.turnEnemy.SelectMany(turn => turn.dataEnemy))
            {
                if (enemy.isSpec) continue;
                SpawnEnemy(enemy.id, enemy.level, isSpec: false);
                yield return Wait.Seconds(SpawnInterval);
            }
        }
    }

    /// <summary>Enemies that enter by a gate always come from the right: from the left they would walk off the stage.</summary>
    protected override void SetPosition(EnemyController go, bool isSpecial)
    {
        if (go.typeSpawn == TypeSpawnEnemy.GATE) spawnLeft = false;
        base.SetPosition(go, isSpecial);
    }

    /// <summary>Weakens a factor of the drawn difficulty, because even the highest one may be drawn in the first round.</summary>
    static float Soften(float factor) => MathF.Pow(factor, 0.2f);

    public override EnemyController SpawnEnemy(int id, int level, bool isSpec)
    {
        var enemy = base.SpawnEnemy(id, level, isSpec);
        var data = ObjectDataManager.Instance;
        int strength = randomIdEnemy.GetValueOrDefault(id, id);
        if (data.statEnemyRoundData.GetEnemyDataById(strength) is not { } growth
            || !data.dataLevelConfigPVE.TryGetValue(strength, out var levels)
            || levels.dataState[0].dataLevel is not { Count: > 0 } rows)
            return enemy;
        var row = rows[Math.Clamp(level, 0, rows.Count - 1)];
        var round = Match.Round;
        var drawn = Match.GetGameDifficult();
        enemy.stat.physicalDamage.BaseValue = (row.Attack + round * growth.atk) * Soften(drawn.damage);
        enemy.stat.physicalDefense.BaseValue = (row.Def + round * growth.def) * Soften(drawn.def);
        enemy.stat.health.BaseValue = (row.HpMax + round * growth.hp) * Soften(drawn.hp);
        enemy.stat.SetFullHp();
        return enemy;
    }
}
