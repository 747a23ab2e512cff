namespace Krelo.Tests;

/// <summary>Says line by line what was written down, and what it is now.</summary>
static class Difference
{
    const int Told = 60, Longest = 600;

    /// <param name="words">The lines of now in full, where they are written down shorter.</param>
    public static void Compare(string name, IReadOnlyList<string> before, IReadOnlyList<string> now, IReadOnlyList<string>? words = null)
    {
        var all = Between(before, now, words ?? now).ToList();
        Assert.True(all.Count == 0, $"""
            {name}: {all.Count(line => line[0] == '-')} lines are gone, and {all.Count(line => line[0] == '+')} are new. If that was meant, SEEN=new writes them down.
            {string.Join('\n', all.Take(Told).Select(line => line.Length > Longest ? line[..Longest] + "…" : line))}{(all.Count > Told ? "\n…" : "")}
            """);
    }

    /// <summary>From each place where they part, the shortest way to where they go on alike.</summary>
    static IEnumerable<string> Between(IReadOnlyList<string> before, IReadOnlyList<string> now, IReadOnlyList<string> words)
    {
        for (int i = 0, j = 0; i < before.Count || j < now.Count; i++, j++)
        {
            var (gone, fresh) = Steps(before, i, now, j);
            for (; gone > 0; gone--) yield return "- " + before[i++];
            for (; fresh > 0; fresh--) yield return "+ " + words[j++];
        }
    }

    static (int Gone, int Fresh) Steps(IReadOnlyList<string> before, int i, IReadOnlyList<string> now, int j)
    {
        for (int all = 0; ; all++)
            for (int gone = Math.Max(0, all - (now.Count - j)); gone <= Math.Min(all, before.Count - i); gone++)
                if ((i + gone == before.Count ? null : before[i + gone]) == (j + all - gone == now.Count ? null : now[j + all - gone])) return (gone, all - gone);
    }
}
