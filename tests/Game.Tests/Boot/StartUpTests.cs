/*
 * Covers the way from program start through the loading screen to the first scenes, including
 * failures on the way. A test sets up the settings or templates first, then starts the game with
 * Open, GameParts.Begin or a direct load of the loading scene, because the parts come up during
 * the updates that follow. Time passes only when a test calls for updates, so Until both advances
 * the game and counts how long something took. The shared stage begins with a language already
 * chosen; tests about new players remove that setting before they open the title screen.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Boot;

public class StartUpTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    /// <summary>The player has chosen a language before.</summary>
    public StartUpTests() => stage.Service<Settings>().SetInt(LanguageManager.KeyIsSelectedLanguage, 1);

    public void Dispose() => stage.Dispose();

    SceneLoadData Load => stage.Find<SceneLoadData>()!;
    ControlUILoadingScene Screen => Load.controlUI;

    /// <summary>Runs until the condition is met. Returns the number of updates.</summary>
    int Until(Func<bool> condition, int maxUpdates = 900)
    {
        // The condition is checked after each update and not before the first, so the smallest
        // result is 1. A condition that is already true still costs one update.
        for (int frame = 1; frame <= maxUpdates; frame++)
        {
            stage.Update();
            if (condition()) return frame;
        }
        throw new TimeoutException($"Not within {maxUpdates} updates.");
    }

    /// <summary>
    /// Returns in the update in which the title panel appears. Popups that follow it, such as the
    /// choice of language, are not open yet.
    /// </summary>
    void Open()
    {
        GameParts.Begin(stage);
        Until(() => Screen.panelTab.IsShown);
    }

    /// <summary>
    /// The expected frames form a timetable of the start. A part that is added, removed or moved
    /// shifts the numbers behind it, so the list and the limits 31 and 36 have to be changed
    /// together.
    /// </summary>
    [Fact]
    public void Each_part_is_initialized_in_its_own_frame()
    {
        GameParts.Begin(stage);
        // A required version this high makes the update notice open, which the loop expects from
        // frame 31 on.
        stage.Service<Settings>().SetInt(VersionRequired.keyVersionShouldUpdateData, 9_99_99);
        var woke = new List<string>();
        for (int frame = 1; frame <= 40; frame++)
        {
            stage.Update();
            // The prefix has 12 characters, but only 11 are cut off. The space that remains
            // separates the frame from the name, as in "1 LanguageManager", and keeps a name from
            // matching the tail of a longer one.
            foreach (var thing in stage.Roots.Where(r => r.Name.StartsWith("(singleton) ")))
                if (!woke.Exists(line => line.EndsWith(thing.Name[11..]))) woke.Add(frame + thing.Name[11..]);
            Assert.Equal(frame >= 36, Screen.panelTab.IsShown);
            Assert.Equal(frame >= 31, Load.requiredUpdate.IsOpened);
            Assert.Equal(frame >= 36, !Screen.loading.Object.IsShownInScene);
            // Progress stands still for one frame when the notice opens: frames 30 and 31 both
            // give 29 * 0.03 = 0.87. It ends at 34 steps, or 1.02, in frame 36.
            Assert.Equal(Math.Min(frame < 31 ? frame - 1 : frame - 2, 34) * 0.03f, Load.process, 0.001f);
            // Only the edges are checked: the figure moves in frame 14, rests in 15 and 29 and
            // moves again in 30.
            if (frame is 14 or 15 or 29 or 30) Assert.Equal(frame is 14 or 30, stage.Find<Figure>()!.Rate > 0);
        }
        Assert.Equal(["1 LanguageManager", "6 ObjectDataManager", "6 GameManager", "6 SceneManager", "6 ResourcesUtil", "6 QuestManager", "6 ModeManager",
            "6 GameCounter", "6 AnalyticManager", "6 FireBaseManager",
            "7 AdvertisementManager", "8 RemoteConfig", "9 AdsManager", "15 AchievementManager", "16 DataSceneManager", "17 FBManager", "18 FacebookManager",
            "21 IAPManager", "23 MapLevelManager", "25 PopupManager", "27 SocialManager", "28 SoundManager", "29 TutorialUiManager"], woke);
        Assert.Equal("title", stage.Service<Sound>().NowPlaying);
    }

    [Fact]
    public void Title_screen_comes_back_if_the_next_scene_cannot_be_loaded()
    {
        Open();
        Assert.False(Load.LoadScene("nowhere"));
        // The cover gets a second to fade out again; if it stayed, the title would be hidden
        // although the game still runs.
        stage.RunFor(1);
        Assert.Equal(0, Screen.controlUILoading.Object.GetInDescendants<PaperGround>()!.Alpha);
        Assert.True(Load.LoadScene(NameScene.SelectCharacter));
    }

    /// <summary>The ground is at the lower edge of every window.</summary>
    [Theory, InlineData(1280, 960), InlineData(1680, 720)]
    public void Heroes_and_progress_stay_on_the_ground_in_other_window_shapes(int width, int height)
    {
        GameParts.Begin(stage);
        Until(() => stage.Find<LoadingMenuView>() is { Heroes.Count: > 0 });
        var view = stage.Find<LoadingMenuView>()!;
        var window = stage.Service<Engine.Screen>();
        // Measured before the window changes, since the function reads the current size and
        // positions each time it is called.
        var usual = HeightsAboveTheEdge();
        window.Resize(width, height);
        // The positions are compared after one update, which is all the layout gets to follow the
        // new size.
        stage.Update();
        Assert.Equal(usual, HeightsAboveTheEdge());

        // Measures from the lower edge of the window and rounds to whole units, so that tiny
        // differences in scaling don't count. The names in the text show which object moved when
        // the comparison fails.
        string HeightsAboveTheEdge() => string.Join(", ", view.Heroes.Select(hero => hero.Object).Append(view.Loading.Object).Append(view.Bar.Object)
            .Select(thing => $"{thing.Name} {window.Size.Y - thing.ToWorld(default).Y:0}"));
    }

    [Fact]
    public void Failing_part_does_not_stop_the_start()
    {
        using var log = new LogLines();
        // Registering and loading are separate steps here, so that the failing template can
        // replace the usual one before the scene asks for it.
        GameParts.Register(stage);
        stage.Templates.Register("Managers/" + nameof(AchievementManager), () => throw new InvalidOperationException("no achievements today"));
        stage.Scenes.Load(nameof(NameScene.loadingMenu));
        // The same frame as in the start where every part loads, so the failure costs no extra
        // time.
        Assert.Equal(36, Until(() => Screen.panelTab.IsShown));
        Assert.Contains(log, line => line.Contains("no achievements today"));
    }

    /// <summary>Otherwise the second game would run without being saved.</summary>
    [Fact]
    public void Second_game_waits_for_the_first_and_continues_with_its_save()
    {
        var folder = Directory.CreateTempSubdirectory("player").FullName;
        try
        {
            // Disposed by hand further down and once more by the using declaration, so Dispose has
            // to tolerate a second call.
            using var first = new Stage(new() { Data = folder });
            var played = first.Service<Settings>();
            played.SetInt(LanguageManager.KeyIsSelectedLanguage, 1);
            played.Flush();
            using var second = new Stage(new() { Data = folder });
            GameParts.Begin(second);
            // Far more than the 36 updates of a usual start, so a title panel that is still hidden
            // means that the game is waiting.
            for (int i = 0; i < 100; i++) second.Update();
            var screen = second.Find<ControlUILoadingScene>()!;
            Assert.Equal((false, true), (screen.panelTab.IsShown, second.Service<WidgetInput>().FrontWindow != null));
            // Set while the second game is already waiting. It can find the 5 only by reading the
            // save again after the first game has written it on disposal.
            played.SetInt(UtilityGame.FirstTime, 5);
            first.Dispose();
            for (int i = 0; i < 5000 && !screen.panelTab.IsShown; i++) second.Update();         // a program that is starting may lock the files for a moment
            Assert.Equal((true, 5, true),
                (screen.panelTab.IsShown, second.Service<Settings>().GetInt(UtilityGame.FirstTime), second.Service<Settings>().IsPersistent));
            // The message about the running game has to go away by itself, without an answer from
            // the player.
            Assert.Null(second.Service<WidgetInput>().FrontWindow);
        }
        finally { Directory.Delete(folder, true); }
    }

    /// <summary>
    /// Unlike a failing achievement part, missing tables end the start: the title panel stays
    /// hidden and a message takes its place.
    /// </summary>
    [Fact]
    public void Game_without_its_tables_shows_a_message_and_quits()
    {
        using var log = new LogLines();
        GameParts.Register(stage);
        stage.Templates.Register("Managers/" + nameof(ObjectDataManager), () => throw new FileNotFoundException("tables.bin"));
        stage.Service<Settings>().SetText(UtilityGame.KeyIdUser, "somebody else");
        stage.Scenes.Load(nameof(NameScene.loadingMenu));
        Until(() => stage.Service<WidgetInput>().FrontWindow != null);
        Assert.False(Screen.panelTab.IsShown);
        Assert.Equal("somebody else", stage.Service<Settings>().GetText(UtilityGame.KeyIdUser));       // data that can't be read isn't overwritten
        for (int i = 0; i < 20; i++) stage.Update();
        // Enter answers the message, and the game has to quit within 10 updates of it.
        stage.Service<Input>().Tap(Key.Enter);
        Until(() => stage.IsQuitting, 10);
    }

    [Fact]
    public void New_player_chooses_a_language_before_the_prompt_appears()
    {
        // Takes back the choice of language made in the constructor, which would keep the popup
        // from opening.
        stage.Service<Settings>().RemoveAll();
        Open();
        var prompt = stage.Find<LoadingMenuView>()!.PromptText.Object;
        // The counter is the time limit as well: its range check fails if the popup hasn't opened
        // after 31 updates.
        for (int i = 0; PopupManager.Instance.currentPopup != PopupType.Language; i++)
        {
            stage.Update();
            Assert.False(prompt.IsShown);                  // one question at a time
            Assert.InRange(i, 0, 30);
        }
        for (int i = 0; i < 20; i++) stage.Update();
        stage.Service<Input>().Tap(Key.Enter);
        Until(() => PopupManager.Instance.IsAllPopupClose, 10);
        // The Enter that closes the popup must not reach the title screen too, where it would
        // start the game.
        Assert.False(Load.loadScene);
        Until(() => prompt.IsShown, 5);
    }

    [Fact]
    public void First_start_leads_from_the_title_to_the_tutorial_match()
    {
        stage.Service<Settings>().RemoveAll();
        var sound = stage.Service<Sound>();
        Open();
        Until(() => PopupManager.Instance.currentPopup == PopupType.Language, 30);
        var flags = PopupManager.Instance.controlUISelectLanguage;
        for (int i = 0; i < 40; i++) stage.Update();
        stage.Service<Input>().ClickOn(flags.languageFlags.First(f => f.language == LanguageType.Vietnamese));
        Until(() => LanguageManager.Instance.selectedLanguage == LanguageType.Vietnamese, 5);
        // Escape closes the popup and keeps the language that was clicked; the title must still be
        // there afterwards.
        stage.Service<Input>().Tap(Key.Escape);
        Until(() => PopupManager.Instance.IsAllPopupClose, 5);
        Assert.Equal((true, "title"), (Screen.panelTab.IsShown, sound.NowPlaying));
        for (int i = 0; i < 5; i++) stage.Update();

        stage.Service<Input>().Tap(Key.Space);
        Until(() => stage.Scenes.Current == nameof(NameScene.loadingScene), 30);
        Until(() => stage.Scenes.Current == nameof(NameScene.gameplayHeroTryingMode));
        // Scene and music change behind a fade, so the test waits for the level to return to 0 or
        // above before it looks at both.
        Until(() => sound.GetLevel("audioTrans") >= 0, 60);
        Assert.Equal((NameScene.gameplayHeroTryingMode, "almost-village"), (SceneManager.Instance.CurrentScene, sound.NowPlaying));
    }

    [Fact]
    public void Choice_of_language_is_postponed_if_the_player_starts_at_once()
    {
        stage.Service<Settings>().RemoveAll();
        Open();
        // Pressed in the update in which the title appears, before the popup about the language
        // has opened.
        stage.Service<Input>().Tap(Key.Space);
        Until(() => SceneManager.Instance.CurrentScene == NameScene.loadingScene);
        // Twice the 30 updates within which the popup opens in the other tests, so one that was
        // merely late would be noticed.
        for (int i = 0; i < 60; i++) stage.Update();
        Assert.True(PopupManager.Instance.IsAllPopupClose);
        Assert.False(LanguageManager.Instance.IsSelectedLanguage());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void First_start_opens_the_tutorial_match_and_later_ones_the_hero_selection(bool first)
    {
        var settings = stage.Service<Settings>();
        // A missing value marks the first start, so nothing is set in that case.
        if (!first) settings.SetInt(UtilityGame.FirstTime, 1);
        Open();
        // An empty object replaces the real match, because only the name of the scene that is
        // reached matters here.
        stage.Scenes.Register(nameof(NameScene.gameplayHeroTryingMode), () => new SceneObject("lesson"));
        stage.Service<Input>().Click(new(300, 300));
        Until(() => Load.loadScene, 5);
        Load.LoadScene(NameScene.mainMenu);                // ignored: another scene is being loaded already
        Until(() => SceneManager.Instance.CurrentScene != NameScene.loadingScene);
        Assert.Equal(first ? NameScene.gameplayHeroTryingMode : NameScene.SelectCharacter, SceneManager.Instance.CurrentScene);
        // The value is 1 after either start, so the next one counts as a later one. Only the first
        // start marks the match as a tutorial.
        Assert.Equal((1, first), (settings.GetInt(UtilityGame.FirstTime), DataSceneManager.Instance.isTutorialTryHero));
    }

    [Fact]
    public void Missing_scene_leaves_the_title_screen_unchanged()
    {
        Open();
        Assert.False(Load.LoadScene("nowhere"));
        // If this flag stayed set after the failure, the next request would be ignored as one made
        // during loading, and the player would be stuck at the title.
        Assert.False(Load.loadScene);
        Assert.True(Load.LoadScene(NameScene.SelectCharacter));
    }

    [Fact]
    public void Back_key_closes_only_the_welcome_window()
    {
        Open();
        // With no window open the key has nothing to close. The last assertion also shows that it
        // didn't start loading a scene.
        Load.BackButton();
        Screen.OpenWellComePopUp();
        Assert.Equal((TypeWindowInMainMenu.Welcome, true), (Screen.typeWindow, Screen.panelWellcome!.IsOpen));
        Load.BackButton();
        Assert.Equal((TypeWindowInMainMenu.None, false, false), (Screen.typeWindow, Screen.panelWellcome.IsOpen, Load.loadScene));
    }

    [Fact]
    public void Player_gets_from_the_title_to_a_match_and_back()
    {
        // Marks the start as a later one, so that the hero selection follows the title instead of
        // the tutorial match.
        stage.Service<Settings>().SetInt(UtilityGame.FirstTime, 1);
        Open();
        var input = stage.Service<Input>();
        input.Tap(Key.Space);
        // Waits until the button is fully faded in before clicking it.
        Until(() => stage.Find<NewHeroView>() is { RandomName.Alpha: >= 1 });
        input.ClickOn(stage.Find<NewHeroView>()!.RandomName);
        input.ClickOn(stage.Find<NewHeroView>()!.Create);
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu));
        // Enter goes to the focused widget, so it has to wait until the menu has given the focus
        // to one.
        Until(() => stage.Service<WidgetInput>().Focus.Widget != null);
        input.Tap(Key.Enter);

        Until(() => stage.Find<StageMapView>() is { Window.IsOpen: true });
        for (int i = 0; i < 60; i++) stage.Update();       // opening animation
        // This click must have no effect. Had it opened the request for the second stage, the
        // match below would have stageId 1.
        input.ClickOn(stage.Find<StageMapView>()!.Map.Stages[1].StageButton);          // still locked
        input.ClickOn(stage.Find<StageMapView>()!.Map.Stages[0].StageButton);
        Until(() => stage.Find<StageRequestView>() is { Window.IsOpen: true });
        for (int i = 0; i < 60; i++) stage.Update();
        input.ClickOn(stage.Find<StageRequestView>()!.Fight);
        Until(() => ManagerModeBase.Instance != null);
        var match = (ManagerPVEMode)ManagerModeBase.Instance!;
        Assert.Equal((0, TypeLevelMap.Normal, 0, 0), (match.dataHero.h, match.typeMap, match.mapId, match.stageId));

        match.BackMenu();
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu));
    }
}
