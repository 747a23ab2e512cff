/*
 * Shows the offers held by MarketState on the cards of a MarketView and turns clicks into
 * purchases or replacements. Enabling the window loads the state and fills the cards; later wallet
 * changes only set a flag, and the next update refills them. A purchase goes through the store or
 * through a confirmed wallet payment, and the offer is marked as sold only when
 * BuyBlackMarketSuccess arrives. While new offers are being laid out, buying, replacing and
 * closing are blocked.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>The black market: ten random offers for souls or money, which can be replaced by others.</summary>
public sealed class ControlUIBlackMarket : AnimatorPanel
{
    /// <summary>Duration of the animation that lays out new offers, in seconds.</summary>
    const float NewOffersSeconds = 0.7f;

    readonly MarketState market = new();
    MarketView view = null!;
    /// <summary>
    /// Clock time of the last replacement. The initial -1 puts the end of the animation at -0.3,
    /// before any clock time from zero on, so the window doesn't start out blocked.
    /// </summary>
    double newOffersAt = -1;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>
    /// After a replacement at 10.0 this holds until 10.7.
    /// </summary>
    bool IsFilling => Stage.Clock.RealNow < newOffersAt + NewOffersSeconds;
    public override bool CanClose => !IsFilling;

    protected override void OnCreate()
    {
        view = Object.Add<MarketView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.ReplaceOffers.Clicked += RequestReset;
        for (int i = 0; i < view.OfferCards.Count; i++)
        {
            // Each handler needs its own copy; the loop variable is shared and would equal the
            // card count by the time of a click.
            int place = i;
            view.OfferCards[i].Buy.Clicked += () => OnClickBuyItem(place);
            // Looks the offer up at the time of the click, so the handler stays right after the
            // offers are replaced.
            view.OfferCards[i].Cell.Clicked += () => ItemGiftCode.ShowDetails(market[place].dataItem.reward);
        }
        this.RegisterListener(EventID.BuyBlackMarketSuccess, (_, offer) => { if (offer is ItemBlackMarket bought) BuyItemIndexSucces(bought); });
        // One purchase can raise several of these events; the flag merges them into one refill. A
        // hidden window can ignore them, since OnEnable refills the cards.
        foreach (var change in new[] { EventID.ChangeSoul, EventID.ChangeGold, EventID.SpendMoney })
            this.RegisterListener(change, (_, _) => { if (IsActive) isStale = true; });
        After(1, Tick, every: 1);
    }

    /// <summary>Prices must be refreshed: the wallet or the player's premium level has changed.</summary>
    bool isStale;

    protected override void OnEnable()
    {
        // Must come before filling: it can start a new day, drop offers that no longer exist or
        // draw new ones.
        market.Load();
        FillItemMarket();
    }

    protected override void OnUpdate()
    {
        if (!isStale) return;
        isStale = false;
        FillItemMarket();
    }

    void Tick()
    {
        if (IsActive) ShowReplacement();
    }

    void FillItemMarket()
    {
        for (int place = 0; place < view.OfferCards.Count; place++)
        {
            // There can be fewer offers than cards. Spare cards are hidden and skipped, because
            // market[place] would be out of range.
            bool isThere = place < market.Offers.Count;
            view.OfferCards[place].Object.Show(isThere);
            if (!isThere) continue;
            var offer = market[place].dataItem;
            view.OfferCards[place].Show(Reward.Of(offer.reward), PriceOf(offer), market.IsSold(place));
        }
        ShowReplacement();
    }

    /// <summary>
    /// A non-empty StoreID means real money; otherwise the price is a resource, passed with whether
    /// the wallet can cover it.
    /// </summary>
    static Price PriceOf(BlackMarketData offer) => offer.StoreID != "" ? Price.Of(Store.PriceText(offer.StoreID, offer.money_price))
        : Price.In((TypeResourcesValue)offer.price.id, offer.price.value, Wallet.CheckResource(offer.price));

    void ShowReplacement()
    {
        if (!market.IsFree && market.Price is { } price)
        {
            if (price.value > 0) view.ReplaceOffers.SetPrice((TypeResourcesValue)price.id, price.value, Wallet.CheckResource(price));
            else view.ReplaceOffers.SetFree();
        }
        // for premium players the first replacements of a day are free; they aren't counted here
        int given = MarketState.Prices.Count(price => price.value == 0), paid = Math.Max(0, market.Paid - given), most = MarketState.Prices.Count - given;
        // With prices 0, 0, 50, 100 and three replacements made, given is 2, so this shows 1 of 2.
        // The countdown is left out when the next replacement costs nothing anyway.
        view.ShowReplacements(paid, most, market.IsFree || market.Price is { value: 0 } ? null : market.FreeIn);
        (view.ReplaceOffers.IsDisabled, view.ReplaceOffers.DisabledReason) = (!market.IsFree && market.Price == null, CharmUi.Text("market_draws", paid, most));
    }

    public void RequestReset()
    {
        if (IsFilling)
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            return;
        }
        // On success the state is already paid for, redrawn and saved, so only the display is left
        // to update. On failure nothing has changed.
        if (market.ReplaceOffers())
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
            newOffersAt = Stage.Clock.RealNow;
            FillItemMarket();
            view.AnimateNewOffers();
        }
        else if (market.Price is { } price) CharmMessages.OfferMissing(price);
    }

    // ---- buying

    void OnClickBuyItem(int place)
    {
        // Also stops a second click on an offer that is already sold.
        if (IsFilling || market.IsSold(place)) return;
        var offer = market[place];
        var (reward, price) = (offer.dataItem.reward, offer.dataItem.price);
        bool isForMoney = offer.dataItem.StoreID != "";
        // Funds and inventory space are checked before any payment starts, so the player isn't
        // charged for an item that has no room.
        if (!isForMoney && !Wallet.CheckResource(price)) CharmMessages.OfferMissing(price);
        else if (Wallet.Inventory.IsFullSlot(reward.type)) CharmMessages.ReportFullInventory(reward.type);
        else if (isForMoney) PurchaseService.Instance.Buy(offer);
        else ExpensivePurchase.Confirm(price, Reward.Of(reward).Name, () =>
        {
            // Checked again, since the wallet or the offer may have changed while the confirmation
            // was open.
            if (Wallet.CheckResource(price) && !market.IsSold(place)) Wallet.BuyItembyIngameMoneySuccess(offer, price);
        });
    }

    void BuyItemIndexSucces(ItemBlackMarket offer)
    {
        // A hidden window may hold old state, while another MarketState, as in HasFreeReplacement,
        // may have saved a newer one. Selling on the old state would overwrite it.
        if (!IsActive) market.Load();
        // Sell refuses an offer whose place now holds another id, so the wrong card is never
        // animated.
        if (market.Sell(offer) && IsActive) view.OfferCards[offer.indexOnShop].AnimateSale();
    }
}
