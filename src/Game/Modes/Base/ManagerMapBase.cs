using System.Collections;
using System.Numerics;
using Krelo.Ai;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The map of a match: its ground, the hero's start position, and the number of enemies that are left.</summary>
public partial class ManagerMapBase : SingletonMono<ManagerMapBase>
{
    const float DustTime = 1;

    public float groundY;
    public TypeGround typeGround;
    public SceneObject posStartPlayer = null!;
    /// <summary>Enemies that are alive or about to spawn.</summary>
    public int numEnemy;
    /// <summary>True from the moment a section is cleared until the next one begins.</summary>
    public bool isEndTurn;
    [PublicApi] public int totalEnemyInTurn;
    /// <summary>Effect that rises from the ground when it shakes.</summary>
    public string partical = "dust";
    public IMoveEnvironment moveEnvironment = new MoveNormal();
    /// <summary>Speed of the wind; positive to the right.</summary>
    public float mapSpeed;

    public float getRatioSpeed(float moveSpeed) => moveEnvironment.CalculateRatio(moveSpeed, mapSpeed);

    public float SlideSeconds => moveEnvironment.SlideSeconds;

    protected override void OnStart()
    {
        numEnemy = 0;
        moveEnvironment = MoveFactory.GetMove(typeGround);
        this.RegisterListener(EventID.KillEnemy, (_, enemy) => EnemyDie((EnemyController)enemy!));
        if (ManagerModeBase.Instance is { } match) match.groundY = groundY;
        MoiTruongBienDoi();
    }

    public virtual void SetPosCamera() { }

    public virtual void EnemyDie(EnemyController enemy)
    {
        if (!enemy.dontCountDie) CountDefeatedEnemy();
    }

    /// <summary>Called when a boss leaves the map alive. It counts as gone.</summary>
    public void BossRunThroughMap() => CountDefeatedEnemy();

    protected void CountDefeatedEnemy()
    {
        numEnemy--;
        ManagerModeBase.Instance?.CheckTotalEnemy();
    }

    /// <summary>Lets dust rise from the ground for <see cref="DustTime"/> seconds. A further shake restarts it.</summary>
    public void DaRung()
    {
        Stop(nameof(ShowDust));
        Run(ShowDust());
    }

    IEnumerator ShowDust()
    {
        const int puffs = 5;
        if (Renderer.Of(Stage).Camera is not { } camera) yield break;
        for (int i = 0; i < puffs; i++)
        {
            float x = camera.Object.WorldPosition.X + RandNumber.Random(-camera.HalfWidth, camera.HalfWidth);
            Effects.Show(partical, new Vector2(x, groundY));
            yield return Wait.Seconds(DustTime / puffs);
        }
    }

    [PublicApi] public TypeGround GetTypeGround(int mapId)
    {
        switch (mapId)
        {
            case 0 or 1: return TypeGround.Normal;
            case 2: return TypeGround.Ice;
            case 3: return TypeGround.Wind;
        }
        Log.Error("Map id is not exist");
        return TypeGround.Normal;
    }

    protected override void OnDestroy()
    {
        CancelTimers();
        StopSequences();
    }
}
