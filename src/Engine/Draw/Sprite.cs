using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Rectangle = Microsoft.Xna.Framework.Rectangle;

namespace Krelo.Engine;

/// <summary>A texture that holds many sprites. Its pixels are premultiplied. The first 4 x 4 pixels are white, for flat colours.</summary>
public sealed class Page : IDisposable
{
    public const int Reserved = 4;

    readonly List<(Rectangle Place, byte[] Pixels, int Start)> waiting = [];
    Texture2D? texture;

    /// <param name="device">Missing while the window still opens: what is written on the page waits until it is drawn.</param>
    public Page(GraphicsDevice? device, int width, int height)
    {
        (Width, Height) = (width, height);
        if (device != null) On(device);
        Write(0, 0, Reserved, Reserved, [.. Enumerable.Repeat((byte)255, Reserved * Reserved * 4)]);
    }

    public int Width { get; }
    public int Height { get; private set; }

    /// <summary>Makes the page lower, unless the device has it already.</summary>
    internal void Cut(int height)
    {
        if (texture == null) Height = height;
    }

    /// <summary>The page as the device knows it.</summary>
    internal Texture2D On(GraphicsDevice device)
    {
        if (texture != null) return texture;
        texture = SoftwareSpeed.MakeBlueFirst(device, Width, Height);
        foreach (var (place, pixels, start) in waiting) Write(place, pixels, start);
        waiting.Clear();
        return texture;
    }

    /// <summary>Drawn since somebody last looked; pages that nobody draws are given back.</summary>
    internal bool IsDrawn { get; set; }

    /// <summary>Replaces a piece of the page; four bytes a pixel, red first.</summary>
    public void Write(int x, int y, int width, int height, byte[] pixels, int start = 0) => Write(new(x, y, width, height), pixels, start);

    void Write(in Rectangle place, byte[] pixels, int start)
    {
        if (texture == null) waiting.Add((place, pixels, start));
        else texture.SetData(0, place, pixels, start, place.Width * place.Height * 4);
    }

    public void Dispose() => texture?.Dispose();
}

/// <summary>One drawing on a page. It is measured in the units of its drawing, so it looks the same at every resolution.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }
    /// <summary>Missing while there is no window, and until it is drawn for the first time.</summary>
    public Page? Page { get; set; }
    /// <summary>Where it lies on the page, in pixels.</summary>
    public Box Source { get; set; }
    /// <summary>What of its drawing is painted at all, in units of the drawing.</summary>
    public Box Bounds { get; set; }
    /// <summary>The whole drawing, empty edges included. Its 0, 0 is what it was drawn about: the corner of a figure's sheet, the ground
    /// below a prop, the middle of a coin.</summary>
    public required Box Canvas { get; init; }
    public Vector2 Size => Canvas.Size;

    /// <summary>Puts it on a page when it is drawn.</summary>
    internal Art? Art { get; init; }
    internal ArtStyle? Style { get; init; }
    /// <summary>Draws it, if code does: every time the window's resolution changes.</summary>
    internal Action<SkiaSharp.SKCanvas>? Brush { get; init; }
    /// <summary>The room that its brush has.</summary>
    internal Box Frame { get; init; }
    /// <summary>Wide drawings lie on their pages in several pieces, without their empty parts.</summary>
    internal Piece[]? Pieces { get; set; }
    /// <summary>Pixels a unit it was painted at.</summary>
    internal float Scale { get; set; }
    /// <summary>The largest it was drawn since somebody last looked: pixels a unit, squared.</summary>
    internal float Drawn { get; set; }
    /// <summary>The same at the look before.</summary>
    internal float DrawnBefore { get; set; }
    /// <summary>The second in which it was last drawn.</summary>
    internal int Seen { get; set; }
    /// <summary>Being painted anew at another size.</summary>
    internal bool IsBusy { get; set; }
    /// <summary>Missed in the picture that is being drawn.</summary>
    internal bool IsWanted { get; set; }

    /// <summary>It lies nowhere any more, until it is drawn again.</summary>
    internal void LeavePage() => (Page, Pieces) = (null, null);
}

/// <summary>A part of a wide drawing.</summary>
readonly record struct Piece(Page Page, Box Source, Box Bounds, bool Opaque);
