/*
 * Measures the paths that Brush returns instead of comparing painted pixels. Tight bounds give
 * sizes and contour widths, and cutting a stroke with a narrow slice gives its thickness at one
 * place. Coordinates follow Skia, with y growing downwards, so a larger Bottom is lower.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Krelo.Engine.Tests.Painting;

public class BrushTests
{
    [Fact]
    public void Shapes_stay_in_memory_until_the_picture_is_painted()
    {
        WeakReference? shape = null;
        Brush.KeepPathsDuring(() =>
        {
            shape = Draw();
            // The test holds the path only weakly, so it survives this collection because
            // KeepPathsDuring keeps it until the callback returns.
            GC.Collect();
            Assert.True(shape.IsAlive);
        });
        GC.Collect();
        Assert.False(shape!.IsAlive);

        // If this were inlined, a reference to the path could linger on the test's own stack and
        // the last collection might not free it.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Draw() => new(Brush.Sheet(0, 0, 9, 9, radius: 2));
    }

    [Fact]
    public void Ink_contour_is_wide_on_the_dark_side_and_thin_on_the_lit_side()
    {
        var disc = Brush.Sheet(0, 0, 100, 100, radius: 50, bend: 0);
        var ink = Brush.Ink(disc, weight: 6).TightBounds;
        // Without bend the disc spans 0 to 100, so whatever lies beyond is contour.
        Assert.InRange(-ink.Top, 0.3f, 3);
        Assert.InRange(ink.Bottom - 100, 3.5f, 9);
        Assert.True(-ink.Left > ink.Right - 100);
        // the direction in which the shape was drawn doesn't matter
        var back = new SKPath();
        back.AddPathReverse(disc);
        Assert.Equal(ink.Bottom, Brush.Ink(back, weight: 6).TightBounds.Bottom, 1f);
    }

    [Theory]
    [InlineData(136, 48, 19, 0.9f)]
    [InlineData(400, 296, 18, 2)]
    [InlineData(20, 20, 10, 0)]
    public void Bent_edges_of_a_sheet_stay_close_to_its_size(float w, float h, float radius, float bend)
    {
        var box = Brush.Sheet(0, 0, w, h, radius, bend, seed: 3).TightBounds;
        // Rounding gets room at the upper limit: a bend of 0.9 allows -1.8 to 1.81.
        foreach (float off in new[] { box.Left, box.Top, box.Right - w, box.Bottom - h }) Assert.InRange(off, -2 * bend, 2 * bend + 0.01f);
    }

    [Fact]
    public void Exclamation_mark_keeps_a_corner_sharp()
    {
        // The point lies 0.3 from two sides, where a rounded corner would leave it outside.
        Assert.True(Brush.Shape("0,0! 10,0! 10,10! 0,10!").Contains(9.7f, 0.3f));
        Assert.Equal(new SKRect(0, 0, 10, 10), Brush.Shape("0,0! 10,0! 10,10! 0,10!").TightBounds);
        Assert.True(Brush.Shape("0,0 10,0 10,10 0,10").TightBounds.Width > 10);      // a smooth curve bulges
    }

    [Fact]
    public void Strokes_taper_as_requested()
    {
        var line = Brush.Shape("0,0 50,0 100,0", closed: false);
        // Cuts the stroke with a slice 1 wide and 40 high, so the height of what remains is the
        // thickness around x.
        float Thick(Taper taper, float x)
        {
            using var slice = new SKPath();
            slice.AddRect(new(x - 0.5f, -20, x + 0.5f, 20));
            return Brush.Inside(Brush.Stroke(line, 10, taper), slice).TightBounds.Height;
        }
        Assert.True(Thick(Taper.Pointed, 3) < 4 && Thick(Taper.Pointed, 97) < 4 && Thick(Taper.Pointed, 45) > 8);
        Assert.True(Thick(Taper.StartsHeavy, 10) > 2 * Thick(Taper.StartsHeavy, 90));
        Assert.True(Thick(Taper.EndsHeavy, 90) > 2 * Thick(Taper.EndsHeavy, 10));
        Assert.True(Thick(Taper.Blunt, 4) > 5 && Thick(Taper.Blunt, 96) > 5);
    }
}
