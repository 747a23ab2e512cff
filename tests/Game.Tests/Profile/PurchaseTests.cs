/*
 * Checks what purchases, free deliveries and money spent do to the profile, the counters in the
 * settings and the reported statistics. Most tests call Play, buy through Wallet, and compare
 * balances or flags with those noted before. Offers, investments and memberships also depend on
 * the server time in UtilityGame, which the tests set by hand, and announcements need RunFor to
 * let updates pass. Where saving matters, Restart and Play load the profile again from its stored
 * texts.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Profile;

public class PurchaseTests : ProfileTest
{
    /// <summary>
    /// One pack brings 1000 + 200 = 1200, or 2400 when doubled; the expected sums below are built
    /// from these two numbers.
    /// </summary>
    static ShopItemValue Pack(TypeItemSell type) => new() { typeBuy = type, id = 4, value = 1000, bonus = 200, price = 2 };

    /// <summary>
    /// Gold is bought twice: 2400 for the first pack and 1200 for the second make 3600. The single
    /// soul pack is doubled to 2400, while stamina stays at 1200.
    /// </summary>
    [Fact]
    public void First_pack_of_each_kind_is_doubled()
    {
        Play();
        long gold = Wallet.GetResourceGold(), soul = Wallet.GetResourceSoul(), stamina = Wallet.GetResourceStamina();
        for (int i = 0; i < 2; i++) Wallet.IAPSuccess(Pack(TypeItemSell.Gold), isSpendMoney: true);
        Wallet.IAPSuccess(Pack(TypeItemSell.Soul), isSpendMoney: true);
        Wallet.IAPSuccess(Pack(TypeItemSell.Stamina), isSpendMoney: true);
        Assert.Equal((gold + 3600, soul + 2400, stamina + 1200), (Wallet.GetResourceGold(), Wallet.GetResourceSoul(), Wallet.GetResourceStamina()));
        Assert.Equal((2, 2, 1, 0, 2f),
            (Settings.GetInt("PurchaseMoneyCoutCoin"), Settings.GetInt("PurchaseCounterCoin4"), Settings.GetInt("PurchaseMoneyCoutSoul"),
            Settings.GetInt("PurchaseCounterStamina4"), Counter.spentMoneyCounter.SpentMoney));
        // Take(3) leaves the reports of the first purchase, whose order is part of the check.
        Assert.Equal(["shop Gold 4", "IAP_Gold_4", "bought Gold 4 NormalShop"], statistics.Heard.Take(3));
    }

    /// <summary>The first pack of each kind is doubled, except for stamina.</summary>
    [Theory]
    [InlineData(TypeItemSell.Gold, "Coin", 3600, "bought Gold 4 NormalShop")]
    [InlineData(TypeItemSell.Soul, "Soul", 3600, "bought Soul 4 NormalShop")]
    [InlineData(TypeItemSell.Skip, "Skip", 3600, "bought Skip 4 NormalShop")]
    [InlineData(TypeItemSell.Stamina, "Stamina", 2400, null)]
    public void Packs_add_and_count_only_their_own_kind(TypeItemSell kind, string tab, int brought, string? told)
    {
        Play();
        // The order must match the array named all below, because balances and kinds are compared
        // by position.
        long[] Purse() => [Wallet.GetResourceGold(), Wallet.GetResourceSoul(), Wallet.GetResourceSkip(), Wallet.GetResourceStamina()];
        var before = Purse();
        for (int i = 0; i < 2; i++) Wallet.IAPSuccess(Pack(kind), isSpendMoney: true);
        var all = new[] { TypeItemSell.Gold, TypeItemSell.Soul, TypeItemSell.Skip, TypeItemSell.Stamina };
        // Expects a gain for the bought kind and 0 for the other three. Two packs bring 2400 +
        // 1200 = 3600, or 1200 + 1200 = 2400 for stamina.
        Assert.Equal(all.Select(other => other == kind ? brought : 0L), Purse().Zip(before, (now, then) => now - then));
        // The kind is part of each compared pair, so that a failure shows which counter is wrong.
        // Gold is counted under the name Coin.
        foreach (var other in new[] { "Coin", "Soul", "Skip", "Stamina" })
            Assert.Equal((other, other == tab && told != null ? 2 : 0), (other, Settings.GetInt("PurchaseMoneyCout" + other)));
        Assert.Equal(told == null ? [] : [told, told], statistics.Heard.Where(line => line.StartsWith("bought")));
    }

    /// <summary>
    /// The valid gold comes first in the package and the impossible power-up second, so a delivery
    /// that stopped halfway would show up as 5 extra gold. The same package without the bad item
    /// then succeeds, with its counter going from 0 to 1.
    /// </summary>
    [Fact]
    public void Failed_purchase_throws_and_changes_nothing()
    {
        Play();
        long gold = Wallet.GetResourceGold();
        var package = new PackageData { id = 3, allItem = [Coins(TypeResourcesValue.Gold, 5), new(TypeResources.PowerUp, 77, 1)] };
        Assert.ThrowsAny<Exception>(() => Wallet.IAPSuccess(package));
        Assert.Equal((gold, 0), (Wallet.GetResourceGold(), Settings.GetInt("PurchaseCounterPackage3")));
        package.allItem.RemoveAt(1);
        Wallet.IAPSuccess(package);
        Assert.Equal((gold + 5, 1), (Wallet.GetResourceGold(), Settings.GetInt("PurchaseCounterPackage3")));
    }

    /// <summary>
    /// Loading the profile alone is not enough, because a growth package is credited to the
    /// selected hero. Selecting one makes the wallet ready and calls the queue once.
    /// </summary>
    [Fact]
    public void Purchases_wait_until_a_hero_is_loaded()
    {
        Hub.LoadPlayerCreated();
        Assert.Equal((false, 0), (Wallet.IsReadyForPurchases, profileNeeds.Queues));
        Play();
        Assert.Equal((true, 1), (Wallet.IsReadyForPurchases, profileNeeds.Queues));
        // Pack 1 sets the flag with Skip in its name; pack 0 would set the other one.
        Wallet.IAPSuccess(new GrowUpData { id = 1 });
        Assert.True(Hero.isBoughtGrowUpPackageSkip && !Hero.isBoughtGrowUpPackage);
    }

    /// <summary>
    /// The buyer plays hero 1, but the costume belongs to hero 2 and must go there, although the
    /// selected hero's id is passed along.
    /// </summary>
    [Fact]
    public void Costume_is_added_to_its_own_hero()
    {
        Play(1);
        // While a restore is running, the delivery shows no notification and reports no IAP event.
        profileNeeds.Restoring = true;
        Wallet.IAPSuccess(Data.GetSkinData(2, 3), Hub.selectedHeroId, isSpendMoney: true);
        Assert.True(Hub.IsOwnedSkin(2, 3) && !Hub.IsOwnedSkin(1, 3));
        Assert.Empty(profileNeeds.Said);
        Assert.DoesNotContain(statistics.Heard, line => line.StartsWith("IAP"));
        // The delivery relies on PlayerId, so the tables themselves are checked: rows listed for a
        // hero must name that hero.
        Assert.All(Enumerable.Range(0, 5), hero => Assert.All(Data.GetListSkinData(hero), skin => Assert.Equal(hero, skin.PlayerId)));
    }

    /// <summary>
    /// No save is requested after the purchase, so finding both the costume and the lower balance
    /// after Restart shows that the purchase stored them itself.
    /// </summary>
    [Fact]
    public void Goods_and_price_are_saved_together()
    {
        Play();
        // Makes sure that the price of 40 can be paid.
        Wallet.AddResource(Coins(TypeResourcesValue.Soul, 100), save: true);
        long soul = Wallet.GetResourceSoul();
        Wallet.BuyItembyIngameMoneySuccess(0, Data.GetSkinData(0, 3), Coins(TypeResourcesValue.Soul, 40));
        Assert.Equal("EventBuyItemByInGameMoney Skin_3", statistics.Heard[^1]);
        // This purchase fails on its goods and must not take its price: the final balance is soul
        // - 40, not soul - 80.
        Assert.ThrowsAny<Exception>(() => Wallet.BuyResourceByIngameMoney(new(TypeResources.PowerUp, 77, 1), Coins(TypeResourcesValue.Soul, 40)));
        Restart();
        Play();
        Assert.Equal((soul - 40, true), (Wallet.GetResourceSoul(), Hub.IsOwnedSkin(0, 3)));
    }

    /// <summary>As from gift codes. The first row of each table costs money in the shop.</summary>
    [Fact]
    public void Free_deliveries_are_not_counted_as_spending()
    {
        Play();
        foreach (var type in Enum.GetValues<TypeTabShop>())
        {
            // Delivers row 0 of each shop tab in turn; the type is part of the compared values, so
            // a failure names the tab.
            Wallet.ReceiveItem(type, 0, 0);
            Assert.Equal((type, 0, 0), (type, Counter.spentMoneyCounter.SpentMoney, Player.accumulateSpendLocal));
        }
        Assert.True(Hero.isBoughtGrowUpPackage && Settings.Has(UtilityGame.KeyIsBoughtStarterPackage));
    }

    /// <summary>
    /// An id that is not in the table adds no entry. A claim takes the position in the player's
    /// list, so with one investment position 1 is refused.
    /// </summary>
    [Fact]
    public void Unknown_investment_is_ignored_and_known_ones_pay_daily()
    {
        Play();
        Wallet.ReceiveItem(TypeTabShop.Invesment, 99, 0);
        Assert.Empty(Player.listInvestmentPlayerPrefData);
        Wallet.ReceiveItem(TypeTabShop.Invesment, Data.listInvestmentData[0].Id, 1);
        // The daily limit is judged by the server's time, so the test moves this value and not
        // today.
        UtilityGame.currentTimeServerTimeZoneZero = today;
        Assert.True(Hub.IsHaveInvestmentCanClaim() && Hub.ClaimInvestment(0) && !Hub.ClaimInvestment(1));
        Assert.False(Hub.ClaimInvestment(0));                                       // one reward a day
        UtilityGame.currentTimeServerTimeZoneZero = today.AddDays(1);
        // Two claims leave claimedDay at 1, so it is not the number of claims.
        Assert.Equal((true, 1), (Hub.ClaimInvestment(0), Player.listInvestmentPlayerPrefData[0].claimedDay));
        // Puts the investment at its end, so that it is removed; -1 then means an empty list.
        Player.listInvestmentPlayerPrefData[0].claimedDay = 30;
        Hub.RemoveAllCompletedInvestment();
        Assert.Equal(-1, Hub.GetLastIndexInvestmentPrefs());
    }

    [Fact]
    public void Membership_rises_with_money_spent_and_is_permanent()
    {
        Play();
        // The level is the row number plus one and is reached at exactly the required sum: nothing
        // spent gives 0, row 0 gives 1 and row 2 gives 3.
        Assert.Equal([0, 1, 3],
            new[] { 0, Data.listAccumulateSpendData[0].require, Data.listAccumulateSpendData[2].require }.Select(Counter.GetAccumulateSpentLevel));
        UtilityGame.currentTimeServerTimeZoneZero = today;
        Counter.AddSpendLocalMoney(Data.listAccumulateSpendData[0].require);
        RunFor(1);
        Counter.AddSpendLocalMoney(Data.listAccumulateSpendData[2].require);
        // Set before the updates run, so the second announcement is refused and has to wait until
        // Busy is cleared.
        profileNeeds.Busy = true;
        RunFor(1);
        Assert.Single(profileNeeds.Said);
        profileNeeds.Busy = false;
        RunFor(1);
        Assert.Equal([Localize.GetLocalizedString("you_have_become_gold_member"), Localize.GetLocalizedString("you_have_become_diamond_member")],
            profileNeeds.Said);
        // The second payment jumps from level 1 to 3. The gifts of these two levels are expected,
        // and none of level 2, which was passed over.
        Assert.Equal((Data.premiumUserDatas[1].items.Count + Data.premiumUserDatas[3].items.Count, true, false),
            (Counter.PendingGiftAnnouncement.Count, Hub.removeAds, Hub.dataAccount.firstpurchaseData.IsShow));
        Assert.Contains("VipReach_Platium", statistics.Heard);
        // Checking again with nothing spent must not take the tier away.
        Player.accumulateSpendLocal = 0;
        Hub.TrySetPremiumUser();
        Assert.Equal((TypePremiumUser.Diamond, Data.premiumUserDatas[3].slotInventory), (Counter.LastPremiumUser, Player.slotVipUnlock));
    }

    /// <summary>
    /// The benefits get different numbers, so that two mixed-up fields would be noticed. They are
    /// set before the money is added, because that is when the tier is applied. The reduction of
    /// 0.25 turns into a factor of 1 - 0.25 = 0.75.
    /// </summary>
    [Fact]
    public void Membership_tier_applies_all_its_benefits()
    {
        Play();
        var tier = Data.premiumUserDatas[2];
        tier.multiplierBetValue = 2;
        tier.multiRewardVideo = 3;
        tier.multiplierEXP = 4;
        tier.multiplierGold = 5;
        tier.losePvpBetReduce = 0.25f;
        tier.slotInventory = 6;
        Counter.AddSpendLocalMoney(Data.listAccumulateSpendData[1].require);
        Assert.Equal((2f, 3, 4, 5, 0.75f, 6),
            (Player.RatioBetLimit, Player.MultiRewardVideo, Player.RatioExp, Player.RatioGold, Player.RatioBetLose, Player.slotVipUnlock));
        Assert.Equal((true, 1, tier.claimGiftWithoutVideo, tier.autoMode),
            (Hub.removeAds, Settings.GetInt(UtilityGame.UnlockBetFeature), Hub.IsClaimGiftWithoutVideo, Hub.isActiveAutoMode));
    }

    /// <summary>
    /// Slots 0, 1 and 2 exist, and removing slot 1 leaves position 1 pointing to slot 2. The
    /// setting must carry the slot id, so the key ending in 2 holds the pack number and the one
    /// ending in 1 stays at 0.
    /// </summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Growth_packages_are_tracked_separately(int pack)
    {
        Play();
        for (int hero = 1; hero <= 2; hero++) Hub.CreateHero(hero, $"{hero}");
        Hub.RemovePlayer(1);
        Hub.SelectPlayerStartGame(1);                       // the hero with slot id 2
        Wallet.IAPSuccess(new GrowUpData { id = pack });
        Assert.Equal((0, pack), (Settings.GetInt(UtilityGame.KeyGrowUpSkipIsShort + 1), Settings.GetInt(UtilityGame.KeyGrowUpSkipIsShort + 2)));
        // The claimed reward 7 must be noted in the list of the bought pack and not in that of the
        // other.
        Hub.ClaimGrowUpPackage(pack, 7);
        Assert.Equal((pack == 0, pack == 1), (Hero.isBoughtGrowUpPackage, Hero.isBoughtGrowUpPackageSkip));
        Assert.Equal((pack == 0, pack == 1), (Hero.claimedGrowUpPackageId.Contains(7), Hero.claimedGrowUpPackageSkipId.Contains(7)));
    }

    /// <summary>Purchase limits depend on these counters.</summary>
    [Fact]
    public void Each_kind_of_purchase_has_its_own_counter()
    {
        Play();
        UtilityGame.currentTimeServerTimeZoneZero = today;
        ItemGroup gold = new() { allItem = [Coins(TypeResourcesValue.Gold, 5)] };
        var saving = Data.listInvestmentData[0];
        var hero = Data.inAppPurchaseHero.purchaseHeroDatas[1];
        (Action Buy, string Count, string Told)[] goods =
        [
            (() => Wallet.IAPSuccess(Data.GetSkinData(2, 3), 0, isSpendMoney: true), "Skin3", "Skin 2003"),
            (() => Wallet.IAPSuccess(new LimitedOfferData { id = 7, reward = gold.allItem[0] }), "LimitedOffer7", "LimitedOffer 7"),
            (() => Wallet.IAPSuccess(new PackageData { id = 8, allItem = gold.allItem }), "Package8", "Package 8"),
            (() => Wallet.IAPSuccess(saving, 1), $"Invesment{saving.Id}", $"Invesment {saving.Id}"),
            (() => Wallet.IAPSuccess(hero, isSpendMoney: true), $"Hero{hero.HeroId}", $"Hero {hero.HeroId}"),
            (() => Wallet.IAPSuccess(new GrowUpData { id = 1 }), "GrowUp1", "GrowUp 1"),
            (() => Wallet.IAPSuccess(new StarterPackageData { rewardData = gold }), "StartedPackage0", "StartedPackage -1"),
            (() => Wallet.IAPSuccess(new AdvancePackData { rewardData = gold }), "AdvancePackage0", "AdvancePackage -1"),
            (() => Wallet.IAPSuccess(new FirstPurchaseData { rewards = gold }, isSpendMoney: true), "FirstPurchasePackage0", "FirstPurchasePackage 0"),
        ];
        // Looks for keys that are new after a purchase, so each row needs a counter that no
        // earlier row has touched. Counter and report can use different numbers: costume 3 of hero
        // 2 counts as Skin3 but is reported as 2003.
        foreach (var (buy, count, told) in goods)
        {
            var before = Settings.Export(key => key.StartsWith("PurchaseCounter"));
            statistics.Heard.Clear();
            buy();
            Assert.Equal("PurchaseCounter" + count, Assert.Single(Settings.Export(key => key.StartsWith("PurchaseCounter")).Keys.Except(before.Keys)));
            Assert.Equal($"bought {told} NormalShop", Assert.Single(statistics.Heard, line => line.StartsWith("bought")));
        }
    }

    [Fact]
    public void Pending_membership_announcement_survives_a_restart()
    {
        Play();
        profileNeeds.Busy = true;
        Counter.AddSpendLocalMoney(Data.listAccumulateSpendData[0].require);
        RunFor(1);
        // Read before Restart and put back by hand afterwards, because Restart carries over only
        // the profile texts and not these two values.
        var told = Counter.LastPremiumUser;
        var due = Counter.PendingTierAnnouncement;
        Restart();
        Play();
        Counter.LastPremiumUser = told;
        Counter.PendingTierAnnouncement = due;
        profileNeeds.Busy = false;
        // The first visit shows the waiting announcement; the second proves that it is not
        // repeated.
        for (int visit = 0; visit < 2; visit++)
        {
            Hub.TrySetPremiumUser();
            RunFor(1);
        }
        Assert.Equal([Localize.GetLocalizedString("you_have_become_gold_member")], profileNeeds.Said);
    }

    /// <summary>
    /// The offers form a ring, 5 to 6 to 7 and back to 5, entered from 0. Each lasts 86400 seconds,
    /// one day, and the next one follows after another day.
    /// </summary>
    [Fact]
    public void Limited_offers_follow_one_another_without_endless_loops()
    {
        LimitedOfferData Offer(int id, int next) =>
            new() { id = id, idPack = id, duration = 86400, timeNextNotBuy = 86400, idPackNextNotBuy = next, idPackNextBuy = next };
        Play();
        Data.generalGameData.listLimitedOfferData = [Offer(0, 5), Offer(5, 6), Offer(6, 7), Offer(7, 5)];
        Assert.Equal(-2, Player.UserLimitedOffer.idPackCurrent);                    // the server's time is unknown
        var start = new DateTime(2026, 5, 1);
        UtilityGame.currentTimeServerTimeZoneZero = start;
        var offer = Player.UserLimitedOffer;
        Assert.Equal((0, start.AddDays(1), true), (offer.idPackCurrent, offer.GetTimeEnd(), offer.CanBuy));
        offer.CheckNextPack(start.AddHours(12));
        Assert.Equal(0, offer.idPackCurrent);
        offer.CheckNextPack(start.AddHours(30));
        // Offer 0 ends after day 1 and the wait ends after day 2. At hour 30 offer 5 is therefore
        // already current, with its start still ahead.
        Assert.Equal((5, start.AddDays(2)), (offer.idPackCurrent, offer.timeStart!.DateTime));
        // None of the followers is available yet, so the search must give up with -1 and not
        // circle forever.
        Assert.Equal(-1, offer.GetIdPackNext(5));
        profileNeeds.Offers = [7];
        // Skips 6, which is not available, and takes 7, which starts at the time of the call.
        offer.CheckNextPack(start.AddHours(100));
        Assert.Equal((7, start.AddHours(100)), (offer.idPackCurrent, offer.timeStart!.DateTime));
        offer.timeStart = new();                                                    // the largest date, from older versions
        offer.CheckNextPack(start);
        // The unusable start is replaced by the time of the call, so the end is one day later.
        Assert.Equal(start.AddDays(1), offer.GetTimeEnd());
    }
}
