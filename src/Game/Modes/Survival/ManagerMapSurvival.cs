using Krelo.Ai;

namespace Krelo.Modes;

/// <summary>The map of survival mode.</summary>
public sealed class ManagerMapSurvival : ManagerMapBase
{
    public ManagerSpawnEnemyBase SpawnPoint => ManagerSpawnEnemyBase.controls!;

    public override void SetPosCamera() =>
        ManagerStateCamera.Instance?.UpdatePosGate(SpawnPoint.posGateLeft.WorldPosition.X, SpawnPoint.posGateRight.WorldPosition.X);

    public override void EnemyDie(EnemyController enemy) => CountDefeatedEnemy();
}

/// <summary>Spawns the enemies of survival mode with the stats that they have reached by then.</summary>
public sealed class ManagerSurvivalSpawnEnemy : ManagerSpawnEnemyBase
{
    protected override void OnStart() => this.RegisterListener(EventID.SpawnEnemySurvival, (_, post) =>
    {
        if (post is EnemySurvivalData data)
            SpawnEnemy(data.id, data.level, data.isSpecial).UpdateSurvivalInfo(data.atk, data.def, data.hp, data.gold, data.exp);
    });
}
