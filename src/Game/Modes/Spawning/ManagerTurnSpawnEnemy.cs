using System.Collections;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A section of the map between two gates. It closes when the hero enters, spawns its enemies in waves, and opens again when all are
/// defeated.</summary>
public sealed class ManagerTurnSpawnEnemy : ManagerSpawnEnemyBase
{
    const float BetweenEnemies = 1, TrapFromGate = 2;
    /// <summary>Seconds for which the hero must run against a closed gate until an arrow points at an enemy, and seconds for which it stays.
    /// Enemies up to the last distance aren't pointed at.</summary>
    const float PushSeconds = 0.4f, HintSeconds = 2, BesideHero = 3;

    /// <summary>Index of the section on the progress bar.</summary>
    public int indexSpawn;
    /// <summary>X position at which the hero triggers the section.</summary>
    public float Threshold;
    /// <summary>True when no wave is left to spawn.</summary>
    public bool isDone;
    /// <summary>True when the hero has triggered the section.</summary>
    public bool isInSpawn;
    public int indexTurn, numTurn;
    /// <summary>The next wave starts when at most this many enemies are left.</summary>
    public int conNextTurn;
    public bool spawnTurnDone;
    Pointer? pointer;
    double hintUntil;

    static ManagerMapPVE control => (ManagerMapPVE)ManagerMapBase.Instance;
    static ManagerModeBase Match => ManagerModeBase.Instance!;

    protected override void OnCreate()
    {
        base.OnCreate();
        isFinish = false;
        if (objTrap != "") SmartPool.Instance.Preload(objTrap, 2);
    }

    protected override void OnUpdate()
    {
        if (!isInSpawn && Match.mController is { isPlaying: true } hero && hero.positionX >= Threshold)
            CheckTrigger();
        if (isInSpawn) PointAtEnemy();
    }

    /// <summary>If the hero runs against a closed gate, an arrow points at the nearest enemy, so that players see what keeps the gate closed.
    /// Not while an enemy is beside the hero.</summary>
    void PointAtEnemy()
    {
        if (MathF.Max(HellGate.Get<GateWall>()!.PushedSeconds, posCollLock.Get<GateWall>()!.PushedSeconds) >= PushSeconds)
            hintUntil = Stage.Clock.Now + HintSeconds;
        bool hints = !isFinish && Stage.Clock.Now < hintUntil;
        if (!hints && pointer == null) return;
        pointer ??= Pointer.Make(Object, DrawLayers.Front);
        pointer.Target = hints && NearestEnemy() is { } nearest && DistanceToHero(nearest) > BesideHero ? nearest.Object : null;
    }

    static BaseCharacterController? NearestEnemy()
    {
        BaseCharacterController? nearest = null;
        foreach (var one in Battle.Instance.listEnemies)
            if (!one.isDead && (nearest == null || DistanceToHero(one) < DistanceToHero(nearest)))
                nearest = one;
        return nearest;
    }

    static float DistanceToHero(BaseCharacterController one) => MathF.Abs(one.positionX - Match.mController.positionX);

    /// <summary>Called when the hero enters. Closes the section and starts its first wave.</summary>
    public void CheckTrigger()
    {
        if (isInSpawn) return;
        isInSpawn = true;
        if (Match.CheckIsFinishTurn()) return;
        Match.SetCheckPointPlayer(indexSpawn);
        ManagerStateCamera.Instance?.UpdatePosGate(posGateLeft.WorldPosition.X, posGateRight.WorldPosition.X);
        (indexTurn, numTurn) = (0, listTurnEnemy.turnEnemy.Count);
        control.SetupNewTurn();
        if (numTurn > 0) BeginTurn(); else spawnTurnDone = true;
        CancelTimer(nameof(AutoTrap));
        After(0, AutoTrap, timeSpawnTrap);
        posCollLock.Show();
        HellGate.Show();
        controls = this;
    }

    void BeginTurn()
    {
        var turn = listTurnEnemy.turnEnemy[indexTurn];
        control.numEnemy += turn.dataEnemy.Count;
        conNextTurn = turn.numEnemyToNext;
        spawnTurnDone = false;
        StopSequences();
        Run(SpawnEnemyInTurn());
    }

    IEnumerator SpawnEnemyInTurn()
    {
        foreach (var enemy in listTurnEnemy.turnEnemy[indexTurn].dataEnemy)
        {
            SpawnEnemy(enemy.id, enemy.level, enemy.isSpec);
            yield return Wait.Seconds(BetweenEnemies);
        }
        spawnTurnDone = true;
    }

    protected override void OnLateUpdate()
    {
        if (!isInSpawn || isFinish) return;
        if (spawnTurnDone && !isDone && conNextTurn >= control.numEnemy) NextTurn();
        if (!isDone || control.numEnemy > 0) return;
        isFinish = true;
        HellGate.Hide();
        CancelTimer(nameof(AutoTrap));
        control.FinishTurn();
        ManagerStateCamera.Instance?.KeepBounderToNext();
    }

    void NextTurn()
    {
        if (indexTurn + 1 < numTurn)
        {
            indexTurn++;
            BeginTurn();
            return;
        }
        conNextTurn = 0;
        isDone = true;
    }

    void AutoTrap()
    {
        if (isFinish || objTrap == "") return;
        float x = RandNumber.Random(posGateLeft.WorldPosition.X + TrapFromGate, posGateRight.WorldPosition.X - TrapFromGate);
        SmartPool.Instance.Spawn(objTrap, new(x, Match.groundY));
    }
}
