using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Online;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Wakes every part of the game, one a frame, while the player looks at the title. Then it waits for a tap.</summary>
public sealed class SceneLoadData : Component
{
    const float Tick = 0.03f;
    const int LastManager = 29;
    /// <summary>Seconds. A far end that is silent keeps nobody from playing.</summary>
    const float LongestSearch = 5;

    public VersionRequired requiredUpdate = null!;
    public ControlUILoadingScene controlUI = null!;
    public NameScene nameNextScene = NameScene.SelectCharacter;
    public bool loadScene;
    public float process;

    string? failure;
    /// <summary>What the player left at the far end, if he comes without his save but with his account, or with the save of another machine.</summary>
    FoundGame? found;
    bool isSearching, isWanted;

    protected override void OnCreate() => Stage.Scenes.Opened += OnSceneLoaded;
    protected override void OnDestroy() => Stage.Scenes.Opened -= OnSceneLoaded;

    protected override void OnStart()
    {
        loadScene = false;
        this.RegisterListener(EventID.EscapeButton, (_, _) => BackButton());
    }

    void OnSceneLoaded(string scene)
    {
        controlUI.Tapped += LoadTapToScence;
        controlUI.TurnOffTabToPlay();
        controlUI.TurnOnLoadingSlider();
        controlUI.SetValueLoadingSlider(0);
        Run(LoadResource());
    }

    public void UpdateSlider()
    {
        if (process >= 1) return;
        process += Tick;
        controlUI.SetValueLoadingSlider(process);
    }

    /// <summary>Who wakes in which frame. The order matters: later ones ask earlier ones.</summary>
    (int Frame, Action Wake)[] Managers =>
    [
        (7, () => AdvertisementManager.Instance.Init()),
        (8, () => RemoteConfig.Instance.Init()),
        (9, () => AdsManager.Instance.Init()),
        (10, () => FireBaseManager.Instance.Init()),
        (11, () => { AnalyticManager.Instance.LogScenceTitle("Loading"); AnalyticManager.Instance.SetDeviceIndentity(); }),
        (12, () => ModeManager.Instance.Init()),
        (13, () => ServerManager.Instance!.Init()),
        (14, () => Need(() => ObjectDataManager.Instance.Init(), "start_failed_files")),
        (15, () => { controlUI.StopSplashScreen(); AchievementManager.Instance.Init(); }),
        (16, () => DataSceneManager.Instance.Init()),
        (17, () => FBManager.Instance.Init()),
        (18, () => FacebookManager.Instance.Init(null, null)),
        (19, () => { GameCounter.Instance.Init(); OnlineJobs.Begin(); }),
        (20, () => ResourcesUtil.Instance.Init()),
        (21, () => IAPManager.Instance.Init()),
        (22, () => LanguageManager.Instance.InitLanguage(mayAsk: true)),
        (23, () => MapLevelManager.Instance.Init()),
        (24, () => ModeManager.Instance.Init()),
        (25, () => PopupManager.Instance.Init()),
        (26, () => SceneManager.Instance.Init()),
        (27, () => SocialManager.Instance.Init()),
        (28, BeginMusic),
        (29, () => TutorialUiManager.Instance.Init()),
    ];

    void BeginMusic()
    {
        SoundManager.bgmAudio ??= "title";
        SoundManager.Instance.Init();
    }

    void LoadProfile()
    {
        Need(() => ObjectDataManager.Instance.Init(), "start_failed_files");
        if (failure == null) Need(() => GameManager.Instance.LoadPlayerCreated(), "start_failed_profile");
    }

    IEnumerator LoadResource()
    {
        yield return null;
        if (Stage.Service<Settings>().Trouble == SaveTrouble.OtherGame) yield return WaitForOtherGame();
        for (int frame = 2; frame <= 6; frame++)
        {
            UpdateSlider();
            if (frame == 6) LoadProfile();
            yield return null;
        }
        var managers = Managers;
        for (int frame = 7; frame <= LastManager; frame++)
        {
            foreach (var (due, wake) in managers)
                if (due == frame) Try(wake);
            UpdateSlider();
            yield return null;
        }
        UpdateSlider();
        Try(LookForGame);
        controlUI.StartSplashScreen();
        yield return null;
        Try(() => requiredUpdate.SetLocal(UtilityGame.ConvertVersionToNumber(UtilityGame.GetVersion())));
        while (process < 1)
        {
            yield return null;
            UpdateSlider();
        }
        controlUI.TurnOffLoadingSlider();
        if (failure == null) controlUI.TurnOnTabToPlay();
        else controlUI.ShowFailure(failure);
    }

