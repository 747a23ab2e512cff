/*
 * Checks that ShopPrices finds the cheapest way to buy at least the wanted amount, and how Store
 * writes money. Tea is priced in cinnabar first, and that cinnabar is then priced in dollars with
 * its own packs.
 */
using Krelo.Bake;
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Tests.Data;

/// <summary>Discounts are compared with the cheapest combination of packs, not with many small ones.</summary>
public class ShelfPriceTests
{
    static ShopItemValue Pack(int value, int bonus, float price) => new() { value = value, bonus = bonus, price = price };

    /// <summary>
    /// For 700 tea, one large and two small packs give 750 for 35 + 10 + 10 = 55 cinnabar. Three
    /// packs of 20 cover the 55 for 2.97, just below the large pack at 2.99.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0), InlineData(1, 10, 0.99), InlineData(100, 10, 0.99), InlineData(101, 20, 0.99)]
    [InlineData(400, 35, 1.98)]                            // the large pack is cheaper than four small ones
    [InlineData(550, 35, 1.98), InlineData(700, 55, 2.97), InlineData(1000, 70, 2.99)]
    public void Price_is_that_of_the_cheapest_combination_of_packs(int tea, int cinnabar, double dollars)
    {
        var shelf = new ShopPrices(new()
        {
            listItemShopTabStamina = [Pack(100, 0, 10), Pack(500, 50, 35)], listItemShopTabSoul = [Pack(20, 0, 0.99f), Pack(50, 20, 2.99f)],
        });
        var wanted = new Item(TypeResources.Resources, (int)TypeResourcesValue.Stamina, tea);
        Assert.Equal(cinnabar, shelf.InSoul(wanted));
        Assert.Equal(dollars, shelf.InDollars(wanted)!.Value, 2);
    }

    [Fact]
    public void Unsold_item_has_no_price() => Assert.Null(new ShopPrices(new()).InDollars(new(TypeResources.Materials, 1, 5)));

    /// <summary>
    /// Dollars get a sign in front, also when the currency is empty; other currencies keep their
    /// code. Spaces around the code are dropped, and whole amounts have no decimals.
    /// </summary>
    [Theory]
    [InlineData("", 4.99, "$4.99"), InlineData("USD ", 0.5, "$0.50"), InlineData("USD", 20, "$20")]
    [InlineData("EUR ", 12.3, "EUR 12.30"), InlineData("VND", 109000, "VND 109000")]
    public void Price_has_two_decimals_or_none(string currency, double amount, string text) =>
        Assert.Equal(text, Store.FormatMoney(currency, (decimal)amount));
}
