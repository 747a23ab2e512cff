using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>The AI of a hero against enemies. When none is left, it goes on to the right.</summary>
public partial class PlayerAttackEnemyAI : PlayerAI
{
    /// <summary>Seconds without an attack after which it chooses another target.</summary>
    const float RetargetSeconds = 3;
    /// <summary>Distance from a wall within which an enemy counts as cornered.</summary>
    const float Corner = 3;
    const int MaxSearches = 14;

    /// <summary>Seconds without movement after which the way counts as blocked, and after which it tries again.</summary>
    const float BlockedSeconds = 0.2f, RetrySeconds = 8;
    const float RetryDistance = 1;

    int countFindEnemy;
    float? blockedAt;
    float secondsStill, place;

    public PlayerAttackEnemyAI(PlayerController pController) : base(pController) =>
        stateController = new(this, AIScripts.Instance.Find(pController.startStatePVE));

    public EnemyController? EController => eController as EnemyController;

    public override void EnableAI() { }

    public override void UpdateAI(float time)
    {
        if (IsMute) return;
        if (IsAssisting)
        {
            AssessDanger();
            if (CollectCoins()) return;
        }
        if (NeedFindEnemy || timeCheckEnemy > RetargetSeconds)
        {
            timeCheckEnemy = 0;
            FindEnemy();
            if (listEnemies!.Count > 0 || IsWayOpen(time)) MoveToRightGate();
            return;
        }
        blockedAt = null;
        secondsStill = 0;
        timeCheckEnemy += time;
        UpdateRuning(time);
        UpdateJumping();
        ResetCountFindEnemy();
        stateController.UpdateAI();
        if (IsAssisting) PauseBetweenCombos(time);
    }

    /// <summary>Whether the way to the right is open. In front of a closed gate the hero stands still, even if the player leads it away meanwhile.</summary>
    bool IsWayOpen(float time)
    {
        float x = mController.positionX;
        secondsStill = MathF.Abs(x - place) < 0.002f && !IsAttack && !IsSkill ? secondsStill + time : 0;
        place = x;
        if (blockedAt == null && secondsStill > BlockedSeconds) { blockedAt = x; secondsStill = 0; }
        else if (blockedAt is { } wall && secondsStill > RetrySeconds && MathF.Abs(x - wall) < RetryDistance)
        {
            blockedAt = null;
            secondsStill = 0;
        }
        return blockedAt == null;
    }

    [PublicApi] public void MoveRightToFindEnemy()
    {
        if (NeedFindEnemy && ++countFindEnemy > MaxSearches) MoveToRightGate();
    }

    public void ResetCountFindEnemy() => countFindEnemy = 0;

    /// <summary>Approaches the target, or backs off if it is too close, and attacks.</summary>
    public void MoveAttack()
    {
        if (!eController) return;
        if (IsOutMaxRangeAttack(rangeAttack, 0)) RunToEnemy();
        else if (IsOutMinRangeAttack(innerRangeAttack, 0)) StepBack(eController!.positionX);
        else if (EController is { isFly: true }) JumpMoveAttack(isFollowEnemy: true);
        else if (EController) Attack();
    }

    void StepBack(float x)
    {
        if (x > mController.positionX && x - leftBox < innerRangeAttack + Corner) RunRight();
        else if (x < mController.positionX && x - rightBox > -(innerRangeAttack + Corner)) RunLeft();
        RunFarEnemy();
    }
}

/// <summary>For heroes with melee weapons.</summary>
public sealed class SlashAttackEnemyAI(PlayerController pController) : PlayerAttackEnemyAI(pController);

/// <summary>For heroes with ranged weapons.</summary>
public sealed class ShooterAttackEnemyAI(PlayerController pController) : PlayerAttackEnemyAI(pController);
