namespace Krelo.Engine;

/// <summary>The pages on which all sprites lie, a few for each group. Sprites that aren't drawn for a while lose their place.</summary>
sealed class ArtPages(Func<int, int, Page> make) : IDisposable
{
    const int UnusedSeconds = 10;                               // seconds without being drawn after which a sprite counts as unused
    const int MinPagesToThin = 2;                                    // a group with no more pages than this is left alone
    const int MostSpare = 8 << 20;                         // pixels of freed pages that are kept for reuse
    const int SmallPageSize = 1024;                                // side of the first pages for the interface and for figures, in pixels

    /// <summary>A page, the sprites on it and its free space.</summary>
    sealed class PageEntry(ArtGroup group, Page page)
    {
        public readonly ArtGroup Group = group;
        public readonly Page Page = page;
        public readonly List<Sprite> Sprites = [];
        public readonly Packer Packer = Fresh(page);
        public bool HasLetters;
        public int Idle;                                   // seconds since anything on the page was drawn
        public bool IsBeingEmptied;                             // takes no more sprites, and those in use are being moved to other pages
        public bool IsSmall;                               // is emptied as soon as there is a larger page

        static Packer Fresh(Page page)
        {
            var packer = new Packer(page.Width, page.Height);
            packer.TryPlace(Page.Reserved + 1, Page.Reserved + 1, out _, out _);
            return packer;
        }
    }

    readonly Page emptyPage = make(Page.Reserved, Page.Reserved);
    readonly List<Sprite> unplaced = [];                    // sprites for which there was no room
    readonly List<PageEntry> pageEntries = [];
    readonly List<Page> sparePages = [];                        // freed pages, because creating new ones takes time
    readonly HashSet<ArtGroup> startedGroups = [];

    /// <summary>Whether the first pages are small, which makes the title screen appear sooner.</summary>
    public bool StartsWithSmallPages { get; init; }

    /// <summary>The time in seconds, counted by <see cref="FreeUnused"/>.</summary>
    public int CurrentSecond { get; private set; }

    /// <summary>The size of a new page in pixels, and so the largest size of a sprite. Lands have high pages, because they are cut into high strips; a land
    /// that needs more pixels gets a page that holds all of it.</summary>
    public static (int Width, int Height) SizeOf(ArtGroup group, float resolution, long need = 0) =>
        group == ArtGroup.Lands
            ? (2048, resolution <= 1.3f && need < 2048 * 2048 * 0.9f ? 2048 : 4096)
            : (group == ArtGroup.Shared || resolution > 1.3f ? 4096 : 2048, 2048);

    /// <summary>Calls a method for each sprite, several times for sprites that lie on several pages.</summary>
    public void Each(Action<Sprite> look)
    {
        foreach (var room in pageEntries)
            foreach (var sprite in room.Sprites) look(sprite);
    }

    /// <summary>Raised when a page with glyphs was freed.</summary>
    public event Action? LettersLost;

    /// <summary>Puts a glyph on a page of the interface, so that texts and their backgrounds are drawn in one call.</summary>
    public (Page Page, int X, int Y) PutLetter(int width, int height, byte[] pixels, float resolution)
    {
        var room = Place(ArtGroup.Shared, first: null, width, height, resolution, out int x, out int y);
        room.Page.Write(x, y, width, height, pixels);
        room.HasLetters = true;
        room.Idle = 0;
        return (room.Page, x, y);
    }

    /// <summary>Marks all glyphs as unused. Their space becomes free together with the page.</summary>
    public void ForgetLetters() => pageEntries.ForEach(room => room.HasLetters = false);

    /// <summary>Whether the sprite was drawn or placed within the last seconds.</summary>
    public bool IsInUse(Sprite sprite) => CurrentSecond - sprite.LastDrawnSecond < UnusedSeconds;

