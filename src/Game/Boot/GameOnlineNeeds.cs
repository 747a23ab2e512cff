using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>How the connection speaks to the player.</summary>
sealed class GameOnlineNeeds : OnlineNeeds
{
    static PopupManager Popups => PopupManager.Instance;

    public override void OpenWaiting() => Popups.OpenWaiting(Localize.GetLocalizedString("waiting"));
    public override void CloseWaiting(string? text) => Popups.CloseWaiting(text == null ? null : () => Popups.OpenNotification(text, isYesNo: true));
    public override void Notify(string text) => Popups.OpenNotification(text, isYesNo: true);
    public override void Ask(string text, Action yes) => Popups.OpenNotification(text, yes, isYesNo: true);
}
