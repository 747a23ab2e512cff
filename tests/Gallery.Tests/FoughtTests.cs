using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>Compares the results of many short fights with "fought.txt": what happened to each character, and which effects and sounds there were.</summary>
public class FoughtTests
{
    static readonly string[] signs = ["shows ", "sounds "];

    [Fact]
    public void Fights_match_their_summary()
    {
        List<Bout> bouts = [.. MatchBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var fights = new ConcurrentDictionary<string, List<string>>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => fights[bout.Name] = bout.Fight());
        var all = fights.SelectMany(fight => fight.Value.Select(line => (Place: Array.Exists(signs, line.StartsWith) ? SubjectOf(fight.Key) : fight.Key, Line: line))).Distinct();
        Book.Compare("fought.txt", all.GroupBy(one => one.Place, one => one.Line).ToDictionary(place => place.Key, place => place.ToList()).SayOnce(signs));
    }

    /// <summary>Effects and sounds are listed once for all fights of a creature or skill.</summary>
    static string SubjectOf(string fight) => string.Join('/', fight.Split('/').Take(fight.StartsWith("skills") ? 3 : 2));
}
