using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>A duel of two heroes, with a time limit of three minutes and an optional bet.</summary>
public partial class ManagerPVPMode : ManagerModeBase
{
    public const int TimeGameOver = 180, TimeDropBonusItem = 5, countMapRandom = 4, maxRewardWin = 20, TimeSpawnTrapFruit = 10, TimeSpawnTrapIce = 5;
    const float IntroductionDelay = 0.5f, IntroductionSeconds = 1.7f, MinDistance = 1.1f, PushSpeed = 6;

    public string bgAudio = "duel";
    /// <summary>The rival.</summary>
    public PlayerController? eController;
    public SceneObject? eTransform;
    public DataPlayerInGamePlay dataEnemy = new();
    public string namePlayer = "", nameEnemy = "";
    /// <summary>The level as it is displayed, counted from 1.</summary>
    public int levelEnemy;
    public int goldBet, soulBet;

    /// <summary>The arena that was drawn before the match: 0 Folding Screen, 1 Orchard Fan, 2 Ice Plate, 3 Open Window.</summary>
    public static int mapId => Math.Clamp(SceneData.typeMap, 0, countMapRandom - 1);
    /// <summary>True when the duel is decided.</summary>
    public bool isGameFinished => isFinishGame;
    /// <summary>True when the introduction is over and both heroes may act.</summary>
    public bool isStarted { get; private set; }

    protected override TypeMode Mode => TypeMode.PVPMode;
    public override int GetDifficultId() => 0;
    public override PlayerController? GetEnemy() => eController;
    public ManagerMapPVP mapController => (ManagerMapPVP)ManagerMapBase.Instance;
    protected IDuelHud? controlUIPVP => controlUI as IDuelHud;

    // ---- setup

    protected override void LoadSceneData()
    {
        var set = SceneData;
        set.SetDataPlayer(isTryingHero);
        (dataHero, dataEnemy) = (set.dataPlayer ?? new(), (set.dataEnemy ?? new()).Check());
        namePlayer = set.namePlayer;
        nameEnemy = set.nameEnemy;
        levelEnemy = set.levelEnemy;
        (goldBet, soulBet) = (Math.Max(0, set.goldBet), Math.Max(0, set.soulBet));
        dataHero.h = Math.Clamp(dataHero.h, 0, UtilityGame.MAX_HERO - 1);
        BeginBattle();
    }

    /// <summary>Saves that a duel has begun. If the game is closed from here on, the duel counts as lost.</summary>
    protected virtual void BeginBattle()
    {
        if (Hub.currentDataPlayer is not { } record) return;
        record.isPlayingBattlePVP = true;
        record.goldBet = goldBet;
        record.soulBet = soulBet;
        LeftDuel.Begin(nameEnemy);
        Hub.SaveDataPlayer();
    }

    protected override void InitBattleTime()
    {
        TotalTimePlay = 0;
        timeToFinish = TimeGameOver;
    }

    protected virtual ManagerMapPVP MakeMap() => ManagerMapPVP.Make<ManagerMapPVP>();

    protected override void InitMap()
    {
        var map = Stage.Build(MakeMap);
        map.typeGround = typeGround = mapId == ManagerMapPVP.Windy ? TypeGround.Wind : TypeGround.Normal;
        mapInstance = map.Object;
        groundY = map.groundY;
        typeGameOver = TypeGameOver.HealthOver;
        countSpawn = 0;
        controlUI.ShowBloodHurt(false);
        SetGoNext(false);
    }

    protected override void InitPlayer()
    {
        base.InitPlayer();
        mController.autoController.SetAutoPlayer(false);
        PlaceHero(mController, "Player", mapController.posStartPlayer);

        eTransform = InitHero(dataEnemy);
        eController = eTransform.Get<PlayerController>()!;
        eController.isEnemy = true;
        eController.LoadDataHero(dataEnemy);
        eController.UpdateInfo();
        eController.RecoveryFullHP();
        eController.autoController.SetAutoPlayer(!Hub.isTest);
        if (PlayerAI.Of(eController) is PlayerAttackPlayerAI mind) mind.Practice = SceneData.practiceEnemy;
        PlaceHero(eController, "Enemy", mapController.posStartEnemy);
        if (dataEnemy.h == dataHero.h) eController.skeletonAnimation.OutlineColour = Pigment.Vermilion;            // two equal heroes differ in colour
        SetEXPPlayer(eController.GetPercentEXP, isEnemy: true);
        this.PostEvent(EventID.SpawnEnemy, eController);
    }

    /// <summary>Places a hero. Attacks recognize their owner by the object's name.</summary>
    static void PlaceHero(PlayerController hero, string name, SceneObject place)
    {
        hero.Object.Name = name;
        hero.Object.WorldPosition = place.WorldPosition;
        hero.Object.Show();
        hero.GamePlayStart();
    }

    protected override void OnStart()
    {
        UtilityGame.UnPauseGame();                         // the last match may have been left while it was paused
        LoadSkills();
        ManagerStateCamera.Instance?.SetPlayerTarget();
        ManagerStateCamera.Instance?.cameraRig.Jump();
        mapController.UpdateMap(mapId);
        SoundManager.bgmAudio = bgAudio;
        SoundManager.Instance.StopMusic();                 // the HUD starts it with the fight
        AnalyticManager.Instance.LogScenceTitle(Title);
        controlUI.SetTimeOverState(TimeGameOver / 60, TimeGameOver % 60);
        this.StartDelayMethod(IntroductionDelay, PlayReadyFight);
    }

    protected virtual string Title => "Game PVP Mode";

    public void PlayReadyFight()
    {
        if (controlUIPVP is { } hud) hud.PlayReadyFight(StartBattle);
        else this.StartDelayMethod(IntroductionSeconds, StartBattle);
    }

    /// <summary>In duels potions fall straight down, so that both heroes can see where they will land.</summary>
    public override BonusInGame? DropBonus(Vector2 position, bool isPVP) => isPVP ? ThrowCup(position) : base.DropBonus(position, isPVP);

    // ---- update loop

    protected override void UpdateMode(long time)
    {
        if (!isStarted) DisableControl(mController, eController);    // no control before the introduction is over
        UpdateCharacter(heroesFirst: time % 2 == 0);       // alternates, so that neither hero always reacts first
        if (eController) KeepApart(mController, eController);
    }

    /// <summary>Pushes the heroes apart when they overlap on the ground. They can still pass each other with a dash or a jump.</summary>
    static void KeepApart(PlayerController one, PlayerController other)
    {
        float apart = other.positionX - one.positionX, missing = MinDistance - MathF.Abs(apart);
        if (missing <= 0 || !Stands(one) || !Stands(other)) return;
        float step = MathF.Min(missing, PushSpeed * Time.Delta) * (apart < 0 ? -1 : 1);
        // a hero who uses a skill isn't moved
        bool gives = !one.isSkill;
        bool otherGives = !other.isSkill;
        if (gives) one.Object.X -= otherGives ? step / 2 : step;
        if (otherGives) other.Object.X += gives ? step / 2 : step;

        static bool Stands(PlayerController hero) => hero is { grounded: true, isDead: false, IsInHitStop: false, inputHandler.isDash: false };
    }

    static void DisableControl(PlayerController mine, PlayerController? theirs)
    {
        mine.isControl = false;
        if (theirs) theirs.isControl = false;
    }

    protected override void FixedUpdateCharacter(long time)
    {
        base.FixedUpdateCharacter(time);
        for (int i = 0; i < listEnemies.Count; i++) (listEnemies[i] as PlayerController)?.FixedUpdateCharacter(time);
    }
}
