using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>Opens an empty window, renders one frame and closes: the least start-up time that a MonoGame program can have. Used by ./bench.</summary>
sealed class BareWindow : Game
{
    BareWindow() =>
        _ = new GraphicsDeviceManager(this) { PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720, GraphicsProfile = GraphicsProfile.HiDef };

    public static void Show()
    {
        Display.RenderOffScreen();
        using var window = new BareWindow();
        window.Run();
    }

    protected override void Draw(GameTime gameTime) => GraphicsDevice.Clear(Color.Black);

    protected override void EndDraw()
    {
        base.EndDraw();
        GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), new Color[1], 0, 1);      // reading a pixel waits until the frame is rendered
        Console.WriteLine("first picture");
        Exit();
    }
}
