using Krelo.Boot;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Tests;

// His disk dies twice in these weeks. All that is left to him is the account, and the copy at the far end.
sealed partial class Regular
{
    static readonly int[] diskDies = [3, 17];
    /// <summary>The time since his last gift goes on while the copy is made.</summary>
    const string SinceGift = "\"tlr\"";

    /// <summary>His game as the far end keeps it; null while his disk is whole.</summary>
    List<string>? copied;

    static List<string> Copied()
    {
        var all = new AllDataSaving();
        all.InitData();
        return [.. all.listDataSaving.SkipLast(1)                               // that is of the moment, not of the game
            .SelectMany(part => part.value.Split(',').Where(entry => !entry.Contains(SinceGift)).Select(entry => $"{part.key}: {entry}"))];
    }

    void KeepCopy()
    {
        var before = Hub.dataPlayerCreated.timeBackupData;
        Open(TypeWindowInMainMenu.Login);
        stage.Find<AccountView>()!.BackUp.Click();
        Pass(0.5f);
        Popups.controlNotification.ClickBtnYes();
        Until(() => Hub.dataPlayerCreated.timeBackupData != before && !Popups.controlUIWaiting.IsWaiting, "the copy");
        Attend();
        GoHome();
        copied = Copied();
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
        stage.Service<Input>().Tap(Key.Space);
        Until(() => Popups.IsNotificationOpening, "the question whether he wants his game back");
        Pass(0.6f);
        Popups.controlNotification.ClickBtnYes();
        Until(() => Hub.dataPlayerCreated.listPlayerCreated.Count > 0, "his game");
        Assert.Equal(copied, Copied());
        copied = null;
        Pass(3);
        Diary.Did("**a new disk, and everything is there**");
    }
}
