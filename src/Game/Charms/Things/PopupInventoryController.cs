/*
 * Fills two popups that show the same card view without action buttons. Each OnCreate builds the
 * view and wires its close button, so it has to run before an item is shown. In the first popup
 * the Init methods record the item's type and id and fill the card, and the sources button reads
 * that record when clicked. In the second, ShowInfoItem fills the card from a table row and then
 * opens the popup through its Controller.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Popup with the card of an item, owned or not. Can lead to the item's sources.</summary>
public sealed class PopupInventoryController : AnimatorPanel, IItemInfoWindow
{
    ItemCardView view = null!;
    (TypeResources Kind, int Id) shown;

    protected override void OnCreate()
    {
        view = Object.Add<ItemCardView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Card.Sources.Clicked += () => ControlUIOptain.Show(shown.Kind, shown.Id);
    }

    public void InitMaterial(MaterialData data, bool activeOptain) => Show(TypeResources.Materials, data.id, activeOptain);
    public void InitFragmentAccessoryRandomInfo(FragmentRarityData data) => Show(TypeResources.FragmentRarityAccessory, data.id, hasSources: false);

    void Show(TypeResources kind, int id, bool hasSources)
    {
        shown = (kind, id);
        view.Card.ShowCorners(hasSources, sellsFor: null);
        view.Show(ItemDisplays.DetailsOf(kind, id), hasActions: false);
    }
}

/// <summary>Popup with the card of an item, opened by <see cref="EventID.ShowInfoItem"/>. Has no actions.</summary>
public sealed class PopupInfoItem : AnimatorPanel
{
    ItemCardView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<ItemCardView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
    }

    public void ShowInfoItem(BaseItem param)
    {
        view.Card.ShowCorners(hasSources: false, sellsFor: null);
        // A charm also gets its wearing requirement on the card, while other items need KindOf to
        // find their type. A null param fails at param.id.
        view.Show(param is AccessoryData charm ? ItemDisplays.DetailsOfNew(charm) : ItemDisplays.DetailsOf(KindOf(param), param.id), hasActions: false);
        Controller?.OpenPopupAndKeepParent(windowType);
    }

    /// <summary>
    /// Arms are tried from the top, so a class derived from another one in the list has to stand
    /// above it.
    /// </summary>
    static TypeResources KindOf(BaseItem item) => item switch
    {
        AccessoryData => TypeResources.Accessory,
        RecipeData => TypeResources.Recipes,
        MaterialData => TypeResources.Materials,
        CardData => TypeResources.Cards,
        CrystalData => TypeResources.Crystals,
        KeyItemData => TypeResources.KeyItem,
        FragmentAccessoryData => TypeResources.FragmentAccessory,
        FragmentRarityData => TypeResources.FragmentRarityAccessory,
        ChestItemData => TypeResources.ChestItem,
        _ => TypeResources.RarityItem,
    };
}
