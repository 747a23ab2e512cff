using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.HeroRooms;
using Krelo.Online;
using Krelo.Quests;
using Krelo.Server;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Events;

/// <summary>Base for long simulations: the whole game with saves on disk and a local server, whose clock the test controls. The game is started and closed as a
/// player does it.</summary>
public abstract class SimulatedDaysTest : EventWindowTest
{
    readonly string folder = Directory.CreateTempSubdirectory("year").FullName;
    readonly List<string> serverErrors = [];
    readonly LogLines log = new();
    readonly GameServer server;
    readonly ServerPacing pacing = new();
    DateTime clockStart, latest;

    /// <param name="won">Number of stages that are won before the first day.</param>
    protected SimulatedDaysTest(DateTime first, int won)
    {
        clockStart = first;
        server = GameServer.Start(new() { GameDataPath = GameData.Find(), Clock = () => Now, Log = AddServerError }).GetAwaiter().GetResult();
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
        stage = new(new() { Seed = 1, Data = folder, Calendar = () => Now });
        Menus.CreatePlayer(won);
        stage.Service<Settings>().SetInt(UtilityGame.FirstTime, 1);
        stage.Service<Settings>().SetInt(LanguageManager.KeyIsSelectedLanguage, 1);
    }

    /// <summary>Collects the errors of the server. Its rate limit counts real seconds, while days pass here within moments, so those errors are
    /// ignored.</summary>
    void AddServerError(string line)
    {
        if (line.StartsWith("429") || line.Contains("Unexpected end of request content")) return;       // a request may also be cut off when the game is closed
        lock (serverErrors) serverErrors.Add(line);
    }

    public override void Dispose()
    {
        stage.Dispose();
        server.DisposeAsync().AsTask().Wait();
        log.Dispose();
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
    }

    protected DateTime Now => clockStart.AddSeconds(stage?.Clock.RealNow ?? 0);

    /// <summary>Sets the clock of the machine.</summary>
    void SetClock(DateTime to)
    {
        if (Now > latest) latest = Now;
        clockStart = to.AddSeconds(-stage.Clock.RealNow);
    }

    /// <summary>Windows that opened by themselves during the last visit.</summary>
    protected List<TypeWindowInMainMenu> OpenedWindows { get; } = [];

    /// <summary>Errors of the game and of the server.</summary>
    protected List<string> Errors { get { lock (serverErrors) return [.. log.Errors, .. serverErrors]; } }

    // ---- starting the game

    /// <summary>Restarts the game at the given time, and enters the main menu with a hero slot.</summary>
    protected void Start(DateTime at, int slot = 0)
    {
        stage.Quit();
        SetClock(at);
        stage.Dispose();
        clockStart = at;
        stage = new(new() { Seed = 1 + at.DayOfYear, Data = folder, Calendar = () => Now });
        GameParts.Begin(stage);
        Enter(slot);
    }

    /// <summary>Lets time pass while the game stays in the main menu. The server time never runs backwards.</summary>
    protected void StayInMenu(DateTime until)
    {
        SetClock(until);
        ServerManager.Instance!.SyncTime();
        Until(() => (UtilityGame.serverNow!.Value - (Now > latest ? Now : latest)).Duration() < TimeSpan.FromMinutes(5));
        CloseOpenedWindows();
    }

    /// <summary>Goes from the title screen to the main menu.</summary>
    void Enter(int slot)
    {
        Until(() => stage.Find<ControlUILoadingScene>() is { panelTab.IsShown: true });
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        Until(() =>
        {
            if (stage.Scenes.Current == nameof(NameScene.SelectCharacter)) return SelectCharacterManager.Instance != null;
            if (stage.Clock.Frame % 60 == 0) stage.Service<Input>().Tap(Key.Space);      // repeated, because the title screen may be waiting for the server
            return false;
        });
        SelectCharacterManager.Instance!.Get<SelectCharacterData>()!.dataPlayer.Index = slot;
        RunFor(0.5f);
        stage.Find<HeroSlotsView>()!.Play.Click();
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null);
        RecordShownRewards();
        Until(() => UtilityGame.haveTimeServer);
        CloseOpenedWindows();
    }

    /// <summary>Closes the windows that open by themselves, and records them in <see cref="OpenedWindows"/>.</summary>
    protected void CloseOpenedWindows()
    {
        OpenedWindows.Clear();
        shown.Clear();
        for (float quiet = 0; quiet < 1.5f; quiet += 0.5f)
        {
            RunFor(0.5f);
            if (Menu.currentWindow == TypeWindowInMainMenu.None && stage.Service<WidgetInput>().FrontWindow == null)
                continue;
            Assert.True(OpenedWindows.Count < 60, $"{Menu.currentWindow} can't be closed on {Now}: {string.Join(", ", shown.Select(post => post.title))}.");
            OpenedWindows.Add(Menu.currentWindow);
            stage.Service<Input>().Tap(Key.Escape);
            quiet = -0.5f;                                 // another window may have been waiting
        }
    }

    protected override void Tick()
    {
        pacing.SlowDown(stage);
        base.Tick();
    }

    void Until(Func<bool> condition)
    {
        for (int i = 0; !condition(); i++)
        {
            Assert.True(i < 20_000, $"He waits for ever in {stage.Scenes.Current} on {Now}.");
            Tick();
        }
    }

    // ---- backups

    /// <summary>Backup of the whole game, as it is sent to the server.</summary>
    protected static string CreateBackup()
    {
        var all = new AllDataSaving();
        all.InitData();
        return all.Pack();
    }

    /// <summary>Restores a backup and restarts the game with it.</summary>
    protected void RestoreBackup(string copy)
    {
        SaveCloudManager.Instance.RestoreBackup(AllDataSaving.Unpack(copy)!,
            new() { vd = stage.Service<Settings>().GetInt(ServerManager.KeyVersionData), dt = copy });
        Until(() => stage.Scenes.Current == nameof(NameScene.loadingMenu));
        Enter(0);
    }
}
