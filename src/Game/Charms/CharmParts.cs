/*
 * Called with the Stage to wire the charm feature into the game: it ties window types to their
 * keys, provides the crate opener, and adds a menu module and an album page. The windows and the
 * page aren't built here; the page's content comes from a callback.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Registers the windows for charms: inventory, crafting, combining, boxes, black market, and the Album pages.</summary>
public static class CharmParts
{
    public static void Register(Stage stage)
    {
        // These keys are how windows get reached: ControlUIOptain, for example, opens Accessories
        // and BlackMarket through PanelController by key.
        stage.AddWindow<ControlUIAccessories>(TypeWindowInMainMenu.Accessories);
        stage.AddWindow<ControlUIBlackMarket>(TypeWindowInMainMenu.BlackMarket);
        stage.AddWindow<PopupInventoryController>(TypeWindowInMainMenu.PopupInfoItemInventory);
        stage.AddWindow<ControlUIOpenChest>(TypeWindowInMainMenu.PopupOpenChest);
        stage.AddWindow<PopupEnoughMaterialController>(TypeWindowInMainMenu.PopupEnoughMaterial);
        stage.AddWindow<PopupBuySlotInventoryController>(TypeWindowInMainMenu.PopupBuySlotInventory);
        stage.AddWindow<PopupInfoItem>(TypeWindowInMainMenu.PopupInfoItem);
        stage.AddWindow<PopupFullSlot>(TypeWindowInMainMenu.PopupFullSlot);
        stage.AddWindow<ControlUIOptain>(TypeWindowInMainMenu.Optain);
        stage.AddWindow<ControlUIChooseItem>(TypeWindowInMainMenu.ChooseItem);
        stage.Provide<CrateOpener>(new KeyCrateOpener());
        stage.Service<MenuModules>().Add(new CharmMenuModule());
        stage.Service<AlbumPages>().All.Add(new("backpack", "acccessories", BuildAlbumPage));
    }

    static Action BuildAlbumPage(Group on)
    {
        on.Object.Add<CharmAlbumView>().Build(on);
        // The same controller type that ControlUIAccessories adds to its own Album page.
        on.Object.Add<ControlUITabAccessoryColelction>();
        return () => { };                                  // the controller refreshes the page whenever it is shown
    }
}
