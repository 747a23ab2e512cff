namespace Krelo.Engine;

/// <summary>A folder of drawings, or a single one, that is made ready as a whole.</summary>
sealed class ArtSet
{
    public ArtSet(string name, string art, Func<string, ArtStyle> styleOf, float resolution)
    {
        Name = name;
        var folder = new DirectoryInfo(Path.Combine(art, name));
        Style = styleOf(folder.Exists ? name + "/" : name);
        Scale = Style.Scale * resolution;
        Files = folder.Exists ? folder.GetFiles("*.svg") : new FileInfo(Path.Combine(art, name + ".svg")) is { Exists: true } one ? [one] : [];
        if (folder.Exists && Style.Group == ArtGroup.Lands) Files = [.. Files.Where(f => !f.Name.Contains("_late"))];      // asked for by name
        Array.Sort(Files, (a, b) => string.CompareOrdinal(a.Name, b.Name));
        Names = [.. Files.SelectMany(f =>
        {
            var drawing = folder.Exists ? $"{name}/{Path.GetFileNameWithoutExtension(f.Name)}" : name;
            return Style.Group == ArtGroup.Figures ? new[] { drawing + "#ink", drawing + "#colour" } : [drawing];
        })];
    }

    public string Name { get; }
    public ArtStyle Style { get; }
    public float Scale { get; }
    public FileInfo[] Files { get; }
    /// <summary>Of its sprites: figures have two for every drawing.</summary>
    public string[] Names { get; }
    public ulong Stamp => ArtCache.Stamp(Files);
    public List<Painted>? Result { get; set; }

    /// <summary>Its work in pieces that any core can take. The wide drawings of lands are split further.</summary>
    public List<Job> Jobs(Art painter)
    {
        var jobs = new List<Job>();
        Result = [];
        for (int i = 0; i < Names.Length; i++)
        {
            var file = Files[i * Files.Length / Names.Length];
            Painted painted;
            try { painted = new(Names[i], Drawing.ReadCanvas(file.FullName), Scale); }
            catch (Exception error) when (error is IOException or FormatException) { painted = new(Names[i], Marker.Canvas, Scale); }
            Result.Add(painted);
            int strips = Style.Group == ArtGroup.Lands ? LandTiles.Strips(painted.Canvas, Scale) : 0;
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
