using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Runs one match. Modes replace its steps; they are called in the order in which <see cref="OnCreate"/> has them.</summary>
public abstract partial class ManagerModeBase : Component
{
    /// <summary>Screens may listen to these, and needn't: an event that nobody hears is a warning in the journal.</summary>
    static readonly EventID[] forScreens =
    [
        EventID.SawEnemy, EventID.ComboHit, EventID.ChangeHP, EventID.ChangeEXP, EventID.LevelUp, EventID.ChangeHero, EventID.ShowHealthBoss,
        EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeStamina, EventID.ChangeEventCoin, EventID.UpdateAchievementProcess, EventID.UpdateQuestProcess,
    ];

    const float PoolsAfter = 0.1f, ItemsAfter = 0.3f, AdsAfter = 0.5f, SaveEvery = 10;

    /// <summary>The match that is being played; null outside matches.</summary>
    public static ManagerModeBase? Instance => Stage.Current.Service<Latest<ManagerModeBase>>().Now;

    public IMatchHud controlUI = new NoHud();
    /// <summary>The template of the map.</summary>
    public string objMap = "";
    public float groundY;
    public DataPlayerInGamePlay dataHero = new();
    public List<int> dataPowerUp = [];
    /// <summary>What the end of the match adds to the purse.</summary>
    public int bonusGold, bonusSoul, bonusEXP;
    /// <summary>In seconds.</summary>
    public int bestTime;
    public int ratioExp = 1, ratioGold = 1;
    public SceneObject? mapInstance;
    public Dictionary<int, SpawnEnemy> listSpawnEnemy = [];
    public readonly SpawnPet?[] spawnPet = new SpawnPet?[HeroTemplates.Count];
    public SpawnPet? spawnSummoner;
    public SceneObject mTransform = null!;
    public PlayerController mController = null!;
    public DataGameDifficult? dataGameDifficult;
    /// <summary>Sections of the map that are played, and how many are done.</summary>
    public int lengthSpawnPoint, countSpawn;
    /// <summary>The seconds that the match may take.</summary>
    public int timeToFinish;
    public TypeGameOver typeGameOver = TypeGameOver.HealthOver;
    public TypeGround typeGround;
    public float ratioRewardEnemy = 1;
    int totalTimePlay, timeCharged, countEnemiesInMap;

    // ---- how far it is

    /// <summary>It is decided.</summary>
    public bool isFinishGame { get; protected set; }
    public bool isWinGame { get; protected set; }
    /// <summary>What follows from that was written down.</summary>
    bool isSettled;
    /// <summary>The closing scene is over: one may leave.</summary>
    public bool canBackToMenu { get; protected set; }
    /// <summary>Somebody is leaving.</summary>
    public bool isLockChange { get; protected set; }
    public bool isShowedRate { get; protected set; }
    public bool isClaimGift { get; set; }
    public bool isClaimSpin { get; set; }

    /// <summary>The whole seconds that were played.</summary>
    public int TotalTimePlay
    {
        get => totalTimePlay;
        set
        {
            totalTimePlay = Math.Max(0, value);
            timeCharged = Math.Min(timeCharged, totalTimePlay);        // time that was given back is played anew
        }
    }
    public int CountEnemiesInMap { get => countEnemiesInMap; set => countEnemiesInMap = Math.Max(0, value); }
    /// <summary>Makes all enemies stronger by this share, or weaker.</summary>
    public float BuffMultiStatsEnemy { get; set; }
    public float RewardMultiEnemy { get => ratioRewardEnemy; set => ratioRewardEnemy = value; }

    /// <summary>What the fighters ask of this match.</summary>
    protected MatchBattle Battle { get; private set; } = null!;
    public List<BaseCharacterController> listEnemies => Battle.listEnemies;
    public List<BaseCharacterController> listPlayers => Battle.listPlayers;
    public List<BaseCharacterController> listPets => Battle.listPets;

    protected static DataSceneManager HandOver => DataSceneManager.Instance;
    protected static ObjectDataManager Data => ObjectDataManager.Instance;

    /// <summary>The mode that it belongs to.</summary>
    protected abstract TypeMode Mode { get; }

    // ---- set up

    protected override void OnCreate()
    {
        Stage.Service<Latest<ManagerModeBase>>().Now = this;
        ModeManager.Instance.CurrentModePlay = Mode;
        Stage.Provide<Battle>(Battle = new MatchBattle(this));
        Stage.Quitting += CloseBooks;
        Stage.Service<Screen>().PutAway += OnPutAway;
        Listen();
        LoadSceneData();
        InitBattleTime();
        timeCharged = totalTimePlay;                       // nobody has played what a shortcut skips
        InitBattleData();
        InitMap();
        InitPlayer();
        this.StartDelayMethod(PoolsAfter, InitPoolEnemy);
        this.StartDelayMethod(ItemsAfter, Pickups.Preload);
        this.StartDelayMethod(AdsAfter, AdsManager.Instance.Init);
        UpdateUI();
        GameCounter.Instance.RegisterListener();
    }

