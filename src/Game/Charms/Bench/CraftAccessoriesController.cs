/*
 * Shows the player's recipes and materials, and crafts the chosen recipe for gold or soul. Select
 * is the centre: it reloads the lists, finds the recipe again and shows its needs and prices.
 * Opening the bench and changes of either currency lead there through Reload. A click on a price
 * goes through ConfirmCrafting, which either offers what is missing or asks, and then Craft makes
 * the charm and starts the animation. Reloads and new orders are held back while that plays.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Controls the workbench, which crafts a charm from a recipe and materials.</summary>
public sealed class CraftAccessoriesController : Component
{
    const int MinCells = 24;

    readonly List<ItemAccessories> dataRecipe = [], dataMaterial = [];
    WorkbenchView view = null!;
    ItemAccessories? currentItem;
    /// <summary>
    /// Set by the currency events and handled in the next OnUpdate, so several changes in one frame
    /// cause a single reload.
    /// </summary>
    bool isStale;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    protected override void OnCreate()
    {
        view = Get<WorkbenchView>()!;
        view.Patterns.Fill = (cell, i) =>
        {
            bool isReady = i < dataRecipe.Count && Crafting.HasAll(AccessoriesHelper.GetRecipesData(dataRecipe[i].idItem));
            cell.Show(i < dataRecipe.Count ? ItemDisplays.Of(dataRecipe[i]) with { IsReady = isReady } : null);
            cell.Object.Name = isReady ? "ready" : "thing";                    // the tutorial finds a craftable recipe by this name
            cell.IsChosen = i < dataRecipe.Count && dataRecipe[i] == currentItem;
        };
        view.Materials.Fill = (cell, i) => cell.Show(i < dataMaterial.Count ? ItemDisplays.Of(dataMaterial[i]) : null);
        // Picking the chosen recipe again clears the selection, except during the tutorial, where
        // it stays chosen.
        view.Patterns.Picked += i =>
            { if (i < dataRecipe.Count) Select(dataRecipe[i] == currentItem && !PopupNeeds.Instance.IsTutorialPlaying ? null : dataRecipe[i]); };
        view.Materials.Picked += i => { if (i < dataMaterial.Count) ControlUIOptain.Show(TypeResources.Materials, dataMaterial[i].idItem); };
        for (int i = 0; i < view.Needs.Count; i++)
        {
            // The loop variable is shared by all handlers and would have its final value by the
            // time of a click. Each handler needs its own copy, which is also the index into
            // materialsRequired.
            int need = i;
            view.Needs[i].Clicked += () =>
                { if (currentItem != null && !view.IsCrafting) ControlUIOptain.Show(TypeResources.Materials, Recipe.materialsRequired[need].idMat); };
        }
        view.Gold.Clicked += () => ConfirmCrafting(TypeResourcesValue.Gold);
        view.Cinnabar.Clicked += () => ConfirmCrafting(TypeResourcesValue.Soul);
        foreach (var coin in new[] { EventID.ChangeGold, EventID.ChangeSoul }) this.RegisterListener(coin, (_, _) => isStale = true);
    }

    protected override void OnEnable() => Reload();

    /// <summary>Reloads the lists, since missing materials may have been added.</summary>
    public void Reload()
    {
        isStale = false;
        if (!view.IsCrafting) Select(currentItem);
    }

    protected override void OnUpdate()
    {
        if (isStale) Reload();
    }

    /// <summary>
    /// Only valid while a recipe is selected; callers check currentItem first.
    /// </summary>
    RecipeData Recipe => AccessoriesHelper.GetRecipesData(currentItem!.idItem);

    /// <summary>Selects a recipe and shows its materials. Null, or a recipe that no longer exists, clears the selection.</summary>
    void Select(ItemAccessories? pattern)
    {
        LoadLists();
        // The lists have to be loaded before this, so that a used-up recipe isn't found. The
        // refresh follows because the cells compare themselves with currentItem.
        currentItem = dataRecipe.Find(known => known == pattern);
        view.Patterns.Refresh();
        if (currentItem == null)
        {
            view.Show(chosen: null, []);
            return;
        }
        var charm = ItemDisplays.CharmOf(TypeResources.Recipes, currentItem.idItem)!;
        // A reason why the hero can't wear the charm takes precedence over the note that the
        // player already has one.
        var notice = Wearing.WhyNot(charm) ?? (Wallet.GetCountItemByIdItem(TypeResources.Accessory, charm.id) > 0 ? CharmUi.Text("bench_has_one") : "");
        view.Show(ItemDisplays.DetailsOf(currentItem) with { Notice = notice },
            [.. Crafting.NeedsOf(Recipe).Select(row => (ItemDisplays.Of(TypeResources.Materials, row.Need.idMat), row.Has, row.Need.count))]);
        ShowPrice(view.Gold, TypeResourcesValue.Gold);
        ShowPrice(view.Cinnabar, TypeResourcesValue.Soul);
        view.Gold.Object.Parent!.Get<Row>()!.Arrange();
    }

    void LoadLists()
    {
        dataRecipe.Clear();
        dataRecipe.AddRange(Wallet.GetResourceRecipes());
        dataMaterial.Clear();
        dataMaterial.AddRange(Wallet.GetResourceMaterials());
        // Short lists are padded with empty cells: 5 recipes give 24 cells, 30 give 30.
        view.Patterns.Count = Math.Max(dataRecipe.Count, MinCells);
        view.Materials.Count = Math.Max(dataMaterial.Count, MinCells);
    }

    void ShowPrice(PriceButton button, TypeResourcesValue coin)
    {
        int price = Crafting.PriceOf(Recipe, coin);
        // A price of 0 hides the button, so the row is arranged only after both prices are set.
        button.Object.Show(price > 0);
        button.SetPrice(coin, price, Wallet.CheckResource(TypeResources.Resources, (int)coin, price));
    }

    void ConfirmCrafting(TypeResourcesValue coin)
    {
        if (currentItem is not { } pattern || view.IsCrafting) return;
        var price = new Item(TypeResources.Resources, (int)coin, Crafting.PriceOf(Recipe, coin));
        // The first obstacle found is the one reported: materials, then space for the charm, then
        // money. The question appears only if none applies.
        if (!Crafting.HasAll(Recipe)) OfferMissingMaterials();
        else if (Wallet.Inventory.IsFullSlot(TypeResources.Accessory)) CharmMessages.ReportFullInventory(TypeResources.Accessory);
        else if (!Wallet.CheckResource(price)) CharmMessages.OfferMissing(price);
        else CharmMessages.Ask(CharmUi.Text("craft_ask", Recipe.NameLocalize), () => Craft(pattern, coin));
    }

    void OfferMissingMaterials()
    {
        if (PanelController.Instance?.GetPanelControl<PopupEnoughMaterialController>(TypeWindowInMainMenu.PopupEnoughMaterial) is not { } ways)
            return;
        // Offers one material at a time, the first that falls short, such as one with 2 of 5.
        ways.Missing = Crafting.NeedsOf(Recipe).Find(row => row.Has < row.Need.count).Need.idMat;
        PanelController.Instance.OpenPopupAndKeepParent(TypeWindowInMainMenu.PopupEnoughMaterial);
    }

    void Craft(ItemAccessories pattern, TypeResourcesValue coin)
    {
        // The answer may arrive after things have changed, so a craft that is already playing, or
        // a null from Make, ends it here.
        if (view.IsCrafting || Crafting.Make(pattern, coin) is not { } charm) return;
        // Cleared before the lists are loaded, because the cells compare their recipes with it.
        // The recipe has to be chosen again for another charm.
        currentItem = null;
        LoadLists();
        view.Play(ItemDisplays.DetailsOf(TypeResources.Accessory, charm.id));
    }
}
