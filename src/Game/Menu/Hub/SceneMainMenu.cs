using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The scene between the fights: wakes its parts in their order, brings the player back to where he came from, and counts the
/// time to the next cup of tea.</summary>
public sealed class SceneMainMenu : Component
{
    /// <summary>Until the street is in sight; how often it is looked whether its news were seen.</summary>
    const float Moment = 0.5f, Look = 0.2f;

    sealed class Told { public bool IsOpenGame; }

    TypeWindowInMainMenu before;

    /// <summary>That which is shown, if one is.</summary>
    public static SceneMainMenu? controls => Stage.Current.Service<Latest<SceneMainMenu>>().Now;

    /// <summary>Where the way back leads.</summary>
    public NameScene preScene = NameScene.SelectCharacter;
    public ControlUIMainMenu controlsUI { get; private set; } = null!;
    public CountToTimeController controlsTimes { get; private set; } = null!;
    public LoginGameService loginGameServices => Get<LoginGameService>()!;
    public bool isChangeScene { get; private set; }

    PanelController Panels => controlsUI.controllerPanel;
    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;

    // ---- the scene

    public static void Register(Stage stage) => stage.Scenes.Register(nameof(NameScene.mainMenu), Build, () => Paint(stage));

    static void Build()
    {
        var page = new SceneObject("main menu");
        page.Add<MainMenuView>(view => view.Build());
        page.Add<PanelController>();
        page.Add<CountToTimeController>();
        page.Add<ControlUIMainMenu>();
        page.Add<MenuClocks>();
        page.Add<LoginGameService>();
        page.Add<DailyCopy>();
        page.Add<SceneMainMenu>();
    }

    /// <summary>What has to be painted before it opens.</summary>
    public static string[] Drawings => ["places", "lands/" + ControlUIMainMenu.Land, "heroes/hero" + Hub.selectedHeroId];

    static IEnumerable<float> Paint(Stage stage)
    {
        var load = stage.Service<Art>().Load(Drawings);
        while (!load.IsDone) yield return load.Progress;
    }

    protected override void OnCreate()
    {
        Stage.Service<Latest<SceneMainMenu>>().Now = this;
        (controlsUI, controlsTimes) = (Get<ControlUIMainMenu>()!, Get<CountToTimeController>()!);
        controlsTimes.Init();
        GameCounter.Instance.LoadValue();
        this.RegisterListener(EventID.EscapeButton, (_, _) => BackButton());
        controlsUI.controllerPanel.Left += AskToLeave;
        controlsUI.HeroesWanted += BacktoSceneSelectCharacter;
        AdsManager.Instance.RequestVideo();
        TellOpened();
    }

    /// <summary>Once, however often the menu is entered.</summary>
    void TellOpened()
    {
        var told = Stage.Service<Told>();
        if (told.IsOpenGame) return;
        told.IsOpenGame = true;
        Maps.SetMapProcess();
        AnalyticManager.Instance.LogOpenGame(Hub.HeroLv.Lv, Maps.GetLevelMapMaxPass(Maps.mapProcessing, Maps.stageProcessing), Maps.mapProcessing,
            Maps.stageProcessing);
    }

