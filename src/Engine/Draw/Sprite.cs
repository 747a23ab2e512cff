using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Krelo.Engine;

/// <summary>A texture atlas with many sprites. Its colours are premultiplied by alpha; the first 4 x 4 pixels are white, for flat colours.</summary>
public sealed class Page : IDisposable
{
    public const int Reserved = 4;

    readonly List<(Rectangle Place, byte[] Pixels, int Start)> pendingWrites = [];
    Texture2D? texture;

    /// <param name="device">Null before the window is open: the page then keeps its pixels until it is drawn.</param>
    public Page(GraphicsDevice? device, int width, int height)
    {
        (Width, Height) = (width, height);
        if (device != null) GetTexture(device);
        Write(0, 0, Reserved, Reserved, [.. Enumerable.Repeat((byte)255, Reserved * Reserved * 4)]);
    }

    public int Width { get; }
    public int Height { get; private set; }

    /// <summary>Reduces the height of the page. Does nothing if the texture exists already.</summary>
    internal void TrimHeight(int height)
    {
        if (texture == null) Height = height;
    }

    /// <summary>The page's texture, which is created at the first call.</summary>
    internal Texture2D GetTexture(GraphicsDevice device)
    {
        if (texture != null) return texture;
        texture = SoftwareRendering.MakeBlueFirst(device, Width, Height);
        foreach (var (place, pixels, start) in pendingWrites) Write(place, pixels, start);
        pendingWrites.Clear();
        return texture;
    }

    /// <summary>Whether the page was drawn since the last check. Unused pages are freed.</summary>
    internal bool IsDrawn { get; set; }

    /// <summary>Replaces a rectangle of the page. The pixels are RGBA, four bytes each.</summary>
    public void Write(int x, int y, int width, int height, byte[] pixels, int start = 0) => Write(new(x, y, width, height), pixels, start);

    void Write(in Rectangle place, byte[] pixels, int start)
    {
        if (texture == null) pendingWrites.Add((place, pixels, start));
        else texture.SetData(0, place, pixels, start, place.Width * place.Height * 4);
    }

    public void Dispose() => texture?.Dispose();
}

/// <summary>A drawing on a page. Its size is measured in units of the drawing, so that it looks the same at every resolution.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }
    /// <summary>Null without a window, and until the sprite is drawn for the first time.</summary>
    public Page? Page { get; set; }
    /// <summary>Its rectangle on the page, in pixels.</summary>
    public Box Source { get; set; }
    /// <summary>The part of the drawing that isn't empty, in units of the drawing.</summary>
    public Box Bounds { get; set; }
    /// <summary>The whole drawing, empty edges included. The origin is its anchor: the corner of a figure's sheet, the ground below a prop, the centre of a
    /// coin.</summary>
    public required Box Canvas { get; init; }
    public Vector2 Size => Canvas.Size;

    /// <summary>Puts the sprite on a page when it is drawn.</summary>
    internal Art? Art { get; init; }
    internal ArtStyle? Style { get; init; }
    /// <summary>Paints the sprite, if code does; called again for each new resolution of the window.</summary>
    internal Action<SkiaSharp.SKCanvas>? PaintMethod { get; init; }
    /// <summary>The area that <see cref="PaintMethod"/> may paint on.</summary>
    internal Box Frame { get; init; }
    /// <summary>Wide drawings are stored on their pages in several pieces, without their empty parts.</summary>
    internal Piece[]? Pieces { get; set; }
    /// <summary>The resolution at which the sprite was painted, in pixels per unit.</summary>
    internal float Scale { get; set; }
    /// <summary>The highest resolution at which it was drawn since the last check: pixels per unit, squared.</summary>
    internal float DrawnScaleSquared { get; set; }
    /// <summary>The value of <see cref="DrawnScaleSquared"/> at the check before.</summary>
    internal float PreviousScaleSquared { get; set; }
    /// <summary>The second in which the sprite was last drawn.</summary>
    internal int LastDrawnSecond { get; set; }
    /// <summary>Whether the sprite is being repainted at another size.</summary>
    internal bool IsBusy { get; set; }
    /// <summary>Whether the current frame needs the sprite and it isn't on a page yet.</summary>
    internal bool IsWanted { get; set; }

    /// <summary>Removes the sprite from its page until it is drawn again.</summary>
    internal void LeavePage()
    {
        Page = null;
        Pieces = null;
    }
}

/// <summary>A part of a wide drawing.</summary>
readonly record struct Piece(Page Page, Box Source, Box Bounds, bool Opaque);
