/*
 * Extends the base class's slowdown and stun so that both also start an entry in StatusEffects,
 * whose SpeedFactor in turn scales the walking speed.
 */
namespace Krelo.Combat;

/// <summary>Reports slowness and stuns of the hero to <see cref="StatusEffects"/>, which shows them.</summary>
public partial class PlayerController
{
    StatusEffects? _statusEffects;

    public StatusEffects statusEffects => _statusEffects ??= Object.GetOrAdd<StatusEffects>();

    protected override float WalkSpeedFactor => base.WalkSpeedFactor * statusEffects.SpeedFactor;

    public override void ChangeSpeedInDuration(float ratioSpeed, float time)
    {
        base.ChangeSpeedInDuration(ratioSpeed, time);
        // Only a factor below 1, such as 0.6, is reported; 1.3 would be a speed-up, not slowness.
        if (ratioSpeed < 1) statusEffects.Begin(StatusEffect.Slow, this, time);
    }

    protected override void BeginStun(float timeStun)
    {
        base.BeginStun(timeStun);
        statusEffects.Begin(StatusEffect.Dazed, this, timeStun);
    }

    public override void EndStun()
    {
        base.EndStun();
        statusEffects.End(StatusEffect.Dazed, this);
    }
}
