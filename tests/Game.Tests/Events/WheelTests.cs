/*
 * Tests the two token wheels, Market and Palace, then the autumn and winter wheels and a shop,
 * which take event coins. A draw spends its price and grants the prize at once; the view then
 * animates towards that result and stays locked until it stops. Tests of chances and prices
 * therefore call the wheels directly, while others click buttons and let time run. Luck points,
 * owned skins and the prize tables are shared state, so tests set them before drawing.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Events;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

public class WheelTests : EventTest
{
    static LuckyWheel Market => LuckyWheel.Market;

    [Fact]
    public void Draws_follow_the_displayed_probabilities()
    {
        const int Turns = 20_000;
        Player.LuckyPointNormal = 40;
        Hub.SetSkinOwned(0, 12);                           // so the last slot holds a replacement
        var odds = Market.Odds();
        float sum = odds.Sum(row => row.Weight);
        Give(TypeResourcesValue.CoinNormal, Turns);
        var looks = Market.DisplayedPrizes();
        var counts = new int[looks.Count];
        for (int i = 0; i < Turns; i++)
        {
            // A draw changes the luck points, so they are put back to 40, the state for which the
            // odds were read.
            Player.LuckyPointNormal = 40;
            counts[Market.DrawOne()!.Value.Slot]++;
        }
        foreach (var (name, weight) in odds)
        {
            // The odds go by name, and a name may fill more than one slot, so the counts of its
            // slots are added.
            int drawn = looks.Select((look, slot) => look.Name == name ? counts[slot] : 0).Sum();
            double expected = Turns * weight / sum;
            // The margin is about five standard deviations. A weight of 1 % gives 200 expected
            // draws and a range of about 129 to 271; the + 1 leaves some room when the weight is
            // zero.
            Assert.InRange(drawn, expected - 5 * Math.Sqrt(expected + 1), expected + 5 * Math.Sqrt(expected + 1));
        }
        Assert.Equal(Turns, Account.dataEventWheel.roll);
    }

    [Fact]
    public void Wheel_stops_at_the_granted_prize_and_cannot_be_closed_before()
    {
        Give(TypeResourcesValue.CoinNormal, 1);
        var view = Open<LuckyWheelView>(LuckyPrizeWheel);
        view.Once.Click();
        // The token is gone as soon as the button is clicked, before the wheel stops. Going back
        // is ignored until then, so the result can't be skipped.
        Assert.Equal(0, Owned(TypeResourcesValue.CoinNormal));
        Menu.BackGlobalWindow();
        Assert.Equal(LuckyPrizeWheel, Menu.currentWindow);
        int stopped = -1;
        view.Wheel.Stopped += slot => stopped = slot;
        RunFor(5);
        Assert.Equal(ShowOneItem, Menu.currentWindow);
        Assert.Equal(view.Wheel.Section, stopped);
        Assert.Equal(5, Market.luckyPoint);
    }

    [Fact]
    public void Palace_Tokens_are_granted_only_in_test_mode()
    {
        var window = Menu.GetPanelControl<ControlUILuckyPrizeWheel>(LuckyPrizeWheel)!;
        window.type = TypeLuckyPrize.Royal;
        // Without test mode the click must leave the balance at 0; the same click in test mode
        // then brings 100 tokens.
        foreach (bool isTest in new[] { false, true })
        {
            Hub.isTest = isTest;
            Open<LuckyWheelView>(LuckyPrizeWheel).TenTimes.Click();
            Assert.Equal(isTest ? 100 : 0, Owned(TypeResourcesValue.CoinVip));
            Menu.BackGlobalWindow();
        }
    }

    [Fact]
    public void Ten_spins_offer_the_number_of_missing_tokens()
    {
        Give(TypeResourcesValue.CoinNormal, 2);
        Open<LuckyWheelView>(LuckyPrizeWheel).TenTimes.Click();
        Assert.Equal((LuckyWheel.Rules.coinMultiCost - 2, 1), (PopupManager.Instance.controlUiBuyTurn.valueBuy, PopupManager.Instance.controlUiBuyTurn.minBuy));
    }

    [Theory, InlineData(TypeLuckyPrize.Peasant), InlineData(TypeLuckyPrize.Royal)]
    public void Each_wheel_takes_its_own_token_and_luck_points(TypeLuckyPrize type)
    {
        foreach (var coin in new[] { TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip })
            Give(coin, 1);
        (Player.LuckyPointNormal, Player.LuckyPointVip) = (40, 40);
        foreach (var prizes in new[] { Tables.luckyPrizeData.listPeasantPrize, Tables.luckyPrizeData.listRoyalPrize })
            for (int i = 0; i < prizes.Count; i++) prizes[i] = prizes[i] with { isSpecial = false };       // a special prize would reset the luck points
        var stands = Open<WheelChoiceView>(LuckyPrize);
        bool isPalace = type == TypeLuckyPrize.Royal;
        (isPalace ? stands.Palace : stands.Market).Click();
        RunFor(0.4f);
        Menu.GetControllerUI(LuckyPrizeWheel)!.Get<LuckyWheelView>()!.Once.Click();
        // On the Palace wheel only CoinVip is spent and only LuckyPointVip rises, from 40 to 45;
        // the Market wheel mirrors this with the other pair.
        Assert.Equal(isPalace ? (1, 0, 40, 45) : (0, 1, 45, 40),
            (Owned(TypeResourcesValue.CoinNormal), Owned(TypeResourcesValue.CoinVip), Player.LuckyPointNormal, Player.LuckyPointVip));
    }

    [Fact]
    public void Drawn_prizes_are_granted_immediately()
    {
        // These currencies pay for the draws, so their balances mix cost and prize and are left
        // out of the comparison.
        TypeResourcesValue[] paid = [TypeResourcesValue.CoinNormal, TypeResourcesValue.CoinVip, TypeResourcesValue.EventCoin];
        foreach (var coin in paid) Give(coin, 100_000);
        foreach (var draw in new Func<ItemGroup>[] { () => Market.DrawOne()!.Value.Gift,
            () => Market.DrawTen()!.Value.Gift, () => LuckyWheel.Palace.DrawOne()!.Value.Gift,
            () => AutumnWheel.Instance.Spin()!.Value.Gift, () => WinterWheel.Instance.Spin()!.Value.Gift })
            for (int turn = 0; turn < 5; turn++)
            {
                var before = Bag();
                var gift = draw().allItem.Where(item => item.type is TypeResources.Resources or TypeResources.Materials or TypeResources.KeyItem).ToList();
                // Ten draws may contain the same item more than once, so the balance is compared
                // with the sum of each group.
                foreach (var same in gift.GroupBy(item => (item.type, item.id))
                    .Where(same => !(same.Key.type == TypeResources.Resources && paid.Contains((TypeResourcesValue)same.Key.id))))
                    Assert.Equal(before(same.Key) + same.Sum(item => item.value), Wallet.GetCountItemByIdItem(same.Key.type, same.Key.id));
            }

        static Func<(TypeResources, int), long> Bag()
        {
            // ToDictionary copies the balances now, before the draw. Only ids 0 to 99 are covered,
            // and a prize with another id would throw on lookup.
            var all = new[] { TypeResources.Resources, TypeResources.Materials, TypeResources.KeyItem }
                .SelectMany(kind => Enumerable.Range(0, 100).Select(id => (kind, id)))
                .ToDictionary(thing => thing, thing => (long)Wallet.GetCountItemByIdItem(thing.kind, thing.id));
            return thing => all[thing];
        }
    }

    [Fact]
    public void Market_Tokens_can_be_bought_for_cinnabar()
    {
        Give(TypeResourcesValue.Soul, 5000);
        // Without a token the click opens the purchase offer instead of spinning. Inc raises the
        // quantity from 1 to 2, hence two tokens for twice the price.
        Open<LuckyWheelView>(LuckyPrizeWheel).Once.Click();
        long soul = Owned(TypeResourcesValue.Soul);
        var offer = PopupManager.Instance.controlUiBuyTurn;
        offer.Inc();
        offer.Buy();
        Assert.Equal((2, soul - 2 * LuckyWheel.Rules.normalCoinPrice), (Owned(TypeResourcesValue.CoinNormal), Owned(TypeResourcesValue.Soul)));
    }

    [Fact]
    public void Displayed_balance_rises_only_after_the_wheel_has_stopped()
    {
        var purses = Open<LuckyWheelView>(LuckyPrizeWheel).Window.Balances;
        purses.Show(TypeResourcesValue.Soul, 100);
        // The fall to 90 shows at once, while the rise to 120 is held back, because it would
        // reveal the prize early. Clearing the flag shows the latest amount.
        purses.HidesGains = true;
        foreach (int amount in new[] { 90, 120 }) purses.Show(TypeResourcesValue.Soul, amount);
        Assert.Equal(90, purses[TypeResourcesValue.Soul].Amount);
        purses.HidesGains = false;
        Assert.Equal(120, purses[TypeResourcesValue.Soul].Amount);
    }

    [Fact]
    public void Ten_spins_always_terminate_and_give_each_special_prize_once()
    {
        // 900 tokens last for exactly 100 rounds at 9 each, so the next call returns null.
        Give(TypeResourcesValue.CoinVip, 900);
        for (int i = 0; i < 100; i++)
        {
            var gifts = LuckyWheel.Palace.DrawTen()!.Value.Gift.allItem;
            Assert.Equal(10, gifts.Count);
            Assert.True(gifts.Count(gift => gift.type == TypeResources.Skin) <= 1);
        }
        Assert.Null(LuckyWheel.Palace.DrawTen());
        var rows = Tables.luckyPrizeData.listRoyalPrize;
        // With only special prizes, a draw that merely skips repeated ones could run out of
        // candidates; it must still end with ten gifts.
        for (int i = 0; i < rows.Count; i++) rows[i] = rows[i] with { isSpecial = true };
        Give(TypeResourcesValue.CoinVip, 9);
        Assert.Equal(10, LuckyWheel.Palace.DrawTen()!.Value.Gift.allItem.Count);
        for (int i = 0; i < rows.Count; i++) rows[i] = rows[i] with { isSpecial = false };
        Player.LuckyPointVip = 40;
        Give(TypeResourcesValue.CoinVip, 9);
        LuckyWheel.Palace.DrawTen();
        Assert.Equal(40 + 10 * LuckyWheel.LUCKY_COUNT, Player.LuckyPointVip);
    }

    [Fact]
    public void Free_prize_changes_are_limited_and_refill_over_time()
    {
        int most = LuckyWheel.Rules.freeRefreshMax, period = LuckyWheel.Rules.timeRefreshFree;
        // Free changes work even without a known server time, but no countdown can be given. Once
        // they are used up, a change costs exactly the amount added below, so the balance returns
        // to its former value.
        UtilityGame.currentTimeServerTimeZoneZero = null;  // the server time is unknown
        for (int i = 0; i < most; i++) Assert.True(Market.ResetSpin());
        long soul = Owned(TypeResourcesValue.Soul);
        Give(TypeResourcesValue.Soul, LuckyWheel.Rules.refreshPrice);
        int set = Market.packageId;
        Assert.True(Market.ResetSpin());
        Assert.Equal((soul, true), (Owned(TypeResourcesValue.Soul), set != Market.packageId));
        Assert.Null(Market.NextFree());
        // The refill starts when the time becomes known, so a full period remains. The 2d is a
        // tolerance in seconds, whereas an int would mean decimal places.
        Now = noon;
        Assert.Equal(period, Market.NextFree()!.Value.TotalSeconds, 2d);
        // Two periods bring back two changes, and 60 seconds of the third have passed.
        Now = noon.AddSeconds(period * 2 + 60);
        Assert.Equal(period - 60, Market.NextFree()!.Value.TotalSeconds, 2d);
        Assert.Equal(2, Market.turnFreeReset);
        // After 90 days the number stops at the maximum, and with nothing left to refill the
        // countdown is null.
        Now = noon.AddDays(90);
        Assert.Null(Market.NextFree());
        Assert.Equal(most, Market.turnFreeReset);
    }

    // ---- wheels paid in pumpkins

    [Fact]
    public void Price_of_event_wheels_rises_with_each_spin_and_resets_daily()
    {
        Give(TypeResourcesValue.EventCoin, 1000);
        int[] prices = [.. Enumerable.Range(0, 3).Select(_ => { int price = AutumnWheel.Instance.Price; AutumnWheel.Instance.Spin(); return price; })];
        Assert.Equal([25, 30, 35], prices);
        // A reset that compared only the day of the month would miss this change. The winter wheel
        // has its own price, starting at 50.
        Now = noon.AddMonths(1);                           // the same day of another month
        Assert.Equal((25, 50), (AutumnWheel.Instance.Price, WinterWheel.Instance.Price));
    }

    [Fact]
    public void Lamp_wheel_stops_at_the_granted_prize_and_refunds_owned_costumes()
    {
        Give(TypeResourcesValue.EventCoin, 60);
        switches.Texts["event_winter_on"] = Period(noon.Date, 9);
        Visit(noon);
        Open<ControlUIEventNoel>(NoelEvent).Focus(UiTabNoel.Spin);
        var page = stage.FindAll<WinterWheelPage>().First();
        page.Light.Click();
        Assert.False(Menu.GetControllerUI(NoelEvent)!.CanClose);
        var tabs = Menu.GetControllerUI(NoelEvent)!.Get<WinterView>()!.Tabs;
        tabs.Chosen = (int)UiTabNoel.Shop;                 // ignored while the animation is running
        Assert.Equal((int)UiTabNoel.Spin, tabs.Chosen);
        RunFor(5.5f);
        Assert.Equal(ShowItems, Menu.currentWindow);
        var won = Assert.Single(shown).data.allItem[0];
        Assert.Equal(Reward.Of(won).Name, page.Ring.Prizes[page.Ring.LitIndex].Name);

        Hub.SetSkinOwned(0, 9);
        Give(TypeResourcesValue.EventCoin, 200_000_000);
        // A null result doesn't end the loop, so the balance has to last for many spins at a
        // rising price. The loop stops at the first refunded costume.
        PumpkinWheel.SpinResult? costume = null;
        while (costume is not { IsRefund: true }) costume = WinterWheel.Instance.Spin();
        Assert.Equal(10_000, costume.Value.Gift.allItem[0].value);
    }

    [Fact]
    public void Event_shop_respects_price_and_purchase_limit()
    {
        Give(TypeResourcesValue.EventCoin, 125);
        var stall = Open<PatchShopView>(HaloweenPumkinShop).Stall;
        var ware = ObjectDataManager.Instance.listPumkinShopData.MinBy(row => row.id)!.reward.ScaledToLevel();
        long before = Wallet.GetCountItemByIdItem(ware.type, ware.id);
        // Three purchases use 120 of the 125 pumpkins, so the fourth click finds only 5 and must
        // change nothing. The shop is reopened each time for the next click.
        for (int i = 0; i < 4; i++)
        {
            stall.Cards(5)[0].Buy.Click();                 // 40 pumpkins each
            Menu.OpenPopupOnly(HaloweenPumkinShop);
        }
        Assert.Equal((5, 3), (Owned(TypeResourcesValue.EventCoin), Player.listHaloweenPumkinShopItemBuyTimes[0]));
        Assert.Equal(before + 3 * ware.value, Wallet.GetCountItemByIdItem(ware.type, ware.id));
    }

    /// <summary>The weights of both wheels add up to 100.</summary>
    [Theory]
    [InlineData(true, 30, 20, 15, 12, 10, 8, 4, 1)]
    [InlineData(false)]
    public void Event_wheels_follow_the_weights_of_their_tables(bool isLamps, params int[] rates)
    {
        // The lamp rates are written out above, which pins that table; the autumn rates come from
        // the game data, as the params array is empty there.
        if (!isLamps) rates = [.. ObjectDataManager.Instance.spinHalloweenData.dataSpinHalloween.Select(row => (int)row.rate)];
        var counts = new int[rates.Length];
        foreach (int slot in (isLamps ? (PumpkinWheel)WinterWheel.Instance : AutumnWheel.Instance).Sample(20_000))
            counts[slot]++;
        // Allows 30 % either way: a weight of 1 in 100 gives 200 expected hits and a range of 140
        // to 260.
        for (int slot = 0; slot < rates.Length; slot++)
            Assert.InRange(counts[slot], 20_000f * rates[slot] / rates.Sum() * 0.7f, 20_000f * rates[slot] / rates.Sum() * 1.3f);
    }
}
