using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>However many come, the hero can be seen among them.</summary>
public class CrowdTests : MatchRoom
{
    [Fact]
    public void Stumps_and_toadstools_do_not_pile_up_on_him()
    {
        Enter(10, 21, 9, 1);
        var fighter = new SimpleFighter(stage);
        float hidden = 0;
        for (float t = 0; t < 140 && !Match.isFinishGame; t += Clock.Tick)
        {
            fighter.Play();
            stage.Update();
            int on = 0;
            foreach (var enemy in Battle.Instance.listEnemies)
                if (enemy is EnemyController { elbows: > 0, isDead: false } && MathF.Abs(enemy.positionX - Hero.positionX) < 1) on++;
            if (on > 1) hidden += Clock.Tick;
        }
        Assert.InRange(hidden, 0, 1);
    }
}
