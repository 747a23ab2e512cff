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

    /// <summary>Nothing that cinnabar buys skips several evenings for what one of them brings, and nothing is a trap.</summary>
    [Fact]
    public void A_minute_s_cinnabar_is_worth_about_a_minute_wherever_it_is_spent()
    {
        Assert.All(Deals.Levels, level => Assert.All(Deals.At(Data, level), deal => Assert.InRange(deal.WorthAt(level), 0.5, 2)));
    }

    /// <summary>Whoever turns all he has into strength, pocket money too, is some evenings ahead of who buys nothing: not a month.</summary>
    [Fact]
    public void Nobody_buys_his_way_past_the_game()
    {
        var others = new Regulars(Data, Spree.Treats);
        Assert.All([Spree.Gold, Spree.Shortcuts], spree =>
        {
            var month = new Regulars(Data, spree);
            Assert.InRange(month.Ahead(others, 5), 0, 3);
            Assert.InRange(month.Ahead(others, 30), 3, 15);
        });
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
