using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>What depends on luck is played by the clock of the far end: it is asked first, and only then anything is paid.</summary>
public class FarClock
{
    /// <summary>Seconds until the player is asked for patience, and until a question counts as forgotten.</summary>
    const float Patience = 0.25f, Most = 45;

    double askedAt = -Most;
    int asked;

    public static FarClock Instance => Stage.Current.Service<FarClock>();

    /// <summary>Answers with the time as a text, or with nothing if there is no connection.</summary>
    protected virtual void GetTime(Action<string> answer)
    {
        if (ServerManager.Instance is { } server) server.GetTime(answer);
        else answer("");
    }

    /// <summary>Goes on when the time is known. Without it the player is told why nothing happens. One question at a time.</summary>
    /// <param name="asker">Must still be there and be seen when the answer comes.</param>
    public void Ask(Component asker, Action<DateTime> then)
    {
        double now = Stage.Current.Clock.RealNow;
        if (now < askedAt + Most) return;
        askedAt = now;
        int question = ++asked;
        bool isShown = false;
        asker.After(Patience, () =>
        {
            if (question != asked || askedAt < 0) return;
            isShown = true;
            PopupManager.Instance.OpenWaiting(Props.Text("waiting"));
        });
        GetTime(text =>
        {
            if (question != asked) return;
            askedAt = -Most;
            void Go()
            {
                if (!asker.IsActing) return;
                if (text == "")
                {
                    PopupManager.Instance.OpenNotification(Props.Text("internet_required"));
                    return;
                }
                then(UtilityGame.ConvertStringTime(text));
                BackUp();
            }
            if (!isShown) { Go(); return; }
            PopupManager.Instance.controlUIWaiting.canCloseWaiting = true;
            PopupManager.Instance.CloseWaiting(Go);
        });
    }

    /// <summary>What luck has decided goes into the copy at the far end, too, or one could try again from there.</summary>
    static void BackUp()
    {
        string? account = GameManager.Instance.dataPlayerCreated.GetIdAccount();
        if (SocialManager.Instance is { IsLogin: true } && account != null && account == Stage.Current.Service<Settings>().GetText(UtilityGame.KeyIdUser))
            SaveCloudManager.Instance?.AutoBackupData(null, null);
    }
}
