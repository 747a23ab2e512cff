namespace Krelo.Ui;

/// <summary>The window that lists the probabilities of prizes, <see cref="TypeWindowInMainMenu.PopupPercent"/>.</summary>
public interface IShowsOdds
{
    /// <param name="weights">Prizes in the order of display. The weights needn't add up to 1.</param>
    void Show(IReadOnlyList<(string Name, float Weight)> weights);
}
