using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Updates the player's premium tier and pays its daily gift, on each visit to the main menu and on each new day. A red dot marks a new
/// tier.</summary>
sealed class MembershipMenuModule : MenuModule
{
    static GameManager Hub => GameManager.Instance;

    public override void OnMenuOpened()
    {
        Hub.TrySetPremiumUser();
        UpdateDots();
        CountToTimeController.EverySecond(who: null, ShowGift);
    }

    /// <summary>Shows a gift that was already paid, for example after a purchase in another window.</summary>
    static void ShowGift()
    {
        if (GameCounter.Instance.PendingGiftAnnouncement is not { Count: > 0 } gift
            || PanelController.Instance == null || !PopupManager.Instance.IsAllPopupClose) return;
        GameCounter.Instance.PendingGiftAnnouncement = [];
        Hub.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(new() { allItem = gift }, title: UtilityGame.GetLocalizeMember(Hub.GetMaxPremiumUser()),
                descriptions: UtilityGame.NotificationRecieved, isKeepParent: true));
    }

    public override void OnTimeKnown(DateTime now) => Hub.TrySetPremiumUser();       // the daily gift depends on the server time

    public override void UpdateDots() => Menu.SetDot(TypeWindowInMainMenu.PremiumUser, Hub is { isFirstGame: true, isNewPremiumUser: true } ? -1 : 0);
}
