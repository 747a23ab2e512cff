using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Hero against hero: three minutes, and a bet if both like.</summary>
public partial class ManagerPVPMode : ManagerModeBase
{
    public const int TimeGameOver = 180, TimeDropBonusItem = 5, countMapRandom = 4, maxRewardWin = 20, TimeSpawnTrapFruit = 10, TimeSpawnTrapIce = 5;
    const float ReadyAfter = 0.5f, ReadyTakes = 1.7f, Shoulders = 1.1f, Shove = 6;

    public string bgAudio = "duel";
    /// <summary>The other hero.</summary>
    public PlayerController? eController;
    public SceneObject? eTransform;
    public DataPlayerInGamePlay dataEnemy = new();
    public string namePlayer = "", nameEnemy = "";
    /// <summary>As it is shown, counted from 1.</summary>
    public int levelEnemy;
    public int goldBet, soulBet;

    /// <summary>The arena that was drawn before the match: 0 Folding Screen, 1 Orchard Fan, 2 Ice Plate, 3 Open Window.</summary>
    public static int mapId => Math.Clamp(HandOver.typeMap, 0, countMapRandom - 1);
    /// <summary>It is decided: nothing that happens now changes it.</summary>
    public bool isGameFinished => isFinishGame;
    /// <summary>Both may act.</summary>
    public bool isStarted { get; private set; }

    protected override TypeMode Mode => TypeMode.PVPMode;
    public override int GetDifficultId() => 0;
    public override PlayerController? GetEnemy() => eController;
    public ManagerMapPVP mapController => (ManagerMapPVP)ManagerMapBase.Instance;
    protected IDuelHud? controlUIPVP => controlUI as IDuelHud;

    // ---- set up

    protected override void LoadSceneData()
    {
        var set = HandOver;
        set.SetDataPlayer(isTryingHero);
        (dataHero, dataEnemy) = (set.dataPlayer ?? new(), (set.dataEnemy ?? new()).Check());
        (namePlayer, nameEnemy, levelEnemy) = (set.namePlayer, set.nameEnemy, set.levelEnemy);
        (goldBet, soulBet) = (Math.Max(0, set.goldBet), Math.Max(0, set.soulBet));
        dataHero.h = Math.Clamp(dataHero.h, 0, UtilityGame.MAX_HERO - 1);
        BeginBattle();
    }

    /// <summary>From here on, whoever ends the game has walked out of a duel.</summary>
    protected virtual void BeginBattle()
    {
        if (Hub.currentDataPlayer is not { } record) return;
        (record.isPlayingBattlePVP, record.goldBet, record.soulBet) = (true, goldBet, soulBet);
        LeftDuel.Begin(nameEnemy);
        Hub.SaveDataPlayer();
    }

    protected override void InitBattleTime() => (TotalTimePlay, timeToFinish) = (0, TimeGameOver);

    protected virtual ManagerMapPVP MakeMap() => ManagerMapPVP.Make<ManagerMapPVP>();

    protected override void InitMap()
    {
        var map = Stage.Build(MakeMap);
        map.typeGround = typeGround = mapId == ManagerMapPVP.Windy ? TypeGround.Wind : TypeGround.Normal;
        (mapInstance, groundY, typeGameOver, countSpawn) = (map.Object, map.groundY, TypeGameOver.HealthOver, 0);
        controlUI.ShowBloodHurt(false);
        SetGoNext(false);
    }

    protected override void InitPlayer()
    {
        base.InitPlayer();
        mController.autoController.SetAutoPlayer(false);
        Enter(mController, "Player", mapController.posStartPlayer);

        eTransform = InitHero(dataEnemy);
        eController = eTransform.Get<PlayerController>()!;
        eController.isEnemy = true;
        eController.LoadDataHero(dataEnemy);
        eController.UpdateInfo();
        eController.RecoveryFullHP();
        eController.autoController.SetAutoPlayer(!Hub.isTest);
        if (PlayerAI.Of(eController) is PlayerAttackPlayerAI mind) mind.Practice = HandOver.practiceEnemy;
        Enter(eController, "Enemy", mapController.posStartEnemy);
        if (dataEnemy.h == dataHero.h) eController.skeletonAnimation.Coat = Pigment.Vermilion;            // twins must be told apart
        SetEXPPlayer(eController.GetPercentEXP, true);
        this.PostEvent(EventID.SpawnEnemy, eController);
    }

    /// <summary>By their names blows know whom they belong to.</summary>
    static void Enter(PlayerController hero, string name, SceneObject place)
    {
        hero.Object.Name = name;
        hero.Object.WorldPosition = place.WorldPosition;
        hero.Object.Show();
        hero.GamePlayStart();
    }

    protected override void OnStart()
    {
        UtilityGame.UnPauseGame();                         // the last match may have ended in its pause
        LoadSkills();
        ManagerStateCamera.Instance?.SetPlayerTarget();
        ManagerStateCamera.Instance?.cameraRig.Jump();
        mapController.UpdateMap(mapId);
        SoundManager.bgmAudio = bgAudio;
        SoundManager.Instance.StopMusic();                 // it begins with the first blow
        AnalyticManager.Instance.LogScenceTitle(Title);
        controlUI.SetTimeOverState(TimeGameOver / 60, TimeGameOver % 60);
        this.StartDelayMethod(ReadyAfter, PlayReadyFight);
    }

    protected virtual string Title => "Game PVP Mode";

    public void PlayReadyFight()
    {
        if (controlUIPVP is { } hud) hud.PlayReadyFight(StartBattle);
        else this.StartDelayMethod(ReadyTakes, StartBattle);
    }

    /// <summary>Nobody has thrown it: it only falls, so that both can see where to.</summary>
    public override BonusInGame? DropBonus(Vector2 position, bool isPVP) => isPVP ? ThrowCup(position) : base.DropBonus(position, isPVP);

    // ---- every update

    protected override void UpdateMode(long time)
    {
        if (!isStarted) Hold(mController, eController);    // whoever has entered waits for the word
        UpdateCharacter(heroesFirst: time % 2 == 0);       // in turns, so that neither is always a moment ahead
        if (eController) KeepApart(mController, eController);
    }

    /// <summary>Nobody sees a fight between two who stand in the same place: on the ground they shoulder each other away. A dash or a
    /// leap still passes.</summary>
    static void KeepApart(PlayerController one, PlayerController other)
    {
        float apart = other.positionX - one.positionX, missing = Shoulders - MathF.Abs(apart);
        if (missing <= 0 || !Stands(one) || !Stands(other)) return;
        float step = MathF.Min(missing, Shove * Time.Delta) * (apart < 0 ? -1 : 1);
        (bool gives, bool otherGives) = (!one.isSkill, !other.isSkill);          // whoever is in the middle of a skill stands his ground
        if (gives) one.Object.X -= otherGives ? step / 2 : step;
        if (otherGives) other.Object.X += gives ? step / 2 : step;

        static bool Stands(PlayerController hero) => hero is { grounded: true, isDead: false, IsHeld: false, inputHandler.isDash: false };
    }

    static void Hold(PlayerController mine, PlayerController? theirs)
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
