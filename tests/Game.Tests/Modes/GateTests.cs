using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Heroes can't pass a closed gate, so enemies must not stay behind it.</summary>
public class GateTests : MatchRoom
{
    [Theory, InlineData(1), InlineData(5)]
    public void Enemy_thrown_beyond_a_gate_comes_back(int kind)
    {
        Enter(1, 5);
        Until(() => Hero.isControl, 5);
        var enemy = ManagerSpawnEnemyBase.controls!.SpawnEnemy(kind, 0, false);
        Until(() => enemy.CanHurt, 5);
        Hero.Object.X = Battle.Instance.posRightGate - 1;
        enemy.Object.X = Battle.Instance.posRightGate + 1.5f;
        if (enemy.Get<EnemyAI0>() is { canChangeMode2: true } mind) mind.ChangeModeTwo();
        Until(() => enemy.positionX < Battle.Instance.posRightGate, 5);
    }

    /// <summary>The dash is a way out of danger, so it must not carry the hero back to the enemies.</summary>
    [Theory, InlineData(Key.D), InlineData(Key.A)]
    public void Dash_against_a_wall_does_not_bounce_back(Key way)
    {
        Enter(1, 5);
        Until(() => Hero.isControl, 5);
        var keys = stage.Service<Input>();
        keys.Press(way);
        Wait(5);                                           // until he reaches the wall
        keys.Press(way, false);
        Wait(0.3f);
        float corner = Hero.positionX;
        keys.Tap(Key.L);
        Wait(1.5f);
        Assert.InRange(Hero.positionX, corner - 0.05f, corner + 0.05f);
    }
}
