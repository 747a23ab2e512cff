namespace Krelo.Tests;

/// <summary>Runs simulations in parallel, limited to the number of cores over all tests. Without a common limit, several tests together would use too much
/// memory and delay each other.</summary>
static class ParallelRuns
{
    static readonly ParallelOptions turns = new()
    {
        TaskScheduler = new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Environment.ProcessorCount).ConcurrentScheduler,
    };

    public static void Run(int games, Action<int> play) => Parallel.For(0, games, turns, play);
}
