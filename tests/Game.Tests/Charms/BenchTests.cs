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
    const int Charm = 45;                                  // a charm of a high rarity

    /// <summary>Makes combining always succeed or always fail.</summary>
    void Rig(bool holds)
    {
        foreach (var row in Tables._upgradeAccessoryData) row.combineRate.ForEach(rate => rate.rate = holds ? 1 : 0);
    }

    static ItemAccessories Give(int id, int level)
    {
        Wallet.AddResource(TypeResources.Accessory, id, 1, false);
        var charm = Wallet.GetResourceAccessory()[^1];
        charm.level = level;
        Hub.SaveDataPlayerCreated();
        return charm;
    }

    [Theory]
    [InlineData(true, TypeResources.None, 0, 4, 0)]
    [InlineData(false, TypeResources.None, 0, 2, 0)]
    [InlineData(false, TypeResources.Crystals, 0, 2, 0)]
    [InlineData(false, TypeResources.Cards, 0, 3, 0)]
    [InlineData(false, TypeResources.Cards, 1, 3, 2)]     // the second charm had level 3: half of the materials of 4 levels are returned
    public void The_glue_holds_or_not_and_helpers_soften_the_fall(bool holds, TypeResources helper, int id, int level, int back)
    {
        OpenMenu();
        Rig(holds);
        Tables._crystalsData.ForEach(crystal => crystal.value = 0);
        var (kept, twin) = (Give(Charm, 3), Give(Charm, 3));
        ItemAccessories? help = null;
        if (helper != TypeResources.None)
        {
            Give(helper, id, 2);
            help = Wallet.GetItemsByIdItem(helper, id)[0];
        }
        var (gold, price, needs) = (Has(TypeResourcesValue.Gold), Glue.PriceOf(kept, TypeResourcesValue.Gold),
            AccessoriesHelper.GetRecipesData(Charm).materialsRequired);
        var result = Glue.Try(kept, twin, help, TypeResourcesValue.Gold)!;
        Assert.Equal((holds, level, gold - price, 1L), (result.Held, kept.level, Has(TypeResourcesValue.Gold), Has(TypeResources.Accessory, Charm)));
        if (help != null) Assert.Equal(1, Has(helper, id));
        Assert.All(needs, need => Assert.Equal(need.count * back, Has(TypeResources.Materials, need.idMat)));
        Restart();
        Play();
        Assert.Equal((level, gold - price), (Wallet.GetResourceAccessory().Single().level, Has(TypeResourcesValue.Gold)));
    }

    /// <summary>The first upgrade must be worth a second charm and its price.</summary>
    [Fact]
    public void The_first_glue_is_felt()
    {
        var damage = Tables._propertiesData.First(property => property.statType == StatType.PhysicalDamage).valuePerLevel!;
        Assert.True(damage[1] >= 1.2f * damage[0], $"{damage[0]} {damage[1]}");
    }

    [Fact]
    public void A_charm_without_a_level_keeps_what_it_has()
    {
        OpenMenu();
        Rig(false);
        var kept = Give(Charm, 0);
        Assert.Equal((false, 0), (Glue.Try(kept, Give(Charm, 0), null, TypeResourcesValue.Soul)!.Held, kept.level));
        Assert.Null(Glue.Try(kept, kept, null, TypeResourcesValue.Soul));
        Assert.Null(Glue.Try(kept, Give(Charm + 1, 0), null, TypeResourcesValue.Soul));
        var worn = Give(Charm, 0);
        Hub.GetCurrDataPlayerCreated().IdAccessory[1] = worn.idOnInventory;
        Assert.Null(Glue.Try(kept, worn, null, TypeResourcesValue.Soul));
        kept.level = 10;
        Assert.Null(Glue.Try(kept, Give(Charm, 0), null, TypeResourcesValue.Soul));
    }

    [Fact]
    public void The_pot_takes_what_was_clicked_even_if_the_answer_is_late()
    {
        OpenMenu();
        Rig(true);
        Give(Charm, 1);
        foreach (int id in new[] { Charm, Charm, Charm + 1, Charm + 1 }) Give(id, 0);
        Open<ICharmsDoor>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        Assert.True(pot.Charms.CellOf(0)!.Thing != null);
        ThingCell Named(int id, string level) =>
            Enumerable.Range(0, 20)
                .Select(pot.Charms.CellOf)
                .First(cell => cell?.Thing?.Look.Name == Tables.AccessoriesDataDict[id].NameLocalize && cell.Thing.Level == level)!;
        Named(Charm, "+1").Click();
        Assert.Equal(2, Enumerable.Range(0, 20).Count(i => pot.Charms.CellOf(i)!.Thing != null));
        pot.Charms.CellOf(0)!.Click();
        far.IsSlow = true;
        pot.Gold.Click();
        Yes();
        pot.Kept.Click();                                  // clears the selection while the server hasn't answered yet
        Named(Charm + 1, "").Click();
        far.Answer();
        Assert.Equal([0, 2], Wallet.GetResourceAccessory().Where(charm => charm.idItem == Charm).Select(charm => charm.level).Order());
        var window = menu.GetPanelControl<ControlUIAccessories>(Accessories)!;
        Assert.True(window.isComining && !window.CanClose);
        menu.BackGlobalWindow();
        Assert.Equal(Accessories, menu.currentWindow);
        Pass(4);
        Assert.True(window.CanClose && pot.Kept.Thing == null);
    }

    [Theory, InlineData(0), InlineData(1)]
    public void What_somebody_wears_is_a_twin_whichever_is_picked_first_and_stays_whole(int first)
    {
        OpenMenu();
        ItemAccessories[] twins = [Give(Charm, 0), Give(Charm, 0)];
        Hub.GetCurrDataPlayerCreated().IdAccessory[1] = twins[0].idOnInventory;
        Open<ICharmsDoor>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        pot.Charms.CellOf(first)!.Click();
        pot.Charms.CellOf(0)!.Click();
        pot.Gold.Click();
        Rig(true);
        Yes();
        Assert.Equal((twins[0].idOnInventory, 1), (Assert.Single(Wallet.GetResourceAccessory()).idOnInventory, twins[0].level));
    }

    [Fact]
    public void A_helper_says_what_it_is_good_for()
    {
        OpenMenu();
        Give(TypeResources.Cards, 0);
        Open<ICharmsDoor>(Accessories).OnClickTabCombine();
        var helper = View<GluePotView>().Helpers.CellOf(0)!;
        helper.Click();
        Assert.Equal($"{helper.Thing!.Look.Name}\n{Localize.GetLocalizedString("helper_keeps")}", helper.Hint);
    }

    [Fact]
    public void Without_a_connection_or_enough_gold_nothing_is_glued()
    {
        OpenMenu(gold: 0);
        Give(Charm, 0);
        Give(Charm, 0);
        Open<ICharmsDoor>(Accessories).OnClickTabCombine();
        var pot = View<GluePotView>();
        pot.Charms.CellOf(0)!.Click();
        pot.Charms.CellOf(0)!.Click();
        Wallet.SubResource(Coins(TypeResourcesValue.Gold, int.MaxValue), true);
        var poor = Events(EventID.SuggestBuyGold);
        pot.Gold.Click();
        Assert.Single(poor);
        far.IsThere = false;
        long soul = Has(TypeResourcesValue.Soul);
        pot.Cinnabar.Click();
        Yes();
        Assert.Equal((Localize.GetLocalizedString("internet_required"), soul, 2), (Said, Has(TypeResourcesValue.Soul), Wallet.GetResourceAccessory().Count));
        Assert.NotNull(pot.Twin.Thing);
    }

    [Fact]
    public void A_pattern_and_its_materials_become_a_charm()
    {
        OpenMenu();
        var recipe = AccessoriesHelper.GetRecipesData(Charm);
        Give(TypeResources.Recipes, Charm);
        foreach (var need in recipe.materialsRequired) Give(TypeResources.Materials, need.idMat, need.count + 1);
        Open<ICharmsDoor>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        Assert.Equal(recipe.materialsRequired.Count, bench.Needs.Count(need => need.Object.IsShown && need.IsEnough));
        long gold = Has(TypeResourcesValue.Gold);
        bench.Gold.Click();
        Yes();
        Assert.Equal((1L, 0L, gold - recipe.craftPriceGold),
            (Has(TypeResources.Accessory, Charm), Has(TypeResources.Recipes, Charm), Has(TypeResourcesValue.Gold)));
        Assert.All(recipe.materialsRequired, need => Assert.Equal(1, Has(TypeResources.Materials, need.idMat)));
        Assert.Contains((QuestType.Craft, 1, 0), around.Quests);
        Pass(3);
        Assert.False(menu.GetPanelPopup(Accessories)!.CanClose);
        bench.Take.Click();
        Pass(1);
        Assert.True(menu.GetPanelPopup(Accessories)!.CanClose);
    }

    [Fact]
    public void Whoever_leaves_the_bench_takes_along_what_he_has_made()
    {
        OpenMenu();
        Give(TypeResources.Recipes, Charm);
        foreach (var need in AccessoriesHelper.GetRecipesData(Charm).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Open<ICharmsDoor>(Accessories).OnClickTabCraft();
        var (bench, back) = (View<WorkbenchView>(), menu.GetPanelPopup(Accessories)!.Get<MenuWindow>()!.BackButton);
        bench.Patterns.CellOf(0)!.Click();
        bench.Gold.Click();
        Yes();
        Pass(0.2f);
        back.Click();                                      // the crafting animation is running
        Assert.Equal((Accessories, true), (menu.currentWindow, Renderer.Of(stage).Roots.Any(root => root.Object.Find("note") is { IsShown: true })));
        Pass(3);
        back.Click();
        Assert.Equal((None, 1L), (menu.currentWindow, Has(TypeResources.Accessory, Charm)));
        Open<ICharmsDoor>(Accessories);
        Pass(1);
        Assert.False(bench.IsMaking || bench.Take.Object.IsShownInScene);
    }

    [Fact]
    public void Who_cannot_pay_for_a_charm_is_offered_what_is_missing()
    {
        OpenMenu(gold: 1, soul: 1);
        var recipe = AccessoriesHelper.GetRecipesData(Charm);
        Give(TypeResources.Recipes, Charm);
        foreach (var need in recipe.materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Open<ICharmsDoor>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        var heard = Events(EventID.SuggestBuyGold);
        bench.Gold.Click();
        Assert.Single(heard);
        bench.Cinnabar.Click();
        Assert.Equal((PopupType.BuyItem, 0L, 1L), (PopupManager.Instance.currentPopup, Has(TypeResources.Accessory, Charm), Has(TypeResources.Recipes, Charm)));
    }

    [Fact]
    public void The_bench_says_beforehand_that_one_has_such_a_charm()
    {
        OpenMenu();
        Hub.UpdateLevelPlayer(12, 0);
        Give(0, 0);
        foreach (int pattern in new[] { 0, 1 }) Give(TypeResources.Recipes, pattern);
        Open<ICharmsDoor>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bool Warns(int pattern)
        {
            var name = AccessoriesHelper.GetRecipesData(pattern).NameLocalize;
            Enumerable.Range(0, 2).Select(i => bench.Patterns.CellOf(i)!).First(cell => cell.Thing!.Look.Name == name).Click();
            return bench.Object.GetAllBelow<Label>().Any(label => label.Text == Localize.GetLocalizedString("bench_has_one"));
        }
        Assert.Equal((true, false), (Warns(0), Warns(1)));
    }

    [Fact]
    public void Two_needs_of_one_material_share_what_there_is()
    {
        OpenMenu();
        var recipe = new RecipeData { materialsRequired = [new() { idMat = 4, count = 3 }, new() { idMat = 4, count = 3 }] };
        Give(TypeResources.Materials, 4, 5);
        Assert.Equal([3, 2], Crafting.NeedsOf(recipe).Select(row => row.Has));
        Assert.False(Crafting.HasAll(recipe));
        Give(TypeResources.Materials, 4);
        Assert.True(Crafting.HasAll(recipe));
    }

    [Fact]
    public void What_is_missing_is_shown_with_ways_to_it()
    {
        OpenMenu();
        Give(TypeResources.Recipes, Charm);
        Open<ICharmsDoor>(Accessories).OnClickTabCraft();
        var bench = View<WorkbenchView>();
        bench.Patterns.CellOf(0)!.Click();
        bench.Gold.Click();
        Assert.Equal(PopupEnoughMaterial, menu.currentWindow);
        menu.GetPanelPopup(PopupEnoughMaterial)!.Get<MissingView>()!.Market.Click();
        Assert.Equal(BlackMarket, menu.currentWindow);
        menu.BackGlobalWindow();
        Assert.Equal((Accessories, 1L), (menu.currentWindow, Has(TypeResources.Recipes, Charm)));
        bench.Gold.Click();
        menu.GetPanelPopup(PopupEnoughMaterial)!.Get<MissingView>()!.Map.Click();
        Assert.Equal(Optain, menu.currentWindow);          // no stage that drops it is unlocked: the list of sources is shown
        menu.BackGlobalWindow();
        bench.Needs[0].Click();
        Assert.Equal(Optain, menu.currentWindow);
        foreach (var need in AccessoriesHelper.GetRecipesData(Charm).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        menu.BackGlobalWindow();                           // back with the missing materials
        Assert.All(bench.Needs.Where(need => need.Object.IsShown), need => Assert.True(need.IsEnough));
    }

    [Fact]
    public void Only_what_the_stall_sells_leads_to_it()
    {
        OpenMenu();
        var ways = menu.GetPanelControl<PopupEnoughMaterialController>(PopupEnoughMaterial)!;
        var sold = ObjectDataManager.Instance.generalGameData.listItemShopAccessories.FindAll(row => row.type == TypeResources.Materials)
            .ConvertAll(row => row.idItem);
        Assert.NotEmpty(sold);
        foreach (var material in ObjectDataManager.Instance.CollectionAccessoryData.materialCollection)
        {
            ways.Missing = material.id;
            ways.OpenPanelOnly();
            Assert.Equal(sold.Contains(material.id), ways.Object.Get<MissingView>()!.Shop.Object.IsShown);
        }
    }

    [Fact]
    public void Whoever_comes_back_from_where_things_are_found_finds_the_sheet_on_its_window()
    {
        OpenMenu();
        Krelo.Modes.MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, 5, 3, 60, 60, 0, 0);
        menu.OpenPopupAndKeepParent(BlackMarket);
        ControlUIOptain.Show(TypeResources.Materials, 0);
        Pass(0.5f);
        menu.GetPanelPopup(Optain)!.Object.GetAllBelow<SourceRow>().First(row => !row.IsGrey).Click();
        Pass(0.5f);
        Assert.NotEqual(Optain, menu.currentWindow);
        menu.BackGlobalWindow();
        Pass(0.5f);
        Assert.Equal((Optain, true), (menu.currentWindow, menu.GetPanelPopup(BlackMarket)!.IsOpened));
        menu.BackGlobalWindow();
        menu.BackGlobalWindow();
        Assert.Equal(None, menu.currentWindow);

        Open<ICharmsDoor>(Accessories);                    // the boxes are in the same window, so there is no window to return to
        ControlUIOptain.Show(TypeResources.Materials, 0);
        Pass(0.5f);
        menu.GetPanelPopup(Optain)!.Object.GetAllBelow<SourceRow>().First(row => !row.IsGrey).Click();
        Pass(0.5f);
        Assert.Equal(Accessories, menu.currentWindow);
        menu.BackGlobalWindow();
        Assert.Equal(None, menu.currentWindow);
    }

    [Theory, InlineData(2, false), InlineData(3, true)]
    public void A_harder_stage_is_no_way_to_a_thing_before_it_can_be_played(int stars, bool isOpen)
    {
        OpenMenu();
        for (int stage = 0; stage < 4; stage++) Krelo.Modes.MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, stage, stars, 60, 60, 0, 0);
        ControlUIOptain.Show(TypeResources.Materials, 0);
        Pass(0.5f);
        Assert.Equal(isOpen, menu.GetPanelPopup(Optain)!.Object.GetAllBelow<SourceRow>().All(row => row.Why != "Win all 3 stars on Sketch first."));
    }

    [Fact]
    public void The_way_to_the_charms_calls_when_one_can_be_made_or_worn()
    {
        const int pin = 0;
        OpenMenu();
        Krelo.Modes.MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, 5, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(20, 0);
        Assert.False(Calls());
        Give(TypeResources.Recipes, pin);
        Assert.False(Calls());
        foreach (var need in AccessoriesHelper.GetRecipesData(pin).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
        Assert.True(Calls());
        Assert.NotNull(Crafting.Make(Wallet.GetResourceRecipes()[0], TypeResourcesValue.Gold));
        Assert.True(Calls());                              // the charm can be worn
        Wearing.Wear(Wallet.GetResourceAccessory()[0], 0);
        Assert.False(Calls());

        bool Calls()
        {
            stage.Service<MenuGuests>().Each(guest => guest.Look());
            return street.Dots[Accessories] != 0;
        }
    }
}
