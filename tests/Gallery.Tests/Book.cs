using System.IO.Enumeration;
using System.Text.RegularExpressions;
using Krelo.Tests;

namespace Krelo.Gallery.Tests;

/// <summary>What was seen when somebody last looked on purpose, in plain words, in files beside these tests: each place, and below it, moved in, what was met there.
/// What stands behind " @" was measured, and may be one more or less on another machine.</summary>
static partial class Book
{
    /// <summary>What somebody has changed on purpose, and wants to be written down: SEEN=new is all, SEEN=lives,menu/*,*Bundles* a file, places, and lines with that word.</summary>
    static readonly string[] meant = (Environment.GetEnvironmentVariable("SEEN") ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    public static bool IsMeant(string file, params string?[] words) => IsMeant(meant, file, words);

    static bool IsMeant(string[] meant, string file, params string?[] words) =>
        Array.Exists(meant, name => name == "new" || name + ".txt" == file || Array.Exists(words, word => word != null && FileSystemName.MatchesSimpleExpression(name, word.Trim())));

    public static string FileOf(string name) => Path.Combine(Engine.Folders.Content, "..", "tests", "Gallery.Tests", name);

    static readonly string? story = Environment.GetEnvironmentVariable("STORY") is { Length: > 0 } folder ? folder : null;

    public static bool IsTold => story != null;

    /// <summary>With STORY=FOLDER all that was seen is written there in full, so that two states of the game can be compared line by line.</summary>
    public static void Tell(string name, IEnumerable<string> lines)
    {
        if (story != null) File.WriteAllLines(Path.Combine(Directory.CreateDirectory(story).FullName, name), lines);
    }

    /// <param name="sums">Where things are said once, they know what else each place shows.</param>
    public static void Compare(string name, IReadOnlyDictionary<string, List<string>> now, Sums? sums = null)
    {
        var (written, news) = Merge(name, File.Exists(FileOf(name)) ? Sums.PutBack(File.ReadLines(FileOf(name))) : [], now, sums, meant);
        if (meant.Length > 0) File.WriteAllLines(FileOf(name), Sums.PutLast(written));
        Assert.True(news.IsEmpty, news.Tell(name));
    }

    /// <summary>What was written down, with what was meant in its place; and all else that has changed.</summary>
    public static (List<string> Written, News News) Merge(string name, IEnumerable<string> lines, IReadOnlyDictionary<string, List<string>> now, Sums? sums, string[] meant)
    {
        var (before, news, written) = (Read(lines), new News(), new List<string>());
        sums?.Begin(before.Values.SelectMany(was => was), now.Values.SelectMany(line => line));
        foreach (var place in before.Keys.Union(now.Keys).Order(StringComparer.Ordinal))
        {
            List<string> old = before.TryGetValue(place, out var was) ? [place, .. was] : [], fresh = now.TryGetValue(place, out var isNow) ? [place, .. isNow.Select(line => " " + line.ReplaceLineEndings("|"))] : [];
            List<string> gone = [], come = [];
            foreach (var (i, j) in Difference.Beside(old, fresh, IsNear))
            {
                if (i >= 0 && j >= 0) Settle(place, gone, come);
                if (j < 0) gone.Add(old[i]);
                else if (i < 0) come.Add(fresh[j]);
                else written.Add(old[i]);
            }
            Settle(place, gone, come);
        }
        sums?.End(written, news);
        return (written, news);

        void Settle(string place, List<string> gone, List<string> come)
        {
            foreach (var (line, other) in Pairs(gone, come).OrderBy(pair => pair.Is is { } now ? come.IndexOf(now) : gone.IndexOf(pair.Was!)))     // as they will be met again
            {
                bool isMeant = IsMeant(meant, name, place, line, other), isElsewhere = sums?.IsElsewhere(line, other) == true;
                if (sums?.Note(place, written.Count, line, other, isMeant) != true && !isMeant) news.Add(place, line?.Trim(), other?.Trim());
                if (!isMeant && line != null) written.Add(line);
                if ((isMeant || isElsewhere) && other != null) written.Add(other);
            }
            gone.Clear();
            come.Clear();
        }
    }

    static Dictionary<string, List<string>> Read(IEnumerable<string> all)
    {
        var (places, lines) = (new Dictionary<string, List<string>>(), new List<string>());
        foreach (var line in all)
            if (line.StartsWith(' ')) lines.Add(line);
            else places[line] = lines = [];
        return places;
    }

    /// <summary>What is gone beside what has come in its place: a line that differs in numbers only, or one that begins alike.</summary>
    static IEnumerable<(string? Was, string? Is)> Pairs(List<string> gone, List<string> come)
    {
        var others = new string?[gone.Count];
        var left = come.ToList();
        foreach (var kind in (Func<string, string>[])[line => Numbers().Replace(line, "#"), line => line.Trim().Split(' ')[0]])
        {
            var kinds = left.ConvertAll(line => kind(line));
            for (int i = 0; i < gone.Count && left.Count > 0; i++)
                if (others[i] == null && kinds.IndexOf(kind(gone[i])) is >= 0 and var found)
                {
                    others[i] = left[found];
                    left.RemoveAt(found);
                    kinds.RemoveAt(found);
                }
        }
        return [.. gone.Select((line, i) => (line, others[i])), .. left.Select(line => ((string?)null, line))];
    }

    public static bool IsNear(string one, string other)
    {
        if (one == other) return true;
        int at = one.LastIndexOf(" @", StringComparison.Ordinal);
        if (at < 0 || !other.AsSpan().StartsWith(one.AsSpan(0, at + 2))) return false;
        var (measured, again) = (Numbers().Matches(one[at..]), Numbers().Matches(other[at..]));
        return measured.Count == again.Count && measured.Zip(again).All(pair => Math.Abs(long.Parse(pair.First.Value) - long.Parse(pair.Second.Value)) <= 1);
    }

    /// <summary>Without what was measured.</summary>
    public static string WordsOf(string line) => line.LastIndexOf(" @", StringComparison.Ordinal) is >= 0 and var at ? line[..at].Trim() : line.Trim();

    [GeneratedRegex(@"-?\d+")]
    private static partial Regex Numbers();
}
