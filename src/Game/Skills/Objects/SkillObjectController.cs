using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An object that a skill creates. It knows its caster, and runs the actions that its template has added.</summary>
public sealed class SkillObjectController : Component
{
    public BaseCharacterController? characterController;
    public List<Action> eventControl = [];

    public void RunEvent()
    {
        foreach (var action in eventControl) action();
    }
}
