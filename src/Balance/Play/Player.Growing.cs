/*
 * Turns the experience, gold and souls that the simulated player collects into levels and
 * equipment. GainExp runs whenever experience arrives, and the main loops call BuyUpgrades after
 * each activity. BuyUpgrades first crafts charms, then buys the cheapest upgrades, then collects
 * achievements. Its steps share the wallet and the hero, so their order decides what gets the gold
 * first.
 */
using Krelo.Combat;

namespace Krelo.Balance;

// Levels, upgrades, charms and achievements.
sealed partial class Player
{
    void GainExp(double exp)
    {
        // Worn charms add a fraction, and the cast drops decimals: 105 experience with a gain of
        // 0.1 counts as 115.
        hero.Exp += (int)(exp * (1 + hero.Worn[(int)Gain.Exp]));
        while (hero.Level < Curve.HeroLevels - 1 && hero.Exp > data.GetHeroDataLevel(0, hero.Level).NextExp)
        {
            // The postfix increment matters: the price is read for the old level, then the level
            // rises. The loop repeats, so one large reward can bring several levels.
            hero.Exp -= data.GetHeroDataLevel(0, hero.Level++).NextExp;
            if (hero.Level <= bestLevel) continue;
            bestLevel = hero.Level;
            Earn(TypeResourcesValue.Soul, data.bonusLevelUp.gem);
            Earn(TypeResourcesValue.Stamina, data.bonusLevelUp.stamina);
        }
    }

    /// <summary>All upgrades that the hero's level allows: pieces of gear and nodes of the skill tree.</summary>
    IEnumerable<(int Price, bool IsGear, int Which)> Offers
    {
        // Evaluated anew on each enumeration, so the list reflects the levels just bought.
        get
        {
            // A piece can be raised up to the hero's own level, counted from 0: with the hero at
            // 5, a piece at 4 is offered and one at 5 isn't.
            for (int piece = 0; piece < hero.Gear.Length; piece++)
                if (hero.Gear[piece] < Min(hero.Level, Curve.GearLevels - 1))
                    yield return (data.equipmentCollection.GetDataLevel(hero.Gear[piece])!.PriceGold, true, piece);
            // Nodes open in the order of SkillOrder: the loop stops at the first node whose
            // predecessor has no entry in hero.Skills.
            for (int i = 0; i < Assumptions.SkillOrder.Length && (i == 0 || hero.Skills.ContainsKey(Assumptions.SkillOrder[i - 1])); i++)
            {
                int node = Assumptions.SkillOrder[i], level = hero.Skills.GetValueOrDefault(node);
                if (level < Curve.SkillLevels - 1 && hero.Level + 1 >= hero.SkillOf(node).DataLevel[level].nextlv)
                    yield return (data.GetTier(node, level).goldUpgrade, false, node);
            }
        }
    }

    /// <summary>Buys the cheapest upgrade for as long as there is gold.</summary>
    void BuyUpgrades()
    {
        if (IsUnlocked(Feature.Accessory)) CraftCharms();
        if (habit == SpendingHabit.Gold) BuyGold();
        // Tuples sort by price, then skills before gear, then number. With no offers left,
        // FirstOrDefault returns a price of 0, which ends the loop.
        while (Offers.Order().FirstOrDefault() is { Price: > 0 } offer && offer.Price <= Held(TypeResourcesValue.Gold))
        {
            Spend(TypeResourcesValue.Gold, offer.Price);
            if (offer.IsGear) hero.Gear[offer.Which]++;
            else hero.Skills[offer.Which] = hero.Skills.GetValueOrDefault(offer.Which) + 1;
            BoughtUpgrades.Add((Minutes, offer.Price));
            boughtToday++;
            // Added directly, without PassTime, so stamina doesn't regenerate and a session can't
            // end in the middle of shopping.
            Minutes += 0.1;
        }
        CollectAchievements();
        if (habit == SpendingHabit.Treats) SpendSoul();
    }

