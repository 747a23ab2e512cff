using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The scene of the main menu: creates its parts, opens the window that the last match has asked for, and adds stamina as time passes.</summary>
public sealed class SceneMainMenu : Component
{
    /// <summary>Seconds until the menu is visible, and seconds between two checks whether its news were seen.</summary>
    const float VisibleAfter = 0.5f, CheckInterval = 0.2f;

    sealed class AnalyticsState { public bool IsOpeningLogged; }

    TypeWindowInMainMenu before;

    /// <summary>The main menu that is open, or null.</summary>
    public static SceneMainMenu? controls => Stage.Current.Service<Latest<SceneMainMenu>>().Current;

    /// <summary>The scene to which the back key leads.</summary>
    public NameScene preScene = NameScene.SelectCharacter;
    public ControlUIMainMenu controlsUI { get; private set; } = null!;
    public CountToTimeController controlsTimes { get; private set; } = null!;
    public LoginGameService loginGameServices => Get<LoginGameService>()!;
    public bool isChangeScene { get; private set; }

    PanelController Panels => controlsUI.controllerPanel;
    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;

    // ---- scene

    public static void Register(Stage stage) => stage.Scenes.Register(nameof(NameScene.mainMenu), Build, () => LoadDrawings(stage));

    static void Build()
    {
        var page = new SceneObject("main menu");
        page.Add<MainMenuView>(view => view.Build());
        page.Add<PanelController>();
        page.Add<CountToTimeController>();
        page.Add<ControlUIMainMenu>();
        page.Add<MenuUpdater>();
        page.Add<LoginGameService>();
        page.Add<DailyBackup>();
        page.Add<SceneMainMenu>();
    }

    /// <summary>Drawings that are loaded before the scene opens.</summary>
    public static string[] Drawings => ["places", "lands/" + ControlUIMainMenu.Land, "heroes/hero" + Hub.selectedHeroId];

    static IEnumerable<float> LoadDrawings(Stage stage)
    {
        var load = stage.Service<Art>().Load(Drawings);
        while (!load.IsDone) yield return load.Progress;
    }

    protected override void OnCreate()
    {
        Stage.Service<Latest<SceneMainMenu>>().Current = this;
        controlsUI = Get<ControlUIMainMenu>()!;
        controlsTimes = Get<CountToTimeController>()!;
        controlsTimes.Init();
        GameCounter.Instance.LoadValue();
        this.RegisterListener(EventID.EscapeButton, (_, _) => BackButton());
        controlsUI.controllerPanel.Left += AskToLeave;
        controlsUI.HeroSelectionRequested += BacktoSceneSelectCharacter;
        AdsManager.Instance.RequestVideo();
        LogGameOpened();
    }

    /// <summary>Reports the start of the game to the analytics, once per run.</summary>
    void LogGameOpened()
    {
        var told = Stage.Service<AnalyticsState>();
        if (told.IsOpeningLogged) return;
        told.IsOpeningLogged = true;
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
        After(1, UpdateStamina, every: 1);
    }

    protected override void OnLateUpdate() => before = controlsUI.controllerPanel.currentWindow;

    // ---- back from a match

    /// <summary>Opens the window that the last scene has asked for. If a map was completed, a message about it comes first.</summary>
    void EventChange()
    {
        var scenes = SceneManager.Instance;
        var wanted = scenes.eventChangeScene;
        scenes.eventChangeScene = TypeEventScene.None;
        var match = DataSceneManager.Instance;
        if (match.landFinished is >= 0 and var land)
        {
            match.landFinished = -1;
            WhenVisible(() => PopupManager.Instance.Popup<LandEnd>().Open(land, ControlMapLevel.Stars(land), () => OpenRequested(wanted)));
        }
        else OpenRequested(wanted);
    }

    /// <summary>Calls <paramref name="open"/> when the menu is visible. Tutorials wait until then.</summary>
    void WhenVisible(Action open)
    {
        Panels.OpensSoon = true;
        After(VisibleAfter, () =>
        {
            Panels.OpensSoon = false;
            open();
        });
    }

