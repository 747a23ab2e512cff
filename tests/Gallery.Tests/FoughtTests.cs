using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>Compares the results of many short fights with "fought.txt": what happened to each character, and which effects and sounds there were.</summary>
public class FoughtTests
{
    static readonly string[] repeatedPrefixes = ["shows ", "sounds ", "draws "];
    static readonly string[] linesOfSubjects = [.. repeatedPrefixes, "plays "];

    const string Voice = "voice and steps";

    const string legend = """
        A place is a fight, defined in tests/Gallery.Tests/Fights. "near @4.9,0, 4 m, -1254 in 7 hits, down 2.5 s" is the enemy "near": its last position,
        the distance that it moved, the health that it lost, and the seconds that it spent knocked down. "shows" is an effect, "sounds" a sound,
        "plays" the clips of a figure, "draws" single drawings and their scale.
        Fights with a charm or a passive skill list only what differs from the same fight without it, "charms/none".
        """;

    [Fact]
    public void Fights_match_their_summary()
    {
        List<TestFight> bouts = [.. MatchBouts.All, .. PlaceBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var fights = new ConcurrentDictionary<string, List<string>>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => fights[bout.Name] = bout.Fight());
        foreach (var (name, other) in bouts.Where(bout => bout.ComparedWith != null).Select(bout => (bout.Name, fights[bout.ComparedWith!])).ToList())
            fights[name] = DifferencesFrom(other, fights[name]);
        var all = fights.SelectMany(fight =>
            fight.Value.Select(line => (Place: Array.Exists(linesOfSubjects, line.StartsWith) ? SubjectOf(fight.Key) : fight.Key,
                Line: fight.Key.StartsWith("creatures/") ? KeepVoice(line) : line))).Distinct();
        var places = all.GroupBy(one => one.Place, one => one.Line).ToDictionary(place => place.Key, place => place.ToList()).JoinRepeated(repeatedPrefixes);
        RecordedSummary.Compare("fought.txt", legend, places.Select(place => KeyValuePair.Create(place.Key, JoinPictures(place.Value))));
    }

    /// <summary>Voices and footsteps are listed for each creature, although many have the same.</summary>
    static string KeepVoice(string line) => line.Replace("sounds voice_", Voice + " voice_").Replace("sounds step_", Voice + " step_");

    /// <summary>Joins lines about clips and drawings: "plays goat idle" and "plays goat walk" become "plays goat: idle walk".</summary>
    static List<string> JoinPictures(List<string> lines)
    {
        static string? About(string line) => line.StartsWith("plays ") ? string.Join(' ', line.Split(' ').Take(2)) : line.StartsWith("draws ") ? "draws"
            : line.StartsWith(Voice) ? Voice : null;
        return
        [
            .. lines.Where(line => About(line) == null),
            .. lines.Where(line => About(line) != null).GroupBy(About)
                .Select(about => $"{about.Key}:{string.Concat(about.Order(StringComparer.Ordinal).Select(line => line[about.Key!.Length..]))}"),
        ];
    }

    /// <summary>The lines that differ from another fight. Effects and sounds are kept.</summary>
    static List<string> DifferencesFrom(List<string> other, List<string> fight)
    {
        static string SubjectOf(string line) => line.Split(" @")[0];
        var differences = fight.Where(line => Array.Exists(repeatedPrefixes, line.StartsWith) || !other.Contains(line)).ToList();
        differences.AddRange(other.Select(SubjectOf).Except(fight.Select(SubjectOf)).Where(line => !Array.Exists(repeatedPrefixes, line.StartsWith))
            .Select(line => "without: " + line));
        return differences;
    }

    /// <summary>Effects and sounds are listed once for all fights of a creature or skill.</summary>
    static string SubjectOf(string fight) => string.Join('/', fight.Split('/').Take(fight.StartsWith("skills") ? 3 : 2));
}
