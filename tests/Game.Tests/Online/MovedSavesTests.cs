/*
 * Checks what happens when files of one game are copied over another's, when a game changes its
 * server, and how the question which game to keep is decided. Play creates a game in a folder,
 * logs in and uploads a backup; LogIn and BackUp are also used alone on games opened later. An
 * Invitation file in the folder decides which server a game talks to, so it is written before the
 * game starts. All games share one fixed evening as their time of play.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Files of a game are copied to another machine that has a game of its own.</summary>
public sealed class MovedSavesTests : ServerTest
{
    const string Old = "Juno", New = "Madder";

    static readonly DateTime evening = new(2027, 2, 1, 20, 15, 0);

    readonly string from = Directory.CreateTempSubdirectory("old").FullName, to = Directory.CreateTempSubdirectory("new").FullName;

    public override void Dispose()
    {
        base.Dispose();
        foreach (var folder in new[] { from, to }) Directory.Delete(folder, true);
    }

    /// <summary>
    /// Writing the file again with another server's data sends the next game started in this folder
    /// to that server.
    /// </summary>
    static void Invite(string folder, GameServer server) => File.WriteAllText(Path.Combine(folder, Invitation.FileName),
        Record.Write(new Invitation { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));

    /// <summary>Plays a game in a folder and creates a backup.</summary>
    void Play(string folder, string name, int level)
    {
        Invite(folder, server);
        using var home = CreateOtherGame(folder);
        GameParts.Register(home);
        new SceneObject("server").Add<ServerManager>().Init();
        home.Service<Settings>().SetInt(LanguageManager.KeyIsSelectedLanguage, 1);
        home.Service<Settings>().SetInt(UtilityGame.FirstTime, 1);
        Hub.LoadPlayerCreated();
        Hub.CreateHero(0, name);
        // The level tells the two games apart later: 81 for the copied one, 0 for the one already
        // there.
        Hub.dataPlayerCreated.listPlayerCreated[0].LvPlayer = level;
        // The calendar is set before the play time starts, so that the saved game is dated to the
        // fixed evening that the tests compare with.
        home.Clock.Calendar = () => evening;
        Hub.StartTimeSlotPlay();
        LogIn(home);
        Assert.True(BackUp(home));
    }

    void LogIn(Stage home)
    {
        new SceneObject("menu").Add<LoginGameService>();
        for (int i = 0; i < 3; i++) home.Update();
    }

    bool BackUp(Stage home)
    {
        // Null means that neither callback has run yet, which is what Until waits on while it
        // updates this game.
        bool? isTaken = null;
        SaveCloudManager.Instance.AutoBackupData(() => isTaken = true, () => isTaken = false);
        Until(() => isTaken != null, where: home);
        return isTaken!.Value;
    }

    /// <summary>The player is asked only if the server has a backup of another game.</summary>
    [Theory]
    [InlineData("settings", Old, New, Old)]
    [InlineData("settings", Old, New, New)]
    [InlineData("account.json", New, Old, Old)]
    [InlineData("account.json", New, Old, New)]
    [InlineData("settings account.json", Old, null, Old)]
    public void Copied_files_of_another_machine_lead_to_one_game(string files, string here, string? there, string wanted)
    {
        Play(from, Old, level: 81);
        Play(to, New, level: 0);
        // Copying only "settings" brings the old game but leaves the account of this machine,
        // whose backup is the new game: the choice is Old here, New there. Copying only
        // "account.json" reverses it. With both files, game and backup agree and no question
        // appears.
        foreach (var file in files.Split(' ')) File.Copy(Path.Combine(from, file), Path.Combine(to, file), true);

        using var home = CreateOtherGame(to);
        GameParts.Begin(home);
        Until(() => home.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, where: home);
        home.Service<Input>().Tap(Key.Space);
        var question = PopupManager.Instance.Popup<ControlUIWhichGame>();
        // Either the question opens or the loading scene is left without one; waiting for just one
        // of these would hang in the other case.
        Until(() => question.IsOpen || home.Scenes.Current != nameof(NameScene.loadingMenu), where: home);
        Assert.Equal((there != null, here, evening), (question.IsOpen, SavedGameInfo.OfThisOne.Name, SavedGameInfo.OfThisOne.At));
        if (question.IsOpen && wanted == here) question.Get<WhichGameView>()!.Here.Click();
        else if (question.IsOpen) question.Get<WhichGameView>()!.There.Click();
        // After either answer there must be exactly one hero, with the name and level of the
        // wanted game.
        Until(() => Hub.dataPlayerCreated.listPlayerCreated is [var hero] && hero.Name == wanted && hero.LvPlayer == (wanted == Old ? 81 : 0), where: home);

        LogIn(home);
        Assert.False(PopupManager.Instance.IsNotificationOpening);
        // Logging in has to bind both the settings and the saved heroes to the account in use,
        // whichever files were copied.
        Assert.Equal((Account.Instance.id, Account.Instance.id),
            (home.Service<Settings>().GetText(UtilityGame.KeyIdUser), Hub.dataPlayerCreated.GetIdAccount()));
        Assert.True(BackUp(home));
    }

    /// <summary>Backup numbers and bans belong to one server.</summary>
    [Fact]
    public async Task Other_server_gets_a_backup_on_the_same_day()
    {
        await using var other = await GameServer.Start(new() { Clock = () => now });
        Play(from, Old, level: 81);
        // The last backup and the cheater mark are remembered only while the server stays the
        // same. The second visit to the other server finds both from the visit before; returning
        // to the first server finds neither.
        foreach (var (place, isThere) in new[] { (server, false), (other, false), (other, true), (server, false) })
        {
            Invite(from, place);
            using var home = CreateOtherGame(from);
            GameParts.Register(home);
            new SceneObject("server").Add<ServerManager>().Init();
            Hub.LoadPlayerCreated();
            LogIn(home);
            Assert.Equal((isThere, isThere), (SaveCloudManager.Instance.LastBackup != null, Hub.dataPlayerCreated.isCheated));
            ServerManager.Instance!.SyncTime();
            Until(() => UtilityGame.haveTimeServer, where: home);
            bool? isKept = null;
            SaveCloudManager.Instance.BackupAllData(() => isKept = true, () => isKept = false);
            Until(() => isKept != null, where: home);
            Assert.True(isKept);
            // This marks the game as cheated on the current server, which the next visit in the
            // list checks for.
            ServerManager.Instance.GetErrorCode((int)ErrorCode.Cheated);
        }
    }

    /// <summary>Otherwise an old game would seem to be the one played last.</summary>
    [Fact]
    public void Opening_a_game_does_not_change_when_it_was_played()
    {
        Play(from, Old, level: 81);
        using var home = CreateOtherGame(from);
        GameParts.Register(home);
        home.Clock.Calendar = () => evening.AddDays(3);
        Hub.LoadPlayerCreated();
        Hub.StartTimeSlotPlay();
        // Three days have passed on the calendar, but opening the game and starting the play time
        // leave the old date. It changes only after the game has run for a while, here up to 300
        // seconds.
        Assert.Equal(evening, SavedGameInfo.OfThisOne.At);
        while (home.Clock.RealNow < 300) home.Update();
        Assert.Equal(evening.AddDays(3), SavedGameInfo.OfThisOne.At);
    }

    /// <summary>
    /// Level comes first: 82 from day 1 beats 1 from day 2. With equal levels the later day wins,
    /// so 82 on day 2 beats 82 on day 1.
    /// </summary>
    [Theory]
    [InlineData(82, 1, 82, 2, true)]
    [InlineData(82, 2, 82, 1, false)]
    [InlineData(82, 1, 1, 2, false)]
    [InlineData(1, 2, 82, 1, true)]
    public void Game_with_more_progress_is_preselected(int here, int hereDay, int there, int thereDay, bool isThere)
    {
        static SavedGameInfo Face(int level, int day) => new(0, Old, level, evening.AddDays(day), "");
        var question = PopupManager.Instance.Popup<ControlUIWhichGame>();
        Assert.True(question.Ask(Face(here, hereDay), Face(there, thereDay), () => { }, () => { }));
        var view = question.Get<WhichGameView>()!;
        // The preselected game is the button that has the first focus when the window opens.
        Assert.Same(isThere ? view.There : view.Here, view.Window.FirstFocus);
    }
}
