using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>Compares the results of many short fights with "fought.txt": what happened to each character, and which effects and sounds there were.</summary>
public class FoughtTests
{
    static readonly string[] repeatedPrefixes = ["shows ", "sounds "];

    const string legend = """
        A place is a fight, defined in tests/Gallery.Tests/Fights. "near @4.9,0, 4 m, -1254 in 7 hits, down 2.5 s" is the enemy "near": its last position,
        the distance that it moved, the health that it lost, and the seconds that it spent knocked down. "shows" is an effect, "sounds" a sound.
        """;

    [Fact]
    public void Fights_match_their_summary()
    {
        List<TestFight> bouts = [.. MatchBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var fights = new ConcurrentDictionary<string, List<string>>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => fights[bout.Name] = bout.Fight());
        var all = fights.SelectMany(fight =>
            fight.Value.Select(line => (Place: Array.Exists(repeatedPrefixes, line.StartsWith) ? SubjectOf(fight.Key) : fight.Key, Line: line))).Distinct();
        RecordedSummary.Compare("fought.txt", legend,
            all.GroupBy(one => one.Place, one => one.Line).ToDictionary(place => place.Key, place => place.ToList()).JoinRepeated(repeatedPrefixes));
    }

    /// <summary>Effects and sounds are listed once for all fights of a creature or skill.</summary>
    static string SubjectOf(string fight) => string.Join('/', fight.Split('/').Take(fight.StartsWith("skills") ? 3 : 2));
}
