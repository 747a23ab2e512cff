namespace Krelo.Gallery.Tests;

/// <summary>What many places show is said where it is seen first. So each place ends with letters for all of its words, and with a number for what is drawn there without words.
/// A change that was told once explains the letters of everybody who shows it; whatever it doesn't explain is told as well.</summary>
sealed class Sums
{
    const string Start = "in all ";
    /// <summary>So much may add up in the last digits of another machine.</summary>
    const int Slack = 4;

    readonly Dictionary<string, HashSet<string>> whole = [];
    readonly Known said = new();
    readonly List<(string Place, int At, string Was, string Is)> sums = [];
    /// <summary>By the new words those of before, and whether they were meant to change.</summary>
    readonly Dictionary<string, (string? Was, bool IsMeant)> changes = [];
    readonly List<(string Words, bool IsMeant)> gone = [];
    Known before = new(), now = new();

    /// <summary>The lines of a place: what no place before it has shown, and the sum.</summary>
    public List<string> Say(string place, IEnumerable<string> seen, double drawn)
    {
        var all = seen.Distinct().ToList();
        whole[place] = [.. all.Select(Book.WordsOf)];
        return [.. all.Where(said.Add).Order(StringComparer.Ordinal), $"{Start}{Letters.Of(SumOf(whole[place]))} @{Writer.Whole(drawn)}"];
    }

    static uint SumOf(IEnumerable<string> words) => words.Aggregate(0u, (sum, line) => sum + Letters.Number(line)) & 0xffffff;

    // ---- beside what was written down

    public void Begin(IEnumerable<string> before, IEnumerable<string> now) => (this.before, this.now) = (new(before), new(now));

    static bool IsSum(string? line) => line?.StartsWith(" " + Start) == true;
    static bool IsPlace(string? line) => line is [not ' ', ..];

    /// <summary>Others show it, and it is only said in another place now.</summary>
    public bool IsElsewhere(string? was, string? isNow) =>
        !IsPlace(was ?? isNow) && !IsSum(was ?? isNow) && (was == null || now.Has(was)) && (isNow == null || before.Has(isNow));

    /// <summary>True if there is nothing more to tell of it.</summary>
    public bool Note(string place, int at, string? was, string? isNow, bool isMeant)
    {
        if (IsSum(was) || IsSum(isNow))
        {
            if (was != null && isNow != null && !isMeant) sums.Add((place, at, was.Trim(), isNow.Trim()));
            return true;
        }
        if (IsElsewhere(was, isNow)) return true;
        if (isNow != null) changes[Book.WordsOf(isNow)] = (was == null ? null : Book.WordsOf(was), isMeant);
        else if (was != null) gone.Add((Book.WordsOf(was), isMeant));
        return false;
    }

    public void End(List<string> written, News news)
    {
        foreach (var (place, at, was, isNow) in sums)
        {
            uint old = Letters.Read(was.AsSpan(Start.Length)), rest = old - SumBefore(place, _ => true) & 0xffffff;
            var lost = gone.FirstOrDefault(line => Letters.Number(line.Words) == rest);
            bool isTold = rest == 0 || lost.Words != null, isDrawn = Math.Abs(Drawn(was) - Drawn(isNow)) <= Slack;
            if (!isTold) news.Add(place, null, "shows otherwise what others show, too");
            if (!isDrawn) news.Add(place, null, "is drawn otherwise, in the same words");
            written[at] = $" {Start}{Letters.Of(SumBefore(place, meant => !meant) + (lost.IsMeant ? 0 : rest))} @{(isDrawn ? Drawn(isNow) : Drawn(was))}";
        }
    }

    // ---- in the file

    /// <summary>There all sums stand at the end, where they are in nobody's way who reads what has changed.</summary>
    public static IEnumerable<string> PutLast(IEnumerable<string> lines)
    {
        var (place, sums) = ("", new List<string>());
        foreach (var line in lines)
        {
            if (IsPlace(line)) place = line;
            if (IsSum(line)) sums.Add($" {place} {line[(Start.Length + 1)..]}");
            else yield return line;
        }
        foreach (var line in sums.Count > 0 ? sums.Prepend(Start.Trim()) : []) yield return line;
    }

    /// <summary>Each sum below its place again.</summary>
    public static IEnumerable<string> PutBack(IEnumerable<string> lines)
    {
        var all = lines.ToList();
        int end = all.IndexOf(Start.Trim()) is >= 0 and var found ? found : all.Count;
        var sums = all.Skip(end + 1).ToDictionary(line => line[1..line.LastIndexOf(' ', line.LastIndexOf(' ') - 1)]);
        var place = "";
        for (int i = 0; i < end; i++)
        {
            if (IsPlace(all[i])) place = all[i];
            yield return all[i];
            if ((i + 1 == end || IsPlace(all[i + 1])) && sums.TryGetValue(place, out var sum)) yield return $" {Start}{sum[(place.Length + 2)..]}";
        }
    }

    /// <summary>As if some of the changes had never been.</summary>
    uint SumBefore(string place, Func<bool, bool> isUndone) => SumOf(whole[place].Select(line => changes.TryGetValue(line, out var change) && isUndone(change.IsMeant) ? change.Was : line).OfType<string>().Distinct());

    static long Drawn(string sum) => long.Parse(sum[(sum.LastIndexOf('@') + 1)..]);

    /// <summary>Lines that were said, however they were measured.</summary>
    sealed class Known
    {
        readonly Dictionary<string, List<string>> all = [];

        public Known(params IEnumerable<string> lines)
        {
            foreach (var line in lines) Add(line);
        }

        public bool Has(string line) => all.TryGetValue(Book.WordsOf(line), out var places) && places.Exists(one => Book.IsNear(one, line.Trim()));

        public bool Add(string line)
        {
            if (Has(line)) return false;
            if (!all.TryGetValue(Book.WordsOf(line), out var places)) all[Book.WordsOf(line)] = places = [];
            places.Add(line.Trim());
            return true;
        }
    }
}
