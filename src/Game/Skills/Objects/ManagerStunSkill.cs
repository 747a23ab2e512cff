using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Confuses heroes who come near its caster.</summary>
public sealed class ManagerStunSkill : ManagerDebuffSkill
{
    public override void Execute(Shape other)
    {
        if (other.Object != controls.characterController?.Object) other.Object.Get<BuffStuning>()?.Execute(timeEffect, 0);
    }
}
