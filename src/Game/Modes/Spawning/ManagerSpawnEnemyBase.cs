using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Spawns enemies and pets in a section of the map.</summary>
public class ManagerSpawnEnemyBase : Component
{
    /// <summary>The spawner of the current section.</summary>
    public static ManagerSpawnEnemyBase? controls
    {
        get => Stage.Current.Service<Latest<ManagerSpawnEnemyBase>>().Current;
        protected set => Stage.Current.Service<Latest<ManagerSpawnEnemyBase>>().Current = value;
    }

    /// <summary>Spawn positions beyond the gates, and the gates of the section.</summary>
    public SceneObject posSpawnEnemyLeft = null!, posSpawnEnemyRight = null!, posGateLeft = null!, posGateRight = null!;
    /// <summary>Wall at the right gate until the section is cleared.</summary>
    public SceneObject HellGate = null!;
    /// <summary>Wall that closes the section behind the hero.</summary>
    public SceneObject posCollLock = null!;
    /// <summary>Positions at which enemies rise from the ground.</summary>
    public List<SceneObject> listSpawnGround = [];
    public SpawnPointEnemy listTurnEnemy = new(0);
    /// <summary>The side on which the next enemy appears.</summary>
    public bool spawnLeft;
    public bool isFinish;
    /// <summary>The template of the trap that falls during the fight.</summary>
    public string objTrap = "";
    [PublicApi] public float zTrap = -100;
    public float timeSpawnTrap = 20;
    /// <summary>Distance from the spawn positions that enemies with a random position keep.</summary>
    public float rangePadding = 10;

    SceneObject? eTransform;
    PlayerController? eController;

    protected override void OnCreate() => controls = this;

    static ManagerModeBase Match => ManagerModeBase.Instance!;
    static float X(SceneObject mark) => mark.WorldPosition.X;

    public virtual EnemyController SpawnEnemy(int id, int level, bool isSpec)
    {
        var enemy = Match.InstanceEnemy(id).Get<EnemyController>()!;
        enemy.dataLevelConfig = ObjectDataManager.Instance.dataLevelConfigPVE[id];
        SetPosition(enemy, isSpec);
        enemy.OnSpawn();
        enemy.UpdateInfoSpawn(level, isSpec);
        return enemy;
    }

    /// <summary>Places an enemy according to its spawn type. A boss that only passes through gets the opposite side as its target.</summary>
    protected virtual void SetPosition(EnemyController go, bool isSpecial)
    {
        bool passes = go.isBoss && isSpecial;
        SceneObject? goal = null;
        switch (go.typeSpawn)
        {
            case TypeSpawnEnemy.LEFT_RIGHT:
                go.Object.WorldPosition = (spawnLeft ? posSpawnEnemyLeft : posSpawnEnemyRight).WorldPosition;
                goal = spawnLeft ? posSpawnEnemyRight : posSpawnEnemyLeft;
                spawnLeft = !spawnLeft;
                break;
            case TypeSpawnEnemy.BOTTOM:
                float padding = MathF.Min(rangePadding, (X(posSpawnEnemyRight) - X(posSpawnEnemyLeft)) / 2);
                go.Object.WorldPosition = new(RandNumber.Random(X(posSpawnEnemyLeft) + padding, X(posSpawnEnemyRight) - padding),
                    posSpawnEnemyRight.WorldPosition.Y);
                if (spawnLeft) go.FlipCharacterAsDefault(); else go.FlipEnemy();
                goal = spawnLeft ? posGateRight : posGateLeft;
                spawnLeft = !spawnLeft;
                break;
            case TypeSpawnEnemy.GROUND:
                go.Object.WorldPosition = FreeGround().WorldPosition;
                break;
            case TypeSpawnEnemy.GATE:
                go.Object.WorldPosition = (spawnLeft ? posGateLeft : posGateRight).WorldPosition;
                goal = spawnLeft ? posGateRight : posGateLeft;
                spawnLeft = !spawnLeft;
                break;
            case TypeSpawnEnemy.POSPLAYER:
                go.Object.WorldPosition = new(Match.mController.positionX, posSpawnEnemyRight.WorldPosition.Y);
                if (passes || go.isPet) go.targetTransform = Match.mController.transformPosAnim;
                break;
        }
        if (passes && goal != null) go.targetTransform = goal;
    }

    /// <summary>Returns a random ground position without an enemy, if there is one. Enemies that can't walk would otherwise overlap until they die.</summary>
    SceneObject FreeGround()
    {
        int place = RandNumber.Random(0, listSpawnGround.Count);
        for (int i = 1; i < listSpawnGround.Count && IsTaken(X(listSpawnGround[place])); i++)
            place = (place + 1) % listSpawnGround.Count;
        return listSpawnGround[place];
    }

    static bool IsTaken(float x) => Battle.Instance.listEnemies.Exists(one => !one.isDead && MathF.Abs(one.positionX - x) < 1);

    // ---- pets

    public PetController? SpawnPet(bool isEnemy) => SetPet(isEnemy, (isEnemy ? EController : Match.mController)?.id ?? -1);
    public PetController? SpawnSummoner(bool isEnemy) => SetPet(isEnemy, UtilityGame.SUMMONER_ID);

    /// <summary>The rival of a duel; null in other modes.</summary>
    public PlayerController? EController => eController ??= Match.GetEnemy();
    public SceneObject? ETransform => eTransform ??= EController?.transformPosAnim;

    PetController? SetPet(bool isEnemy, int id)
    {
        if ((isEnemy ? EController : Match.mController) is not { } owner || Match.InstancePet(id).Get<PetController>() is not { } pet)
            return null;
        SetPosition(pet, isEnemy);                         // first, because its entrance is heard from there
        pet.Accompany(owner);
        this.PostEvent(EventID.SpawnPet, pet);
        return pet;
    }

    void SetPosition(PetController go, bool isEnemy)
    {
        go.Object.Depth = 0;
        var target = isEnemy ? ETransform : Match.mController.transformPosAnim;
        go.Object.WorldPosition = new(target?.WorldPosition.X ?? 0, (isEnemy ? posSpawnEnemyRight.WorldPosition.Y : Match.groundY) + go.flyHeight);
        go.targetTransform = target;
    }
}
