using Krelo.Engine;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Tells whoever was invited to a server that it no longer knows his invitation: he would have neither friends nor copies there, and no idea why.</summary>
public sealed class InvitationWarning(Action finished)
{
    bool? isGood;
    bool isAsking;

    public void Check()
    {
        if (isGood == true || ServerManager.Instance is not { IsGuest: true } server) finished();
        else if (isGood == false)
        {
            var words = UtilityGame.Format(Localize.GetLocalizedString("invitation_void"), TypedText.Guard(Folders.Data));
            if (SaveWarning.IsCalm && PopupManager.Instance.OpenNotification(words)) finished();
        }
        else if (!isAsking)
        {
            isAsking = true;
            server.AskIfInvited(answer => (isGood, isAsking) = (answer, false));
        }
    }
}
