using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Logic of the exchange event. Charms and similar items are chosen individually; stackable items are only counted.</summary>
sealed class ItemExchange
{
    /// <summary>The chosen items by offer and required item. Kept until the game is closed, but not saved.</summary>
    readonly Dictionary<(int Offer, int Place), List<ItemAccessories>> picked = [];

    public static ItemExchange Instance => Stage.Current.Service<ItemExchange>();

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static UserDataEventExchange State => Hub.dataAccount.dataEventExchange;

    public static int TimesExchanged(EventExchangeData offer) => State.NumberTimesClaim(offer.id);
    public static bool IsOpen(EventExchangeData offer) => TimesExchanged(offer) < offer.maxClaim;
    /// <summary>The offer contains only costumes that the player already owns.</summary>
    public static bool IsOwned(EventExchangeData offer) => offer.rewards.allItem.TrueForAll(gift => EventRewards.IsOwned(gift, gift.value));
    /// <summary>Whether the player must choose which of his items to give, because they differ, for example in their level.</summary>
    public static bool MustBeChosen(Item price) => UtilityGame.IsUnixWithSameId(price.type);

    // ---- choosing items

    public List<ItemAccessories> PickedFor(EventExchangeData offer, int place) => picked.GetValueOrDefault((offer.id, place)) ?? [];
    public List<ItemAccessories> AllPicked(EventExchangeData offer) => [.. Enumerable.Range(0, offer.prices.allItem.Count).SelectMany(place => PickedFor(offer, place))];
    public void Choose(EventExchangeData offer, int place, List<ItemAccessories> things) => picked[(offer.id, place)] = [.. things];

    /// <summary>Inventory items that match a required item. It may also be a rarity, such as any charm of that rarity.</summary>
    public static List<ItemAccessories> Candidates(Item price) =>
        price.type == TypeResources.RarityItem && AccessoriesHelper.GetRarityItemData(price.id) is { } any
        ? Wallet.GetItemsByRarityItem(any.typeItem, any.rarity) : Wallet.GetItemsByIdItem(price.type, price.id);

    /// <summary>Removes chosen items that have left the inventory, have changed, or are worn by a hero.</summary>
    public void RemoveInvalidItems()
    {
        foreach (var things in picked.Values) things.RemoveAll(thing => !IsInInventory(thing) || IsWorn(thing));
    }

    static bool IsInInventory(ItemAccessories thing) => Wallet.GetItemByIdOnInventory(thing.type, thing.idOnInventory)?.idItem == thing.idItem;
    static bool IsWorn(ItemAccessories thing) =>
        thing.type == TypeResources.Accessory && Hub.dataPlayerCreated.listPlayerCreated.Exists(slot => slot.IdAccessory.Contains(thing.idOnInventory));

    // ---- exchanging

    public long AvailableCount(EventExchangeData offer, int place) => offer.prices.allItem[place] is var price && MustBeChosen(price)
        ? PickedFor(offer, place).Count : Wallet.GetCountItemByIdItem(price.type, price.id);

    /// <summary>The first required item that is missing; null if there is none.</summary>
    public Item? Missing(EventExchangeData offer) => offer.prices.allItem.Where((price, place) => AvailableCount(offer, place) < price.value).FirstOrDefault();

    /// <summary>Highest level of the chosen items, for a warning before valuable ones are given away.</summary>
    public int HighestLevel(EventExchangeData offer) => AllPicked(offer).Select(thing => thing.level).DefaultIfEmpty(0).Max();

    /// <summary>Removes the required items and counts the exchange. The caller has to grant the rewards and save. Returns false and changes nothing if an item
    /// is missing.</summary>
    public bool Exchange(EventExchangeData offer)
    {
        RemoveInvalidItems();
        if (!IsOpen(offer) || IsOwned(offer) || Missing(offer) != null) return false;
        foreach (var thing in AllPicked(offer)) Wallet.SubResource(thing.type, thing.idOnInventory, 1, save: false);
        foreach (var price in offer.prices.allItem)
            if (!MustBeChosen(price)) Wallet.SubResource(price, save: false);
        for (int place = 0; place < offer.prices.allItem.Count; place++) picked.Remove((offer.id, place));
        State.ClaimExchange(offer.id);
        return true;
    }
}