    protected override void OnStart()
    {
        UtilityGame.UnPauseGame();
        if (Hub.isFirstGame && Hub.dataPlayerCreated.firstTimeEnterGame is null or { Year: 0 })
            AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventFirstOpenMainMenu);
        AnalyticManager.Instance.LogScenceTitle("MainMenu");
        EventChange();
        UtilityGame.SetFrameRate(Hub.Quality);
        UpdateStamina();
        After(1, UpdateStamina, 1);
    }

    protected override void OnLateUpdate() => before = controlsUI.controllerPanel.currentWindow;

    // ---- back from a match

    /// <summary>Opens what the last scene asked for.</summary>
    void EventChange()
    {
        var scenes = SceneManager.Instance;
        var wanted = scenes.eventChangeScene;
        scenes.eventChangeScene = TypeEventScene.None;
        var match = DataSceneManager.Instance;
        if (match.landFinished is >= 0 and var land)
        {
            match.landFinished = -1;
            Soon(() => PopupManager.Instance.Popup<LandEnd>().Open(land, ControlMapLevel.Stars(land), () => Lead(wanted)));
        }
        else Lead(wanted);
    }

    /// <summary>When the street is in sight. Until then nobody begins to explain it.</summary>
    void Soon(Action open)
    {
        Panels.OpensSoon = true;
        After(Moment, () =>
        {
            Panels.OpensSoon = false;
            open();
        });
    }

    void Lead(TypeEventScene wanted)
    {
        switch (wanted)
        {
            case TypeEventScene.OpenMap: OpenMap(DataSceneManager.Instance.mapId); break;
            case TypeEventScene.OpenStage: GoOn(); break;
            case TypeEventScene.OpenSurvival or TypeEventScene.OpenTrickMode or TypeEventScene.OpenRaid:
                Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Mode);
                Panels.GetPanelControl<ControlUIMode>(TypeWindowInMainMenu.Mode)?.Return(wanted);
                break;
            case TypeEventScene.OpenPVP: Soon(() => Compete(TypeWindowInMainMenu.PVPMainMenu)); break;
            case TypeEventScene.OpenLadder: Soon(() => Compete(TypeWindowInMainMenu.Ladder)); break;
            case TypeEventScene.OpenAccessories: Improve(TypeWindowInMainMenu.Accessories); break;
            case TypeEventScene.OpenUpdateChar: Improve(TypeWindowInMainMenu.Update); break;
            case TypeEventScene.OpenUpgradeSkill: Improve(TypeWindowInMainMenu.Skill); break;
            case TypeEventScene.OpenEasyGold: OpenEasyGold(); break;
        }
    }

    /// <summary>Opens a window if its checks allow it. The way back leads to the gate of all rivals, as it does for who went in there.</summary>
    void Compete(TypeWindowInMainMenu type)
    {
        Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.ArenaMode);
        Panels.GetPanelControl<IChecksFirst>(type)?.CheckToOpen();
    }

    ControlMapLevel? OpenMap(int map)
    {
        Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        var window = Panels.GetPanelControl<ControlMapLevel>(TypeWindowInMainMenu.MapSelect);
        window?.LoadMap(Math.Clamp(map, 0, Maps.NumberMap - 1));
        return window;
    }

    /// <summary>After a win, to the next fight. New levels, heroes and tricks are looked at first; and where something has opened, he is left to go in.</summary>
    void GoOn()
    {
        if (controlsUI.HasNews) After(Look, GoOnWhenSeen, Look);
        else OpenNextFight();
    }

    void GoOnWhenSeen()
    {
        bool isShown = PopupNeeds.Instance.IsTutorialWanted || Panels.IsBeingPainted || ControlUIMainMenu.HasPeople || !PopupManager.Instance.IsAllPopupClose;
        if (isShown) return;
        CancelTimer(nameof(GoOnWhenSeen));
        if (Panels.currentWindow == TypeWindowInMainMenu.None && !controlsUI.Street.HasOpened) OpenNextFight();        // or he has found something else to do
    }

    void OpenNextFight()
    {
        var match = DataSceneManager.Instance;
        controlsUI.Open(NextFight.After(match.typeLevelMap, match.mapId, match.stageId));
    }

    /// <summary>Who comes here from a lost stage stands before it again when he is done.</summary>
    void Improve(TypeWindowInMainMenu room)
    {
        var match = DataSceneManager.Instance;
        if (ModeManager.Instance.CurrentModePlay != TypeMode.PVEMode)
        {
            Panels.OpenPopupAndKeepParent(room);
            return;
        }
        OpenMap(match.mapId)?.ShowStage(match.typeLevelMap, match.mapId, match.stageId);
        Panels.OpenPopupAndCloseParent(room);
    }

    /// <summary>To the stage that pays a beaten hero best, and there to its shortcut if he has one.</summary>
    void OpenEasyGold()
    {
        if (EasyGold.Find() is not { } run) return;
        OpenMap(run.Map)?.ShowStage(run.Level, run.Map, run.StageId);
        if (run.ByShortcut) Panels.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)?.SkipButtonOnClick();
    }

    // ---- tea

    /// <summary>Gives the cups that time has brought, also that which passed outside.</summary>
    void UpdateStamina()
    {
        var next = Hub.CheckStamina();
        Hub.cdStamina = !Hub.IsFullStamina();
        Get<PurseKeeper>()!.ShowTeaTime(Hub.cdStamina ? $"{next.Minutes:00}:{next.Second:00}" : null);
    }

    // ---- the way back

    /// <summary>A window that was open when the key went down has heard of it by itself.</summary>
    void BackButton()
    {
        if (before == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose) controlsUI.controllerPanel.BackGlobalWindow();
    }

    /// <summary>Whoever closes windows with the back key easily presses it once too often.</summary>
    void AskToLeave() => PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("ask_to_leave_street"), BacktoSceneSelectCharacter, isYesNo: true);

    public void BacktoSceneSelectCharacter()
    {
        if (isChangeScene || !SceneManager.Instance.LoadScence(preScene, true)) return;
        isChangeScene = true;
        controlsUI.TurnOnLoading();
    }
}
