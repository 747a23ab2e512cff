using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A mind: it keeps an eye on somebody and goes to him or away from him. Heroes and companions have one.</summary>
public abstract class AIBase
{
    /// <summary>A wall is close.</summary>
    const float AtWall = 2;
    const float MuchNearer = 1.5f;
    const float Ahead = 0.05f;

    sealed class Field
    {
        public float Left = float.NegativeInfinity, Right = float.PositiveInfinity;
    }

    static Field Box => Stage.Current.Service<Field>();

    /// <summary>The walls of the field that is being fought on, for all minds.</summary>
    public static float leftBox { get => Box.Left; set => Box.Left = value; }
    public static float rightBox { get => Box.Right; set => Box.Right = value; }
    public static float MiddleBox => (leftBox + rightBox) * 0.5f;

    /// <summary>The hero it plays, or the one at whose side it fights.</summary>
    public PlayerController mController = null!;
    /// <summary>Whom it is after.</summary>
    public BaseCharacterController? eController;
    /// <summary>Who may be next: the match's own list.</summary>
    public List<BaseCharacterController>? listEnemies;

    public abstract void EnableAI();
    public abstract void UpdateAI(float time);
    public abstract bool NeedFindEnemy { get; }
    public abstract void MoveToEnemy();
    public abstract void RunToEnemy();
    public abstract void MoveFarEnemy();

    // ---- whom it is after

    public void AssureListEnemies()
    {
        if (listEnemies is not { Count: > 0 }) listEnemies = mController.isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies;
    }

    /// <summary>The nearest one that can be hurt; the first of all if there is none.</summary>
    public void FindEnemy()
    {
        AssureListEnemies();
        eController = Nearest(float.MaxValue);
        if (!eController && listEnemies!.Count > 0) eController = listEnemies[0];
    }

    /// <summary>Somebody has come much nearer than its target: it turns to him.</summary>
    public void LookRound()
    {
        if (eController && listEnemies != null && Nearest(GetDistance(eController!.positionX) - MuchNearer) is { } other) eController = other;
    }

    /// <summary>Nearer than that.</summary>
    BaseCharacterController? Nearest(float best)
    {
        BaseCharacterController? nearest = null;
        foreach (var one in listEnemies!)
        {
            if (!one || one.isDead || !one.CanHurt || CheckEnemyOutOfGate(one)) continue;
            float distance = GetDistance(one.positionX);
            if (distance > mController.innerRangeAttack && distance < best) (nearest, best) = (one, distance);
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

    // ---- where things are

    public float GetDistance(float positionX) => MathF.Abs(mController.positionX - positionX);
    public float GetDistanceVertical(float positionY) => MathF.Abs(mController.positionY - positionY);
    public bool HitBoxLeft() => mController.positionX - leftBox < AtWall;
    public bool HitBoxRight() => rightBox - mController.positionX < AtWall;
    public bool HitBox() => HitBoxLeft() || HitBoxRight();

    // ---- where its hero looks

    public void LookToPosition(float x) => Look(x - mController.positionX);
    public void LookFarPosition(float x) => Look(mController.positionX - x);

    void Look(float way)
    {
        if (!mController.isJumpAttackLand && MathF.Abs(way) > Ahead) mController.FlipPlayer(way < 0);
    }

    public void LookToEnemy()
    {
        if (eController) LookToPosition(eController!.positionX);
    }

    public void LookFarEnemy()
    {
        if (eController) LookFarPosition(eController!.positionX);
    }

    public void LookToLeftGate() => LookToPosition(Battle.Instance.posLeftGate);
    public void LookToRightGate() => LookToPosition(Battle.Instance.posRightGate);
}
