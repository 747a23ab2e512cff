/*
 * Compares values that depend on each other, such as totals, ranges and discounts, and reports
 * each mismatch through Expect and CheckEach into the shared problem list. Sums starts the groups
 * of checks one after another, and none needs the result of another. Check calls Sums only while
 * the problem list is empty, and the code here builds on that, since it indexes rows and levels
 * directly.
 */
namespace Krelo.Bake;

// Checks numbers that follow from others.
sealed partial class Rules
{
    void Sums(ObjectDataManager data)
    {
        Rates(data);
        Percentages(data.generalGameData);
        // A box whose priceMulti is 0 or less passes. Otherwise both prices need the same id, and
        // the multiple has to lie strictly between 7 and 10 single prices: with a single price of
        // 100, 701 to 999 pass.
        CheckEach(data.accessoriesData._cratesData, "accessories/crates", box => box.priceMulti.value is var ten && box.priceSingle.value is var one
            && (ten <= 0 || box.priceMulti.id == box.priceSingle.id && ten < 10 * one && ten > 7 * one) ? null
            : $"priceMulti is {ten}; ten chests should cost a little less than ten times {one}");
        CheckEach(data.accessoriesData._dataResetMarket, "accessories/black_market_resets", row => ResetProblem(data, row));
        Survival(data.survivalPrize);
        Limits(data);
        Scores(data);
    }

    /// <summary>Upper limits, and ranges that continue each other.</summary>
    void Limits(ObjectDataManager data)
    {
        var social = data.generalGameData.facebookData;
        var duels = data.managerPvpData;
        var potions = data.listDataPotionInGame;
        var invitation = social.inviteReward.reward?.value;
        // Without a reward, invitation is null, the comparison is false, and the missing reward is
        // reported here too.
        Expect(social.maxRewardInOneInvite == invitation * social.inviteMaxTurnPerDay, "gifts/social",
            $"invite_max_resource is {social.maxRewardInOneInvite}, but {social.inviteMaxTurnPerDay} invitations bring {invitation} each");
        Expect(duels.goldDefault <= duels.goldMax / 10 && duels.soulDefault <= duels.soulMax / 10, "pvp/bets",
            "goldDefault and soulDefault, the proposed bets, must be a tenth of the maximum or less");
        // The test for step > 0 comes first because it protects the remainder and the division
        // after it. With a step of 50 and a proposed bet of 100, a maximum of 1000 to 5000 passes.
        foreach (var (most, proposed, step, name) in new[] { (duels.goldMax, duels.goldDefault, duels.stepGold, "Gold"), (duels.soulMax, duels.soulDefault, duels.stepSoul, "Soul") })
            Expect(step > 0 && proposed % step == 0 && most / step is >= 20 and <= 100, "pvp/bets",
                $"step{name} is {step}: the proposed bet, {proposed}, should be a multiple of it, and the largest one, {most}, 20 to 100 times as much");
        // Potions with a duration of 0 are left out on both sides; otherwise every timed potion
        // would count as too long beside them.
        foreach (var potion in potions.Where(potion => potion.duration > 0))
            Expect(potions.TrueForAll(other => potion.duration <= 3 * other.duration || other.duration == 0), "stages/potions",
                $"the potion {potion.Kind} lasts {potion.duration} seconds, more than three times as long as another one");
        var survival = data.dataSurvivalMechanic;
        var trick = data.generalGameData.trickModePlayCondition;
        foreach (var (chance, name, table) in new[] { (survival.rateSpecialMonster, "rateSpecialMonster", "modes/survival_rules"),
            (survival.rateDropSoul, "rateDropSoul", "modes/survival_rules"), (trick.rateDropSoul, "rateDropSoul", "modes/trick_entry") })
            Expect(chance < 0.1f, table, $"{name} is {chance}, but it should be rare: below 0.1");
        // The division is between integers, and the 1 stands for the first spawn itself. Three
        // monsters from second 10 on, every 20 seconds, come at 10, 30 and 50: 3 * (1 + 50 / 20) =
        // 9.
        int first = data.generalGameData.listSurvivalEnemies.Where(enemy => enemy.firstSpawn < 60)
            .Sum(enemy => enemy.numberMonster * (1 + (60 - enemy.firstSpawn) / enemy.spawnFrequency));
        Expect(survival.enemyOverNumber > first, "modes/survival_rules",
            $"enemyOverNumber is {survival.enemyOverNumber}, but {first} enemies come in the first minute, so the match would be lost at once");
        // Each row is paired with its successor, so the index that CheckEach reports is that of
        // the first row of the pair. Neighbours share a bound here: 0 to 10 is followed by 10 to
        // 20.
        CheckEach([.. data.dataNoelEvent.listBankData.Zip(data.dataNoelEvent.listBankData.Skip(1))], "events/christmas_bank", rows =>
            rows.First.to > rows.First.from && rows.Second.from == rows.First.to ? null
                : $"{rows.First.from} to {rows.First.to} should be followed by a row that begins at its upper end, not at {rows.Second.from}");
        // Ranks include both ends, so unlike the bank rows the next range begins one higher: 1 to
        // 3, then 4.
        CheckEach([.. duels.listPrizeRankWeekData.Zip(duels.listPrizeRankWeekData.Skip(1))], "pvp/weekly_prizes", rows =>
            rows.First.maxRank >= rows.First.minRank && rows.Second.minRank == rows.First.maxRank + 1 ? null
                : $"the ranks {rows.First.minRank} to {rows.First.maxRank} should be followed by {rows.First.maxRank + 1}, not by {rows.Second.minRank}");
    }

