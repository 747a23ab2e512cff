namespace Krelo.Engine;

/// <summary>Packs rectangles on a page with the skyline algorithm: each is placed as high up as possible.</summary>
sealed class Packer(int width, int height)
{
    readonly List<(int X, int Y, int Width)> edge = [(0, 0, width)];      // the skyline: how far down the page is full, from left to right

    /// <summary>Number of pixels below the skyline.</summary>
    public long Free => edge.Sum(e => (long)e.Width * (height - e.Y));

    /// <summary>Cuts off the part of the page that is completely empty. Returns the new height.</summary>
    public int Cut() => height = edge.Max(e => e.Y);

    public bool TryPlace(int w, int h, out int x, out int y)
    {
        (x, y) = (0, int.MaxValue);
        for (int i = 0; i < edge.Count; i++)
        {
            if (edge[i].X + w > width) break;
            int top = 0;
            for (int j = i, left = w; left > 0; left -= edge[j].Width, j++) top = Math.Max(top, edge[j].Y);
            if (top + h <= height && top < y) (x, y) = (edge[i].X, top);
        }
        if (y == int.MaxValue) return false;
        Fill(x, y + h, w);
        return true;
    }

    void Fill(int x, int y, int w)
    {
        int i = edge.FindIndex(e => e.X == x), last = i;
        while (last + 1 < edge.Count && edge[last + 1].X < x + w) last++;
        var (endX, endY, endWidth) = edge[last];
        int rest = endX + endWidth - (x + w);
        edge.RemoveRange(i, last - i + 1);
        if (rest > 0) edge.Insert(i, (x + w, endY, rest));
        edge.Insert(i, (x, y, w));
        for (int j = Math.Max(i - 1, 0); j + 1 < edge.Count && j <= i + 1;)
            if (edge[j].Y == edge[j + 1].Y)
            {
                edge[j] = edge[j] with { Width = edge[j].Width + edge[j + 1].Width };
                edge.RemoveAt(j + 1);
            }
            else j++;
    }
}
