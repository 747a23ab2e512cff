namespace Krelo.Balance;

/// <summary>Estimates what an offer is worth in gold to a hero of this displayed level. Throws for kinds of rows and items that it doesn't know, so that none
/// is forgotten.</summary>
sealed class OfferValues(ObjectDataManager data, int level)
{
    const TypeResources currencyType = TypeResources.Resources;

    // Value of a soul in gold, and the hero's strength.
    readonly double soulValue = Curve.GoldAt(level) * Curve.MinutesPerSoul, strength = Curve.HeroStrength(level - 1);
    double? skipTicketValue;

    /// <summary>Compares the price of an offer with its value. Returns null for offers in other currencies, and for those that add no strength or whose price
    /// isn't set independently.</summary>
    public Deal? ValueOf(object row) => row switch
    {
        ShopItemValue { typeBuy: TypeItemSell.Soul } => null,
        ShopItemValue { typeBuy: TypeItemSell.Gold } pack => new(pack.name, pack.price, GoldScaling.At(level, pack.value) + GoldScaling.At(level, pack.bonus)),
        ShopItemValue { typeBuy: TypeItemSell.Skip } pack => Deal(pack.name, pack.price, new Item(currencyType, (int)TypeResourcesValue.Skip, pack.value + pack.bonus)),
        ShopItemValue pack => Deal(pack.name, pack.price, new Item(currencyType, (int)TypeResourcesValue.Stamina, pack.value + pack.bonus)),
        ItemShopAccessoriesData bits => Deal($"{bits.type} {bits.idItem} in the shop", bits.price.value, new Item(bits.type, bits.idItem, bits.count)),
        BlackMarketData offer => offer.rate.Exists(rate => rate > 0) ? Deal($"{offer.reward} in the black market", offer.price.value, offer.reward) : null,
        PremiumUserData patron => Deal($"daily package of tier {patron.id}", patron.pricePackage.value, [.. patron.listItem]),
        LuckyPrizeData wheel => new("a turn of the Market Wheel", wheel.normalCoinPrice * wheel.coinMultiCost / 10.0, WheelTurnValue(wheel)),
        PackageData box => Deal(box.name, InSoul(box.price), [.. box.allItem.Select(thing => GoldScaling.At(level, thing))]),
        LimitedOfferData bargain => Deal($"{bargain.reward} as a limited offer", InSoul(bargain.price), bargain.reward),
        GrowUpData pack => Deal($"growth {pack.id}", InSoul(pack.price), [.. pack.listRewardData.Select(step => step.item)]),
        InvestmentData saving => Deal(saving.name, InSoul(saving.price), new Item(currencyType, (int)TypeResourcesValue.Soul, saving.TotalValueP2)),
        FirstPurchaseData first => IsUnlocked(first.stageShow) ? Deal("the first purchase", InSoul(first.price), [.. first.rewards.allItem]) : null,
        StarterPackageData start => IsUnlocked(start.stageShow) ? Deal("the starter pack", InSoul(start.price), [.. start.rewardData.allItem]) : null,
        AdvancePackData pack => IsUnlocked(pack.stageConditions[0]) ? Deal($"hero pack {pack.id}", InSoul(pack.price), [.. pack.rewardData.allItem]) : null,

        EquipmentDataLevel or Tier or RecipeData or UpgradeAccessoryData or CrateData => null,
        PumkinShopData or EventShopData or EventExchangeData or ItemShopLadder => null,
        PurchaseHeroData or SkinData or SlotPurchaseData or DataResetMarket or CSVDataPowerUp => null,
        _ => throw new InvalidDataException($"{row.GetType().Name} has a price, but no value here: add a case."),
    };

    /// <summary>Gold per unit of another currency, such as Ladder points or pumpkins, that an offer yields. Null for things without a price of their
    /// own.</summary>
    public double? GoldForOne(Item thing, Item price) => GoldFor(GoldScaling.At(level, thing)) / price.value;

    Deal Deal(string name, double price, params Item[] inside)
    {
        var worth = inside.Select(GoldFor).ToList();
        return new(name, price, worth.Sum() ?? 0, worth.Contains(null));
    }

