using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Writes what the player owns on the purses of the street and of all full windows, and leads from them to the shop and to the settings.</summary>
public sealed class PurseKeeper : Component
{
    static readonly TypeResourcesValue[] coins = [.. Enum.GetValues<TypeResourcesValue>().Where(coin => Currency.Of(coin).Changed != null)];

    readonly List<PurseBar> bars = [];
    PanelController panels = null!;

    /// <summary>The purses of the street.</summary>
    public PurseBar Own { get; set; } = null!;

    protected override void OnCreate()
    {
        panels = Get<PanelController>()!;
        panels.Used += panel =>
        {
            if (panel.Get<MenuWindow>()?.Purses is { } bar) Join(bar);
        };
        foreach (var coin in coins) this.RegisterListener(Currency.Of(coin).Changed!.Value, (_, _) => Write());
        Join(Own);
    }

    void Join(PurseBar bar)
    {
        bars.RemoveAll(known => known.IsGone);
        if (!bars.Contains(bar))
        {
            bars.Add(bar);
            bar.MoreWanted += OpenShop;
            bar.Settings.Clicked += () => panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Setting);
            if (!Stage.Templates.Has($"UI/{TypeWindowInMainMenu.Setting}")) bar.Settings.Object.Hide();
        }
        Write(bar);
    }

    /// <summary>The shop has no page for the others; some windows sell their own.</summary>
    static void OpenShop(TypeResourcesValue coin)
    {
        if (Currency.Of(coin).Shelf is { } shelf) IShopDoor.Open(shelf);
    }

    void Write()
    {
        foreach (var bar in bars)
            if (!bar.IsGone) Write(bar);
    }

    static void Write(PurseBar bar)
    {
        foreach (var coin in coins) bar.Show(coin, ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin));
    }

    /// <summary>How long until the next cup of tea; null when the pot is full.</summary>
    public void ShowTeaTime(string? left)
    {
        foreach (var bar in bars)
            if (!bar.IsGone) bar.ShowTeaTime(left);
    }
}
