/*
 * Checks the content tables against the balance model, so that a change to a table or curve that
 * breaks the balance fails a test. The tests read the tables through Data, which the base class
 * prepares, or as CSV text from Folders.Content. Two of them run simulated players with fixed
 * seeds and compare their progress with a stored summary or with intended ranges. The others hold
 * table rows against their curves, offers and prices against limits or an order, and early recipe
 * drops against gifts.
 */
using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Data;

public class BalanceTests : DataTest
{
    /// <summary>Compares what ./balance prints about two players with "balance.txt". To update it:
    /// SEEN=new dotnet test tests/Game.Tests -c Release --filter BalanceTests</summary>
    [Fact]
    public void Progress_of_simulated_players_matches_its_summary()
    {
        var data = Data;
        var end = new Goal(Curve.Difficulties - 1, StagePlan.Places - 1);
        // A fixed line end keeps '\r' out of the lines split at '\n' below, on Windows too.
        var report = new StringWriter { NewLine = "\n" };
        // AsOrdered returns the players by seed, 1 then 2, whichever finishes first, so the
        // summary has a stable order. The query runs only when the next line spreads it.
        var players = Enumerable.Range(1, 2).AsParallel().AsOrdered().Select(seed => new Player(data, seed, PlayerSkill.Typical).Until(end));
        new Report(data, [.. players], report).Write();
        Difference.CompareFile(Path.Combine(Folders.Content, "..", "tests", "Game.Tests", "Data", "balance.txt"), report.ToString().TrimEnd().Split('\n'));
    }

    [Fact]
    public void Tables_match_the_balance_curves()
    {
        var wrong = new List<string>();
        foreach (var sheet in GeneratedTable.All)
        {
            var table = File.ReadAllText(Path.Combine(Folders.Content, "tables", sheet.Name + ".csv"));
            string[] rows = table.Split('\n'), planned = sheet.Text(table).Split('\n');
            int row = rows.Zip(planned).TakeWhile(pair => pair.First == pair.Second).Count();
            if (row < Math.Max(rows.Length, planned.Length))
                wrong.Add($"{sheet.Name}.csv({row + 1}): {rows.ElementAtOrDefault(row)}\n    by its curve: {planned.ElementAtOrDefault(row)}");
        }
        Assert.True(wrong.Count == 0, $"""
            {wrong.Count} tables differ from their curves in src/Balance. If the curves are right, ./balance writes the tables; otherwise correct the curves.
            {string.Join('\n', wrong.Take(20))}
            """);
    }

    [Fact]
    public void First_map_drops_no_recipe_of_a_welcome_gift()
    {
        var given = Data.generalGameData.newPlayGiftData.SelectMany(gift => gift.data.allItem)
            .Where(item => item.type == TypeResources.Accessory)
            .Select(item => item.id);
        // A recipe has its own id, so it is translated to the accessory it makes before it is
        // compared with the gift ids.
        var patterns = Data.accessoriesData.allMapDropData.Where(stage =>
            stage.mapId == 0).SelectMany(stage => stage.GetDataDropByTypeMap(TypeLevelMap.Normal)!)
            .SelectMany(group => group.reward)
            .Where(item => item.type == TypeResources.Recipes)
            .Select(item => AccessoriesHelper.GetRecipesData(item.id).idAccessory);
        Assert.Empty(patterns.Intersect(given));
    }

    /// <summary>No offer for souls or pocket money may be worth much more than its price in play time, or much less.</summary>
    [Fact]
    public void Offers_are_worth_about_their_price_in_play_time()
    {
        // The upper limit holds for all deals, but the lower one is waived for a deal with
        // HasMore.
        Assert.All(Deals.Levels, level => Assert.All(Deals.At(Data, level), deal =>
            Assert.True(deal.WorthAtLevel(level) < 2 && (deal.HasMore || deal.WorthAtLevel(level) > 0.5),
                $"At level {level}, {deal.Name} brings {deal.WorthAtLevel(level):0.00} minutes for one.")));
    }

    /// <summary>Ladder points and pumpkins have their own shops. Skip tickets must not be the only good offer there.</summary>
    [Fact]
    public void Skip_tickets_in_special_shops_are_worth_about_as_much_as_other_offers()
    {
        (Item Thing, Item Price)[][] shelves =
        [
            [.. Data.generalGameData.listDataLadderShop.Select(row => (row.reward, row.price))],
            [.. Data.listPumkinShopData.Select(row => (row.reward, row.price))],
        ];
        Assert.All(Deals.Levels, level => Assert.All(shelves, shelf =>
        {
            var scales = new OfferValues(Data, level);
            // Splits the shelf in two: key true holds the skip tickets, false the other offers.
            var worth = shelf.ToLookup(row => row.Thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Skip },
                row => scales.GoldForOne(row.Thing, row.Price));
            // Single also requires exactly one skip ticket row per shelf. If the other offers
            // range from 10 to 20 gold for one, the ticket must lie between 10 and 25.
            Assert.InRange(worth[true].Single()!.Value, worth[false].Min()!.Value, 1.25 * worth[false].Max()!.Value);
        }));
    }

    /// <summary>The first purchase of each kind of pack is doubled, whatever its size.</summary>
    [Fact]
    public void Largest_packs_give_at_most_two_evenings_of_gold()
    {
        // Dividing the pack's gold by the gold earned per minute at that level turns it into
        // minutes of play.
        Assert.All(Deals.Levels, level => Assert.All([Data.listItemShopTabCoin[^1], Data.listItemShopTabSkip[^1]], pack =>
            Assert.InRange(new OfferValues(Data, level).ValueOf(pack)!.Value.Gold / Curve.GoldAt(level), 0, 2 * Assumptions.SessionMinutes)));
    }

    [Fact]
    public void Prices_in_gold_and_souls_have_the_same_order()
    {
        var gear = Enumerable.Range(0, Curve.GearLevels - 1).Select(level => Data.equipmentCollection.GetDataLevel(level)!)
            .Select(row => (row.PriceGold, row.PriceSoul));
        var skills = Data.skillPrice.listTierLevels.SelectMany(tier => tier.tiers).Select(step => (step.goldUpgrade, step.soulUpgrade));
        // Sorts the pairs by gold, then souls, and expects the souls to be ascending too. Pairs
        // (10, 1), (20, 3), (30, 2) give 1, 3, 2 and fail; equal gold prices can't fail by
        // themselves, as souls break the tie.
        Assert.All([gear, skills], prices => Assert.Equal(prices.Order().Select(row => row.Item2), prices.Select(row => row.Item2).Order()));
    }

    [Fact]
    public void Campaign_has_the_intended_length()
    {
        var player = new Player(Data, seed: 1, PlayerSkill.Typical).Until(new(0, StagePlan.Places - 1));
        Assert.InRange(player.Minutes / 60, 12, 18);
        // Places count from 0, so the first defeat must come at the eighth to twelfth place.
        Assert.InRange(player.Defeats[0].Goal.Place, 7, 11);
        Assert.InRange(player.First[new(0, 0)].Match.Minutes, 1, 1.5);
    }
}
