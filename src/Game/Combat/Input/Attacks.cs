/*
 * Begins a hero's attacks: Execute goes through the method that a subclass supplies to ComboAttack
 * or ComboJumpAttack, which set the hero's state, start the clip and clear the buffered press.
 * During an attack, a further request that isn't forbidden does no more than renew timeLastAttack,
 * which keeps the combo alive. Ground and jump attacks share isCombo, timeLastAttack and
 * indexAnimAttack in InputHandler, whereas the place within a chain is kept in the chain's own
 * index.
 */
namespace Krelo.Combat;

/// <summary>Attacks on the ground. Each press plays the next attack of a combo.</summary>
public abstract class Attack(InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    /// <summary>Clip of an attack that begins during take-off.</summary>
    const string Leaping = "attack_leap";

    public static Attack GetInstance(InputHandler input, PlayerController control) => control.Kind.MakeAttack(input, control);

    public override void Execute() => NormalAttack();

    protected abstract void NormalAttack();

    protected void ComboAttack(AnimAttacks[] chains)
    {
        if (IsForbidden(InputHandler.AttackActionName) || chains.Length == 0) return;
        double now = control.Stage.Clock.Now;
        if (!control.isAttack)
        {
            // Must come before ClearAttackPress, because IsNewAttackPress returns false once the
            // press is no longer buffered.
            control.TurnToTarget(input.IsNewAttackPress());
            control.SetSpeed(SpeedType.AttackSpeed, control.bonusSpeedAtk);
            control.Begin(HeroState.Attack);
            // The pause counts from the last request, not from the start of the last attack: if
            // attack was held until 10.6, an attack at 11.0 goes on with the chain, but one at
            // 11.2 draws a new one.
            if (!input.isCombo || now - input.timeLastAttack >= InputHandler.TimeLastCombo)
                PickChain(chains);
            input.isCombo = true;
            AttackComboAnim(chains);
            input.ClearAttackPress();
        }
        input.timeLastAttack = now;
    }

    void PickChain(AnimAttacks[] chains)
    {
        input.indexAnimAttack = RandNumber.Random(0, chains.Length);
        chains[input.indexAnimAttack].index = 0;
    }

    protected void AttackComboAnim(AnimAttacks[] chains)
    {
        var chain = chains[input.indexAnimAttack];
        var step = chain.anim[chain.index];
        control.spineController.ClearTrack(2);             // the attack replaces the hurt clip
        // A leap replaces only the clip; the sound and the progress in the chain are still those
        // of the step.
        control.spineController.SetAnimation(1, control.jumped && control.skeletonAnimation.Kind!.Has(Leaping) ? Leaping : step.name_anim, isLoop: false);
        // Undoes the factor that a jump attack may have left.
        control.reduceDamage = 1;
        control.actionSound = step.anim_sound.Length > 0 ? step.anim_sound[0] : null;
        if (control.actionSound != null) control.soundController?.PlayAudioFileSpecial(control.actionSound, loop: false);
        GrowAnim(chains, chain);
    }

    /// <summary>
    /// Runs after a step has started, so that index names the next one to play. In a chain of
    /// three, steps 0, 1 and 2 play, then 3 wraps to 0 and a chain is drawn again, perhaps the same
    /// one.
    /// </summary>
    void GrowAnim(AnimAttacks[] chains, AnimAttacks chain)
    {
        if (++chain.index < chain.anim.Length) return;
        chain.index = 0;
        PickChain(chains);
    }
}

public sealed class DefaultAttack(InputHandler input, PlayerController control) : Attack(input, control)
{
    protected override void NormalAttack() => ComboAttack(control.playerSpineController.GetAnimAttacks);
}

/// <summary>Attacks out of a jump.</summary>
public abstract class JumpAttack(InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    public static JumpAttack GetInstance(InputHandler input, PlayerController control) => control.Kind.MakeJumpAttack(input, control);

    public override void Execute() => NormalJumpAttack();

    protected abstract void NormalJumpAttack();

    protected void ComboJumpAttack(AnimJumpAttack attack)
    {
        if (!control.isAttack)
        {
            control.FlipCharacter(input.AimInput);
            control.Begin(attack.jumpLand ? HeroState.Plunge : HeroState.Attack);
            input.isCombo = true;
            AttackJumpCombAnim(attack);
            input.ClearAttackPress();
        }
        input.timeLastAttack = control.Stage.Clock.Now;
    }

    void AttackJumpCombAnim(AnimJumpAttack attack)
    {
        // A ground attack that follows within TimeLastCombo goes on with the first chain, at
        // whatever index that has reached, instead of drawing one.
        input.indexAnimAttack = 0;
        control.SetSpeed(SpeedType.NormalSpeed, attack.defaultSpeed);
        control.spineController.ClearTrack(2);
        control.spineController.SetAnimation(1, attack.a_start, isLoop: false);
        control.actionSound = attack.anim_sound.Length > 0 ? attack.anim_sound[0] : null;
        control.reduceDamage = attack.damgeReduce;
        if (control.actionSound != null) control.soundController?.PlayAudioFileSpecial(control.actionSound, loop: false);
        var way = attack.moveWhenAttack;
        // The movement is given for a hero who isn't flipped: (3, -8) becomes (-3, -8) for one who
        // is, so he must have been turned before this. Zero keeps his present velocity.
        if (way != default) control.Velocity = control.flipChar ? new(-way.X, way.Y) : way;
        if (!attack.jumpLand) return;
        // The middle clip waits for a_start and then loops, since the length of the fall isn't
        // known; the landing clip is only stored, not queued.
        control.spineController.AddAnimation(1, attack.a_middle, loop: true, 0);
        control.a_jumpAttackLand = attack.a_landing;
    }
}

public sealed class DefaultJumpAttack(InputHandler input, PlayerController control) : JumpAttack(input, control)
{
    protected override void NormalJumpAttack() => ComboJumpAttack(control.playerSpineController.GetAnimJumpAttack);
}
