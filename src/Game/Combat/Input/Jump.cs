using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Jumps, if the hero stands on the ground.</summary>
public sealed class Jump(InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    const float Speed = 10;

    public override void Execute()
    {
        if (IsForbidden(InputHandler.JumpActionName)) return;
        if (control.jumped || control.isAttack || control.inAir || !control.grounded || !control.isJumpLanded)
            return;
        input.ClearJumpPress();
        if (input.IsByPointer) input.ClearAttackPress();   // a click towards an enemy further on would turn the jump into a plunge at once
        control.playerSoundController?.PlayJump();
        input.isCombo = false;
        control.NoteMoveStart();
        control.jumped = true;
        control.isJumpLanded = false;
        control.spineController.ClearTrack(2);
        control.playerSpineController.StartAnimJump();
        control.playerSpineController.MiddleAnimJump();
        control.skeletonAnimation.Squash(-0.1f);
        control.Velocity = new(control.Velocity.X, Speed);
        control.jumpedMove = input.MoveInput != 0;
        Effects.Show("jump", control.Object.WorldPosition);
    }
}