    /// <summary>Value in gold. Null for things without a price of their own.</summary>
    double? GoldFor(Item thing) => thing.type switch
    {
        currencyType => (TypeResourcesValue)thing.id switch
        {
            TypeResourcesValue.Gold => thing.value,
            TypeResourcesValue.Soul => thing.value * soulValue,
            TypeResourcesValue.Skip => thing.value * SkipTicketValue,
            TypeResourcesValue.Stamina => thing.value * StaminaPrice * soulValue,
            TypeResourcesValue.CoinNormal => thing.value * WheelTurnValue(data.generalGameData.luckyPrizeData),
            TypeResourcesValue.CoinVip => null,
            _ => throw new InvalidDataException($"{thing} has no value here: add a case."),
        },
        TypeResources.ChestItem => thing.value * ParcelValue(thing.id),
        TypeResources.Materials or TypeResources.Recipes or TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem
            or TypeResources.FragmentAccessory => LowestPriceOf(thing) * thing.value * soulValue,
        TypeResources.Skin or TypeResources.Hero or TypeResources.Accessory => null,
        _ => throw new InvalidDataException($"{thing} has no value here: add a case."),
    };

    /// <summary>Lowest price in souls of one such item in any shop; null if none sells it.</summary>
    double? LowestPriceOf(Item thing) => PricedRecords.In(data).Select(row => row switch
    {
        ItemShopAccessoriesData bits when (bits.type, bits.idItem) == (thing.type, thing.id) => (double)bits.price.value / bits.count,
        BlackMarketData offer when (offer.reward.type, offer.reward.id) == (thing.type, thing.id) => (double)offer.price.value / offer.reward.value,
        _ => default(double?),
    }).Min();

    double StaminaPrice => Deals.LowestUnitPrice(data.listItemShopTabStamina);

    /// <summary>Value in gold of a skip ticket: the reward of the best stage that the hero can win, less its stamina. The reward counts twice, because the
    /// experience is worth as much as the gold.</summary>
    double SkipTicketValue => skipTicketValue ??= (from difficulty in Enumerable.Range(0, Curve.Difficulties)
                                     from place in Enumerable.Range(0, StagePlan.Places)
                                     where place + difficulty == 0 || StagePlan.RequiredStrength(place, difficulty) <= strength
                                     let stage = data.campaign.listAllMap[place / Curve.Stages].listMapState[place % Curve.Stages]
                                     let row = data.listDataGameDifficult[UtilityGame.GetTypeMapId(StagePlan.TypeOf(difficulty))]
                                     select 2 * Combat.FightRules.StageBonus(stage.rwGold, row.gold, 3) - stage.stamina * StaminaPrice * soulValue).Max();

    /// <summary>Average value in gold of a parcel's contents.</summary>
    double ParcelValue(int id)
    {
        var inside = data.accessoriesData.ChestItemRateData.Find(row => row.id == id)!.itemAndRate;
        return inside.Sum(row => row.rate * (GoldFor(row.itemRange.GetValueGrowUp(level)) ?? 0)) / inside.Sum(row => row.rate);
    }

    /// <summary>Average value in gold of one turn of the Market Wheel.</summary>
    double WheelTurnValue(LuckyPrizeData wheel) =>
        wheel.listPeasantPrize.Sum(prize => prize.rate
            * prize.listResouces.Average(thing => GoldFor(new(thing.type, thing.id, thing.GetValueGrowUp(level))) ?? 0))
            / wheel.listPeasantPrize.Sum(prize => prize.rate);

    double InSoul(double dollars) => InSoul(data, dollars);

    /// <summary>Souls that a player gets for an amount of money when waiting for the best limited offer.</summary>
    public static double InSoul(ObjectDataManager data, double dollars) => dollars
        * data.listLimitedOfferData.Where(offer => offer.reward is { type: currencyType, id: (int)TypeResourcesValue.Soul })
            .Max(offer => offer.reward.value / offer.price);

    /// <summary>Whether the hero has won the stage that unlocks an offer.</summary>
    bool IsUnlocked(int stage) => StagePlan.RequiredStrength(stage, 0) <= strength;
}
