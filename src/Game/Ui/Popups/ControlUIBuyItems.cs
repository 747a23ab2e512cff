using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Something is missing: offers the smallest pack that helps.</summary>
public sealed class ControlUIBuyItems : SharedPopup
{
    BuyItemsView view = null!;
    int best;

    /// <summary>How much is missing.</summary>
    public int requireValue;
    public TypeTabShop typeTabShop;
    public Label lbNotification => view.Notice;

    protected internal override void Build()
    {
        view = Object.Add<BuyItemsView>(v => v.Build());
        view.Wait.Clicked += Back;
        view.Window.CloseButton.Clicked += Back;
        view.Buy.Clicked += () => PopupNeeds.Now.Buy(typeTabShop, best);
    }

    /// <summary>Fills the sheet with what the shop has on a tab.</summary>
    public void UpdateInfo(TypeTabShop tab)
    {
        typeTabShop = tab;
        var needs = PopupNeeds.Now;
        var packs = needs.Packs(tab);
        best = GetBestItem(packs);
        var pack = best < packs.Count ? packs[best] : null;
        if (pack == null && tab == TypeTabShop.Soul) lbNotification.Text = UtilityGame.Format(UtilityGame.NotificationNotEnoughSoul);      // no promises while there is nothing to buy
        view.Show(tab, pack, pack?.Coin is { } coin ? needs.Owned(TypeResources.Resources, (int)coin) : null);
    }

    /// <summary>The first pack with more than what is missing; the largest when none has so much.</summary>
    int GetBestItem(IReadOnlyList<ShopPack> packs)
    {
        for (int i = 0; i < packs.Count; i++)
            if (packs[i].Value > requireValue) return i;
        return Math.Max(0, packs.Count - 1);
    }
}
