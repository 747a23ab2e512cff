namespace Krelo.Modes;

/// <summary>Drops traps onto the arena of a duel, if it has any, and spawns the heroes' pets.</summary>
public sealed class ManagerPVPSpawnEnemy : ManagerSpawnEnemyBase
{
    const float FirstAfter = 12, FromGate = 2;
    const int AtOnce = 2;

    /// <summary>Templates of the traps.</summary>
    public string objTrapFruit = FallingTrap.Fruit, objTrapIce = FallingTrap.Ice;
    public int typeMap;

    protected override void OnStart()
    {
        typeMap = ManagerPVPMode.mapId;
        if (typeMap == ManagerMapPVP.Orchard) Begin(objTrapFruit, ManagerPVPMode.TimeSpawnTrapFruit);
        else if (typeMap == ManagerMapPVP.Icy) Begin(objTrapIce, ManagerPVPMode.TimeSpawnTrapIce);
    }

    void Begin(string trap, float every)
    {
        objTrap = trap;
        SmartPool.Instance.Preload(trap, AtOnce);
        After(FirstAfter, AutoTrap, every);
    }

    void AutoTrap()
    {
        if (ManagerModeBase.Instance is not ManagerPVPMode { isGameFinished: false } match) return;
        float x = RandNumber.Random(posGateLeft.WorldPosition.X + FromGate, posGateRight.WorldPosition.X - FromGate);
        SmartPool.Instance.Spawn(objTrap, new(x, match.groundY));
    }

    protected override void OnDisable() => CancelTimers();
}
