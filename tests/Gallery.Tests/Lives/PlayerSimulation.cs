/*
 * Plays the game as a player would over several visits and collects in Notes what each action
 * changes. Start builds a stage from the settings in disk, and Visit writes them back after
 * quitting, so each visit continues the one before. In between, the helpers let time pass by Tick,
 * go home, close windows and press keys, and Note asks the recorder what has changed since. The
 * field section names the current chapter: it begins the notes written by NoteAction and also
 * seeds the random numbers in GoTo. Dispose has to be called at the end, because the instance
 * listens to the static Journal.Written.
 */
using System.Globalization;
using Krelo.Boot;
using Krelo.Charms;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Simulates a player over several visits. Presses every button, and records what it changes.</summary>
/// <param name="begin">Creates the saved game.</param>
/// <param name="arrive">Sets the wallet before each button of the main menu is explored.</param>
/// <param name="live">Simulates progress since the last visit; null for none.</param>
sealed partial class PlayerSimulation(Action begin, Action arrive, Action? live = null) : IDisposable
{
    const int MaxDepth = 5, MaxOfOneName = 4, MaxSteps = 25, MaxWaits = 4;
    const float LongWait = 0.3f, ShortWait = 0.2f, SceneWait = 1, VideoSeconds = 12.2f;

    static readonly TypeResourcesValue[] coins =
        [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.Stamina,
            TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip, TypeResourcesValue.EventCoin];
    /// <summary>Buttons that every window has.</summary>
    internal static readonly string[] commonButtons = ["Gold", "Soul", "Skip", "Stamina", "settings"];

    /// <summary>Everything that was recorded, without repetitions and in no order.</summary>
    public HashSet<string> Notes { get; } = [];

    /// <summary>
    /// Shared with the recorder: logged errors, opened links and analytics calls are added here as
    /// they happen.
    /// </summary>
    readonly List<string> events = [];
    /// <summary>Buttons pressed, and windows explored, during this visit.</summary>
    readonly HashSet<string> pressedButtons = [], seen = [];
    /// <summary>
    /// The settings exported at the end of the last visit. Null until the first Start, which then
    /// creates the game with begin.
    /// </summary>
    Dictionary<string, string>? disk;
    /// <summary>
    /// The stages read this field through their Calendar function, and Start takes its seed from
    /// it, so it has to be set before Start.
    /// </summary>
    DateTime now;
    Stage stage = null!;
    ChangeRecorder recorder = null!;
    /// <summary>
    /// Renaming a section changes more than the text of the notes: GoTo seeds the random numbers
    /// with it.
    /// </summary>
    string section = "", pressed = "", label = "", opener = "";
    NameScene home;
    string homeFront = "";
    /// <summary>
    /// Visits counts the completed calls of Visit, so it is 0 throughout the first one.
    /// </summary>
    int films, visits;

    static PanelController? Menu => PanelController.Instance;
    static PopupManager Popups => PopupManager.Instance;
    static GameManager Hub => GameManager.Instance;

    /// <summary>
    /// The stage is null if no visit was started. Removing a handler that isn't subscribed does
    /// nothing, so this is valid at any time.
    /// </summary>
    public void Dispose()
    {
        stage?.Dispose();
        Journal.Written -= RecordLoggedError;
    }

    // ---- a visit

    /// <summary>Starts the game at a given time, explores everything, fights, and quits.</summary>
    public void Visit(DateTime at, int slot = 0)
    {
        now = at;
        Start(slot);
        pressedButtons.Clear();
        pages.Clear();
        seen.Clear();
        section = "comes";
        GoTo(NameScene.mainMenu);
        CloseOpenWindows();
        NoteAction("stands in the street");
        // Taken once the windows that open on their own are closed, since IsAtHome compares with
        // it. FollowTutorial ends with GoHome and so needs it too.
        homeFront = Front;
        if (visits == 0)
        {
            section = "is taught";
            FollowTutorial();
        }
        if (live != null)
        {
            section = "has done much";
            live();
            CloseOpenWindows();
            NoteAction("sees what that has brought");
        }
        // The names are copied to a list, because pressing the buttons changes what Buttons finds.
        var doors = Buttons().Select(one => one.Name).ToList();
        foreach (var door in doors)                        // a window with a button in the main menu is explored from there only
        {
            GoHome();
            if (Press(door)) seen.Add(Front);
        }
        // Starting with the home front skips doors that open nothing. If two doors lead to the
        // same front, only the first explores it.
        var explored = new HashSet<string> { homeFront };
        foreach (var door in doors)
        {
            section = door;
            GoHome();
            // Called for each door, so that what one door has cost doesn't decide what the next
            // one can offer.
            arrive();
            if (Try(door) && explored.Add(Front)) Explore([door]);
        }
        GoHome();
        foreach (var fight in Fights())
        {
            section = "fights " + fight;
            Fight(fight);
        }
        // True in the second, fourth and every further even visit, because visits is raised only
        // at the end.
        if (visits % 2 == 1)
        {
            section = "stays past midnight";
            // Two seconds before midnight: on the 3rd at 14:30 this sets 23:59:58 of the 3rd, and
            // the four seconds that follow reach past the change of day.
            UtilityGame.currentTimeServerTimeZoneZero = now.Date.AddDays(1).AddSeconds(-2);
            RunFor(4);
            CloseOpenWindows();
            NoteAction("sees the new day");
        }
        section = "goes";
        // Quitting comes before the export, so that whatever the game saves on closing is there at
        // the next visit.
        stage.Quit();
        NoteAction("closes the game");
        disk = stage.Service<Settings>().Export(_ => true);
        visits++;
    }

