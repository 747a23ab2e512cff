using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>What happens on the game's thread: sprites find their pages, and are painted anew when they are seen at another size.</summary>
public sealed partial class Art
{
    float Resolution => MathF.Min(stage.Service<Screen>().Scale, 4);

    /// <summary>The pages, for letters.</summary>
    internal ArtPages Pages => pages ??= new((width, height) => new(stage.Known<GraphicsDevice>(), width, height)) { BeginsSmall = isStarting };

    /// <summary>To be called when the first picture has all it needs, and before there is a graphics device.</summary>
    public void CutPages() => pages?.Cut();

    /// <summary>Puts sprites on pages because a picture is being drawn that needs them.</summary>
    internal void Fetch(List<Sprite> wanted)
    {
        const float most = 8_000_000;                      // pixels that may be painted while the player waits; Sharpen does the rest
        float all = IsHasty
            ? wanted.Sum(s => s.Bounds.Width * s.Bounds.Height * MathF.Pow(ScaleFor(s, MathF.Sqrt(s.Drawn)), 2))
            : 0, thrift = all > most ? MathF.Max(0.3f, MathF.Sqrt(most / all)) : 1;
        var painted = wanted.ConvertAll(s =>
            new Painted(s.Name, s.Canvas, ScaleFor(s, MathF.Sqrt(s.Drawn)) * (s.Bounds.Width * s.Bounds.Height > 20_000 ? thrift : 1), s));
        if (isStarting) PaintFirst(painted);
        else Parallel.ForEach(painted, p => Paint(p));
        isStarting = false;
        Place(painted);
    }

    /// <summary>Nobody should wait for the signs of the first picture on every day: they are kept.</summary>
    void PaintFirst(List<Painted> wanted)
    {
        const string name = "first-signs";
        var (cache, resolution) = (OpenCache(), Resolution);
        var signs = wanted.FindAll(p => p.Sprite!.Brush != null);
        ulong stamp = ArtCache.Stamp(new DirectoryInfo(Path.Combine(stage.Options.Content, "fonts")), signs.Select(p => p.Sprite!.Brush!.Method.Module));
        var kept = cache?.Read(name, resolution, stamp) ?? [];
        foreach (var sign in signs)
            if (kept.Find(k => k.Name == sign.Name && k.Scale == sign.Scale) is { } yesterday) sign.Rasters.AddRange(yesterday.Rasters);
        var fresh = wanted.FindAll(p => p.Rasters.Count == 0);
        Parallel.ForEach(fresh, p => Paint(p));
        if (cache != null && fresh.Exists(signs.Contains)) Task.Run(() => cache.Write(name, resolution, stamp, signs));
    }

    /// <summary>The parts of one figure belong on one page, and so do those of one land; everything else lies where there is room.</summary>
    void Place(List<Painted> painted)
    {
        List<string>? torn = null;
        foreach (var one in painted) one.Sprite!.IsBusy = true;         // where it lies now doesn't count: it moves
        foreach (var set in painted.GroupBy(SetOf))
        {
            var group = GroupFor(set.First());
            var others = group == ArtGroup.Figures ? PageOf(set.Key) : null;
            try { Pages.Put(group, [.. set], Resolution, others); }
            catch (Exception error)                        // the graphics card may refuse a page
            {
                Journal.Error($"There is no room for {set.First().Name} and {set.Count() - 1} more pictures", error);
                foreach (var one in set) pages!.GoWithout(one.Sprite!);
            }
            if (others != null && set.First().Sprite!.Page != others) (torn ??= []).Add(set.Key);
        }
        foreach (var one in painted) one.Sprite!.IsBusy = false;
        foreach (var figure in torn ?? []) pages!.Each(sprite => { if (IsPart(sprite, figure)) PaintAgain(sprite, sprite.Scale); });
    }

    static string SetOf(Painted painted) => GroupFor(painted) switch
    {
        ArtGroup.Figures => GroupOf(painted.Name),
        ArtGroup.Lands => GroupOf(painted.Name) + (painted.Name.Contains("_late") ? " late" : ""),       // a page hardly holds both its halves
        var group => group.ToString(),
    };

