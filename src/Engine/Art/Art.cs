using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Provides the sprites of the game by name: "ui/coin_gold", "icons/cog", "heroes/hero0/torso#ink". The SVG files of content/art are rasterised on all
/// cores, at the resolution at which they are seen, when they are first drawn or when a scene loads their folder. A sprite can be kept for any time: if the
/// window or its size on the screen changes, it is repainted.</summary>
public sealed partial class Art : IDisposable
{
    /// <summary>Suffix for the folder of a figure that makes <see cref="Load"/> leave out other costumes, whose drawings end in a number.</summary>
    public const string BaseOnlySuffix = "#plain";

    readonly Stage stage = Stage.Current;
    readonly string folder;
    readonly Lazy<HashSet<string>> drawings;
    readonly Dictionary<string, Sprite> sprites = [];
    readonly ConcurrentDictionary<string, ArtStyle> styles = [];
    readonly ConcurrentDictionary<string, bool> missing = [];
    readonly ConcurrentQueue<PaintedSet> paintedSets = [];
    readonly List<ArtLoad> pendingLoads = [];
    readonly List<Painted> toRepaint = [];                                    // sprites to be repainted
    Task<List<ArtSet>>? readAhead;                                            // what ReadAhead has begun to read
    Action<Sprite>? checkScale;
    Action<Sprite, float>? paintAgain;
    ArtPages? pages;
    bool isStarting;                                                      // until the sprites of the first frame are painted
    long frameCountAtCleanup;

    /// <summary>A painted set that waits to be put on pages.</summary>
    sealed record PaintedSet(List<Painted> Set, ArtLoad? Last);

    public Art()
    {
        folder = Path.Combine(stage.Options.Content, "art");
        drawings = new(ListDrawings);
        stage.FrameBeginning += UpdatePages;
    }

    /// <summary>The folder in which painted art is kept until the next start; null turns this off.</summary>
    public string? CacheFolder { get; set; } = Path.Combine(Folders.Cache, "art");

    /// <summary>Opens the cache on disk, which the paper grain uses as well.</summary>
    ArtCache? OpenCache() => PaperGrain.Cache = CacheFolder == null ? null : new(CacheFolder);

    /// <summary>Whether large sprites that weren't loaded in advance appear at a low resolution first, so that the player needn't wait. Tools turn this
    /// off.</summary>
    public bool ShowsPreviews { get; set; } = true;

    /// <summary>The requested names that have no drawing, or one that can't be read.</summary>
    public IReadOnlyCollection<string> Missing => [.. missing.Keys.Order(StringComparer.Ordinal)];

    /// <summary>Whether content/art has a drawing of this name. All names are read at the first call, so that later ones don't access the disk.
    /// Thread-safe.</summary>
    public bool Has(string name) => drawings.Value.Contains(name);

    HashSet<string> ListDrawings() => !Directory.Exists(folder) ? []
        : [.. Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Select(file => Path.ChangeExtension(file[(folder.Length + 1)..], null).Replace('\\', '/'))];

    /// <summary>The sprite of a drawing in content/art. "#ink" or "#colour" behind the name selects one of its layers. A missing drawing appears as a
    /// <see cref="Marker"/>.</summary>
    public Sprite Get(string name)
    {
        if (sprites.TryGetValue(name, out var known)) return known;
        var canvas = Marker.Canvas;
        try { canvas = Drawing.ReadCanvas(FileOf(name)); }
        catch (Exception error) { ReportMissing(name, error is IOException ? "" : $" ({error.Message})"); }
        return sprites[name] = new() { Name = name, Canvas = canvas, Bounds = canvas, Art = this, Style = StyleOf(name) };
    }

    /// <summary>The part of a drawing's canvas that isn't empty. This may read the file, so don't call it in every frame.</summary>
    public Box PaintedBounds(Sprite sprite)
    {
        if (sprite.Page != null || missing.ContainsKey(sprite.Name)) return sprite.Bounds;
        using var drawing = Drawing.Read(File.ReadAllText(FileOf(sprite.Name)));
        return Box.Common(drawing.Bounds(LayerOf(sprite.Name)), drawing.Canvas);
    }

