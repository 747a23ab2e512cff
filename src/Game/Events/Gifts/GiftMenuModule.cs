/*
 * Keeps two gift cards of the main menu up to date and offers the welcome-back gift once the time
 * is known. OnMenuOpened creates the cards and has to run before the other callbacks, which use
 * them. UpdateDots decides from the remote configuration which cards are shown, and Tick refreshes
 * their countdowns every second.
 */
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Cards of the playing-time gifts and the new players' gifts in the main menu. Also shows the welcome-back gift.</summary>
sealed class GiftMenuModule : MenuModule
{
    IMenuCard onlineGift = null!, newPlayerGift = null!;

    public override void OnMenuOpened()
    {
        newPlayerGift = Menu.AddCard(TypeWindowInMainMenu.NewPlayerGift, "items/parcels/fat-parcel", "card_basket");
        onlineGift = Menu.AddCard(TypeWindowInMainMenu.OnlineGift, "items/parcels/small-parcel", "online_gift_title");
        CountToTimeController.EverySecond(who: null, Tick);
    }

    public override void OnConfigLoaded() => UpdateDots();

    public override void UpdateDots()
    {
        var baskets = GameManager.Instance.dataAccount.playGiftData;
        // Passes the switch on before Enable is read for the card below.
        baskets.SetState(RemoteConfigValue.Instance.EnableFeaturePlayGift);
        SetShown(onlineGift, RemoteConfigValue.Instance.EnableFeatureOnlineGift);
        SetShown(newPlayerGift, baskets.Enable && !ControlUINewPlayerGift.IsOver);
        // Fills in a card that has just appeared, without waiting for the next second.
        Tick();
    }

    static void SetShown(IMenuCard card, bool isShown)
    {
        if (card.IsShown != isShown) card.IsShown = isShown;
    }

    void Tick()
    {
        if (onlineGift.IsShown) ShowTimeLeft(onlineGift, ControlUIOnlineGift.SecondsLeft is { } seconds ? TimeSpan.FromSeconds(seconds) : null, "end");
        if (newPlayerGift.IsShown) ShowTimeLeft(newPlayerGift, ControlUINewPlayerGift.TimeLeft, otherwise: null);
    }

    static void ShowTimeLeft(IMenuCard card, TimeSpan? left, string? otherwise)
    {
        // A missing time isn't ready, since null doesn't equal Zero. So Zero shows the claim text
        // with a dot, 90 seconds show the countdown, and null shows the text of otherwise, or
        // none.
        bool ready = left == TimeSpan.Zero;
        card.DotCount = ready ? -1 : 0;
        card.ShowStatus(ready ? Localize.GetLocalizedString("claim")
            : left is { } wait ? UtilityGame.TimeSpanToString(wait)
            : otherwise == null ? null
            : Localize.GetLocalizedString(otherwise), ready);
    }

    public override void OnTimeKnown(DateTime now)
    {
        if (RemoteConfigValue.Instance.EnableFeatureRetensionGift) ControlUIGiftRetention.TryToShow(now);
        if (PanelController.Instance?.currentWindow == TypeWindowInMainMenu.GiftRetention)
            Menu.MarkWindowOpened();
        UpdateDots();
    }
}
