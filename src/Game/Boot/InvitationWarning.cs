using Krelo.Engine;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Tells whoever was invited to a server that it doesn't answer, or no longer knows his invitation: he would have neither
/// friends nor copies there, and no idea why.</summary>
public sealed class InvitationWarning(Action finished)
{
    /// <summary>A server that has just been started again is no news; and one that is gone is looked for only now and then.</summary>
    const int MissesToTell = 2, Rest = 12;

    ErrorCode? answer;
    bool isAsking, isTold;
    int misses, rests;

    public void Check()
    {
        if (answer == ErrorCode.Success || ServerManager.Instance is not { IsGuest: true } server) finished();
        else if (answer == ErrorCode.Server_Error_Pass)
        {
            if (Tell("invitation_void", Folders.Data)) finished();
        }
        else if (misses >= MissesToTell && !isTold) isTold = Tell("server_unfound", Config.Instance.PvpHost);
        else if (!isAsking && --rests < 0)
        {
            isAsking = true;
            server.AskIfInvited(code =>
            {
                (answer, isAsking) = (code, false);
                misses = code == ErrorCode.Disconnect ? misses + 1 : 0;
                if (isTold) rests = Rest;
            });
        }
    }

    static bool Tell(string key, string where) =>
        SaveWarning.IsCalm && PopupManager.Instance.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString(key), TypedText.Guard(where)));
}
