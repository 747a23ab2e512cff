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

/// <summary>Somebody who comes every evening and has his pocket money. He goes through the doors that all players go through, before a
/// real server whose days pass with his.</summary>
/// <remarks>Here is how his days begin and end, and how he gets about.</remarks>
sealed partial class Regular : IDisposable
{
    static readonly DateTime first = new(2027, 10, 4, 19, 0, 0);       // a Monday; Lantern Night is near

    readonly string folder;
    readonly int seed;
    readonly Purse purse;
    readonly Random mood;
    readonly GameServer server;
    readonly FarEnd farEnd = new();
    readonly List<string> complaints = [];
    readonly HashSet<string> missed = [];                  // lessons that broke off
    Stage stage = null!;
    Pupil? pupil;
    DateTime evening = first;
    List<string> kept = [];

    public Regular(string folder, int seed, Purse purse = Purse.Open)
    {
        (this.folder, this.seed, this.purse, mood) = (folder, seed, purse, new(seed));
        server = GameServer.Start(new() { Facts = Facts.Find(), Clock = () => Now, Say = Hear }).GetAwaiter().GetResult();
        File.WriteAllText(Path.Combine(folder, ServerCard.FileName),
            Record.Write(new ServerCard { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
    }

    /// <summary>He lives faster than anybody: that he comes too often is no complaint.</summary>
    void Hear(string line)
    {
        if (!line.StartsWith("429")) Complain(line);
    }

    public int Days { get; private set; }
    /// <summary>Played until now.</summary>
    public double Hours { get; private set; }
    public Diary Diary { get; } = new();
    /// <summary>Of his first hero, when he left.</summary>
    public int Power { get; private set; }
    /// <summary>What he, or the server, had to complain about.</summary>
    public List<string> Complaints { get { lock (complaints) return [.. complaints]; } }

    /// <summary>Every second one skips all lessons.</summary>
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

    /// <summary>Plays so many minutes, then quits. The next time everything must be there that was there at the end.</summary>
    public void Live(float minutes)
    {
        if (Days == 0 && Listens) BeTaught();
        else if (Days == 0) Hurry();
        Come();
        Plan();
        do Spend(); while (stage.Clock.RealNow < minutes * 60 && PlaySomething());
        Leave();
    }

    /// <summary>The first launch of somebody who wants no lessons. In the trial and with his first hero he does what comes first.</summary>
    void Hurry()
    {
        stage = new(new() { Seed = seed, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        var newcomer = new Newcomer(stage);
        Until(() =>
        {
            if (stage.Scenes.Current != nameof(NameScene.loadingMenu) && LessonPlace.Find("skip") is Button { IsActing: true } skip) skip.Click();
            newcomer.Play();
            return stage.Scenes.Current == nameof(NameScene.mainMenu);
        }, "his first street", 600);
        Hours += stage.Clock.RealNow / 3600;
        stage.Dispose();
    }

    /// <summary>That of somebody who follows them, up to his third stage.</summary>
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

    /// <summary>All records that the game keeps of him, entry by entry.</summary>
    static List<string> Belongings()
    {
        var records = new List<(string Name, object Record)> { ("account", Hub.dataAccount), ("profile", Hub.dataPlayerCreated) };
        records.AddRange(Hub.dataPlayerCreated.listPlayerCreated.Where(slot =>
            slot.dataPlayer != null).Select(slot => ($"hero {slot.indexCreate}", (object)slot.dataPlayer!)));
        return [.. records.SelectMany(row => Record.Write(row.Record).Split(',').Select(entry => $"{row.Name}: {entry}"))];
    }

    // ---- the game's own counters against what he saw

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

    // ---- getting about

    void Tick()
    {
        farEnd.Await(stage);
        stage.Update();
        if (copied == null && stage.Find<ResourcesUtil>() is { IsInitedDataPlayer: true }) Diary.Look();
    }

    void Pass(float seconds)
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
        Assert.Fail($"Day {Days + 1}: {why}. He is in {stage.Scenes.Current}, {PanelController.Instance?.currentWindow}, {Popups.currentPopup}, {stage.Service<Hands>().FrontWindow?.Object}.");

    void Complain(string text)
    {
        lock (complaints) complaints.Add($"day {Days + 1}: {text}");
    }

    /// <summary>Presses what is named so on the screen, if it is there and can be pressed.</summary>
    bool Press(string path)
    {
        if (LessonPlace.Find(path) is not { } widget || (widget as Pressable ?? widget.Object.GetBelow<Pressable>()) is not { IsGrey: false } button)
            return false;
        stage.Service<Input>().ClickOn(button);
        Pass(0.2f);
        return true;
    }

    /// <summary>The same by the picture on a button of the window in front.</summary>
    bool PressSign(string icon)
    {
        if (stage.Service<Hands>().FrontWindow?.Object.GetAllBelow<Button>().FirstOrDefault(button =>
            button.Icon == icon && button.Object.IsShownInScene && !button.IsGrey) is not { } found)
            return false;
        stage.Service<Input>().ClickOn(found);
        Pass(0.2f);
        return true;
    }

    void Open(TypeWindowInMainMenu window)
    {
        Menu.OpenPopupOnly(window);
        Pass(0.5f);
        Attend();
    }

    /// <summary>Back into the street.</summary>
    void GoHome()
    {
        for (int tries = 0; Menu.currentWindow != TypeWindowInMainMenu.None || stage.Service<Hands>().FrontWindow != null; tries++)
        {
            if (tries > 20) Fail("there is no way home");
            stage.Service<Input>().Tap(Key.Escape);
            Pass(0.5f);
            Attend();
        }
    }

    // ---- listening

    /// <summary>Follows lessons, answers questions and watches films, until nobody wants anything any more.</summary>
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
            if (stage.Service<Web>().OnTheWay > 0 || lesson != null || Answer()) quiet = 0;
            if (lesson != null) FollowLesson();
        }
    }

    /// <summary>A late answer of the server may lead away from a lesson: it comes again. One that breaks off every time is a fault.</summary>
    void Miss(TutorialController lesson)
    {
        if (!missed.Add(lesson.Name)) Complain($"The lesson \"{lesson.Name}\" finds no end in {PanelController.Instance?.currentWindow}.");
    }

    void FollowLesson()
    {
        var teacher = TutorialUiManager.Instance;
        if (teacher.Shown is not { IsFight: false } point) return;
        Pass(0.5f);
        var overlay = stage.Find<TutorialOverlayView>()!;
        if (teacher.Shown != point) return;
        if (!Listens && overlay.Skip.Object.IsShownInScene) overlay.Skip.Click();
        else stage.Service<Input>().ClickOn(point.EndsAnywhere ? overlay.Outside : overlay.Target);
    }

    /// <summary>False if nobody asks anything.</summary>
    bool Answer()
    {
        if (stage.Find<PainterFilm>() is { } film)
        {
            Until(() => film.Seen >= 1, "the end of the film");
            Pass(0.3f);
            stage.Find<PainterFilmView>()!.Thanks.Click();
        }
        else if (!Popups.IsAllPopupClose)
        {
            Pass(0.6f);
            stage.Service<Input>().Tap(Key.Enter);
        }
        else return false;
        return true;
    }
}
