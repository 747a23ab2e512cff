using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>A hero in an empty field, and whoever a test sends there.</summary>
public abstract class ArenaTest : DataTest
{
    protected ArenaTest()
    {
        stage.Build(() =>
        {
            Arena.Build(0, () => { });
            new SceneObject("camera").Add<Camera>();
        });
        Run(0.1f);
    }

    protected static PlayerController Hero => Battle.Instance.GetPlayer()!;
    protected static float Gap(EnemyController enemy) => MathF.Abs(enemy.positionX - Hero.positionX);

    protected void Run(float seconds)
    {
        for (float t = 0; t < seconds - 0.001f; t += Clock.Tick) stage.Update();
    }

    protected void Until(Func<bool> done, float longest = 5)
    {
        for (float t = 0; t < longest; t += Clock.Tick)
        {
            if (done()) return;
            stage.Update();
        }
        Assert.Fail($"Not within {longest} s.");
    }

    /// <summary>Nothing beats him: some have to be watched for a minute.</summary>
    protected static void Steel()
    {
        Hero.stat.health.BaseValue = 1e9f;
        Hero.RecoveryFullHP();
    }

    /// <summary>A blow of the hero, as strong as wanted.</summary>
    protected static void Hit(EnemyController enemy, float damage, Action<DamageAttack>? more = null)
    {
        var hit = new DamageAttack { damage = damage, canHurt = true, reduceDamage = 1, characterController = Hero };
        more?.Invoke(hit);
        enemy.takeDamage!.Execute(hit);
    }
}
