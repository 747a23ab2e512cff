using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Runs one match. Game modes override its steps, which <see cref="OnCreate"/> calls in order.</summary>
public abstract partial class ManagerModeBase : Component
{
    /// <summary>Events that a HUD may listen to. They get an empty listener, because an event without any listener logs a warning.</summary>
    static readonly EventID[] hudEvents =
    [
        EventID.SawEnemy, EventID.ComboHit, EventID.ChangeHP, EventID.ChangeEXP, EventID.LevelUp, EventID.ChangeHero, EventID.ShowHealthBoss,
        EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeStamina, EventID.ChangeEventCoin, EventID.UpdateAchievementProcess, EventID.UpdateQuestProcess,
    ];

    const float PoolsDelay = 0.1f, ItemsDelay = 0.3f, AdsDelay = 0.5f, SaveInterval = 10;

    /// <summary>The current match; null outside matches.</summary>
    public static ManagerModeBase? Instance => Stage.Current.Service<Latest<ManagerModeBase>>().Current;

    public IMatchHud controlUI = new NoHud();
    /// <summary>The template of the map.</summary>
    public string objMap = "";
    public float groundY;
    public DataPlayerInGamePlay dataHero = new();
    public List<int> dataPowerUp = [];
    /// <summary>Bonus that the end of the match adds to the purse.</summary>
    public int bonusGold, bonusSoul, bonusEXP;
    /// <summary>The player's record before this match, in seconds.</summary>
    public int bestTime;
    public int ratioExp = 1, ratioGold = 1;
    public SceneObject? mapInstance;
    public Dictionary<int, SpawnEnemy> listSpawnEnemy = [];
    public readonly SpawnPet?[] spawnPet = new SpawnPet?[HeroTemplates.Count];
    public SpawnPet? spawnSummoner;
    public SceneObject mTransform = null!;
    public PlayerController mController = null!;
    public DataGameDifficult? dataGameDifficult;
    /// <summary>Number of map sections in this match, and number of sections that are cleared.</summary>
    public int lengthSpawnPoint, countSpawn;
    /// <summary>Time limit, in seconds.</summary>
    public int timeToFinish;
    public TypeGameOver typeGameOver = TypeGameOver.HealthOver;
    public TypeGround typeGround;
    public float ratioRewardEnemy = 1;
    int totalTimePlay, countEnemiesInMap;
    /// <summary>Seconds of this match that were already subtracted from the bought auto-play time.</summary>
    int autoTimeCharged;

    // ---- state of the match

    /// <summary>True when the match is won or lost.</summary>
    public bool isFinishGame { get; protected set; }
    public bool isWinGame { get; protected set; }
    /// <summary>True when the result and its consequences are saved.</summary>
    bool isResultSaved;
    /// <summary>True when the closing scene is over and the player may leave.</summary>
    public bool canBackToMenu { get; protected set; }
    /// <summary>True while the match is being left.</summary>
    public bool isLockChange { get; protected set; }
    public bool isShowedRate { get; protected set; }
    public bool isClaimGift { get; set; }
    public bool isClaimSpin { get; set; }

    /// <summary>Played time, in whole seconds.</summary>
    public int TotalTimePlay
    {
        get => totalTimePlay;
        set
        {
            totalTimePlay = Math.Max(0, value);
            autoTimeCharged = Math.Min(autoTimeCharged, totalTimePlay);        // a revival can turn the time back; these seconds cost auto-play time again
        }
    }
    public int CountEnemiesInMap { get => countEnemiesInMap; set => countEnemiesInMap = Math.Max(0, value); }
    /// <summary>Relative change of all enemy stats; negative makes enemies weaker.</summary>
    public float BuffMultiStatsEnemy { get; set; }
    public float RewardMultiEnemy { get => ratioRewardEnemy; set => ratioRewardEnemy = value; }

