/*
 * Holds the rules that tie rows and tables of goods, gifts, modes and events to each other and to
 * constants of the game. Charms, Shop, Gifts, Modes and Events each take the loaded data and don't
 * need each other's results; Offers, CheckDiscounts, OfferTimeProblem and Rivals do parts of their
 * work. Rules go through Expect, CheckEach and CheckCount, together with the name of the table to
 * blame. A callback of CheckEach returns null for a good row, or else the message. Many counts
 * come from enums and constants, so a new hero, tier or rarity there makes these rules demand more
 * rows.
 */
using Krelo.Combat;
using Krelo.Shop;

namespace Krelo.Bake;

sealed partial class Rules
{
    /// <summary>Stats that the properties table accepts but the game ignores.</summary>
    static readonly HashSet<StatType> Idle =
    [
        StatType.None, StatType.MagicalDamage, StatType.MagicalDefense, StatType.ThornWhip, StatType.CritRateStack, StatType.PhysicalDamageStackTime,
        StatType.PhysicalDamageStackCount, StatType.PhysicalDefenseStackTime, StatType.ReduceHealthPlayerEnemy, StatType.BrickRate,
        StatType.BrickHealthToDamage,
        StatType.HealthToDamageLoop,
    ];

    /// <summary>Ids of the charms that heroes under automatic play equip.</summary>
    static readonly int[] WornByAuto = [26, 53, 64, 67, 69, 71, 80, 51, 57, 61, 70, 73, 77];

    void Charms(ObjectDataManager data)
    {
        var goods = data.accessoriesData;
        // This rule and the next one make sure that the id of a charm is also the id of its
        // recipe. ItemSources relies on it when it looks up charms among the recipes.
        CheckEach(goods.listRecipesData, "accessories/recipes", recipe =>
            recipe.id == recipe.idAccessory ? null : $"a recipe must have the id of its charm, {recipe.idAccessory}, not {recipe.id}");
        CheckEach(goods.listAccessoriesData, "accessories/accessories", charm =>
            goods.listRecipesData.Exists(recipe => recipe.id == charm.id) ? null : $"{charm.Name} has no recipe");
        // The number of values is tested first, so a property that breaks both rules is reported
        // only for its count. There is one value more than MAX_SKILL_LEVEL.
        CheckEach(goods._propertiesData, "accessories/properties", property => property.valuePerLevel!.Count != UtilityGame.MAX_SKILL_LEVEL + 1
            ? $"{property.valuePerLevel.Count} levels in place of {UtilityGame.MAX_SKILL_LEVEL + 1}"
            : Idle.Contains(property.statType)
            ? $"{property.statType} has no effect in the game"
            : null);
        // These ids are fixed in the code, not read from a table, so a charm that is removed from
        // the table must also leave WornByAuto.
        foreach (int id in WornByAuto)
            Expect(goods.AccessoriesDataDict.ContainsKey(id), "accessories/accessories", $"the charm {id} is missing; heroes under automatic play wear it");

        CheckEach(goods._cratesData, "accessories/crates", box => goods.DataKeyItemDataDict.ContainsKey(box.id) ? null : $"there is no key {box.id} for this box");
        // The rates of a box are in a table numbered by its position in the list, not by its id:
        // the first box belongs to accessories/crate0_rates.
        for (int i = 0; i < goods._cratesData.Count; i++)
        {
            var box = goods._cratesData[i];
            // The sum is 0 both for a box without rows and for one whose rates are all 0, so both
            // are reported.
            Expect(box.singleRateMaterials.Concat(box.singleRateRecipes).Sum(item => item.rate) > 0,
                $"accessories/crate{i}_rates", "the chest is always empty");
            // TrueForAll is true for an empty list, so a box without rows isn't reported a second
            // time here.
            Expect(box.singleRateMaterials.TrueForAll(item => goods.MaterialsDataDict.ContainsKey(item.idItem))
                && box.singleRateRecipes.TrueForAll(item => goods.RecipesDataDict.ContainsKey(item.idItem)),
                $"accessories/crate{i}_rates", "the chest contains an item that doesn't exist");
            // Minimum and maximum are paired by their position in the two lists, so both must have
            // the same order. Equal numbers are allowed: 3 to 3 passes, 4 to 3 doesn't.
            Expect(box.minNumberMaterial.Zip(box.maxNumberMaterial).All(pair => pair.First.count <= pair.Second.count), $"accessories/crate{i}_rates",
                "the minimum number of a material is above the maximum");
        }
        // CheckCount takes the number found first, then the number required.
        CheckCount(goods._chestItemRateData.Count, goods.ChestItemData.Count, "accessories/chest_items", "tables of their contents");
        CheckCount(goods.listFragmentRarityData.Count, Enum.GetValues<RarityType>().Length, "accessories/rarity_fragments", "rows");
        CheckCount(goods._upgradeAccessoryData.Count, Enum.GetValues<RarityType>().Length, "accessories/upgrades", "rarities");
        foreach (var group in goods._upgradeAccessoryData)
            CheckCount(group.combineRate.Count, UtilityGame.MAX_SKILL_LEVEL + 1, "accessories/upgrades", $"levels of {group.rarity}");
        CheckCount(goods._dataResetMarket.Count, Enum.GetValues<TypePremiumUser>().Length, "accessories/black_market_resets", "rows");
        // Each positive rate counts, not each row: an offer with the rates 0, 5 and 8 adds two.
        Expect(goods._blackMarketData.Sum(offer => offer.rate.Count(rate => rate > 0)) >= 10, "accessories/black_market",
            "the market needs ten offers or more, as it shows ten at once");
    }

