using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>The black market: ten random offers for souls or money, which can be replaced by others.</summary>
public sealed class ControlUIBlackMarket : AnimatorPanel
{
    /// <summary>Duration of the animation that lays out new offers, in seconds.</summary>
    const float DealTime = 0.7f;

    readonly MarketState desk = new();
    MarketView view = null!;
    double dealtAt = -1;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    bool IsFilling => Stage.Clock.RealNow < dealtAt + DealTime;
    public override bool CanClose => !IsFilling;

    protected override void OnCreate()
    {
        view = Object.Add<MarketView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Others.Clicked += RequestReset;
        for (int i = 0; i < view.Things.Count; i++)
        {
            int place = i;
            view.Things[i].Buy.Clicked += () => OnClickBuyItem(place);
            view.Things[i].Cell.Clicked += () => ItemGiftCode.ShowDetails(desk[place].dataItem.reward);
        }
        this.RegisterListener(EventID.BuyBlackMarketSuccess, (_, offer) => { if (offer is ItemBlackMarket bought) BuyItemIndexSucces(bought); });
        foreach (var change in new[] { EventID.ChangeSoul, EventID.ChangeGold, EventID.SpendMoney })
            this.RegisterListener(change, (_, _) => { if (IsActive) isStale = true; });
        After(1, Tick, 1);
    }

    /// <summary>Prices must be refreshed: the wallet or the player's premium level has changed.</summary>
    bool isStale;

    protected override void OnEnable()
    {
        desk.Load();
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
        if (IsActive) ShowLooks();
    }

    void FillItemMarket()
    {
        for (int place = 0; place < view.Things.Count; place++)
        {
            bool isThere = place < desk.Offers.Count;
            view.Things[place].Object.Show(isThere);
            if (!isThere) continue;
            var offer = desk[place].dataItem;
            view.Things[place].Show(Reward.Of(offer.reward), PriceOf(offer), desk.IsSold(place));
        }
        ShowLooks();
    }

    static Price PriceOf(BlackMarketData offer) => offer.StoreID != "" ? Price.Of(Store.PriceText(offer.StoreID, offer.money_price))
        : Price.In((TypeResourcesValue)offer.price.id, offer.price.value, Wallet.CheckResource(offer.price));

    void ShowLooks()
    {
        if (!desk.IsFree && desk.Price is { } price)
        {
            if (price.value > 0) view.Others.SetPrice((TypeResourcesValue)price.id, price.value, Wallet.CheckResource(price));
            else view.Others.SetFree();
        }
        // for premium players the first replacements of a day are free; they aren't counted here
        int given = MarketState.Prices.Count(price => price.value == 0), paid = Math.Max(0, desk.Paid - given), most = MarketState.Prices.Count - given;
        view.ShowDraws(paid, most, desk.IsFree || desk.Price is { value: 0 } ? null : desk.FreeIn);
        (view.Others.IsDisabled, view.Others.DisabledReason) = (!desk.IsFree && desk.Price == null, CharmUi.Text("market_draws", paid, most));
    }

    public void RequestReset()
    {
        if (IsFilling)
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            return;
        }
        if (desk.ReplaceOffers())
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
            dealtAt = Stage.Clock.RealNow;
            FillItemMarket();
            view.Deal();
        }
        else if (desk.Price is { } price) CharmMessages.OfferMissing(price);
    }

    // ---- buying

    void OnClickBuyItem(int place)
    {
        if (IsFilling || desk.IsSold(place)) return;
        var offer = desk[place];
        var (reward, price) = (offer.dataItem.reward, offer.dataItem.price);
        bool isForMoney = offer.dataItem.StoreID != "";
        if (!isForMoney && !Wallet.CheckResource(price)) CharmMessages.OfferMissing(price);
        else if (Wallet.Inventory.IsFullSlot(reward.type)) CharmMessages.ReportFullInventory(reward.type);
        else if (isForMoney) PurchaseService.Instance.Buy(offer);
        else ExpensivePurchase.Ask(price, Reward.Of(reward).Name, () =>
        {
            if (Wallet.CheckResource(price) && !desk.IsSold(place)) Wallet.BuyItembyIngameMoneySuccess(offer, price);
        });
    }

    void BuyItemIndexSucces(ItemBlackMarket offer)
    {
        if (!IsActive) desk.Load();
        if (desk.Sell(offer) && IsActive) view.Things[offer.indexOnShop].Stamp();
    }
}
