/*
 * Draws quads into an offscreen target on the shared device and reads the pixels back. Each test
 * sets the target, calls Begin, draws and calls End, and must take the target off the device again
 * before GetData. Squares of 10 px stand in a row, and one pixel in the middle of each is
 * compared, away from the edges.
 */
using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine.Tests.Painting;

public class PainterTests
{
    [Fact]
    public void Flat_colour_is_mixed_in_by_its_share() => SharedGraphicsDevice.Use(device =>
    {
        const int side = 10;
        Colour red = new(200, 0, 0), blue = new(0, 0, 200);
        float[] shares = [0, 0.5f, 1];
        var screen = new Screen();
        using var target = Painter.Canvas(device, screen.PixelWidth, screen.PixelHeight);
        using var painter = new Painter(device);
        using var page = new Page(device, 64, 64);
        device.SetRenderTarget(target);
        painter.Begin(screen, Colour.White);
        // The source area is never written by the test and acts as white, so the tint appears
        // unchanged: share 0 gives pure red, 0.5 gives (100, 100), 1 pure blue.
        for (int i = 0; i < shares.Length; i++) painter.Draw(page, new(1, 1, 2, 2), new(i * side, 0, side, side), Matrix3x2.Identity, red, shares[i], blue);
        painter.End(isLast: true);
        device.SetRenderTarget(null);
        var pixels = new Xna.Color[target.Width * target.Height];
        target.GetData(pixels);
        Assert.Equal([(200, 0), (100, 100), (0, 200)],
            shares.Select((_, i) => pixels[target.Width * 5 + i * side + 5]).Select(pixel => ((int)pixel.R, (int)pixel.B)));
    });

    /// <summary>Quads are sorted into draw calls, and several frames share a vertex buffer.</summary>
    [Fact]
    public void Each_frame_shows_later_quads_above_earlier_ones() => SharedGraphicsDevice.Use(device =>
    {
        const int side = 10;
        Colour red = new(200, 0, 0), blue = new(0, 0, 200);
        var screen = new Screen();
        using var target = Painter.Canvas(device, screen.PixelWidth, screen.PixelHeight);
        using var painter = new Painter(device);
        using Page page = new(device, 64, 64), other = new(device, 64, 64);
        var pixels = new Xna.Color[target.Width * target.Height];
        // Repeated, so that the later frames use other parts of the shared buffer and must not
        // show or overwrite earlier quads.
        for (int frame = 0; frame < 3; frame++)
        {
            device.SetRenderTarget(target);
            painter.Begin(screen, Colour.White);
            Box At(int x, int width) => new(x * side, 0, width * side, side);
            painter.Fill(At(0, 4), Matrix3x2.Identity, red);
            painter.BeginNewCalls();
            painter.Draw(page, new(1, 1, 2, 2), At(1, 2), Matrix3x2.Identity, blue);
            painter.Draw(other, new(1, 1, 2, 2), At(2, 1), Matrix3x2.Identity, red);
            // Half transparent blue on white: red is 255 / 2 = 127, blue (200 + 255) / 2 = 227,
            // which the rounding below turns into 13 and 23.
            painter.Draw(page, new(1, 1, 2, 2), At(5, 1), Matrix3x2.Identity, Colour.White.Fade(0.5f), 1, blue);
            painter.End(isLast: true);
            device.SetRenderTarget(null);
            target.GetData(pixels);
            Assert.Equal([(20, 0), (0, 20), (20, 0), (20, 0), (26, 26), (13, 23)],          // graphics cards round differently
                Enumerable.Range(0, 6).Select(i => pixels[target.Width * 5 + i * side + 5]).Select(pixel => ((pixel.R + 5) / 10, (pixel.B + 5) / 10)));
            // One call for the fill, one for both quads of `page` and one for `other`. The last
            // quad may join the earlier call because it doesn't touch the one of `other`.
            Assert.Equal(3, painter.DrawCalls);
        }
    });
}
