using Krelo.Shop;

namespace Krelo.Balance;

/// <summary>What a simulated player buys with souls.</summary>
enum SpendingHabit
{
    /// <summary>New heroes, costumes and other things that don't add strength. This player never pays money.</summary>
    Treats,
    /// <summary>Gold and gear only, with the daily play money too.</summary>
    Gold,
    /// <summary>Shortcuts through the stage that pays best, with the daily play money too.</summary>
    Shortcuts,
}

// How a player turns souls and play money into as much strength as possible.
sealed partial class Player
{
    bool hasBoughtSouls, hasBoughtGold, hasBoughtShortcuts;
    double money, paid;

    /// <summary>Strength, hero level and number of stages won on Normal at the end of each day.</summary>
    public List<(double Strength, int Level, int Places)> ProgressByDay { get; } = [];

    /// <summary>Simulates this many days.</summary>
    public Player UntilDay(int evenings)
    {
        while (ProgressByDay.Count < evenings)
        {
            PlayNext();
            BuyUpgrades();
        }
        return this;
    }

    void EndDay()
    {
        if (habit == SpendingHabit.Shortcuts) BuyShortcuts();
        ProgressByDay.Add((hero.Now.Strength / newHeroStrength, bestLevel + 1, stars.Keys.Count(goal => goal.Difficulty == 0)));
    }

    /// <summary>Buys souls with the daily play money. The first pack counts double, so the player saves up for a larger one; later purchases are limited
    /// offers.</summary>
    void SpendPocketMoney()
    {
        if (habit == SpendingHabit.Treats) return;
        money += (double)(day == 0 ? PocketMoneyStore.FirstAllowance : PocketMoneyStore.DailyAllowance);
        var first = data.listItemShopTabSoul[1];
        if (!hasBoughtSouls && money < first.price) return;
        double price = hasBoughtSouls ? money : first.price;
        Earn(TypeResourcesValue.Soul, hasBoughtSouls ? OfferValues.InSoul(data, price) : 2 * (first.value + first.bonus));
        hasBoughtSouls = true;
        money -= price;
        paid += price;
    }

    /// <summary>Factor on the gold from fights, which grows with the money spent.</summary>
    int GoldTimes =>
        data.premiumUserDatas[Min(data.listAccumulateSpendData.Count(step => step.require <= paid), data.premiumUserDatas.Count - 1)].multiplierGold;

    /// <summary>Buys gear for souls where that is cheaper, otherwise the best pack of gold. The first pack counts double, so the player saves up for the
    /// largest.</summary>
    void BuyGold()
    {
        while (true)
        {
            double souls = Held(TypeResourcesValue.Soul);
            var packs = Deals.Gold(data, bestLevel + 1).ToList();
            var pack = hasBoughtGold ? packs.Where(pack => pack.Soul <= souls).OrderByDescending(pack => pack.Gold / pack.Soul).FirstOrDefault() : packs.Last();
            double rate = packs.Max(pack => pack.Gold / pack.Soul);
            var pieces = from piece in Enumerable.Range(0, hero.Gear.Length) where hero.Gear[piece] < Min(hero.Level, Curve.GearLevels - 1)
                         let row = data.equipmentCollection.GetDataLevel(hero.Gear[piece])!
                         where row.PriceSoul <= souls && row.PriceGold > rate * row.PriceSoul
                         orderby (double)row.PriceGold / row.PriceSoul descending select (piece, row.PriceSoul);
            if (hasBoughtGold && pieces.FirstOrDefault() is { PriceSoul: > 0 } best)
            {
                Spend(TypeResourcesValue.Soul, best.PriceSoul);
                hero.Gear[best.piece]++;
            }
            else if (pack.Soul > 0 && pack.Soul <= souls)
            {
                Spend(TypeResourcesValue.Soul, pack.Soul);
                Earn(TypeResourcesValue.Gold, pack.Gold * (hasBoughtGold ? 1 : 2));
                hasBoughtGold = true;
            }
            else return;
        }
    }

    /// <summary>Spends all souls on tickets and stamina for the stage that pays best.</summary>
    void BuyShortcuts()
    {
        var known = lastRewards.Keys.Where(goal => stars[goal] == 3).ToList();
        if (known.Count == 0) return;
        var best = known.MaxBy(ExpectedReward);
        var largest = data.listItemShopTabSkip[^1];
        double tea = Deals.SkipPrice(data, StageOf(best).stamina) - Deals.SkipPrice(data, 0);
        if (!hasBoughtShortcuts)                            // the first pack of tickets counts double, too
        {
            int tickets = 2 * (largest.value + largest.bonus);
            if (Held(TypeResourcesValue.Soul) < largest.price + tickets * tea) return;
            Spend(TypeResourcesValue.Soul, largest.price + tickets * tea);
            for (int i = 0; i < tickets; i++) UseSkipTicket(best);
            hasBoughtShortcuts = true;
        }
        double price = Deals.SkipPrice(data, StageOf(best).stamina);
        while (Held(TypeResourcesValue.Soul) >= price)
        {
            Spend(TypeResourcesValue.Soul, price);
            UseSkipTicket(best);
        }
    }
}