    /// <summary>A sprite that is painted by code, again for each new resolution.</summary>
    /// <param name="key">Must contain everything that the picture depends on.</param>
    /// <param name="paint">Paints in units of <paramref name="size"/>. It may run on any thread, where there is no current stage.</param>
    /// <param name="margin">Additional space on all sides, for shadows and outlines.</param>
    public Sprite Paint(string key, Vector2 size, Action<SKCanvas> paint, float margin = 0)
    {
        if (sprites.TryGetValue(key, out var known)) return known;
        var box = new Box(0, 0, size.X, size.Y);
        return sprites[key] = new() { Name = key, Canvas = box, Bounds = box.Inflate(margin), Frame = box.Inflate(margin), Art = this, Style = ArtStyle.Own,
            PaintMethod = paint };
    }

    /// <summary>Removes a sprite that won't be requested again, and with it the data that its paint method refers to.</summary>
    internal void Forget(Sprite sprite)
    {
        sprites.Remove(sprite.Name);
        sprite.LeavePage();
    }

    /// <summary>Loads folders or single drawings before they are seen: "heroes/hero0", "lands/title", "lands/the-spill/0_sky_late". What an earlier start has
    /// painted comes from the disk.</summary>
    public ArtLoad Load(params string[] names)
    {
        var load = new ArtLoad(this);
        if (!stage.HasWindow)
        {
            load.IsDone = true;
            return load;
        }
        var sets = new List<ArtSet>();
        float resolution = Resolution;
        foreach (var name in names.Distinct())
        {
            var set = new ArtSet(name, folder, StyleOf, resolution);
            if (set.Files.Length == 0) ReportMissing(name, "");
            else if (!IsReady(set)) sets.Add(set);
        }
        load.IsDone = sets.Count == 0;
        if (load.IsDone) return load;
        pendingLoads.Add(load);
        Task.Run(() =>
        {
            try { Paint(sets, load); }
            catch (Exception error) { Journal.Error("Art could not be made ready", error); }
            paintedSets.Enqueue(new([], load));
        });
        return load;
    }

    /// <summary>Reads what the first scene will <see cref="Load"/>, as far as it is cached on disk for this size of the window. Call it while the window opens,
    /// when the other cores are idle.</summary>
    public void ReadAhead(params string[] names)
    {
        isStarting = true;
        float resolution = Resolution;
        readAhead = Task.Run(() =>
        {
            try
            {
                var sets = names.Select(name => new ArtSet(name, folder, StyleOf, resolution)).ToList();
                Read(sets, []);
                return sets;
            }
            catch (Exception) { return []; }               // Load will report the error
        });
    }

    /// <summary>Waits until everything is loaded. For tools that render single frames.</summary>
    public void Finish()
    {
        while (pendingLoads.Count > 0) pendingLoads[0].Finish();
    }

    /// <summary>Paints sprites in the background before they are drawn for the first time.</summary>
    public void Prerender(IEnumerable<Sprite> sprites)
    {
        if (!stage.HasWindow) return;
        var work = new List<Painted>();
        foreach (var sprite in sprites)
        {
            if (sprite.Page != null || sprite.IsBusy) continue;
            sprite.IsBusy = true;
            work.Add(new(sprite.Name, sprite.Canvas, ScaleFor(sprite, 0), sprite));
        }
        if (work.Count > 0) Task.Run(() =>
        {
            Parallel.ForEach(work, p => Paint(p));
            paintedSets.Enqueue(new(work, Last: null));
        });
    }

    bool IsReady(ArtSet set)
    {
        foreach (var name in set.Names)
            if (!sprites.TryGetValue(name, out var sprite) || sprite.Page == null || sprite.Scale / set.Scale is < 0.99f or > 1.35f)
                return false;
        foreach (var name in set.Names) sprites[name].LastDrawnSecond = pages!.CurrentSecond;
        return true;
    }

    // ---- painting, on any thread

