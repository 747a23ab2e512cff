namespace Krelo.Ui;

/// <summary>The window that says how likely each prize is: <see cref="TypeWindowInMainMenu.PopupPercent"/>.</summary>
public interface IShowsOdds
{
    /// <param name="weights">In their order. They need not add up to anything.</param>
    void Show(IReadOnlyList<(string Name, float Weight)> weights);
}
