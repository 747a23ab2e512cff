using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>What this folder adds to a game: the bag, the benches and the boxes, the things under the table, and two pages of the Album.</summary>
public static class CharmParts
{
    public static void Register(Stage stage)
    {
        Add<ControlUIAccessories>(TypeWindowInMainMenu.Accessories);
        Add<ControlUIBlackMarket>(TypeWindowInMainMenu.BlackMarket);
        Add<PopupInventoryController>(TypeWindowInMainMenu.PopupInfoItemInventory);
        Add<ControlUIOpenChest>(TypeWindowInMainMenu.PopupOpenChest);
        Add<PopupEnoughMaterialController>(TypeWindowInMainMenu.PopupEnoughMaterial);
        Add<PopupBuySlotInventoryController>(TypeWindowInMainMenu.PopupBuySlotInventory);
        Add<PopupInfoItem>(TypeWindowInMainMenu.PopupInfoItem);
        Add<PopupFullSlot>(TypeWindowInMainMenu.PopupFullSlot);
        Add<ControlUIOptain>(TypeWindowInMainMenu.Optain);
        Add<ControlUIChooseItem>(TypeWindowInMainMenu.ChooseItem);
        stage.Provide<BoxDesk>(new KeyDesk());
        stage.Service<MenuGuests>().Add(new CharmGuest());
        stage.Service<AlbumPages>().All.Add(new("backpack", "acccessories", BuildAlbumPage));

        void Add<T>(TypeWindowInMainMenu type) where T : MainMenuBasePanel, new() => stage.Templates.Register<T>($"UI/{type}");
    }

    static Action BuildAlbumPage(Group on)
    {
        on.Object.Add<CharmAlbumView>().Build(on);
        on.Object.Add<ControlUITabAccessoryColelction>();
        return () => { };                                  // it fills itself each time it is shown
    }
}
