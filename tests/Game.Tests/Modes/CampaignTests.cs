using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Gallery;

namespace Krelo.Tests;

/// <summary>The first land, played through by somebody simple who is as strong as the balance wants him.</summary>
public class CampaignTests
{
    const int Players = 4;

    [Fact]
    public void The_first_land_is_won_in_its_time()
    {
        var runs = new LandRun[Players];
        Parallel.For(0, Players, i =>
        {
            using var run = runs[i] = new(i + 1);
            run.Play();
        });
        for (int number = 0; number < UtilityGame.MAX_STAGE_IN_MAP; number++) Assert.InRange(runs.Average(run => run.Ratios[number]), 2 / 3.0, 4 / 3.0);
        Assert.InRange(runs.SelectMany(run => run.Kills).Average() / runs.SelectMany(run => run.Planned).Average(), 2 / 3.0, 4 / 3.0);
    }
}

/// <summary>One player's way through the first land.</summary>
sealed class LandRun : MatchRoom
{
    const int Tries = 6;

    /// <summary>The seconds that each stage took, as a share of what the balance wants.</summary>
    public readonly List<double> Ratios = [];
    /// <summary>The seconds that an ordinary enemy stood his ground, and those that the balance wants.</summary>
    public readonly List<double> Kills = [], Planned = [];

    readonly Player plan;

    public LandRun(int luck) : base(luck) => plan = new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(new(0, StagePlan.Boss));

    public void Play()
    {
        for (int number = 1; number <= UtilityGame.MAX_STAGE_IN_MAP; number++)
        {
            var first = plan.First[new(0, number - 1)];
            for (int tries = 1; !Play(number, first); tries++)
                Assert.True(tries < Tries, $"Stage {number} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
            Ratios.Add(Match.TotalTimePlay / (Match.timeToFinish - first.Match.Left));
            Planned.Add(first.Match.Kill);
        }
    }

    /// <summary>Plays a match to its end, and notes how long each ordinary enemy has stood its ground. False: it was lost.</summary>
    bool Play(int number, Win first)
    {
        Enter(number, first.Level, (int)Math.Round(first.Gear));
        var (fighter, struck) = (new SimpleFighter(stage), new Dictionary<object, double>());
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) =>
        {
            if (who is EnemyController { isBoss: false, isSpecial: false } && struck.TryGetValue(who, out double since)) Kills.Add(stage.Clock.Now - since);
            struck.Remove(who!);
        });
        Until(() =>
        {
            fighter.Play();
            foreach (var enemy in Battle.Now.listEnemies)
                if (enemy.stat.health.Hp < enemy.stat.health.GetFinal()) struck.TryAdd(enemy, stage.Clock.Now);
            return Match.canBackToMenu;
        }, Match.timeToFinish + 10);
        if (!Match.isWinGame)
        {
            Match.NoRevive();                              // the next try is easier
            return false;
        }
        Assert.Equal((0, 0), (Match.TotalEnemyRemaining, Battle.Now.listEnemies.Count));
        Assert.Empty(stage.FindAll<EnemyController>());                            // nobody lies about
        return true;
    }
}
