using System.Globalization;
using System.Text.RegularExpressions;

namespace Krelo.Gallery.Tests;

/// <summary>Collects differences from a summary for the message of a failed test. Equal ones are listed once:
/// "match/1-3 and 37 more: health 110 -> 121".</summary>
sealed partial class SummaryChanges
{
    const int MaxListed = 120, MaxLength = 240;

    readonly Dictionary<string, (int Times, string Text, string Place)> all = [];
    readonly HashSet<string> places = [];

    public bool IsEmpty => all.Count == 0;

    public void Add(string place, string? was, string? isNow)
    {
        places.Add(place);
        var (kind, text) = was == null ? (isNow!, "new line: " + isNow) : isNow == null ? (was, "missing line: " + was) : ChangedPart(was, isNow);
        all[kind] = all.TryGetValue(kind, out var known) ? known with { Times = known.Times + 1 }
            : (1, text.Length > MaxLength ? text[..MaxLength] + "…" : text, place);
    }

    /// <summary>The message of the failed test: what has changed, where, and what to do.</summary>
    /// <param name="name">File name of the summary.</param>
    /// <param name="legend">What its places and lines mean.</param>
    public string Message(string name, string legend) => $"""
        The game differs from its summary in tests/Gallery.Tests/{name}: {all.Count} kinds of changes in {places.Count} places.
        A change that you didn't intend is a bug. Record the intended ones, and commit {name} with them:
            SEEN='menu/*,*Salt*' dotnet test tests/Gallery.Tests -c Release     # only places, or lines, that match these names
            SEEN=new dotnet test tests/Gallery.Tests -c Release                 # everything
        {legend}

        {string.Join('\n', Listed().Select(one => $"{one.Place}{(one.Times > 1 ? $" and {one.Times - 1} more" : "")}: {one.Text}"))}{(all.Count > MaxListed ? $"\n… and {all.Count - MaxListed} more kinds of changes" : "")}
        """;

    /// <summary>The changes for the message. If there are too many, those of different places come first, so that each cause has a line among them.</summary>
    IEnumerable<(int Times, string Text, string Place)> Listed()
    {
        var frequentFirst = all.Values.OrderByDescending(one => one.Times);
        return TakeTurns(TakeTurns(frequentFirst, 2), 1).Take(MaxListed).OrderByDescending(one => one.Times).ThenBy(one => one.Place, StringComparer.Ordinal);
    }

    /// <summary>Sorts the changes so that the first of each group comes first, then the second of each. A group has places that begin with the same words.</summary>
    static IEnumerable<(int Times, string Text, string Place)> TakeTurns(IEnumerable<(int Times, string Text, string Place)> changes, int words) =>
        changes.GroupBy(one => string.Join('/', one.Place.Split('/').Take(words))).SelectMany(group => group.Index())
            .OrderBy(one => one.Index).Select(one => one.Item);

    /// <summary>The part of a line that has changed, with the words before it. Numbers that have changed by the same percentage count as one kind of
    /// change.</summary>
    static (string Kind, string Text) ChangedPart(string was, string isNow)
    {
        var (old, now) = (was.Split(' '), isNow.Split(' '));
        int shorter = Math.Min(old.Length, now.Length), front = 0, back = 0;
        while (front < shorter && old[front] == now[front]) front++;
        while (back < shorter - front && old[^(back + 1)] == now[^(back + 1)]) back++;
        var (less, more) = (string.Join(' ', old[front..^back]), string.Join(' ', now[front..^back]));
        var about = string.Join(' ', old[..front]);
        var kind = $"{(front > 0 ? old[front - 1] : "")} {less} -> {more}";
        var (before, after) = (Numbers().Matches(less), Numbers().Matches(more));
        if (before.Count > 0 && before.Count == after.Count && Numbers().Replace(less, "#") == Numbers().Replace(more, "#"))
        {
            var shares = before.Zip(after, (one, other) => (Read(other) / Read(one) - 1).ToString("P0", CultureInfo.InvariantCulture)).Distinct().ToList();
            if (shares.Count == 1) kind = $"{(front > 0 ? Numbers().Replace(old[front - 1], "#") : "")} {shares[0]}";
        }
        var text = $"{about} {less} -> {more}{(back > 0 ? " " + string.Join(' ', now[^back..]) : "")}".Trim();
        return (kind, text.Length > MaxLength && old.Length == now.Length ? ListChangedWords(old, now) : text);
    }

    /// <summary>For long lines: the beginning, and only the words that differ by more than the tolerance, each with the word before it.</summary>
    static string ListChangedWords(string[] old, string[] now) => $"{string.Join(' ', old.Take(2))} … " + string.Join(", ", Enumerable.Range(1, old.Length - 1)
        .Where(i => Numbers().Replace(old[i], "#") != Numbers().Replace(now[i], "#") || !RecordedSummary.IsNear(" @" + old[i], " @" + now[i])).Select(i => $"{old[i - 1]} {old[i].TrimEnd(',')} -> {now[i].TrimEnd(',')}"));

    static double Read(Match number) => double.Parse(number.Value.Replace(",", ""), CultureInfo.InvariantCulture);

    [GeneratedRegex(@"\d[\d,]*(\.\d+)?")]
    private static partial Regex Numbers();
}