    void Paint(List<ArtSet> sets, ArtLoad load)
    {
        var cache = Read(sets, Interlocked.Exchange(ref readAhead, null)?.Result ?? []);
        var cold = sets.FindAll(s => s.Result == null);
        var work = cold.SelectMany(s => s.Jobs(this)).OrderByDescending(j => j.Weight).ToArray();
        load.Total = work.Length;
        Parallel.ForEach(Partitioner.Create(work, EnumerablePartitionerOptions.NoBuffering), job =>
        {
            job.Run();
            Interlocked.Increment(ref load.Done);
        });
        foreach (var set in sets.GroupBy(s => s.Style.Group == ArtGroup.Figures ? s.Name : s.Style.Group.ToString()))
            paintedSets.Enqueue(new([.. set.SelectMany(s => s.Result!)], Last: null));
        if (cache == null || cold.Count == 0) return;
        Task.Run(() =>
        {
            foreach (var set in cold) cache.Write(set.Name, set.Scale, set.Stamp, set.Result!);
            cache.Prune();
        });
    }

    /// <summary>Gives the sets their results, if these were read before or are up to date on disk.</summary>
    ArtCache? Read(List<ArtSet> sets, List<ArtSet> before)
    {
        var cache = OpenCache();
        Parallel.ForEach(sets, set =>
            set.Result = before.Find(s => (s.Name, s.Scale, s.Stamp) == (set.Name, set.Scale, set.Stamp))?.Result
                ?? cache?.Read(set.Name, set.Scale, set.Stamp));
        return cache;
    }

    /// <summary>Paints a sprite, or one strip of a wide one.</summary>
    internal void Paint(Painted into, int strip = -1)
    {
        var name = into.Name;
        var sprite = into.Sprite;
        try
        {
            if (sprite?.PaintMethod is { } brush) { into.Rasters.Add(Raster.Paint(sprite.Frame, into.Scale, brush)); return; }
            if (missing.ContainsKey(name)) { into.Rasters.Add(Marker.Paint(into.Canvas, into.Scale)); return; }
            var style = StyleOf(name);
            var layer = LayerOf(name);
            using var drawing = Drawing.Read(File.ReadAllText(FileOf(name)));
            if (!style.IsWide)
            {
                var box = Box.Common(drawing.Bounds(layer), drawing.Canvas);
                var raster = Raster.Paint(style.HasSpritePerGroup ? box.Inflate(1 / into.Scale) : box, into.Scale, canvas =>
                    style.Paint(canvas, drawing, layer));
                into.Rasters.Add(style.HasSpritePerGroup ? raster.WithRim(into.Scale) : raster);
                return;
            }
            for (int i = Math.Max(strip, 0), end = strip < 0 ? LandTiles.Strips(into.Canvas, into.Scale) : strip + 1; i < end; i++)
            {
                var tiles = LandTiles.Paint(into.Canvas, into.Scale, i, canvas => style.Paint(canvas, drawing, layer));
                lock (into.Rasters) into.Rasters.AddRange(tiles);
            }
        }
        catch (Exception error)                            // a missing picture is no reason to end the game
        {
            ReportMissing(name, $" ({error.Message})");
            if (error is OutOfMemoryException or OverflowException) return;                       // then there is no memory for a marker of this size either
            lock (into.Rasters) into.Rasters.Add(Marker.Paint(into.Canvas, into.Scale));
        }
    }

    // ---- names

    string FileOf(string name) => Path.Combine(folder, (name.IndexOf('#') is >= 0 and var at ? name[..at] : name) + ".svg");
    static string? LayerOf(string name) => name.IndexOf('#') is >= 0 and var at ? name[(at + 1)..] : null;
    static string GroupOf(string name) => name.LastIndexOf('/') is > 0 and var at ? name[..at] : "";

    ArtStyle StyleOf(string name)
    {
        var kind = name.StartsWith("lands/") ? name : GroupOf(name);
        return styles.TryGetValue(kind, out var known) ? known : styles[kind] = ArtStyle.Of(kind, folder);
    }

    void ReportMissing(string name, string why)
    {
        if (missing.TryAdd(name, true)) Journal.Error($"There is no picture \"{name}\"{why}.");
    }

    public void Dispose()
    {
        stage.FrameBeginning -= UpdatePages;
        pages?.Dispose();
    }
}
