/*
 * On the Orchard and Icy maps, a timer keeps dropping one kind of trap from the pool at a random
 * spot between the gates; other maps start no timer here.
 */
namespace Krelo.Modes;

/// <summary>Drops traps onto the arena of a duel, if it has any, and spawns the heroes' pets.</summary>
public sealed class ManagerPVPSpawnEnemy : ManagerSpawnEnemyBase
{
    const float FirstTrapDelay = 12, GateMargin = 2;
    const int PreloadedTraps = 2;

    /// <summary>Templates of the traps.</summary>
    public string objTrapFruit = FallingTrap.Fruit, objTrapIce = FallingTrap.Ice;
    public int typeMap;

    protected override void OnStart()
    {
        typeMap = ManagerPVPMode.mapId;
        if (typeMap == ManagerMapPVP.Orchard) StartTraps(objTrapFruit, ManagerPVPMode.TimeSpawnTrapFruit);
        else if (typeMap == ManagerMapPVP.Icy) StartTraps(objTrapIce, ManagerPVPMode.TimeSpawnTrapIce);
    }

    void StartTraps(string trap, float every)
    {
        // AutoTrap takes no arguments, so it reads the template from this field.
        objTrap = trap;
        SmartPool.Instance.Preload(trap, PreloadedTraps);
        After(FirstTrapDelay, AutoTrap, every);
    }

    void AutoTrap()
    {
        // Without a running duel only this drop is skipped; the timer stays on. Team battles pass
        // too, as ManagerTeamBattleMode derives from ManagerPVPMode.
        if (ManagerModeBase.Instance is not ManagerPVPMode { isGameFinished: false } match)
            return;
        // Gates at -10 and 10 give an x from -8 to 8.
        float x = RandNumber.Random(posGateLeft.WorldPosition.X + GateMargin, posGateRight.WorldPosition.X - GateMargin);
        SmartPool.Instance.Spawn(objTrap, new(x, match.groundY));
    }

    protected override void OnDisable() => CancelTimers();
}
