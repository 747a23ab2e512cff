namespace Krelo.Gallery.Tests;

/// <summary>Shortens summaries in which many places resemble each other: a place lists only how it differs from a similar one before it. Then a change of a part
/// that many places share changes few lines.</summary>
static class PlaceInheritance
{
    const string Like = ", like ", Without = " without ";

    /// <summary>Places and their lines. Each place refers to the earlier one from which it differs least, if that saves lines.</summary>
    public static IEnumerable<string> Shorten(IEnumerable<string> lines)
    {
        var earlier = new List<(string Name, HashSet<string> Lines)>();
        foreach (var (name, own) in Places(lines))
        {
            var most = own.Count - 1;
            var model = (Name: "", Lines: new HashSet<string>());
            foreach (var other in earlier)
                if (CountDifferences(own, other.Lines, most) is var differences && differences < most)
                {
                    most = differences;
                    model = other;
                }
            yield return model.Name == "" ? name : name + Like + model.Name;
            foreach (var line in own.Where(line => !model.Lines.Contains(line))
                .Concat(model.Lines.Where(line => !own.Contains(line)).Select(line => Without + line[1..])).Order(StringComparer.Ordinal)) yield return line;
            earlier.Add((name, [.. own]));
        }
    }

    /// <summary>The reverse of <see cref="Shorten"/>.</summary>
    public static IEnumerable<string> Complete(IEnumerable<string> lines)
    {
        var earlier = new Dictionary<string, List<string>>();
        foreach (var (title, own) in Places(lines))
        {
            var (name, model) = title.Split(Like) is [var first, var second] ? (first, earlier[second]) : (title, []);
            var missing = own.Where(line => line.StartsWith(Without)).Select(line => " " + line[Without.Length..]).ToHashSet();
            earlier[name] = [.. model.Where(line => !missing.Contains(line)), .. own.Where(line => !line.StartsWith(Without))];
            yield return name;
            foreach (var line in earlier[name]) yield return line;
        }
    }

    static int CountDifferences(List<string> own, HashSet<string> model, int limit)
    {
        int common = 0;
        if (Math.Abs(own.Count - model.Count) >= limit) return limit;
        foreach (var line in own)
            if (model.Contains(line)) common++;
        return own.Count + model.Count - 2 * common;
    }

    /// <summary>The titles of all places with the indented lines below them.</summary>
    public static IEnumerable<(string Name, List<string> Lines)> Places(IEnumerable<string> lines)
    {
        var name = "";
        var own = new List<string>();
        foreach (var line in lines)
            if (line.StartsWith(' ')) own.Add(line);
            else
            {
                if (name != "") yield return (name, own);
                name = line;
                own = [];
            }
        if (name != "") yield return (name, own);
    }
}
