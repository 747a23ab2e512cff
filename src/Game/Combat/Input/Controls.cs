using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The keys of a match. A button on the screen presses the first key of its action.</summary>
public static class Controls
{
    public const string AutoAttack = "AutoAttack", AutoSkill = "AutoSkill";

    /// <summary>Binds the default keys, unless the keys are already set.</summary>
    public static void Bind(Input input)
    {
        if (input.KeysOf(InputHandler.AttackActionName).Count > 0) return;
        input.Bind(InputHandler.AttackActionName, Key.J, Key.X);
        input.Bind(InputHandler.JumpActionName, Key.K, Key.Space, Key.W, Key.Up);
        input.Bind(InputHandler.DashActionName, Key.L, Key.C);             // not Shift: pressed five times alone, it opens a dialog of Windows
        input.Bind(InputHandler.MoveLeft, Key.A, Key.Left);
        input.Bind(InputHandler.MoveRight, Key.D, Key.Right);
        input.Bind(InputHandler.SkillFirst, Key.U, Key.D1);
        input.Bind(InputHandler.SkillSecond, Key.I, Key.D2);
        input.Bind(InputHandler.SkillThird, Key.O, Key.D3);
        input.Bind(InputHandler.SkillFourth, Key.P, Key.D4);
        input.Bind(AutoAttack, Key.D5);
        input.Bind(AutoSkill, Key.D6);
    }
}
