/*
 * Carries a hit area forward on a path that depends only on the age. Init stores the damage,
 * launches the area and places it; OnLateUpdate advances the age and places it again, until
 * OnDisable hides it for the next use.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A wave of ink that runs ahead of Murex.</summary>
public sealed class SkillChaos : InkField
{
    const float Duration = 0.95f, Speed = 9.5f;

    public SceneObject wave = null!;
    float age;

    public override void Init(BaseCharacterController characterController)
    {
        var mage = Begin(characterController, Duration, 0);
        SetDamage(mage.mageSkillController.damageSkillChaos.MagicDamage);
        age = 0;
        wave.Get<HitArea>()!.Launch(0.06f, 1.8f);
        // Placed before it is shown, or it would appear where the last use left it.
        Place();
        wave.Show();
        Effects.Show(mage.EffectForCostume("spill_murex"), default, flipped: Object.IsFlipped, on: Object);
        Stage.Service<Sound>().Play("tray_crash", at: Object.WorldPosition);
        Stage.Service<Sound>().Play("ink_splash", at: Object.WorldPosition);
    }

    protected override void OnLateUpdate()
    {
        age += Time.Delta;
        Place();
    }

    /// <summary>Moves the wave: it rises, runs ahead and flattens.</summary>
    void Place()
    {
        float high = MathF.Min(1, age / 0.12f) * Math.Clamp((Duration - age) / 0.3f, 0, 1);
        // The wave starts at 1 and slows down on its way: at 0.95 seconds it is at 1 + 9.5 * 0.95
        // * 0.65, about 6.9.
        wave.Position = new(1 + Speed * age * (1 - 0.35f * age / Duration), 0);
        wave.Scale = new(0.8f + 0.2f * high, MathF.Max(0.05f, high));
    }

    protected override void OnDisable()
    {
        wave.Hide();
        base.OnDisable();
    }
}
