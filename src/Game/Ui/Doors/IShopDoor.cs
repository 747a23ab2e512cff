namespace Krelo.Ui;

/// <summary>The shop: <see cref="TypeWindowInMainMenu.Shop"/>.</summary>
public interface IShopDoor
{
    /// <summary>Opens it on a page; if it is open already, it turns there.</summary>
    /// <param name="isCloseParent">In place of the window in front, rather than over it.</param>
    void OpenPanelShopOther(TypeTabShop page, bool isCloseParent = false);

    /// <summary>The short way, from anywhere in the menu.</summary>
    static void Open(TypeTabShop page, bool isCloseParent = false) =>
        PanelController.Instance?.GetPanelControl<IShopDoor>(TypeWindowInMainMenu.Shop)?.OpenPanelShopOther(page, isCloseParent);
}
