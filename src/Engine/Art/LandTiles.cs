/*
 * Paints one strip of a land into a rented buffer that has a rim of one pixel, and returns the
 * parts that show something as separate rasters. Paint fills the rim at the canvas edges through
 * Extend, has Classify judge each square cell, joins neighbouring cells of one kind into
 * rectangles and cuts these out with Copy. Strip numbers run from 0 to Strips - 1; beyond that no
 * width would be left.
 */
using System.Buffers;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Paints the wide layers of a land in strips and cuts them into tiles without the empty areas, because transparent pixels take as long to draw as
/// others.</summary>
static class LandTiles
{
    /// <summary>Width of a strip, in pixels.</summary>
    public const int Strip = 512;
    const int Cell = 64;

    /// <summary>
    /// Rounds up twice, to whole pixels and then to whole strips: 1024.5 pixels become 1025 and
    /// need 3 strips.
    /// </summary>
    public static int Strips(in Box canvas, float scale) => ((int)MathF.Ceiling(canvas.Width * scale) + Strip - 1) / Strip;

    public static List<Raster> Paint(in Box canvas, float scale, int strip, Action<SKCanvas> paint)
    {
        float wide = canvas.Width * scale, high = canvas.Height * scale;
        int left = strip * Strip, width = Math.Min(Strip, (int)MathF.Ceiling(wide) - left), height = (int)MathF.Ceiling(high);
        int stride = width + 2;
        int x0 = (int)(canvas.X * scale) + left - 1, y0 = (int)(canvas.Y * scale) - 1;
        var pixels = ArrayPool<byte>.Shared.Rent(stride * (height + 2) * 4);
        // A rented array may hold old pixels, which would show wherever nothing is painted.
        Array.Clear(pixels);
        Raster.Paint(pixels, x0, y0, stride, height + 2, scale, paint);
        // Buffer column c shows pixel left + c - 1, so the last complete one is in column
        // (int)wide - left: with wide 1000.5 and left 512 that is 488, and columns 489 and 490
        // repeat it.
        Extend(MemoryMarshal.Cast<byte, int>(pixels.AsSpan()), stride, height + 2, left == 0, (int)wide - left, (int)high);

        int columns = (width + Cell - 1) / Cell, rows = (height + Cell - 1) / Cell;
        var kinds = new Kind[columns * rows];
        for (int i = 0; i < kinds.Length; i++)
        {
            int x = i % columns * Cell, y = i / columns * Cell;
            kinds[i] = Classify(pixels, stride, x, y, Math.Min(Cell, width - x), Math.Min(Cell, height - y));
        }
        var tiles = new List<Raster>();
        for (int i = 0; i < kinds.Length; i++)
        {
            var kind = kinds[i];
            if (kind is Kind.Empty or Kind.Taken) continue;
            int cx = i % columns, cy = i / columns, w = 1, h = 1;
            while (cx + w < columns && kinds[i + w] == kind) w++;
            // Grows down only by rows whose cells all match, so the tile stays a rectangle of one
            // kind.
            while (cy + h < rows && Array.TrueForAll(kinds[((cy + h) * columns + cx)..((cy + h) * columns + cx + w)], k => k == kind))
                h++;
            for (int y = 0; y < h; y++) Array.Fill(kinds, Kind.Taken, i + y * columns, w);
            int px = cx * Cell, py = cy * Cell, pw = Math.Min(w * Cell, width - px), ph = Math.Min(h * Cell, height - py);
            // The last pixel may lie only partly on the canvas, so the bounds end at the unrounded
            // size.
            var bounds = Box.FromEdges((left + px) / scale, py / scale, MathF.Min(left + px + pw, wide) / scale, MathF.Min(py + ph, high) / scale);
            tiles.Add(new(Copy(pixels, stride, px, py, pw + 2, ph + 2, kind == Kind.Opaque), 0, pw + 2, ph + 2,
                bounds with { X = bounds.X + canvas.X, Y = bounds.Y + canvas.Y }, Rim: true, kind == Kind.Opaque));
        }
        ArrayPool<byte>.Shared.Return(pixels);
        return tiles;
    }

    enum Kind : byte { Empty, Mixed, Opaque, Taken }

    /// <summary>
    /// Judges a cell by its alpha, without the buffer's rim: at most 2 throughout is empty, 255
    /// throughout is opaque.
    /// </summary>
    static Kind Classify(byte[] pixels, int stride, int x, int y, int w, int h)
    {
        byte least = 255, most = 0;
        for (int j = 0; j < h; j++)
        {
            int at = ((y + 1 + j) * stride + x + 1) * 4 + 3;
            for (int i = 0; i < w; i++, at += 4)
            {
                if (pixels[at] < least) least = pixels[at];
                if (pixels[at] > most) most = pixels[at];
            }
            if (least < 255 && most > 2) return Kind.Mixed;
        }
        return most <= 2 ? Kind.Empty : Kind.Opaque;
    }

    /// <summary>Repeats the last complete pixels beyond the edge of the canvas, so that the edge isn't half transparent.</summary>
    static void Extend(Span<int> pixels, int stride, int height, bool first, int lastColumn, int lastRow)
    {
        for (int y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * stride, stride);
            // In later strips this column already shows the neighbouring strip's pixels.
            if (first) row[0] = row[1];
            if (lastColumn < stride - 1) row[(lastColumn + 1)..].Fill(row[lastColumn]);
        }
        // Rows are copied after the columns are filled, so that the corners are filled too.
        pixels.Slice(stride, stride).CopyTo(pixels);
        for (int y = lastRow + 1; y < height; y++) pixels.Slice(lastRow * stride, stride).CopyTo(pixels[(y * stride)..]);
    }

    /// <summary>Copies a tile with its rim of one pixel. An opaque tile is drawn without blending, so its rim must be opaque as well.</summary>
    static byte[] Copy(byte[] pixels, int stride, int x, int y, int w, int h, bool opaque)
    {
        var tile = new byte[w * h * 4];
        for (int j = 0; j < h; j++)
        {
            // Rim rows repeat the nearest inner row: with h = 66, row 0 takes 1 and row 65 takes
            // 64.
            int from = opaque ? Math.Clamp(j, 1, h - 2) : j;
            Buffer.BlockCopy(pixels, ((y + from) * stride + x) * 4, tile, j * w * 4, w * 4);
        }
        if (!opaque) return tile;
        var all = MemoryMarshal.Cast<byte, int>(tile.AsSpan());
        for (int j = 0; j < h; j++) (all[j * w], all[j * w + w - 1]) = (all[j * w + 1], all[j * w + w - 2]);
        return tile;
    }
}
