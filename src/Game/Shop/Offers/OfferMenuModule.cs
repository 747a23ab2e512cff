/*
 * Adds five offer cards when the main menu opens and keeps them current in two ways: UpdateDots
 * decides about the first-purchase and no-ads cards, and Tick, which runs every second and at the
 * end of UpdateDots, handles the three timed offers. Tick gets the remaining time of each offer
 * and passes it to Show, which updates the card and opens, refreshes or closes the window.
 * Purchase events update the cards and announce the goods with ReceiveItemData. OnMenuOpened has
 * to run first, because the cards are null until then.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Cards of the offers in the main menu, with their remaining time. Each offer also opens its window once by itself, when nothing else is
/// shown.</summary>
sealed class OfferMenuModule : MenuModule
{
    public const string NoAdsPicture = "items/charms/tea-cosy";

    /// <summary>Seconds after entering the menu in which no window opens by itself.</summary>
    const float QuietSeconds = 4;

    /// <summary>From here on the remaining time is shown in days.</summary>
    const int MaxHours = 100;

    double enteredAt;
    IMenuCard starter = null!, advance = null!, limited = null!, first = null!, noAds = null!;

    static GameManager Hub => GameManager.Instance;
    /// <summary>The daily reward hasn't been claimed. Offers wait until it is.</summary>
    static bool IsGiftWaiting => !Hub.IsCollectedDailyReward() && Hub.dataPlayerCreated.dayCollectR < ObjectDataManager.Instance.listItemDaily.Count;

    public override void OnMenuOpened()
    {
        enteredAt = Stage.Current.Clock.RealNow;
        first = Menu.AddCard(TypeWindowInMainMenu.FirstPurchase, "items/shop/first-coin", "first_purchase");
        starter = Menu.AddCard(TypeWindowInMainMenu.StarterPackage, "items/shop/starter_0", "card_starter");
        advance = Menu.AddCard(TypeWindowInMainMenu.AdvancePackage, "items/shop/starter_0", "card_hero");
        limited = Menu.AddCard(TypeWindowInMainMenu.LimitedOffer, "items/shop/package_0", "card_offer");
        noAds = Menu.AddCard(IAPManager.Instance.RemoveAd, NoAdsPicture, "card_no_films");
        Listen(EventID.BuySuccessRemoveAds, _ => UpdateDots());
        Listen(EventID.SpendMoney, _ => UpdateDots());
        Listen(EventID.BuyStartedPackageSuccess, _ => ShowPurchase(TypeWindowInMainMenu.StarterPackage, StarterOffer.Pack.rewardData, Text("starter_bundle")));
        Listen(EventID.BuyAdvancePackageSuccess, pack =>
            ShowPurchase(TypeWindowInMainMenu.AdvancePackage, ((AdvancePackData)pack!).rewardData, Text("advance_pack_title")));
        Listen(EventID.BuyFirstPurchasePackageSuccess, pack =>
            ShowPurchase(TypeWindowInMainMenu.FirstPurchase, ((FirstPurchaseData)pack!).rewards, Text("first_purchase")));
        // A payload that isn't a PackageData is ignored. None means that no window is closed.
        Listen(EventID.BuyPackageSuccess, pack => { if (pack is PackageData box) ShowPurchase(TypeWindowInMainMenu.None, box, box.Name); });
        Listen(EventID.BuyLimitedOfferSuccess, row => ShowLimitedOfferPurchase((LimitedOfferData)row!));
        CountToTimeController.EverySecond(who: null, Tick);
    }

    static void Listen(EventID id, Action<object?> action) => EventDispatcher.Instance.RegisterListener(id, (_, what) => action(what));

    public override void OnTimeKnown(DateTime now) => UpdateDots();
    public override void OnConfigLoaded() => UpdateDots();

    public override void UpdateDots()
    {
        // The no-ads card waits for the introduction of the first-purchase card too, as it has no
        // check of its own.
        bool sells = Menu.IsIntroduced(TypeWindowInMainMenu.FirstPurchase);
        SetShown(first, sells && FirstPurchaseOffer.IsOffered());
        SetShown(noAds, sells && Modes.ManagerModeBase.IsCanShowAds);              // without ads between the matches there is nothing to remove
        Tick();
    }

    static void SetShown(IMenuCard card, bool isShown)
    {
        if (card.IsShown != isShown) card.IsShown = isShown;
    }

    // ---- updated every second

    void Tick()
    {
        // Without a server time the timed cards and windows stay as they are. OnTimeKnown gets
        // here again through UpdateDots.
        if (UtilityGame.serverNow is not { } now) return;
        StarterOffer.Begin(now);
        Show<ControlUIStarterPackage>(starter, TypeWindowInMainMenu.StarterPackage, StarterOffer.Left(now), () => StarterOffer.TryAutoShow(now),
            () => StarterOffer.MarkSeen(now), (window, left) => window.UpdateTimeLabel(left));
        // Current can also change the saved state: it skips heroes the player already owns and
        // moves on from expired packs.
        var hero = AdvanceOffer.Current(now);
        if (hero is { Pack.hero: { } who } && advance.Picture != $"hero{who.id}") advance.Picture = $"hero{who.id}";
        Show<ControlUiAdvancePack>(advance, TypeWindowInMainMenu.AdvancePackage, hero?.Left,
            () => AdvanceOffer.TryAutoShow(now), () => AdvanceOffer.MarkSeen(now), (window, left) => window.UpdateTimeLabel(left));
        // Left is more than a query, because it can start or end a pack. It is evaluated before
        // Show checks whether the card is introduced, so the schedule advances even while the card
        // is hidden.
        Show<ControlUILimitedOffer>(limited, TypeWindowInMainMenu.LimitedOffer,
            LimitedOfferSchedule.Left(now), LimitedOfferSchedule.TryAutoShow, LimitedOfferSchedule.MarkSeen, (window, left) => window.UpdateTimeLabel(left));
    }

    /// <summary>
    /// Brings one offer's card and window in line with its remaining time, where null means that
    /// there is no offer. T has to be the window class that belongs to type, otherwise an open
    /// window is neither marked as seen nor updated.
    /// </summary>
    void Show<T>(IMenuCard card, TypeWindowInMainMenu type, TimeSpan? left, Func<bool> tryAutoShow, Func<bool> markSeen, Action<T,
        TimeSpan> showTime) where T : AnimatorPanel
    {
        if (!Menu.IsIntroduced(type)) return;
        SetShown(card, left != null);
        if (PanelController.Instance is not { } menu) return;
        if (left is not { } time)
        {
            if (menu.currentWindow == type) menu.CloseCurrentPopupAndOpenOrigin();         // the offer has expired
            return;
        }
        // 99.5 hours are still shown as a time, while 100 hours become 4 days, because time.Days
        // drops the remaining 4 hours.
        card.ShowStatus(time.TotalHours < MaxHours ? UtilityGame.TimeSpanToString(time) : Numerals.Plural("days_count", time.Days));
        // The order matters: tryAutoShow comes last because the hero and limited offers mark
        // themselves as seen when it returns true. If it were called before the other conditions,
        // an offer could lose its only automatic opening while the menu isn't ready.
        if (Menu.CanOpenAutomatically && Stage.Current.Clock.RealNow - enteredAt > QuietSeconds && !IsGiftWaiting && !Menu.HasReadyGift && tryAutoShow())
        {
            Menu.MarkWindowOpened();
            menu.OpenPopupAndCloseParent(type);
        }
        else if (menu.GetControllerUI(type) is T { IsOpened: true } window)
        {
            // Repeats every second while the window is open. For the hero and limited offers only
            // the first call has an effect, and for the hero offer that call starts its time.
            markSeen();                                         // opened by the player, so it doesn't open by itself any more
            showTime(window, time);
        }
    }

    // ---- after a purchase

    void ShowPurchase(TypeWindowInMainMenu window, ItemGroup goods, string title)
    {
        // Tick, called from here, may already close the window if the offer is gone. The current
        // window is therefore compared afterwards, so that a different one isn't closed.
        UpdateDots();
        if (window != TypeWindowInMainMenu.None && PanelController.Instance is { } menu && menu.currentWindow == window)
            menu.CloseCurrentPopupAndOpenOrigin();
        EventDispatcher.Instance.PostEvent(EventID.ReceiveItemData, Hub,
            new ItemDataPost(goods, isShowSkinOfAllHero: true, title, UtilityGame.NotificationRecieved, isKeepParent: true));
    }

    void ShowLimitedOfferPurchase(LimitedOfferData row)
    {
        // The sale has to be recorded before UpdateInfo, which reads idsBought to show what has
        // been bought.
        LimitedOfferSchedule.MarkSold(row);
        var menu = PanelController.Instance;
        if (menu?.GetControllerUI(TypeWindowInMainMenu.LimitedOffer) is ControlUILimitedOffer { IsOpened: true } window)
        {
            // While something is left to buy, the window stays open and is redrawn. A sold-out
            // pack closes it, but only if it is the current window.
            if (LimitedOfferSchedule.SavedState.CanBuy) window.UpdateInfo();
            else if (menu.currentWindow == TypeWindowInMainMenu.LimitedOffer) menu.CloseCurrentPopupAndOpenOrigin();
        }
        UpdateDots();
        EventDispatcher.Instance.PostEvent(EventID.ReceiveItemData, Hub,
            new ItemDataPost(new() { allItem = [row.reward] }, isShowSkinOfAllHero: false, Text($"limited_offer_{row.idPack}"),
                UtilityGame.NotificationRecieved, isKeepParent: true));
    }
}
