using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>What comes of many short fights: what has become of everybody, and what was seen and heard meanwhile, stands in "fought.txt".</summary>
public class FoughtTests
{
    [Fact]
    public void Every_fight_goes_as_it_went()
    {
        List<Bout> bouts = [.. MatchBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var now = new ConcurrentDictionary<string, (List<string> Sum, List<string> Lines)>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => now[bout.Name] = bout.Fight());
        Book.Tell("fought.txt", now.OrderBy(bout => bout.Key, StringComparer.Ordinal).SelectMany(bout => bout.Value.Lines.Select(line => $"{bout.Key}: {line}")));
        var known = new HashSet<string>();
        Book.Compare("fought.txt", now.OrderBy(bout => bout.Key, StringComparer.Ordinal).ToDictionary(bout => bout.Key, bout => bout.Value.Sum.FindAll(line => !IsCommon(line) || known.Add(line))));
    }

    /// <summary>Many fights look and sound alike: that is said once.</summary>
    static bool IsCommon(string line) => line.StartsWith("effects ") || line.StartsWith("sounds ");
}
