using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>What there is to see and what happens in every exhibit, with two letters for each line of it in "seen.txt". A change that nobody meant is
/// named here. Whoever meant it writes that file anew: SEEN=new dotnet test tests/Gallery.Tests -c Release</summary>
public class SeenTests
{
    const int Told = 40;

    /// <summary>Where what happens matters more than how it begins: these are seen for some seconds more.</summary>
    static readonly string[] fights = ["skills", "chains", "leaps", "creatures", "pets", "hazards", "dojo"];
    /// <summary>There a hero stands among others: he does the same to his left.</summary>
    static readonly string[] heroes = ["skills", "chains", "leaps"];

    static readonly string file = Path.Combine(Folders.Content, "..", "tests", "Gallery.Tests", "seen.txt");

    [Fact]
    public void Every_exhibit_is_as_it_was_written_down()
    {
        var now = LookAtAll();
        if (Environment.GetEnvironmentVariable("SEEN") == "new")
        {
            File.WriteAllLines(file, now.Select(exhibit => $"{exhibit.Key} {string.Concat(exhibit.Value.Select(Letters))}"));
            return;
        }
        var before = File.ReadLines(file).Select(line => line.Split(' ')).ToDictionary(line => line[0], line => line[1].Chunk(2).Select(two => new string(two)).ToList());
        var changed = now.Where(exhibit => !(before.GetValueOrDefault(exhibit.Key) ?? []).SequenceEqual(exhibit.Value.Select(Letters))).ToList();
        var fresh = changed.SelectMany(exhibit => New(before.GetValueOrDefault(exhibit.Key) ?? [], exhibit.Value).Distinct().Select(line => (line, exhibit.Key)))
            .GroupBy(line => line.line, line => line.Key).OrderByDescending(line => line.Count());
        Assert.True(changed.Count == 0 && before.Count == now.Count,
            $"""
            {changed.Count} exhibits have changed: {string.Join(", ", changed.Take(Told).Select(exhibit => exhibit.Key))}
            Missing: {string.Join(", ", before.Keys.Except(now.Keys))}
            What is new in them:
            {string.Join('\n', fresh.Take(Told).Select(line => $"{line.Count(),4} times, as in {line.First()}: {line.Key}"))}
            """);
    }

    /// <summary>Exhibits of a group share what they show, and lessons lie over all others.</summary>
    static SortedDictionary<string, string[]> LookAtAll()
    {
        var seen = new ConcurrentDictionary<string, string[]>();
        var groups = Exhibits.All.GroupBy(exhibit => exhibit.Name.Split('/')[0]).OrderByDescending(group => group.Count()).ToList();
        Parallel.ForEach(Partitioner.Create(groups.Where(group => group.Key != "lesson"), EnumerablePartitionerOptions.NoBuffering), Look);
        Look(groups.First(group => group.Key == "lesson"));
        return new(seen, StringComparer.Ordinal);

        void Look(IGrouping<string, Exhibit> group)
        {
            foreach (var exhibit in group)
            {
                seen[exhibit.Name] = LookAt(exhibit);
                if (heroes.Contains(group.Key)) seen[exhibit.Name + "/left"] = LookAt(ToTheLeft(exhibit));
            }
        }
    }

    public static string[] LookAt(Exhibit exhibit)
    {
        try { return Play(exhibit); }
        catch (Exception error) { return [$"{error.GetType().Name} {error.Message.ReplaceLineEndings(" ")}"]; }
    }

    static Exhibit ToTheLeft(Exhibit exhibit) => exhibit with
    {
        Play = time =>
        {
            if (MathF.Abs(time - 1.2f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(Key.A);
            if (MathF.Abs(time - 1.3f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(Key.A, false);
            exhibit.Play?.Invoke(time);
        },
    };

    static string[] Play(Exhibit exhibit)
    {
        var lines = new List<string>();
        float time = 0;
        using var stage = Pictures.Open(null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
        for (; time < exhibit.At && exhibit.Ready?.Invoke() != true; time += Clock.Tick) Pass();
        lines.AddRange(Words.Of(stage));
        foreach (float later in fights.Contains(exhibit.Name.Split('/')[0]) ? (float[])[0.6f, 2.5f] : [])
        {
            for (; time < exhibit.At + later; time += Clock.Tick) Pass();
            lines.AddRange(Words.Of(stage));
        }
        return [.. lines];

        void Pass()
        {
            exhibit.Play?.Invoke(time);
            stage.Update();
        }
    }

    /// <summary>Numbers of this length are drawn for each account.</summary>
    internal static string Letters(string line)
    {
        const string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+-";
        uint sum = 2166136261;
        foreach (char c in Regex.Replace(line, "[0-9]{12,}", "")) sum = (sum ^ c) * 16777619;
        sum ^= sum >> 15;
        return $"{letters[(int)(sum & 63)]}{letters[(int)(sum >> 6 & 63)]}";
    }

    static IEnumerable<string> New(List<string> before, string[] now)
    {
        var left = before.ToList();
        return now.Where(line => !left.Remove(Letters(line)));
    }
}
