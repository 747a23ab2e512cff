using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>What this folder adds to a game: the shop with its offers.</summary>
public static class ShopParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<IAPManager>();
        stage.Provide<IStoreFront>(new PaintedTill());
        stage.Provide<Store>(new ShopStore());
        stage.Provide<Till>(new ShopTill());
    }
}