    static string? ResetProblem(ObjectDataManager data, DataResetMarket row)
    {
        var prices = row.resetPrices.ConvertAll(price => price.value);
        var tier = data.generalGameData.premiumUserDatas[row.levelMember];
        // Only the zeros at the start count. A zero after a real price is caught below as a
        // falling price.
        if (prices.TakeWhile(price => price == 0).Count() != tier.freeRestock) return $"{tier.freeRestock} prices should be 0, as freeRestock of the tier says";
        // The first row is the baseline for the number of prices, so its own tier must have
        // extraRestock and freeRestock that add up to 0. With 5 prices there, a tier with 2 extra
        // and 1 free needs 8.
        if (prices.Count - data.accessoriesData._dataResetMarket[0].resetPrices.Count != tier.extraRestock + tier.freeRestock)
            return $"{prices.Count} prices don't match extraRestock and freeRestock of the tier";
        // The number of ordered pairs at the start is also the index of the last price before a
        // drop. For 0, 50, 40 only the first pair is ordered, so last is 1 and the message names
        // 50 and 40.
        int last = prices.Zip(prices.Skip(1), (price, next) => price <= next).TakeWhile(isOrdered => isOrdered).Count();
        return last < prices.Count - 1 ? $"after a price of {prices[last]} the next one is {prices[last + 1]}" : null;
    }

    /// <summary>The rates of wheels and parcels are percentages.</summary>
    void Rates(ObjectDataManager data)
    {
        var goods = data.accessoriesData;
        foreach (var (i, parcel) in goods._chestItemRateData.Index())
            CheckRates($"accessories/chest_item{i}_rates", parcel.itemAndRate.Select(row => row.rate));
        foreach (var wheel in new[] { data.generalGameData.luckyPrizeData.listPeasantPrize, data.generalGameData.luckyPrizeData.listRoyalPrize })
            CheckRates("events/lucky_wheel", wheel.Select(prize => prize.rate));
        CheckRates("events/christmas_wheel", data.dataNoelEvent.dataSpin.Select(slot => slot.rate));
        CheckRates("events/halloween_wheel", data.spinHalloweenData.dataSpinHalloween.Select(slot => slot.rate));
        CheckRates("modes/trick_lucky_wheel", data.spinTrickModeData.data.Select(slot => slot.rate));

        // The rates are floats whose sum may miss 100 by rounding, hence the tolerance of 0.01 on
        // either side.
        void CheckRates(string table, IEnumerable<float> rates) =>
            Expect(rates.Sum() is > 99.99f and < 100.01f, table, $"the rates {string.Join(" + ", rates)} should add up to 100, not {rates.Sum()}");
    }

