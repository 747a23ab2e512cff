namespace Krelo.Combat;

/// <summary>Something a hero can be told to do.</summary>
public interface IAction
{
    void Execute();
}

/// <summary>The base of all that a hero can be told to do.</summary>
public abstract class PlayerAction(InputHandler input, PlayerController control) : IAction
{
    protected readonly InputHandler input = input;
    protected readonly PlayerController control = control;

    public virtual void Execute() { }

    /// <summary>A guided tutorial lets the player do one thing at a time.</summary>
    protected static bool IsForbidden(string action) => Battle.Instance is { IsTutorialPlaying: true } battle && !battle.Allows(action);
}

/// <summary>Uses one of the four skills. A press that comes a moment too early waits for it, and one in the middle of a plain blow breaks that off.</summary>
public abstract class UseSkill(int slot, InputHandler input, PlayerController control) : PlayerAction(input, control)
{
    public static UseSkill GetInstance(int index, InputHandler input, PlayerController control) => index switch
    {
        1 => new UseSkillSecond(input, control),
        2 => new UseSkillThird(input, control),
        3 => new UseSkillFourth(input, control),
        _ => new UseSkillFirst(input, control),
    };

    bool CanExecute => !Battle.Instance.IsTutorialPlaying && control.skillController.IsPossible(slot);

    public override void Execute()
    {
        bool isPressed = input.Wants(slot);
        if (!CanExecute || control.isAttack && !(isPressed && control.BreakOffBlow())) return;
        input.SkillAnswered();
        control.TurnToStrike(isPressed);
        RunSkill();
    }

    protected abstract void RunSkill();
}

public sealed class UseSkillFirst(InputHandler input, PlayerController control) : UseSkill(0, input, control)
{
    protected override void RunSkill() => control.skillController.UseSkillIndex(0);
}

public sealed class UseSkillSecond(InputHandler input, PlayerController control) : UseSkill(1, input, control)
{
    protected override void RunSkill() => control.skillController.UseSkillIndex(1);
}

public sealed class UseSkillThird(InputHandler input, PlayerController control) : UseSkill(2, input, control)
{
    protected override void RunSkill() => control.skillController.UseSkillIndex(2);
}

/// <summary>The ultimate skill.</summary>
public sealed class UseSkillFourth(InputHandler input, PlayerController control) : UseSkill(3, input, control)
{
    protected override void RunSkill() => control.skillController.UseUltiSkill();
}
