/*
 * Lets the AIs play real matches and measures how well and how cheaply they do it. AutoPlayRun
 * takes level and gear for each stage from a simulated typical player, fights with Auto, and adds
 * up idle time and quick turns over the stages. The first test runs one such game per hero in
 * parallel and checks wins and both averages. The cost test repeats decisions in the middle of a
 * fight and checks their time and allocations.
 */
using System.Diagnostics;
using Krelo.Ai;
using Krelo.Balance;
using Krelo.Data;
using Krelo.Engine;
using Xunit.Abstractions;

namespace Krelo.Tests.Ai;

/// <summary>Checks the AIs of all heroes in real matches.</summary>
[Trait("Takes", "long")]
public class AutoLandTests
{
    const int Stages = 10;

    sealed class AutoPlayRun : MatchTestBase
    {
        /// <summary>Share of the time in which the hero stands idle, and number of quick turns to and fro per second.</summary>
        public float Idle, TurnsPerSecond;
        readonly Player plan;

        public AutoPlayRun(int seed) : base(seed) => plan = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Typical).Until(new(0, Stages - 1));

        public bool Play(int hero, int number)
        {
            // Stages are numbered from 1 in a match but from 0 in the plan, so number 1 looks up
            // index 0.
            var wanted = plan.First[new(0, number - 1)];
            Enter(number, wanted.Level, (int)Math.Round(wanted.Gear), map: 0, hero);
            Hero.autoController.SetAutoPlayer(true);
            // Starting at 1 second keeps the first turn from counting as a quick one.
            float free = 0, idle = 0, since = 1, x = 0;
            int restless = 0;
            bool left = false;
            Until(() =>
            {
                since += Clock.Tick;
                // Time in which the hero can't be controlled, is dead or has already won counts
                // neither as free nor as idle.
                if (Hero is { isControl: true, isDead: false } && !Match.isWinGame)
                {
                    free += Clock.Tick;
                    if (Hero is { isAttack: false, isSkill: false, isStun: false } && MathF.Abs(Hero.positionX - x) < 0.005f)
                        idle += Clock.Tick;
                    // This must come before since is reset. A turn 0.1 s after the previous one
                    // counts; one after 0.3 s only restarts the time.
                    if (Hero.flipChar != left && since < 0.2f) restless++;
                    if (Hero.flipChar != left) since = 0;
                }
                // Position and direction are also kept while the hero isn't free, so that the next
                // free tick is compared with the tick just before it.
                x = Hero.positionX;
                left = Hero.flipChar;
                return Match.canBackToMenu;
            }, Match.timeToFinish + 10);
            // Each fight adds a tenth of its own share, so after all ten stages the sum is their
            // mean. With fewer stages played it would be too small.
            Idle += idle / free / Stages;
            TurnsPerSecond += restless / free / Stages;
            return Match.isWinGame;
        }
    }

    /// <summary>All five heroes, each in its own game.</summary>
    [Fact]
    public void Each_AI_wins_the_first_land_without_idling_or_turning_to_and_fro()
    {
        var won = new int[5];
        var idle = new float[5];
        var restless = new float[5];
        // Each run writes only to the elements of its own hero, so the parallel runs need no lock.
        ParallelRuns.Run(won.Length, hero =>
        {
            using var evening = new AutoPlayRun(7);
            for (int number = 1; number <= Stages; number++)
                if (evening.Play(hero, number)) won[hero]++;
            idle[hero] = evening.Idle;
            restless[hero] = evening.TurnsPerSecond;
        });
        Assert.All(won, number => Assert.InRange(number, 8, Stages));
        Assert.All(idle, share => Assert.InRange(share, 0, 0.12f));
        Assert.All(restless, turns => Assert.InRange(turns, 0, 0.25f));
    }
}

/// <summary>Checks the cost of a decision of the AI.</summary>
public class AICostTests(ITestOutputHelper output) : MatchTestBase
{
    [Theory]
    [InlineData(0), InlineData(2), InlineData(4)]
    public void Decision_takes_microseconds_and_allocates_nothing(int hero)
    {
        const int rounds = 40, decisions = 100;
        Enter(9, level: 12, 10, map: 0, hero);
        Hero.autoController.SetAutoPlayer(true);
        Wait(14);                                          // in the middle of a fight, so that everything is in use
        var mind = PlayerAI.Of(Hero)!;
        // These calls aren't measured: they get compilation and first-time allocations out of the
        // way, which would otherwise spoil the zero expected below.
        for (int i = 0; i < 200; i++) mind.UpdateAI(0);
        double quickest = double.MaxValue;                 // the quickest round, because other processes may interrupt some of them
        // Counts only this thread, so tests that run at the same time don't matter.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int round = 0; round < rounds; round++)
        {
            long began = Stopwatch.GetTimestamp();
            for (int i = 0; i < decisions; i++) mind.UpdateAI(0);
            quickest = Math.Min(quickest, Stopwatch.GetElapsedTime(began).TotalMilliseconds / decisions);
        }
        // Read before the output is written, because formatting the text allocates memory itself.
        long litter = GC.GetAllocatedBytesForCurrentThread() - before;
        output.WriteLine($"{1000 * quickest:0.0} µs");
        // The value is in milliseconds, so the limit is 50 µs per decision.
        Assert.InRange(quickest, 0, 0.05);
        Assert.Equal(0, litter);
    }
}
