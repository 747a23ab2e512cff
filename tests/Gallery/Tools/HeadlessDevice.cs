using Krelo.Desktop;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>Provides a graphics device without a visible window.</summary>
sealed class HeadlessDevice : Game
{
    readonly Action<GraphicsDevice> work;
    Exception? failure;

    HeadlessDevice(Action<GraphicsDevice> work, int width, int height)
    {
        this.work = work;
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef, PreferredDepthStencilFormat = DepthFormat.None, PreferredBackBufferWidth = width,
            PreferredBackBufferHeight = height,
        };
    }

    /// <summary>Runs some work with the device. Returns the exit code of the program: 1 if the work threw an exception.</summary>
    public static int Run(Action<GraphicsDevice> work, int width = 64, int height = 64)
    {
        Display.RenderOffScreen();
        Memory.GiveBackLargeBlocks();
        using var game = new HeadlessDevice(work, width, height);
        game.Run();
        if (game.failure == null) return 0;
        Console.Error.WriteLine(game.failure);
        return 1;
    }

    protected override void Update(GameTime gameTime)
    {
        try { work(GraphicsDevice); }
        catch (Exception error) { failure = error; }
        Exit();
    }

    protected override void Draw(GameTime gameTime) { }
}
