/*
 * Hands out purchased goods and records the purchase. An IAPSuccess overload calls the matching
 * BuySuccess or BuyItemValueSuccess method, which gives the goods, adds to the money spent where
 * that applies, and usually posts an event; after that the overload raises the stored counter and
 * logs. Rewards that can't be given surface as an exception from ThrowUnlessGiven, which skips the
 * recording that follows. Purchases with game currencies use some of the same overloads with
 * isSpendMoney false.
 */
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>An offer on the black market.</summary>
public class ItemBlackMarket
{
    /// <summary>
    /// Starts as a blank row instead of null, so its fields can be read before an offer is
    /// assigned.
    /// </summary>
    public BlackMarketData dataItem = new();
    public bool isBought;
    /// <summary>Index on the displayed market; -1 while it isn't displayed.</summary>
    public int indexOnShop = -1;
}

// Delivery of purchases. If one throws, nothing is counted, and the store has to keep the purchase and try again.
public sealed partial class ResourcesUtil
{
    /// <summary>
    /// Looked up at each use, so reads and writes go to the service of the stage that is current at
    /// that moment.
    /// </summary>
    static Settings Settings => Stage.Current.Service<Settings>();

    // ---- completed purchases

    public void IAPSuccess(ShopItemValue? item, bool isSpendMoney)
    {
        if (item == null) return;
        // Gold has two names here: it is logged as Gold but counted as Coin. A gold pack with id 3
        // raises the counters that end in "Coin" and "Coin3" and is logged as Gold with 3. Both
        // names must stay as they are for stored counts to be found again.
        var (kind, tab) = item.typeBuy switch
        {
            TypeItemSell.Soul => (ItemTypeBuy.Soul, ItemTypeBuy.Soul),
            TypeItemSell.Skip => (ItemTypeBuy.Skip, ItemTypeBuy.Skip),
            TypeItemSell.Gold => (ItemTypeBuy.Gold, ItemTypeBuy.Coin),
            _ => (ItemTypeBuy.Stamina, ItemTypeBuy.Stamina),
        };
        // Stamina leaves early: it is never doubled, and neither its counters nor the purchase log
        // are touched.
        if (kind == ItemTypeBuy.Stamina)
        {
            BuyItemValueSuccess(item, isSpendMoney, 1);
            return;
        }
        var key = UtilityGame.PurchaseMoneyCount + tab;
        // Read before the delivery and written after it, so a delivery that throws leaves the
        // doubling available for the next try.
        int before = Settings.GetInt(key);
        BuyItemValueSuccess(item, isSpendMoney, before == 0 ? 2 : 1);     // the first pack of each kind is doubled
        Settings.SetInt(key, before + 1);
        SetPrefBuyItemByID(tab, item.id);
        if (isSpendMoney) LogBuyItem(kind, item.id);       // some rows are paid with souls
    }

    /// <summary>The costume belongs to its own hero, whichever is selected.</summary>
    public void IAPSuccess(SkinData? item, int heroId, bool isSpendMoney)
    {
        if (item == null) return;
        BuySuccessSkin(item.PlayerId, item, isSpendMoney, isBuy: true);
        // The counter uses the costume id alone, while the log adds the hero: costume 3 of hero 2
        // is logged as 3 + 2 * 1000 = 2003. The two parts stay distinct as long as costume ids are
        // below 1000.
        Count(ItemTypeBuy.Skin, item.Id, isSpendMoney, item.Id + item.PlayerId * 1000);
    }

    public void IAPSuccess(LimitedOfferData? item)
    {
        if (item == null) return;
        BuySuccessLimitedOffer(item, isSpendMoney: true);
        Count(ItemTypeBuy.LimitedOffer, item.id);
    }

    public void IAPSuccess(PackageData? item)
    {
        if (item == null) return;
        BuySuccessPackage(item, isSpendMoney: true);
        Count(ItemTypeBuy.Package, item.id);
    }

    public void IAPSuccess(InvestmentData? item, int subId)
    {
        if (item == null) return;
        BuySuccessInvesment(item, subId, isSpendMoney: true);
        // The counter is kept per investment; subId goes only into the record that
        // BuySuccessInvesment adds.
        Count(ItemTypeBuy.Invesment, item.Id);
    }

    public void IAPSuccess(PurchaseHeroData? item, bool isSpendMoney)
    {
        if (item == null) return;
        BuySuccessHero(item, isSpendMoney);
        Count(ItemTypeBuy.Hero, item.HeroId, isSpendMoney, item.HeroId);
    }

    public void IAPSuccess(ItemBlackMarket item, bool isSpendMoney)
    {
        BuySuccessItemOnBlackMarket(item, isSpendMoney);
        // Counted for either way of paying, whereas the log below is for real money.
        SetPrefBuyItemByID(ItemTypeBuy.ItemOnBlackMarket, item.dataItem.id);
        if (isSpendMoney && item.dataItem.StoreID != "") LogBuyItem(ItemTypeBuy.ItemOnBlackMarket, item.dataItem.id);
    }

