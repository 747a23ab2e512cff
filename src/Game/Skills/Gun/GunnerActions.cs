/*
 * Fits the hero's walking and attacking to the mode of the gun. The move classes decide whether
 * and how fast she walks, from isCanMove, isAttack and isChangeGun; the attack classes choose the
 * clips by typeShoot. They fire nothing themselves: events in the clips later reach
 * GunnerController.ShootEvent.
 */
using Krelo.Combat;
using Krelo.Engine;
using AttackType = Krelo.Skills.GunnerController.AttackType;

namespace Krelo.Skills;

/// <summary>Patina's normal walking. She stands still while the mode of her gun changes.</summary>
public sealed class GunnerNormalMove(InputHandler input, GunnerController gunner) : DefaultNormalMove(input, gunner)
{
    protected override void MovePlayer(float x)
    {
        // isCanMove alone is enough, even during an attack. Without it she walks only if she
        // neither attacks nor changes the gun.
        if (gunner.isCanMove || gunner is { isAttack: false, isChangeGun: false }) base.MovePlayer(x);
        else gunner.MoveHorizontal(0);
    }
}

/// <summary>Patina's walking during the flamethrower.</summary>
public sealed class GunnerSkillMove(InputHandler input, GunnerController gunner) : SkillMove(input, gunner)
{
    protected override void MovePlayer(float x)
    {
        if (!gunner.isCanMove) return;
        // A step for this frame, not a speed. With full input and moveSpeed 4 she covers 2 units
        // per second, and 1 with the flamethrower.
        gunner.MoveDir.X = x * 0.5f * (gunner.typeShoot == AttackType.FlameThrower ? 0.5f : 1) * gunner.stat.moveSpeed.GetFinal() * Time.Delta;
        // Returns before MoveForward, which is called only for a real step.
        if (gunner.MoveDir.X == 0)
        {
            gunner.spineController.Idle();
            return;
        }
        gunner.MoveForward(gunner.MoveDir.X);
        gunner.spineController.Run();
    }
}

public sealed class GunnerAttack(InputHandler input, GunnerController gunner) : Attack(input, gunner)
{
    protected override void NormalAttack()
    {
        var spine = (GunnerSpineController)gunner.playerSpineController;
        switch (gunner.typeShoot)
        {
            // The flame is already burning, so the attack input starts no clip in this mode.
            case AttackType.FlameThrower: return;
            case AttackType.Laser:
                // Only the start of a laser attack stops her walk. Input during a running attack
                // leaves isCanMove as it is.
                if (!gunner.isAttack) gunner.isCanMove = false;
                ComboAttack(spine.GetAnimAttacksLaser);
                break;
            default: ComboAttack(spine.GetAnimAttacks); break;
        }
    }
}

public sealed class GunnerJumpAttack(InputHandler input, GunnerController gunner) : JumpAttack(input, gunner)
{
    protected override void NormalJumpAttack()
    {
        var spine = (GunnerSpineController)gunner.playerSpineController;
        if (gunner.typeShoot == AttackType.FlameThrower) return;
        // Unlike on the ground, the laser doesn't touch isCanMove in the air.
        ComboJumpAttack(gunner.typeShoot == AttackType.Laser ? spine.GetAnimJumpAttackLaser : spine.GetAnimJumpAttack);
    }
}
