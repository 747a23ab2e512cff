namespace Krelo.Engine;

/// <summary>Finds the opaque part of a large picture. It can be drawn without blending, and what it covers needn't be drawn at all.</summary>
static class Solid
{
    const int Cell = 32, MinPixels = 200_000;

    /// <summary>The largest opaque rectangle, in pixels of the picture; empty for small pictures.</summary>
    public static Box Find(in Raster raster)
    {
        if (raster.Width * raster.Height < MinPixels) return default;
        int columns = raster.Width / Cell, rows = raster.Height / Cell;
        var heights = new int[columns];                    // number of opaque cells above each other that end in this row
        Box best = default;
        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++) heights[column] = IsFull(raster, column * Cell, row * Cell) ? heights[column] + 1 : 0;
            for (int left = 0; left < columns; left++)
                for (int right = left, high = int.MaxValue; right < columns && (high = Math.Min(high, heights[right])) > 0; right++)
                    if ((right - left + 1) * high * Cell * Cell > best.Width * best.Height)
                        best = new(left * Cell, (row + 1 - high) * Cell, (right - left + 1) * Cell, high * Cell);
        }
        return best.Width * best.Height < MinPixels / 2 ? default : best;
    }

    static bool IsFull(in Raster raster, int x, int y)
    {
        for (int j = 0; j < Cell; j++)
        {
            int at = raster.Start + ((y + j) * raster.Width + x) * 4 + 3;
            for (int i = 0; i < Cell; i++, at += 4)
                if (raster.Pixels[at] < 255) return false;
        }
        return true;
    }

    /// <summary>Divides a picture into its opaque middle and the four parts around it.</summary>
    public static Piece[] Split(in Piece whole, in Box middle)
    {
        var source = whole.Source;
        var bounds = whole.Bounds;
        float scaleX = bounds.Width / source.Width, scaleY = bounds.Height / source.Height;
        var page = whole.Page;
        Piece Part(float left, float top, float right, float bottom, bool opaque) =>
            new(page, Box.FromEdges(source.X + left, source.Y + top, source.X + right, source.Y + bottom),
            Box.FromEdges(bounds.X + left * scaleX, bounds.Y + top * scaleY, bounds.X + right * scaleX, bounds.Y + bottom * scaleY), opaque);
        return
        [
            Part(middle.X, middle.Y, middle.Right, middle.Bottom, opaque: true), Part(0, 0, source.Width, middle.Y, opaque: false),
            Part(0, middle.Bottom, source.Width, source.Height, opaque: false),
            Part(0, middle.Y, middle.X, middle.Bottom, opaque: false), Part(middle.Right, middle.Y, source.Width, middle.Bottom, opaque: false),
        ];
    }
}