    static ArtGroup GroupFor(Painted painted)
    {
        const int large = 500_000;                         // pixels
        var group = painted.Sprite!.Style!.Group;
        return group == ArtGroup.Shared && painted.Rasters.Sum(r => r.Width * r.Height) > large ? ArtGroup.Sheets : group;
    }

    /// <summary>Where the other parts of a figure lie.</summary>
    Page? PageOf(string figure)
    {
        Page? page = null;
        Pages.Each(sprite => { if (IsPart(sprite, figure)) page ??= sprite.Page; });
        return page;
    }

    /// <summary>One that is in use, and not about to move.</summary>
    bool IsPart(Sprite sprite, string figure) =>
        !sprite.IsBusy && pages!.IsInUse(sprite) && sprite.Name.StartsWith(figure, StringComparison.Ordinal) && sprite.Name.LastIndexOf('/') == figure.Length;

    /// <summary>The pixels a unit that suit a sprite which is drawn at this scale.</summary>
    float ScaleFor(Sprite sprite, float drawn)
    {
        var style = sprite.Style!;
        float usual = style.Scale * Resolution;
        float scale = style.Group switch { ArtGroup.Lands => usual, ArtGroup.Figures => MathF.Max(usual, drawn * ArtStyle.Spare),
            _ => MathF.Max(usual, drawn) };
        if (style.Group == ArtGroup.Lands) return scale;
        var (wide, high) = ArtPages.SizeOf(style.Group, Resolution);
        return MathF.Min(scale, MathF.Min((wide - 8) / sprite.Bounds.Width, (high - 8) / sprite.Bounds.Height));
    }

    void Tend()
    {
        PlaceReady(0.006);
        if (pages == null) return;
        if (stage.Clock.Frame % 16 == 0) Sharpen();
        if (stage.Clock.Frame % 60 != 0 || stage.Service<Screen>().Pictures is var drawn && drawn == seen) return;      // while nobody looks, nothing grows old
        seen = drawn;
        pages.Tidy(paintAgain ??= PaintAgain);
    }

    internal void PlaceReady(double seconds)
    {
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < seconds && ready.TryDequeue(out var next);)
        {
            foreach (var painted in next.Set)
                painted.Sprite ??= sprites.GetValueOrDefault(painted.Name)
                    ?? (sprites[painted.Name] = new() { Name = painted.Name, Canvas = painted.Canvas, Art = this, Style = StyleOf(painted.Name) });
            Place(next.Set);
            if (next.Last is not { } load) continue;
            load.IsDone = true;
            comes.Remove(load);
        }
    }

    /// <summary>Paints anew, behind the game's back, what is seen at another size than it was painted for: after a resize, in a close-up.</summary>
    void Sharpen()
    {
        pages!.Each(look ??= Look);
        if (again.Count == 0) return;
        var work = again.ToLookup(p => p.Sprite!.Style!.Group == ArtGroup.Lands ? p.Name : GroupOf(p.Name));       // pieces that fit into a frame
        again.Clear();
        Task.Run(() =>
        {
            foreach (var set in work)
            {
                Parallel.ForEach(set, p => Paint(p));
                ready.Enqueue(new([.. set], null));
            }
        });
    }

    void Look(Sprite sprite)
    {
        float drawn = sprite.Drawn;
        if (drawn <= 0) return;
        bool steady = MathF.Abs(drawn - sprite.DrawnBefore) < drawn * 0.01f;
        (sprite.DrawnBefore, sprite.Drawn, sprite.Seen) = (drawn, 0, pages!.Now);
        if (sprite.IsBusy) return;
        float scale = ScaleFor(sprite, MathF.Sqrt(drawn)), change = scale / sprite.Scale;
        if (change > 1.3f || steady && change is > 1.02f or < 0.7f) PaintAgain(sprite, scale);
    }

    void PaintAgain(Sprite sprite, float scale)
    {
        if (sprite.IsBusy) return;
        sprite.IsBusy = true;
        again.Add(new(sprite.Name, sprite.Canvas, scale, sprite));
    }
}
