using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>What a test has seen, chapter by chapter, beside a file that holds two letters for each line of it.</summary>
/// <remarks>With STORY=FOLDER all of it is written there in plain words, so that two states of the game can be compared line by line.</remarks>
static class Summary
{
    const int Told = 25, Longest = 600;

    /// <summary>Whoever meant a change writes the file anew: SEEN=new dotnet test tests/Gallery.Tests -c Release</summary>
    public static void Compare(string name, IReadOnlyDictionary<string, List<string>> now)
    {
        var file = Path.Combine(Folders.Content, "..", "tests", "Gallery.Tests", name);
        if (Environment.GetEnvironmentVariable("STORY") is { Length: > 0 } folder)
            File.WriteAllLines(Path.Combine(folder, name), now.OrderBy(chapter => chapter.Key, StringComparer.Ordinal).SelectMany(chapter => chapter.Value.Prepend("== " + chapter.Key)));
        if (Environment.GetEnvironmentVariable("SEEN") == "new")
        {
            File.WriteAllLines(file, now.OrderBy(chapter => chapter.Key, StringComparer.Ordinal).Select(chapter => $"{chapter.Key}\t{string.Concat(chapter.Value.Select(Letters))}"));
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
            if (string.CompareOrdinal(before, i * 2, Letters(now[i]), 0, 2) != 0) return now[i].Length > Longest ? now[i][..Longest] + " …" : now[i];
        return before.Length > now.Count * 2 ? $"ends after \"{now.LastOrDefault()}\"" : null;
    }

    static string Letters(string line)
    {
        const string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+-";
        uint sum = 2166136261;
        foreach (char c in line) sum = (sum ^ c) * 16777619;
        sum ^= sum >> 15;
        return $"{letters[(int)(sum & 63)]}{letters[(int)(sum >> 6 & 63)]}";
    }
}
