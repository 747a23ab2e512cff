namespace Krelo.Ui;

/// <summary>The window in which a hero's equipment grows: <see cref="TypeWindowInMainMenu.Update"/>.</summary>
public interface IGearDoor
{
    /// <summary>Gives all four pieces a level, counted from 0.</summary>
    void SetLevel(int level);
}
