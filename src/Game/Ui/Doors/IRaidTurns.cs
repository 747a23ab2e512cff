namespace Krelo.Ui;

/// <summary>The window that sells additional raid turns, <see cref="TypeWindowInMainMenu.BuyTurnRaid"/>. Call <see cref="Init"/> before opening it.</summary>
public interface IRaidTurns
{
    /// <param name="onBuy">Called after a purchase.</param>
    void Init(int map, Action? onBuy);

    /// <summary>Initializes the window and opens it over the current one.</summary>
    static void Open(int map, Action? onBuy)
    {
        if (PanelController.Instance is not { } menu) return;
        menu.GetPanelControl<IRaidTurns>(TypeWindowInMainMenu.BuyTurnRaid)?.Init(map, onBuy);
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.BuyTurnRaid);
    }
}
