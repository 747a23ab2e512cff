using Krelo.Engine;
using Krelo.Shop;

namespace Krelo.DevTools;

/// <summary>Registers the developer tools. They only exist if the game is started with <c>--developer</c>.</summary>
public static class DevToolsParts
{
    public static void Register(Stage stage)
    {
        new SceneObject("developers", stage: stage) { OutlivesScenes = true }.Add<CheatController>();
        if (stage.ServiceOrNull<IStoreFront>() is PocketMoneyStore till) till.HasUnlimitedMoney = true;
    }
}