    /// <summary>Places sprites of one group, on the same page if possible, so that they are drawn in one call.</summary>
    /// <param name="near">The preferred page.</param>
    public void Put(ArtGroup group, IReadOnlyList<Painted> set, float resolution, Page? near = null)
    {
        foreach (var painted in set)
            if (painted.Rasters.Count == 0) painted.Rasters.Add(Raster.Paint(default, 1, _ => { }));      // an empty drawing
        long need = set.Sum(p => p.Rasters.Sum(r => (long)r.Width * r.Height));
        bool Fits(PageEntry room) => room.Group == group && TakesMore(room) && room.Packer.Free > need * 1.1f;      // packing leaves gaps
        var best = pageEntries.Find(room => room.Page == near && Fits(room)) ?? pageEntries.Find(Fits);
        if (group != ArtGroup.Shared) best ??= Open(group, resolution, need);          // shared sprites fill up existing pages, beside the glyphs
        var pieces = set.ToDictionary(p => p, p => new Piece[p.Rasters.Count]);
        foreach (var (painted, i) in set.SelectMany(p => Enumerable.Range(0, p.Rasters.Count).Select(i => (p, i)))
            .OrderByDescending(p => p.p.Rasters[p.i].Height).ThenByDescending(p => p.p.Rasters[p.i].Width))
        {
            var raster = painted.Rasters[i];
            best = Place(group, best, raster.Width, raster.Height, resolution, out int x, out int y);
            best.Page.Write(x, y, raster.Width, raster.Height, raster.Pixels, raster.Start);
            if (best.Sprites.Count == 0 || best.Sprites[^1] != painted.Sprite) best.Sprites.Add(painted.Sprite!);
            float rim = HiddenRim(raster);
            var bounds = raster.Rim ? raster.Bounds : raster.Bounds.Inflate(-rim / painted.Scale);
            pieces[painted][i] = new(best.Page, new(x + rim, y + rim, bounds.Width * painted.Scale, bounds.Height * painted.Scale), bounds, raster.Opaque);
        }
        foreach (var (painted, parts) in pieces)
        {
            var sprite = painted.Sprite!;
            bool whole = parts is [{ Opaque: false }];
            // sorted, so that there are fewer draw calls
            Array.Sort(parts, (a, b) => (a.Opaque ? 0 : 1, a.Page.GetHashCode()).CompareTo((b.Opaque ? 0 : 1, b.Page.GetHashCode())));
            sprite.Scale = painted.Scale;
            sprite.LastDrawnSecond = CurrentSecond;
            sprite.Pieces = !whole ? parts
                : Solid.Find(painted.Rasters[0]) is { IsEmpty: false } middle ? Solid.Split(parts[0], VisiblePart(middle, painted.Rasters[0]))
                : null;
            sprite.Page = parts[0].Page;
            sprite.Source = whole ? parts[0].Source : default;
            sprite.Bounds = whole ? parts[0].Bounds : sprite.Canvas;
        }
    }

    /// <summary>Handles a sprite that couldn't be placed: it keeps its old picture, or else is invisible. After some seconds it is tried again.</summary>
    public void HandleUnplaced(Sprite sprite)
    {
        if (sprite.Page != null) return;
        sprite.Page = emptyPage;
        sprite.Pieces = [];
        sprite.LastDrawnSecond = CurrentSecond;
        unplaced.Add(sprite);
    }

    bool RetryUnplaced(Sprite sprite)
    {
        if (sprite.Page == emptyPage && IsInUse(sprite)) return false;
        if (sprite.Page == emptyPage) sprite.LeavePage();
        return true;
    }

    /// <summary>Width of the outer edge that isn't shown, in pixels. Half of the empty rim is enough for smooth edges; the other half would show traces of
    /// neighbours on the page.</summary>
    static float HiddenRim(in Raster raster) => raster.Rim ? 1 : raster.Width > 1 ? 0.5f : 0;

    static Box VisiblePart(in Box part, in Raster of) => part with { X = part.X - HiddenRim(of), Y = part.Y - HiddenRim(of) };

    /// <summary>Whether new sprites may go to this page. Figures that are loaded after the title screen bring all their costumes, for which small pages have no
    /// room.</summary>
    bool TakesMore(PageEntry room) => !room.IsBeingEmptied && !(room.IsSmall && room.Group == ArtGroup.Figures && CurrentSecond > 0);

    /// <summary>Cuts off the empty part of the title screen's small pages for figures. This must happen before their textures exist, and saves the time to
    /// create larger ones.</summary>
    public void Trim()
    {
        foreach (var room in pageEntries)
            if (room is { IsSmall: true, Group: ArtGroup.Figures }) room.Page.TrimHeight(room.Packer.Cut());
    }

    PageEntry Place(ArtGroup group, PageEntry? first, int width, int height, float resolution, out int x, out int y)
    {
        if (first != null && first.Packer.TryPlace(width, height, out x, out y)) return first;
        foreach (var room in pageEntries)
            if (room.Group == group && room != first && TakesMore(room) && room.Packer.TryPlace(width, height, out x, out y))
                return room;
        var fresh = Open(group, resolution, least: (width, height + Page.Reserved + 1));
        return fresh.Packer.TryPlace(width, height, out x, out y)
            ? fresh
            : throw new InvalidOperationException($"A picture of {width} x {height} fits on no page.");
    }

