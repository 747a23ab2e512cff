using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Base of tests with a hero in an empty field, to which each test adds its enemies.</summary>
public abstract class FieldTest : DataTest
{
    protected FieldTest()
    {
        stage.Build(() =>
        {
            TestField.Build(0, () => { });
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

    protected void Until(Func<bool> done, float maxSeconds = 5)
    {
        for (float t = 0; t < maxSeconds; t += Clock.Tick)
        {
            if (done()) return;
            stage.Update();
        }
        Assert.Fail($"Not within {maxSeconds} s.");
    }

    /// <summary>Gives the hero enough health for tests that run for minutes.</summary>
    protected static void GiveHugeHealth()
    {
        Hero.stat.health.BaseValue = 1e9f;
        Hero.RecoveryFullHP();
    }

    /// <summary>Hits an enemy with a normal hit of the hero.</summary>
    protected static void Hit(EnemyController enemy, float damage, Action<DamageAttack>? more = null)
    {
        var hit = new DamageAttack { damage = damage, canHurt = true, reduceDamage = 1, characterController = Hero };
        more?.Invoke(hit);
        enemy.takeDamage!.Execute(hit);
    }
}