    public void IAPSuccess(GrowUpData? item)
    {
        if (item == null) return;
        BuySuccessGrowUp(item, isSpendMoney: true);
        Count(ItemTypeBuy.GrowUp, item.Id);
    }

    public void IAPSuccess(StarterPackageData? item)
    {
        if (item == null) return;
        BuySuccessStartedPackage(item, isSpendMoney: true);
        // There is one starter pack, so its counter has the fixed index 0, and the log gets -1 for
        // "no index".
        SetPrefBuyItemByID(ItemTypeBuy.StartedPackage, 0);
        LogBuyItem(ItemTypeBuy.StartedPackage, -1);
    }

    public void IAPSuccess(AdvancePackData? item)
    {
        if (item == null) return;
        BuySuccessAdvancePackage(item, isSpendMoney: false);
        SetPrefBuyItemByID(ItemTypeBuy.AdvancePackage, 0);
        LogBuyItem(ItemTypeBuy.AdvancePackage, -1);
    }

    public void IAPSuccess(ItemShopAccessoriesData item, bool isSpendMoney)
    {
        BuySuccessItemShopAccessories(item, isSpendMoney);
        SetPrefBuyItemByID(ItemTypeBuy.ItemShopAccessories, item.id);
        if (isSpendMoney) LogBuyItem(ItemTypeBuy.ItemShopAccessories, item.id);
    }

    public void IAPSuccess(FirstPurchaseData item, bool isSpendMoney)
    {
        BuySuccessFirstPurchasePackage(item, isSpendMoney: false);
        SetPrefBuyItemByID(ItemTypeBuy.FirstPurchasePackage, 0);
        if (isSpendMoney) LogBuyItem(ItemTypeBuy.FirstPurchasePackage, 0);
    }

    // ---- delivery

    static void Spend(bool isSpendMoney, float price)
    {
        // Purchases with game currencies and free deliveries pass false, which keeps them out of
        // the sum of money spent.
        if (isSpendMoney) GameCounter.Instance.AddSpendMoney(price);
    }

    /// <summary>
    /// AddResource logs an error and returns false, which a caller could overlook. Turning that
    /// into an exception stops the price, the event and the counters that come after it.
    /// </summary>
    static void ThrowUnlessGiven(bool given, string what)
    {
        if (!given) throw new InvalidOperationException($"{what} could not be handed out.");
    }

    /// <summary>Delivers all items or throws, so that the store can try again.</summary>
    void Deliver(ItemGroup data, string what) =>
        ThrowUnlessGiven((data.pu <= 0 || ContainStat(TypeResources.PowerUp)) && data.allItem.TrueForAll(CanGive) && ReceiveItem(data), what);

    public void BuyItemValueSuccess(ShopItemValue item, bool isSpendMoney, float multiValue)
    {
        // The bonus is multiplied too: 100 with a bonus of 20 gives 240 for a first pack and 120
        // later. The cast cuts off any fraction.
        int amount = (int)((item.value + item.bonus) * multiValue);
        // The default is gold here but stamina in IAPSuccess, so a new kind of TypeItemSell needs
        // its own arm in both switches.
        var (currency, tab) = item.typeBuy switch
        {
            TypeItemSell.Soul => (TypeResourcesValue.Soul, TypeTabShop.Soul),
            TypeItemSell.Skip => (TypeResourcesValue.Skip, TypeTabShop.Skip),
            TypeItemSell.Stamina => (TypeResourcesValue.Stamina, TypeTabShop.Stamina),
            _ => (TypeResourcesValue.Gold, TypeTabShop.Gold),
        };
        ThrowUnlessGiven(AddResource(TypeResources.Resources, (int)currency, amount, save: true), item.name);
        Statistics.Instance.LogBuyShopItem(tab, item.id);
        // The pattern is "Soul or Skip" as a whole, so isSpendMoney applies to both. Gold and
        // stamina packs add nothing to the money spent.
        Spend(isSpendMoney && item.typeBuy is TypeItemSell.Soul or TypeItemSell.Skip, item.price);
        // Listeners get the amount really added, with bonus and doubling, not the value in the
        // table.
        this.PostEvent(EventID.BuyMoneySuccess, new Item(TypeResources.Resources, (int)currency, amount));
    }

    public void BuySuccessSkin(int heroId, SkinData data, bool isSpendMoney, bool isBuy)
    {
        Log.Info("BuySkinDone = skinId: " + data.Id);
        Spend(isSpendMoney, ObjectDataHelper.GetDataSkin(data.Id, heroId)?.Price ?? 0);
        Hub.SetSkinOwned(heroId, data.Id);
        // A restore brings back costumes bought earlier, so the player isn't told about a new
        // purchase; the event below is still posted to listeners.
        if (!ProfileNeeds.Instance.isRestore) ProfileNeeds.Instance.OpenNotification(UtilityGame.NotificationBuySkinSucces);
        this.PostEvent(EventID.BuySkinSuccess);
    }

