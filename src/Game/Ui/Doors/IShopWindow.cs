namespace Krelo.Ui;

/// <summary>The shop window, <see cref="TypeWindowInMainMenu.Shop"/>.</summary>
public interface IShopWindow
{
    /// <summary>Opens the shop on a tab, or switches to the tab if it is open.</summary>
    /// <param name="isCloseParent">Whether to replace the current window instead of opening over it.</param>
    void OpenPanelShopOther(TypeTabShop page, bool isCloseParent = false);

    /// <summary>Opens the shop from anywhere in the menu.</summary>
    static void Open(TypeTabShop page, bool isCloseParent = false) =>
        PanelController.Instance?.GetPanelControl<IShopWindow>(TypeWindowInMainMenu.Shop)?.OpenPanelShopOther(page, isCloseParent);
}
