using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Materials are missing: up to three ways to more of them, each in place of the window it was opened from.</summary>
public sealed class PopupEnoughMaterialController : AnimatorPanel
{
    MissingView view = null!;

    /// <summary>The first material of which there isn't enough.</summary>
    public int Missing { get; set; }

    protected override void OnCreate()
    {
        view = Object.Add<MissingView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Market.Clicked += () => Go(TypeWindowInMainMenu.BlackMarket);
        view.Shop.Clicked += () =>
        {
            Go(TypeWindowInMainMenu.Shop);
            IShopDoor.Open(TypeTabShop.Accessories);
        };
        view.Map.Clicked += () =>
        {
            Close();
            ControlUIOptain.GoToSlips(Missing);
        };
    }

    /// <summary>The man under the table is there for nobody before he has opened.</summary>
    public override void OpenPanelOnly()
    {
        var modes = ModeManager.Instance;
        view.Market.Why = ControlUIOptain.WhyLocked(modes.CanUnlockBlackMarket, modes.dataUnlockBlackMarket);
        view.Market.IsGrey = view.Market.Why != null;
        view.OfferShop(ControlUIOptain.IsInShop(TypeResources.Materials, Missing));
        base.OpenPanelOnly();
    }

    void Go(TypeWindowInMainMenu to)
    {
        Close();
        Controller?.OpenPopupAndCloseParent(to);
    }
}
