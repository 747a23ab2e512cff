using Krelo.Engine;
using Krelo.Shop;

namespace Krelo.DevTools;

/// <summary>What makers get who start the game with <c>--developer</c>. Nobody else has any of it.</summary>
public static class DevToolsParts
{
    public static void Register(Stage stage)
    {
        new SceneObject("developers", stage: stage) { OutlivesScenes = true }.Add<CheatController>();
        if (stage.Known<IStoreFront>() is PaintedTill till) till.PaysAll = true;
    }
}
