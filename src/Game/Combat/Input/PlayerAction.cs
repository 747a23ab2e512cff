namespace Krelo.Combat;

/// <summary>An action of a hero that the input can start.</summary>
public interface IAction
{
    void Execute();
}

/// <summary>Base of all actions of a hero.</summary>
public abstract class PlayerAction(InputHandler input, PlayerController control) : IAction
{
    protected readonly InputHandler input = input;
    protected readonly PlayerController control = control;

    public virtual void Execute() { }

    /// <summary>Whether a guided tutorial forbids the action: it allows only one at a time.</summary>
    protected static bool IsForbidden(string action) => Battle.Instance is { IsTutorialPlaying: true } battle && !battle.Allows(action);
}

/// <summary>Uses one of the four skills. A press that comes a moment too early is buffered; one during a normal attack cancels the attack.</summary>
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
        bool isPressed = input.WasSkillPressed(slot);
        if (!CanExecute || control.isAttack && !(isPressed && control.CancelAttack())) return;
        input.ClearSkillPress();
        input.ClearClickedThing();
        control.TurnToTarget(isPressed);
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

/// <summary>Calls the companion.</summary>
public sealed class UseSkillFourth(InputHandler input, PlayerController control) : UseSkill(3, input, control)
{
    protected override void RunSkill() => control.skillController.UseUltiSkill();
}
