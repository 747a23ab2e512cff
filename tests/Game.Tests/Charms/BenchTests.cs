/*
 * Checks charm combining, charm crafting and the windows around them, partly by direct calls to
 * CharmCombining, Crafting and Wearing, and partly by clicking cells and buttons as a player
 * would. A typical window test opens the menu, puts items into the wallet, opens a tab of the
 * Accessories window, selects cells, clicks a price button, confirms with Yes and lets time pass
 * with RunFor. The tests then compare wallet counts, charm levels and the current window. Chance
 * is removed by FixCombiningResult, which overwrites the rates in Tables and therefore has to run
 * before the combination is carried out.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Charms;

public class BenchTests : CharmsTest
{
    /// <summary>
    /// The same number is used as a charm id and as a recipe id. Charm + 1 has to exist as well,
    /// because two tests use it as a charm of another kind.
    /// </summary>
    const int Charm = 45;                                  // a charm of a high rarity

    /// <summary>Makes combining always succeed or always fail.</summary>
    void FixCombiningResult(bool succeeds)
    {
        // Each rate in each row is replaced, so the outcome no longer depends on the charm's
        // level: 1 makes every roll succeed and 0 makes it fail.
        foreach (var row in Tables._upgradeAccessoryData) row.combineRate.ForEach(rate => rate.rate = succeeds ? 1 : 0);
    }

    /// <summary>
    /// Adds one charm with a chosen level and returns the wallet's own object, so a test can watch
    /// its level change later. The new charm is taken from the end of the list, which holds only
    /// while AddResource appends. Saving is put off until the level is set, so the save includes
    /// it.
    /// </summary>
    static ItemAccessories Give(int id, int level)
    {
        Wallet.AddResource(TypeResources.Accessory, id, 1, save: false);
        var charm = Wallet.GetResourceAccessory()[^1];
        charm.level = level;
        Hub.SaveDataPlayerCreated();
        return charm;
    }

    /// <summary>
    /// Both charms start at level 3. Success gives 4 and plain failure gives 2. A crystal doesn't
    /// soften the failure, while either card keeps the level at 3. The last column is a multiplier
    /// for the recipe's materials: card 1 returns those of 4 / 2 = 2 levels, so a need of 5 pieces
    /// gives back 10.
    /// </summary>
    [Theory]
    [InlineData(true, TypeResources.None, 0, 4, 0)]
    [InlineData(false, TypeResources.None, 0, 2, 0)]
    [InlineData(false, TypeResources.Crystals, 0, 2, 0)]
    [InlineData(false, TypeResources.Cards, 0, 3, 0)]
    [InlineData(false, TypeResources.Cards, 1, 3, 2)]     // the second charm had level 3: half of the materials of 4 levels are returned
    public void Combining_changes_the_level_and_helpers_limit_the_loss(bool succeeds, TypeResources helper, int id, int level, int back)
    {
        OpenMenu();
        FixCombiningResult(succeeds);
        // With their values at zero, crystals can't shift the outcome that was fixed above, and
        // the crystal row can expect a certain failure.
        Tables._crystalsData.ForEach(crystal => crystal.value = 0);
        var (kept, twin) = (Give(Charm, level: 3), Give(Charm, level: 3));
        ItemAccessories? help = null;
        if (helper != TypeResources.None)
        {
            // Two helpers are given so that exactly one must be left afterwards, which shows that
            // a single attempt uses up one and not the whole stack.
            Give(helper, id, 2);
            help = Wallet.GetItemsByIdItem(helper, id)[0];
        }
        // Gold and price are read before the attempt, because TryCombine changes both the balance
        // and the level of the charm that PriceOf receives.
        var gold = Has(TypeResourcesValue.Gold);
        var price = CharmCombining.PriceOf(kept, TypeResourcesValue.Gold);
        var needs = AccessoriesHelper.GetRecipesData(Charm).materialsRequired;
        var result = CharmCombining.TryCombine(kept, twin, help, TypeResourcesValue.Gold)!;
        // One charm is left in both outcomes: the twin is used up even when combining fails, and
        // the kept charm only changes its level.
        Assert.Equal((succeeds, level, gold - price, 1L), (result.Succeeded, kept.level, Has(TypeResourcesValue.Gold), Has(TypeResources.Accessory, Charm)));
        if (help != null) Assert.Equal(1, Has(helper, id));
        Assert.All(needs, need => Assert.Equal(need.count * back, Has(TypeResources.Materials, need.idMat)));
        // After the restart the charm is looked up in the wallet again instead of through the old
        // reference, so the level and the gold are checked as they were loaded.
        Restart();
        Play();
        Assert.Equal((level, gold - price), (Wallet.GetResourceAccessory().Single().level, Has(TypeResourcesValue.Gold)));
    }

    /// <summary>The first upgrade must be worth a second charm and its price.</summary>
    [Fact]
    public void First_upgrade_raises_damage_by_at_least_a_fifth()
    {
        // Index 0 is the value at +0 and index 1 the value at +1. If the first is 10, the second
        // must be at least 12.
        var damage = Tables._propertiesData.First(property => property.statType == StatType.PhysicalDamage).valuePerLevel!;
        Assert.True(damage[1] >= 1.2f * damage[0], $"{damage[0]} {damage[1]}");
    }

    /// <summary>
    /// TryCombine returns a result with Succeeded false for a failed attempt, but null for a pair
    /// it refuses. The refused pairs are a charm with itself, charms of different ids, a worn charm
    /// as the twin, and a kept charm that is already at level 10.
    /// </summary>
    [Fact]
    public void Failure_at_level_0_loses_no_level_and_invalid_pairs_are_rejected()
    {
        OpenMenu();
        FixCombiningResult(succeeds: false);
        var kept = Give(Charm, level: 0);
        Assert.Equal((false, 0), (CharmCombining.TryCombine(kept, Give(Charm, level: 0), helper: null, TypeResourcesValue.Soul)!.Succeeded, kept.level));
        Assert.Null(CharmCombining.TryCombine(kept, kept, helper: null, TypeResourcesValue.Soul));
        Assert.Null(CharmCombining.TryCombine(kept, Give(Charm + 1, level: 0), helper: null, TypeResourcesValue.Soul));
        var worn = Give(Charm, level: 0);
        // Worn charms are recorded by idOnInventory, which tells two charms of the same kind
        // apart; idItem would be equal for both.
        Hub.GetCurrDataPlayerCreated().IdAccessory[1] = worn.idOnInventory;
        Assert.Null(CharmCombining.TryCombine(kept, worn, helper: null, TypeResourcesValue.Soul));
        // Only the level causes this refusal. A difference between the two levels is allowed, as
        // another test combines +1 with +0.
        kept.level = 10;
        Assert.Null(CharmCombining.TryCombine(kept, Give(Charm, level: 0), helper: null, TypeResourcesValue.Soul));
    }

    /// <summary>
    /// The pair has to be fixed at confirmation. The server's answer is held back while the
    /// selection is changed to another kind of charm, and the answer must still combine the first
    /// pair. Afterwards the window can't be left until the animation ends.
    /// </summary>
    [Fact]
    public void Combining_uses_the_confirmed_charms_despite_a_later_selection()
    {
        OpenMenu();
        FixCombiningResult(succeeds: true);
        Give(Charm, level: 1);
        foreach (int id in new[] { Charm, Charm, Charm + 1, Charm + 1 }) Give(id, level: 0);
        Open<ICharmsWindow>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        Assert.True(pot.Charms.CellOf(0)!.Item != null);
        // Finds a cell by the name and level it shows, so the test doesn't depend on the sorting
        // of the list. A charm at +0 shows an empty level text.
        InventoryCell Named(int id, string level) =>
            Enumerable.Range(0, 20)
                .Select(pot.Charms.CellOf)
                .First(cell => cell?.Item?.Look.Name == Tables.AccessoriesDataDict[id].NameLocalize && cell.Item.Level == level)!;
        Named(Charm, "+1").Click();
        // Five charms were given. Selecting the +1 removes it from the list and hides the two of
        // the other kind, which leaves its two possible twins.
        Assert.Equal(2, Enumerable.Range(0, 20).Count(i => pot.Charms.CellOf(i)!.Item != null));
        pot.Charms.CellOf(0)!.Click();
        // From here the answer waits until serverTime.Answer is called, which opens a gap between
        // confirming and combining.
        serverTime.IsSlow = true;
        pot.Gold.Click();
        Yes();
        pot.Kept.Click();                                  // clears the selection while the server hasn't answered yet
        Named(Charm + 1, "").Click();
        serverTime.Answer();
        // The +1 charm rose to 2 and one unused charm stays at 0. If the later selection had been
        // used, the levels would be 0, 0 and 1.
        Assert.Equal([0, 2], Wallet.GetResourceAccessory().Where(charm => charm.idItem == Charm).Select(charm => charm.level).Order());
        var window = menu.GetPanelControl<ControlUIAccessories>(Accessories)!;
        Assert.True(window.isComining && !window.CanClose);
        menu.BackGlobalWindow();
        Assert.Equal(Accessories, menu.currentWindow);
        // Four seconds are enough for the animation to finish; then the window may close and the
        // slot of the kept charm is empty.
        RunFor(4);
        Assert.True(window.CanClose && pot.Kept.Item == null);
    }

    /// <summary>
    /// Both selection orders are run, so whichever cell holds the worn charm, it is once the first
    /// and once the second choice. It must survive each time, since losing it would leave the
    /// player's slot pointing to a charm that is gone.
    /// </summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Worn_charm_is_kept_whichever_charm_is_selected_first(int first)
    {
        OpenMenu();
        ItemAccessories[] twins = [Give(Charm, level: 0), Give(Charm, level: 0)];
        Hub.GetCurrDataPlayerCreated().IdAccessory[1] = twins[0].idOnInventory;
        Open<ICharmsWindow>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        pot.Charms.CellOf(first)!.Click();
        // The first selected charm leaves the list, so the other one is now in cell 0 whatever was
        // clicked before.
        pot.Charms.CellOf(0)!.Click();
        pot.Gold.Click();
        // Setting the rates this late still works because the roll is made after the confirmation,
        // not when the price button is clicked.
        FixCombiningResult(succeeds: true);
        Yes();
        Assert.Equal((twins[0].idOnInventory, 1), (Assert.Single(Wallet.GetResourceAccessory()).idOnInventory, twins[0].level));
    }

    /// <summary>The icon shows no level at +0, so a lost level would go unnoticed.</summary>
    [Theory, InlineData(1, "+1 → +0"), InlineData(0, "")]
    public void Failure_shows_the_lost_level(int level, string told)
    {
        OpenMenu();
        FixCombiningResult(succeeds: false);
        // Both charms get the level under test. A failure takes +1 down to +0, which must be told,
        // while a charm at +0 has nothing to lose.
        for (int i = 0; i < 2; i++) Give(Charm, level);
        Open<ICharmsWindow>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        for (int i = 0; i < 2; i++) pot.Charms.CellOf(0)!.Click();
        pot.Gold.Click();
        Yes();
        RunFor(3);
        Assert.Contains(stage.FindAll<Label>(), label => label.Text == Localize.GetLocalizedString("glue_failed"));
        Assert.Equal(told != "", stage.FindAll<Label>().Exists(label => label.Text == told && told != ""));
    }

    /// <summary>
    /// Card 0 is the helper that keeps the level on failure, so its hint must consist of the item's
    /// name and, on a second line, the text for that effect.
    /// </summary>
    [Fact]
    public void Helper_item_describes_its_effect()
    {
        OpenMenu();
        Give(TypeResources.Cards, 0);
        Open<ICharmsWindow>(Accessories).OnClickTabCombine();
        var helper = View<GluePotView>().Helpers.CellOf(0)!;
        helper.Click();
        Assert.Equal($"{helper.Item!.Look.Name}\n{Localize.GetLocalizedString("helper_keeps")}", helper.Hint);
    }

    /// <summary>
    /// Two obstacles are tried in turn with the same selected pair. Missing gold raises an event
    /// before any confirmation, while a missing connection is reported only after Yes. Neither may
    /// take currency or charms, and the selection stays so that the player can try again.
    /// </summary>
    [Fact]
    public void Nothing_is_combined_without_a_connection_or_enough_gold()
    {
        OpenMenu(gold: 0);
        Give(Charm, level: 0);
        Give(Charm, level: 0);
        Open<ICharmsWindow>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        pot.Charms.CellOf(0)!.Click();
        pot.Charms.CellOf(0)!.Click();
        Wallet.SubResource(Coins(TypeResourcesValue.Gold, int.MaxValue), save: true);
        // Listening has to start before the click, otherwise the event would be missed.
        var poor = Events(EventID.SuggestBuyGold);
        pot.Gold.Click();
        Assert.Single(poor);
        serverTime.IsConnected = false;
        long soul = Has(TypeResourcesValue.Soul);
        pot.Cinnabar.Click();
        Yes();
        Assert.Equal((Localize.GetLocalizedString("internet_required"), soul, 2), (NotificationText, Has(TypeResourcesValue.Soul), Wallet.GetResourceAccessory().Count));
        Assert.NotNull(pot.Twin.Item);
    }

    [Fact]
    public void Crafting_turns_recipe_and_materials_into_a_charm()
    {
        OpenMenu();
        var recipe = AccessoriesHelper.GetRecipesData(Charm);
        Give(TypeResources.Recipes, Charm);
        // One piece more than needed is given of each material, so the remainder of 1 checked
        // below proves that exactly the required count was taken.
        foreach (var need in recipe.materialsRequired) Give(TypeResources.Materials, need.idMat, need.count + 1);
        Open<ICharmsWindow>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        // Rows that the recipe doesn't need are hidden and must not be counted.
        Assert.Equal(recipe.materialsRequired.Count, bench.Needs.Count(need => need.Object.IsShown && need.IsEnough));
        long gold = Has(TypeResourcesValue.Gold);
        bench.Gold.Click();
        Yes();
        Assert.Equal((1L, 0L, gold - recipe.craftPriceGold),
            (Has(TypeResources.Accessory, Charm), Has(TypeResources.Recipes, Charm), Has(TypeResourcesValue.Gold)));
        Assert.All(recipe.materialsRequired, need => Assert.Equal(1, Has(TypeResources.Materials, need.idMat)));
        Assert.Contains((QuestType.Craft, 1, 0), profileNeeds.Quests);
        RunFor(3);
        // The charm is already in the wallet, but the window stays locked until the player takes
        // it from the bench.
        Assert.False(menu.GetPanelPopup(Accessories)!.CanClose);
        bench.Take.Click();
        RunFor(1);
        Assert.True(menu.GetPanelPopup(Accessories)!.CanClose);
    }

    /// <summary>
    /// Going back during the animation only shows a note. Once the animation is over, going back
    /// works without clicking Take, and the charm isn't lost because it was stored when crafting
    /// was confirmed.
    /// </summary>
    [Fact]
    public void Leaving_the_workbench_keeps_the_crafted_charm()
    {
        OpenMenu();
        Give(TypeResources.Recipes, Charm);
        foreach (var need in AccessoriesHelper.GetRecipesData(Charm).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Open<ICharmsWindow>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        var back = menu.GetPanelPopup(Accessories)!.Get<MenuWindow>()!.BackButton;
        bench.Patterns.CellOf(0)!.Click();
        bench.Gold.Click();
        Yes();
        RunFor(0.2f);
        back.Click();                                      // the crafting animation is running
        Assert.Equal((Accessories, true), (menu.currentWindow, Renderer.Of(stage).Roots.Any(root => root.Object.Find("note") is { IsShown: true })));
        RunFor(3);
        back.Click();
        Assert.Equal((None, 1L), (menu.currentWindow, Has(TypeResources.Accessory, Charm)));
        Open<ICharmsWindow>(Accessories);
        RunFor(1);
        // The same view object is used after reopening, so what remained of the last crafting must
        // have been cleared.
        Assert.False(bench.IsCrafting || bench.Take.Object.IsShownInScene);
    }

    /// <summary>
    /// With 1 of each currency neither button can pay. Gold raises its event and the other button
    /// opens the purchase popup; the recipe must stay and no charm may appear.
    /// </summary>
    [Fact]
    public void Crafting_without_enough_money_offers_the_missing_currency()
    {
        OpenMenu(gold: 1, soul: 1);
        var recipe = AccessoriesHelper.GetRecipesData(Charm);
        Give(TypeResources.Recipes, Charm);
        foreach (var need in recipe.materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Open<ICharmsWindow>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        var heard = Events(EventID.SuggestBuyGold);
        bench.Gold.Click();
        Assert.Single(heard);
        bench.Cinnabar.Click();
        Assert.Equal((PopupType.BuyItem, 0L, 1L), (PopupManager.Instance.currentPopup, Has(TypeResources.Accessory, Charm), Has(TypeResources.Recipes, Charm)));
    }

    [Fact]
    public void Workbench_warns_if_the_player_already_owns_the_charm()
    {
        OpenMenu();
        Hub.UpdateLevelPlayer(12, 0);
        Give(0, level: 0);
        foreach (int pattern in new[] { 0, 1 }) Give(TypeResources.Recipes, pattern);
        Open<ICharmsWindow>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        // Selects a pattern by its name, since its cell isn't fixed, and looks for the warning
        // inside the bench.
        bool Warns(int pattern)
        {
            var name = AccessoriesHelper.GetRecipesData(pattern).NameLocalize;
            Enumerable.Range(0, 2).Select(i => bench.Patterns.CellOf(i)!).First(cell => cell.Item!.Look.Name == name).Click();
            return bench.Object.GetAllInDescendants<Label>().Any(label => label.Text == Localize.GetLocalizedString("bench_has_one"));
        }
        // The owned charm is selected first, so the second call also proves that the warning goes
        // away when another pattern is selected.
        Assert.Equal((true, false), (Warns(0), Warns(1)));
    }

    [Fact]
    public void Material_listed_twice_in_a_recipe_is_counted_once()
    {
        OpenMenu();
        var recipe = new RecipeData { materialsRequired = [new() { idMat = 4, count = 3 }, new() { idMat = 4, count = 3 }] };
        Give(TypeResources.Materials, 4, 5);
        // The stock of 5 is shared out in row order: the first row gets its 3 and the second only
        // the remaining 2. Comparing each row with the full stock would wrongly accept 5 pieces
        // for a need of 6.
        Assert.Equal([3, 2], Crafting.NeedsOf(recipe).Select(row => row.Has));
        Assert.False(Crafting.HasAll(recipe));
        Give(TypeResources.Materials, 4);
        Assert.True(Crafting.HasAll(recipe));
    }

    /// <summary>
    /// Walks through the ways out of a failed crafting attempt. Coming back from the market leads
    /// to the bench with the recipe untouched, and clicking a needed material opens the same list
    /// of sources as the Map button.
    /// </summary>
    [Fact]
    public void Missing_materials_are_shown_with_their_sources()
    {
        OpenMenu();
        Give(TypeResources.Recipes, Charm);
        Open<ICharmsWindow>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        bench.Gold.Click();
        Assert.Equal(PopupEnoughMaterial, menu.currentWindow);
        menu.GetPanelPopup(PopupEnoughMaterial)!.Get<MissingMaterialsView>()!.Market.Click();
        Assert.Equal(BlackMarket, menu.currentWindow);
        menu.BackGlobalWindow();
        Assert.Equal((Accessories, 1L), (menu.currentWindow, Has(TypeResources.Recipes, Charm)));
        bench.Gold.Click();
        menu.GetPanelPopup(PopupEnoughMaterial)!.Get<MissingMaterialsView>()!.Map.Click();
        Assert.Equal(Optain, menu.currentWindow);          // no stage that drops it is unlocked: the list of sources is shown
        menu.BackGlobalWindow();
        bench.Needs[0].Click();
        Assert.Equal(Optain, menu.currentWindow);
        // The materials arrive while the list covers the bench, so the rows are right only if
        // returning refreshes them.
        foreach (var need in AccessoriesHelper.GetRecipesData(Charm).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        menu.BackGlobalWindow();                           // back with the missing materials
        Assert.All(bench.Needs.Where(need => need.Object.IsShown), need => Assert.True(need.IsEnough));
    }

    [Fact]
    public void Shop_is_offered_only_for_materials_that_it_sells()
    {
        OpenMenu();
        var ways = menu.GetPanelControl<PopupEnoughMaterialController>(PopupEnoughMaterial)!;
        var sold = ObjectDataManager.Instance.generalGameData.listItemShopAccessories.FindAll(row => row.type == TypeResources.Materials)
            .ConvertAll(row => row.idItem);
        // Without this check an empty shop list would let the loop pass with the button hidden for
        // every material.
        Assert.NotEmpty(sold);
        foreach (var material in ObjectDataManager.Instance.CollectionAccessoryData.materialCollection)
        {
            // The material has to be set before the panel opens, because opening decides whether
            // the shop button is shown.
            ways.Missing = material.id;
            ways.OpenPanelOnly();
            Assert.Equal(sold.Contains(material.id), ways.Object.Get<MissingMaterialsView>()!.Shop.Object.IsShown);
        }
    }

    /// <summary>
    /// The list of sources is opened over the market and left through one of its rows. Going back
    /// must restore the list with the market still open beneath it, so two more steps back are
    /// needed to reach the menu.
    /// </summary>
    [Fact]
    public void Going_back_from_a_source_reopens_the_list_over_its_window()
    {
        OpenMenu();
        // Winning a stage makes sure that at least one source row is enabled and can be clicked.
        Krelo.Modes.MapLevelManager.Instance.WinStage(0, 5);
        menu.OpenPopupAndKeepParent(BlackMarket);
        ControlUIOptain.Show(TypeResources.Materials, 0);
        RunFor(0.5f);
        menu.GetPanelPopup(Optain)!.Object.GetAllInDescendants<SourceRow>().First(row => !row.IsDisabled).Click();
        RunFor(0.5f);
        Assert.NotEqual(Optain, menu.currentWindow);
        menu.BackGlobalWindow();
        RunFor(0.5f);
        Assert.Equal((Optain, true), (menu.currentWindow, menu.GetPanelPopup(BlackMarket)!.IsOpened));
        menu.BackGlobalWindow();
        menu.BackGlobalWindow();
        Assert.Equal(None, menu.currentWindow);

        Open<ICharmsWindow>(Accessories);                    // chests are opened in this window, so the list isn't reopened
        ControlUIOptain.Show(TypeResources.Materials, 0);
        RunFor(0.5f);
        menu.GetPanelPopup(Optain)!.Object.GetAllInDescendants<SourceRow>().First(row => !row.IsDisabled).Click();
        RunFor(0.5f);
        Assert.Equal(Accessories, menu.currentWindow);
        menu.BackGlobalWindow();
        Assert.Equal(None, menu.currentWindow);
    }

    /// <summary>
    /// Four stages are won with 2 or 3 stars. With 2, some row gives the missing stars as its
    /// reason; with 3, no row may do so. The reason is compared as English text, so changing that
    /// wording breaks the test.
    /// </summary>
    [Theory, InlineData(2, false), InlineData(3, true)]
    public void Stage_of_a_locked_difficulty_is_shown_as_a_locked_source(int stars, bool isOpen)
    {
        OpenMenu();
        for (int stage = 0; stage < 4; stage++) Krelo.Modes.MapLevelManager.Instance.WinStage(0, stage, stars);
        ControlUIOptain.Show(TypeResources.Materials, 0);
        RunFor(0.5f);
        Assert.Equal(isOpen, menu.GetPanelPopup(Optain)!.Object.GetAllInDescendants<SourceRow>()
            .All(row => row.DisabledReason != "Win all 3 stars on Sketch first."));
    }

    /// <summary>
    /// Follows one charm from recipe to wearing. A recipe alone gives no dot, adding its materials
    /// does, the crafted charm keeps the dot because it can be worn, and wearing it clears the dot.
    /// Exactly enough materials are given, so nothing more can be crafted afterwards.
    /// </summary>
    [Fact]
    public void Red_dot_shows_while_a_charm_can_be_crafted_or_worn()
    {
        const int pin = 0;
        OpenMenu();
        // Progress and level are raised before the first check, so later changes of the dot come
        // from the items alone.
        Krelo.Modes.MapLevelManager.Instance.WinStage(0, 5);
        Hub.UpdateLevelPlayer(20, 0);
        Assert.False(HasRedDot());
        Give(TypeResources.Recipes, pin);
        Assert.False(HasRedDot());
        foreach (var need in AccessoriesHelper.GetRecipesData(pin).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Assert.True(HasRedDot());
        Assert.NotNull(Crafting.Make(Wallet.GetResourceRecipes()[0], TypeResourcesValue.Gold));
        Assert.True(HasRedDot());                          // the charm can be worn
        Wearing.Wear(Wallet.GetResourceAccessory()[0], 0);
        Assert.False(HasRedDot());

        // Has the modules recompute their dots first, since the wallet was changed directly. Any
        // value other than 0 counts as a dot, including negative ones.
        bool HasRedDot()
        {
            stage.Service<MenuModules>().Each(guest => guest.UpdateDots());
            return mainMenu.Dots[Accessories] != 0;
        }
    }
}
