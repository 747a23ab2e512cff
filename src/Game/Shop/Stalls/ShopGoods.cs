/*
 * Turns table rows into the records that the shop's views draw. Rows and Boxes supply the rows of
 * a page, with gold scaled to the player's level, and the Of overloads convert them. Prices come
 * either from a currency, marked by what the player owns, or as text from the store. ControlUIShop
 * calls Rows and Boxes for display and again for buying, so their order has to stay the same
 * between calls.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Creates the display data of the goods from the rows of the tables.</summary>
public static class ShopGoods
{
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    /// <summary>A price in a currency. Marked as too expensive if the player has less.</summary>
    public static Price In(Item price) =>
        Price.In((TypeResourcesValue)price.id, price.value, ResourcesUtil.Instance.GetCountItemByIdItem(price.type, price.id) >= price.value);

    // ---- currencies

    public static List<ShopItemValue> Rows(TypeTabShop page) => page switch
    {
        TypeTabShop.Soul => Tables.listItemShopTabSoul,
        TypeTabShop.Skip => Tables.listItemShopTabSkip,
        TypeTabShop.Stamina => Tables.listItemShopTabStamina,
        TypeTabShop.Coin => Tables.listItemShopTabCoin.ConvertAll(GoldScaling.ScaledToLevel),
        _ => [],
    };

    /// <summary>The next purchase on this page is the player's first one, whose amount is doubled.</summary>
    public static bool IsFirstPurchaseDoubled(TypeTabShop page) => Rows(page) is [var first, ..] && IAPDataInGame.IsFirstPurchase(first.typeBuy);

    public static ShopOffer Of(ShopItemValue row)
    {
        // The first word selects picture and icon, the second the text key. They differ only for
        // souls: row 3 uses the picture soul_3 but the text shop_gem_name_3.
        var (coin, name) = row.typeBuy switch
        {
            TypeItemSell.Soul => ("soul", "gem"),
            TypeItemSell.Skip => ("skip", "skip"),
            TypeItemSell.Stamina => ("stamina", "stamina"),
            _ => ("gold", "gold"),
        };
        // gold amounts reach millions, so they are abbreviated
        string Amount(long number) => coin == "gold" ? UtilityGame.ConvertKMT(number) : UtilityGame.FormatNumber(number);
        // A row with isSoul is priced in souls, any other through the store. Bonus and plate stay
        // empty at zero; a bonus of 50 with 10 percent gives "+50" and "+10%".
        return new($"items/shop/{coin}_{row.id}", $":{coin}: {Amount(row.value)}", UtilityGame.Format(Text($"shop_{name}_name_{row.id}"), row.value),
            row.isSoul ? In(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)row.price)) : Price.Of(Store.PriceText(row.idStore, row.price)))
            { Bonus = row.bonus > 0 ? "+" + Amount(row.bonus) : "", Plate = row.percent > 0 ? $"+{row.percent}%" : "" };
    }

    /// <summary>A whole page. Two of its goods get a badge, unless the first purchase is doubled.</summary>
    public static IReadOnlyList<ShopOffer> Of(List<ShopItemValue> rows, bool isFirst) =>
        [.. rows.Select((row, i) => Of(row) with { Badge = isFirst ? "" : i == 1 ? Text("most_taken") : i == rows.Count - 1 ? Text("best_value") : "" })];

    // ---- items

    public static ShopOffer Of(ItemShopAccessoriesData row)
    {
        // Supplies picture, name and overlay for this item and count. A count of 1 gets no plate,
        // a count of 5 gets "x5".
        var look = Reward.Of(new Item(row.type, row.idItem, row.count));
        return new(look.Picture, look.Name, "", row.StoreID == "" ? In(row.price) : Price.Of(Store.PriceText(row.StoreID, row.money_price)))
            { Overlay = look.Overlay, Hint = AccessoriesHelper.GetItemData(row.type, row.idItem)?.GetDescription(),
                Plate = row.count > 1 ? "x" + row.count : "" };
    }

    // ---- packages and investments

    public static List<PackageData> Boxes => Tables.listPackageData.ConvertAll(GoldScaling.ScaledToLevel);

    /// <summary>
    /// The text key is built from the name: "Big Box" looks up big_box_text. A single item that the
    /// player already owns is enough to set WhyNot.
    /// </summary>
    public static PackageLook Of(PackageData row) => new($"items/shop/package_{row.id}", row.Name, Text(row.name.ToLowerInvariant().Replace(' ', '_') + "_text"),
        Price.Of(Store.PriceText(row.idStore, row.price)), [.. row.allItem.Select(Reward.Of)])
        { WhyNot = row.allItem.Exists(GameManager.Instance.IsOwned) ? Text("you_already_owned") : null };

    public static Saving Of(InvestmentData row)
    {
        // The soul pack of the same price is the yardstick for both plans. If it holds 1000 souls
        // and a plan pays 3000 in total, the plan is shown with a gain of 2000. Without such a
        // pack the value is 0, which is logged, and the gain stays blank.
        int plain = Tables.listItemShopTabSoul.Find(pack => pack.price == row.price)?.value ?? 0;
        if (plain == 0) Log.Error($"No soul pack costs {row.price}, as the investment {row.id} does.");
        return new($"items/shop/investment_{row.id}", row.Name, Price.Of(Store.PriceText(row.GetIdStore(0), row.Price)),
            Way(row.Package1Title, row.TotalValueP1), Way(row.Package2Title, row.TotalValueP2));

        (string, string, string) Way(string days, int total) =>
            (days, $":soul: {UtilityGame.FormatNumber(total)}", plain == 0 ? "" : "+" + UtilityGame.FormatNumber(total - plain));
    }
}
