using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Gallery;
using Krelo.Skills;

namespace Krelo.Tests;

/// <summary>Lands, played through by somebody simple who is as strong as the balance wants him.</summary>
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

    /// <summary>One stage by day, one in the evening, and its Blunder.</summary>
    [Fact]
    public void The_other_lands_are_won_too() => Parallel.For(1, 6, map =>
    {
        using var run = new LandRun(1, map);
        run.Play(5, 12, 15);
        Assert.InRange(run.Ratios.Average(), 2 / 3.0, 3 / 2.0);
    });
}

/// <summary>One player's way through a land.</summary>
sealed class LandRun : MatchRoom
{
    const int Tries = 6;

    /// <summary>The seconds that each stage took, as a share of what the balance wants.</summary>
    public readonly List<double> Ratios = [];
    /// <summary>The seconds that an ordinary enemy stood his ground, and those that the balance wants.</summary>
    public readonly List<double> Kills = [], Planned = [];

    readonly Player plan;
    readonly int map, hero;

    public LandRun(int luck, int map = 0, int hero = 0) : base(luck) =>
        (plan, this.map, this.hero) = (new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.Boss)), map, hero);

    public void Play() => Play([.. Enumerable.Range(1, UtilityGame.MAX_STAGE_IN_MAP)]);

    public void Play(params int[] stages)
    {
        foreach (int number in stages)
        {
            var first = plan.First[new(0, map * UtilityGame.MAX_STAGE_IN_MAP + number - 1)];
            for (int tries = 1; !Play(number, first); tries++)
                Assert.True(tries < Tries, $"Stage {map + 1}-{number} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
            Ratios.Add(Match.TotalTimePlay / (Match.timeToFinish - first.Match.Left));
            Planned.Add(first.Match.Kill);
        }
    }

    /// <summary>Plays a match to its end, and notes how long each ordinary enemy has stood its ground. False: it was lost.</summary>
    bool Play(int number, Win first)
    {
        Enter(number, first.Level, (int)Math.Round(first.Gear), map, hero);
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
        Until(() => !stage.FindAll<EnemyController>().Any() && !stage.FindAll<BulletMovement>().Any() && !stage.FindAll<InkField>().Any(), 8);       // nobody lies about
        return true;
    }
}
