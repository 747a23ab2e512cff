using Krelo.Desktop;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>A graphics device without a window, for as long as some work takes.</summary>
sealed class Hidden : Game
{
    readonly Action<GraphicsDevice> work;
    Exception? failure;

    Hidden(Action<GraphicsDevice> work)
    {
        this.work = work;
        _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef, PreferredBackBufferWidth = 64, PreferredBackBufferHeight = 64 };
    }

    /// <summary>Runs the work; the answer is the program's exit code.</summary>
    public static int Run(Action<GraphicsDevice> work)
    {
        Display.UseNone();
        using var game = new Hidden(work);
        game.Run();
        if (game.failure == null) return 0;
        Console.Error.WriteLine(game.failure);
        return 1;
    }

    protected override void Update(GameTime time)
    {
        try { work(GraphicsDevice); }
        catch (Exception error) { failure = error; }
        Exit();
    }

    protected override void Draw(GameTime time) { }
}
