using System.Collections.Concurrent;

namespace Krelo.Gallery.Tests;

/// <summary>What comes of many short fights, one a line in "fought.txt": what has become of everybody, then two letters for all that has happened in each
/// part of it. Whoever means a change renews it together with "seen.txt".</summary>
public class FoughtTests
{
    const int Told = 25, Details = 5;

    static readonly string file = Book.FileOf("fought.txt");

    [Fact]
    public void Every_fight_goes_as_it_went()
    {
        List<Bout> bouts = [.. MatchBouts.All, .. CreatureBouts.All, .. HeroBouts.All, .. GearBouts.All];
        var now = new ConcurrentDictionary<string, (string Sum, List<string>[] Lines)>();
        Parallel.ForEach(Partitioner.Create(bouts, EnumerablePartitionerOptions.NoBuffering), bout => now[bout.Name] = bout.Fight());
        if (Book.IsNew)
        {
            File.WriteAllLines(file, now.OrderBy(bout => bout.Key, StringComparer.Ordinal)
                .Select(bout => $"{bout.Key}: {bout.Value.Sum} | {string.Concat(bout.Value.Lines.Select(Letters))}"));
            return;
        }
        var before = File.ReadLines(file).Select(line => line.Split(": ", 2)).ToDictionary(line => line[0], line => line[1].Split(" | "));
        var changed = now.Keys.Where(name => !before.TryGetValue(name, out var old) || old[0] != now[name].Sum
            || old[1] != string.Concat(now[name].Lines.Select(Letters)))
            .Order(StringComparer.Ordinal).ToList();
        Assert.True(changed.Count == 0 && before.Count == now.Count,
            $"""
            {changed.Count} fights go otherwise. Missing: {string.Join(", ", before.Keys.Except(now.Keys))}
            {string.Join('\n', changed.Take(Told).Select(name => Tell(name, before.GetValueOrDefault(name), now[name])))}
            {(changed.Count > Told ? "Also: " + string.Join(", ", changed.Skip(Told)) : "")}
            """);
    }

    static string Letters(List<string> part) => Writer.LettersOf(Words.WithoutAccounts(string.Join('\n', part)));

    /// <summary>Whose fate is another one, and how the first part begins in which something else happens.</summary>
    static string Tell(string name, string[]? before, (string Sum, List<string>[] Lines) now)
    {
        if (before == null) return $"{name}: new";
        var (was, isNow) = (before[0].Split("; "), now.Sum.Split("; "));
        var other = now.Lines.Where((part, i) => Letters(part) != before[1].Substring(i * 2, 2)).FirstOrDefault() ?? [];
        return $"{name}: {string.Join("; ", was.Except(isNow))} -> {string.Join("; ", isNow.Except(was))}\n    {string.Join(" | ", other.Take(Details))}";
    }
}
