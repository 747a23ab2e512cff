using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>The part of the work that runs on the game's thread: puts painted sprites on pages, and repaints sprites that are seen at another size.</summary>
public sealed partial class Art
{
    float Resolution => MathF.Min(stage.Service<Screen>().Scale, 4);

    /// <summary>The pages of all sprites. Texts put their glyphs there, too.</summary>
    internal ArtPages Pages => pages ??= new((width, height) => new(stage.ServiceOrNull<GraphicsDevice>(), width, height)) { StartsWithSmallPages = isStarting };

    /// <summary>Removes unused space from the pages. Call it when all sprites of the first frame are painted and there is no graphics device yet.</summary>
    public void TrimPages() => pages?.Trim();

    /// <summary>Paints the sprites that the current frame lacks and puts them on pages.</summary>
    internal void PaintMissing(List<Sprite> wanted)
    {
        // beyond this many pixels, large sprites are painted at a lower resolution for now; RepaintRescaled paints them again
        const float most = 8_000_000;
        float all = ShowsPreviews
            ? wanted.Sum(s => s.Bounds.Width * s.Bounds.Height * MathF.Pow(ScaleFor(s, MathF.Sqrt(s.DrawnScaleSquared)), 2))
            : 0, thrift = all > most ? MathF.Max(0.3f, MathF.Sqrt(most / all)) : 1;
        var painted = wanted.ConvertAll(s =>
            new Painted(s.Name, s.Canvas, ScaleFor(s, MathF.Sqrt(s.DrawnScaleSquared)) * (s.Bounds.Width * s.Bounds.Height > 20_000 ? thrift : 1), s));
        if (isStarting) PaintFirstFrame(painted);
        else Parallel.ForEach(painted, p => Paint(p));
        isStarting = false;
        Place(painted);
    }

    /// <summary>Paints the sprites of the first frame. Those that code paints are cached on disk, so that the next start is faster.</summary>
    void PaintFirstFrame(List<Painted> wanted)
    {
        const string name = "first-signs";
        var cache = OpenCache();
        var resolution = Resolution;
        var signs = wanted.FindAll(p => p.Sprite!.PaintMethod != null);
        ulong stamp = ArtCache.Stamp(new DirectoryInfo(Path.Combine(stage.Options.Content, "fonts")), signs.Select(p => p.Sprite!.PaintMethod!.Method.Module));
        var kept = cache?.Read(name, resolution, stamp) ?? [];
        foreach (var sign in signs)
            if (kept.Find(k => k.Name == sign.Name && k.Scale == sign.Scale) is { } yesterday)
                sign.Rasters.AddRange(yesterday.Rasters);
        var fresh = wanted.FindAll(p => p.Rasters.Count == 0);
        Parallel.ForEach(fresh, p => Paint(p));
        if (cache != null && fresh.Exists(signs.Contains)) Task.Run(() => cache.Write(name, resolution, stamp, signs));
    }

    /// <summary>Puts painted sprites on pages. The parts of a figure should share a page, and so should those of a land; everything else goes where there is
    /// room.</summary>
    void Place(List<Painted> painted)
    {
        List<string>? torn = null;
        foreach (var one in painted) one.Sprite!.IsBusy = true;         // so that PageOf ignores the old place of these sprites
        foreach (var set in painted.GroupBy(SetOf))
        {
            var group = GroupFor(set.First());
            var others = group == ArtGroup.Figures ? PageOf(set.Key) : null;
            try { Pages.Put(group, [.. set], Resolution, others); }
            catch (Exception error)                        // the graphics driver may refuse to create a page
            {
                Journal.Error($"There is no room for {set.First().Name} and {set.Count() - 1} more pictures", error);
                foreach (var one in set) pages!.HandleUnplaced(one.Sprite!);
            }
            if (others != null && set.First().Sprite!.Page != others) (torn ??= []).Add(set.Key);
        }
        foreach (var one in painted) one.Sprite!.IsBusy = false;
        foreach (var figure in torn ?? []) pages!.Each(sprite => { if (IsPart(sprite, figure)) Repaint(sprite, sprite.Scale); });
    }

    static string SetOf(Painted painted) => GroupFor(painted) switch
    {
        ArtGroup.Figures => GroupOf(painted.Name),
        // one page hardly holds both the day and the evening of a land
        ArtGroup.Lands => GroupOf(painted.Name) + (painted.Name.Contains("_late") ? " late" : ""),
        var group => group.ToString(),
    };

