namespace Krelo.Tests;

/// <summary>Lets many games run at once, but no more than there are cores, whichever tests they belong to. Otherwise each loop would begin all of its games
/// together: they would take the memory, and keep the tests beside them waiting for minutes.</summary>
static class SideBySide
{
    static readonly ParallelOptions turns = new()
    {
        TaskScheduler = new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Environment.ProcessorCount).ConcurrentScheduler,
    };

    public static void Run(int games, Action<int> play) => Parallel.For(0, games, turns, play);
}
