/*
 * Lays a field that changes the speed of those it touches. Init speeds Murex up for a time of its
 * own, which may differ from the life of the field, and prepares the slowdown that Enter adds to
 * an enemy and Leave takes away. The sound and the gusts stop shortly before the end by a timer,
 * or in OnDisable if that comes first.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An area of wind. It speeds up Murex, and slows down and hurts the enemies inside.</summary>
public sealed class SkillWind : InkField
{
    const float FadeSeconds = 0.5f;

    /// <summary>
    /// Kept so that Leave can find the bonus that Enter added. Init replaces it.
    /// </summary>
    Bonus bonusSpeedEnemy = new(0, 0);

    public override void Init(BaseCharacterController characterController)
    {
        var wind = ObjectDataManager.Instance.statsSkillWindSpirit;
        var mage = Begin(characterController, wind.duration, wind.timeCoolDownGiveDamage);
        SetDamage(mage.mageSkillController.damageSkillWindSpirit.MagicDamage);
        var faster = new Bonus(0, wind.bonusMoveSpeed);
        mage.stat.moveSpeed.AddBonus(faster);
        // Her stat is given the removal with its delay, so OnDisable has nothing to take back from
        // her.
        mage.stat.moveSpeed.DelayRemoveBonus(wind.timeBonusSpeed, faster);
        bonusSpeedEnemy = new(0, -wind.slow);
        Stage.Service<Sound>().PlayOnce("wind_gust", Object.WorldPosition);
        windSound = Stage.Service<Sound>().Play("wind_loop", at: Object.WorldPosition, loop: true, owner: this);
        gusts = Effects.Show(mage.EffectForCostume("draught_murex"), default, flipped: Object.IsFlipped, on: Object);
        Effects.Show(mage.EffectForCostume("swift_murex"), default, on: mage.Object);
        // With a duration of 5, the effects stop at 4.5, which leaves them half a second to die
        // away.
        After(wind.duration - FadeSeconds, StopEffects);
    }

    EffectPlay gusts;
    Voice? windSound;

    void StopEffects()
    {
        gusts.Stop();
        windSound?.Stop();
    }

    protected override void OnDisable()
    {
        // A timer left running could stop the effects of the next use of this pooled object.
        CancelTimers();
        StopEffects();
        base.OnDisable();
    }

    /// <summary>
    /// Enter uses stat without a check, so characters without one must be turned away here.
    /// </summary>
    protected override bool Affects(BaseCharacterController character) =>
        character.stat != null && character.typePlayer != TypeCharacter.Pet && character.IsTargetable;

    protected override void Enter(BaseCharacterController character) => character.stat.moveSpeed.AddBonus(bonusSpeedEnemy);

    protected override void Leave(BaseCharacterController character)
    {
        // By now the character may be destroyed or no longer have the bonus; then there is nothing
        // to remove.
        if (character is { IsDestroyed: false, stat.moveSpeed: { } speed } && speed.IsContain(bonusSpeedEnemy))
            speed.RemoveBonus(bonusSpeedEnemy);
    }
}
