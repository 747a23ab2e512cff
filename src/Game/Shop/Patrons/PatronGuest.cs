using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Gives the player what his tier brings, at every visit of the menu and on every new day. The sign under his name says that
/// something is new.</summary>
sealed class PatronGuest : MenuGuest
{
    static GameManager Hub => GameManager.Instance;

    public override void Enter()
    {
        Hub.TrySetPremiumUser();
        Look();
        CountToTimeController.EverySecond(null, ShowGift);
    }

    /// <summary>It may have come with something that was bought elsewhere.</summary>
    static void ShowGift()
    {
        if (GameCounter.Instance.GiftToTell is not { Count: > 0 } gift || PanelController.Instance == null || !PopupManager.Instance.IsAllPopupClose) return;
        GameCounter.Instance.GiftToTell = [];
        Hub.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(new() { allItem = gift }, title: UtilityGame.GetLocalizeMember(Hub.GetMaxPremiumUser()),
                descriptions: UtilityGame.NotificationRecieved, isKeepParent: true));
    }

    public override void TimeKnown(DateTime now) => Hub.TrySetPremiumUser();       // the day's gift needs the time

    public override void Look() => Street.Dot(TypeWindowInMainMenu.PremiumUser, Hub is { isFirstGame: true, isNewPremiumUser: true } ? -1 : 0);
}
