/*
 * Sells slot packs for one inventory list. Offer is the way in: it refuses a list at its maximum,
 * stores the item type and opens the panel, whose OnEnable writes the name and prices for that
 * type. A click on a pack checks the price, adds the slots to the player's data, takes the payment
 * and posts an event, on which the inventory reloads.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Sells additional slots for one list of the inventory.</summary>
public sealed class PopupBuySlotInventoryController : AnimatorPanel
{
    BiggerBagView view = null!;

    /// <summary>Any item type of the list that gets the slots.</summary>
    public TypeResources typeResource = TypeResources.Accessory;

    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    static List<SlotPurchaseData> Packs => ObjectDataManager.Instance.accessoriesData.slotPurchaseData;

    protected override void OnCreate()
    {
        view = Object.Add<BiggerBagView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        for (int i = 0; i < view.Buy.Length; i++)
        {
            // Each handler needs its own copy. The loop variable is shared, so the handlers would
            // all see its final value, which is past the last button.
            int pack = i;
            // The number of buttons is fixed, while the packs come from the game data; buttons
            // without a pack are hidden.
            view.Buy[i].Object.Show(i < Packs.Count);
            view.Buy[i].Clicked += () => OnClickBuySlot(Packs[pack]);
        }
    }

    /// <summary>
    /// Prices are written whenever the panel is enabled, because the list and what the player can
    /// afford may have changed since.
    /// </summary>
    protected override void OnEnable() => ShowPrices();

    void ShowPrices()
    {
        view.Show(NameOf(typeResource));
        // Stops at the shorter of the two, so neither extra packs nor extra buttons cause an index
        // error.
        for (int i = 0; i < Math.Min(view.Buy.Length, Packs.Count); i++)
            view.Show(i, Packs[i].slot,
                Price.In((TypeResourcesValue)Packs[i].price.id, Packs[i].price.value, ResourcesUtil.Instance.CheckResource(Packs[i].price)));
    }

    // ---- inventory lists

    static string NameOf(TypeResources kind) => CharmUi.Text(kind switch
    {
        TypeResources.Accessory => "acccessories",
        TypeResources.Materials or TypeResources.Recipes => "material",
        _ => "consumable",
    });

    /// <summary>
    /// Counts purchased slots only, not those unlocked by level. Materials and recipes share one
    /// counter because they share a list; types not named count as the third list. OnClickBuySlot
    /// must group the types in the same way.
    /// </summary>
    static int Bought(TypeResources kind) => kind switch
    {
        TypeResources.Accessory => Player.SlotAccessoryPurchase,
        TypeResources.Materials or TypeResources.Recipes => Player.SlotMaterialPurchase,
        _ => Player.SlotOtherPurchase,
    };

    /// <summary>No more slots can be bought for the list.</summary>
    public static bool IsAtMaximum(TypeResources kind) => Bought(kind) >= Inventory.maxSlotFull;

    /// <summary>Opens the popup over the current window, or tells that the list can't be expanded any further.</summary>
    public static void Offer(TypeResources kind)
    {
        // Checked before opening, so at the maximum the player gets a message instead of the
        // popup.
        if (IsAtMaximum(kind))
        {
            CharmMessages.Say(CharmUi.Text("cant_expand_more", NameOf(kind)));
            return;
        }
        // Without a panel controller or this panel, nothing happens.
        if (PanelController.Instance?.GetPanelControl<PopupBuySlotInventoryController>(TypeWindowInMainMenu.PopupBuySlotInventory) is not { } panel)
            return;
        // Must be set before the panel opens, because ShowPrices reads it.
        panel.typeResource = kind;
        PanelController.Instance.OpenPopupAndKeepParent(TypeWindowInMainMenu.PopupBuySlotInventory);
    }

    void OnClickBuySlot(SlotPurchaseData pack)
    {
        // Checked before anything changes. If the player can't pay, he is offered what is missing
        // and the popup stays open.
        if (!ResourcesUtil.Instance.CheckResource(pack.price))
        {
            CharmMessages.OfferMissing(pack.price);
            return;
        }
        switch (typeResource)
        {
            case TypeResources.Accessory: Player.SlotAccessoryPurchase += pack.slot; break;
            case TypeResources.Materials or TypeResources.Recipes: Player.SlotMaterialPurchase += pack.slot; break;
            default: Player.SlotOtherPurchase += pack.slot; break;
        }
        // The slots are already added at this point, so the save requested here comes after both
        // changes.
        ResourcesUtil.Instance.SubResource(pack.price, save: true);
        // Posted after slots and payment are settled, since the inventory answers by reading its
        // slot numbers again.
        this.PostEvent(EventID.BuySlotInventorySuccess);
        Close();
        CharmMessages.Say(CharmUi.Text("you_expand_invent", pack.slot, NameOf(typeResource)));
    }
}
