/*
 * Places the hero and enemies around the gates of a campaign stage and checks where they end up.
 * The tests enter a stage, wait until the hero can be controlled, then move objects directly or
 * hold keys while the simulation runs. They cover enemies beyond a gate, dashes against a wall,
 * the arrow to distant enemies and the position from which special enemies attack.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Heroes can't pass a closed gate, so enemies must not stay behind it.</summary>
public class GateTests : MatchTestBase
{
    [Theory, InlineData(1), InlineData(5)]
    public void Enemy_thrown_beyond_a_gate_comes_back(int kind)
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
        var enemy = ManagerSpawnEnemyBase.controls!.SpawnEnemy(kind, level: 0, isSpec: false);
        Until(() => enemy.CanHurt, 5);
        Hero.Object.X = Battle.Instance.posRightGate - 1;
        enemy.Object.X = Battle.Instance.posRightGate + 1.5f;
        // Enemies that have a second mode are switched to it, so their return is tested in that
        // mode.
        if (enemy.Get<EnemyAI0>() is { canChangeMode2: true } mind) mind.ChangeModeTwo();
        Until(() => enemy.positionX < Battle.Instance.posRightGate, 5);
    }

    /// <summary>The dash is a way out of danger, so it must not carry the hero back to the enemies.</summary>
    [Theory, InlineData(Key.D), InlineData(Key.A)]
    public void Dash_against_a_wall_does_not_bounce_back(Key way)
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
        var keys = stage.Service<Input>();
        keys.Press(way);
        Wait(5);                                           // until he reaches the wall
        keys.Press(way, false);
        // He must have come to rest before the corner is measured, as only 0.05 of movement is
        // tolerated.
        Wait(0.3f);
        float corner = Hero.positionX;
        keys.Tap(Key.L);
        Wait(1.5f);
        Assert.InRange(Hero.positionX, corner - 0.05f, corner + 0.05f);
    }

    [Fact]
    public void Arrow_points_at_an_enemy_while_the_hero_runs_against_a_closed_gate()
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
        Hero.Object.X = 6;                                 // the first section closes
        Until(() => Battle.Instance.listEnemies.Count > 0, 5);
        Hero.Object.X = Battle.Instance.posRightGate - 1;
        // No pointer gives null, and more than one makes the test fail.
        SceneObject? Target() => stage.FindAll<Pointer>().SingleOrDefault()?.Target;
        Wait(1);
        Assert.Null(Target());
        var keys = stage.Service<Input>();
        // Three things come together for the arrow: a far enemy, a closed gate and the key held
        // towards it. The steps below take away first the distance, then the key.
        Battle.Instance.listEnemies[0].Object.X = Hero.positionX - 9;
        keys.Press(Key.D);
        Wait(0.8f);
        Assert.Contains(Target(), Battle.Instance.listEnemies.Select(enemy => enemy.Object));
        Battle.Instance.listEnemies[0].Object.X = Hero.positionX - 1;
        stage.Update();
        Assert.Null(Target());                             // an enemy beside the hero needs no arrow
        keys.Press(Key.D, false);
        Wait(2.5f);
        Assert.Null(Target());
    }

    [Fact]
    public void Special_enemies_attack_only_while_they_are_wholly_on_the_screen()
    {
        Enter(6, level: 10);
        Until(() => Hero.isControl, 8);
        // Raising the base value doesn't have to fill the current health, so it's refilled next.
        // He has to outlive 25 s of attacks.
        Hero.stat.health.BaseValue = 1e9f;
        Hero.RecoveryFullHP();
        Hero.Object.X = 4.9f;                              // the view is centred on him, and the first wave doesn't begin yet
        const int archer = 2;
        var special = ManagerSpawnEnemyBase.controls!.SpawnEnemy(archer, level: 0, isSpec: true);
        int attacks = 0;
        for (float t = 0; t < 25; t += Clock.Tick)
        {
            bool before = special.isAttack;
            stage.Update();
            // Only the tick in which an attack begins counts, so a long attack is checked once.
            if (before || !special.isAttack) continue;
            attacks++;
            var camera = Renderer.Of(stage).Camera!;
            // With a half width of 8, the enemy may be at most 7.3 from the centre of the view.
            Assert.InRange(MathF.Abs(special.positionX - camera.Object.WorldPosition.X), 0, camera.HalfWidth - 0.7f);
        }
        // Without a few attacks the range check above would prove nothing.
        Assert.True(attacks > 2);
    }
}