    public void BuySuccessPackage(PackageData data, bool isSpendMoney)
    {
        // Deliver checks the power-ups and each item before adding the first. Adding a list keeps
        // whatever succeeded, so without that check a failure halfway would leave goods behind,
        // and the store's next try would give them again.
        Deliver(data, data.name);
        Spend(isSpendMoney, data.price);
        Statistics.Instance.LogBuyShopItem(TypeTabShop.Package, data.id);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        Log.Info("BuyPackageDone");
        this.PostEvent(EventID.BuyPackageSuccess, data);
    }

    public void BuySuccessLimitedOffer(LimitedOfferData data, bool isSpendMoney)
    {
        ThrowUnlessGiven(AddResource(data.reward, save: true), $"Limited offer {data.id}");
        Spend(isSpendMoney, data.price);
        Statistics.Instance.LogBuyShopItem(TypeTabShop.LimitedOffer, data.id);
        this.PostEvent(EventID.BuyLimitedOfferSuccess, data);
    }

    public void BuySuccessItemOnBlackMarket(ItemBlackMarket data, bool isSpendMoney)
    {
        // The reward is saved at once, and a failure throws before the money is counted or
        // listeners hear of the purchase.
        ThrowUnlessGiven(AddResource(data.dataItem.reward, save: true), $"Market offer {data.dataItem.id}");
        Spend(isSpendMoney, data.dataItem.money_price);
        this.PostEvent(EventID.BuyBlackMarketSuccess, data);
    }

    public void BuySuccessInvesment(InvestmentData data, int subIdData, bool isSpendMoney)
    {
        Spend(isSpendMoney, data.Price);
        // The current time can be null. The investment is then recorded with TimeInGame.Never, so
        // the purchase isn't lost for want of a time.
        Hub.AddInvestment(new(data.Id, subIdData, -1, UtilityGame.currentTimeServerTimeZoneZero is { } now ? new(now) : TimeInGame.Never));
        this.PostEvent(EventID.BuyInvesmentSuccess);
    }

    public void BuySuccessRemoveAds(bool isSpendMoney)
    {
        Hub.RemoveAdInGame();
        this.PostEvent(EventID.BuySuccessRemoveAds);
    }

    public void BuySuccessHero(PurchaseHeroData data, bool isSpendMoney)
    {
        Hub.BuyHeroComplete(data.HeroId);
        Spend(isSpendMoney, data.PriceCsv);
    }

    public void BuySuccessGrowUp(GrowUpData data, bool isSpendMoney)
    {
        // If the id opens no package, no money is counted and no event is posted.
        if (!OpenGrowUp(data.Id)) return;
        Spend(isSpendMoney, data.Price);
        this.PostEvent(EventID.BuyGrowUpSuccess, data.Id);
    }

    static bool OpenGrowUp(int id)
    {
        // The two packages have separate flags, 0 for the first and 1 for the one with Skip in its
        // names. A third would need its own flag and a change to this check.
        if (id is not (0 or 1)) return false;
        // The flags live in the record of the current hero, so without one there is nowhere to
        // note the purchase. Throwing lets the store try again later.
        var record = Hub.currentDataPlayer ?? throw new InvalidOperationException("A package that pays with each level needs a hero.");
        if (id == 0) record.isBoughtGrowUpPackage = true;
        else
        {
            record.isBoughtGrowUpPackageSkip = true;
            // The key ends with the selected slot, so each slot has its own mark.
            Settings.SetInt(UtilityGame.KeyGrowUpSkipIsShort + Hub.selectedSlotId, UtilityGame.TRUE);
        }
        // The flag is only in memory until this save, so it must come after both branches.
        Hub.SaveDataPlayer();
        return true;
    }

    public void BuySuccessStartedPackage(StarterPackageData data, bool isSpendMoney)
    {
        Deliver(data.rewardData, "The starter pack");
        // Marked as bought once Deliver has returned; if it throws, the pack stays available and
        // its price isn't counted.
        Settings.SetInt(UtilityGame.KeyIsBoughtStarterPackage, UtilityGame.TRUE);
        Spend(isSpendMoney, ObjectDataManager.Instance.starterPackageData.price);
        this.PostEvent(EventID.BuyStartedPackageSuccess);
    }

    public void BuySuccessAdvancePackage(AdvancePackData data, bool isSpendMoney)
    {
        Deliver(data.rewardData, $"Hero pack {data.id}");
        this.PostEvent(EventID.BuyAdvancePackageSuccess, data);
    }

    public void BuySuccessItemShopAccessories(ItemShopAccessoriesData data, bool isSpendMoney)
    {
        // Gives count pieces of one table item; type and idItem together say which, as an id alone
        // doesn't tell the kind.
        ThrowUnlessGiven(AddResource(data.type, data.idItem, data.count, save: true), $"Shop item {data.id}");
        Spend(isSpendMoney, data.money_price);
        this.PostEvent(EventID.BuyItemShopAccessoriesSuccess, data);
    }

    public void BuySuccessFirstPurchasePackage(FirstPurchaseData data, bool isSpendMoney)
    {
        // The event follows the delivery, so listeners already find the rewards in the profile.
        Deliver(data.rewards, "The pack of the first purchase");
        this.PostEvent(EventID.BuyFirstPurchasePackageSuccess, data);
    }
}
