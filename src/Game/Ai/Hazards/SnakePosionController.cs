/*
 * Leaves the object named by effectPosion on the ground at the X of the figure's "tip" each time a
 * clip raises the event e_Posion, as long as the enemy isn't dead.
 */
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Leaves a sticky puddle where the enemy has attacked.</summary>
public sealed class SnakePosionController : Component
{
    public string e_Posion = "cast", effectPosion = "Trap/Tape";

    EnemyController controller = null!;

    protected override void OnCreate()
    {
        controller = Get<EnemyController>()!;
        controller.skeletonAnimation.ClipEvent += OnClipEvent;
    }

    void OnClipEvent(TrackEntry entry, string name)
    {
        if (name == e_Posion && !controller.isDead) GroundObjectSpawner.Leave(effectPosion, controller.skeletonAnimation.PositionOf("tip").X, controller);
    }
}
