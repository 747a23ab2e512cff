/*
 * Checks how texts of the form type:id:value become items, and the rules that then work on them.
 * The two theories cover the plain parser with accepted and refused texts. The facts go on to
 * amounts that vary or grow, sorting, balances, costume lists, ticket prices and weighted draws.
 * Inputs are written out in the tests instead of being taken from the game's tables.
 */
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Tests.Data;

public class ItemTests : DataTest
{
    /// <summary>
    /// A type can be given by name or number (7 is Materials), a resource also by its name instead
    /// of its id. A fourth part is ignored here.
    /// </summary>
    [Theory]
    [InlineData("Resources:Gold:100", TypeResources.Resources, 0, 100)]
    [InlineData("Resources:0:100", TypeResources.Resources, 0, 100)]
    [InlineData("7:12:3:more", TypeResources.Materials, 12, 3)]
    [InlineData("Skin:-1:7", TypeResources.Skin, -1, 7)]
    public void Item_is_parsed(string text, TypeResources type, int id, int value)
    {
        var item = new Item(text);
        Assert.Equal((type, id, value), (item.type, item.id, item.value));
    }

    [Theory]
    [InlineData("Materials:Gold:5")]
    [InlineData("materials:1:5")]
    [InlineData("99:1:5")]
    [InlineData("Resources:Gold")]
    [InlineData("Resources:Gold:many")]
    [InlineData("")]
    public void Invalid_item_text_throws(string text) => Assert.Throws<FormatException>(() => new Item(text));

    [Fact]
    public void Ranges_and_growing_amounts_are_parsed_and_computed()
    {
        var range = new ItemRange("Cards:4:2:5");
        // GetValueGrowUp starts at the third part and adds the fourth per step: 2 + 2 * 5 = 12.
        // GetValueRange takes the same two numbers as inclusive limits.
        Assert.Equal(12, range.GetValueGrowUp(2).value);
        Assert.Equal([2, 3, 4, 5], Enumerable.Range(0, 100).Select(_ => range.GetValueRange().value).Distinct().Order());
        Assert.Equal(0, new ItemRange("Materials:Gold:5:5").id);
        Assert.Equal(10, new ItemValueGrowup("Resources:1:10").GetValueGrowUp(7));
        Assert.Equal(160, new ItemValueGrowup("Resources:0:100:20").GetValueGrowUp(3));
    }

    [Fact]
    public void Items_are_sorted_with_currencies_last()
    {
        Item[] items = [new("Resources:Soul:1"), new("Materials:7:1"), new("Resources:Gold:1"), new("Accessory:9:1"), new("Materials:3:1")];
        Array.Sort(items);
        Assert.Equal(["Accessory:9:1", "Materials:3:1", "Materials:7:1", "Resources:0:1", "Resources:1:1"], items.Select(item => item.ToString()));
        // The amount takes no part in the order, so 1 and 5 of the same charm compare as equal.
        Assert.Equal(0, items[0].CompareTo(new("Accessory:9:5")));
    }

    [Fact]
    public void Balance_never_becomes_negative()
    {
        var gold = new ItemResources { value = 40 };
        // Taking 100 from 40 stops at 0, so adding 5 gives 5 and not -55.
        gold.Sub(100);
        gold.Add(5);
        Assert.Equal(5, gold.Value);
    }

    [Fact]
    public void Costume_references_are_parsed()
    {
        // The first number is the hero and the rest are its skins; a number on its own is a skin
        // with hero -1.
        Assert.Equal([(1, 2), (1, 3), (-1, 7)], UtilityGame.GetSkinIds(" 1:2:3 ~ 7").Select(skin => (skin.heroId, skin.skinId)));
        Assert.Empty(UtilityGame.GetSkinIds(""));
    }

    [Fact]
    public void Tickets_cost_more_each_time_after_the_free_ones()
    {
        var rules = new TrickModePlayCondition { freeTicket = 2, soulRatioTicket = 5 };
        // The free tickets count towards the price: the third costs 3 * 5 = 15 and the fourth 4 *
        // 5 = 20.
        Assert.Equal([0, 0, 15, 20], Enumerable.Range(0, 4).Select(rules.TicketPrice));
    }

    [Fact]
    public void Draw_by_thresholds_has_the_right_distribution()
    {
        // The second numbers are cumulative thresholds, given out of order: id 1 has 10 %, id 2
        // has 30 - 10 = 20 %, so about 400 and 800 of 4000 draws.
        List<RateItem> items = [new(3, 100), new(1, 10), new(2, 30)];
        var drawn = Enumerable.Range(0, 4000).CountBy(_ => UtilityGame.GetRateId(items)).ToDictionary();
        Assert.InRange(drawn[1], 300, 500);
        Assert.InRange(drawn[2], 680, 920);
        Assert.Equal(0, UtilityGame.GetRateId([new(5, 0)]));
        Assert.Equal(0, UtilityGame.GetRateId([]));
    }
}
