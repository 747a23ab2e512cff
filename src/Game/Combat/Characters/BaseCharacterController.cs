using System.Numerics;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>Base of all characters in a match: heroes, enemies and companions.</summary>
public abstract partial class BaseCharacterController : Component
{
    public TypeCharacter typePlayer;
    public TypeAttack typeAttack;
    /// <summary>Number of the hero, enemy or companion in its table.</summary>
    public int id;
    protected List<DataLevel>? _dataLevel;
    public DataLevelConfig? dataLevelConfig;
    public string nameChar = "";

    // ---- set by the template

    public string a_idle = "", a_run = "", a_die = "", a_stun = "";
    public Colour getHurtColor = "#ff421a";
    /// <summary>How strongly a hit tints the figure, 0 to 1; less for huge characters.</summary>
    public float hurtAmount = 0.8f;
    public Colour defaultColor = Colour.White;
    /// <summary>Names of the effects of its hits and its dash.</summary>
    public SplashNames splashes = SplashNames.Of("vermilion");
    /// <summary>Colour of the afterimages while it is sped up.</summary>
    public Colour ghostSpeedColor = Colour.White;
    /// <summary>Template of its projectiles, and how many are created in advance.</summary>
    public string bullet = "";
    public int maxInitBullet = 1;
    public SceneObject? posToShoot;
    /// <summary>Names of the clip events that fire a projectile and shake the ground.</summary>
    public string e_shoot = "", e_equake = "";
    /// <summary>Parent of its hit areas; shown while it attacks.</summary>
    public SceneObject? rootCollider;
    /// <summary>Where its damage numbers appear.</summary>
    public SceneObject? posShowLostHp;
    /// <summary>Points that attackers aim at.</summary>
    public List<SceneObject> posAttacks = [];
    public SceneObject? posStun;
    /// <summary>Effect of a hit on it; plays each time it is shown.</summary>
    public SceneObject? animGetHurt;
    /// <summary>Whether wind changes its speed.</summary>
    public bool isInfluencedByEnvironment;
    public bool delayFlip;

    // ---- current state

    public bool isDead, isStun;
    /// <summary>Whether the player or the AI controls it at the moment.</summary>
    public virtual bool isControl { get; set; }
    public virtual bool isAttack { get; set; }
    /// <summary>Whether it faces left.</summary>
    public bool flipChar;
    /// <summary>Whether the running skill knocks down its targets.</summary>
    public bool isDamageFall;
    public TypeMove typeMoveChar;
    /// <summary>Direction in which it wants to move.</summary>
    public Vector2 MoveDir;
    /// <summary>Last horizontal input, which decides whether the wind speeds it up or slows it down.</summary>
    public float tempMove;
    public SceneObject? targetTransform;

    // ---- bonuses of this match

    public float bonusAttack, bonusDef, bonusSpeed, bonusSpeedAtk;
    public float timeBonusSpeed, timeBonusAttack;
    /// <summary>Factors for <see cref="DamageAttack.reduceDamage"/> of its normal hits: while a hero is weakened, and for the current attack.</summary>
    public float redureAttack = 1, reduceDamage = 1;
    /// <summary>Damage of the running skill.</summary>
    public float attackMagic = 1;

    // ---- parts

    Figure? _skeletonAnimation;
    Body? _rigitBody;
    public StatController stat = null!;
    /// <summary>The periodic healing or damage that was started last.</summary>
    public Sequence? changeHealth;
    protected CharacterLevel? _level;
    SceneObject? _effectStun;
    SpeedCharacter? _speed;
    TakeDamage? _takeDamage;
    SpineController? _spineController;
    CharacterSoundController? _soundController;
    readonly DamageAttack roll = new();
    bool canHurt;

