using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The map of a stage: a row of sections.</summary>
public sealed class ManagerMapPVE : ManagerMapBase
{
    public List<ManagerTurnSpawnEnemy> SpawnPoint = [];
    /// <summary>Index of the current section.</summary>
    public int indexState;
    [PublicApi] public int EnemiesCount { get; set; }

    protected override void OnStart()
    {
        base.OnStart();
        indexState = 0;
        isEndTurn = false;
    }

    /// <summary>Limits the camera to the current section.</summary>
    public override void SetPosCamera()
    {
        var section = SpawnPoint[indexState];
        ManagerStateCamera.Instance?.UpdatePosGate(section.posGateLeft.WorldPosition.X, section.posGateRight.WorldPosition.X);
    }

    public void SetupNewTurn()
    {
        isEndTurn = false;
        ManagerModeBase.Instance!.SetGoNext(false);
    }

    /// <summary>Called when a section is cleared. Opens the way into the next one.</summary>
    public void FinishTurn()
    {
        indexState++;
        if (indexState < SpawnPoint.Count && ManagerStateCamera.Instance is { } view) view.posRightGate = SpawnPoint[indexState].posGateRight.WorldPosition.X;
        isEndTurn = true;
        var match = ManagerModeBase.Instance!;
        bool goesOn = !match.CheckHaveTurn();
        match.SetGoNext(goesOn);
        if (goesOn) Stage.Service<Sound>().PlayOnce("onward");
    }
}
