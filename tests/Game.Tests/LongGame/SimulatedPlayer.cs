using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Server;
using Krelo.Services;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.LongGame;

/// <summary>Simulates a player who plays every evening, through the real windows and with a real local server that uses the same clock.</summary>
/// <remarks>This file contains the start and the end of a day, and navigation.</remarks>
sealed partial class SimulatedPlayer : IDisposable
{
    static readonly DateTime first = new(2027, 10, 4, 19, 0, 0);       // a Monday, shortly before the autumn event

    readonly string folder;
    readonly int seed;
    readonly SpendingPlan spendingPlan;
    readonly Random random;
    readonly GameServer server;
    readonly ServerPacing pacing = new();
    readonly List<string> problems = [];
    readonly HashSet<string> interruptedTutorials = [];                  // interrupted tutorials
    Stage stage = null!;
    TutorialFollower? tutorialFollower;
    DateTime sessionStart = first;
    List<string> savedRecords = [];

    public SimulatedPlayer(string folder, int seed, SpendingPlan spendingPlan = SpendingPlan.HeroesFirst)
    {
        this.folder = folder;
        this.seed = seed;
        this.spendingPlan = spendingPlan;
        random = new(seed);
        server = GameServer.Start(new() { GameDataPath = GameData.Find(), Clock = () => Now, Log = AddServerError }).GetAwaiter().GetResult();
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
    }

    /// <summary>Collects errors of the server. Its rate limit is ignored, since the simulation runs faster than real time.</summary>
    void AddServerError(string line)
    {
        if (!line.StartsWith("429")) AddProblem(line);
    }

    public int Days { get; private set; }
    /// <summary>Hours of play.</summary>
    public double Hours { get; private set; }
    public Diary Diary { get; } = new();
    /// <summary>Power of the first hero at the end of the last day on which that hero was played.</summary>
    public int Power { get; private set; }
    /// <summary>Problems that the player or the server has reported.</summary>
    public List<string> Problems { get { lock (problems) return [.. problems]; } }

    /// <summary>Players with an odd seed follow the tutorials; the others skip them.</summary>
    bool FollowsTutorials => seed % 2 == 1;

    DateTime Now => tutorialFollower?.Now ?? sessionStart.AddSeconds(stage?.Clock.RealNow ?? 0);

    static GameManager Hub => GameManager.Instance;
    static PanelController Menu => PanelController.Instance!;
    static PopupManager Popups => PopupManager.Instance;

    public void Dispose()
    {
        stage?.Dispose();
        server.DisposeAsync().AsTask().Wait();
    }

    // ---- a day

    /// <summary>Plays for some minutes and closes the game. On the next day, everything must be as it was at the end.</summary>
    public void PlayDay(float minutes)
    {
        if (Days == 0 && FollowsTutorials) FollowTutorials();
        else if (Days == 0) SkipTutorials();
        StartDay();
        PlanEvening();
        do UseRewards(); while (stage.Clock.RealNow < minutes * 60 && PlayMatch());
        EndDay();
    }

