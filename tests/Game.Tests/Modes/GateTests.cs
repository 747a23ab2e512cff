using Krelo.Ai;
using Krelo.Combat;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Nobody gets through a closed gate, so nobody may stay behind it.</summary>
public class GateTests : MatchRoom
{
    [Theory, InlineData(1), InlineData(5)]
    public void Who_was_thrown_out_comes_in_again(int kind)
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
}
