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

    /// <summary>Where it begins to be another story; null if it is the same.</summary>
    static string? News(string before, List<string> now)
    {
        for (int i = 0; i < now.Count; i++)
            if (string.CompareOrdinal(before, i * 2, Writer.LettersOf(now[i]), 0, 2) != 0) return now[i].Length > Longest ? now[i][..Longest] + " …" : now[i];
        return before.Length > now.Count * 2 ? $"ends after \"{now.LastOrDefault()}\"" : null;
    }
}
