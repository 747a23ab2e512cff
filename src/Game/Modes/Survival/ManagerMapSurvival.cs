using Krelo.Ai;

namespace Krelo.Modes;

/// <summary>The field of the Long Night.</summary>
public sealed class ManagerMapSurvival : ManagerMapBase
{
    public ManagerSpawnEnemyBase SpawnPoint => ManagerSpawnEnemyBase.controls!;

    public override void SetPosCamera() =>
        ManagerStateCamera.Instance?.UpdatePosGate(SpawnPoint.posGateLeft.WorldPosition.X, SpawnPoint.posGateRight.WorldPosition.X);

    public override void EnemyDie(EnemyController enemy) => Leave();
}

/// <summary>Brings whoever the night sends, as strong as the night has made him.</summary>
public sealed class ManagerSurvivalSpawnEnemy : ManagerSpawnEnemyBase
{
    protected override void OnStart() => this.RegisterListener(EventID.SpawnEnemySurvival, (_, post) =>
    {
        if (post is EnemySurvivalData data)
            SpawnEnemy(data.id, data.level, data.isSpecial).UpdateSurvivalInfo(data.atk, data.def, data.hp, data.gold, data.exp);
    });
}
