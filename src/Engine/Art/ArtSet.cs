namespace Krelo.Engine;

/// <summary>A folder of drawings, or a single one, that is made ready as a whole.</summary>
sealed class ArtSet
{
    readonly (string Name, FileInfo File, bool IsWide)[] sprites;

    public ArtSet(string name, string art, Func<string, ArtStyle> styleOf, float resolution)
    {
        Name = name;
        bool isPlain = name.EndsWith(Art.Plain, StringComparison.Ordinal);
        if (isPlain) name = name[..^Art.Plain.Length];
        var folder = new DirectoryInfo(Path.Combine(art, name));
        Style = styleOf(folder.Exists ? name + "/" : name);
        Scale = Style.Scale * resolution;
        Files = folder.Exists ? folder.GetFiles("*.svg") : new FileInfo(Path.Combine(art, name + ".svg")) is { Exists: true } one ? [one] : [];
        if (folder.Exists && Style.Group == ArtGroup.Lands) Files = [.. Files.Where(f => !f.Name.Contains("_late"))];      // asked for by name
        if (isPlain) Files = [.. Files.Where(f => !char.IsDigit(Path.GetFileNameWithoutExtension(f.Name)[^1]))];
        Array.Sort(Files, (a, b) => string.CompareOrdinal(a.Name, b.Name));
        sprites = [.. Files.SelectMany(f =>
        {
            var drawing = folder.Exists ? $"{name}/{Path.GetFileNameWithoutExtension(f.Name)}" : name;
            var style = styleOf(drawing);
            string[] layers = style.InParts ? Drawing.ReadParts(f.FullName) : style.Group == ArtGroup.Figures ? ["ink", "colour"] : [];
            return layers.Length == 0 ? [(drawing, f, style.IsWide)] : layers.Select(layer => ($"{drawing}#{layer}", f, false));
        })];
        Names = [.. sprites.Select(s => s.Name)];
    }

    public string Name { get; }
    public ArtStyle Style { get; }
    public float Scale { get; }
    public FileInfo[] Files { get; }
    /// <summary>Of its sprites: figures have two for every drawing, what lives in a land has many.</summary>
    public string[] Names { get; }
    public ulong Stamp => ArtCache.Stamp(Files);
    public List<Painted>? Result { get; set; }

    /// <summary>Its work in pieces that any core can take. The wide drawings of lands are split further.</summary>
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

/// <summary>One piece of painting.</summary>
sealed record Job(long Weight, Action Run);
