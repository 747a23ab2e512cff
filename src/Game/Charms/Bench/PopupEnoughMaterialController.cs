using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Materials are missing: three ways to more of them, each in place of the window it was opened from.</summary>
public sealed class PopupEnoughMaterialController : AnimatorPanel
{
    protected override void OnCreate()
    {
        var view = Object.Add<MissingView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Market.Clicked += () => Go(TypeWindowInMainMenu.BlackMarket);
        view.Shop.Clicked += () =>
        {
            Go(TypeWindowInMainMenu.Shop);
            IShopDoor.Open(TypeTabShop.Accessories);
        };
        view.Map.Clicked += () => Go(TypeWindowInMainMenu.MapSelect);
    }

    void Go(TypeWindowInMainMenu to)
    {
        Close();
        Controller?.OpenPopupAndCloseParent(to);
    }
}
