namespace Krelo.Ui;

/// <summary>Sells more raids for today: <see cref="TypeWindowInMainMenu.BuyTurnRaid"/>. Tell it for which raid, then open it.</summary>
public interface IRaidTurns
{
    /// <param name="onBuy">Runs when some were bought.</param>
    void Init(int map, Action? onBuy);

    /// <summary>The short way, over the window in front.</summary>
    static void Open(int map, Action? onBuy)
    {
        if (PanelController.Instance is not { } menu) return;
        menu.GetPanelControl<IRaidTurns>(TypeWindowInMainMenu.BuyTurnRaid)?.Init(map, onBuy);
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.BuyTurnRaid);
    }
}
