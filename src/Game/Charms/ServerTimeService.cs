using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Requests the server time before an action with a random outcome. The action, payment included, runs only after the answer.</summary>
public class ServerTimeService
{
    /// <summary>Seconds until a waiting message appears, and until an unanswered request times out.</summary>
    const float MessageDelay = 0.25f, Timeout = 45;

    double askedAt = -Timeout;
    int requestNumber;

    public static ServerTimeService Instance => Stage.Current.Service<ServerTimeService>();

    /// <summary>Requests the server time. The answer is the time as a text, or an empty text without a connection.</summary>
    protected virtual void GetTime(Action<string> answer)
    {
        if (ServerManager.Instance is { } server) server.GetTime(answer);
        else answer("");
    }

    /// <summary>Runs an action as soon as the server time is known. Without a connection, tells the player. Ignored while another request is pending.</summary>
    /// <param name="requester">The action is dropped if this component isn't active any more when the answer arrives.</param>
    public void Request(Component requester, Action<DateTime> then)
    {
        double now = Stage.Current.Clock.RealNow;
        if (now < askedAt + Timeout) return;
        askedAt = now;
        int question = ++requestNumber;
        bool isShown = false;
        requester.After(MessageDelay, () =>
        {
            if (question != requestNumber || askedAt < 0) return;
            isShown = true;
            PopupManager.Instance.OpenWaiting(CharmUi.Text("waiting"));
        });
        GetTime(text =>
        {
            if (question != requestNumber) return;
            askedAt = -Timeout;
            void Go()
            {
                if (!requester.IsActive) return;
                if (text == "")
                {
                    PopupManager.Instance.OpenNotification(CharmUi.Text("internet_required"));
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

    /// <summary>Updates the cloud backup after a random outcome, so that players can't restore an older backup to try again.</summary>
    static void BackUp()
    {
        string? account = GameManager.Instance.dataPlayerCreated.GetIdAccount();
        if (SocialManager.Instance is { IsLogin: true } && account != null && account == Stage.Current.Service<Settings>().GetText(UtilityGame.KeyIdUser))
            SaveCloudManager.Instance?.AutoBackupData(successCallBack: null, failedCallBack: null);
    }
}
