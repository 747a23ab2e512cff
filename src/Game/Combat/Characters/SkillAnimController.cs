using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Tells the hit areas of a skill object who its owner is.</summary>
public class SkillAnimController : Component
{
    public TypeCharacter typeCharacter;
    public BaseCharacterController? characterController;
}
