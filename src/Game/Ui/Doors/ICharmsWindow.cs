namespace Krelo.Ui;

/// <summary>The charms window, <see cref="TypeWindowInMainMenu.Accessories"/>. Open it before selecting a tab.</summary>
public interface ICharmsWindow
{
    void OnClickTabInventory();
    void OnClickTabCombine();
    void OnClickTabCraft();
    void OnClickTabChest();
}
