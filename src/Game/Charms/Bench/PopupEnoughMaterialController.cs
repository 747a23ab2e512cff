using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Offers up to three ways to missing materials. Each opens in place of the window that is behind the popup.</summary>
public sealed class PopupEnoughMaterialController : AnimatorPanel
{
    MissingMaterialsView view = null!;

    /// <summary>Id of the first missing material.</summary>
    public int Missing { get; set; }

    protected override void OnCreate()
    {
        view = Object.Add<MissingMaterialsView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Market.Clicked += () => OpenInstead(TypeWindowInMainMenu.BlackMarket);
        view.Shop.Clicked += () =>
        {
            OpenInstead(TypeWindowInMainMenu.Shop);
            IShopWindow.Open(TypeTabShop.Accessories);
        };
        view.Map.Clicked += () =>
        {
            Close();
            ControlUIOptain.OpenStageWithDrop(Missing);
        };
    }

    /// <summary>Updates which ways are available before the popup opens.</summary>
    public override void OpenPanelOnly()
    {
        var modes = ModeManager.Instance;
        view.Market.DisabledReason = ControlUIOptain.LockReason(modes.CanUnlockBlackMarket, modes.dataUnlockBlackMarket);
        view.Market.IsDisabled = view.Market.DisabledReason != null;
        view.OfferShop(ControlUIOptain.IsInShop(TypeResources.Materials, Missing));
        base.OpenPanelOnly();
    }

    void OpenInstead(TypeWindowInMainMenu to)
    {
        Close();
        Controller?.OpenPopupAndCloseParent(to);
    }
}
