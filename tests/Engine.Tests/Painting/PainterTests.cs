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
        for (int i = 0; i < shares.Length; i++) painter.Draw(page, new(1, 1, 2, 2), new(i * side, 0, side, side), Matrix3x2.Identity, red, shares[i], blue);
        painter.End(isLast: true);
        device.SetRenderTarget(null);
        var pixels = new Xna.Color[target.Width * target.Height];
        target.GetData(pixels);
        Assert.Equal([(200, 0), (100, 100), (0, 200)],
            shares.Select((_, i) => pixels[target.Width * 5 + i * side + 5]).Select(pixel => ((int)pixel.R, (int)pixel.B)));
    });
}
