namespace Krelo.Ai;

/// <summary>Movements of an enemy. In the values for the controller, below 0 is ahead, and an amount of more than 1 runs.</summary>
public abstract partial class EnemyAIMain
{
    const float RunValue = 1.2f;
    protected const float WalkValue = 0.5f;

    protected void FaceTarget() => controller.LookAt(Target.X);

    protected void FaceAway(float x)
    {
        if (x > OwnPosition.X) controller.FlipCharacterAsDefault();
        else if (x < OwnPosition.X) controller.FlipEnemy();
    }

    protected virtual void LookToPlayer()
    {
        if (Target.X < OwnPosition.X) controller.FlipCharacterAsDefault(); else controller.FlipEnemy();
    }

    protected virtual void RunToTheLeft()
    {
        controller.FlipCharacterAsDefault();
        controller.MoveHorizontal(-RunValue);
    }

    protected virtual void RunToTheRight()
    {
        controller.FlipEnemy();
        controller.MoveHorizontal(-RunValue);
    }

    protected virtual void RunToPlayer() => RunToPlayer(RunValue);

    protected virtual void RunToPlayer(float value)
    {
        if (Target.X == OwnPosition.X) return;
        FaceTarget();
        controller.MoveHorizontal(-value);
    }

    protected virtual void MoveToPlayer() => RunToPlayer(WalkValue);

    /// <summary>Flies towards the hero, and down to the same height.</summary>
    protected virtual void MoveToPlayerXY(bool isInRange)
    {
        FaceTarget();
        controller.MoveToPos(isInRange || Target.X == OwnPosition.X ? 0 : -WalkValue, OwnPosition.Y > Target.Y ? -WalkValue : 0);
    }

    protected virtual void MoveToPlayerXYFly()
    {
        FaceTarget();
        controller.MoveToPos(Target.X == OwnPosition.X ? 0 : -WalkValue, OwnPosition.Y < flyHeight ? 1 : 0);
    }

    /// <summary>Dives in the direction that was chosen, but at a gate straight down: a flat dive would leave the screen.</summary>
    protected virtual void MoveToPosNorm() =>
        controller.MoveToPos(GateSide(OwnPosition.X, margin: 0) == (controller.flipChar ? -1 : 1) ? 0 : posToMove.X, -posToMove.Y);

    /// <summary>Walks to <see cref="posToMove"/>.</summary>
    protected virtual void MoveToPos()
    {
        if (posToMove.X == OwnPosition.X) return;
        controller.LookAt(posToMove.X);
        controller.MoveHorizontal(-WalkValue);
    }

    protected virtual void MoveToPosXY()
    {
        controller.LookAt(posToMove.X);
        controller.MoveToPos(posToMove.X == OwnPosition.X ? 0 : -WalkValue, posToMove.Y > OwnPosition.Y ? WalkValue : 0);
    }

    /// <summary>Walks backwards to a position.</summary>
    protected virtual void MoveToPosBack()
    {
        if (posToMove.X == OwnPosition.X) return;
        FaceAway(posToMove.X);
        controller.MoveHorizontal(WalkValue);
    }

    protected virtual void MoveToPosBackXY()
    {
        FaceAway(posToMove.X);
        controller.MoveToPos(posToMove.X == OwnPosition.X ? 0 : WalkValue, posToMove.Y > OwnPosition.Y ? 1 : 0);
    }

    protected virtual void MoveFarPlayer()
    {
        FaceAway(Target.X);
        controller.MoveHorizontal(-RunValue);
    }

    protected virtual void MoveFarPlayerXY()
    {
        FaceAway(Target.X);
        controller.MoveToPos(-RunValue, OwnPosition.Y < flyHeight ? 1 : 0);
    }

    /// <summary>Whether the hero looks away from it.</summary>
    [PublicApi] protected bool CheckISBackPlayer() => Target.X < OwnPosition.X != (playerControler is { flipChar: false });
}
