using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Updates the currencies that the main menu and all full windows show. A click on them opens the shop or the settings.</summary>
public sealed class BalanceUpdater : Component
{
    static readonly TypeResourcesValue[] coins = [.. Enum.GetValues<TypeResourcesValue>().Where(coin => Currency.Of(coin).Changed != null)];

    readonly List<BalanceBar> bars = [];
    PanelController panels = null!;

    /// <summary>The currencies of the main menu itself.</summary>
    public BalanceBar MainMenuBar { get; set; } = null!;

    protected override void OnCreate()
    {
        panels = Get<PanelController>()!;
        panels.WindowRequested += panel =>
        {
            if (panel.Get<MenuWindow>()?.Balances is { } bar) AddBar(bar);
        };
        foreach (var coin in coins) this.RegisterListener(Currency.Of(coin).Changed!.Value, (_, _) => UpdateBars());
        AddBar(MainMenuBar);
    }

    void AddBar(BalanceBar bar)
    {
        bars.RemoveAll(known => known.IsDestroyed);
        if (!bars.Contains(bar))
        {
            bars.Add(bar);
            bar.MoreWanted += OpenShop;
            bar.Settings.Clicked += () => panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Setting);
            if (!Stage.Templates.Has($"UI/{TypeWindowInMainMenu.Setting}")) bar.Settings.Object.Hide();
        }
        UpdateBars(bar);
    }

    /// <summary>Opens the shop at the page of a currency. Some currencies have none.</summary>
    static void OpenShop(TypeResourcesValue coin)
    {
        if (Currency.Of(coin).Shelf is { } shelf) IShopWindow.Open(shelf);
    }

    void UpdateBars()
    {
        foreach (var bar in bars)
            if (!bar.IsDestroyed) UpdateBars(bar);
    }

    static void UpdateBars(BalanceBar bar)
    {
        foreach (var coin in coins) bar.Show(coin, ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin));
    }

    /// <summary>Shows the time until the next point of stamina; null when it is full.</summary>
    public void ShowStaminaTime(string? left)
    {
        foreach (var bar in bars)
            if (!bar.IsDestroyed) bar.ShowStaminaTime(left);
    }
}
