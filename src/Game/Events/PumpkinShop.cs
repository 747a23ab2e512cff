/*
 * Sells the fixed offers of one event and counts the purchases in a list that belongs to the
 * player's profile. ShowOn connects the shop to a stall; a click there goes to Buy, which checks
 * and asks for confirmation, and then to Purchase, which checks again, pays, counts and grants. An
 * offer is known everywhere by its index, which links the card, the offer and the purchase count.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Shop of a seasonal event, paid in pumpkins. Each offer has a purchase limit; costumes and heroes also disappear once the player owns
/// them.</summary>
sealed class PumpkinShop
{
    readonly record struct Offer(Item Thing, Item Price, int Limit)
    {
        /// <summary>
        /// Computed anew on each access, so displaying and granting each use the value of that
        /// moment.
        /// </summary>
        public Item Reward => Thing.ScaledToLevel();
    }

    /// <summary>
    /// A function and not the list itself, because restoring an event's progress puts another list
    /// into the profile.
    /// </summary>
    readonly Func<List<int>> bought;                       // returns the number of purchases, by the offer's index
    readonly Offer[] offers;
    Stall? stall;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>
    /// Each access builds a new shop that knows no stall yet, so keep the instance for as long as
    /// its stall is used. Purchase counts go by position, here the order of the table's rows.
    /// </summary>
    public static PumpkinShop Winter =>
        new([.. ObjectDataManager.Instance.dataNoelEvent.shopData.Select(row => new Offer(row.reward, row.price, row.maxBuyTimes))], () =>
            Hub.dataPlayerCreated.listNoelShopItemBuyTimes);
    /// <summary>
    /// Sorted by id, so moving rows in the table doesn't assign purchase counts to other offers;
    /// inserting an id between existing ones does.
    /// </summary>
    public static PumpkinShop Autumn =>
        new([.. ObjectDataManager.Instance.listPumkinShopData.OrderBy(row => row.id).Select(row => new Offer(row.reward, row.price, row.maxBuyTime))], () =>
            Hub.dataPlayerCreated.listHaloweenPumkinShopItemBuyTimes);

    PumpkinShop(Offer[] offers, Func<List<int>> bought)
    {
        this.offers = offers;
        this.bought = bought;
    }

    /// <summary>
    /// The list grows only with purchases, so an index past its end counts as 0.
    /// </summary>
    int TimesBought(int offer) => bought().ElementAtOrDefault(offer);

    static int HeroFor(Item costume) => costume.id < 0 ? Hub.selectedHeroId : costume.id;

    public bool IsCanBuy(int offer) => TimesBought(offer) < offers[offer].Limit && offers[offer].Reward is var reward && reward.type switch
    {
        TypeResources.Skin => !EventRewards.IsOwned(reward, reward.value),
        TypeResources.Hero => !Hub.dataPlayerCreated.IsUnlockedHero(reward.id),
        _ => true,
    };

    /// <summary>Shows the offers in a window's stall and handles its purchases.</summary>
    public void ShowOn(Stall on)
    {
        // Subscribes on the first call only; otherwise one click would buy several times after the
        // window was reopened.
        if (stall == null) on.Bought += Buy;
        stall = on;
        Refresh();
    }

    public void Refresh()
    {
        var cards = stall!.Cards(offers.Length);
        for (int i = 0; i < offers.Length; i++)
        {
            var reward = offers[i].Reward;
            var price = offers[i].Price;
            var most = offers[i].Limit;
            bool isCostume = reward.type == TypeResources.Skin;
            // An offer that can't be bought gets an empty count in place of one like "1/3". The
            // value -1 stands for no hero or no costume.
            cards[i].Show(Reward.Of(reward), IsCanBuy(i) ? $"{TimesBought(i)}/{most}" : "", price.value, Wallet.CheckResource(price),
                isCostume ? HeroFor(reward) : reward.type == TypeResources.Hero ? reward.id : -1, isCostume ? reward.value : -1);
        }
    }

    void Buy(int offer)
    {
        if (!IsCanBuy(offer)) return;
        var (reward, price) = (offers[offer].Reward, offers[offer].Price);
        if (!Wallet.CheckResource(price))
        {
            PopupManager.Instance.OpenNotification(UtilityGame.NotiNotEnoughtPumkin);
            return;
        }
        if (!EventRewards.IsBagFull([reward.type])) ExpensivePurchase.Confirm(price, Reward.Of(reward).Name, () => Purchase(offer));
    }

    /// <summary>
    /// Runs after the confirmation, when the balance or the count may have changed, so both are
    /// checked again. The price is taken last of the three conditions, so a failed check costs
    /// nothing.
    /// </summary>
    void Purchase(int offer)
    {
        var (reward, price) = (offers[offer].Reward, offers[offer].Price);
        if (!IsCanBuy(offer) || !Wallet.CheckResource(price) || !Wallet.SubResource(price, save: false))
            return;
        // Fills the list up to this offer: with 2 entries and offer 4, three zeros are added
        // before entry 4 becomes 1.
        var times = bought();
        while (times.Count <= offer) times.Add(0);
        times[offer]++;
        var goods = new ItemGroup { allItem = [reward] };
        if (reward.type == TypeResources.Hero) EventRewards.Grant(goods);            // a hero has a welcome popup of their own
        else EventRewards.GrantAndShow(goods, "reward");
        Refresh();
    }
}