    void Listen()
    {
        void On(EventID id, Action<BaseCharacterController> act) => this.RegisterListener(id, (_, who) => act((BaseCharacterController)who!));
        On(EventID.SpawnEnemy, AddEnemy);
        On(EventID.KillEnemy, RemoveEnemy);
        On(EventID.SpawnPlayer, AddPlayer);
        On(EventID.KillPlayer, RemovePlayer);
        On(EventID.SpawnPet, AddPet);
        On(EventID.KillPet, RemovePet);
        this.RegisterListener(EventID.EscapeButton, (_, _) => CheckEscape());
        foreach (var id in forScreens) this.RegisterListener(id, (_, _) => { });
    }

    public void AddEnemy(BaseCharacterController enemy) => listEnemies.Add(enemy);
    public void RemoveEnemy(BaseCharacterController enemy) => listEnemies.Remove(enemy);
    public void AddPlayer(BaseCharacterController hero) => listPlayers.Add(hero);
    public void RemovePlayer(BaseCharacterController hero) => listPlayers.Remove(hero);
    public void AddPet(BaseCharacterController pet) => listPets.Add(pet);
    public void RemovePet(BaseCharacterController pet) => listPets.Remove(pet);

    /// <summary>Takes over what the menus have chosen.</summary>
    protected abstract void LoadSceneData();
    protected virtual void InitBattleTime() { }
    protected virtual void InitBattleData() { }
    protected virtual void InitMap() { }
    protected virtual void InitPoolEnemy() { }
    protected virtual void UpdateUI() => controlUI.UpdateUI();

    /// <summary>Brings the hero. He waits, unseen, until his mode has placed him.</summary>
    protected virtual void InitPlayer()
    {
        mTransform = InitHero(dataHero);
        mController = mTransform.Get<PlayerController>()!;
        mController.LoadDataHero(dataHero);
        mController.UpdateInfo();
        mController.RecoveryFullHP();
        SetEXPPlayer(mController.GetPercentEXP, false);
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
        After(SaveEvery, KeepPurse, SaveEvery);
    }

    // ---- every update

    protected override void OnUpdate() => UpdateMode(Time.Frame);
    protected override void OnPhysicsStep() => FixedUpdateCharacter(Time.Frame);

    protected virtual void UpdateMode(long time) => UpdateCharacter();

    /// <param name="heroesFirst">Whoever comes later sees what the others have just begun.</param>
    protected void UpdateCharacter(bool heroesFirst = false)
    {
        if (heroesFirst) UpdateAll(listPlayers);
        UpdateAll(listEnemies);
        if (!heroesFirst) UpdateAll(listPlayers);
        UpdateAll(listPets);
    }

    /// <summary>Everybody gets one turn, whoever comes or goes meanwhile.</summary>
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

    // ---- who takes part

    public PlayerController GetPlayer() => mController;
    /// <summary>The other hero of a duel.</summary>
    public virtual PlayerController? GetEnemy() => null;

    /// <summary>A body for an enemy. Bosses get a new one each time.</summary>
    public SceneObject InstanceEnemy(int idEnemy)
    {
        if (!listSpawnEnemy.TryGetValue(idEnemy, out var holder)) listSpawnEnemy[idEnemy] = holder = new(idEnemy);
        return Data.listBossCollection.Contains(idEnemy) ? holder.GetNewObject() : holder.GetObject();
    }

    /// <summary>A companion, or the summoned creature.</summary>
    public SceneObject InstancePet(int idPet) =>
        (idPet == UtilityGame.SUMMONER_ID ? spawnSummoner ??= new(idPet) : spawnPet[idPet] ??= new(idPet)).GetObject();

    // ---- questions of the fighters

    public virtual TypeLevelMap LevelMap => TypeLevelMap.Normal;
    /// <summary>The row of the difficulty table.</summary>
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
    [Offered] public void SetRatioResources(int ratioGold, int ratioExp) => (this.ratioGold, this.ratioExp) = (ratioGold, ratioExp);

    /// <summary>An enemy that counts has died or left.</summary>
    public virtual void CheckTotalEnemy() { }
    /// <summary>A section is cleared; whether it was the last one.</summary>
    public virtual bool CheckHaveTurn() => true;
    public virtual bool CheckIsFinishTurn() => countSpawn >= lengthSpawnPoint;
}