    /// <summary>Service through which the fighters access this match.</summary>
    protected MatchBattle Battle { get; private set; } = null!;
    public List<BaseCharacterController> listEnemies => Battle.listEnemies;
    public List<BaseCharacterController> listPlayers => Battle.listPlayers;
    public List<BaseCharacterController> listPets => Battle.listPets;

    protected static DataSceneManager SceneData => DataSceneManager.Instance;
    protected static ObjectDataManager Data => ObjectDataManager.Instance;

    protected abstract TypeMode Mode { get; }

    // ---- setup

    protected override void OnCreate()
    {
        Stage.Service<Latest<ManagerModeBase>>().Current = this;
        ModeManager.Instance.CurrentModePlay = Mode;
        Stage.Provide<Battle>(Battle = new MatchBattle(this));
        Stage.Quitting += SaveBeforeLeaving;
        Stage.Service<Screen>().Minimised += OnMinimised;
        RegisterListeners();
        LoadSceneData();
        InitBattleTime();
        autoTimeCharged = totalTimePlay;                   // time that a shortcut skips costs no auto-play time
        InitBattleData();
        InitMap();
        InitPlayer();
        this.StartDelayMethod(PoolsDelay, InitPoolEnemy);
        this.StartDelayMethod(ItemsDelay, Pickups.Preload);
        this.StartDelayMethod(AdsDelay, AdsManager.Instance.Init);
        UpdateUI();
        GameCounter.Instance.RegisterListener();
    }

    void RegisterListeners()
    {
        void On(EventID id, Action<BaseCharacterController> act) => this.RegisterListener(id, (_, who) => act((BaseCharacterController)who!));
        On(EventID.SpawnEnemy, AddEnemy);
        On(EventID.KillEnemy, RemoveEnemy);
        On(EventID.SpawnPlayer, AddPlayer);
        On(EventID.KillPlayer, RemovePlayer);
        On(EventID.SpawnPet, AddPet);
        On(EventID.KillPet, RemovePet);
        this.RegisterListener(EventID.EscapeButton, (_, _) => CheckEscape());
        foreach (var id in hudEvents) this.RegisterListener(id, (_, _) => { });
    }

    public void AddEnemy(BaseCharacterController enemy) => listEnemies.Add(enemy);
    public void RemoveEnemy(BaseCharacterController enemy) => listEnemies.Remove(enemy);
    public void AddPlayer(BaseCharacterController hero) => listPlayers.Add(hero);
    public void RemovePlayer(BaseCharacterController hero) => listPlayers.Remove(hero);
    public void AddPet(BaseCharacterController pet) => listPets.Add(pet);
    public void RemovePet(BaseCharacterController pet) => listPets.Remove(pet);

    /// <summary>Reads what the menus have chosen for this match.</summary>
    protected abstract void LoadSceneData();
    protected virtual void InitBattleTime() { }
    protected virtual void InitBattleData() { }
    protected virtual void InitMap() { }
    protected virtual void InitPoolEnemy() { }
    protected virtual void UpdateUI() => controlUI.UpdateUI();

    /// <summary>Creates the hero. He stays hidden until the mode has placed him.</summary>
    protected virtual void InitPlayer()
    {
        mTransform = InitHero(dataHero);
        mController = mTransform.Get<PlayerController>()!;
        mController.LoadDataHero(dataHero);
        mController.UpdateInfo();
        mController.RecoveryFullHP();
        SetEXPPlayer(mController.GetPercentEXP, isEnemy: false);
        this.PostEvent(EventID.SpawnPlayer, mController);
    }

    public SceneObject InitHero(DataPlayerInGamePlay data)
    {
        var hero = Stage.Build(() =>
        {
            var made = Stage.Templates.Make(HeroTemplates.Path(data.h))!;
            made.Hide();
            return made;
        });
        hero.Get<Body>()!.Kind = BodyKind.Kinematic;
        return hero;
    }

    protected override void OnStart()
    {
        ManagerStateCamera.Instance?.SetPlayerTarget();
        LoadSkills();
        this.RegisterListener(EventID.KillEnemy, (_, enemy) => OnEnemyDie((EnemyController)enemy!));
        After(SaveInterval, AutoSave, SaveInterval);
    }

