/*
 * Strikes once around the place where it was created. Init stores the damage, then launches and
 * shows the hit area; OnUpdate hides the area soon after, while the object lives on for the rest
 * of Duration. Affects and Enter add the stun.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Hurts and stuns all enemies near Murex. Huge ones aren't stunned.</summary>
public sealed class SkillEarthSpirit : InkField
{
    const float HitSeconds = 0.16f, Duration = 0.8f;

    public SceneObject area = null!;
    float age;

    public override void Init(BaseCharacterController characterController)
    {
        var mage = Begin(characterController, Duration, 0);
        SetDamage(mage.mageSkillController.damageSkillEarthSpirit.MagicDamage);
        age = 0;
        area.Get<HitArea>()!.Launch(0.05f, 0.2f);
        area.Show();
        Effects.Show(mage.EffectForCostume("sit_murex"), Object.WorldPosition);
        Stage.Service<Sound>().Play("sit_down", at: Object.WorldPosition);
    }

    protected override void OnUpdate()
    {
        // The area is shown for only the first 0.16 of the 0.8 seconds.
        if ((age += Time.Delta) > HitSeconds) area.Hide();
        base.OnUpdate();
    }

    protected override bool Affects(BaseCharacterController character) => !character.IsHuge && character.typePlayer != TypeCharacter.Pet;

    /// <summary>
    /// Only heroes get the duel factor: with a stun of 2 seconds and a factor of 0.5, a hero is
    /// held for 1 second.
    /// </summary>
    protected override void Enter(BaseCharacterController character) =>
        character.Stun(ObjectDataManager.Instance.statsSkillEarthSpirit.timeStun * (character is PlayerController ? DuelRules.StunFactor : 1));
}
