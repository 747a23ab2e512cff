using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The hero selection scene. Shows the list of heroes, or the creation of a new one, and goes on to the main menu.</summary>
public sealed class SelectCharacterManager : Component
{
    const int CoverOrder = 2;

    public static SelectCharacterManager? Instance => Stage.Current.Service<Latest<SelectCharacterManager>>().Current;

    /// <summary>Raised after a hero was deleted, if others are left.</summary>
    public event Action? changeData;

    /// <summary>The next scene is loading; further actions are ignored.</summary>
    public bool IsLeaving { get; private set; }
    public ControlUILoading loading { get; private set; } = null!;
    public ControlUICreateCharacter createCharacter { get; private set; } = null!;
    public SceneObject createWindow { get; private set; } = null!;
    public SceneObject selectWindow { get; private set; } = null!;

    static GameManager Hub => GameManager.Instance;
    static DataSceneManager SceneData => DataSceneManager.Instance;
    public IReadOnlyList<DataCreatePlayerInfo> dataCreatePlayerInfos => Hub.dataPlayerCreated.listPlayerCreated;

    // ---- scene setup

    public static void Register(Stage stage) => stage.Scenes.Register(nameof(NameScene.SelectCharacter), Build, () => LoadDrawings(stage));

    static void Build()
    {
        var scene = new SceneObject("select character");
        scene.Add<SelectCharacterData>();
        scene.Add<SelectCharacterManager>();
    }

    /// <summary>Art that must be loaded before the scene opens.</summary>
    public static IEnumerable<string> Drawings =>
        Hub.dataPlayerCreated.listPlayerCreated.SelectMany(HeroUi.DrawingsOf).Concat(Enumerable.Range(0,
            UtilityGame.MAX_HERO).Select(hero => "heroes/hero" + hero)).Append("lands/title").Distinct();

    static IEnumerable<float> LoadDrawings(Stage stage)
    {
        var load = stage.Service<Art>().Load([.. Drawings]);
        while (!load.IsDone) yield return load.Progress;
    }

    protected override void OnCreate()
    {
        Stage.Service<Latest<SelectCharacterManager>>().Current = this;
        var cover = new SceneObject("overlay");
        cover.Add<ScreenRoot>(root => root.Order = CoverOrder);
        loading = cover.Add<ControlUILoading>();
        selectWindow = Put<ControlSlotPlayer>("select").Object;
        createCharacter = Put<ControlUICreateCharacter>("create");
        createWindow = createCharacter.Object;
        if (SceneData.finishTryHero) BackTryHeroFinish();
        else if (HasSlots) ShowSelect();
        else ShowCreate();
    }

    /// <summary>Adds a hidden window. Its OnCreate runs when it is first shown.</summary>
    static T Put<T>(string name) where T : Component, new()
    {
        var window = new SceneObject(name);
        window.Hide();
        return window.Add<T>();
    }

    protected override void OnStart()
    {
        this.RegisterListener(EventID.EscapeButton, (_, _) => BackButton());
        if (!SceneData.finishTutorialTryHero) return;
        SceneData.finishTutorialTryHero = false;
        PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("popup_after_try_hero"));
        const string done = "TutorialStartCompleteAndCreateChar";
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, done);
        AnalyticManager.Instance.LogEventFacebook(FacebookManager.Instance.CompleteTutorial, FacebookManager.Instance.ParameterState, done);
    }

    /// <summary>Returns from a trial stage to the hero who was tried. If the player chose to buy the hero there, opens the purchase.</summary>
    void BackTryHeroFinish()
    {
        bool buys = SceneData.buyTryHero;
        SceneData.finishTryHero = SceneData.buyTryHero = false;
        createCharacter.playerDataIndex.Index = UtilityGame.GetIndexHero(Math.Max(SceneData.heroId, 0));
        ShowCreate();
        if (buys) createCharacter.OnClickBuyIap();
    }

    // ---- list and creation

    public bool HasSlots => dataCreatePlayerInfos.Count > 0;

    public void ShowSelect()
    {
        createWindow.Hide();
        selectWindow.Show();
    }

    public void ShowCreate()
    {
        if (dataCreatePlayerInfos.Count >= UtilityGame.MAX_NUMBER_SLOT)
        {
            PopupManager.Instance.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString("max_slots"), UtilityGame.MAX_NUMBER_SLOT));
            ShowSelect();
            return;
        }
        selectWindow.Hide();
        createWindow.Show();
    }

    public void BackButton()
    {
        if (IsLeaving) return;
        if (createWindow.IsShown && HasSlots) ShowSelect();
        else PopupManager.Instance.OpenNotification(UtilityGame.NotiQuitGame, UtilityGame.QuitGame, isYesNo: true);
    }

    // ---- starting and deleting

    /// <summary>Goes to the main menu with the hero of a slot.</summary>
    public void PlayGamePlayer(int indexPlayer)
    {
        if (IsLeaving || indexPlayer < 0 || indexPlayer >= dataCreatePlayerInfos.Count) return;
        ControlSlotPlayer.idSlotOld = indexPlayer;
        Hub.SelectPlayerStartGame(indexPlayer);            // also loads the hero's level and experience
        Hub.StartTimeSlotPlay();
        LoadScene(NameScene.mainMenu);
    }

    /// <summary>Shows the loading cover and loads another scene. Returns false if that scene doesn't exist or another one is already loading.</summary>
    public bool LoadScene(NameScene scene)
    {
        if (IsLeaving || !SceneManager.Instance.LoadScence(scene, SysnScene: true)) return false;
        IsLeaving = true;
        loading.TurnOnLoading();
        return true;
    }

    /// <summary>Deletes a hero slot after a confirmation.</summary>
    /// <param name="ok">Runs after the deletion if other heroes are left.</param>
    public void DeleteSlotPlayer(int slotIndex, Action? ok)
    {
        if (IsLeaving || dataCreatePlayerInfos.ElementAtOrDefault(slotIndex) is not { } slot)
            return;
        var question = UtilityGame.Format(UtilityGame.NotiDeleteHero, TypedText.Escape(slot.Name ?? ""), slot.LvPlayer + 1);
        PopupManager.Instance.OpenNotification(question, () => Delete(slot, ok), isYesNo: true);
    }

    void Delete(DataCreatePlayerInfo slot, Action? ok)
    {
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventDeleteChar, Hub.dataPlayerCreated.listPlayerCreated.IndexOf(slot),
            slot.idPlayer);
        Hub.RemovePlayer(slot.indexCreate);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.DeleteChar);
        if (!HasSlots)
        {
            ShowCreate();
            return;
        }
        ok?.Invoke();
        changeData?.Invoke();
    }
}
