using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>Leaves an object on the ground where its caster has attacked.</summary>
public sealed class GroundObjectSpawner : Component
{
    public SkillObjectController controls = null!;
    public string template = "";

    public void Leave()
    {
        if (controls.characterController is EnemyController caster) Leave(template, caster.skeletonAnimation.PositionOf("tip").X, caster);
        SmartPool.Instance.Despawn(Object);
    }

    /// <summary>Puts an object on the ground. If it is a plant, it lasts no longer than its owner.</summary>
    public static void Leave(string template, float x, BaseCharacterController? owner) =>
        SmartPool.Instance.Spawn(template, new(x, Battle.Instance.groundY)).Get<Trap6Controller>()?.SetPlanter(owner);
}
