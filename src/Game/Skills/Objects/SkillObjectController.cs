using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>What an enemy's attack puts into the world. It knows its caster, and does what its template has bound to it.</summary>
public sealed class SkillObjectController : Component
{
    public BaseCharacterController? characterController;
    public List<Action> eventControl = [];

    public void RunEvent()
    {
        foreach (var action in eventControl) action();
    }
}