    /// <summary>The save belongs to another running game. As soon as that one is closed, this one goes on with all that was played there.</summary>
    IEnumerator WaitForOtherGame()
    {
        const double Rest = 0.5;
        var sign = controlUI.ShowOtherGame();
        while (!Stage.Service<Settings>().TakeOver())
            for (double next = Stage.Clock.RealNow + Rest; Stage.Clock.RealNow < next;) yield return null;
        sign.Close();
    }

    /// <summary>One part that fails must not keep the player from the others.</summary>
    static bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception error)
        {
            Journal.Error("A step of the start failed", error);
            return false;
        }
    }

    /// <summary>Without these there is no game.</summary>
    void Need(Action step, string otherwise)
    {
        if (!Try(step)) failure ??= otherwise;
    }

    /// <summary>The player wants to begin: the first time with a lesson, later with a choice.</summary>
    public void LoadTapToScence()
    {
        if (loadScene) return;
        if (isSearching)
        {
            isWanted = true;
            PopupManager.Instance.OpenWaiting(UtilityGame.Waiting);
            return;
        }
        if (found != null)
        {
            found.Ask(stays: () =>
            {
                found = null;
                LoadTapToScence();
            });
            return;
        }
        var match = DataSceneManager.Instance;
        match.finishTutorialTryHero = false;
        var settings = Stage.Service<Settings>();
        bool isFirst = !settings.Has(UtilityGame.FirstTime);
        if (isFirst)
        {
            settings.SetInt(UtilityGame.FirstTime, 1);
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
            GameManager.Instance.isFirstGame = GameManager.Instance.isTryingHero = true;
            GameCounter.Instance.FirstPlayTime = Time.LocalNow;
            match.SaveDataHeroTryingTutorial();
        }
        Try(() => TellOpened(isFirst));
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        if (isFirst) SceneManager.Instance.Journey = new("almost-village", Localize.GetLocalizedString("map_name_0")) { IsFirst = true };
        if (isFirst && LoadScene(NameScene.gameplayHeroTryingMode)) return;
        match.isTutorialTryHero = GameManager.Instance.isTryingHero = false;
        LoadScene(NameScene.SelectCharacter);
    }

    void LookForGame()
    {
        var settings = Stage.Service<Settings>();
        bool isCarried = settings.Has(UtilityGame.KeyIdUser) && Account.TieGame();
        if (Account.Now.isNew || settings.Has(UtilityGame.FirstTime) && !isCarried) return;
        isSearching = true;
        FoundGame.Look((GameManager.Instance.isBuyVersion ? "b" : "") + Account.Now.id, EndSearch);
        After(LongestSearch, () => EndSearch(null));
    }

    void EndSearch(FoundGame? game)
    {
        if (IsGone || !isSearching) return;
        (found, isSearching) = (game, false);
        if (isWanted) PopupManager.Instance.CloseWaiting(LoadTapToScence);
        isWanted = false;
    }

    static void TellOpened(bool isFirst)
    {
        var statistics = AnalyticManager.Instance;
        if (isFirst) statistics.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, "TabToPlay");
        var friends = FacebookManager.Instance;
        statistics.LogEventFacebook(friends.EvenOpenGame, friends.ParameterState, isFirst ? "First Open" : "Come Back");
    }

    public void LoadNextScene()
    {
        if (loadScene) return;
        Try(() => AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, "TabToPlay"));
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        controlUI.CloseWellComePopUp();
        LoadScene(nameNextScene);
    }

    /// <summary>The first change of scene wins. False if there is no such scene: everything stays as it is.</summary>
    public bool LoadScene(NameScene scene) => LoadScene(scene.ToString());

    public bool LoadScene(string scene)
    {
        if (loadScene) return false;
        controlUI.TurnOnLoading();
        loadScene = true;
        if (SceneManager.Instance.LoadScence(scene, true)) return true;
        controlUI.TurnOffLoading();
        return loadScene = false;
    }

    public void BackButton() => controlUI.BackGlobalWindow();
}
