using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The camera of a match: it follows the hero within the gates of his section.</summary>
public sealed class ManagerStateCamera : Component
{
    /// <summary>How far the picture reaches beyond the gates: who stands with his back to one still sees whom he fights there.</summary>
    const float Beyond = 2.4f;

    /// <summary>Null outside matches.</summary>
    public static ManagerStateCamera? Instance => Stage.Current.Service<Latest<ManagerStateCamera>>().Now;

    public float posLeftGate = float.NegativeInfinity, posRightGate = float.PositiveInfinity;
    public Camera cameraRig = null!;
    SceneObject? beside;
    public CameraBounds bounder => cameraRig.Bounds;

    protected override void OnCreate()
    {
        Stage.Service<Latest<ManagerStateCamera>>().Now = this;
        cameraRig = Get<Camera>()!;
    }

    /// <summary>Keeps the picture and the fight between two gates.</summary>
    public void UpdatePosGate(float leftGate, float rightGate)
    {
        (posLeftGate, posRightGate) = (AIBase.leftBox, AIBase.rightBox) = (leftGate, rightGate);
        (bounder.Left, bounder.Right) = (leftGate - Beyond, rightGate + Beyond);
    }

    /// <summary>The picture may follow the hero into the next section.</summary>
    public void KeepBounderToNext() => bounder.Right = null;

    public void Shake()
    {
        cameraRig.Shake(0);
        if (!ManagerMapBase.IsNull) ManagerMapBase.Instance.DaRung();
    }

    public void AttackShake() => cameraRig.Shake(1);

    /// <summary>Looks at something else as well as at the hero; null for him alone.</summary>
    public void Share(SceneObject? other)
    {
        beside = other;
        SetPlayerTarget();
    }

    public void SetPlayerTarget()
    {
        if (ManagerModeBase.Instance?.GetPlayer() is { } hero) SetTarget(hero.Object);
    }

    /// <summary>Follows one object. In a duel it keeps both heroes in view.</summary>
    public void SetTarget(SceneObject target)
    {
        cameraRig.LeaveAll();
        if (ManagerModeBase.Instance is { } match && match.GetEnemy() is { } other)
        {
            cameraRig.Follow(match.GetPlayer().Object);
            cameraRig.Follow(other.Object);
        }
        else cameraRig.Follow(target);
        if (beside != null) cameraRig.Follow(beside);
    }

    /// <summary>1 beyond the right gate, -1 before the left one, 0 between them.</summary>
    public int IsOutOfGate(float pos) => pos > posRightGate ? 1 : pos < posLeftGate ? -1 : 0;
}
