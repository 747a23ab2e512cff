using SkiaSharp;

namespace Krelo.Engine.Tests.Painting;

public class PagesTests
{
    static Sprite Dot(string name) => new() { Name = name, Canvas = new(0, 0, 10, 10) };

    static void Lay(ArtPages pages, Sprite sprite)
    {
        var painted = new Painted(sprite.Name, sprite.Canvas, 1, sprite);
        painted.Rasters.Add(Raster.Paint(sprite.Canvas, 1, canvas => canvas.Clear(SKColors.Red)));
        try { pages.Put(ArtGroup.Shared, [painted], 1); }
        catch (OutOfMemoryException) { pages.GoWithout(sprite); }
    }

    [Fact]
    public void A_picture_that_found_no_room_is_tried_again_after_a_while() => Card.Use(device =>
    {
        bool full = false;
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
        Assert.False(sprite.Source.IsEmpty);
    });

    /// <summary>Words and what they stand on are drawn in one go: they must not stay on two pages.</summary>
    [Fact]
    public void The_first_page_is_small_and_gives_way_to_a_large_one() => Card.Use(device =>
    {
        var made = new List<int>();
        using var pages = new ArtPages((width, height) =>
        {
            made.Add(width);
            return new(device, width, height);
        }) { BeginsSmall = true };
        var sprites = Enumerable.Range(0, 30).Select(i => new Sprite { Name = "sheet" + i, Canvas = new(0, 0, 300, 200) }).ToList();
        foreach (var sprite in sprites) Lay(pages, sprite);
        Assert.Equal([Page.Reserved, 1024, 4096], made);
        for (int second = 0; second < 3; second++)
        {
            var again = new List<Sprite>();
            pages.Tidy((sprite, _) => again.Add(sprite));
            foreach (var sprite in sprites) sprite.Seen = pages.Now;
            foreach (var sprite in again) Lay(pages, sprite);
        }
        Assert.Single(sprites.Select(sprite => sprite.Page).Distinct());
    });
}
