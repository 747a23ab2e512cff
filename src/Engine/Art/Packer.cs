namespace Krelo.Engine;

/// <summary>Packs rectangles on a page with the skyline algorithm: each is placed as high up as possible.</summary>
sealed class Packer(int width, int height)
{
    readonly List<(int X, int Y, int Width)> skyline = [(0, 0, width)];      // the skyline: how far down the page is full, from left to right

    /// <summary>Number of pixels below the skyline.</summary>
    public long Free => skyline.Sum(e => (long)e.Width * (height - e.Y));

    /// <summary>Cuts off the part of the page that is completely empty. Returns the new height.</summary>
    public int Cut() => height = skyline.Max(e => e.Y);

    public bool TryPlace(int w, int h, out int x, out int y)
    {
        (x, y) = (0, int.MaxValue);
        for (int i = 0; i < skyline.Count; i++)
        {
            if (skyline[i].X + w > width) break;
            int top = 0;
            for (int j = i, left = w; left > 0; left -= skyline[j].Width, j++) top = Math.Max(top, skyline[j].Y);
            if (top + h <= height && top < y) (x, y) = (skyline[i].X, top);
        }
        if (y == int.MaxValue) return false;
        Fill(x, y + h, w);
        return true;
    }

    void Fill(int x, int y, int w)
    {
        int i = skyline.FindIndex(e => e.X == x), last = i;
        while (last + 1 < skyline.Count && skyline[last + 1].X < x + w) last++;
        var (endX, endY, endWidth) = skyline[last];
        int rest = endX + endWidth - (x + w);
        skyline.RemoveRange(i, last - i + 1);
        if (rest > 0) skyline.Insert(i, (x + w, endY, rest));
        skyline.Insert(i, (x, y, w));
        for (int j = Math.Max(i - 1, 0); j + 1 < skyline.Count && j <= i + 1;)
            if (skyline[j].Y == skyline[j + 1].Y)
            {
                skyline[j] = skyline[j] with { Width = skyline[j].Width + skyline[j + 1].Width };
                skyline.RemoveAt(j + 1);
            }
            else j++;
    }
}
