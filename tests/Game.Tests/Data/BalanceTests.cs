using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Data;

public class BalanceTests : DataTest
{
    [Fact]
    public void Tables_are_what_the_curves_say()
    {
        Assert.All(Sheet.All, sheet =>
        {
            var table = File.ReadAllText(Path.Combine(Folders.Content, "tables", sheet.Name + ".csv"));
            Assert.True(sheet.Text(table) == table, sheet.Name + " differs from its curve: run ./balance");
        });
    }

    [Fact]
    public void No_stage_of_the_first_evening_gives_the_pattern_of_a_charm_that_everybody_is_given()
    {
        var given = Data.generalGameData.newPlayGiftData.SelectMany(gift => gift.data.allItem)
            .Where(item => item.type == TypeResources.Accessory)
            .Select(item => item.id);
        var patterns = Data.accessoriesData.allMapDropData.Where(stage =>
            stage.mapId == 0).SelectMany(stage => stage.GetDataDropByTypeMap(TypeLevelMap.Normal)!)
            .SelectMany(group => group.reward)
            .Where(item => item.type == TypeResources.Recipes)
            .Select(item => AccessoriesHelper.GetRecipesData(item.id).idAccessory);
        Assert.Empty(patterns.Intersect(given));
    }

    /// <summary>No offer for souls or pocket money may be worth much more than its price in play time, or much less.</summary>
    [Fact]
    public void A_minute_s_cinnabar_is_worth_about_a_minute_wherever_it_is_spent()
    {
        Assert.All(Deals.Levels, level => Assert.All(Deals.At(Data, level), deal => Assert.True(deal.WorthAt(level) < 2 && (deal.HasMore || deal.WorthAt(level) > 0.5),
            $"At level {level}, {deal.Name} brings {deal.WorthAt(level):0.00} minutes for one.")));
    }

    /// <summary>Ladder points and pumpkins have their own shops. Skip tickets must not be the only good offer there.</summary>
    [Fact]
    public void A_shortcut_for_points_or_pumpkins_is_no_better_than_what_lies_beside_it()
    {
        (Item Thing, Item Price)[][] shelves =
        [
            [.. Data.generalGameData.listDataLadderShop.Select(row => (row.reward, row.price))],
            [.. Data.listPumkinShopData.Select(row => (row.reward, row.price))],
        ];
        Assert.All(Deals.Levels, level => Assert.All(shelves, shelf =>
        {
            var scales = new Scales(Data, level);
            var worth = shelf.ToLookup(row => row.Thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Skip },
                row => scales.GoldForOne(row.Thing, row.Price));
            Assert.InRange(worth[true].Single()!.Value, worth[false].Min()!.Value, 1.25 * worth[false].Max()!.Value);
        }));
    }

    /// <summary>The first purchase of each kind of pack is doubled, whatever its size.</summary>
    [Fact]
    public void What_counts_twice_gives_an_evening_or_two_at_most()
    {
        Assert.All(Deals.Levels, level => Assert.All([Data.listItemShopTabCoin[^1], Data.listItemShopTabSkip[^1]], pack =>
            Assert.InRange(new Scales(Data, level).Weigh(pack)!.Value.Gold / Curve.GoldAt(level), 0, 2 * Habits.Sitting)));
    }

    [Fact]
    public void What_is_dearer_in_gold_is_never_cheaper_in_cinnabar()
    {
        var gear = Enumerable.Range(0, Curve.GearLevels - 1).Select(level => Data.equipmentCollection.GetDataLevel(level)!)
            .Select(row => (row.PriceGold, row.PriceSoul));
        var skills = Data.skillPrice.listTierLevels.SelectMany(tier => tier.tiers).Select(step => (step.goldUpgrade, step.soulUpgrade));
        Assert.All([gear, skills], prices => Assert.Equal(prices.Order().Select(row => row.Item2), prices.Select(row => row.Item2).Order()));
    }

    [Fact]
    public void The_campaign_lasts_as_long_as_it_should()
    {
        var player = new Player(Data, 1, Hand.Typical).Until(new(0, StagePlan.Places - 1));
        Assert.InRange(player.Minutes / 60, 12, 18);
        Assert.InRange(player.Defeats[0].Goal.Place, 7, 11);
        Assert.InRange(player.First[new(0, 0)].Match.Minutes, 1, 1.5);
    }
}