    // ---- update loop

    protected override void OnUpdate()
    {
        var screen = Stage.Service<Screen>();
        // a click on a second screen would take the focus in the middle of the fight
        screen.KeepsPointer = screen.IsFullScreen && !isFinishGame && Stage.Service<WidgetInput>().FrontWindow == null;
        UpdateMode(Time.Frame);
    }

    protected override void OnPhysicsStep() => FixedUpdateCharacter(Time.Frame);

    protected virtual void UpdateMode(long time) => UpdateCharacter();

    /// <param name="heroesFirst">Updates heroes before enemies. Characters that are updated later react to the others within the same update.</param>
    protected void UpdateCharacter(bool heroesFirst = false)
    {
        if (heroesFirst) UpdateAll(listPlayers);
        UpdateAll(listEnemies);
        if (!heroesFirst) UpdateAll(listPlayers);
        UpdateAll(listPets);
    }

    /// <summary>Updates each character once, even if the list changes meanwhile.</summary>
    static void UpdateAll(List<BaseCharacterController> all)
    {
        float time = Time.Delta;
        for (int i = 0; i < all.Count; i++)
        {
            var one = all[i];
            one.UpdateCharacter(time);
            if (i >= all.Count || all[i] != one) i = all.IndexOf(one) is >= 0 and var at ? at : i - 1;
        }
    }

    protected virtual void FixedUpdateCharacter(long time)
    {
        foreach (var hero in listPlayers) ((PlayerController)hero).FixedUpdateCharacter(time);
    }

    // ---- participants

    public PlayerController GetPlayer() => mController;
    /// <summary>The opposing hero in a duel; null in other modes.</summary>
    public virtual PlayerController? GetEnemy() => null;

    /// <summary>Returns a pooled object for an enemy. Bosses always get a new object.</summary>
    public SceneObject InstanceEnemy(int idEnemy)
    {
        if (!listSpawnEnemy.TryGetValue(idEnemy, out var holder)) listSpawnEnemy[idEnemy] = holder = new(idEnemy);
        return Data.listBossCollection.Contains(idEnemy) ? holder.GetNewObject() : holder.GetObject();
    }

    /// <summary>Returns a pooled object for a pet or for the summoned creature.</summary>
    public SceneObject InstancePet(int idPet) =>
        (idPet == UtilityGame.SUMMONER_ID ? spawnSummoner ??= new(idPet) : spawnPet[idPet] ??= new(idPet)).GetObject();

    // ---- difficulty and progress

    public virtual TypeLevelMap LevelMap => TypeLevelMap.Normal;
    /// <summary>Index of the row in the difficulty table.</summary>
    public virtual int GetDifficultId() => UtilityGame.GetTypeMapId(LevelMap);
    public virtual DataGameDifficult GetGameDifficult() => dataGameDifficult ??= DifficultyRow(UtilityGame.GetTypeMapId(LevelMap));
    public virtual DataGameDifficult GetGameDifficultReward() => GetGameDifficult();

    static DataGameDifficult DifficultyRow(int id)
    {
        var rows = Data.listDataGameDifficult;
        if (id < rows.Count) return rows[id];
        Log.Info("Rate is not valid: " + id);
        return rows.Count > 0 ? rows[0] : new();
    }

    public int GetScoreEnemy(int score) => (int)(score * DifficultyRow(GetDifficultId()).score);
    [PublicApi] public void SetRatioResources(int ratioGold, int ratioExp) => (this.ratioGold, this.ratioExp) = (ratioGold, ratioExp);

    /// <summary>Called when an enemy that counts has died or left.</summary>
    public virtual void CheckTotalEnemy() { }
    /// <summary>Called when a section is cleared. Returns true if it was the last one.</summary>
    public virtual bool CheckHaveTurn() => true;
    public virtual bool CheckIsFinishTurn() => countSpawn >= lengthSpawnPoint;
}
