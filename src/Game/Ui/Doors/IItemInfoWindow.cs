using Krelo.Data;

namespace Krelo.Ui;

/// <summary>The window with details about an item, <see cref="TypeWindowInMainMenu.PopupInfoItemInventory"/>. Open it before selecting the item. To only show
/// an item, post <see cref="EventID.ShowInfoItem"/> instead.</summary>
public interface IItemInfoWindow
{
    /// <param name="activeOptain">Whether a button leads to the sources of the material.</param>
    void InitMaterial(MaterialData data, bool activeOptain);
    void InitFragmentAccessoryRandomInfo(FragmentRarityData data);
}
