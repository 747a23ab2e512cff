using System.Numerics;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>A body in a match: what heroes, enemies and pets have in common.</summary>
public abstract partial class BaseCharacterController : Component
{
    public TypeCharacter typePlayer;
    public TypeAttack typeAttack;
    /// <summary>Of the hero, enemy or pet.</summary>
    public int id;
    protected List<DataLevel>? _dataLevel;
    public DataLevelConfig? dataLevelConfig;
    public string nameChar = "";

    // ---- what its template sets

    public string a_idle = "", a_run = "", a_die = "", a_stun = "";
    public Colour getHurtColor = "#ff421a";
    /// <summary>How much of its colours turns with a hit: less for who is as large as a house.</summary>
    public float hurtAmount = 0.8f;
    public Colour defaultColor = Colour.White;
    /// <summary>What is seen where its blows land, and when it rushes off.</summary>
    public SplashNames splashes = SplashNames.Of("vermilion");
    /// <summary>Of the pale copies it leaves while it is sped up.</summary>
    public Colour ghostSpeedColor = Colour.White;
    /// <summary>The template of its shots, and how many are made ahead.</summary>
    public string bullet = "";
    public int maxInitBullet = 1;
    public SceneObject? posToShoot;
    /// <summary>Events of its clips: it fires, the ground shakes.</summary>
    public string e_shoot = "", e_equake = "";
    /// <summary>Holds the areas of its blows; shown while it attacks.</summary>
    public SceneObject? rootCollider;
    /// <summary>Where numbers leap out of it.</summary>
    public SceneObject? posShowLostHp;
    /// <summary>Where others aim at.</summary>
    public List<SceneObject> posAttacks = [];
    public SceneObject? posStun;
    /// <summary>Plays each time it is shown: what is seen when it is hurt.</summary>
    public SceneObject? animGetHurt;
    /// <summary>Wind pushes it.</summary>
    public bool isInfluencedByEnvironment;
    public bool delayFlip;

    // ---- how it is now

    public bool isDead, isStun;
    /// <summary>Its player, or who plays for it, can tell it what to do.</summary>
    public virtual bool isControl { get; set; }
    public virtual bool isAttack { get; set; }
    /// <summary>It looks left.</summary>
    public bool flipChar;
    /// <summary>Its skill knocks everybody down.</summary>
    public bool isDamageFall;
    public TypeMove typeMoveChar;
    /// <summary>Where it wants to go; x is the way it was told last.</summary>
    public Vector2 MoveDir;
    public float tempMove;
    public SceneObject? targetTransform;

    // ---- bonuses of this match

    public float bonusAttack, bonusDef, bonusSpeed, bonusSpeedAtk;
    public float timeBonusSpeed, timeBonusAttack;
    /// <summary>Shares that are left of its normal hits: of a weakness, of a lighter blow.</summary>
    public float redureAttack = 1, reduceDamage = 1;
    /// <summary>The hits of the skill that runs.</summary>
    public float attackMagic = 1;

    // ---- its parts

    Figure? _skeletonAnimation;
    Body? _rigitBody;
    public StatController stat = null!;
    /// <summary>The health loop that was started last.</summary>
    public Sequence? changeHealth;
    protected CharacterLevel? _level;
    SceneObject? _effectStun;
    SpeedCharacter? _speed;
    TakeDamage? _takeDamage;
    SpineController? _spineController;
    CharacterSoundController? _soundController;
    readonly DamageAttack roll = new();
    bool canHurt;

    // Found when they are first needed: a match sets its fighters up before they are shown.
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

    /// <summary>Its numbers at each level; those of its first phase unless others are set.</summary>
    public virtual List<DataLevel> dataLevel
    {
        get => _dataLevel is { Count: > 0 } ? _dataLevel : _dataLevel = dataLevelConfig?.dataState[0].dataLevel ?? [];
        set => _dataLevel = value;
    }

    /// <summary>Hits and lost health reach it.</summary>
    public virtual bool CanHurt { get => canHurt; set => canHurt = value; }

    public SceneObject mTransform => Object;
    public float positionX => Object.WorldPosition.X;
    public float positionY => Object.WorldPosition.Y;

    /// <summary>Where an attacker aims: any of its marks.</summary>
    public virtual SceneObject PosTargetAttack =>
        posAttacks.Count > 0 ? posAttacks[RandNumber.Random(0, posAttacks.Count)] : animGetHurt ?? posShowLostHp ?? Object;

    /// <summary>As large as a house: blows move it less, and some tricks don't work on it.</summary>
    public virtual bool IsHuge => false;
    /// <summary>Other areas than its own may take the hits.</summary>
    public virtual bool TakesHits => true;
    /// <summary>What looks for somebody by itself may choose it.</summary>
    public virtual bool IsWanted => true;
    /// <summary>One of its blows lands in so many seconds, or sooner.</summary>
    public virtual bool StrikesWithin(float seconds) => false;
    /// <summary>The hero at whose side it fights.</summary>
    public virtual PlayerController? Master => null;

    protected internal abstract SpineController MakeSpine();
    protected internal abstract TakeDamage MakeTakeDamage();
    protected abstract void InitLevel();
    /// <summary>Adds to a hit what luck has to say.</summary>
    public abstract void SetCritDamage(DamageAttack attackValue);
    /// <summary>Builds its stats anew.</summary>
    public abstract void UpdateInfo();
    /// <summary>The match calls this once an update, before anything is drawn.</summary>
    public abstract void UpdateCharacter(float deltaTime);

    protected override void OnCreate()
    {
        isDead = false;
        ClearColorObject();
    }

    protected override void OnStart()
    {
        (isControl, isStun, typeMoveChar) = (false, false, TypeMove.Idle);
        spineController.Init();
    }

    protected override void OnDestroy() => StopCallFunctions();

    /// <summary>Ends all that it still had planned.</summary>
    public void StopCallFunctions()
    {
        StopSequences();
        CancelTimers();
    }

    public void SetPosition(Vector2 position) => Object.WorldPosition = position;

    // ---- how fast its clips play

    /// <summary>Any speed but the default one also arms its blade; the default one disarms it.</summary>
    public void SetSpeed(SpeedType speedType, float bonusSpeed) => SpeedAnim.SetSpeed(speedType, bonusSpeed, this);

    void SetSpeedAnim(SpeedType speedType, float speed)
    {
        skeletonAnimation.Rate = speed;
        if (speedType == SpeedType.DefaultSpeed) Disarm(); else Arm();
    }

    /// <summary>From now on the blows of its clips hurt.</summary>
    public void Arm() => rootCollider?.Show();
    public void Disarm() => rootCollider?.Hide();
}
