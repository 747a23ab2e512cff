using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Xunit.Abstractions;

namespace Krelo.Tests.Ai;

/// <summary>The Blunder at the end of every land, fought by somebody simple who is as strong as the balance wants him.</summary>
/// <remarks>Each once. PLAYERS=6 sends six players with different luck.</remarks>
public class BossFightTests(ITestOutputHelper output)
{
    static readonly int players = int.TryParse(Environment.GetEnvironmentVariable("PLAYERS"), out int count) ? count : 1;

    [Fact]
    public void Every_Blunder_is_beaten_in_about_the_time_that_is_planned()
    {
        var fights = new BossFight[players * Curve.Maps];
        Parallel.For(0, fights.Length, i =>
        {
            using var fight = fights[i] = new(1 + i / Curve.Maps, i % Curve.Maps);
            fight.Play();
        });
        foreach (var land in fights.GroupBy(fight => fight.Map))
        {
            output.WriteLine($"{land.Key + 1}-15: {land.Average(f => f.Seconds):0} s ({land.Min(f => f.Seconds):0} to {land.Max(f => f.Seconds):0}), planned {land.Average(f => f.Planned):0}; "
                + $"{land.Average(f => f.Health):P0} left, {land.Sum(f => f.Defeats)} defeats");
            Assert.InRange(land.Average(f => f.Seconds / f.Planned), 0.5, 2);
        }
    }

    sealed class BossFight : MatchRoom
    {
        const int Tries = 8;

        readonly Win plan;

        public BossFight(int luck, int map) : base(luck)
        {
            var goal = new Goal(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.Boss);
            (Map, plan) = (map, new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(goal).First[goal]);
        }

        public int Map { get; }
        public int Defeats { get; private set; }
        public double Seconds { get; private set; }
        public double Health { get; private set; }
        public double Planned => plan.Match.Boss;

        public void Play()
        {
            while (!Fight()) Assert.True(++Defeats < Tries, $"{Map + 1}-15 was lost {Defeats} times.");
        }

        bool Fight()
        {
            Enter(StagePlan.Boss + 1, plan.Level, (int)Math.Round(plan.Gear), Map);
            var fighter = new SimpleFighter(stage);
            Seconds = 0;
            Until(() =>
            {
                fighter.Play();
                if (Battle.Now.listEnemies.Exists(enemy => enemy is EnemyController { isBoss: true, isSpecial: false, CanHurt: true })) Seconds += Clock.Tick;
                return Match.canBackToMenu;
            }, Match.timeToFinish + 10);
            Health = Hero.stat.health.GetPercent();
            if (!Match.isWinGame) Match.NoRevive();
            return Match.isWinGame;
        }
    }
}
