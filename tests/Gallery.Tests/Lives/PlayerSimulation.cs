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
    const int Deepest = 5, MostOfOneName = 4, MostSteps = 25, Patience = 4;
    const float Look = 0.3f, Glance = 0.2f, Arrival = 1, Film = 12.2f;

    static readonly TypeResourcesValue[] coins =
        [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.Stamina,
            TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip, TypeResourcesValue.EventCoin];
    /// <summary>Buttons that every window has.</summary>
    internal static readonly string[] purses = ["Gold", "Soul", "Skip", "Stamina", "settings"];

    /// <summary>Everything that was recorded, without repetitions and in no order.</summary>
    public HashSet<string> Notes { get; } = [];

    readonly List<string> counted = [];
    /// <summary>Buttons pressed, and windows explored, during this visit.</summary>
    readonly HashSet<string> known = [], seen = [];
    Dictionary<string, string>? disk;
    DateTime now;
    Stage stage = null!;
    ChangeRecorder witness = null!;
    string chapter = "", pressed = "", label = "";
    NameScene home;
    string homeFront = "";
    int films, visits;

    static PanelController? Menu => PanelController.Instance;
    static PopupManager Popups => PopupManager.Instance;
    static GameManager Hub => GameManager.Instance;

    public void Dispose()
    {
        stage?.Dispose();
        Journal.Written -= Hear;
    }

    // ---- a visit

    /// <summary>Starts the game at a given time, explores everything, fights, and quits.</summary>
    public void Visit(DateTime at, int slot = 0)
    {
        now = at;
        Start(slot);
        known.Clear();
        seen.Clear();
        chapter = "comes";
        GoTo(NameScene.mainMenu);
        CloseOpenWindows();
        Tell("stands in the street");
        homeFront = Front;
        if (visits == 0)
        {
            chapter = "is taught";
            Learn();
        }
        if (live != null)
        {
            chapter = "has done much";
            live();
            CloseOpenWindows();
            Tell("sees what that has brought");
        }
        var doors = Buttons().Select(one => one.Name).ToList();
        foreach (var door in doors)                        // a window with a button in the main menu is explored from there only
        {
            GoHome();
            if (Press(door)) seen.Add(Front);
        }
        var explored = new HashSet<string> { homeFront };
        foreach (var door in doors)
        {
            chapter = door;
            GoHome();
            arrive();
            if (Try(door) && explored.Add(Front)) Explore([door]);
        }
        GoHome();
        foreach (var fight in Fights())
        {
            chapter = "fights " + fight;
            Fight(fight);
        }
        if (visits % 2 == 1)
        {
            chapter = "stays past midnight";
            UtilityGame.currentTimeServerTimeZoneZero = now.Date.AddDays(1).AddSeconds(-2);
            RunFor(4);
            CloseOpenWindows();
            Tell("sees the new day");
        }
        chapter = "goes";
        stage.Quit();
        Tell("closes the game");
        disk = stage.Service<Settings>().Export(_ => true);
        visits++;
    }

    /// <summary>Explores the hero selection. Changes aren't kept for the next visit.</summary>
    public void VisitHeroes()
    {
        Start(0);
        known.Clear();
        seen.Clear();
        chapter = "heroes";
        GoTo(NameScene.SelectCharacter);
        homeFront = "";
        arrive();
        RunFor(1);
        Tell("sees his heroes");
        Explore([]);
    }

    void Start(int slot)
    {
        stage?.Dispose();
        Journal.Written -= Hear;
        if (disk == null)
        {
            stage = new(new() { Seed = 7, Calendar = () => now });
            begin();
            stage.Quit();
            disk = stage.Service<Settings>().Export(_ => true);
            stage.Dispose();
        }
        Journal.Written += Hear;
        stage = new(new() { Seed = now.DayOfYear, Calendar = () => now });
        stage.Service<Art>().ShowsPreviews = false;
        stage.Service<Links>().Launch = link =>
        {
            counted.Add("opens " + link);
            return true;
        };
        GameParts.Register(stage);
        stage.Templates.Register<Counting>("Managers/FireBaseManager");
        ((Counting)FireBaseManager.Instance).Into = counted;
        stage.Provide<ServerTimeService>(new NearClock());
        stage.Service<Settings>().Import(disk);
        witness = new(stage, counted);
        if (visits > 0) witness.Look(ChangeRecorder.Street);
        LanguageManager.Instance.SetLanguage(LanguageType.English);
        Hub.LoadPlayerCreated();
        foreach (var wake in (Action[])[AdvertisementManager.Instance.Init,
            RemoteConfig.Instance.Init, AdsManager.Instance.Init, AchievementManager.Instance.Init,
            GameCounter.Instance.Init, IAPManager.Instance.Init, MapLevelManager.Instance.Init, PopupManager.Instance.Init]) wake();
        Hub.SelectPlayerStartGame(slot);
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        (UtilityGame.currentTimeServerTimeZoneZero, UtilityGame.haveTimeServer) = (now, true);
    }

    /// <summary>Returns the local time unless there is a server.</summary>
    sealed class NearClock : ServerTimeService
    {
        protected override void GetTime(Action<string> answer)
        {
            if (ServerManager.Instance != null) base.GetTime(answer);
            else answer(UtilityGame.serverNow!.Value.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture));
        }
    }

    sealed class Counting : FireBaseManager
    {
        public List<string> Into = [];

        public override void LogEvent(string name, FireBaseParameter[] parameters) =>
            Into.Add($"counts {name} {string.Join(' ', parameters.Select(one => $"{one.parameterName}={one.Value}"))}");
    }

    void Hear(LogLevel weight, string text)
    {
        if (weight == LogLevel.Error && Stage.Exists && Stage.Current == stage) counted.Add("complains " + text.Split('\n')[0]);
    }

    void Tick()
    {
        stage.Service<Art>().Finish();
        stage.Update();
    }

    void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) Tick();
    }

    void Until(Func<bool> so, float longest = 60)
    {
        for (float t = 0; t < longest && !so(); t += Clock.Tick) Tick();
    }

    // ---- current screen

    /// <summary>Identifies the front window and its page.</summary>
    string Front
    {
        get
        {
            var front = stage.Service<WidgetInput>().FrontWindow;
            var page = front?.Object.GetInDescendants<MenuTabs>()?.Chosen ?? front?.Object.GetInDescendants<SignTabs>()?.Chosen;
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
        SeedRandom(chapter);
        if (scene == NameScene.mainMenu) stage.Service<Art>().Load(SceneMainMenu.Drawings).Finish();
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone);
        SceneManager.Instance.CurrentScene = scene;
        UtilityGame.haveTimeServer = true;
    }

    /// <summary>Closes all windows that open on their own, and records them.</summary>
    void CloseOpenWindows()
    {
        for (int quiet = 0, opened = 0; quiet < 3 && opened < 20; quiet++)
        {
            RunFor(0.5f);
            if (Menu?.currentWindow == TypeWindowInMainMenu.None && Popups.IsAllPopupClose && stage.Service<WidgetInput>().FrontWindow == null) continue;
            Tell($"meets {View}");
            Leave();
            (quiet, opened) = (-1, opened + 1);
        }
    }

    /// <summary>Follows the tutorial of the main menu.</summary>
    void Learn()
    {
        var teacher = TutorialUiManager.Instance;
        teacher.isTurnOffTutorial = false;
        for (int steps = 0, waits = 0; steps < MostSteps && waits < Patience; waits++)
        {
            RunFor(0.7f);
            if (teacher.Shown is not { IsFight: false } point) continue;
            (steps, waits) = (steps + 1, 0);
            Tell($"is told {point.textBoxContentKey}");
            var overlay = stage.Find<TutorialOverlayView>()!;
            if (point.EndsAnywhere) stage.Service<Input>().ClickOn(overlay.Outside);
            else stage.Service<Input>().Click(overlay.Finger);
        }
        teacher.isTurnOffTutorial = true;
        GoHome();
    }

    /// <summary>Presses the back key.</summary>
    void Leave()
    {
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(Glance);
    }

    void GoHome()
    {
        bool isAway = stage.Scenes.Current != home.ToString() || SceneManager.Instance.CurrentScene == NameScene.loadingScene;
        for (int tries = 0; !isAway && tries < 8 && !IsAtHome && home == NameScene.mainMenu; tries++) Leave();
        if (!isAway && IsAtHome) return;
        GoTo(home);
        RunFor(Arrival);
    }

    void Tell(string deed) => Note($"{chapter}, {deed}");

    void Note(string where, string label = "")
    {
        Tick();
        Notes.UnionWith(witness.Tell(where, label, View));
    }

    /// <summary>Seeds the random numbers with the date and the action, so that they don't depend on what happened before.</summary>
    void SeedRandom(string deed) => stage.Random = new(deed.Aggregate(now.DayOfYear, (sum, letter) => sum * 31 + letter));

    /// <summary>Sets the amount of a currency.</summary>
    public static void Own(TypeResourcesValue coin, long amount)
    {
        long more = amount - Owned(coin);
        if (more > 0) ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, (int)more, true);
        if (more < 0) ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)coin, (int)-more, true);
    }

    static long Owned(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
}
