using System.Globalization;
using System.IO.Enumeration;
using System.Text.RegularExpressions;

namespace Krelo.Gallery.Tests;

/// <summary>Compares the game with its recorded summaries, the text files beside these tests. Each lists places, and below them, indented, what the game shows
/// or does there. "menu/duel, like menu/charms" begins a place that lists only its differences from another one: lines that are new, and "without" those that
/// are missing.</summary>
static partial class RecordedSummary
{
    /// <summary>Numbers behind " @" are measurements. They match within this share, or within this difference.</summary>
    const double RelativeTolerance = 0.1, AbsoluteTolerance = 1;

    /// <summary>The changes to record, from the environment variable SEEN: "new" stands for all, other names for a file, a place or a line, as in
    /// SEEN=lives,menu/*,*Bundles*.</summary>
    static readonly string[] intended = (Environment.GetEnvironmentVariable("SEEN") ?? "")
        .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    public static bool IsIntended(string file, string name) => IsIntended(intended, file, name);

    static bool IsIntended(string[] intended, string file, params string?[] words) =>
        Array.Exists(intended, name => name == "new" || name + ".txt" == file
            || Array.Exists(words, word => word != null && FileSystemName.MatchesSimpleExpression(name, word)));

    /// <summary>Lines that appear in this many places are listed once for all of them.</summary>
    const int MinPlaces = 8;

    /// <summary>Moves lines that begin with one of the words and appear in many places to an entry of their own.</summary>
    public static Dictionary<string, List<string>> JoinRepeated(this Dictionary<string, List<string>> places, params string[] prefixes)
    {
        var common = places.Values.SelectMany(place => place.Where(line => Array.Exists(prefixes, line.StartsWith)).Distinct())
            .CountBy(line => line).Where(one => one.Value >= MinPlaces).Select(one => one.Key).ToHashSet();
        foreach (var place in places.Values) place.RemoveAll(common.Contains);
        places["many places"] = [.. common];
        return places;
    }

    /// <summary>Fails if anything differs from the summary, except for changes to record, which are written to it.</summary>
    /// <param name="name">File name of the summary.</param>
    /// <param name="legend">What its places and lines mean, for the message.</param>
    /// <param name="now">Places and their lines as they are now.</param>
    /// <param name="isOnce">Whether a line is listed only at the first place that has it; a change of one of several places isn't noticed then.</param>
    /// <param name="tolerance">Share by which measurements may differ.</param>
    public static void Compare(string name, string legend, IEnumerable<KeyValuePair<string, List<string>>> now, bool isOnce = false,
        double tolerance = RelativeTolerance)
    {
        var file = Path.Combine(Engine.Folders.Content, "..", "tests", "Gallery.Tests", name);
        var (written, news) = Merge(name, File.Exists(file) ? PlaceInheritance.Complete(File.ReadLines(file)) : [], now, isOnce, intended, tolerance);
        if (intended.Length > 0) File.WriteAllLines(file, isOnce ? written : PlaceInheritance.Shorten(written));
        Assert.True(news.IsEmpty, news.Message(name, legend));
    }

    /// <summary>Returns the summary with the intended changes applied, and all other changes.</summary>
    public static (List<string> Written, SummaryChanges News) Merge(string name, IEnumerable<string> before,
        IEnumerable<KeyValuePair<string, List<string>>> now, bool isOnce, string[] intended, double tolerance = RelativeTolerance)
    {
        var news = new SummaryChanges();
        var written = new List<(string Place, string Line)>();
        var left = now.OrderBy(place => place.Key, StringComparer.Ordinal)
            .SelectMany(place => place.Value.Distinct().Select(line => (Place: place.Key, Line: line.ReplaceLineEndings("|"))))
            .GroupBy(seen => (isOnce ? "" : seen.Place, WithoutMeasurements(seen.Line))).ToDictionary(same => same.Key, same => same.ToList());
        var gone = new List<(string Place, string Line)>();
        foreach (var was in PlaceInheritance.Places(before).SelectMany(place => place.Lines.Select(line => (Place: place.Name, Line: line[1..]))))
            if (left.GetValueOrDefault((isOnce ? "" : was.Place, WithoutMeasurements(was.Line))) is { } same
                && same.Find(seen => IsNear(was.Line, seen.Line, tolerance)) is { Line: not null } again)
            {
                written.Add((same.Exists(seen => seen.Place == was.Place) ? was.Place : again.Place, was.Line));
                same.RemoveAll(seen => isOnce || seen == again);
            }
            else gone.Add(was);
        var come = left.Values.SelectMany(same => isOnce ? same.Take(1) : same).ToLookup(seen => seen.Place, seen => seen.Line);
        foreach (var place in gone.Select(was => was.Place).Union(come.Select(seen => seen.Key)).Order(StringComparer.Ordinal))
            foreach (var (was, isNow) in Pairs([.. gone.Where(one => one.Place == place).Select(one => one.Line)], [.. come[place]]))
            {
                bool isIntended = IsIntended(intended, name, place, was, isNow);
                if (!isIntended) news.Add(place, was, isNow);
                if ((isIntended ? isNow : was) is { } line) written.Add((place, line));
            }
        return ([.. written.GroupBy(one => one.Place, one => one.Line).OrderBy(place => place.Key, StringComparer.Ordinal)
            .SelectMany(place => place.Order(StringComparer.Ordinal).Select(line => " " + line).Prepend(place.Key))], news);
    }

    /// <summary>Pairs removed lines with the new ones that replace them: those that differ only in numbers, then those with the same first word.</summary>
    static IEnumerable<(string? Was, string? Is)> Pairs(List<string> gone, List<string> come)
    {
        foreach (var kind in (Func<string, string>[])[line => Numbers().Replace(line, "#"), line => line.Trim().Split(' ')[0]])
            foreach (var was in gone.ToList())
                if (come.Find(line => kind(line) == kind(was)) is { } isNow)
                {
                    yield return (was, isNow);
                    gone.Remove(was);
                    come.Remove(isNow);
                }
        foreach (var was in gone) yield return (was, null);
        foreach (var isNow in come) yield return (null, isNow);
    }

    /// <summary>Whether the measurements of two lines match; their words are equal.</summary>
    public static bool IsNear(string one, string other, double tolerance = RelativeTolerance) => one == other || Measurements(one).Zip(Measurements(other))
        .All(pair => Math.Abs(pair.First - pair.Second) <= Math.Max(AbsoluteTolerance, tolerance * Math.Max(Math.Abs(pair.First), Math.Abs(pair.Second))));

    static IEnumerable<double> Measurements(string line) =>
        Numbers().Matches(line[MeasurementStart(line)..]).Select(number => double.Parse(number.Value, CultureInfo.InvariantCulture));

    static int MeasurementStart(string line) => line.IndexOf(" @", StringComparison.Ordinal) is >= 0 and var at ? at : line.Length;

    /// <summary>The line with its measurements replaced, to find lines that differ only in these.</summary>
    static string WithoutMeasurements(string line) => line[..MeasurementStart(line)] + Numbers().Replace(line[MeasurementStart(line)..], "#");

    [GeneratedRegex(@"-?\d+(\.\d+)?")]
    private static partial Regex Numbers();
}