    void OpenRequested(TypeEventScene wanted)
    {
        switch (wanted)
        {
            case TypeEventScene.OpenMap: OpenMap(DataSceneManager.Instance.mapId); break;
            case TypeEventScene.OpenStage: OpenNextFightAfterNews(); break;
            case TypeEventScene.OpenSurvival or TypeEventScene.OpenTrickMode or TypeEventScene.OpenRaid:
                Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Mode);
                Panels.GetPanelControl<ControlUIMode>(TypeWindowInMainMenu.Mode)?.ReopenAfterMatch(wanted);
                break;
            case TypeEventScene.OpenPVP: WhenVisible(() => OpenCompetition(TypeWindowInMainMenu.PVPMainMenu)); break;
            case TypeEventScene.OpenLadder: WhenVisible(() => OpenCompetition(TypeWindowInMainMenu.Ladder)); break;
            case TypeEventScene.OpenAccessories: OpenImprovement(TypeWindowInMainMenu.Accessories); break;
            case TypeEventScene.OpenUpdateChar: OpenImprovement(TypeWindowInMainMenu.Update); break;
            case TypeEventScene.OpenUpgradeSkill: OpenImprovement(TypeWindowInMainMenu.Skill); break;
            case TypeEventScene.OpenEasyGold: OpenEasyGold(); break;
        }
    }

    /// <summary>Opens a window if its own checks allow it. Its back button leads to the choice of competitions.</summary>
    void OpenCompetition(TypeWindowInMainMenu type)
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

    /// <summary>Opens the next stage after a win. New levels, heroes and features are shown first. If a feature was unlocked, the player stays in the
    /// menu.</summary>
    void OpenNextFightAfterNews()
    {
        if (controlsUI.HasNews) After(CheckInterval, OpenNextFightWhenSeen, CheckInterval);
        else OpenNextFight();
    }

    void OpenNextFightWhenSeen()
    {
        bool isShown = PopupNeeds.Instance.IsTutorialWanted || Panels.IsRevealingBuilding
            || ControlUIMainMenu.HasUnshownProgress || !PopupManager.Instance.IsAllPopupClose;
        if (isShown) return;
        CancelTimer(nameof(OpenNextFightWhenSeen));
        // the player may have opened another window
        if (Panels.currentWindow == TypeWindowInMainMenu.None && !controlsUI.Entries.HasUnlocked)
            OpenNextFight();
    }

    void OpenNextFight()
    {
        var match = DataSceneManager.Instance;
        controlsUI.Open(NextFight.After(match.typeLevelMap, match.mapId, match.stageId));
    }

    /// <summary>Opens a window with improvements. After a lost stage its back button leads to that stage.</summary>
    void OpenImprovement(TypeWindowInMainMenu window)
    {
        var match = DataSceneManager.Instance;
        if (ModeManager.Instance.CurrentModePlay != TypeMode.PVEMode)
        {
            Panels.OpenPopupAndKeepParent(window);
            return;
        }
        OpenMap(match.mapId)?.ShowStage(match.typeLevelMap, match.mapId, match.stageId);
        Panels.OpenPopupAndCloseParent(window);
    }

    /// <summary>Opens the stage that pays best, and its shortcut if the player has one.</summary>
    void OpenEasyGold()
    {
        if (EasyGold.Find() is not { } run) return;
        OpenMap(run.Map)?.ShowStage(run.Level, run.Map, run.StageId);
        if (run.ByShortcut) Panels.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)?.SkipButtonOnClick();
    }

    // ---- stamina

    /// <summary>Adds the stamina that is due, also for the time when the game was closed.</summary>
    void UpdateStamina()
    {
        var next = Hub.CheckStamina();
        Hub.cdStamina = !Hub.IsFullStamina();
        Get<BalanceUpdater>()!.ShowStaminaTime(Hub.cdStamina ? $"{next.Minutes:00}:{next.Second:00}" : null);
    }

    // ---- back key

    /// <summary>Does nothing if a window was open when the key was pressed: it has handled the key itself.</summary>
    void BackButton()
    {
        if (before == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose) controlsUI.controllerPanel.BackGlobalWindow();
    }

    /// <summary>Asks first, because a player who closes windows with the back key easily presses it too often.</summary>
    void AskToLeave() => PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("ask_to_leave_street"), BacktoSceneSelectCharacter, isYesNo: true);

    public void BacktoSceneSelectCharacter()
    {
        if (isChangeScene || !SceneManager.Instance.LoadScence(preScene, SysnScene: true))
            return;
        isChangeScene = true;
        controlsUI.TurnOnLoading();
    }
}
