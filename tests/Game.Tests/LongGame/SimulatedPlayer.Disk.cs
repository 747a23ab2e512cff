using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Tests.LongGame;

// Simulates the loss of the disk, on two days. Only the account and the backup on the server are left.
sealed partial class SimulatedPlayer
{
    static readonly int[] diskLossDays = [3, 17];

    /// <summary>Expected content of the backup; null while the disk is intact.</summary>
    List<string>? expectedBackup;

    static List<string> GetBackupContent()
    {
        var all = new AllDataSaving();
        all.InitData();
        // leave out the last entry, which depends on the current time
        return [.. all.listDataSaving.SkipLast(1).SelectMany(part => part.value.Split(',').Select(entry => $"{part.key}: {entry}"))];
    }

    void MakeBackup()
    {
        var player = Hub.dataPlayerCreated;
        Open(TypeWindowInMainMenu.Login);
        stage.Find<AccountView>()!.BackUp.Click();
        RunFor(0.5f);
        var before = player.timeBackupData;
        var made = new TimeInGame(UtilityGame.serverNow!.Value);
        Popups.controlNotification.ClickBtnYes();
        player.timeBackupData = made;                      // the backup contains this time; stamina and gifts depend on it
        var sent = GetBackupContent();
        player.timeBackupData = before;
        Until(() => player.timeBackupData != before && !Popups.controlUIWaiting.IsWaiting, "the copy");
        HandlePopups();
        GoHome();
        expectedBackup = sent;
    }

    void LoseDisk()
    {
        foreach (var path in Directory.GetFileSystemEntries(folder))
            if (Directory.Exists(path)) Directory.Delete(path, true);
            else if (Path.GetFileName(path) is not ("account.json" or Invitation.FileName)) File.Delete(path);
    }

    /// <summary>Restores the backup when the game offers it at the start, and checks that it is complete.</summary>
    void RestoreBackup()
    {
        Assert.Empty(Hub.dataPlayerCreated.listPlayerCreated);
        Until(() => stage.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, "the title of a new game");
        Until(() => !Popups.IsAllPopupClose, "the question for his language");
        Popups.CloseSelectLanguagePopup();
        Until(() => Popups.IsAllPopupClose, "the title again");
        stage.Service<Input>().Tap(Key.Space);
        var question = Popups.Popup<ControlUIWhichGame>();
        Until(() => question.IsOpen, "the question whether he wants his game back");
        RunFor(0.6f);
        question.Get<WhichGameView>()!.There.Click();
        Until(() => Hub.dataPlayerCreated.listPlayerCreated.Count > 0, "his game");
        Assert.Equal(expectedBackup, GetBackupContent());
        expectedBackup = null;
        RunFor(3);
        Diary.AddAction("**a new disk, and everything is there**");
    }
}