    void Shop(ObjectDataManager data)
    {
        var general = data.generalGameData;
        foreach (var (tab, what) in new[] { (general.listItemShopTabSoul, "Soul"), (general.listItemShopTabSkip, "Skip"),
            (general.listItemShopTabStamina, "Stamina"), (general.listItemShopTabCoin, "Gold") })
            Expect(tab.Count >= 3, "shop/currencies", $"{what} needs three rows or more");
        // Rows of other countries pass, and so does a table without the US; the last rule of this
        // method reports that case.
        CheckEach(general.listExchangeRate, "shop/exchange_rates", row => row.countryCode != "US" || row.exchangeRate == 1 ? null : "prices are in dollars, so the rate of the US must be 1");
        // The durations are tested before the price: 7 and 30 days pass, 7 and 7 don't. The price
        // must then be exactly that of a pack of souls, so a change of price in one table needs
        // the same change in the other.
        CheckEach(general.listInvestmentData, "shop/investments", row =>
            row.package1TotalDay != 7 || row.package2TotalDay == 7 ? "the first package runs 7 days, the second another number"
            : general.listItemShopTabSoul.Exists(soul => soul.price == row.price) ? null : $"there must be a pack of souls with the same price, {row.price}");
        CheckCount(general.premiumUserDatas.Count, Enum.GetValues<TypePremiumUser>().Length, "shop/premium_tiers", "tiers");
        Expect(general.listAccumulateSpendData.Count >= 6, "shop/accumulated_spending", "six rows are needed, one for each tier of membership");
        // Type and id must match in the same item; another kind of reward with the id 21 isn't
        // enough.
        Expect(general.firstPurchaseData.rewards.allItem.Exists(item => item is { type: TypeResources.Accessory, id: 21 }), "shop/first_purchase",
            "the charm 21 must be a reward, because the window shows it");
        // The first problem found is the one reported, so the time of an offer is only judged once
        // the pack has a hero and a stage.
        CheckEach(general.advancePackageData, "shop/advance_packs", pack =>
            pack.hero == null ? "it contains no hero" : pack.stageConditions.Count == 0 ? "stageShow is empty, so it would never appear"
            : OfferTimeProblem(pack.price, pack.lifeHours));
        CheckEach(general.listPackageData, "shop/packages", pack => pack.allItem.Count == 0 ? "it has no rewards" : pack.price <= 0 ? "it costs nothing" : null);
        var starter = general.starterPackageData;
        // The message is evaluated even if the rule holds, and OfferTimeProblem then returns null,
        // hence the empty text in its place.
        Expect(OfferTimeProblem(starter.price, starter.lifeHours) == null, "shop/starter_pack", OfferTimeProblem(starter.price, starter.lifeHours) ?? "");
        Offers(general.listLimitedOfferData);
        CheckDiscounts(general);
        // Only the first item matters, so currencies may follow it. The test for an empty list
        // must come first, because items[0] would throw.
        CheckEach(general.listDataVideoRewardMain, "shop/main_videos", row =>
            row.items.Count == 0 || UtilityGame.IsItemInventory(row.items[0].type) || row.items[0].type is TypeResources.ChestItem or TypeResources.RarityItem
            ? null : "the first fixed reward can't be a currency, because the row displays its picture");
        Expect(general.listExchangeRate.Exists(row => row.countryCode == "US"), "shop/exchange_rates", "the row of the US is missing");
    }

