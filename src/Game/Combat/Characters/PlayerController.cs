using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>A hero in a match. Sword heroes use this class itself, the others derive from it.</summary>
public partial class PlayerController : BaseCharacterController, ITouchListener
{
    public const string TagPlayerAttack = "PlayerAttack", TagPetAttack = "PetAttack", TagEnemyAttack = "EnemyAttack", TagDeBuff = "DeBuff";

    // ---- set by the template

    public HeroKind Kind = null!;
    public string initName = "";
    /// <summary>For the AI: farthest and nearest distance from which the hero attacks, in units.</summary>
    public float rangeAttack = 20, innerRangeAttack = 0.55f;
    /// <summary>Names of the AI scripts for this hero: against enemies, and against heroes.</summary>
    public string startStatePVE = "";
    public string[] startStatePVPs = [];
    public SceneObject? checkGround, transformPosAnim, heart, playerTag;
    /// <summary>Templates of the objects that the skills create.</summary>
    public string[] listObjectSkill = [];
    /// <summary>Template of the effect at the entrance.</summary>
    public string effectStart = "";
    public bool isUnlock = true;
    /// <summary>Attack clips during which the hero can't turn.</summary>
    public List<string> animLockFlip = [];

    // ---- current state

    /// <summary>Whether this is the opponent in a duel, controlled by the AI.</summary>
    public bool isEnemy;
    /// <summary>Whether the match is running for this hero.</summary>
    public bool isPlaying;
    public bool isFreeze { get; private set; }
    public int skillIndexUsed;
    public bool grounded, inAir, jumped, jumpedMove, isJumpLanded;
    /// <summary>Clip for landing after a plunge.</summary>
    public string a_jumpAttackLand = "";
    /// <summary>A dash has ended; the hero's position is worked out at the end of the update.</summary>
    public bool isOutOfGate;
    [PublicApi] public float timeToNextDash;
    /// <summary>Potions caught in this match, and how many of them healed.</summary>
    public int potions, healingPotions;
    /// <summary>Health lost in this match to normal hits and to skills.</summary>
    public float lostToHits, lostToSkills;
    /// <summary>Game time of the last hit that took health.</summary>
    public float lastHurt = float.NegativeInfinity;
    public string? actionSound;
    public Action<bool>? onFlipPlayer;

    // ---- parts

    EquipmentController? _equipmentControler;
    List<int>? _listAccessories;
    SkillController? _skillController;
    AutoPlayerController? _autoController;
    InputHandler? _inputHandler;
    SkinPlayer? _skinPlayer;
    PlayerBuffController? _buffController;

    public EquipmentController equipmentControler => _equipmentControler ??= new();
    public List<int> ListAccessories => _listAccessories ??= [];
    public InputHandler inputHandler => _inputHandler ??= InputHandler.GetInstance(this);
    public PlayerBuffController buffController => _buffController ??= PlayerBuffController.GetInstance(this);
    public AutoPlayerController autoController => _autoController ??= AutoPlayerController.GetInstance(this);

    public SkillController skillController
    {
        get
        {
            if (_skillController) return _skillController;
            _skillController = SkillController.GetInstance(this);
            _skillController.Init(this);
            return _skillController;
        }
    }

    public SkinPlayer SkinController
    {
        get
        {
            if (_skinPlayer || (_skinPlayer = Get<SkinPlayer>())) return _skinPlayer!;
            Log.Error("SkinPlayer Component is not exist");
            return _skinPlayer = Object.Add<SkinPlayer>();
        }
    }

    public StatPlayerController statPlayer => (StatPlayerController)stat;
    public PlayerSpineController playerSpineController => (PlayerSpineController)spineController;
    public PlayerSoundController? playerSoundController => soundController as PlayerSoundController;

    public bool IsInvincialTime => statPlayer.healthInvincialTime is { Enable: true, IsRunning: true };
    public string Description => Localize.GetLocalizedString("hero_description_" + id);
    /// <summary>Progress towards the next level, 0 to 1.</summary>
    public float GetPercentEXP => Level.GetPercentExp();

    public override List<DataLevel> dataLevel
    {
        get => _dataLevel ??= ObjectDataManager.Instance.GetHero(id).ListDataLevel;
        set => _dataLevel = value;
    }

    protected internal override SpineController MakeSpine() => PlayerSpineController.GetPlayer(this);
    protected internal override TakeDamage MakeTakeDamage() => new PlayerTakeDamage(this);

    // ---- setup

    protected override void OnStart()
    {
        base.OnStart();
        nameChar = initName;
        DeactivateHitAreas();
        this.RegisterListener(EventID.PlayerAttackNormalEnemy, OnPlayerAttackNormalEnemy);
        this.RegisterListener(EventID.KillEnemy, OnKillEnemy);
    }

    protected override void InitLevel()
    {
        var level = new HeroLevel(dataLevel);
        level.OnLevelChange += OnLevelChange;
        _level = level;
    }

    /// <summary>Heals the hero when a new level is reached during a match.</summary>
    void OnLevelChange(object? sender, LevelChangeEventArgs change)
    {
        const float healed = 0.3f;
        if (!isPlaying) return;
        Battle.Instance.OnLevelUp();
        if (dataLevel.Count > 0) stat.AddHealth(healed * dataLevel[Math.Min(change.NewLevel, dataLevel.Count - 1)].HpMax, posShowLostHp);
    }

    public void LoadDataHero(DataPlayerInGamePlay data)
    {
        const int replaced = 10, replacement = 7;          // a costume that was replaced by a new one
        initName = data.n;
        Level.SetLevel(data.l);
        Level.SetCurrentExp(data.e);
        equipmentControler.AddEquipment(data);
        SkinController.UpdateInfoSkin(data.w, data.a, data.sn >= 0, data.sn == replaced ? replacement : data.sn);
        skillController.SetSkill(data.sl);
        ListAccessories.AddRange(data.al);
    }

    public override void UpdateInfo()
    {
        var set = new StatPlayerController(this);
        // a charm may protect the hero from the wind
        stat = set;
        isInfluencedByEnvironment = true;
        set.LoadBaseStats(ObjectDataManager.Instance.GetHeroDataLevel(id, Level.Lv), equipmentControler);
        set.LoadSkillPassive();
        set.LoadAccessory(ListAccessories);
        set.LoadPowerUps();
        set.LoadPowerUpVideo();
    }
}
