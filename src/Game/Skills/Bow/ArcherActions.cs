/*
 * Gates and slows the hero's walking: ordinary steps need isCanMove, and steps during a skill are
 * scaled down and switch between the idle and run clips.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Woad's normal walking.</summary>
public sealed class ArcherNormalMove(InputHandler input, ArcherController archer) : DefaultNormalMove(input, archer)
{
    protected override void MovePlayer(float x)
    {
        if (archer.isCanMove) base.MovePlayer(x);
    }
}

/// <summary>Woad's walking during a looping skill.</summary>
public sealed class ArcherSkillMove(InputHandler input, ArcherController archer) : SkillMove(input, archer)
{
    protected override void MovePlayer(float x)
    {
        // With x = 1 the hero gets a quarter of the final move speed while typeShoot is Normal,
        // and half of it in the other states.
        archer.MoveDir.X = x * 0.5f * (archer.typeShoot == ArcherSkillType.Normal ? 0.5f : 1) * archer.stat.moveSpeed.GetFinal() * Time.Delta;
        if (archer.MoveDir.X == 0)
        {
            archer.spineController.Idle();
            return;
        }
        archer.MoveForward(archer.MoveDir.X);
        archer.spineController.Run();
    }
}
