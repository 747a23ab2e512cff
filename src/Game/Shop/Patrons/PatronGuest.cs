using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Updates the player's premium tier and pays its daily gift, on each visit to the main menu and on each new day. A red dot marks a new
/// tier.</summary>
sealed class PatronGuest : MenuGuest
{
    static GameManager Hub => GameManager.Instance;

    public override void Enter()
    {
        Hub.TrySetPremiumUser();
        Look();
        CountToTimeController.EverySecond(null, ShowGift);
    }

    /// <summary>Shows a gift that was already paid, for example after a purchase in another window.</summary>
    static void ShowGift()
    {
        if (GameCounter.Instance.GiftToTell is not { Count: > 0 } gift || PanelController.Instance == null || !PopupManager.Instance.IsAllPopupClose) return;
        GameCounter.Instance.GiftToTell = [];
        Hub.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(new() { allItem = gift }, title: UtilityGame.GetLocalizeMember(Hub.GetMaxPremiumUser()),
                descriptions: UtilityGame.NotificationRecieved, isKeepParent: true));
    }

    public override void TimeKnown(DateTime now) => Hub.TrySetPremiumUser();       // the daily gift depends on the server time

    public override void Look() => Street.Dot(TypeWindowInMainMenu.PremiumUser, Hub is { isFirstGame: true, isNewPremiumUser: true } ? -1 : 0);
}