    /// <summary>Crafts charms from recipes, combines copies, and wears the two most useful charms.</summary>
    void CraftCharms()
    {
        bool crafted = false;
        var tables = data.accessoriesData;
        // The rarest recipes get first call on gold and materials. Each id is crafted at most once
        // per call, even with several recipes in stock.
        foreach (int id in recipes.Keys.Where(id => recipes[id] > 0).OrderByDescending(id => tables.AccessoriesDataDict[id].rarity).ToList())
        {
            var recipe = tables.RecipesDataDict[id];
            if (Held(TypeResourcesValue.Gold) < recipe.craftPriceGold) continue;
            if (recipe.materialsRequired.Exists(need => materials.GetValueOrDefault(need.idMat) < need.count))
                continue;
            crafted = true;
            recipes[id]--;
            Spend(TypeResourcesValue.Gold, recipe.craftPriceGold);
            foreach (var need in recipe.materialsRequired) materials[need.idMat] -= need.count;
            var rates = tables.DataUpgradeAccessoryDict[(int)tables.AccessoriesDataDict[id].rarity].combineRate;
            // The first copy starts at level 0. A further copy is a gamble: at level 2 with a rate
            // of 0.5, a draw of 0.49 gives level 3 and 0.5 gives level 1. At the top level it
            // changes nothing.
            if (!charms.TryGetValue(id, out int level)) charms[id] = 0;
            else if (level < Curve.SkillLevels - 1) charms[id] = luck.NextDouble() < rates[level].rate ? level + 1 : Max(0, level - 1);
        }
        if (!crafted) return;
        // Gains are added up below, so those of the charms worn before must go first.
        Array.Clear(hero.Worn);
        var worn = charms.Select(charm =>
            (charm.Key, charm.Value, Gains: CharmValue.Of(data, charm.Key, charm.Value)))
            .OrderByDescending(charm => CharmValue.Preference(charm.Gains)).Take(2).ToList();
        // Flat pairs of id and level: charm 7 at level 2 and charm 9 at level 0 give 7, 2, 9, 0.
        hero.Charms = [.. worn.SelectMany(charm => new[] { charm.Key, charm.Value })];
        foreach (var (_, _, gains) in worn)
            for (int i = 0; i < gains.Length; i++) hero.Worn[i] += gains[i];
    }

    /// <summary>Collects the rewards of achievements that are fulfilled now.</summary>
    void CollectAchievements()
    {
        // Each map has an achievement for each difficulty, in this order.
        int mapGoal = 0;
        foreach (var goal in data.listAchievement)
        {
            bool map = goal.type is >= AchievementType.CavalrymanIsNothing and <= AchievementType.InsectAgain;
            // Only map achievements reach mapGoal++, because && stops at the others. It also
            // advances for those already collected, which keeps the difficulties aligned with the
            // list.
            bool done = goal.type switch
            {
                AchievementType.Level => bestLevel + 1 >= goal.totalSteps,
                AchievementType.Perfectionism => stars.Values.Sum() >= goal.totalSteps,
                AchievementType.MonsterHunter => metEnemies.Count >= goal.totalSteps,
                AchievementType.Combative => kills >= goal.totalSteps,
                _ => map && stars.ContainsKey(new(mapGoal++ % Curve.Difficulties,
                    (goal.type - AchievementType.CavalrymanIsNothing) * Curve.Stages + StagePlan.BossStage)),
            };
            // Add comes second, so a goal is marked only once it is fulfilled, and its reward is
            // paid once.
            if (done && uniqueRewards.Add(goal)) Receive(goal.reward);
        }
    }

    /// <summary>Buys heroes first. With all of them bought, spends souls on costumes and black market offers now and then.</summary>
    void SpendSoul()
    {
        if (data.inAppPurchaseHero.purchaseHeroDatas.Find(next => !HeroPurchases.ContainsKey(next.heroId)) is { } wanted)
        {
            // The player saves for the first missing hero in the list and buys nothing else
            // meanwhile.
            if (!stars.ContainsKey(new(0, wanted.idMapUnlock * Curve.Stages + wanted.idStageUnlock)) || Held(TypeResourcesValue.Soul) < wanted.gem)
                return;
            Spend(TypeResourcesValue.Soul, wanted.gem);
            HeroPurchases[wanted.heroId] = Minutes;
        }
        else if (Held(TypeResourcesValue.Soul) >= 250)
        {
            // One purchase per call, which leaves at least 100 souls.
            Spend(TypeResourcesValue.Soul, 150);
            Treats++;
        }
    }
}
