using Krelo.Data;

namespace Krelo.Ui;

/// <summary>The window that shows a costume on its hero, <see cref="TypeWindowInMainMenu.SkinEquip"/>.</summary>
public interface ISkinPreview
{
    /// <summary>Opens the window in place of the current one.</summary>
    /// <param name="isPurchase">Whether the costumes can be bought there.</param>
    void Show(List<SkinData> skins, int index, bool isPurchase);
}