    /// <summary>Percentages that are displayed beside prices and amounts.</summary>
    void Percentages(GeneralGameData shop)
    {
        // Half a point of tolerance lets percent be a rounded whole number: 50 on top of 400 is
        // 12.5, so 12 and 13 both pass. A value of 0 gives infinity or NaN, fails the comparison
        // and is reported.
        foreach (var pack in shop.listItemShopTabSoul.Concat(shop.listItemShopTabStamina).Concat(shop.listItemShopTabCoin).Concat(shop.listItemShopTabSkip))
            Expect(Math.Abs(100.0 * pack.bonus / pack.value - pack.percent) <= 0.5, "shop/currencies",
                $"{pack.name}: a bonus of {pack.bonus} for {pack.value} is {100.0 * pack.bonus / pack.value:0.#} percent, not {pack.percent}");
        CheckEach(shop.advancePackageData, "shop/advance_packs", Saved);
        // Expect takes its message whether or not the condition holds, so the empty text only
        // fills the place when there is no problem.
        Expect(Saved(shop.starterPackageData) is null, "shop/starter_pack", Saved(shop.starterPackageData) ?? "");

        // Returns null if savePercent is within one point of the computed saving. A price of 4.99
        // in place of 9.99 saves about 50.05 percent, so 50 and 51 pass but 49 doesn't.
        static string? Saved(TimedPack pack) => 100 * (1 - pack.price / pack.originPrice) is var percent && Math.Abs(percent - pack.savePercent) <= 1 ? null
            : $"price {pack.price:0.00} in place of {pack.originPrice:0.00} saves {percent:0} percent, not {pack.savePercent}";
    }

    /// <summary>The prize for surviving to the end must follow from those before, and be a little higher.</summary>
    void Survival(ServivalPrize prize)
    {
        var last = prize.GetPrize(prize.maxTime);
        // The bounds are exclusive: if the steps lead to 1000, the final prize may be 1001 to
        // 1499.
        foreach (var (most, before, what) in new[] { (prize.maxPrize.X, last.X, "gold"), (prize.maxPrize.Y, last.Y, "souls") })
            Expect(most > before && most < before * 1.5f, "modes/survival_prize",
                $"maxPrize is {most} {what}, but the steps until then lead to {before}; it should be a little higher");
    }

    /// <summary>The score of an enemy grows with its experience.</summary>
    void Scores(ObjectDataManager data)
    {
        const int level = 20;
        // Adds up the experience of all phases at index 20. Enemies has made sure of
        // MAX_ENEMY_LEVEL + 1 levels per phase, so the index exists as long as that constant is at
        // least 20.
        double ScorePerExperience(int enemy) =>
            data.listEnemiesScore[enemy] / data.dataEnemyPVE[enemy].dataLevel.dataState.Sum(phase => phase.dataLevel[level].NextExp);
        foreach (var map in data.listEnemyCollection)
        {
            var enemies = map.enemyIds.Where(enemy => ScorePerExperience(enemy) is > 0 and < double.PositiveInfinity).ToList();
            // The median of the map serves as the norm because a few extreme enemies hardly move
            // it. With an even number it is the upper of the two middle values; ElementAt needs at
            // least one enemy left in the map.
            double usual = enemies.Select(ScorePerExperience).Order().ElementAt(enemies.Count / 2);
            foreach (int enemy in enemies)
            {
                double ratio = ScorePerExperience(enemy) / usual;
                int score = data.listEnemiesScore[enemy];
                // Dividing the score by the ratio gives the score at the usual rate. With 300
                // points for 50 experience and a usual rate of 2, the ratio is 6 / 2 = 3 and the
                // message suggests 100.
                Expect(ratio is > 0.5 and < 2, "enemies/names_and_scores",
                    $"{data.listEnemiesName[enemy]}: for its experience the score should be about {score / ratio:0}, not {score}", enemy);
            }
        }
    }
}
