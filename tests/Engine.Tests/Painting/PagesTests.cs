/*
 * Checks how ArtPages places sprites on pages, moves them and gives up, and how a Page keeps its
 * pixels. Lay is the common path: it paints a red raster, puts it on a page and reports the sprite
 * as unplaced if there is no memory. The function given to ArtPages makes the pages, which lets a
 * test refuse them, limit their size or leave out the device. FreeUnused stands for one passing
 * second per call.
 */
using SkiaSharp;

namespace Krelo.Engine.Tests.Painting;

public class PagesTests
{
    static Sprite Dot(string name, float height = 10) => new() { Name = name, Canvas = new(0, 0, 10, height) };

    static void Lay(ArtPages pages, Sprite sprite, ArtGroup group = ArtGroup.Shared)
    {
        var painted = new Painted(sprite.Name, sprite.Canvas, 1, sprite);
        painted.Rasters.Add(Raster.Paint(sprite.Canvas, 1, canvas => canvas.Clear(SKColors.Red)));
        try { pages.Put(group, [painted], 1); }
        catch (OutOfMemoryException) { pages.HandleUnplaced(sprite); }
    }

    [Fact]
    public void Sprite_without_a_place_is_tried_again_after_some_seconds() => SharedGraphicsDevice.Use(device =>
    {
        // Stays false while ArtPages is constructed, so that running out of memory hits the sprite
        // and not the set-up.
        bool full = false;
        using var pages = new ArtPages((width, height) => full ? throw new OutOfMemoryException() : new(device, Math.Min(width, 64), Math.Min(height, 64)));
        var sprite = Dot("a");
        full = true;
        Lay(pages, sprite);
        Assert.NotNull(sprite.Page);                       // otherwise each frame would try again
        for (int second = 0; sprite.Page != null; second++)
        {
            // Bounds the loop: a sprite that is never released fails the test instead of hanging
            // it.
            Assert.InRange(second, 0, 20);
            pages.FreeUnused((_, _) => { });
        }
        full = false;
        Lay(pages, sprite);
        // A page alone proves nothing, since an unplaced sprite has one too. A source area shows
        // that it was really laid.
        Assert.False(sprite.Source.IsEmpty);
    });

    /// <summary>Texts and their backgrounds are drawn in one call only if they are on the same page.</summary>
    [Fact]
    public void Small_first_page_is_replaced_by_a_large_one() => SharedGraphicsDevice.Use(device =>
    {
        var made = new List<int>();
        using var pages = new ArtPages((width, height) =>
        {
            made.Add(width);
            return new(device, width, height);
        }) { StartsWithSmallPages = true };
        // 30 sprites of 300 by 200 are 1.8 million px, more than a square of 1024 holds (about
        // 1.05 million), so another page is needed.
        var sprites = Enumerable.Range(0, 30).Select(i => new Sprite { Name = "sheet" + i, Canvas = new(0, 0, 300, 200) }).ToList();
        foreach (var sprite in sprites) Lay(pages, sprite);
        Assert.Equal([Page.Reserved, 1024, 4096], made);
        for (int second = 0; second < 3; second++)
        {
            var again = new List<Sprite>();
            // The callback only collects. The sprites are laid again after FreeUnused has returned
            // and all are marked as drawn in this second.
            pages.FreeUnused((sprite, _) => again.Add(sprite));
            foreach (var sprite in sprites) sprite.LastDrawnSecond = pages.CurrentSecond;
            foreach (var sprite in again) Lay(pages, sprite);
        }
        Assert.Single(sprites.Select(sprite => sprite.Page).Distinct());
    });

    /// <summary>The first frame is laid out while the window is still opening.</summary>
    [Fact]
    public void Pixels_written_before_there_is_a_device_reach_the_texture() => SharedGraphicsDevice.Use(device =>
    {
        byte[] red = [200, 0, 0, 255], blue = [0, 0, 200, 255];
        using var page = new Page(device: null, 16, 16);
        page.Write(5, 6, 1, 1, red);
        page.TrimHeight(8);
        var texture = page.GetTexture(device);
        // Written after the texture was made, and must reach that same texture without another
        // GetTexture.
        page.Write(6, 6, 1, 1, blue);
        var pixels = new byte[16 * 8 * 4];
        texture.GetData(pixels);
        // Row 6, column 5 of a page 16 px wide, 4 bytes a pixel: byte 404. The two pixels lie side
        // by side.
        Assert.Equal([.. red, .. blue], pixels.AsSpan((6 * 16 + 5) * 4, 8).ToArray());
        // The corner is filled by the page itself; nothing here wrote to it.
        Assert.Equal(255, pixels[0]);
    });

    [Fact]
    public void Figure_added_after_the_page_was_cut_goes_to_another_page()
    {
        using var pages = new ArtPages((width, height) => new(device: null, width, height)) { StartsWithSmallPages = true };
        var sprites = new[] { Dot("heroes/a/arm"), Dot("heroes/b/arm", 20) };
        foreach (var sprite in sprites)
        {
            Lay(pages, sprite, ArtGroup.Figures);
            pages.Trim();
        }
        // The second figure is 20 high, and its area must end within the page it names, even
        // though Trim has cut the first page.
        Assert.All(sprites, sprite => Assert.InRange(sprite.Source.Bottom, 10, sprite.Page!.Height));
        Assert.NotEqual(sprites[0].Page, sprites[1].Page);
    }
}
