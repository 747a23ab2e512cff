using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>The window library by itself, with nothing in its picture: no game that uses it can start sooner. For measuring.</summary>
sealed class BareWindow : Game
{
    BareWindow() =>
        _ = new GraphicsDeviceManager(this) { PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720, GraphicsProfile = GraphicsProfile.HiDef };

    public static void Show()
    {
        Display.UseNone();
        using var window = new BareWindow();
        window.Run();
    }

    protected override void Draw(GameTime time) => GraphicsDevice.Clear(Color.Black);

    protected override void EndDraw()
    {
        base.EndDraw();
        GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), new Color[1], 0, 1);      // waits until it is painted
        Console.WriteLine("first picture");
        Exit();
    }
}
