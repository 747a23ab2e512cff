using Krelo.Engine;
using SkiaSharp;

namespace Engine.Tests;

public class ArtTests
{
    [Fact]
    public void Boxes_on_a_page_never_overlap()
    {
        var random = new Random(5);
        for (int round = 0; round < 20; round++)
        {
            var packer = new Packer(300, 400);
            var taken = new bool[300, 400];
            int placed = 0;
            for (int i = 0; i < 400; i++)
            {
                int w = random.Next(1, 70), h = random.Next(1, 70);
                if (!packer.TryPlace(w, h, out int x, out int y)) continue;
                placed += w * h;
                for (int px = x; px < x + w; px++)
                    for (int py = y; py < y + h; py++)
                    {
                        Assert.False(taken[px, py], $"round {round}, box {i}");
                        taken[px, py] = true;
                    }
            }
            Assert.True(placed > 300 * 400 * 0.75, $"only {placed} pixels used");
        }
    }
}
