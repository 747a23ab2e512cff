using System.Collections;
using System.Numerics;
using Krelo.Ai;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The map of the match: its ground, where the hero begins, and how many enemies of the wave are still there.</summary>
public partial class ManagerMapBase : SingletonMono<ManagerMapBase>
{
    const float DustTime = 1;

    public float groundY;
    public TypeGround typeGround;
    public SceneObject posStartPlayer = null!;
    /// <summary>Enemies that have come or are about to, and still live.</summary>
    public int numEnemy;
    /// <summary>The section is cleared; the next one has not begun.</summary>
    public bool isEndTurn;
    [Offered] public int totalEnemyInTurn;
    /// <summary>What the ground answers to heavy steps.</summary>
    public string partical = "dust";
    public IMoveEnvironment moveEnvironment = new MoveNormal();
    /// <summary>How hard the wind blows; above 0 to the right.</summary>
    public float mapSpeed;

    public float getRatioSpeed(float moveSpeed) => moveEnvironment.CalculateRatio(moveSpeed, mapSpeed);

    public float Glide => moveEnvironment.Glide;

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
        if (!enemy.dontCountDie) Leave();
    }

    /// <summary>A boss has only passed by.</summary>
    public void BossRunThroughMap() => Leave();

    protected void Leave()
    {
        numEnemy--;
        ManagerModeBase.Instance?.CheckTotalEnemy();
    }

    /// <summary>Dust rises from the ground, until a moment after the last shake.</summary>
    public void DaRung()
    {
        Stop(nameof(Dust));
        Run(Dust());
    }

    IEnumerator Dust()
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

    [Offered] public TypeGround GetTypeGround(int mapId)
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
