using Krelo.Data;

namespace Krelo.Ui;

/// <summary>The window that shows a costume on its hero: <see cref="TypeWindowInMainMenu.SkinEquip"/>.</summary>
public interface ISkinPreview
{
    /// <summary>Opens in place of the window in front.</summary>
    /// <param name="isPurchase">The costumes can be bought there.</param>
    void Show(List<SkinData> skins, int index, bool isPurchase);
}
