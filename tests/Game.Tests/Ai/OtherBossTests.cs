/*
 * Spawns bosses by id in the test field and follows them through entrance, attack, dive and exit.
 * Time passes only through Run, Until or a direct stage update, so tests that must act in each
 * tick, by hitting the boss or moving the hero, have their own loops.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks bosses that stand still, and bosses that fly.</summary>
public class OtherBossTests : FieldTest
{
    const int Standing = 14, Flying = 15;

    public OtherBossTests() => Run(1.5f);

    [Fact]
    public void Boss_is_invulnerable_during_its_entrance()
    {
        var jar = TestField.Spawn(Standing, 5);
        float whole = jar.stat.health.Hp;
        Run(1);
        Hit(jar, 50);
        // One second in, a hit changes nothing; at 1.6 seconds the same hit must count.
        Assert.Equal((whole, false), (jar.stat.health.Hp, jar.isAttack));
        Run(0.6f);
        Hit(jar, 50);
        Assert.True(jar.stat.health.Hp < whole);
        Until(() => jar.isAttack, 2);
        Assert.Equal(5, jar.positionX);                    // it attacks from its place at any distance
    }

    [Theory]
    [InlineData(Standing, 3), InlineData(Flying, 14)]
    public void Special_boss_leaves_without_a_fight(int id, float within)
    {
        int killed = 0;
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, _) => killed++);
        var boss = TestField.Spawn(id, 5, special: true);
        boss.targetTransform = new SceneObject("exit") { Position = new(-5, 2) };
        // The exit is set before the boss's life begins, and no attack may start on the way there.
        boss.Brain!.BeginLife();
        boss.ShowTimeAnim();
        float seconds = 0;
        for (; boss.Object.IsShown && seconds < within; seconds += Clock.Tick)
        {
            Hit(boss, 1e6f);
            Assert.False(boss.isAttack);
            stage.Update();
        }
        // The upper limit tells a real exit from a loop that ran out: with 3 seconds allowed, a
        // boss still shown ends near 3, above the 2.9 accepted.
        Assert.InRange(seconds, 0.5f, within - 0.1f);
        // Hits of a million in each tick neither count as a kill nor keep the boss in the list of
        // enemies.
        Assert.Equal((0, 0), (killed, Battle.Instance.listEnemies.Count));
    }

    [Fact]
    public void Flying_boss_dives_and_rises_again()
    {
        var reader = stage.Service<Creatures>().Reader;
        reader.Read("test.txt", """
            Diver: boss
                attack 1..4
                    strike pin at 1..4 flying
                    dive pin at 1..4 flying loops
                    back by 2 up 1.5
            """);
        var queen = TestField.Spawn(Flying, 5);
        queen.flyHeight = 2;
        // The script's attack becomes the only one in the list, so the boss can't choose another
        // that stays in the air.
        queen.list_a_attack = [.. reader.Find("Diver")!.Attacks.Select(a => a.Attack)];
        queen.Brain!.BeginLife();
        Until(() => queen.positionY > 1.5f, 5);
        Until(() => queen.positionY < 0.5f, 8);
        Until(() => queen.positionY > 1.4f, 6);
    }

    [Theory]
    [InlineData(6), InlineData(14), InlineData(15), InlineData(22), InlineData(23), InlineData(30), InlineData(38), InlineData(46)]
    public void Boss_hits_a_hero_at_its_feet(int id)
    {
        var boss = TestField.Spawn(id, 5);
        Until(() => boss.CanHurt, 10);
        // Repeated before each tick, because the boss itself may move.
        void Stay() => Hero.Object.X = boss.positionX;
        for (float t = 0; t < 4; t += Clock.Tick)                          // until attacks against a distant hero are over
        {
            Stay();
            stage.Update();
        }
        float health = Hero.stat.health.Hp;
        Until(() =>
        {
            Stay();
            return Hero.isDead || Hero.stat.health.Hp < health;              // the last boss may kill with one hit
        }, maxSeconds: 20);
    }
}