    /// <summary>Explores the hero selection. Changes aren't kept for the next visit.</summary>
    public void VisitHeroes()
    {
        Start(0);
        pressedButtons.Clear();
        pages.Clear();
        seen.Clear();
        section = "heroes";
        GoTo(NameScene.SelectCharacter);
        // Front always contains spaces and never equals "", so IsAtHome stays false and GoHome
        // loads the scene anew each time.
        homeFront = "";
        arrive();
        RunFor(1);
        NoteAction("sees his heroes");
        Explore([]);
        GoHome();
        stage.Service<Screen>().Resize(720, 540);          // a small window shows cards
        RunFor(1);
        Explore([]);
    }

    void Start(int slot)
    {
        stage?.Dispose();
        Journal.Written -= RecordLoggedError;
        // The new game is created on a stage of its own and exported, so the first visit begins
        // with an import like all others. Errors logged during begin aren't recorded, because the
        // handler is added afterwards.
        if (disk == null)
        {
            stage = new(new() { Seed = 7, Calendar = () => now });
            begin();
            stage.Quit();
            disk = stage.Service<Settings>().Export(_ => true);
            stage.Dispose();
        }
        Journal.Written += RecordLoggedError;
        stage = new(new() { Seed = now.DayOfYear, Calendar = () => now });
        stage.Service<Art>().ShowsPreviews = false;
        stage.Service<Links>().Launch = link =>
        {
            events.Add("opens " + link);
            return true;
        };
        GameParts.Register(stage);
        // Has to be registered before FireBaseManager.Instance is asked for, as the cast below
        // fails on any other type.
        stage.Templates.Register<FakeAnalytics>("Managers/FireBaseManager");
        ((FakeAnalytics)FireBaseManager.Instance).Events = events;
        stage.Provide<ServerTimeService>(new FakeServerTime());
        stage.Service<Settings>().Import(disk);
        recorder = new(stage, events);
        if (visits > 0) recorder.SetBaseline(ChangeRecorder.Street);
        LanguageManager.Instance.SetLanguage(LanguageType.English);
        Hub.LoadPlayerCreated();
        // Runs in the order of the list, after the saved settings were imported and before the
        // player is selected.
        foreach (var wake in (Action[])[AdvertisementManager.Instance.Init,
            RemoteConfig.Instance.Init, AdsManager.Instance.Init, AchievementManager.Instance.Init,
            GameCounter.Instance.Init, IAPManager.Instance.Init, MapLevelManager.Instance.Init, PopupManager.Instance.Init]) wake();
        Hub.SelectPlayerStartGame(slot);
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        UtilityGame.currentTimeServerTimeZoneZero = now;
        UtilityGame.haveTimeServer = true;
    }

    /// <summary>Returns the local time unless there is a server.</summary>
    sealed class FakeServerTime : ServerTimeService
    {
        /// <summary>
        /// Without a server the answer is the game's server time as digits: 3:04:05 on 2 January
        /// 2030 becomes "20300102030405". The field serverNow must be set by then.
        /// </summary>
        protected override void GetTime(Action<string> answer)
        {
            if (ServerManager.Instance != null) base.GetTime(answer);
            else answer(UtilityGame.serverNow!.Value.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>
    /// Turns analytics calls into events: "buy" with the parameter item of value 3 becomes "counts
    /// buy item=3".
    /// </summary>
    sealed class FakeAnalytics : FireBaseManager
    {
        public List<string> Events = [];

        public override void LogEvent(string name, FireBaseParameter[] parameters) =>
            Events.Add($"counts {name} {string.Join(' ', parameters.Select(one => $"{one.parameterName}={one.Value}"))}");
    }

    /// <summary>
    /// The journal is static, so errors of other stages arrive here too and are dropped. Only the
    /// first line of a text is kept.
    /// </summary>
    void RecordLoggedError(LogLevel logLevel, string text)
    {
        if (logLevel == LogLevel.Error && Stage.Exists && Stage.Current == stage) events.Add("complains " + text.Split('\n')[0]);
    }

    void Tick()
    {
        stage.Service<Art>().Finish();
        stage.Update();
    }

    /// <summary>
    /// Rounds up to whole ticks; zero or less runs none.
    /// </summary>
    void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) Tick();
    }