    // Looked up on first use, because a match sets its characters up before it shows them.
    public Figure skeletonAnimation => _skeletonAnimation ??= Get<Figure>()!;
    public Body rigitBody => _rigitBody ??= Get<Body>()!;
    public SpineController spineController => _spineController ??= SpineController.GetInstance(this);
    public CharacterSoundController? soundController => _soundController ??= Get<CharacterSoundController>();
    public TakeDamage? takeDamage => _takeDamage ??= TakeDamage.GetInstance(this);

    public SpeedCharacter SpeedAnim
    {
        get
        {
            if (_speed != null) return _speed;
            _speed = new();
            _speed.OnSpeedChange += SetSpeedAnim;
            return _speed;
        }
    }

    public CharacterLevel Level
    {
        get
        {
            if (_level == null) InitLevel();
            return _level!;
        }
    }

    /// <summary>Stats per level; by default those of the first phase in <see cref="dataLevelConfig"/>.</summary>
    public virtual List<DataLevel> dataLevel
    {
        get => _dataLevel is { Count: > 0 } ? _dataLevel : _dataLevel = dataLevelConfig?.dataState[0].dataLevel ?? [];
        set => _dataLevel = value;
    }

    /// <summary>Whether hits and damage affect it.</summary>
    public virtual bool CanHurt { get => canHurt; set => canHurt = value; }

    public SceneObject mTransform => Object;
    public float positionX => Object.WorldPosition.X;
    public float positionY => Object.WorldPosition.Y;

    /// <summary>A random one of the points that attackers aim at.</summary>
    public virtual SceneObject PosTargetAttack =>
        posAttacks.Count > 0 ? posAttacks[RandNumber.Random(0, posAttacks.Count)] : animGetHurt ?? posShowLostHp ?? Object;

    /// <summary>Whether it is as large as a house. Hits then move it less, and some effects don't work on it.</summary>
    public virtual bool IsHuge => false;
    /// <summary>False if only its child areas take hits.</summary>
    public virtual bool TakesHits => true;
    /// <summary>Whether automatic targeting may choose it.</summary>
    public virtual bool IsTargetable => true;
    /// <summary>Whether one of its attacks will land within the given seconds.</summary>
    public virtual bool StrikesWithin(float seconds) => false;
    /// <summary>The hero that a companion belongs to; null for others.</summary>
    public virtual PlayerController? Master => null;

    protected internal abstract SpineController MakeSpine();
    protected internal abstract TakeDamage MakeTakeDamage();
    protected abstract void InitLevel();
    /// <summary>Rolls whether the hit is critical, and sets its critical factor.</summary>
    public abstract void SetCritDamage(DamageAttack attackValue);
    /// <summary>Rebuilds its stats.</summary>
    public abstract void UpdateInfo();
    /// <summary>Called by the match once per update, before drawing.</summary>
    public abstract void UpdateCharacter(float deltaTime);

    protected override void OnCreate()
    {
        isDead = false;
        ClearColorObject();
    }

    protected override void OnStart()
    {
        isControl = false;
        isStun = false;
        typeMoveChar = TypeMove.Idle;
        spineController.Init();
    }

    protected override void OnDestroy() => StopCallFunctions();

    /// <summary>Stops all its running sequences and timers.</summary>
    public void StopCallFunctions()
    {
        StopSequences();
        CancelTimers();
    }

    public void SetPosition(Vector2 position) => Object.WorldPosition = position;

    // ---- animation speed

    /// <summary>Sets the speed of the clips. The default type also deactivates the hit areas, all others activate them.</summary>
    public void SetSpeed(SpeedType speedType, float bonusSpeed) => SpeedAnim.SetSpeed(speedType, bonusSpeed, this);

    void SetSpeedAnim(SpeedType speedType, float speed)
    {
        skeletonAnimation.Rate = speed;
        if (speedType == SpeedType.DefaultSpeed) DeactivateHitAreas(); else ActivateHitAreas();
    }

    /// <summary>Activates the hit areas of its clips.</summary>
    public void ActivateHitAreas() => rootCollider?.Show();
    public void DeactivateHitAreas() => rootCollider?.Hide();
}
