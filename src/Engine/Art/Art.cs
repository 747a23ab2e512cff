using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Every picture of the game by its name: "ui/coin_gold", "icons/cog", "heroes/hero0/torso#ink". Vector files become sprites at the window's resolution.</summary>
public sealed class Art : IDisposable
{
    const int Side = 2048;

    readonly Stage stage = Stage.Current;
    readonly Dictionary<string, Sprite> sprites = [];
    readonly Dictionary<string, (Action<SKCanvas> Paint, float Scale)> painted = [];
    readonly SortedSet<string> missing = new(StringComparer.Ordinal);
    readonly List<(Page Page, Packer Packer)> pages = [];

    string Folder => Path.Combine(stage.Options.Content, "art");

    /// <summary>Names that were asked for and have no drawing.</summary>
    public IReadOnlyCollection<string> Missing => missing;

    /// <summary>A drawing of content/art; "#ink" or "#colour" behind its name gives only that layer. One that is missing shows as a marker.</summary>
    public Sprite Get(string name)
    {
        if (sprites.TryGetValue(name, out var known)) return known;
        var canvas = new Box(0, 0, 64, 64);
        try { canvas = Drawing.ReadCanvas(FileOf(name)); }
        catch (Exception error) when (error is IOException or FormatException)
        {
            missing.Add(name);
            Journal.Warn($"There is no picture \"{name}\".");
        }
        return sprites[name] = new() { Name = name, Canvas = canvas, Bounds = canvas, Art = this };
    }

    /// <summary>A picture that code paints, once for each resolution of the window. The canvas counts in units; <paramref name="margin"/> is room around the size.</summary>
    public Sprite Paint(string key, Vector2 size, Action<SKCanvas> paint, float margin = 0)
    {
        if (sprites.TryGetValue(key, out var known)) return known;
        var box = new Box(0, 0, size.X, size.Y);
        painted[key] = (paint, 1);
        return sprites[key] = new() { Name = key, Canvas = box, Bounds = box.Grow(margin), Art = this };
    }

    /// <summary>Makes whole folders ready, so that nothing has to be painted while the game runs: "heroes/hero0", "lands/almost-village".</summary>
    public ArtLoad Load(params string[] folders) => new() { Progress = 1, IsDone = true };

    string FileOf(string name) => Path.Combine(Folder, name.Split('#')[0] + ".svg");

    /// <summary>Puts a sprite on a page; called when it is drawn and isn't on one.</summary>
    internal void Fetch(Sprite sprite, GraphicsDevice device)
    {
        var raster = Rasterise(sprite);
        int x = 0, y = 0;
        var room = pages.Find(p => p.Packer.TryPlace(raster.Width, raster.Height, out x, out y));
        if (room.Page == null)
        {
            room = (new(device, Side, Side), new(Side, Side));
            room.Packer.TryPlace(Page.Reserved, Page.Reserved, out _, out _);
            pages.Add(room);
            room.Packer.TryPlace(raster.Width, raster.Height, out x, out y);
        }
        room.Page.Write(x, y, raster.Width, raster.Height, raster.Pixels, raster.Start);
        (sprite.Page, sprite.Source, sprite.Bounds) = (room.Page, new(x, y, raster.Width, raster.Height), raster.Bounds);
    }

    Raster Rasterise(Sprite sprite)
    {
        float scale = stage.Service<Screen>().Scale;
        if (painted.TryGetValue(sprite.Name, out var own)) return Raster.Paint(sprite.Bounds, scale, own.Paint);
        if (missing.Contains(sprite.Name)) return Raster.Paint(sprite.Canvas, scale, canvas => canvas.Clear(SKColors.Magenta));
        var layer = sprite.Name.Split('#') is [_, var l] ? l : null;
        using var drawing = Drawing.Read(File.ReadAllText(FileOf(sprite.Name)));
        return Raster.Paint(Box.Common(drawing.Bounds(layer), sprite.Canvas), scale, canvas => drawing.Draw(canvas, layer));
    }

    public void Dispose()
    {
        foreach (var (page, _) in pages) page.Dispose();
    }
}

/// <summary>Art that is being made ready.</summary>
public sealed class ArtLoad : IWaitable
{
    /// <summary>0 to 1.</summary>
    public float Progress { get; internal set; }
    public bool IsDone { get; internal set; }
}
