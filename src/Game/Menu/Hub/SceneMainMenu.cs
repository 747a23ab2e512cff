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

    static readonly TypeResourcesValue[] purse = [TypeResourcesValue.Gold, TypeResourcesValue.Skip, TypeResourcesValue.Soul, TypeResourcesValue.Stamina];

    TimeCoolDown timeCDSta = new();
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
        page.Add<SceneMainMenu>();
    }

    /// <summary>What has to be painted before it opens.</summary>
    public static string[] Drawings => ["places", "lands/" + Maps.GetDataStageRaw(ControlUIMainMenu.GetLayerBg(), 0).bgAudio, "heroes/hero" + Hub.selectedHeroId];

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
        this.RegisterListener(EventID.ChangeStamina, (_, _) => CheckStamina());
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
        CheckStamina();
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

    // ---- tea

    void CheckStamina()
    {
        var next = Hub.CheckStamina();
        timeCDSta = new(0, next.Minutes, next.Second);
        if (!Hub.IsFullStamina()) Hub.cdStamina = true;
        ShowTeaTime();
    }

    void UpdateStamina()
    {
        if (!Hub.cdStamina) return;
        timeCDSta.CoolDownSec();
        if (timeCDSta.isFinishCount) CheckStamina();
        if (Hub.IsFullStamina()) Hub.cdStamina = false;
        ShowTeaTime();
    }

    void ShowTeaTime() => Get<PurseKeeper>()!.ShowTeaTime(Hub.IsFullStamina() ? null : $"{timeCDSta.minute:00}:{timeCDSta.second:00}");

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
