/*
 * Tests the black market: free and paid replacement of its offers, buying, and the random draw
 * behind them. The tests act by clicking the view, by posting the event of a purchase or by
 * calling the draw directly. They read the offers from the saved settings and not from the view,
 * so they also prove that a change was stored. OpenMenu has to come first in each test, because it
 * loads the player and the services.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Charms;

public class MarketTests : CharmsTest
{
    /// <summary>
    /// Reads the saved text at each access, so a list taken earlier can be compared with the one
    /// stored after a click.
    /// </summary>
    DataBlackMarketUser StoredOffers => Krelo.Engine.Record.Read<DataBlackMarketUser>(Settings.GetText(UtilityGame.KeyBlackMarketUserData));

    MarketView OpenMarket()
    {
        Open<ControlUIBlackMarket>(BlackMarket);
        return View<MarketView>();
    }

    [Fact]
    public void Offers_are_replaced_free_every_six_hours_and_for_rising_prices_in_between()
    {
        OpenMenu();
        var market = OpenMarket();
        Assert.Equal(10, StoredOffers.itemsIdCurrent.Count);
        long soul = Has(TypeResourcesValue.Soul);
        void Look()
        {
            market.ReplaceOffers.Click();
            RunFor(1.1f);
        }
        // The first look is free: it costs no soul and does not count as a paid one.
        Look();
        Assert.Equal((soul, 0), (Has(TypeResourcesValue.Soul), StoredOffers.numberResetOnday));
        var prices = Tables.DataResetMarket[0].resetPrices;
        foreach (var price in prices)
        {
            var before = StoredOffers.itemsIdCurrent;
            Look();
            soul -= price.value;
            Assert.Equal(soul, Has(TypeResourcesValue.Soul));
            // Compares the offers in their order, so the same offers in another order also count
            // as replaced.
            Assert.NotEqual(before, StoredOffers.itemsIdCurrent);
        }
        var last = StoredOffers.itemsIdCurrent;
        Assert.True(market.ReplaceOffers.IsDisabled);
        Look();
        // The second value is last.Count if the offers are unchanged. Intersect alone would not
        // do, since it drops duplicates: ten offers with one of them twice would give 9 although
        // nothing had changed.
        Assert.Equal((soul, last.Count),
            (Has(TypeResourcesValue.Soul),
                StoredOffers.itemsIdCurrent.Intersect(last).Count() is var same && StoredOffers.itemsIdCurrent.SequenceEqual(last) ? last.Count : same));
        // A little more than six hours after noon, the free look is due again although all the
        // paid ones are used up.
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 18, 0, 30);
        Look();
        Assert.Equal(soul, Has(TypeResourcesValue.Soul));
        Assert.NotEqual(last, StoredOffers.itemsIdCurrent);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 2, 0, 5, 0);
        menu.BackGlobalWindow();
        RunFor(0.5f);
        OpenMarket();
        Assert.Equal((0, false), (StoredOffers.numberResetOnday, market.ReplaceOffers.IsDisabled));
    }

    [Fact]
    public void Bought_offer_cannot_be_bought_again()
    {
        OpenMenu();
        var market = OpenMarket();
        // A reward in coins could change the soul balance that is checked below. The player owns
        // none of the reward yet, so the amount afterwards must equal exactly one purchase; the
        // second click has to change nothing.
        int place = StoredOffers.itemsIdCurrent.FindIndex(id => Tables.BlackMarketDataDict[id].reward.type != TypeResources.Resources);
        var offer = Tables.BlackMarketDataDict[StoredOffers.itemsIdCurrent[place]];
        long soul = Has(TypeResourcesValue.Soul);
        for (int i = 0; i < 2; i++) market.OfferCards[place].Buy.Click();
        Assert.Equal((soul - offer.price.value, (long)offer.reward.value), (Has(TypeResourcesValue.Soul), Has(offer.reward.type, offer.reward.id)));
        Assert.Equal([place], StoredOffers.itemsHaveBuy);
    }

    [Fact]
    public void Late_payment_does_not_mark_another_offer_as_sold()
    {
        OpenMenu();
        OpenMarket();
        var old = new ItemBlackMarket { dataItem = Tables.BlackMarketDataDict[StoredOffers.itemsIdCurrent[2]], indexOnShop = 2 };
        // Has the same place in the shop but another offer, like a payment that arrives after the
        // offers were replaced. Place and offer must both match before the place is marked as
        // sold.
        var other = new ItemBlackMarket { dataItem = Tables._blackMarketData.Find(offer => offer.id != old.dataItem.id)!, indexOnShop = 2 };
        menu.PostEvent(EventID.BuyBlackMarketSuccess, other);
        Assert.Empty(StoredOffers.itemsHaveBuy);
        menu.PostEvent(EventID.BuyBlackMarketSuccess, old);
        Assert.Equal([2], StoredOffers.itemsHaveBuy);
    }

    [Fact]
    public void Copies_of_an_offer_are_drawn_with_their_own_weights()
    {
        OpenMenu();
        Tables._blackMarketData.RemoveRange(3, Tables._blackMarketData.Count - 3);
        foreach (var (id, rates) in new[] { (0, "5"), (1, "5:5"), (2, "5:5:5") })
            Tables._blackMarketData[id].rate = [.. rates.Split(':').Select(float.Parse)];
        // The dictionary holds the offers by id and must be cut down in the same way as the list.
        foreach (var id in Tables.BlackMarketDataDict.Keys.Where(id => id > 2).ToList()) Tables.BlackMarketDataDict.Remove(id);
        // Each number in a rate is the weight of one copy, so there are 1 + 2 + 3 = 6 copies. Six
        // draws must use up all of them, whatever the order; the repeats are there because the
        // draw is random.
        for (int i = 0; i < 50; i++) Assert.Equal([0, 1, 1, 2, 2, 2], MarketDraw.DrawOffers(6).Order());
        // Asking for more than the six copies still has to fill all ten places.
        Assert.Equal(10, MarketDraw.DrawOffers(10).Count);
    }

    [Fact]
    public void Offers_cannot_be_replaced_if_there_is_no_price()
    {
        OpenMenu();
        var market = OpenMarket();
        // Uses up the free look, so that the next one would need a price.
        market.ReplaceOffers.Click();
        RunFor(1);
        Player.lastPremiumUser = (TypePremiumUser)77;
        Hub.SaveDataPlayerCreated();
        RunFor(1.1f);
        var before = StoredOffers.itemsIdCurrent;
        Assert.True(market.ReplaceOffers.IsDisabled);
        market.ReplaceOffers.Click();
        Assert.Equal(before, StoredOffers.itemsIdCurrent);
    }
}
