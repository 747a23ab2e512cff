using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Walks at a speed from -1 to 1.</summary>
public abstract class Move(InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    protected float speed;

    public void Execute(float speed)
    {
        this.speed = speed;
        Execute();
    }

    public override void Execute() => DoMove();

    protected abstract void DoMove();

    /// <summary>Whether a tutorial forbids the movement. It allows only the direction that it teaches, so it also forbids a speed of 0.</summary>
    protected bool IsForbidden() => Battle.Instance.IsTutorialPlaying
        && (speed == 0 || IsForbidden(speed > 0 ? InputHandler.MoveRight : InputHandler.MoveLeft));
}

/// <summary>Normal walking.</summary>
public abstract class NormalMove(InputHandler input, PlayerController control) : Move(input, control)
{
    public static NormalMove GetInstance(InputHandler input, PlayerController control) => control.Kind.MakeMove(input, control);

    protected override void DoMove() => MovePlayer(speed);
    protected abstract void MovePlayer(float x);
}

public class DefaultNormalMove(InputHandler input, PlayerController control) : NormalMove(input, control)
{
    protected override void MovePlayer(float x)
    {
        if (!IsForbidden()) control.MoveHorizontal(x);
    }
}

/// <summary>Walking during a looping skill.</summary>
public abstract class SkillMove(InputHandler input, PlayerController control) : Move(input, control)
{
    const float SpeedFactor = 2;

    public static SkillMove GetInstance(InputHandler input, PlayerController control) => control.Kind.MakeSkillMove(input, control);

    protected override void DoMove()
    {
        if (IsForbidden()) return;
        if (speed != 0) control.FlipPlayer(speed < 0);
        MovePlayer(speed > 0 ? SpeedFactor : speed < 0 ? -SpeedFactor : 0);
    }

    protected abstract void MovePlayer(float x);
}

/// <summary>Walking of a sword hero during a looping skill.</summary>
public sealed class SlashSkillMove(InputHandler input, PlayerController control) : SkillMove(input, control)
{
    protected override void MovePlayer(float x)
    {
        control.MoveDir.X = x * control.stat.moveSpeed.GetFinal() * Time.Delta;
        control.MoveForward(control.MoveDir.X);
    }
}