    static ArtGroup GroupFor(Painted painted)
    {
        const int large = 500_000;                         // pixels
        var group = painted.Sprite!.Style!.Group;
        return group == ArtGroup.Shared && painted.Rasters.Sum(r => r.Width * r.Height) > large ? ArtGroup.Sheets : group;
    }

    /// <summary>The page on which the other parts of a figure lie; null if there is none.</summary>
    Page? PageOf(string figure)
    {
        Page? page = null;
        Pages.Each(sprite => { if (IsPart(sprite, figure)) page ??= sprite.Page; });
        return page;
    }

    /// <summary>Whether a sprite belongs to this figure, is in use and isn't being moved.</summary>
    bool IsPart(Sprite sprite, string figure) =>
        !sprite.IsBusy && pages!.IsInUse(sprite) && sprite.Name.StartsWith(figure, StringComparison.Ordinal) && sprite.Name.LastIndexOf('/') == figure.Length;

    /// <summary>The resolution, in pixels per unit, for a sprite that is drawn at this scale.</summary>
    float ScaleFor(Sprite sprite, float drawn)
    {
        var style = sprite.Style!;
        float usual = style.Scale * Resolution;
        float scale = style.Group switch { ArtGroup.Lands => usual, ArtGroup.Figures => MathF.Max(usual, drawn * ArtStyle.FigureOversampling),
            _ => MathF.Max(usual, drawn) };
        if (style.Group == ArtGroup.Lands) return scale;
        var (wide, high) = ArtPages.SizeOf(style.Group, Resolution);
        return MathF.Min(scale, MathF.Min((wide - 8) / sprite.Bounds.Width, (high - 8) / sprite.Bounds.Height));
    }

    void UpdatePages()
    {
        PlaceReady(0.006);
        if (pages == null) return;
        if (stage.Clock.Frame % 16 == 0) RepaintRescaled();
        if (stage.Clock.Frame % 60 != 0) return;
        long drawn = stage.Service<Screen>().FrameCount;
        if (drawn == frameCountAtCleanup) return;          // while the window is minimised, sprites don't become unused
        frameCountAtCleanup = drawn;
        pages.FreeUnused(paintAgain ??= Repaint);
    }

    /// <summary>Puts sprites that other threads have painted on pages, for no longer than this time.</summary>
    internal void PlaceReady(double seconds)
    {
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < seconds && paintedSets.TryDequeue(out var next);)
        {
            foreach (var painted in next.Set)
                painted.Sprite ??= sprites.GetValueOrDefault(painted.Name)
                    ?? (sprites[painted.Name] = new() { Name = painted.Name, Canvas = painted.Canvas, Art = this, Style = StyleOf(painted.Name) });
            Place(next.Set);
            if (next.Last is not { } load) continue;
            load.IsDone = true;
            pendingLoads.Remove(load);
        }
    }

    /// <summary>Repaints sprites in the background that are seen at another size than they were painted for, as after a resize or in a close-up.</summary>
    void RepaintRescaled()
    {
        pages!.Each(checkScale ??= CheckScale);
        if (toRepaint.Count == 0) return;
        // sets small enough to be put on pages within one frame
        var work = toRepaint.ToLookup(p => p.Sprite!.Style!.Group == ArtGroup.Lands ? p.Name : GroupOf(p.Name));
        toRepaint.Clear();
        Task.Run(() =>
        {
            foreach (var set in work)
            {
                Parallel.ForEach(set, p => Paint(p));
                paintedSets.Enqueue(new([.. set], Last: null));
            }
        });
    }

    void CheckScale(Sprite sprite)
    {
        float drawn = sprite.DrawnScaleSquared;
        if (drawn <= 0) return;
        bool steady = MathF.Abs(drawn - sprite.PreviousScaleSquared) < drawn * 0.01f;
        sprite.PreviousScaleSquared = drawn;
        sprite.DrawnScaleSquared = 0;
        sprite.LastDrawnSecond = pages!.CurrentSecond;
        if (sprite.IsBusy) return;
        float scale = ScaleFor(sprite, MathF.Sqrt(drawn)), change = scale / sprite.Scale;
        if (change > 1.3f || steady && change is > 1.02f or < 0.7f) Repaint(sprite, scale);
    }

    void Repaint(Sprite sprite, float scale)
    {
        if (sprite.IsBusy) return;
        sprite.IsBusy = true;
        toRepaint.Add(new(sprite.Name, sprite.Canvas, scale, sprite));
    }
}
