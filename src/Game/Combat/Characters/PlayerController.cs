using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>A hero in a match. The sword heroes are exactly this; the other classes build on it.</summary>
public partial class PlayerController : BaseCharacterController, ITouched
{
    public const string TagPlayerAttack = "PlayerAttack", TagPetAttack = "PetAttack", TagEnemyAttack = "EnemyAttack", TagDeBuff = "DeBuff";

    // ---- what his template sets

    public HeroKind Kind = null!;
    public string initName = "";
    /// <summary>How far he reaches, for who plays in the player's place.</summary>
    public float rangeAttack = 20, innerRangeAttack = 0.55f;
    /// <summary>The texts that decide for him: against Slips, and against heroes.</summary>
    public string startStatePVE = "";
    public string[] startStatePVPs = [];
    public SceneObject? checkGround, transformPosAnim, heart, playerTag;
    /// <summary>Templates of what his skills put into the world.</summary>
    public string[] listObjectSkill = [];
    /// <summary>Template of what is seen when he appears.</summary>
    public string effectStart = "";
    public bool isUnlock = true;
    /// <summary>Blows during which he can't turn round.</summary>
    public List<string> animLockFlip = [];

    // ---- how he is now

    /// <summary>The other hero of a duel, played by the game.</summary>
    public bool isEnemy;
    /// <summary>The match runs for him.</summary>
    public bool isPlaying;
    public bool isFreeze { get; private set; }
    public int skillIndexUsed;
    public bool grounded, inAir, jumped, jumpedMove, isJumpLanded;
    /// <summary>The end of the blow with which he comes down.</summary>
    public string a_jumpAttackLand = "";
    /// <summary>A dash is over; where he stands now is found out at the end of the update.</summary>
    public bool isOutOfGate;
    [Offered] public float timeToNextDash;
    /// <summary>Cups that he has caught in this match, and those of them that have healed him.</summary>
    public int cups, cupsOfHealth;
    /// <summary>What he has lost in this match to blows and to skills.</summary>
    public float lostToBlows, lostToSkills;
    /// <summary>When he has lost health for the last time.</summary>
    public float hurtAt = float.NegativeInfinity;
    public string? actionSound;
    public Action<bool>? onFlipPlayer;

    // ---- his parts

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
    /// <summary>The way to his next level, 0 to 1.</summary>
    public float GetPercentEXP => Level.GetPercentExp();

    public override List<DataLevel> dataLevel
    {
        get => _dataLevel ??= ObjectDataManager.Instance.GetHero(id).ListDataLevel;
        set => _dataLevel = value;
    }

    protected internal override SpineController MakeSpine() => PlayerSpineController.GetPlayer(this);
    protected internal override TakeDamage MakeTakeDamage() => new PlayerTakeDamage(this);

    // ---- set up

    protected override void OnCreate()
    {
        base.OnCreate();
        isInfluencedByEnvironment = true;
    }

    protected override void OnStart()
    {
        base.OnStart();
        nameChar = initName;
        Disarm();
        this.RegisterListener(EventID.PlayerAttackNormalEnemy, OnPlayerAttackNormalEnemy);
        this.RegisterListener(EventID.KillEnemy, OnKillEnemy);
    }

    protected override void InitLevel()
    {
        var level = new HeroLevel(dataLevel);
        level.OnLevelChange += OnLevelChange;
        _level = level;
    }

    /// <summary>A new level heals, and the match celebrates it.</summary>
    void OnLevelChange(object? sender, LevelChangeEventArgs change)
    {
        const float healed = 0.3f;
        if (!isPlaying) return;
        Battle.Instance.OnLevelUp();
        if (dataLevel.Count > 0) stat.AddHealth(healed * dataLevel[Math.Min(change.NewLevel, dataLevel.Count - 1)].HpMax, posShowLostHp);
    }

    public void LoadDataHero(DataPlayerInGamePlay data)
    {
        const int replaced = 10, replacement = 7;          // a costume that was drawn anew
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
        stat = set;
        set.LoadBaseStats(ObjectDataManager.Instance.GetHeroDataLevel(id, Level.Lv), equipmentControler);
        set.LoadSkillPassive();
        set.LoadAccessory(ListAccessories);
        set.LoadPowerUps();
        set.LoadPowerUpVideo();
    }
}
