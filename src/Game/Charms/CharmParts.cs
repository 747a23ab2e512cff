using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>What this folder adds to a game: the bag, the benches and the boxes, the things under the table, and two pages of the Album.</summary>
public static class CharmParts
{
    public static void Register(Stage stage)
    {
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
        stage.Provide<BoxDesk>(new KeyDesk());
        stage.Service<MenuGuests>().Add(new CharmGuest());
        stage.Service<AlbumPages>().All.Add(new("backpack", "acccessories", BuildAlbumPage));
    }

    static Action BuildAlbumPage(Group on)
    {
        on.Object.Add<CharmAlbumView>().Build(on);
        on.Object.Add<ControlUITabAccessoryColelction>();
        return () => { };                                  // it fills itself each time it is shown
    }
}
