using System.Collections;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Online;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Initializes all parts of the game, one per frame, while the title screen is visible. Then it waits for a tap.</summary>
public sealed class SceneLoadData : Component
{
    const float Tick = 0.03f;
    /// <summary>Frames in which the title screen is visible before the longest step.</summary>
    const int TitleFrames = 4;
    /// <summary>Timeout in seconds for the search for a backup on the server.</summary>
    const float SearchTimeout = 5;

    public VersionRequired requiredUpdate = null!;
    public ControlUILoadingScene controlUI = null!;
    public NameScene nameNextScene = NameScene.SelectCharacter;
    public bool loadScene;
    public float process;

    string? failure;
    /// <summary>The player's backup on the server, if his save is missing or comes from another machine.</summary>
    RemoteGame? remoteGame;
    bool isSearching, isStartRequested;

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

    /// <summary>The steps after the tables and the profile are loaded, one per frame, in this order. A comment names other parts that a step needs. Parts
    /// without work of their own are only created, so that this takes no time later.</summary>
    Action[] Steps =>
    [
        () => AdvertisementManager.Instance.Init(),
        () => RemoteConfig.Instance.Init(),
        () => AdsManager.Instance.Init(),                  // needs AdvertisementManager, which provides the ads
        () => FireBaseManager.Instance.Init(),
        () => AnalyticManager.Instance.LogScenceTitle("Loading"),
        () => AnalyticManager.Instance.SetDeviceIndentity(),           // reports to FireBaseManager
        () => ServerManager.Instance!.Init(),              // early, so that the server time is known before the search for a backup
        () => ModeManager.Instance.Init(),
        () =>
        {
            controlUI.StopSplashScreen();
            AchievementManager.Instance.Init();
        },
        () => DataSceneManager.Instance.Init(),
        () => FBManager.Instance.Init(),
        () => FacebookManager.Instance.Init(success: null, error: null),
        () => GameCounter.Instance.Init(),
        OnlineJobs.Begin,                                  // needs the timer of GameCounter; requests data from RemoteConfig and ServerManager
        () => IAPManager.Instance.Init(),
        () => LanguageManager.Instance.InitLanguage(mayAsk: true),
        () => MapLevelManager.Instance.Init(),
        () => ResourcesUtil.Instance.Init(),
        () => PopupManager.Instance.Init(),                // LanguageManager asks for the language here half a second later
        () => SceneManager.Instance.Init(),
        () => SocialManager.Instance.Init(),
        BeginMusic,
        () => TutorialUiManager.Instance.Init(),           // tutorials need MapLevelManager and PopupManager
    ];

    void BeginMusic()
    {
        SoundManager.bgmAudio ??= "title";
        SoundManager.Instance.Init();
    }

    void LoadProfile()
    {
        TryRequired(() => ObjectDataManager.Instance.Init(), "start_failed_files");
        if (failure == null) TryRequired(() => GameManager.Instance.LoadPlayerCreated(), "start_failed_profile");
    }

    IEnumerator LoadResource()
    {
        yield return null;
        Stage.Service<Creatures>();                        // read on another thread while the title screen is visible
        if (Stage.Service<Settings>().SaveError == SaveError.OtherGame) yield return WaitForOtherGame();
        for (int i = 0; i < TitleFrames; i++)
        {
            UpdateSlider();
            yield return null;
        }
        UpdateSlider();
        LoadProfile();
        yield return null;
        foreach (var step in Steps)
        {
            Try(step);
            UpdateSlider();
            yield return null;
        }
        UpdateSlider();
        if (failure == null) Try(FindRemoteGame);             // connects the profile with the account, and saves it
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

    /// <summary>Waits until the other running game that uses the save is closed, then continues with its save.</summary>
    IEnumerator WaitForOtherGame()
    {
        const double Rest = 0.5;
        var sign = controlUI.ShowOtherGame();
        while (!Stage.Service<Settings>().TakeOver())
            for (double next = Stage.Clock.RealNow + Rest; Stage.Clock.RealNow < next;) yield return null;
        sign.Close();
    }

    /// <summary>Runs a step. An error is logged and doesn't stop the others; the method returns false then.</summary>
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

    /// <summary>Runs a step without which the game can't start.</summary>
    void TryRequired(Action step, string failureKey)
    {
        if (!Try(step)) failure ??= failureKey;
    }

    /// <summary>Called when the player wants to begin. The first time it opens the tutorial match, later the hero selection.</summary>
    public void LoadTapToScence()
    {
        if (loadScene) return;
        if (isSearching)
        {
            isStartRequested = true;
            PopupManager.Instance.OpenWaiting(UtilityGame.Waiting);
            return;
        }
        if (remoteGame != null)
        {
            remoteGame.AskWhichToContinue(localGameKept: () =>
            {
                remoteGame = null;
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
        Try(() => LogGameOpened(isFirst));
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        if (isFirst) SceneManager.Instance.Destination = new("almost-village", Localize.GetLocalizedString("map_name_0")) { HidesTip = true };
        if (isFirst && LoadScene(NameScene.gameplayHeroTryingMode)) return;
        match.isTutorialTryHero = GameManager.Instance.isTryingHero = false;
        LoadScene(NameScene.SelectCharacter);
    }

    void FindRemoteGame()
    {
        var settings = Stage.Service<Settings>();
        bool isCarried = settings.Has(UtilityGame.KeyIdUser) && Account.AdoptGame();
        if (Account.Instance.isNew || settings.Has(UtilityGame.FirstTime) && !isCarried) return;
        isSearching = true;
        RemoteGame.Find((GameManager.Instance.isBuyVersion ? "b" : "") + Account.Instance.id, EndSearch);
        After(SearchTimeout, () => EndSearch(null));
    }

    void EndSearch(RemoteGame? game)
    {
        if (IsDestroyed || !isSearching) return;
        remoteGame = game;
        isSearching = false;
        if (isStartRequested) PopupManager.Instance.CloseWaiting(LoadTapToScence);
        isStartRequested = false;
    }

    static void LogGameOpened(bool isFirst)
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

    /// <summary>Loads the next scene. Returns false if another one is being loaded already, or if there is no such scene.</summary>
    public bool LoadScene(NameScene scene) => LoadScene(scene.ToString());

    public bool LoadScene(string scene)
    {
        if (loadScene) return false;
        controlUI.TurnOnLoading();
        loadScene = true;
        if (SceneManager.Instance.LoadScence(scene, SysnScene: true)) return true;
        controlUI.TurnOffLoading();
        return loadScene = false;
    }

    public void BackButton() => controlUI.BackGlobalWindow();
}
