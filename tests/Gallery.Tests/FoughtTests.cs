using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>What comes of many short fights: what has become of everybody, and what was seen and heard meanwhile, stands in "fought.txt".</summary>
public class FoughtTests
{
    static readonly string[] signs = ["shows ", "sounds "];

    [Fact]
    public void Every_fight_goes_as_it_went()
    {
        List<Bout> bouts = [.. MatchBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var fights = new ConcurrentDictionary<string, List<string>>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => fights[bout.Name] = bout.Fight());
        var all = fights.SelectMany(fight => fight.Value.Select(line => (Place: Array.Exists(signs, line.StartsWith) ? SubjectOf(fight.Key) : fight.Key, Line: line))).Distinct();
        Book.Compare("fought.txt", all.GroupBy(one => one.Place, one => one.Line).ToDictionary(place => place.Key, place => place.ToList()).SayOnce(signs));
    }

    /// <summary>All fights of one creature, or of one skill.</summary>
    static string SubjectOf(string fight) => string.Join('/', fight.Split('/').Take(fight.StartsWith("skills") ? 3 : 2));
}
