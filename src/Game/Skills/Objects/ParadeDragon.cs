/*
 * Keeps a skill's object on its caster's weapon tip while a timed sequence opens and closes its
 * fire. Begin needs the caster already set in skillObject; it hands the breath its owner and
 * damage, then starts BreatheFire, which ends by returning the object to the pool. Follow runs
 * beside it in each late update.
 */
using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A paper dragon on the tip of the caster's weapon, which breathes fire.</summary>
public sealed class ParadeDragon : Component
{
    /// <summary>
    /// The stay adds up to 0.46 + 0.42 + 0.2 = 1.08 seconds, and the breath is out only from 0.46
    /// to 0.88.
    /// </summary>
    const float MarchSeconds = 0.46f, BreathSeconds = 0.42f, CoolSeconds = 0.2f, SwayDegrees = 7;

    public SkillObjectController skillObject = null!;
    public FireDragonDamageController breath = null!;
    public Vector2 mouth;

    public void Begin()
    {
        var caster = skillObject.characterController!;
        breath.characterController = caster;
        breath.DamageMagic = caster.attackMagic;
        Follow();
        Run(BreatheFire());
    }

    IEnumerator BreatheFire()
    {
        yield return Wait.Seconds(MarchSeconds);
        Effects.Show("dragon_fire", mouth, flipped: Object.IsFlipped, on: Object);
        Stage.Service<Sound>().Play("flame_burst", at: Object.WorldPosition);
        breath.Object.Show();
        yield return Wait.Seconds(BreathSeconds);
        breath.Object.Hide();
        yield return Wait.Seconds(CoolSeconds);
        Effects.Show("dust", Object.WorldPosition);
        SmartPool.Instance.Despawn(Object);
    }

    protected override void OnLateUpdate() => Follow();

    void Follow()
    {
        // Once the caster is destroyed, the dragon keeps its last place and angle, while
        // BreatheFire runs on to the despawn.
        if (skillObject.characterController is not { IsDestroyed: false } caster) return;
        Object.WorldPosition = caster.skeletonAnimation.PositionOf("tip");
        Object.Angle = (float)Math.Sin(Stage.Clock.Now * 9) * SwayDegrees;
    }
}