    /// <summary>
    /// Tests the condition before each tick, so one that already holds takes no time. It also
    /// returns when the time is up, and a caller who must know which it was has to test again.
    /// </summary>
    void Until(Func<bool> condition, float maxSeconds = 60)
    {
        for (float t = 0; t < maxSeconds && !condition(); t += Clock.Tick) Tick();
    }

    // ---- current screen

    /// <summary>Identifies the front window and its page.</summary>
    string Front
    {
        get
        {
            var front = stage.Service<WidgetInput>().FrontWindow;
            var page = front?.Object.GetInDescendants<MenuTabs>()?.Chosen ?? front?.Object.GetInDescendants<SignTabs>()?.Chosen;
            // In the main menu with nothing open this is "mainMenu None None" and two spaces,
            // which View turns into the street. "mainMenu Shop None Shop 2" becomes "Shop 2"
            // there.
            return $"{stage.Scenes.Current} {Menu?.currentWindow} {Popups.currentPopup} {front?.Object.Name} {page}";
        }
    }

    /// <summary>The front window and its page, in the format of the summary.</summary>
    string View => string.Join(' ', Front.Split(' ').Where(word => word is not ("" or "None" or nameof(NameScene.mainMenu))).Distinct()) is { Length: > 0 } view
        ? view : ChangeRecorder.Street;

    bool IsAtHome => Front == homeFront;

    void GoTo(NameScene scene)
    {
        home = scene;
        SeedRandom(section);
        if (scene == NameScene.mainMenu) stage.Service<Art>().Load(SceneMainMenu.Drawings).Finish();
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone);
        // The scene was loaded directly through the stage, so the manager is told here. GoHome
        // reads this value.
        SceneManager.Instance.CurrentScene = scene;
        UtilityGame.haveTimeServer = true;
    }

    /// <summary>Closes all windows that open on their own, and records them.</summary>
    void CloseOpenWindows()
    {
        // Ends after three quiet half seconds in a row, or after 20 windows if they keep coming.
        for (int quiet = 0, opened = 0; quiet < 3 && opened < 20; quiet++)
        {
            RunFor(0.5f);
            if (Menu?.currentWindow == TypeWindowInMainMenu.None && Popups.IsAllPopupClose && stage.Service<WidgetInput>().FrontWindow == null)
                continue;
            NoteAction($"meets {View}");
            PressBack();
            // The loop adds one, so the count of quiet pauses starts again at 0.
            quiet = -1;
            opened++;
        }
    }

    /// <summary>Follows the tutorial of the main menu.</summary>
    void FollowTutorial()
    {
        var teacher = TutorialUiManager.Instance;
        teacher.isTurnOffTutorial = false;
        // Gives up after four pauses without a first step, which is 2.8 seconds, or after three
        // between steps, because waits is already 1 again in the next round.
        for (int steps = 0, waits = 0; steps < MaxSteps && waits < MaxWaits; waits++)
        {
            RunFor(0.7f);
            // Steps that belong to a fight count as waiting, as does no step at all.
            if (teacher.ShownStep is not { IsFight: false } point) continue;
            steps++;
            waits = 0;
            NoteAction($"is told {point.textBoxContentKey}");
            var overlay = stage.Find<TutorialOverlayView>()!;
            if (point.EndsAnywhere) stage.Service<Input>().ClickOn(overlay.Outside);
            else stage.Service<Input>().Click(overlay.TapPosition);
        }
        teacher.isTurnOffTutorial = true;
        GoHome();
    }

    /// <summary>Presses the back key.</summary>
    void PressBack()
    {
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(ShortWait);
    }

    void GoHome()
    {
        // Escape is pressed only if the main menu is home and the scene is still the right one. If
        // eight presses don't lead back, the scene is loaded anew.
        bool isAway = stage.Scenes.Current != home.ToString() || SceneManager.Instance.CurrentScene == NameScene.loadingScene;
        for (int tries = 0; !isAway && tries < 8 && !IsAtHome && home == NameScene.mainMenu; tries++)
            PressBack();
        if (!isAway && IsAtHome) return;
        GoTo(home);
        RunFor(SceneWait);
    }

    void NoteAction(string action) => Note($"{section}, {action}");

    /// <summary>
    /// One tick passes first, so that the last action can take effect before the changes are
    /// listed. Repeated notes vanish in the set.
    /// </summary>
    void Note(string where, string label = "")
    {
        Tick();
        Notes.UnionWith(recorder.ListChanges(where, label, View));
    }

    /// <summary>Seeds the random numbers with the date and the action, so that they don't depend on what happened before.</summary>
    void SeedRandom(string action) => stage.Random = new(action.Aggregate(now.DayOfYear, (sum, letter) => sum * 31 + letter));

    /// <summary>Sets the amount of a currency.</summary>
    public static void SetBalance(TypeResourcesValue coin, long amount)
    {
        // Books only the difference: from 50 to 20 it subtracts 30, and with equal amounts it
        // calls nothing. The difference must fit an int.
        long more = amount - GetBalance(coin);
        if (more > 0) ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, (int)more, save: true);
        if (more < 0) ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)coin, (int)-more, save: true);
    }

    static long GetBalance(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
}