    PageEntry Open(ArtGroup group, float resolution, long need = 0, (int Width, int Height) least = default)
    {
        var size = SizeOf(group, resolution, need);
        // The title screen has few interface sprites, and of its heroes only the costumes that they wear. Full pages would delay its first frame by a tenth of
        // a second.
        bool small = StartsWithSmallPages && startedGroups.Add(group) && group is ArtGroup.Shared or ArtGroup.Figures && need < SmallPageSize * SmallPageSize;
        if (small) size = (group, resolution > 1.3f) switch
        {
            (ArtGroup.Shared, false) => (SmallPageSize, SmallPageSize),
            (ArtGroup.Figures, true) => (2 * SmallPageSize, 2 * SmallPageSize),
            _ => (2 * SmallPageSize, SmallPageSize),
        };
        // for a sprite that was painted for another window size or is larger than a usual page
        size = (Math.Max(size.Width, least.Width), Math.Max(size.Height, least.Height));
        int kept = sparePages.FindIndex(page => (page.Width, page.Height) == size);
        var fresh = new PageEntry(group, kept < 0 ? make(size.Width, size.Height) : sparePages[kept]) { IsSmall = small };
        if (kept >= 0) sparePages.RemoveAt(kept);
        pageEntries.Add(fresh);
        return fresh;
    }

    /// <summary>Called once a second. Frees pages of which nothing was drawn for a while. If a group has many pages, also empties the least used one, provided
    /// that another has room: its sprites are repainted there in the background.</summary>
    public void FreeUnused(Action<Sprite, float> paintAgain)
    {
        CurrentSecond++;
        for (int i = pageEntries.Count - 1; i >= 0; i--)
        {
            var room = pageEntries[i];
            for (int at = room.Sprites.Count - 1; at >= 0; at--)
                if (!IsOnPage(room.Sprites[at], room.Page)) room.Sprites.RemoveAt(at);
            room.Idle = room.Page.IsDrawn ? 0 : room.Idle + 1;
            room.Page.IsDrawn = false;
            if (CountUsedPixels(room) == 0 && (!room.HasLetters || room.IsBeingEmptied || room.Idle >= UnusedSeconds))
                FreePage(room);
        }
        if (unplaced.Count > 0) unplaced.RemoveAll(RetryUnplaced);
        for (var group = ArtGroup.Shared; group <= ArtGroup.Lands; group++) EmptyLeastUsed(group, paintAgain);
    }

    void EmptyLeastUsed(ArtGroup group, Action<Sprite, float> paintAgain)
    {
        PageEntry? emptiest = null, small = null;
        int count = 0;
        float least = float.MaxValue;
        foreach (var room in pageEntries)
        {
            if (room.Group != group) continue;
            if (room.IsBeingEmptied) return;
            count++;
            if (room.IsSmall) small = room;
            float used = CountUsedPixels(room);
            if (used < least) { emptiest = room; least = used; }
        }
        if (small != null && count > 1) { emptiest = small; least = CountUsedPixels(small); }
        else if (count <= MinPagesToThin) return;
        float free = 0;
        foreach (var room in pageEntries)
            if (room.Group == group && room != emptiest) free = MathF.Max(free, room.Packer.Free);
        if (least * 2 > free) return;
        emptiest!.IsBeingEmptied = true;
        foreach (var sprite in emptiest.Sprites)
            if (IsInUse(sprite)) paintAgain(sprite, sprite.Scale);
    }

    /// <summary>Number of pixels on a page that belong to sprites in use.</summary>
    float CountUsedPixels(PageEntry room)
    {
        float pixels = 0;
        foreach (var sprite in room.Sprites)
        {
            if (!IsInUse(sprite)) continue;
            if (sprite.Pieces == null) pixels += sprite.Source.Width * sprite.Source.Height;
            else foreach (var piece in sprite.Pieces) if (piece.Page == room.Page) pixels += piece.Source.Width * piece.Source.Height;
        }
        return pixels;
    }

    void FreePage(PageEntry room)
    {
        foreach (var sprite in room.Sprites) sprite.LeavePage();
        if (room.HasLetters) LettersLost?.Invoke();
        pageEntries.Remove(room);
        sparePages.Add(room.Page);
        for (int pixels = sparePages.Sum(p => p.Width * p.Height); pixels > MostSpare; sparePages.RemoveAt(0))
        {
            pixels -= sparePages[0].Width * sparePages[0].Height;
            sparePages[0].Dispose();
        }
    }

    static bool IsOnPage(Sprite sprite, Page page) =>
        sprite.Pieces == null ? sprite.Page == page : HasPieceOnPage(sprite.Pieces, page);

    static bool HasPieceOnPage(Piece[] pieces, Page page)
    {
        foreach (ref readonly var piece in pieces.AsSpan())
            if (piece.Page == page) return true;
        return false;
    }

    public void Dispose()
    {
        emptyPage.Dispose();
        foreach (var room in pageEntries) room.Page.Dispose();
        foreach (var page in sparePages) page.Dispose();
        pageEntries.Clear();
        sparePages.Clear();
    }
}

/// <summary>The painted pixels of a sprite that isn't on a page yet.</summary>
sealed class Painted(string name, Box canvas, float scale, Sprite? sprite = null)
{
    public readonly string Name = name;
    public readonly Box Canvas = canvas;
    public readonly float Scale = scale;
    public readonly List<Raster> Rasters = new(1);
    public Sprite? Sprite = sprite;
}
