using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The camera of a match. It follows the hero between the gates of the current section.</summary>
public sealed class ManagerStateCamera : Component
{
    /// <summary>Distance by which the view extends beyond the gates, so that a hero at a gate still sees the enemies around him.</summary>
    const float GateMargin = 2.4f;

    /// <summary>Null outside matches.</summary>
    public static ManagerStateCamera? Instance => Stage.Current.Service<Latest<ManagerStateCamera>>().Current;

    public float posLeftGate = float.NegativeInfinity, posRightGate = float.PositiveInfinity;
    public Camera cameraRig = null!;
    SceneObject? otherTarget;
    public CameraBounds bounder => cameraRig.Bounds;

    protected override void OnCreate()
    {
        Stage.Service<Latest<ManagerStateCamera>>().Current = this;
        cameraRig = Get<Camera>()!;
    }

    /// <summary>Limits the view and the fighters to the space between two gates.</summary>
    public void UpdatePosGate(float leftGate, float rightGate)
    {
        (posLeftGate, posRightGate) = (AIBase.leftBox, AIBase.rightBox) = (leftGate, rightGate);
        (bounder.Left, bounder.Right) = (leftGate - GateMargin, rightGate + GateMargin);
    }

    /// <summary>Lets the view follow the hero into the next section.</summary>
    public void KeepBounderToNext() => bounder.Right = null;

    public void Shake()
    {
        cameraRig.Shake(0);
        if (!ManagerMapBase.IsNull) ManagerMapBase.Instance.DaRung();
    }

    public void AttackShake() => cameraRig.Shake(1);

    /// <summary>Keeps another object in view besides the hero; null for the hero alone.</summary>
    public void KeepInView(SceneObject? other)
    {
        otherTarget = other;
        SetPlayerTarget();
    }

    public void SetPlayerTarget()
    {
        if (ManagerModeBase.Instance?.GetPlayer() is { } hero) SetTarget(hero.Object);
    }

    /// <summary>Follows the object. In a duel the camera keeps both heroes in view instead.</summary>
    public void SetTarget(SceneObject target)
    {
        cameraRig.UnfollowAll();
        if (ManagerModeBase.Instance is { } match && match.GetEnemy() is { } other)
        {
            cameraRig.Follow(match.GetPlayer().Object);
            cameraRig.Follow(other.Object);
        }
        else cameraRig.Follow(target);
        if (otherTarget != null) cameraRig.Follow(otherTarget);
    }

    /// <summary>Returns 1 beyond the right gate, -1 before the left one, 0 between them.</summary>
    public int IsOutOfGate(float pos) => pos > posRightGate ? 1 : pos < posLeftGate ? -1 : 0;
}
