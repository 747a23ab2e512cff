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
    const int Tries = 6;

    readonly List<double> kills = [];

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void The_first_land_is_won_in_its_time(int luck)
    {
        for (int i = 1; i < luck; i++) stage.Random.Next();
        var plan = new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(new(0, StagePlan.Boss));
        var planned = new List<double>();
        int defeats = 0;
        for (int number = 1; number <= UtilityGame.MAX_STAGE_IN_MAP; number++)
        {
            var first = plan.First[new(0, number - 1)];
            for (int tries = 1; !Play(number, first); tries++, defeats++)
                Assert.True(tries < Tries, $"Stage {number} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
            Near(Match.timeToFinish - first.Match.Left, Match.TotalTimePlay, $"seconds in stage {number}");
            planned.Add(first.Match.Kill);
        }
        Near(planned.Average(), kills.Average(), "seconds for an enemy");
        Assert.InRange(defeats, 0, 10);
    }

    static void Near(double wanted, double got, string what) =>
        Assert.True(Math.Abs(got / wanted - 1) <= 1 / 3.0, $"{got:0.0} {what}; the balance wants {wanted:0.0}.");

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
