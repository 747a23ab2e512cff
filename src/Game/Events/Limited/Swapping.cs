using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>The Swap Table: single things are picked out of the bag one by one, everything else is simply counted.</summary>
sealed class Swapping
{
    /// <summary>What lies on the table: by offer, then by place. It stays there while the game runs.</summary>
    readonly Dictionary<(int Offer, int Place), List<ItemAccessories>> picked = [];

    public static Swapping Instance => Stage.Current.Service<Swapping>();

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static UserDataEventExchange State => Hub.dataAccount.dataEventExchange;

    public static int Done(EventExchangeData offer) => State.NumberTimesClaim(offer.id);
    public static bool IsOpen(EventExchangeData offer) => Done(offer) < offer.maxClaim;
    /// <summary>It gives nothing but costumes that the player has.</summary>
    public static bool IsOwned(EventExchangeData offer) => offer.rewards.allItem.TrueForAll(gift => Payment.IsOwned(gift, gift.value));
    public static bool IsPicked(Item price) => UtilityGame.IsUnixWithSameId(price.type);

    // ---- picking

    public List<ItemAccessories> At(EventExchangeData offer, int place) => picked.GetValueOrDefault((offer.id, place)) ?? [];
    public List<ItemAccessories> All(EventExchangeData offer) => [.. Enumerable.Range(0, offer.prices.allItem.Count).SelectMany(place => At(offer, place))];
    public void Lay(EventExchangeData offer, int place, List<ItemAccessories> things) => picked[(offer.id, place)] = [.. things];

    /// <summary>What would do for a price. "Any fine charm" is a price as well.</summary>
    public static List<ItemAccessories> Candidates(Item price) =>
        price.type == TypeResources.RarityItem && AccessoriesHelper.GetRarityItemData(price.id) is { } any
        ? Wallet.GetItemsByRarityItem(any.typeItem, any.rarity) : Wallet.GetItemsByIdItem(price.type, price.id);

    /// <summary>Takes off the table what has left the bag since, has become something else, or is worn by somebody.</summary>
    public void Tidy()
    {
        foreach (var things in picked.Values) things.RemoveAll(thing => !IsThere(thing) || IsWorn(thing));
    }

    static bool IsThere(ItemAccessories thing) => Wallet.GetItemByIdOnInventory(thing.type, thing.idOnInventory)?.idItem == thing.idItem;
    static bool IsWorn(ItemAccessories thing) =>
        thing.type == TypeResources.Accessory && Hub.dataPlayerCreated.listPlayerCreated.Exists(slot => slot.IdAccessory.Contains(thing.idOnInventory));

    // ---- swapping

    public long Have(EventExchangeData offer, int place) => offer.prices.allItem[place] is var price && IsPicked(price)
        ? At(offer, place).Count : Wallet.GetCountItemByIdItem(price.type, price.id);

    /// <summary>The first price that can't be paid; null if all can.</summary>
    public Item? Missing(EventExchangeData offer) => offer.prices.allItem.Where((price, place) => Have(offer, place) < price.value).FirstOrDefault();

    /// <summary>The highest level among what was picked: nobody should give that away by mistake.</summary>
    public int HighestLevel(EventExchangeData offer) => All(offer).Select(thing => thing.level).DefaultIfEmpty(0).Max();

    /// <summary>Takes the price and counts the swap. Whoever calls it pays and saves. False, with nothing changed, if something isn't there any more.</summary>
    public bool Swap(EventExchangeData offer)
    {
        Tidy();
        if (!IsOpen(offer) || IsOwned(offer) || Missing(offer) != null) return false;
        foreach (var thing in All(offer)) Wallet.SubResource(thing.type, thing.idOnInventory, 1, false);
        foreach (var price in offer.prices.allItem)
            if (!IsPicked(price)) Wallet.SubResource(price, false);
        for (int place = 0; place < offer.prices.allItem.Count; place++) picked.Remove((offer.id, place));
        State.ClaimExchange(offer.id);
        return true;
    }
}
