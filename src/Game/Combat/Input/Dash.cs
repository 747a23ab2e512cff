using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Dashes ahead, even out of the middle of an attack. The hero is invulnerable meanwhile. The clip itself moves the figure.</summary>
public sealed class Dash(InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    public override void Execute()
    {
        if (IsForbidden(InputHandler.DashActionName) || input.isDash || !input.CanDash || control.isAttack && !control.CancelAttack())
            return;
        input.ClearSkillPress();
        control.FlipCharacter(input.FaceInput);
        input.ClearDirectionPress();                       // the next attack may turn to an enemy whom the hero has passed
        var twice = control.statPlayer.doubleDash;
        twice.CanDash = false;
        control.playerSoundController?.PlayDash();
        control.ActivateHitAreas();
        input.timeToDash = control.Stage.Clock.Now;
        control.dashStartX = control.positionX;
        control.NoteMoveStart();
        if (!twice.Enable) Battle.Instance.SetCoolDownInputDash(control);
        if (twice.IsRunning) twice.IsSecond = true;
        if (twice.IsRunning) twice.DisableDash();
        if (!control.isEnemy && control.transformPosAnim) Battle.Instance.SetTarget(control.transformPosAnim);
        control.Begin(HeroState.Dash);
        control.SetGravity(false);
        control.playerSpineController.Dash();
        Effects.Show(control.splashes.Dash, control.Object.WorldPosition, flipped: control.flipChar);
    }
}
