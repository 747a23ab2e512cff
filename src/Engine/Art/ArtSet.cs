namespace Krelo.Engine;

/// <summary>A folder of drawings, or a single drawing, that is loaded as a whole.</summary>
sealed class ArtSet
{
    readonly (string Name, FileInfo File, bool IsWide)[] sprites;

    public ArtSet(string name, string art, Func<string, ArtStyle> styleOf, float resolution)
    {
        Name = name;
        bool isPlain = name.EndsWith(Art.BaseOnlySuffix, StringComparison.Ordinal);
        if (isPlain) name = name[..^Art.BaseOnlySuffix.Length];
        var folder = new DirectoryInfo(Path.Combine(art, name));
        Style = styleOf(folder.Exists ? name + "/" : name);
        Scale = Style.Scale * resolution;
        Files = folder.Exists ? folder.GetFiles("*.svg") : new FileInfo(Path.Combine(art, name + ".svg")) is { Exists: true } one ? [one] : [];
        // evening drawings are requested by name
        if (folder.Exists && Style.Group == ArtGroup.Lands) Files = [.. Files.Where(f => !f.Name.Contains("_late"))];
        if (isPlain) Files = [.. Files.Where(f => !char.IsDigit(Path.GetFileNameWithoutExtension(f.Name)[^1]))];
        Array.Sort(Files, (a, b) => string.CompareOrdinal(a.Name, b.Name));
        sprites = [.. Files.SelectMany(f =>
        {
            var drawing = folder.Exists ? $"{name}/{Path.GetFileNameWithoutExtension(f.Name)}" : name;
            var style = styleOf(drawing);
            string[] layers = style.HasSpritePerGroup ? Drawing.ReadParts(f.FullName) : style.Group == ArtGroup.Figures ? ["ink", "colour"] : [];
            return layers.Length == 0 ? [(drawing, f, style.IsWide)] : layers.Select(layer => ($"{drawing}#{layer}", f, false));
        })];
        Names = [.. sprites.Select(s => s.Name)];
    }

    public string Name { get; }
    public ArtStyle Style { get; }
    public float Scale { get; }
    public FileInfo[] Files { get; }
    /// <summary>The names of its sprites. A figure has two for each drawing; the moving parts of a land are many sprites in one drawing.</summary>
    public string[] Names { get; }
    public ulong Stamp => ArtCache.Stamp(Files);
    public List<Painted>? Result { get; set; }

    /// <summary>Divides the painting into jobs for all cores. Each wide drawing of a land becomes several.</summary>
    public List<Job> Jobs(Art painter)
    {
        var jobs = new List<Job>();
        Result = [];
        foreach (var (name, file, isWide) in sprites)
        {
            Painted painted;
            try { painted = new(name, Drawing.ReadCanvas(file.FullName), Scale); }
            catch (Exception) { painted = new(name, Marker.Canvas, Scale); }
            Result.Add(painted);
            int strips = isWide ? LandTiles.Strips(painted.Canvas, Scale) : 0;
            if (strips == 0) jobs.Add(new(file.Length, () => painter.Paint(painted)));
            for (int strip = 0; strip < strips; strip++)
            {
                int own = strip;
                jobs.Add(new(file.Length, () => painter.Paint(painted, own)));
            }
        }
        return jobs;
    }
}

/// <summary>A part of the painting. Jobs with a larger weight start first.</summary>
sealed record Job(long Weight, Action Run);
