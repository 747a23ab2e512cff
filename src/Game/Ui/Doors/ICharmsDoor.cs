namespace Krelo.Ui;

/// <summary>The window of charms: <see cref="TypeWindowInMainMenu.Accessories"/>. Open it first, then choose its page.</summary>
public interface ICharmsDoor
{
    void OnClickTabInventory();
    void OnClickTabCombine();
    void OnClickTabCraft();
    void OnClickTabChest();
}
