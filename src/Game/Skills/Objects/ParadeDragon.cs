using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A paper dragon on the tip of the caster's weapon, which breathes fire.</summary>
public sealed class ParadeDragon : Component
{
    const float Marches = 0.46f, Breathes = 0.42f, Cools = 0.2f, Sway = 7;

    public SkillObjectController skillObject = null!;
    public FireDragonDamageController breath = null!;
    public Vector2 mouth;

    public void Begin()
    {
        var caster = skillObject.characterController!;
        (breath.characterController, breath.DamageMagic) = (caster, caster.attackMagic);
        Follow();
        Run(March());
    }

    IEnumerator March()
    {
        yield return Wait.Seconds(Marches);
        Effects.Show("dragon_fire", mouth, flipped: Object.IsFlipped, on: Object);
        Stage.Service<Sound>().Play("flame_burst", at: Object.WorldPosition);
        breath.Object.Show();
        yield return Wait.Seconds(Breathes);
        breath.Object.Hide();
        yield return Wait.Seconds(Cools);
        Effects.Show("dust", Object.WorldPosition);
        SmartPool.Instance.Despawn(Object);
    }

    protected override void OnLateUpdate() => Follow();

    void Follow()
    {
        if (skillObject.characterController is not { IsGone: false } caster) return;
        Object.WorldPosition = caster.skeletonAnimation.Mark("tip");
        Object.Angle = (float)Math.Sin(Stage.Clock.Now * 9) * Sway;
    }
}
