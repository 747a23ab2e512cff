using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Base of the AI of heroes and companions: chooses a target and moves towards it or away from it.</summary>
public abstract class AIBase
{
    /// <summary>Distance in units from which a wall counts as near.</summary>
    const float WallDistance = 2;
    /// <summary>How much nearer than the current target another enemy must be to replace it, in units.</summary>
    const float MuchNearer = 1.5f;
    const float TurnThreshold = 0.05f;

    sealed class FieldWalls
    {
        public float Left = float.NegativeInfinity, Right = float.PositiveInfinity;
    }

    static FieldWalls Walls => Stage.Current.Service<FieldWalls>();

    /// <summary>Positions of the walls of the current field, shared by all AIs.</summary>
    public static float leftBox { get => Walls.Left; set => Walls.Left = value; }
    public static float rightBox { get => Walls.Right; set => Walls.Right = value; }
    public static float MiddleBox => (leftBox + rightBox) * 0.5f;

    /// <summary>The hero that the AI controls, or the one whose companion it controls.</summary>
    public PlayerController mController = null!;
    /// <summary>The current target.</summary>
    public BaseCharacterController? eController;
    /// <summary>Possible targets: the match's own list.</summary>
    public List<BaseCharacterController>? listEnemies;

    public abstract void EnableAI();
    public abstract void UpdateAI(float time);
    public abstract bool NeedFindEnemy { get; }
    public abstract void MoveToEnemy();
    public abstract void RunToEnemy();
    public abstract void MoveFarEnemy();

    // ---- choosing a target

    public void AssureListEnemies()
    {
        if (listEnemies is not { Count: > 0 }) listEnemies = mController.isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies;
    }

    /// <summary>Targets the nearest enemy that can be hurt, or else the first in the list.</summary>
    public void FindEnemy()
    {
        AssureListEnemies();
        eController = Nearest(float.MaxValue);
        if (!eController && listEnemies!.Count > 0) eController = listEnemies[0];
    }

    /// <summary>Switches to an enemy that is much nearer than the current target.</summary>
    public void LookRound()
    {
        if (eController && listEnemies != null && Nearest(GetDistance(eController!.positionX) - MuchNearer) is { } other)
            eController = other;
    }

    /// <summary>Returns the nearest enemy that can be hurt and is nearer than <paramref name="best"/>, or null.</summary>
    BaseCharacterController? Nearest(float best)
    {
        BaseCharacterController? nearest = null;
        foreach (var one in listEnemies!)
        {
            if (!one || one.isDead || !one.CanHurt || CheckEnemyOutOfGate(one)) continue;
            float distance = GetDistance(one.positionX);
            if (distance > mController.innerRangeAttack && distance < best) { nearest = one; best = distance; }
        }
        return nearest;
    }

    public static bool CheckEnemyOutOfGate(BaseCharacterController e) => Battle.Instance.IsOutOfGate(e.positionX) != 0;
    public bool IsEnemyOutOfGate => eController && CheckEnemyOutOfGate(eController!);

    public bool IsAllEnemyOutOfGate
    {
        get
        {
            if (listEnemies == null) return true;
            foreach (var one in listEnemies)
                if (one && !one.isDead && !CheckEnemyOutOfGate(one)) return false;
            return true;
        }
    }

    // ---- distances and walls

    public float GetDistance(float positionX) => MathF.Abs(mController.positionX - positionX);
    public float GetDistanceVertical(float positionY) => MathF.Abs(mController.positionY - positionY);
    public bool HitBoxLeft() => mController.positionX - leftBox < WallDistance;
    public bool HitBoxRight() => rightBox - mController.positionX < WallDistance;
    public bool HitBox() => HitBoxLeft() || HitBoxRight();

    // ---- facing

    public void LookToPosition(float x) => TurnTo(x - mController.positionX);
    public void LookFarPosition(float x) => TurnTo(mController.positionX - x);

    void TurnTo(float way)
    {
        if (!mController.isJumpAttackLand && MathF.Abs(way) > TurnThreshold) mController.FlipPlayer(way < 0);
    }

    /// <summary>Turns to the target, unless the player has clicked another one.</summary>
    public void LookToEnemy()
    {
        if (eController && mController.inputHandler.ClickedTarget == null) LookToPosition(eController!.positionX);
    }

    public void LookFarEnemy()
    {
        if (eController) LookFarPosition(eController!.positionX);
    }

    public void LookToLeftGate() => LookToPosition(Battle.Instance.posLeftGate);
    public void LookToRightGate() => LookToPosition(Battle.Instance.posRightGate);
}
