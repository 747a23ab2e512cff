using Krelo.Tests;

namespace Krelo.Gallery.Tests;

/// <summary>What a test has seen, chapter by chapter, beside a file that holds two letters for each line of it.</summary>
static class Summary
{
    const int Told = 25, Longest = 600;

    /// <summary>Whoever meant a change writes the file anew: SEEN=new dotnet test tests/Gallery.Tests -c Release</summary>
    public static void Compare(string name, IReadOnlyDictionary<string, List<string>> now)
    {
        var file = Book.FileOf(name);
        Book.Tell(name, now.OrderBy(chapter => chapter.Key, StringComparer.Ordinal).SelectMany(chapter => chapter.Value.Prepend("== " + chapter.Key)));
        if (Book.IsNew)
        {
            File.WriteAllLines(file, now.OrderBy(chapter => chapter.Key, StringComparer.Ordinal).Select(chapter => $"{chapter.Key}\t{string.Concat(chapter.Value.Select(Writer.LettersOf))}"));
            return;
        }
        var before = File.ReadLines(file).Select(line => line.Split('\t')).ToDictionary(line => line[0], line => line[1]);
        var changed = now.OrderBy(chapter => chapter.Key, StringComparer.Ordinal)
            .Select(chapter => (chapter.Key, News: News(before.GetValueOrDefault(chapter.Key, ""), chapter.Value))).Where(chapter => chapter.News != null).ToList();
        var gone = before.Keys.Except(now.Keys).ToList();
        Assert.True(changed.Count + gone.Count == 0,
            $"{changed.Count} of {now.Count} chapters of {name} have changed, and {gone.Count} are gone: {string.Join(", ", gone.Take(Told))}\n{string.Join('\n', changed.Take(Told).Select(chapter => $"{chapter.Key}: {chapter.News}"))}");
    }

    /// <summary>What was met, in plain words: the file itself holds them.</summary>
    /// <param name="story">What follows in the order in which it happened.</param>
    public static void Compare(string name, IEnumerable<string> notes, params IEnumerable<string> story)
    {
        var file = Book.FileOf(name);
        List<string> now = [.. notes.Distinct().Order(StringComparer.Ordinal).GroupBy(note => note.Split('\t')[0]).SelectMany(Lines), .. story.Select(line => line.TrimEnd())];
        Book.Tell(name, Whole(now));
        if (Book.IsNew) File.WriteAllLines(file, now);
        else Difference.Compare(name, [.. Whole(File.ReadLines(file))], [.. Whole(now)]);
    }

    /// <summary>The place, and below it what was met there. All forms of one thing stand in one line.</summary>
    static IEnumerable<string> Lines(IGrouping<string, string> place) =>
        place.Select(note => note.Split('\t')).GroupBy(note => note[1]).Select(one => $"  {one.Key}{string.Concat(one.Select(note => note.ElementAtOrDefault(2)))}".TrimEnd())
            .Order(StringComparer.Ordinal).Prepend(place.Key);

    /// <summary>Each line with its place.</summary>
    static IEnumerable<string> Whole(IEnumerable<string> lines)
    {
        var place = "";
        foreach (var line in lines)
            if (line.StartsWith("  ")) yield return $"{place}: {line[2..]}";
            else place = line;
    }

    /// <summary>Where it begins to be another story; null if it is the same.</summary>
    static string? News(string before, List<string> now)
    {
        for (int i = 0; i < now.Count; i++)
            if (string.CompareOrdinal(before, i * 2, Writer.LettersOf(now[i]), 0, 2) != 0) return now[i].Length > Longest ? now[i][..Longest] + " …" : now[i];
        return before.Length > now.Count * 2 ? $"ends after \"{now.LastOrDefault()}\"" : null;
    }
}