    /// <summary>Limited offers appear again later. For the others, a player who starts to save the daily play money when the offer appears must be able to
    /// afford it in time. Returns the message, or null if that is so.</summary>
    static string? OfferTimeProblem(float price, double hours) =>
        price * 24 / (double)PocketMoneyStore.DailyAllowance is var needed && hours >= needed ? null
            : $"it is offered for {hours:0} hours, but saving {price:0.00} of play money takes {Math.Ceiling(needed):0}";

    /// <summary>Offers that are labelled as discounts must be cheaper than in the shop, and the crossed-out price must be a real one. Other packs must at least
    /// not cost more.</summary>
    void CheckDiscounts(GeneralGameData general)
    {
        const double cent = 0.01, change = 0.05;            // several small packs of souls cost a few cents less than a large one
        var shelf = new ShopPrices(general);
        // The order of the tests matters, as each needs what the one before has established. If
        // the shop asks 10.00, an originalPrice of 10.00 with a price of 7.00 passes; an
        // originalPrice of 12.00 is reported, and so is a price of 10.00 beside an originalPrice
        // of 10.00.
        CheckEach(general.listLimitedOfferData, "shop/limited_offers", offer =>
            shelf.InDollars(offer.reward) is not { } usual ? "the shop doesn't sell it, so the discount can't be checked"
            : offer.originalPrice > usual + cent ? $"originalPrice is {offer.originalPrice:0.00}, but in the shop it costs {usual:0.00}"
            : offer.price >= offer.originalPrice ? "price must be lower than originalPrice"
            : null);
        // A single thing without a price in souls makes the sum NaN, and the pack passes, since
        // its worth is unknown. Otherwise the sum is priced as a purchase of that many souls. For
        // content worth 4.90, a price of 4.93 passes because of the tolerance, and 5.00 is
        // reported. If InDollars gives null, the comparison is false and the pack passes too.
        CheckEach(general.listPackageData, "shop/packages", box => box.allItem.Sum(thing => shelf.InSoul(thing) ?? double.NaN) is var soul && !double.IsNaN(soul)
            && shelf.InDollars(new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)soul)) < box.price - change
            ? $"in the shop its content costs less: {soul} souls" : null);
        // Here Sum skips things without a price in souls, so they add nothing to the usual price,
        // unlike in the rule above. If nothing in the package has such a price, the sum is 0, and
        // a price of 0 or more is reported.
        CheckEach(general.premiumUserDatas, "shop/premium_tiers", tier => tier.listItem.Sum(shelf.InSoul) is var usual && tier.pricePackage.value < usual ? null
            : $"the daily package must cost less than in the shop, {usual}");
    }

    /// <summary>The chain of limited offers must end, whether the player buys or not.</summary>
    void Offers(List<LimitedOfferData> offers)
    {
        Expect(offers.Exists(offer => offer.idPack == 0), "shop/limited_offers", "there must be a first pack, with idPack 0");
        for (int i = 0; i < offers.Count; i++)
            foreach (int next in new[] { offers[i].idPackNextBuy, offers[i].idPackNextNotBuy })
            {
                // The number -1 ends the chain, so both rules let it pass. The index i tells which
                // row is to blame.
                Expect(next == -1 || offers.Exists(offer => offer.idPack == next), "shop/limited_offers", $"the next pack, {next}, doesn't exist", i);
                // As numbers can only rise and the list is finite, no path can run in a circle: 0,
                // 2, 5, -1 passes, while a step from 5 to 2 or from 2 to itself is reported.
                Expect(next == -1 || next > offers[i].idPack, "shop/limited_offers",
                    $"pack {next} can't follow pack {offers[i].idPack}: the next number must be higher, so that the offers end", i);
            }
    }

    void Gifts(ObjectDataManager data)
    {
        var general = data.generalGameData;
        Expect(general.listItemDaily.Count is > 0 and <= 30, "gifts/daily", "there must be 1 to 30 days");
        CheckCount(general.listNotificationData.Count, 4, "gifts/retention", "rows");
        Expect(general.facebookData.shareRewards.Count > 0, "gifts/social", "share_reward is empty");
        Expect(data.questData.listQuest.Exists(quest => quest.type == QuestType.CompleteAll), "quests/daily", "a quest of the type CompleteAll is missing");
        CheckEach(data.questData.listQuest, "quests/daily", quest => quest.rewards.Count > 0 ? null : "it has no reward");
        // GetValues sorts by value, so Skip(1) leaves out the lowest one. A new kind of
        // achievement needs a row at once.
        foreach (var kind in Enum.GetValues<AchievementType>().Skip(1))
            Expect(general.listAchievement.Exists(row => row.type == kind), "quests/achievements", $"{kind} is missing");
        // The loop runs over the numeric values between these two kinds, so a kind inserted
        // between them in the enum also needs a row for each difficulty.
        for (var kind = AchievementType.CavalrymanIsNothing; kind <= AchievementType.InsectAgain; kind++)
            CheckCount(general.listAchievement.Count(row => row.type == kind), UtilityGame.listTypeMap.Count, "quests/achievements",
                $"steps of {kind}, one for each difficulty,");
        Expect(general.allName.lastName.Count <= 1000, "quests/names", "there can be at most 1000 last names");
        // The longest names are added because the sum covers the worst pair. Lengths of 7 and 7
        // pass; 8 and 7 make 15 and are reported, so one of the 15 letters stays free. Max throws
        // on an empty list, so both lists need a name.
        Expect(general.allName.firstName.Max(name => name.Length) + general.allName.lastName.Max(name => name.Length) < 15, "quests/names",
            "the two longest names don't fit into 15 letters");
    }

    void Modes(ObjectDataManager data)
    {
        var general = data.generalGameData;
        // Cumulative chances of 20, 50 and 100 give three maps 20, 30 and 50 percent. Equal
        // neighbours are allowed and leave the later map without a chance. The count is compared
        // first, so that the last chance can be read when there are maps.
        CheckEach(data.roundMapTrickModeData.data, "modes/trick_maps", row =>
            row.rate.Count != data.campaign.listAllMap.Count ? $"{row.rate.Count} chances for {data.campaign.listAllMap.Count} maps"
            : row.rate[^1] != 100 || !row.rate.Order().SequenceEqual(row.rate) ? "the chances must be cumulative and end at 100" : null);
        Expect(data.rateDropTrickMode.data.Count == 5 && data.rateDropTrickMode.data[^1] is > 0.999f and < 1.001f, "modes/trick_potions",
            "the five rates should add up to 1");
        // A slot must cover a whole number of degrees: 8 slots of 45 pass, 7 don't. The test for 0
        // comes first, as the remainder would otherwise divide by zero.
        foreach (var (slots, table) in new[]
        {
            (data.spinDifficultMapData.data.Count, "modes/trick_difficulty_wheel"), (data.spinTrickModeData.data.Count, "modes/trick_lucky_wheel"),
            (data.spinHalloweenData.dataSpinHalloween.Count, "events/halloween_wheel"),
        })
            Expect(slots > 0 && 360 % slots == 0, table, $"{slots} slots aren't possible: 360 must be divisible by their number");
        // Everything after the first character must be a whole number: x2 and x10 pass, x and x1.5
        // don't.
        CheckEach(data.spinTrickModeData.data, "modes/trick_lucky_wheel", slot =>
            slot.type is not ("unlucky" or "bonus") ? $"\"{slot.type}\" should be unlucky or bonus"
            : slot.value.Length > 1 && int.TryParse(slot.value[1..], out _) ? null : $"\"{slot.value}\" should be a letter and a number, like x2");
        // Both sides are sorted, so the order of the rows is free, but a missing or repeated
        // potion is reported. The sum has a tolerance because rates are floats, and decimal
        // fractions like 0.1 don't add up exactly.
        Expect(general.listDataPotionInGame.Select(row => row.Kind).Order().SequenceEqual(PotionKind.All.Order())
            && general.listDataPotionInGame.Sum(row => row.rateDrop) is > 0.999f and < 1.001f,
            "stages/potions", "each potion should have one row, and all rates should add up to 1");
        foreach (var (prizes, table) in new (IReadOnlyList<CSVDataTrickModeVideoReward>, string)[]
            { (general.listDataSurvivalVideoReward, "modes/survival_video"), (general.listDataTrickModeVideoReward, "modes/trick_video") })
        {
            Expect(prizes.Sum(row => row.rate) is > 0.999f and < 1.001f, table, "the rates should add up to 1");
            // An increment equal to the first amount is still allowed.
            CheckEach(prizes, table, row => row.valueIncrease.Y > row.value.Y ? "the increment is greater than the first amount" : null);
        }
        Expect(general.survivalPrize.stepTime > 0 && general.survivalPrize.maxTime > general.survivalPrize.minTime, "modes/survival_prize",
            "stepTime must be positive, and maxTime greater than minTime");
        CheckCount(general.listDataDifficultSurvivalLevel.Count, UtilityGame.listTypeMap.Count, "modes/survival_difficulties", "difficulties");

        var duels = data.managerPvpData;
        CheckCount(duels.listRulesPvpData.Count, 2, "pvp/rules", "rows (the stronger hero, the weaker one)");
        CheckCount(duels.listDataRandomAccessories.Count, UtilityGame.MAX_HERO, "pvp/rules", "tables of the opponents' charms");
        // The position in the list is the number of the hero, which also names the table.
        for (int hero = 0; hero < duels.listDataRandomAccessories.Count; hero++)
            Rivals(duels.listDataRandomAccessories[hero].listDataRandomAccessories, $"pvp/hero{hero}_accessories");
    }

    /// <summary>
    /// Checks that the bands of levels follow each other without gap or overlap, from level 30 on.
    /// The lower level belongs to a band, the upper one to the next: 30 to 40 and 40 to 50 pass, 30
    /// to 40 and 41 to 50 don't. The rows aren't sorted here, so they must already rise in the
    /// table.
    /// </summary>
    void Rivals(List<DataRandomAccessory> bands, string table)
    {
        int next = 30;
        foreach (var band in bands)
        {
            Expect(band.level.x == next, table, $"the charms of opponents of level {next} are missing");
            // The next band is compared with the end of this one even after a gap, so one gap
            // gives one message and not a message for each later row.
            next = band.level.y;
        }
        // As the upper level is excluded, the last band must end at MAX_HERO_LEVEL + 1 or higher.
        // Without any bands, next is still 30, and the table is reported unless the highest level
        // is below that.
        Expect(next > UtilityGame.MAX_HERO_LEVEL, table, $"the charms of opponents of level {next} are missing");
        CheckEach(bands, table, band => band.listAccessories.Count >= 2 ? null : "two charms or more are needed, because opponents wear two");
    }

    void Events(ObjectDataManager data)
    {
        var general = data.generalGameData;
        // The tables of sales are numbered from 1, while those of heroes below are numbered from 0
        // like their positions in the list.
        foreach (var (pack, i) in general.allDataEventSale.Select((pack, i) => (pack, i))) CheckCount(pack.daysSaleData.Count, 7, $"events/sale_{i + 1}", "days");
        CheckCount(general.allDataEventLevelChallenges.Count, UtilityGame.MAX_HERO, "events/level_challenge_0", "tables, one a hero");
        // Reads the last row, so the table of each hero must have one, and the row for the highest
        // level must be at its end.
        for (int hero = 0; hero < general.allDataEventLevelChallenges.Count; hero++)
            Expect(general.allDataEventLevelChallenges[hero].dataEvent[^1].levelRequired == UtilityGame.MAX_HERO_LEVEL + 1, $"events/level_challenge_{hero}",
                $"the last row must be for level {UtilityGame.MAX_HERO_LEVEL + 1}");
        // Costumes carry the number of their hero as id. Find stops at the first wrong one, so a
        // row with two of them gives one message.
        for (int hero = 0; hero < general.allDataEventLevelChallenges.Count; hero++)
            CheckEach(general.allDataEventLevelChallenges[hero].dataEvent, $"events/level_challenge_{hero}", row =>
                row.rewards.allItem.Find(reward => reward.type == TypeResources.Skin && reward.id != hero) is { } skin ? $"the costume {skin} isn't for hero {hero}" : null);
        // A day may have several rows, as Distinct removes the repeats, but the days must be
        // exactly 0 to 6: a day 7 is reported like a missing one.
        Expect(general.allDataEventViral.Select(row => row.idDay).Distinct().Order().SequenceEqual(Enumerable.Range(0, 7)), "events/viral",
            "every day from 0 to 6 needs a row");
        // A row finds itself too, so a count of 1 means that it is unique. Of two equal rows, both
        // are reported.
        CheckEach(general.allDataEventStage, "events/stages", row =>
            general.allDataEventStage.Count(other => (other.typeMap, other.map, other.stage) == (row.typeMap, row.map, row.stage)) == 1 ? null
                : "another row has the same difficulty, map and stage");
        CheckCount(general.eventWheelData.listFreeTurnData.Count, Enum.GetValues<TypePremiumUser>().Length, "events/wheel_free_turns", "tiers");
        // The number of prizes is tested first, because the other conditions compare with
        // wheel[0]. One prize with fewer groups than the first is enough to fail.
        foreach (var wheel in new[] { general.luckyPrizeData.listPeasantPrize, general.luckyPrizeData.listRoyalPrize })
            Expect(wheel.Count > 1 && wheel.TrueForAll(prize => prize.listResouces.Count == wheel[0].listResouces.Count) && wheel[0].listResouces.Count > 1,
                "events/lucky_wheel", "each wheel needs at least two prizes, and all prizes the same number of groups, at least two");
        // Compares the first two groups of a prize, and only if they give the same thing, as
        // amounts of different things say nothing about their worth. The larger may be up to twice
        // the smaller: 100 and 200 pass, 100 and 201 don't.
        CheckEach([.. general.luckyPrizeData.listPeasantPrize, .. general.luckyPrizeData.listRoyalPrize], "events/lucky_wheel", prize =>
            prize.listResouces is [var one, var other, ..] && (one.type, one.id) == (other.type, other.id)
                && Math.Max(one.BaseValue, other.BaseValue) > 2 * Math.Min(one.BaseValue, other.BaseValue)
                ? $"both sets of prizes should be worth about as much, not {one.BaseValue} and {other.BaseValue}" : null);
        // The pattern also fails for an empty list, so a table without rows is reported as well.
        Expect(data.dataNoelEvent.listBankData is [.., { to: < 0 }], "events/christmas_bank", "the last row must have no upper bound: -1 in the column to");
        Expect(data.dataNoelEvent.spendDataEvent.TrueForAll(step => !general.listAccumulateSpendData.Exists(other => other.keyRewarded == step.keyRewarded)),
            "events/christmas_spending", "keyRewarded must differ from those in shop/accumulated_spending, or one claim would count for both");
    }
}
