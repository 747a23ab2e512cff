using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Base of the modes that play one stage: the map is a row of sections, and a spawn plan lists the enemies of each section.</summary>
public abstract class ManagerStageMode : ManagerModeBase
{
    protected int totalEnemy;
    int plannedEnemies;

    public List<DataSpawnEnemy> listSpawnPoint = [];
    public TypeLevelMap typeMap;
    public int mapId, stageId;
    public StateDataInMap DataEnemyState = new();
    public ManagerMapPVE managerMapBase = null!;

    /// <summary>Enemies of the spawn plan that aren't defeated yet.</summary>
    [PublicApi] public int TotalEnemyRemaining => totalEnemy;
    /// <summary>Share of the spawn plan that isn't defeated yet, from 1 to 0.</summary>
    public float ShareLeft => Math.Clamp(totalEnemy / (float)Math.Max(1, plannedEnemies), 0, 1);
    public override TypeLevelMap LevelMap => typeMap;

    protected override void InitBattleData()
    {
        DataEnemyState = new();
        DataEnemyState.SetSpawnPointEnemy(listSpawnPoint);
    }

    protected override void InitMap()
    {
        managerMapBase = BuildMap();
        countSpawn = 0;
        typeGround = managerMapBase.typeGround;
        groundY = managerMapBase.groundY;
        totalEnemy = plannedEnemies = DataEnemyState.spawnPoinEnemy.Take(lengthSpawnPoint).Sum(section => section.CountEnemy());
        controlUI.ShowBloodHurt(false);
        SetGoNext(true);
    }

    /// <summary>Builds the map and assigns the spawn plan to its sections.</summary>
    ManagerMapPVE BuildMap() => Stage.Build(() =>
    {
        mapInstance = Stage.Templates.Make(objMap) ?? throw new InvalidOperationException($"There is no map \"{objMap}\".");
        var map = mapInstance.Get<ManagerMapPVE>()!;
        lengthSpawnPoint = Math.Min(map.SpawnPoint.Count, DataEnemyState.spawnPoinEnemy.Count);
        for (int i = 0; i < lengthSpawnPoint; i++) map.SpawnPoint[i].listTurnEnemy = DataEnemyState.spawnPoinEnemy[i];
        return map;
    });

    /// <summary>Places the hero at the start of the map.</summary>
    protected override void InitPlayer()
    {
        base.InitPlayer();
        mTransform.WorldPosition = managerMapBase.posStartPlayer.WorldPosition;
        mController.isEnemy = false;
        mTransform.Show();
        mController.GamePlayStart();
    }

    protected override void InitPoolEnemy()
    {
        foreach (int id in DataEnemyState.listIdEnemy)
            if (!listSpawnEnemy.ContainsKey(id)) listSpawnEnemy[id] = new(id);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UtilityGame.UnPauseGame();
        managerMapBase.SetPosCamera();
    }

    public override bool CheckHaveTurn() => ++countSpawn >= lengthSpawnPoint;
}
