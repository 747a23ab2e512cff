using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Tells the areas of a skill object in whose name they hurt.</summary>
public class SkillAnimController : Component
{
    public TypeCharacter typeCharacter;
    public BaseCharacterController? characterController;
}
