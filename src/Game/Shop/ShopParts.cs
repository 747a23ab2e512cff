using Krelo.Engine;

namespace Krelo.Shop;

/// <summary>What this folder adds to a game: the shop with its offers.</summary>
public static class ShopParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<IAPManager>();
    }
}
