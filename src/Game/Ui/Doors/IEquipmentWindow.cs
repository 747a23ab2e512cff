namespace Krelo.Ui;

/// <summary>The window for upgrading a hero's equipment, <see cref="TypeWindowInMainMenu.Update"/>.</summary>
public interface IEquipmentWindow
{
    /// <summary>Sets the level, from 0, of all four pieces.</summary>
    void SetLevel(int level);
}
