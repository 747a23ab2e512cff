/*
 * Runs whole matches tick by tick and measures how enemies share the space and time around the
 * hero. Enter opens a match, and enemies come from the match itself or from SpawnEnemy. The tests
 * then sample positions or health after updates, so their limits are world units and seconds of
 * the stage clock.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>The hero stays visible in a crowd of enemies, and so does each of their attacks.</summary>
public class CrowdTests : MatchTestBase
{
    [Fact]
    public void Enemies_do_not_pile_up_on_the_hero()
    {
        Enter(number: 10, level: 21, gear: 9, map: 1);
        var fighter = new SimpleFighter(stage);
        float hidden = 0;
        for (float t = 0; t < 140 && !Match.isFinishGame; t += Clock.Tick)
        {
            fighter.Play();
            stage.Update();
            int on = 0;
            foreach (var enemy in Battle.Instance.listEnemies)
                if (enemy is EnemyController { crowdWidth: > 0, isDead: false } && MathF.Abs(enemy.positionX - Hero.positionX) < 1)
                    on++;
            // A single enemy close to the hero is accepted. From the second one within a distance
            // of 1 the tick counts as hidden, and such ticks may add up to one second at most.
            if (on > 1) hidden += Clock.Tick;
        }
        Assert.InRange(hidden, 0, 1);
    }

    [Fact]
    public void Enemies_from_the_ground_do_not_spawn_on_each_other()
    {
        const int pitcher = 43;
        Enter(number: 3, level: 60, gear: 30, map: 5);
        Until(() => Hero.isControl, 8);
        var places = Enumerable.Range(0, 4)
            .Select(_ => ManagerSpawnEnemyBase.controls!.SpawnEnemy(pitcher, level: 50, isSpec: false).positionX).Order().ToList();
        // The places are sorted, so comparing neighbours is enough to cover each pair of the four.
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.True(pair.Second - pair.First > 1));
    }

    [Fact]
    public void Enemy_beyond_the_far_gate_approaches_the_hero()
    {
        Enter(number: 2, level: 8);
        Until(() => Hero.isControl, 8);
        var hen = ManagerSpawnEnemyBase.controls!.SpawnEnemy(3, level: 0, isSpec: false);
        // Hero and hen start at opposite ends, she even 2 units outside her gate, so a gap below 9
        // shows that she has come in.
        Hero.Object.X = Battle.Instance.posRightGate - 0.5f;
        hen.Object.X = Battle.Instance.posLeftGate - 2;
        Until(() => Hero.positionX - hen.positionX < 9, 2);
    }

    [Fact]
    public void Enemies_do_not_hit_at_the_same_moment()
    {
        const float apart = 0.4f, lasts = 60;
        Enter(number: 8, level: 12, gear: 6);
        Until(() => Hero.isControl, 8);
        foreach (int kind in (int[])[0, 0, 1, 1, 4, 4, 4])
        {
            ManagerSpawnEnemyBase.controls!.SpawnEnemy(kind, level: 7, isSpec: false);
            Wait(0.3f);
        }
        var blows = new List<double>();
        for (float t = 0; t < lasts; t += Clock.Tick)
        {
            // With full health before the tick, a value below 1 after it means a blow in this very
            // tick. Sixty seconds must bring 20 to 60 of them.
            Hero.stat.SetFullHp();
            stage.Update();
            if (Hero.stat.health.GetPercent() < 1) blows.Add(stage.Clock.Now);
        }
        Assert.InRange(blows.Count, lasts / 3, lasts);     // but they do attack
        Assert.All(blows.Zip(blows.Skip(1)), pair => Assert.True(pair.Second - pair.First > apart));
    }
}
