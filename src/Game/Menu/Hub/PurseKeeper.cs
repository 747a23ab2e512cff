using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Updates the currencies that the main menu and all full windows show. A click on them opens the shop or the settings.</summary>
public sealed class PurseKeeper : Component
{
    static readonly TypeResourcesValue[] coins = [.. Enum.GetValues<TypeResourcesValue>().Where(coin => Currency.Of(coin).Changed != null)];

    readonly List<BalanceBar> bars = [];
    PanelController panels = null!;

    /// <summary>The currencies of the main menu itself.</summary>
    public BalanceBar Own { get; set; } = null!;

    protected override void OnCreate()
    {
        panels = Get<PanelController>()!;
        panels.WindowRequested += panel =>
        {
            if (panel.Get<MenuWindow>()?.Balances is { } bar) Join(bar);
        };
        foreach (var coin in coins) this.RegisterListener(Currency.Of(coin).Changed!.Value, (_, _) => Write());
        Join(Own);
    }

    void Join(BalanceBar bar)
    {
        bars.RemoveAll(known => known.IsDestroyed);
        if (!bars.Contains(bar))
        {
            bars.Add(bar);
            bar.MoreWanted += OpenShop;
            bar.Settings.Clicked += () => panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Setting);
            if (!Stage.Templates.Has($"UI/{TypeWindowInMainMenu.Setting}")) bar.Settings.Object.Hide();
        }
        Write(bar);
    }

    /// <summary>Opens the shop at the page of a currency. Some currencies have none.</summary>
    static void OpenShop(TypeResourcesValue coin)
    {
        if (Currency.Of(coin).Shelf is { } shelf) IShopWindow.Open(shelf);
    }

    void Write()
    {
        foreach (var bar in bars)
            if (!bar.IsDestroyed) Write(bar);
    }

    static void Write(BalanceBar bar)
    {
        foreach (var coin in coins) bar.Show(coin, ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin));
    }

    /// <summary>Shows the time until the next point of stamina; null when it is full.</summary>
    public void ShowStaminaTime(string? left)
    {
        foreach (var bar in bars)
            if (!bar.IsDestroyed) bar.ShowTeaTime(left);
    }
}
