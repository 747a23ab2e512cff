using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The scene between the fights: wakes its parts in their order, brings the player back to where he came from, and counts the time to the next cup of tea.</summary>
public sealed class SceneMainMenu : Component
{
    sealed class Told { public bool IsOpenGame; }

    TypeWindowInMainMenu before;

    /// <summary>That which is shown, if one is.</summary>
    public static SceneMainMenu? controls => Stage.Current.Service<Latest<SceneMainMenu>>().Now;

    /// <summary>Where the way back leads.</summary>
    public NameScene preScene = NameScene.SelectCharacter;
    public ControlUIMainMenu controlsUI { get; private set; } = null!;
    public CountToTimeController controlsTimes { get; private set; } = null!;
    public bool isChangeScene { get; private set; }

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
        DataSceneManager.Instance.isPowerUpVideo = false;
        controlsTimes.Init();
        GameCounter.Instance.LoadValue();
        this.RegisterListener(EventID.EscapeButton, (_, _) => BackButton());
        controlsUI.controllerPanel.Left += BacktoSceneSelectCharacter;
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
        AnalyticManager.Instance.LogOpenGame(Hub.HeroLv.Lv, Maps.GetLevelMapMaxPass(Maps.mapProcessing, Maps.stageProcessing), Maps.mapProcessing, Maps.stageProcessing);
    }

    protected override void OnStart()
    {
        UtilityGame.UnPauseGame();
        AnalyticManager.Instance.LogScenceTitle("MainMenu");
        EventChange();
        CheckWinRaidMode();
        UtilityGame.SetFrameRate(Hub.Quality);
        UpdateStamina();
        After(1, UpdateStamina, 1);
    }

    protected override void OnLateUpdate() => before = controlsUI.controllerPanel.currentWindow;

    // ---- back from a match

    void EventChange()
    {
        var scenes = SceneManager.Instance;
        var panels = controlsUI.controllerPanel;
        switch (scenes.eventChangeScene)
        {
            case TypeEventScene.OpenMap or TypeEventScene.OpenStage:
                panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
                break;
            case TypeEventScene.OpenAccessories: panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Accessories); break;
            case TypeEventScene.OpenUpdateChar: panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Update); break;
            case TypeEventScene.OpenUpgradeSkill: panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Skill); break;
        }
        scenes.eventChangeScene = TypeEventScene.None;
    }

    /// <summary>A raid is paid for where its prize can be looked at.</summary>
    public void CheckWinRaidMode()
    {
        var match = DataSceneManager.Instance;
        if (!match.isWinRaid) return;
        match.isWinRaid = false;
        var reward = Maps.listRaidMap.ElementAtOrDefault(match.idModeRaid)?.listMapState.ElementAtOrDefault(match.idStageRaid)?.reward ?? [];
        if (reward.Count == 0) return;
        var prize = new ItemGroup { allItem = [.. reward] };
        ResourcesUtil.Instance.ReceiveItem(prize);
        Hub.SaveDataPlayerCreated();
        this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(prize, false, "", UtilityGame.NotificationRecieved, true));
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

    public void BacktoSceneSelectCharacter()
    {
        if (isChangeScene || !SceneManager.Instance.LoadScence(preScene, true)) return;
        isChangeScene = true;
        controlsUI.TurnOnLoading();
    }
}
