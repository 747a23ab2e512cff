using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks the rider of the first boss, after his horse is defeated.</summary>
public class BossRiderTests : FieldTest
{
    EnemyController SpawnThrownGeneral(float waits = 1.5f)
    {
        GiveHugeHealth();
        Run(waits);
        var horse = TestField.Spawn(7, 0);
        Run(0.1f);
        Hit(horse, 1e9f);
        var general = Battle.Instance.listEnemies.OfType<EnemyController>().Single(one => !one.isDead);
        general.stat.health.BaseValue = 1e9f;
        general.RecoveryFullHP();
        Until(() => general.CanHurt && !general.isFall);
        return general;
    }

    /// <summary>The average of many fights, because single ones differ too much.</summary>
    [Fact]
    public void Rider_seldom_overlaps_the_hero()
    {
        var inside = new float[16];
        ParallelRuns.Run(inside.Length, i =>
        {
            using var fight = new BossRiderTests();
            inside[i] = fight.OverlapShare(1.5f + 0.13f * i);
        });
        Assert.InRange(inside.Average(), 0, 0.13f);
    }

    /// <summary>Share of the time in which he overlaps the hero.</summary>
    float OverlapShare(float waits)
    {
        const float lasts = 300, body = 0.45f;
        var general = SpawnThrownGeneral(waits);
        var keys = stage.Service<Input>();
        float inside = 0;
        for (float t = 0; t < lasts; t += Clock.Tick)
        {
            float away = general.positionX - Hero.positionX;
            keys.Press(Key.J, t % 0.3f < 0.1f);
            keys.Press(Key.D, away > 2.5f);
            keys.Press(Key.A, away < -2.5f);
            stage.Update();
            if (MathF.Abs(away) < body) inside += Clock.Tick;
        }
        return inside / lasts;
    }

    /// <summary>Counts his attacks in a minute in which a hero stays close to him and hits him: without a pause, or only during every other second.</summary>
    [Theory]
    [InlineData(true, 11, 17), InlineData(false, 19, 28)]
    public void Rider_attacks_more_often_under_continuous_hits(bool rests, int least, int most)
    {
        var general = SpawnThrownGeneral();
        int strikes = 0;
        float next = 0;
        bool struck = false;
        for (float t = 0; t < 60; t += Clock.Tick)
        {
            Hero.Object.X = general.positionX + (Hero.positionX < general.positionX ? -0.3f : 0.3f);
            if (t > next && !(rests && t % 2 > 1))
            {
                Hit(general, 1);
                next = t + 0.4f;
            }
            stage.Update();
            if (general.isAttack && !struck) strikes++;
            struck = general.isAttack;
        }
        Assert.InRange(strikes, least, most);
    }
}
