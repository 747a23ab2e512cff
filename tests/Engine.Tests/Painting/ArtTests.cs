/*
 * Covers the way of a drawing from SVG text to the screen: reading, painting into pixels, finding
 * opaque areas, packing onto pages, caching on disk and loading in sets. Simple cases paint into a
 * byte array and look at single pixels. Those that need textures run inside
 * SharedGraphicsDevice.Use with a stage whose content is the test's own temporary folder. Paper
 * grain and the journal are static and outlive a test, so the tests that change them restore them
 * in a finally block.
 */
using System.Collections.Concurrent;
using SkiaSharp;

namespace Krelo.Engine.Tests.Painting;

public sealed class ArtTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("art").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// The canvas reaches from -10 to 10 across and from 0 to 20 down, so a mistake with the origin
    /// shows. The element is left open; callers add their content and the end tag.
    /// </summary>
    const string Start = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="-10 0 20 20">""";

    /// <summary>
    /// Takes the position in the drawing's own coordinates. If a layer is named, only that one is
    /// drawn.
    /// </summary>
    static SKColor Pixel(string drawing, int x, int y, string? layer = null)
    {
        using var read = Drawing.Read(Start + drawing + "</svg>");
        var pixels = new byte[20 * 20 * 4];
        Raster.Paint(pixels, -10, 0, 20, 20, 1, canvas => read.Draw(canvas, layer));
        // Column 0 is x = -10, so the pixel at 4, 4 starts at (4 × 20 + 14) × 4 = 376. Its bytes
        // are red, green, blue and alpha.
        int at = (y * 20 + x + 10) * 4;
        return new(pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]);
    }

    /// <summary>
    /// Expected colours begin with alpha. Each point is chosen to tell right from wrong: 4, 4 lies
    /// in the even-odd hole from 3 to 6; the moved and doubled square covers -8 to -4 across and 2
    /// to 6 down, around -6, 4; and 1, 1 stays empty because a definition isn't drawn by itself.
    /// The gradient changes abruptly at half of its height of 10, so y = 8 is blue.
    /// </summary>
    [Theory]
    [InlineData("""<path fill="#ff0000" d="M0 0h8v8h-8z"/>""", 4, 4, "#ffff0000")]
    [InlineData("""<path fill="#ff0000" d="M0 0h8v8h-8z"/>""", -4, 4, "#00000000")]
    [InlineData("""<path d="M0 0h8v8h-8z" fill-opacity="0.5"/>""", 4, 4, "#80000000")]
    [InlineData("""<path fill="none" d="M0 0h8v8h-8z"/>""", 4, 4, "#00000000")]
    [InlineData("""<path fill="#00ff00" fill-rule="evenodd" d="M0 0h9v9h-9zM3 3h3v3h-3z"/>""", 4, 4, "#00000000")]
    [InlineData("""<g transform="translate(-8 2) scale(2)"><rect width="2" height="2" fill="#0000ff"/></g>""", -6, 4, "#ff0000ff")]
    [InlineData("""<defs><g id="a"><rect width="2" height="2" fill="#0000ff"/></g></defs><use xlink:href="#a" transform="translate(5 5)"/>""", 6, 6,
        "#ff0000ff")]
    [InlineData("""<defs><g id="a"><rect width="2" height="2" fill="#0000ff"/></g></defs><use xlink:href="#a" transform="translate(5 5)"/>""", 1, 1,
        "#00000000")]
    [InlineData("""<defs><clipPath id="c"><rect width="3" height="9"/></clipPath></defs><g clip-path="url(#c)"><rect width="9" height="9" fill="#0000ff"/></g>""", 5, 5, "#00000000")]
    [InlineData("""<defs><linearGradient id="g" x1="0" y1="0" x2="0" y2="1"><stop offset="0.5" stop-color="#ff0000"/><stop offset="0.5" stop-color="#0000ff"/></linearGradient></defs><rect width="9" height="10" fill="url(#g)"/>""", 4, 8, "#ff0000ff")]
    public void Svg_elements_are_drawn(string drawing, int x, int y, string colour) => Assert.Equal(SKColor.Parse(colour), Pixel(drawing, x, y));

    /// <summary>Evening drawings and the numbered looks of heroes are loaded by their names, once they are needed.</summary>
    [Theory]
    [InlineData("lands/spill", "0_sky, tree1")]
    [InlineData("lands/spill/0_sky_late", "0_sky_late")]
    [InlineData("heroes/hero0", "hat, hat_2")]
    [InlineData("heroes/hero0" + Art.BaseOnlySuffix, "hat")]
    public void Set_contains_the_drawings_that_are_needed_at_once(string set, string drawings)
    {
        // All five drawings exist in each case, so only the name of the set decides which are
        // chosen.
        foreach (var file in (string[])["lands/spill/0_sky", "lands/spill/0_sky_late", "lands/spill/tree1", "heroes/hero0/hat", "heroes/hero0/hat_2"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
            File.WriteAllText(Path.Combine(folder, file + ".svg"), Start + "</svg>");
        }
        // Cuts off the folders and the layer after "#". Distinct then merges the layers of one
        // drawing.
        var names = new ArtSet(set, folder, name => ArtStyle.Of(name, folder), 1).Names.Select(name => name.Split('/')[^1].Split('#')[0]).Distinct();
        Assert.Equal(drawings, string.Join(", ", names));
    }

    [Fact]
    public void Rim_stays_empty_even_if_the_whole_canvas_is_painted()
    {
        // Clear fills all that the canvas lets through, so an empty rim shows that painting is
        // confined to the inside. The size of 6 by 4 at 1.5 gives whole pixels, so the inside is
        // fully opaque right up to the rim.
        var raster = Raster.Paint(new(0, 0, 6, 4), 1.5f, canvas => canvas.Clear(SKColors.Red));
        for (int y = 0; y < raster.Height; y++)
            for (int x = 0; x < raster.Width; x++)
                Assert.Equal(x == 0 || y == 0 || x == raster.Width - 1 || y == raster.Height - 1 ? 0 : 255, raster.Pixels[(y * raster.Width + x) * 4 + 3]);
    }

    [Fact]
    public void Layers_can_be_drawn_separately()
    {
        // The two layers overlap on the left. At 2, 2 the ink alone must be black although the
        // colour is drawn over it in the full picture, and at 7, 2 the colour layer has nothing.
        const string both = """<g id="ink"><rect width="9" height="9" fill="#000000"/></g><g id="colour"><rect width="4" height="9" fill="#ff0000"/></g>""";
        Assert.Equal(SKColors.Red, Pixel(both, 2, 2, "colour"));
        Assert.Equal(default, Pixel(both, 7, 2, "colour"));
        Assert.Equal(SKColors.Black, Pixel(both, 2, 2, "ink"));
    }

    /// <summary>
    /// The cases are a wrong root, an unknown element, text that breaks off, a malformed colour and
    /// no text at all. An XmlException isn't a FormatException, so letting one through would fail
    /// here.
    /// </summary>
    [Theory]
    [InlineData("<html></html>")]
    [InlineData(Start + "<circle r=\"3\"/></svg>")]
    [InlineData(Start + "<path d=\"M0 0")]
    [InlineData(Start + "<path fill=\"#12\" d=\"M0 0\"/></svg>")]
    [InlineData("")]
    public void Unreadable_drawing_throws_a_format_exception(string text) => Assert.ThrowsAny<FormatException>(() => Drawing.Read(text).Dispose());

    /// <summary>A picture with a hole, and its largest opaque rectangle.</summary>
    [Theory]
    [InlineData(800, 600, 10, 590, 32, 32, 736, 544)]          // only the edge is transparent
    [InlineData(800, 600, 400, 300, 0, 0, 800, 288)]           // a hole in the middle: one of the halves
    [InlineData(300, 200, 10, 190, 0, 0, 0, 0)]                // too small to be worth it
    public void Opaque_part_of_a_large_picture_is_found(int width, int height, int holeX, int holeY, int x, int y, int wide, int high)
    {
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        // An alpha of 254 already counts as not opaque.
        pixels[(holeY * width + holeX) * 4 + 3] = 254;
        // These cases also get a transparent frame, one pixel wide.
        if (holeX == 10)
            for (int i = 0; i < width * height; i++)
                if (i % width is 0 || i % width == width - 1 || i / width == 0 || i / width == height - 1)
                    pixels[i * 4 + 3] = 0;
        // The expected edges are multiples of 32. With the frame, the outer blocks drop out: 32 to
        // 768 across, and 32 to 576 down, which also avoids the hole in row 590. With the hole in
        // row 300, the rows above 288 are the larger half.
        var found = Solid.Find(new(pixels, 0, width, height, new(0, 0, width, height)));
        Assert.Equal(new Box(x, y, wide, high), found);
        if (found.IsEmpty) return;
        // The sprite lies at 5, 5 on its page and is shown at half its pixel size, starting at
        // -10. In the first case the opaque part is therefore at -10 + 32 / 2 = 6 across and 16
        // down, 368 by 272 in size. No page is needed to split rectangles.
        var parts = Solid.Split(new(null!, new(5, 5, width, height), new(-10, 0, width / 2f, height / 2f), Opaque: false), found);
        // No area may get lost or be counted twice. In drawing units it is a quarter, as both
        // sides are halved.
        Assert.Equal(width * height, parts.Sum(p => p.Source.Width * p.Source.Height));
        Assert.Equal(width * height / 4f, parts.Sum(p => p.Bounds.Width * p.Bounds.Height));
        Assert.Equal(new(-10 + x / 2f, y / 2f, wide / 2f, high / 2f), Assert.Single(parts, p => p.Opaque).Bounds);
    }

    /// <summary>All drawings of the game, and both layers of each part of a figure.</summary>
    [Fact]
    public void All_drawings_of_the_game_can_be_read()
    {
        // Files are read on several threads, so the list has to accept entries from all of them.
        // Collecting them lets one run name every bad drawing.
        var wrong = new ConcurrentBag<string>();
        var art = Path.Combine(Folders.Content, "art");
        Parallel.ForEach(Directory.GetFiles(art, "*.svg", SearchOption.AllDirectories), file =>
        {
            try
            {
                using var drawing = Drawing.Read(File.ReadAllText(file));
                if (drawing.Canvas.IsEmpty || drawing.Bounds().IsEmpty) wrong.Add(file + " is empty");
                var kind = Path.GetRelativePath(art, file).Split(Path.DirectorySeparatorChar)[0];
                // The words joined by "or" form a single pattern, so the check for layers applies
                // to all four folders.
                if (kind is "heroes" or "monsters" or "bosses" or "pets" && !drawing.HasLayers)
                    wrong.Add(file + " lacks a layer");
            }
            catch (FormatException error) { wrong.Add($"{file}: {error.Message}"); }
        });
        // Comparing with an empty text puts the list into the failure message.
        Assert.Equal("", string.Join('\n', wrong));
    }

    /// <summary>While a player resizes the window, each size needs its own grain.</summary>
    [Fact]
    public void Paper_grain_for_many_sizes_stays_within_its_memory_limit()
    {
        Parallel.For(0, 20, i =>
        {
            using var surface = SKSurface.Create(new SKImageInfo(8, 8));
            // The scale runs from 2.00 to 2.19, so each of the 20 surfaces asks for a different
            // size, and several do so at the same time.
            surface.Canvas.Scale(2 + i * 0.01f);
            PaperGrain.Apply(surface.Canvas, Grain.Land);
        });
        // The lower bound shows that grain is still being kept, and not all thrown away to meet
        // the limit.
        Assert.InRange(PaperGrain.UsedBytes, PaperGrain.MaxBytes / 2, PaperGrain.MaxBytes);
    }

    /// <summary>Computing the grain takes longer than the rest of the first frame.</summary>
    [Fact]
    public void Paper_grain_is_cached_on_disk()
    {
        // This setting is static. The finally block clears it, or later users would look for grain
        // in a deleted folder.
        PaperGrain.Cache = new(folder);
        try
        {
            byte[] Lay()
            {
                var pixels = new byte[40 * 40 * 4];
                Raster.Paint(pixels, 0, 0, 40, 40, 0.25f, canvas =>
                {
                    canvas.Clear(SKColors.Red);
                    PaperGrain.Apply(canvas, Grain.Thing);
                });
                return pixels;
            }
            var first = Lay();
            // The first painting has to leave exactly one file behind by the time it returns.
            var file = Directory.GetFiles(folder).Single();
            foreach (bool damaged in new[] { false, true })
            {
                // A file cut to 5000 bytes must be noticed and the grain computed again, with the
                // same pixels as a result.
                if (damaged) File.WriteAllBytes(file, File.ReadAllBytes(file)[..5000]);
                // Without this, the grain would come from memory and the file would never be read.
                PaperGrain.Forget();
                Assert.Equal(first, Lay());
            }
        }
        finally { PaperGrain.Cache = null; }
    }

    /// <summary>Drawings are stored at the size at which they are usually seen.</summary>
    [Theory]
    [InlineData("heroes/a/torso", 4)]
    [InlineData("props/box", 4)]
    [InlineData("icons/cog", 1.5f)]
    public void Close_up_is_painted_at_its_full_resolution(string drawing, float size) => SharedGraphicsDevice.Use(device =>
    {
        var file = Path.Combine(folder, "art", drawing + ".svg");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, Start + """<rect width="9" height="9"/></svg>""");
        using var stage = new Stage(new() { Content = folder });
        stage.Provide(device);
        // Without a cache folder, the picture has to be painted here and can't come from an
        // earlier run.
        stage.Service<Art>().CacheFolder = null;
        using var target = Painter.Canvas(device, 1280, 720);
        using var painter = new Painter(device);
        new SceneObject("camera").Add<Camera>();
        var prop = new SceneObject("thing") { Scale = new(size) }.Add<Prop>(prop => prop.Drawing = drawing);
        // Gives the background work up to 300 frames, and stops as soon as the sprite has enough
        // pixels for its size on screen.
        for (int i = 0; i < 300 && prop.Sprite!.Scale < size; i++)
        {
            device.SetRenderTarget(target);
            Renderer.Of(stage).Draw(painter);
            device.SetRenderTarget(null);
            stage.Update();
            Thread.Sleep(1);                               // it is painted in the background
        }
        // Sharp enough, but at most twice as fine as needed: for a size of 1.5, between 1.485 and
        // 3.
        Assert.InRange(prop.Sprite!.Scale, size * 0.99f, size * 2);
    });

    [Fact]
    public void New_drawing_is_visible_in_the_first_frame() => SharedGraphicsDevice.Use(device =>
    {
        Directory.CreateDirectory(Path.Combine(folder, "art", "props"));
        File.WriteAllText(Path.Combine(folder, "art", "props", "box.svg"), Start + """<rect width="9" height="9" fill="#ff0000"/></svg>""");
        using var stage = new Stage(new() { Content = folder });
        stage.Provide(device);
        stage.Service<Art>().CacheFolder = null;
        using var target = Painter.Canvas(device, 1280, 720);
        using var painter = new Painter(device);
        new SceneObject("camera").Add<Camera>();
        new SceneObject("thing") { Scale = new(4) }.Add<Prop>(prop => prop.Drawing = "props/box");
        device.SetRenderTarget(target);
        // There is one draw and no update or waiting before it, so the picture has to be painted
        // within this very frame.
        Renderer.Of(stage).Draw(painter);
        // A target can't be read while it is still being drawn to.
        device.SetRenderTarget(null);
        var pixels = new Microsoft.Xna.Framework.Color[target.Width * target.Height];
        target.GetData(pixels);
        // Low green rules out white and other light colours, which also have much red.
        Assert.Contains(pixels, pixel => pixel.R > 200 && pixel.G < 50);
    });

    /// <summary>The title screen loads only what heroes always wear. When the other costumes are loaded, every part moves to the new page once.</summary>
    [Fact]
    public void Other_costumes_of_a_figure_can_be_loaded_later() => SharedGraphicsDevice.Use(device =>
    {
        string[] plain = ["arm_b", "torso"], all = [.. plain, "torso_2"];
        Directory.CreateDirectory(Path.Combine(folder, "art", "heroes", "a"));
        foreach (var part in all)
            File.WriteAllText(Path.Combine(folder, "art", "heroes", "a", part + ".svg"),
                Start + """<g id="ink"><rect width="9" height="9"/></g><g id="colour"><rect width="4" height="9"/></g></svg>""");
        using var stage = new Stage(new() { Content = folder });
        stage.Provide(device);
        var art = stage.Service<Art>();
        art.CacheFolder = null;
        // Counts a part as ready only if its ink already has a page. Asking for a sprite doesn't
        // wait for it to be painted.
        Sprite[] Ready(string[] parts) => [.. parts.Select(part => art.Get($"heroes/a/{part}#ink")).Where(sprite => sprite.Page != null)];

        art.ReadAhead("heroes/a" + Art.BaseOnlySuffix);
        art.Load("heroes/a" + Art.BaseOnlySuffix).Finish();
        // All three parts are asked for, but only the two without a number may be ready.
        Assert.Equal(plain.Length, Ready(all).Length);
        var first = Ready(all)[0].Page;
        art.Pages.FreeUnused((_, _) => { });
        art.Load("heroes/a").Finish();
        Assert.Equal(all.Length, Ready(all).Length);
        // All parts share a single page, and it isn't the one from before.
        Assert.NotEqual(first, Assert.Single(Ready(all).Select(sprite => sprite.Page).Distinct()));
        Assert.DoesNotContain(Ready(all), sprite => sprite.IsBusy);      // nothing has to be painted a second time
    });

    [Fact]
    public void Boxes_on_a_page_never_overlap()
    {
        // The fixed seed makes a failure repeatable. The rounds continue the same sequence, so
        // each gets other boxes.
        var random = new Random(5);
        for (int round = 0; round < 10; round++)
        {
            var packer = new Packer(300, 400);
            var taken = new bool[300, 400];
            int placed = 0;
            for (int i = 0; i < 400; i++)
            {
                int w = random.Next(1, 70), h = random.Next(1, 70);
                // A box that finds no room is skipped, since a smaller one may still fit later.
                if (!packer.TryPlace(w, h, out int x, out int y)) continue;
                placed += w * h;
                // Marks every pixel of the box. A box that reaches beyond the page fails too, with
                // an index out of range.
                for (int px = x; px < x + w; px++)
                    for (int py = y; py < y + h; py++)
                    {
                        Assert.False(taken[px, py], $"round {round}, box {i}");
                        taken[px, py] = true;
                    }
            }
            // At least 90,000 of the 120,000 pixels have to be filled, or a packer that refuses
            // nearly everything would pass.
            Assert.True(placed > 300 * 400 * 0.75, $"only {placed} pixels used");
        }
    }

    /// <summary>Even if the scale doesn't divide evenly, everything painted is on exactly one tile, and empty areas are on none.</summary>
    [Fact]
    public void Tiles_of_a_land_have_no_gaps()
    {
        const float scale = 1.37f;
        var canvas = new Box(0, 0, 900, 300);
        using var red = new SKPaint { Color = SKColors.Red };
        // Each strip is painted by its own call, which runs the whole drawing again, so the strips
        // have to meet without sharing any state.
        var tiles = Enumerable.Range(0, LandTiles.Strips(canvas, scale)).SelectMany(strip => LandTiles.Paint(canvas, scale, strip, on =>
        {
            on.DrawRect(0, 200, 900, 100, red);
            on.DrawCircle(450, 100, 60, red);
        })).ToList();
        for (float x = 0.5f; x < 900; x += 7)
            for (float y = 0.5f; y < 300; y += 7)
            {
                int on = tiles.Count(t => t.Bounds.Contains(new(x, y)));
                // Leaves out a narrow band at the edges, 1 unit at the ground and 2 around the
                // circle, where pixels are only partly covered.
                bool painted = y > 201 || (x - 450) * (x - 450) + (y - 100) * (y - 100) < 58 * 58;
                // Two tiles on one point would paint it twice. None is allowed only where nothing
                // was painted.
                Assert.True(on <= 1 && (on == 1 || !painted), $"{x}, {y} lies on {on} tiles");
            }
        Assert.DoesNotContain(tiles, t => t.Bounds.Contains(new(20, 20)));
        Assert.Contains(tiles, t => t.Opaque);
    }

    [Fact]
    public void Art_from_the_cache_is_ready_after_loading() => SharedGraphicsDevice.Use(device =>
    {
        Directory.CreateDirectory(Path.Combine(folder, "art", "props"));
        File.WriteAllText(Path.Combine(folder, "art", "props", "box.svg"), Start + """<rect width="9" height="9"/></svg>""");
        var cache = Path.Combine(folder, "cache");
        // The first round paints and fills the cache, the second finds it there. Each has a new
        // stage, so nothing is carried over in memory.
        foreach (bool isCached in (bool[])[false, true])
        {
            using var stage = new Stage(new() { Content = folder });
            stage.Provide(device);
            var art = stage.Service<Art>();
            art.CacheFolder = cache;
            art.Load("props").Finish();
            Assert.True(art.Get("props/box").Page != null, isCached ? "from the cache" : "painted");
            // Waits up to 5 s, with the stage still alive, so that the second round really has a
            // file to read.
            for (int i = 0; i < 500 && !(Directory.Exists(cache) && Directory.GetFiles(cache).Length > 0); i++) Thread.Sleep(10);          // it is written in the background
        }
    });

    [Fact]
    public void Cached_art_is_valid_until_a_drawing_changes()
    {
        var drawing = new FileInfo(Path.Combine(folder, "a.svg"));
        File.WriteAllText(drawing.FullName, Start + "</svg>");
        var cache = new ArtCache(Path.Combine(folder, "cache"));
        ulong stamp = ArtCache.Stamp([drawing]);
        // Reading before anything was written gives null and doesn't throw.
        Assert.Null(cache.Read("heroes/hero0", 1.5f, stamp));

        var painted = new Painted("a#ink", new(-3, 0, 9, 9), 1.5f);
        // The pixels begin at byte 4, so the four nines don't belong to the picture and must not
        // come back as its content.
        painted.Rasters.Add(new([9, 9, 9, 9, 1, 2, 3, 4], 4, 1, 1, new(1, 2, 3, 4), Opaque: true));
        cache.Write("heroes/hero0", 1.5f, stamp, [painted]);
        var kept = Assert.Single(cache.Read("heroes/hero0", 1.5f, stamp)!);
        var raster = Assert.Single(kept.Rasters);
        Assert.Equal((painted.Name, painted.Canvas, painted.Rasters[0].Bounds, true), (kept.Name, kept.Canvas, raster.Bounds, raster.Opaque));
        // The raster that was read may begin at another position than the one written, so its own
        // Start is used.
        Assert.Equal([1, 2, 3, 4], raster.Pixels[raster.Start..(raster.Start + 4)]);

        // One more space changes the file's length, so the new stamp doesn't hang on the time of
        // writing alone.
        File.WriteAllText(drawing.FullName, Start + " </svg>");
        // FileInfo remembers the length and time it read before, and would give the old stamp.
        drawing.Refresh();
        Assert.Null(cache.Read("heroes/hero0", 1.5f, ArtCache.Stamp([drawing])));
    }

    [Theory]
    [InlineData(200, false)]                               // truncated
    [InlineData(200, true)]                                // one byte changed
    public void Damaged_cache_file_is_not_used(int at, bool whole)
    {
        var cache = new ArtCache(folder);
        var painted = new Painted("a", new(0, 0, 9, 9), 1);
        painted.Rasters.Add(new(new byte[400], 0, 10, 10, new(0, 0, 9, 9)));
        cache.Write("ui", 1, 7, [painted]);
        var file = Directory.GetFiles(folder).Single();
        var bytes = File.ReadAllBytes(file);
        // Adding one always gives a different byte, even at 255, where it wraps to 0. In the
        // truncated case this byte is cut off anyway.
        bytes[at]++;
        File.WriteAllBytes(file, whole ? bytes : bytes[..at]);
        // The name, scale and stamp are the ones written, so only the damage can lead to null.
        Assert.Null(cache.Read("ui", 1, 7));
    }

    [Fact]
    public void Sprites_have_a_size_without_a_window_and_missing_ones_are_logged_once()
    {
        using var stage = new Stage(new() { Content = folder });
        Directory.CreateDirectory(Path.Combine(folder, "art", "ui"));
        File.WriteAllText(Path.Combine(folder, "art", "ui", "star.svg"), Start + "</svg>");
        var lines = new List<string>();
        // The journal is shared by the whole process, so lines from elsewhere are filtered out.
        void Hear(LogLevel logLevel, string line) { if (line.Contains("no-such-thing")) lines.Add(line); }
        Journal.Written += Hear;
        try
        {
            var art = stage.Service<Art>();
            // The size comes from the drawing's viewBox, for which no graphics device is needed.
            Assert.Equal(new(-10, 0, 20, 20), art.Get("ui/star").Canvas);
            Assert.Null(art.Get("ui/star").Page);
            // A missing drawing still gives a sprite with a size, so callers can lay it out
            // without a null check.
            Assert.False(art.Get("ui/no-such-thing").Canvas.IsEmpty);
            art.Get("ui/no-such-thing");
            // A set that doesn't exist neither holds up loading nor counts as a missing drawing.
            // Its name would pass the filter too, so the single line shows that it isn't logged.
            Assert.True(art.Load("ui", "heroes/no-such-thing").IsDone);
            Assert.Equal(["ui/no-such-thing"], art.Missing);
            Assert.Single(lines);
        }
        finally { Journal.Written -= Hear; }
    }
}
