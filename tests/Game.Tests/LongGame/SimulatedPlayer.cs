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
    readonly Purse purse;
    readonly Random mood;
    readonly GameServer server;
    readonly ServerPacing farEnd = new();
    readonly List<string> complaints = [];
    readonly HashSet<string> missed = [];                  // interrupted tutorials
    Stage stage = null!;
    TutorialFollower? pupil;
    DateTime evening = first;
    List<string> kept = [];

    public SimulatedPlayer(string folder, int seed, Purse purse = Purse.Open)
    {
        (this.folder, this.seed, this.purse, mood) = (folder, seed, purse, new(seed));
        server = GameServer.Start(new() { Facts = Facts.Find(), Clock = () => Now, Log = Hear }).GetAwaiter().GetResult();
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
    }

    /// <summary>Collects errors of the server. Its rate limit is ignored, since the simulation runs faster than real time.</summary>
    void Hear(string line)
    {
        if (!line.StartsWith("429")) Complain(line);
    }

    public int Days { get; private set; }
    /// <summary>Hours of play.</summary>
    public double Hours { get; private set; }
    public Diary Diary { get; } = new();
    /// <summary>Power of the first hero at the end of the last day on which that hero was played.</summary>
    public int Power { get; private set; }
    /// <summary>Problems that the player or the server has reported.</summary>
    public List<string> Complaints { get { lock (complaints) return [.. complaints]; } }

    /// <summary>Players with an odd seed follow the tutorials; the others skip them.</summary>
    bool Listens => seed % 2 == 1;

    DateTime Now => pupil?.Now ?? evening.AddSeconds(stage?.Clock.RealNow ?? 0);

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
    public void Live(float minutes)
    {
        if (Days == 0 && Listens) BeTaught();
        else if (Days == 0) Hurry();
        Come();
        Plan();
        do Spend(); while (stage.Clock.RealNow < minutes * 60 && PlaySomething());
        Leave();
    }

    /// <summary>First start of a player who skips the tutorials.</summary>
    void Hurry()
    {
        stage = new(new() { Seed = seed, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        var newcomer = new Newcomer(stage);
        Until(() =>
        {
            if (stage.Scenes.Current != nameof(NameScene.loadingMenu) && LessonPlace.Find("skip") is Button { IsActive: true } skip) skip.Click();
            newcomer.Play();
            return stage.Scenes.Current == nameof(NameScene.mainMenu);
        }, "his first street", 600);
        Hours += stage.Clock.RealNow / 3600;
        stage.Dispose();
    }

    /// <summary>First start of a player who follows the tutorials, up to the third stage.</summary>
    void BeTaught()
    {
        pupil = new(folder, isRestless: false, evening);
        pupil.Play(1800);
        pupil.Dispose();
        Hours += (pupil.Now - evening).TotalHours;
        (evening, pupil) = (pupil.Now, null);
    }

    void Come()
    {
        stage = new(new() { Seed = seed * 100 + Days, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        Until(() => stage.Find<ResourcesUtil>() is { IsInitedDataPlayer: true }, "his profile");
        if (copied != null) FetchGame();
        else if (Days > 0) Assert.Equal(kept, Belongings());
        Until(() => stage.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, "the title");
        Diary.Open();
        OpenBooks();
        stage.Service<Input>().Tap(Key.Space);
        ChooseHero();
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null, "the street");
        Attend();
        if (Days == 0) BringSavings();
        TakePresents();
    }

    void Leave()
    {
        GoHome();
        Claim();
        if (seen.Fights > 5 && seen.Wins * 3 < seen.Fights * 2) Complain($"{Hero.Name} has lost {seen.Fights - seen.Wins} fights of {seen.Fights}.");
        CloseBooks();
        if (Hub.selectedSlotId == 0) Power = (int)Hub.GetBattlePoint();
        Diary.Close(++Days, $"{Hero.Name}, {Hub.HeroLv.UILevel}", (int)Hub.GetBattlePoint(), Tea);
        if (diskDies.Contains(Days)) KeepCopy();
        else if (mood.Next(4) == 0) BreakOff();
        stage.Quit();
        kept = Belongings();
        Hours += stage.Clock.RealNow / 3600;
        stage.Dispose();
        if (copied != null) LoseDisk();
        evening = first.AddDays(Days);
    }

    /// <summary>All saved records of the player, split into their entries.</summary>
    static List<string> Belongings()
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

    void OpenBooks() => (spentBefore, countedBefore, seen) = (Counted.SpenedSoul, Counters, default);

    void CloseBooks()
    {
        Diary.Look();
        Assert.Equal(spentBefore + Diary.Spent, Counted.SpenedSoul);
        Assert.Equal((countedBefore.Fights + seen.Fights, countedBefore.Wins + seen.Wins, countedBefore.Duels + seen.Duels,
            countedBefore.DuelsWon + seen.DuelsWon), Counters);
    }

    // ---- navigation

    void Tick()
    {
        farEnd.SlowDown(stage);
        stage.Update();
        if (copied == null && stage.Find<ResourcesUtil>() is { IsInitedDataPlayer: true }) Diary.Look();
    }

    void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) Tick();
    }

    void Until(Func<bool> so, string what, float longest = 60)
    {
        for (float t = 0; !so(); t += Clock.Tick)
        {
            if (t > longest) Fail($"{what} doesn't come within {longest} s");
            Tick();
        }
    }

    void Fail(string why) =>
        Assert.Fail($"Day {Days + 1}: {why}. He is in {stage.Scenes.Current}, {PanelController.Instance?.currentWindow}, {Popups.currentPopup}, {stage.Service<WidgetInput>().FrontWindow?.Object}.");

    void Complain(string text)
    {
        lock (complaints) complaints.Add($"day {Days + 1}: {text}");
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
    bool PressSign(string icon)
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
        Attend();
    }

    /// <summary>Closes all windows, back to the main menu.</summary>
    void GoHome()
    {
        for (int tries = 0; Menu.currentWindow != TypeWindowInMainMenu.None || stage.Service<WidgetInput>().FrontWindow != null; tries++)
        {
            if (tries > 20) Fail("there is no way home");
            stage.Service<Input>().Tap(Key.Escape);
            RunFor(0.5f);
            Attend();
        }
    }

    // ---- tutorials and popups

    /// <summary>Follows tutorials, confirms popups and watches videos until nothing is left for a while.</summary>
    void Attend()
    {
        TutorialController? lesson = null;
        for (float quiet = 0, spent = 0; quiet < 0.8f; quiet += Clock.Tick, spent += Clock.Tick)
        {
            if (spent > 120) Fail("they don't let him go");
            Tick();
            var now = TutorialUiManager.Instance.playingTutorial;
            if (lesson is { IsComplete: false } && now == null) Miss(lesson);
            lesson = now;
            if (stage.Service<Web>().PendingRequests > 0 || lesson != null || Answer()) quiet = 0;
            if (lesson != null) FollowLesson();
        }
    }

    /// <summary>Notes an interrupted tutorial. A late answer of the server may interrupt it once, but not every time.</summary>
    void Miss(TutorialController lesson)
    {
        if (!missed.Add(lesson.Name)) Complain($"The lesson \"{lesson.Name}\" finds no end in {PanelController.Instance?.currentWindow}.");
    }

    void FollowLesson()
    {
        var teacher = TutorialUiManager.Instance;
        if (teacher.Shown is not { IsFight: false } point) return;
        RunFor(0.5f);
        var overlay = stage.Find<TutorialOverlayView>()!;
        if (teacher.Shown != point) return;
        if (!Listens && overlay.Skip.Object.IsShownInScene) overlay.Skip.Click();
        else stage.Service<Input>().ClickOn(point.EndsAnywhere ? overlay.Outside : overlay.Target);
    }

    /// <summary>Confirms a popup or watches a video. Returns false if there is none.</summary>
    bool Answer()
    {
        if (stage.Find<HouseAd>() is { } film)
        {
            Until(() => film.Seen >= 1, "the end of the film");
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
