/*
 * Forwards calls from the online code to the game's singleton managers and keeps no state itself.
 * OpenWaiting shows the waiting window; CloseWaiting or AfterWaiting later closes it and may hand
 * over a follow-up step.
 */
using Krelo.Events;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Gives the Online folder access to popups and services of the folders above it.</summary>
sealed class GameOnlineNeeds : OnlineNeeds
{
    static PopupManager Popups => PopupManager.Instance;

    public override void OpenWaiting() => Popups.OpenWaiting(Localize.GetLocalizedString("waiting"));
    /// <summary>
    /// With a null text the window closes without a follow-up, and yes is dropped. Otherwise the
    /// notification is passed as a callback of the closing, not opened directly beside it.
    /// </summary>
    public override void CloseWaiting(string? text, Action? yes) =>
        Popups.CloseWaiting(text == null ? null : () => Popups.OpenNotification(text, yes, isYesNo: true));
    public override void AfterWaiting(Action then) => Popups.CloseWaiting(then);
    public override bool AskWhichGame(SavedGameInfo thisOne, SavedGameInfo other, Action keepLocal, Action restoreRemote) =>
        Popups.Popup<ControlUIWhichGame>().Ask(thisOne, other, keepLocal, restoreRemote);
    public override void Notify(string text) => Popups.OpenNotification(text, isYesNo: true);

    public override bool IsLoggedIn => SocialManager.Instance.IsLogin;

    public override (bool Likes, bool Joined, bool CanReceive) PageRewards
    {
        // Getter and setter match the values by position, so both lists must keep the order of the
        // tuple.
        get => (FBManager.Instance.IsLike, FBManager.Instance.IsJoinGroup, FBManager.Instance.IsCanReceive);
        set => (FBManager.Instance.IsLike, FBManager.Instance.IsJoinGroup, FBManager.Instance.IsCanReceive) = value;
    }

    public override void CountBackup(bool isSuccess) => AnalyticManager.Instance.LogBackUpdata(isSuccess);
    public override void CountRestore(bool isSuccess) => AnalyticManager.Instance.LogRestoreData(isSuccess);
    public override void RestorePurchases() => IAPManager.Instance.RestorePurchases();
    public override void GameChanged()
    {
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        WinterQuests.ClearCache();
    }
}
