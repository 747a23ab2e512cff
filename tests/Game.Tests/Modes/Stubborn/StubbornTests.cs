using System.Collections.Concurrent;

namespace Krelo.Tests.Modes;

/// <summary>No input at any moment makes it impossible to finish a match.</summary>
/// <remarks>By default a few matches run, enough to notice a missing wall. STUBBORN=1-3600 plays every stage with every hero, and all other modes as often;
/// STUBBORN=700-700 repeats one of them.</remarks>
public class StubbornTests
{
    const int Heroes = 5, Stages = 90;
    const float StubbornSeconds = 40;

    static readonly string fights = Environment.GetEnvironmentVariable("STUBBORN") ?? "1-24";

    [Fact]
    public void Match_can_be_finished_after_any_input()
    {
        int[] range = [.. fights.Split('-').Select(int.Parse)];
        var lost = new ConcurrentQueue<string>();
        ParallelRuns.Run(range[^1] + 1 - range[0], i =>
        {
            int seed = range[0] + i;
            try
            {
                if (Fight(seed) is { } story) lost.Enqueue(story);
            }
            catch (Exception slip)
            {
                lost.Enqueue($"Seed {seed}: {slip}");
            }
        });
        Assert.True(lost.IsEmpty, string.Join('\n', lost));
    }

    static string? Fight(int seed)
    {
        var grounds = Enum.GetValues<MatchKind>();
        int place = seed / grounds.Length;
        using var run = new StubbornRun(seed);
        return run.Play(grounds[seed % grounds.Length], place * 7 % Stages, (place + place / Stages) % Heroes, StubbornSeconds);
    }
}
