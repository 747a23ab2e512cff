using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Tests.LongGame;

// His disk dies twice in these weeks. All that is left to him is the account, and the copy at the far end.
sealed partial class Regular
{
    static readonly int[] diskDies = [3, 17];

    /// <summary>His game as the far end keeps it; null while his disk is whole.</summary>
    List<string>? copied;

    static List<string> Copied()
    {
        var all = new AllDataSaving();
        all.InitData();
        // the last is of the moment, not of the game
        return [.. all.listDataSaving.SkipLast(1).SelectMany(part => part.value.Split(',').Select(entry => $"{part.key}: {entry}"))];
    }

    void KeepCopy()
    {
        var player = Hub.dataPlayerCreated;
        Open(TypeWindowInMainMenu.Login);
        stage.Find<AccountView>()!.BackUp.Click();
        Pass(0.5f);
        var (before, made) = (player.timeBackupData, new TimeInGame(UtilityGame.serverNow!.Value));
        Popups.controlNotification.ClickBtnYes();
        player.timeBackupData = made;                      // the copy knows it, and tea and gifts don't wait until it has arrived
        var sent = Copied();
        player.timeBackupData = before;
        Until(() => player.timeBackupData != before && !Popups.controlUIWaiting.IsWaiting, "the copy");
        Attend();
        GoHome();
        copied = sent;
    }

    void LoseDisk()
    {
        foreach (var path in Directory.GetFileSystemEntries(folder))
            if (Directory.Exists(path)) Directory.Delete(path, true);
            else if (Path.GetFileName(path) is not ("account.json" or ServerCard.FileName)) File.Delete(path);
    }

    /// <summary>He is asked before anything else, and has everything again.</summary>
    void FetchGame()
    {
        Assert.Empty(Hub.dataPlayerCreated.listPlayerCreated);
        Until(() => stage.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, "the title of a new game");
        Until(() => !Popups.IsAllPopupClose, "the question for his language");
        Popups.CloseSelectLanguagePopup();
        Until(() => Popups.IsAllPopupClose, "the title again");
        stage.Service<Input>().Tap(Key.Space);
        var question = Popups.Popup<ControlUIWhichGame>();
        Until(() => question.IsOpen, "the question whether he wants his game back");
        Pass(0.6f);
        question.Get<WhichGameView>()!.There.Click();
        Until(() => Hub.dataPlayerCreated.listPlayerCreated.Count > 0, "his game");
        Assert.Equal(copied, Copied());
        copied = null;
        Pass(3);
        Diary.Did("**a new disk, and everything is there**");
    }
}
