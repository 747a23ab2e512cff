/*
 * Checks that random draws match the rates in the tables, and that boxes keep their rules on free
 * openings, keys, payment and storage. The frequency tests draw many times, count the results by
 * id and pass each count to AssertFrequency. The rule tests set the server time, the stage
 * progress or the wallet by hand and then read BoxOffer, the menu's red dots or the open window.
 * Several of them change shared tables or player data, so the order of steps within a test
 * matters.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Charms;

/// <summary>
/// The trait lets a test run filter this class out, as its frequency tests repeat their draws many
/// thousands of times.
/// </summary>
[Trait("Takes", "long")]
public class BoxTests : CharmsTest
{
    const int Draws = 100_000;

    static CrateData Box(int id) => Tables.CratesDataDict[id];

    /// <summary>Checks a frequency with a tolerance of five standard deviations.</summary>
    static void AssertFrequency(double share, int count, int draws, string what)
    {
        // The count is treated as binomial. For a share of 0.1 and 100,000 draws, 10,000 are
        // expected and the deviation is about 95, so up to about 475 either way passes. For a
        // share of 0 the root vanishes and only the added 1 remains.
        double expected = share * draws, slack = 5 * Math.Sqrt(draws * share * (1 - share)) + 1;
        Assert.True(Math.Abs(count - expected) <= slack, $"{what} came {count} times, not about {expected:0}");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(4)]
    public void Box_content_follows_the_displayed_chances(int id)
    {
        OpenMenu();
        var box = Box(id);
        // Materials and recipes compete in one draw, so their rates are put into one list and
        // divided by a common sum. The kind is kept beside each item, because a material and a
        // recipe may have the same id.
        var weights = box.singleRateMaterials.Select(item => (TypeResources.Materials, item))
            .Concat(box.singleRateRecipes.Select(item => (TypeResources.Recipes, item)))
            .ToList();
        double all = weights.Sum(row => (double)row.item.rate);
        var drawn = new Dictionary<(TypeResources, int), int>();
        for (int i = 0; i < Draws; i++)
        {
            var item = BoxDraw.DrawOne(box);
            drawn[(item.type, item.id)] = drawn.GetValueOrDefault((item.type, item.id)) + 1;
            // Only materials have a varying count. Both limits are allowed, and a material without
            // an entry in either list fails the test.
            if (item.type == TypeResources.Materials)
                Assert.InRange(item.value, box.minNumberMaterial.Find(row => row.id == item.id)!.count,
                    box.maxNumberMaterial.Find(row => row.id == item.id)!.count);
        }
        foreach (var (kind, item) in weights) AssertFrequency(item.rate / all, drawn.GetValueOrDefault((kind, item.idItem)), Draws, $"{kind} {item.idItem}");
        Assert.Equal(Draws, drawn.Values.Sum());
    }

    /// <summary>
    /// Three independent draws are compared with their rates: the charm made from fragments, a
    /// market offer and the success of combining. The large amount of gold pays for thousands of
    /// attempts.
    /// </summary>
    [Fact]
    public void Combining_fragments_and_market_offers_follow_their_chances()
    {
        OpenMenu(gold: int.MaxValue);
        var drawn = new Dictionary<int, int>();
        Count(() => Unpacking.DrawCharm(RarityType.ELITE)!.id);
        var elite = Tables.listAccessoriesData.FindAll(charm => charm.rarity == RarityType.ELITE);
        double sum = elite.Sum(charm => (double)charm.fragmentRate);
        foreach (var charm in elite) AssertFrequency(charm.fragmentRate / sum, drawn.GetValueOrDefault(charm.id), Draws, charm.Name);

        double all = Tables._blackMarketData.Sum(offer => (double)offer.rate[0]);
        // The first two parts share this dictionary, and offer ids would otherwise be added to the
        // counts of charms with the same id.
        drawn.Clear();
        // A single offer is drawn, so only the first entry of each rate array matters, which is
        // also the one summed above.
        Count(() => MarketDraw.DrawOffers(1)[0]);
        foreach (var offer in Tables._blackMarketData) AssertFrequency(offer.rate[0] / all, drawn.GetValueOrDefault(offer.id), Draws, $"Offer {offer.id}");

        const int Tries = 4000;                            // fewer, since each attempt saves the game
        int held = 0;
        Give(TypeResources.Accessory, 0, 2);
        var kept = Wallet.GetResourceAccessory()[0];
        kept.level = 5;
        // Read once at level 5, which is why the loop has to restore that level before each
        // attempt.
        float chance = CharmCombining.ChanceOf(kept);
        for (int i = 0; i < Tries; i++)
        {
            // The wallet holds the kept charm and one other, so the search finds the twin.
            if (CharmCombining.TryCombine(kept, Wallet.GetResourceAccessory().Find(charm => charm != kept)!, helper: null, TypeResourcesValue.Gold)!.Succeeded)
                held++;
            // Success would leave level 6 and failure level 4, each with a chance that may differ.
            // The used twin is replaced too, or the next search would find nothing.
            kept.level = 5;
            Wallet.AddResource(TypeResources.Accessory, 0, 1, save: false);
        }
        // If the chance were 0.5, 2000 successes would be expected and about 159 more or fewer
        // accepted.
        AssertFrequency(chance, held, Tries, "Glue that holds");

        void Count(Func<int> draw)
        {
            for (int i = 0; i < Draws; i++)
            {
                int id = draw();
                drawn[id] = drawn.GetValueOrDefault(id) + 1;
            }
        }
    }

    /// <summary>
    /// The rates of the highest rarity are raised so far that nearly every slot would hold such a
    /// recipe without a limit. The largest number over 300 draws must be exactly 2, which shows
    /// that the limit is both reached and kept.
    /// </summary>
    [Fact]
    public void Ten_boxes_contain_at_most_two_recipes_of_the_highest_rarity()
    {
        OpenMenu();
        var box = Box(4);
        foreach (var recipe in box.multiRateRecipes)
            if (ItemDisplays.CharmOf(TypeResources.Recipes, recipe.idItem)!.rarity == RarityType.RELIC)
                recipe.rate *= 10_000;
        int most = 0;
        for (int i = 0; i < 300; i++)
        {
            var inside = BoxDraw.DrawTen(box);
            Assert.Equal(10, inside.Count);
            most = Math.Max(most,
                inside.Count(item => item.type == TypeResources.Recipes && ItemDisplays.CharmOf(item.type, item.id)!.rarity == RarityType.RELIC));
        }
        Assert.Equal(2, most);
    }

    /// <summary>
    /// FreeIn gives the remaining wait, zero when a free opening is ready, and null when none can
    /// be offered. The first free opening has to be waited for too.
    /// </summary>
    [Fact]
    public void Free_box_has_a_cooldown_and_a_daily_limit()
    {
        OpenMenu();
        var tin = Box(0);
        var now = new DateTime(2026, 5, 1, 12, 0, 0);
        void At(DateTime time) => UtilityGame.currentTimeServerTimeZoneZero = time;
        Assert.Equal(TimeSpan.FromSeconds(tin.freeTime), BoxOffer.FreeIn(tin));
        Assert.Null(BoxOffer.Open(tin, isMulti: false, tin.priceSingle, now));       // neither a key nor a price
        for (int i = 0; i < tin.freePerDay; i++)
        {
            // Moves the local time and the server time together, because FreeIn reads the one and
            // Open receives the other.
            At(now = now.AddSeconds(tin.freeTime));
            Assert.Equal(TimeSpan.Zero, BoxOffer.FreeIn(tin));
            Assert.Single(BoxOffer.Open(tin, isMulti: false, tin.priceSingle, now)!.inside);
            Assert.Null(BoxOffer.Open(tin, isMulti: false, tin.priceSingle, now));
        }
        // Waiting longer doesn't help, as the used openings are counted in Player.chestFreeOnday
        // and stay there until it is cleared.
        At(now.AddDays(3));
        Assert.Null(BoxOffer.FreeIn(tin));                 // today's free openings are used up
        Player.chestFreeOnday.Clear();                     // the next day
        Assert.Equal(TimeSpan.Zero, BoxOffer.FreeIn(tin));
        // A stored time that lies in the future, as after a changed clock, must cost one normal
        // cooldown and not two years of waiting.
        Settings.SetRecord(UtilityGame.KeyTimeToChestFree + 0, new TimeInGame(now.AddYears(2)));
        Assert.Equal(TimeSpan.FromSeconds(tin.freeTime), BoxOffer.FreeIn(tin));
        // Without a server time no free opening is offered at all.
        UtilityGame.currentTimeServerTimeZoneZero = null;
        Assert.Null(BoxOffer.FreeIn(tin));
    }

    [Fact]
    public void Red_dots_show_free_boxes_and_free_market_offers()
    {
        OpenMenu();
        var guests = stage.Service<MenuModules>();
        guests.Each(guest => guest.OnTimeKnown(UtilityGame.serverNow!.Value));
        Assert.Equal((0, 0), (mainMenu.Dots[Accessories], mainMenu.Dots[BlackMarket]));        // both are still locked
        // Wins stages 0 to 14 of maps 0 and 1, which unlocks both windows.
        for (int i = 0; i < 30; i++) MapLevelManager.Instance.WinStage(i / 15, i % 15);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 20, 0, 0);
        guests.Each(guest => guest.UpdateDots());
        Assert.Equal((-1, -1), (mainMenu.Dots[Accessories], mainMenu.Dots[BlackMarket]));
        Open<ControlUIBlackMarket>(BlackMarket);
        Assert.Equal(0, mainMenu.Dots[BlackMarket]);
    }

    /// <summary>
    /// Key 3 belongs to a box that is available only until the event ends. The same key must
    /// therefore light the dot during the event and leave it dark afterwards.
    /// </summary>
    [Theory, InlineData(true, 0), InlineData(false, -1)]
    public void Key_lights_the_red_dot_only_if_its_box_is_available(bool isSnowOver, int calls)
    {
        OpenMenu();
        for (int i = 0; i < 15; i++) MapLevelManager.Instance.WinStage(0, i);
        Hub.isEndNoelEvent = isSnowOver;
        Give(TypeResources.KeyItem, 3, 1);
        stage.Service<MenuModules>().Each(guest => guest.UpdateDots());
        Assert.Equal(calls, mainMenu.Dots[Accessories]);
    }

    [Fact]
    public void Keys_are_used_before_money_and_content_is_stored_before_it_is_shown()
    {
        OpenMenu();
        // Makes room for everything drawn here; with 0 slots the box wouldn't open.
        Player.slotInventoryUnlockFree = 500;
        // Ten keys pay for the large opening and the eleventh for a single one, so only the last
        // opening costs money.
        Give(TypeResources.KeyItem, 2, 11);
        Open<ICharmsWindow>(Accessories).OnClickTabChest();
        var chest = View<BoxesView>().Boxes[2];
        long soul = Has(TypeResourcesValue.Soul);
        chest.TenByKey.Click();
        Assert.Equal((1L, soul, PopupOpenChest), (Has(TypeResources.KeyItem, 2), Has(TypeResourcesValue.Soul), menu.currentWindow));
        // Materials are counted by pieces, so ten draws can add more than ten.
        int inBag() => Player.Inventory.recipes.Count + Player.Inventory.materials.Sum(item => item.count);
        int all = inBag();
        Assert.True(all >= 10);
        var opening = menu.GetPanelPopup(PopupOpenChest)!.Get<BoxOpeningView>()!;
        // The first step back ends the animation and leaves the popup open, so the player still
        // sees the content.
        menu.BackGlobalWindow();                           // skips the animation
        Assert.Equal((PopupOpenChest, true), (menu.currentWindow, opening.IsDone));
        opening.Take.Click();
        Assert.Equal((Accessories, all), (menu.currentWindow, inBag()));
        chest.OnceByKey.Click();
        RunFor(12);
        opening.Take.Click();
        chest.Once.Click();
        opening.Skip();
        opening.Take.Click();
        Assert.Equal((0L, soul - Box(2).priceSingle.value), (Has(TypeResources.KeyItem, 2), Has(TypeResourcesValue.Soul)));
        Assert.Contains(statistics.Heard, line => line.StartsWith("OpenChestMulti_2 "));
    }

    /// <summary>
    /// Both refusals are tried with the same key, and the final count of 1 shows that neither used
    /// it up.
    /// </summary>
    [Fact]
    public void Box_stays_closed_with_a_full_inventory_or_without_a_connection()
    {
        OpenMenu();
        Give(TypeResources.KeyItem, 2, 1);
        Open<ICharmsWindow>(Accessories).OnClickTabChest();
        var chest = View<BoxesView>().Boxes[2];
        serverTime.IsConnected = false;
        chest.OnceByKey.Click();
        Assert.Equal(Localize.GetLocalizedString("internet_required"), NotificationText);
        Yes();
        serverTime.IsConnected = true;
        Player.slotInventoryUnlockFree = 0;
        chest.OnceByKey.Click();
        Assert.Equal((1L, TypeWindowInMainMenu.PopupFullSlot), (Has(TypeResources.KeyItem, 2), menu.currentWindow));
    }
}