    /// <summary>First start of a player who skips the tutorials.</summary>
    void SkipTutorials()
    {
        stage = new(new() { Seed = seed, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        var newcomer = new Newcomer(stage);
        Until(() =>
        {
            if (stage.Scenes.Current != nameof(NameScene.loadingMenu) && LessonPlace.Find("skip") is Button { IsActive: true } skip)
                skip.Click();
            newcomer.Play();
            return stage.Scenes.Current == nameof(NameScene.mainMenu);
        }, what: "his first street", maxSeconds: 600);
        Hours += stage.Clock.RealNow / 3600;
        stage.Dispose();
    }

    /// <summary>First start of a player who follows the tutorials, up to the third stage.</summary>
    void FollowTutorials()
    {
        tutorialFollower = new(folder, restartsAtSteps: false, sessionStart);
        tutorialFollower.Play(1800);
        tutorialFollower.Dispose();
        Hours += (tutorialFollower.Now - sessionStart).TotalHours;
        sessionStart = tutorialFollower.Now;
        tutorialFollower = null;
    }

    void StartDay()
    {
        stage = new(new() { Seed = seed * 100 + Days, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        Until(() => stage.Find<ResourcesUtil>() is { IsInitedDataPlayer: true }, "his profile");
        if (expectedBackup != null) RestoreBackup();
        else if (Days > 0) Assert.Equal(savedRecords, GetSavedRecords());
        Until(() => stage.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, "the title");
        Diary.Open();
        StoreCounters();
        stage.Service<Input>().Tap(Key.Space);
        ChooseHero();
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null, "the street");
        HandlePopups();
        if (Days == 0 && spendingPlan is SpendingPlan.Gold or SpendingPlan.Shortcuts) GrantSavedAllowance();
        ClaimGifts();
    }

    void EndDay()
    {
        GoHome();
        ClaimQuestRewards();
        if (seen.Fights > 5 && seen.Wins * 3 < seen.Fights * 2) AddProblem($"{Hero.Name} has lost {seen.Fights - seen.Wins} fights of {seen.Fights}.");
        CheckCounters();
        if (Hub.selectedSlotId == 0) Power = (int)Hub.GetBattlePoint();
        Diary.Close(++Days, $"{Hero.Name}, {Hub.HeroLv.UILevel}", (int)Hub.GetBattlePoint(), Stamina);
        if (diskLossDays.Contains(Days)) MakeBackup();
        else if (random.Next(4) == 0) AbandonMatch();
        stage.Quit();
        savedRecords = GetSavedRecords();
        Hours += stage.Clock.RealNow / 3600;
        stage.Dispose();
        if (expectedBackup != null) LoseDisk();
        sessionStart = first.AddDays(Days);
    }

    /// <summary>All saved records of the player, split into their entries.</summary>
    static List<string> GetSavedRecords()
    {
        var records = new List<(string Name, object Record)> { ("account", Hub.dataAccount), ("profile", Hub.dataPlayerCreated) };
        records.AddRange(Hub.dataPlayerCreated.listPlayerCreated.Where(slot =>
            slot.dataPlayer != null).Select(slot => ($"hero {slot.indexCreate}", (object)slot.dataPlayer!)));
        return [.. records.SelectMany(row => Record.Write(row.Record).Split(',').Select(entry => $"{row.Name}: {entry}"))];
    }

    // ---- comparing the game's statistics with the simulated actions

    long spentBefore;
    (int Fights, int Wins, int Duels, int DuelsWon) countedBefore, seen;

    static AllTimeCounterData Counted => GameCounter.Instance.allTimeCounterData;
    static (int, int, int, int) Counters => (Counted.PassPVEBattleCount, Counted.WinPVEBattleCount, Counted.PassPVPBattleCount, Counted.WinPVPBattleCount);

    void StoreCounters()
    {
        spentBefore = Counted.SpenedSoul;
        countedBefore = Counters;
        seen = default;
    }

    void CheckCounters()
    {
        Diary.UpdateBalances();
        Assert.Equal(spentBefore + Diary.Spent, Counted.SpenedSoul);
        Assert.Equal((countedBefore.Fights + seen.Fights, countedBefore.Wins + seen.Wins, countedBefore.Duels + seen.Duels,
            countedBefore.DuelsWon + seen.DuelsWon), Counters);
    }

    // ---- navigation

    void Tick()
    {
        pacing.SlowDown(stage);
        stage.Update();
        if (expectedBackup == null && stage.Find<ResourcesUtil>() is { IsInitedDataPlayer: true })
            Diary.UpdateBalances();
    }

    void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) Tick();
    }

    void Until(Func<bool> condition, string what, float maxSeconds = 60)
    {
        for (float t = 0; !condition(); t += Clock.Tick)
        {
            if (t > maxSeconds) Fail($"{what} doesn't come within {maxSeconds} s");
            Tick();
        }
    }

    void Fail(string why) =>
        Assert.Fail($"Day {Days + 1}: {why}. He is in {stage.Scenes.Current}, {PanelController.Instance?.currentWindow}, {Popups.currentPopup}, {stage.Service<WidgetInput>().FrontWindow?.Object}.");

    void AddProblem(string text)
    {
        lock (problems) problems.Add($"day {Days + 1}: {text}");
    }

    /// <summary>Clicks the widget at a path of names. Returns false if it isn't visible or is disabled.</summary>
    bool Press(string path)
    {
        if (LessonPlace.Find(path) is not { } widget
            || (widget as Pressable ?? widget.Object.GetInDescendants<Pressable>()) is not { IsDisabled: false } button) return false;
        stage.Service<Input>().ClickOn(button);
        RunFor(0.2f);
        return true;
    }

    /// <summary>Clicks the button with an icon in the front window. Returns false if there is none.</summary>
    bool PressIcon(string icon)
    {
        if (stage.Service<WidgetInput>().FrontWindow?.Object.GetAllInDescendants<Button>().FirstOrDefault(button =>
            button.Icon == icon && button.Object.IsShownInScene && !button.IsDisabled) is not { } found)
            return false;
        stage.Service<Input>().ClickOn(found);
        RunFor(0.2f);
        return true;
    }

    void Open(TypeWindowInMainMenu window)
    {
        Menu.OpenPopupOnly(window);
        RunFor(0.5f);
        HandlePopups();
    }

    /// <summary>Closes all windows, back to the main menu.</summary>
    void GoHome()
    {
        for (int tries = 0; Menu.currentWindow != TypeWindowInMainMenu.None || stage.Service<WidgetInput>().FrontWindow != null; tries++)
        {
            if (tries > 20) Fail("there is no way home");
            stage.Service<Input>().Tap(Key.Escape);
            RunFor(0.5f);
            HandlePopups();
        }
    }

    // ---- tutorials and popups

    /// <summary>Follows tutorials, confirms popups and watches videos until nothing is left for a while.</summary>
    void HandlePopups()
    {
        TutorialController? lesson = null;
        for (float quiet = 0, spent = 0; quiet < 0.8f; quiet += Clock.Tick, spent += Clock.Tick)
        {
            if (spent > 120) Fail("they don't let him go");
            Tick();
            var now = TutorialUiManager.Instance.playingTutorial;
            if (lesson is { IsComplete: false } && now == null) NoteInterruption(lesson);
            lesson = now;
            if (stage.Service<Web>().PendingRequests > 0 || lesson != null || Answer()) quiet = 0;
            if (lesson != null) FollowLesson();
        }
    }

    /// <summary>Notes an interrupted tutorial. A late answer of the server may interrupt it once, but not every time.</summary>
    void NoteInterruption(TutorialController lesson)
    {
        if (!interruptedTutorials.Add(lesson.Name)) AddProblem($"The lesson \"{lesson.Name}\" finds no end in {PanelController.Instance?.currentWindow}.");
    }

    void FollowLesson()
    {
        var teacher = TutorialUiManager.Instance;
        if (teacher.ShownStep is not { IsFight: false } point) return;
        RunFor(0.5f);
        var overlay = stage.Find<TutorialOverlayView>()!;
        if (teacher.ShownStep != point) return;
        if (!FollowsTutorials && overlay.Skip.Object.IsShownInScene) overlay.Skip.Click();
        else stage.Service<Input>().ClickOn(point.EndsAnywhere ? overlay.Outside : overlay.Target);
    }

    /// <summary>Confirms a popup or watches a video. Returns false if there is none.</summary>
    bool Answer()
    {
        if (stage.Find<HouseAd>() is { } film)
        {
            Until(() => film.Progress >= 1, "the end of the film");
            RunFor(0.3f);
            stage.Find<HouseAdView>()!.Thanks.Click();
        }
        else if (!Popups.IsAllPopupClose)
        {
            RunFor(0.6f);
            stage.Service<Input>().Tap(Key.Enter);
        }
        else return false;
        return true;
    }
}
