namespace Krelo.Tests;

/// <summary>Compares a recorded summary with the current one, line by line.</summary>
static class Difference
{
    const int MaxListed = 60, MaxLength = 600;

    /// <summary>Compares the lines with a recorded file, or records them if SEEN=new.</summary>
    public static void CompareFile(string file, IReadOnlyList<string> now, IReadOnlyList<string>? words = null)
    {
        if (Environment.GetEnvironmentVariable("SEEN") == "new") File.WriteAllLines(file, now);
        else Compare(Path.GetFileName(file), File.ReadAllLines(file), now, words);
    }

    /// <param name="words">Full text of the current lines, if the compared ones are shortened.</param>
    public static void Compare(string name, IReadOnlyList<string> before, IReadOnlyList<string> now, IReadOnlyList<string>? words = null)
    {
        var all = Align(before, now, string.Equals).Where(pair => pair.Was < 0 || pair.Is < 0)
            .Select(pair => pair.Is < 0 ? "- " + before[pair.Was] : "+ " + (words ?? now)[pair.Is]).ToList();
        Assert.True(all.Count == 0, $"""
            {name}: {all.Count(line => line[0] == '-')} lines are gone, and {all.Count(line => line[0] == '+')} are new. If that was meant, SEEN=new writes them down.
            {string.Join('\n', all.Take(MaxListed).Select(line => line.Length > MaxLength ? line[..MaxLength] + "…" : line))}{(all.Count > MaxListed ? "\n…" : "")}
            """);
    }

    /// <summary>Aligns two lists. Where they differ, skips as few entries as possible until both match again. Returns the indices of matching entries as pairs;
    /// a removed entry has -1 as its new index, an added one has -1 as its old index.</summary>
    public static IEnumerable<(int Was, int Is)> Align(IReadOnlyList<string> before, IReadOnlyList<string> now, Func<string, string, bool> isSame)
    {
        for (int i = 0, j = 0; i < before.Count || j < now.Count; i++, j++)
        {
            var (gone, fresh) = Steps(before, i, now, j, isSame);
            for (; gone > 0; gone--) yield return (i++, -1);
            for (; fresh > 0; fresh--) yield return (-1, j++);
            if (i < before.Count) yield return (i, j);
        }
    }

    static (int Gone, int Fresh) Steps(IReadOnlyList<string> before, int i, IReadOnlyList<string> now, int j, Func<string, string, bool> isSame)
    {
        for (int all = 0; ; all++)
            for (int gone = Math.Max(0, all - (now.Count - j)); gone <= Math.Min(all, before.Count - i); gone++)
            {
                var was = i + gone;
                var isNow = j + all - gone;
                if (was == before.Count ? isNow == now.Count : isNow < now.Count && isSame(before[was], now[isNow]))
                    return (gone, all - gone);
            }
    }
}
