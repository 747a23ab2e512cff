/*
 * Checks that a sprite which found no room on a graphics card gets another chance later. The test
 * runs inside OnCard, which starts a game for a single update just to obtain a graphics device,
 * and passes any failure back to the test.
 */
using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Krelo.Engine.Tests;

public class PagesTests
{
    static Sprite Dot(string name) => new() { Name = name, Canvas = new(0, 0, 10, 10) };

    /// <summary>
    /// Paints the sprite and puts it on a page. If the page can't be created, the sprite is
    /// registered as going without.
    /// </summary>
    static void Lay(ArtPages pages, Sprite sprite)
    {
        var painted = new Painted(sprite.Name, sprite.Canvas, 1, sprite);
        painted.Rasters.Add(Raster.Paint(sprite.Canvas, 1, canvas => canvas.Clear(SKColors.Red)));
        try { pages.Put(ArtGroup.Shared, [painted], 1); }
        catch (OutOfMemoryException) { pages.GoWithout(sprite); }
    }

    [Fact]
    public void A_picture_that_found_no_room_is_tried_again_after_a_while() => OnCard(device =>
    {
        bool full = false;
        // The flag decides at each call whether the card has room, so the test can change it while
        // the pages exist.
        using var pages = new ArtPages((width, height) => full ? throw new OutOfMemoryException() : new(device, Math.Min(width, 64), Math.Min(height, 64)));
        var sprite = Dot("a");
        full = true;
        Lay(pages, sprite);
        Assert.NotNull(sprite.Page);                       // or every picture would try it anew
        for (int second = 0; sprite.Page != null; second++)
        {
            Assert.InRange(second, 0, 20);
            pages.Tidy((_, _) => { });
        }
        full = false;
        Lay(pages, sprite);
        // Only a sprite that was really placed has an area on its page.
        Assert.False(sprite.Source.IsEmpty);
    });

    // ---- a graphics card without a screen

    [DllImport("libc")] static extern int setenv(string name, string value, int overwrite);

    /// <summary>
    /// The variable is set through libc because .NET on Linux doesn't pass its own changes on to
    /// native code such as SDL. It must be set before the game is created.
    /// </summary>
    static void OnCard(Action<GraphicsDevice> work)
    {
        if (OperatingSystem.IsLinux()) _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
        using var game = new Work(work);
        game.Run();
        game.Failure?.Throw();
    }

    sealed class Work : Game
    {
        readonly Action<GraphicsDevice> work;

        public Work(Action<GraphicsDevice> work)
        {
            this.work = work;
            // The manager registers itself with the game, so no reference is needed.
            _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef };
        }

        public ExceptionDispatchInfo? Failure { get; private set; }

        protected override void Update(GameTime time)
        {
            // The exception is kept and thrown again after Run, with its stack trace, so that the
            // game can end normally first.
            try { work(GraphicsDevice); }
            catch (Exception error) { Failure = ExceptionDispatchInfo.Capture(error); }
            Exit();
        }
    }
}
