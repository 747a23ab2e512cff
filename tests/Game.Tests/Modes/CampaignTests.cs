using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests;

/// <summary>The first land, played through by somebody simple who is as strong as the balance wants him.</summary>
public class CampaignTests : MatchRoom
{
    const int Players = 4, Tries = 6;

    readonly List<double> kills = [];

    [Fact]
    public void The_first_land_is_won_in_its_time()
    {
        var (planned, ratios) = (new List<double>(), new double[UtilityGame.MAX_STAGE_IN_MAP]);
        for (int luck = 1; luck <= Players; luck++)
        {
            var plan = new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(new(0, StagePlan.Boss));
            for (int stage = 0; stage < ratios.Length; stage++)
            {
                var first = plan.First[new(0, stage)];
                for (int tries = 1; !Play(stage + 1, first); tries++)
                    Assert.True(tries < Tries, $"Stage {stage + 1} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
                ratios[stage] += Match.TotalTimePlay / (Match.timeToFinish - first.Match.Left) / Players;
                planned.Add(first.Match.Kill);
            }
        }
        Assert.All(ratios, ratio => Assert.InRange(ratio, 2 / 3.0, 4 / 3.0));
        Assert.InRange(kills.Average() / planned.Average(), 2 / 3.0, 4 / 3.0);
    }

    /// <summary>Plays a match to its end, and notes how long each ordinary enemy has stood its ground. False: it was lost.</summary>
    bool Play(int number, Win first)
    {
        Enter(number, first.Level, (int)Math.Round(first.Gear));
        var (fighter, struck) = (new SimpleFighter(stage), new Dictionary<object, double>());
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) =>
        {
            if (who is EnemyController { isBoss: false, isSpecial: false } && struck.TryGetValue(who, out double since)) kills.Add(stage.Clock.Now - since);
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
