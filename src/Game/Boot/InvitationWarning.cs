using Krelo.Engine;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Warns a player who was invited to a server if it doesn't answer or no longer accepts the invitation.</summary>
public sealed class InvitationWarning(Action finished)
{
    /// <summary>Number of failed attempts before the warning, because the server may just be restarting; and number of checks between later attempts.</summary>
    const int FailuresBeforeWarning = 2, ChecksBetweenAttempts = 12;

    ErrorCode? answer;
    bool isAsking, isWarned;
    int failures, checksToSkip;

    public void Check()
    {
        if (answer == ErrorCode.Success || ServerManager.Instance is not { IsRemote: true } server) finished();
        else if (answer == ErrorCode.Server_Error_Pass)
        {
            if (TryWarn("invitation_void", Folders.Data)) finished();
        }
        else if (failures >= FailuresBeforeWarning && !isWarned) isWarned = TryWarn("server_unfound", Config.Instance.PvpHost);
        else if (!isAsking && --checksToSkip < 0)
        {
            isAsking = true;
            server.CheckPassword(code =>
            {
                answer = code;
                isAsking = false;
                failures = code == ErrorCode.Disconnect ? failures + 1 : 0;
                if (isWarned) checksToSkip = ChecksBetweenAttempts;
            });
        }
    }

    static bool TryWarn(string key, string where) =>
        SaveWarning.CanInterrupt && PopupManager.Instance.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString(key), TypedText.Escape(where)));
}
