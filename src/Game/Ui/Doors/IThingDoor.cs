using Krelo.Data;

namespace Krelo.Ui;

/// <summary>The card that tells all about one thing: <see cref="TypeWindowInMainMenu.PopupInfoItemInventory"/>. Open it first, then say which.
/// Who only wants to inform posts <see cref="EventID.ShowInfoItem"/>.</summary>
public interface IThingDoor
{
    void InitIAccessory(AccessoryData data);
    /// <param name="activeOptain">It leads to where the material is found.</param>
    void InitMaterial(MaterialData data, bool activeOptain);
    void InitFragmentAccessoryInfo(FragmentAccessoryData dataFragment);
    void InitFragmentAccessoryRandomInfo(FragmentRarityData data);
}
