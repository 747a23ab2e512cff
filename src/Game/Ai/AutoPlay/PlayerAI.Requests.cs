using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>What the AI can request from its hero. A request lasts for one update.</summary>
public abstract partial class PlayerAI
{
    const int DashInput = 4;
    /// <summary>Distances in units from which on a place, or the middle, counts as reached.</summary>
    const float ArrivalDistance = 0.5f, MiddleDistance = 1;
    /// <summary>Number of updates that it runs before it jumps at a target, and that it rises before it attacks.</summary>
    const int RunUpUpdates = 15, RiseUpdates = 10;
    const float CloseRange = 2;

    /// <summary>Whether it runs in this update, and in how many updates before this one it has run without a break.</summary>
    protected bool isRuning;
    public int countRun { get; private set; }
    protected bool isJumping;
    protected int countJump;

    bool HasEnemies => listEnemies is { Count: > 0 };

    public void Skill(int index) => skillInput = index;
    public void Dash() => skillInput = DashInput;

    public void Attack()
    {
        LookToEnemy();
        timeCheckEnemy = 0;
        isAttack = true;
    }

    /// <summary>Jumps, and attacks in the air a moment later.</summary>
    public void Jump()
    {
        if (CanJump)
        {
            isJumping = true;
            isJump = true;
            countJump = 0;
        }
    }

    public void JumpMoveAttack(bool isFollowEnemy)
    {
        if (isFollowEnemy) RunToEnemy(); else RunFarEnemy();
        if (countRun > RunUpUpdates) Jump();
    }

    // ---- running

    public void Run(bool isLeft)
    {
        isRuning = true;
        moveInput = isLeft ? -1 : 1;
    }

    /// <summary>Runs left unless a wall blocks the way. While no enemy is left, the wall may be the exit.</summary>
    public void RunLeft()
    {
        if (!(HitBoxLeft() && HasEnemies)) Run(isLeft: true);
    }

    public void RunRight()
    {
        if (!(HitBoxRight() && HasEnemies)) Run(isLeft: false);
    }

    public void RunToPosition(float x)
    {
        if (GetDistance(x) < ArrivalDistance) return;
        if (x > mController.positionX) RunRight(); else RunLeft();
    }

    public override void RunToEnemy()
    {
        if (eController) RunToPosition(eController!.positionX);
    }

    public void RunFarEnemy()
    {
        if (!eController) return;
        if (mController.positionX <= eController!.positionX) RunLeft(); else RunRight();
    }

    public void RunToMiddle()
    {
        if (GetDistance(MiddleBox) > MiddleDistance) RunToPosition(MiddleBox);
    }

    public void RunToLeftGate()
    {
        if (HasEnemies) RunToPosition(leftBox); else RunLeft();
    }

    public void RunToRightGate()
    {
        if (HasEnemies) RunToPosition(rightBox); else RunRight();
    }

    public void RunToBonusItem()
    {
        if (itemBonus is { } item) RunToPosition(item.Object.WorldPosition.X);
    }

    // ---- moving as fast as possible: by a dash if one is ready

    public virtual void MoveToPosition(float x)
    {
        if (!CanDash)
        {
            RunToPosition(x);
            return;
        }
        LookToPosition(x);
        Dash();
    }

    public override void MoveToEnemy()
    {
        if (eController) MoveToPosition(eController!.positionX);
    }

    public override void MoveFarEnemy()
    {
        if (!CanDash)
        {
            RunFarEnemy();
            return;
        }
        if (HitBoxLeft()) LookToRightGate(); else LookToLeftGate();
        Dash();
    }

    public void MoveToLeftGate()
    {
        if (HasEnemies) MoveToPosition(leftBox);
        else if (!CanDash) RunLeft();
        else
        {
            LookFarPosition(rightBox);
            Dash();
        }
    }

    public void MoveToRightGate()
    {
        if (HasEnemies) MoveToPosition(rightBox);
        else if (!CanDash) RunRight();
        else
        {
            LookFarPosition(leftBox);
            Dash();
        }
    }

    public void MoveToBonusItem()
    {
        if (HasBonusItem) MoveToPosition(itemBonus!.Object.WorldPosition.X);
    }

    /// <summary>Moves to the potion. Returns false if there is none.</summary>
    public bool EatBonus()
    {
        if (itemBonus is not { } item) return false;
        float x = item.Object.WorldPosition.X;
        if (InMultipleRangeAttack(CloseRange, 0, 0)) RunToPosition(x); else MoveToPosition(x);
        return true;
    }

    // ---- skills

    /// <summary>Uses the skill that <see cref="CanUseSkill()"/> has found. Some skills first need the right distance or direction.</summary>
    public void UseSkill()
    {
        int i = SkillIndexCanUse;
        if (i < 0 || i >= numSkills) return;
        if (i == SkillController.MAX_SKILL - 1)
        {
            UseWithin(CloseRange, i, facesEnemy: false);
            return;
        }
        timeCheckEnemy = 0;
        switch (mController.skillController.GetSkill(i)!.SkillId)
        {
            case 4 or 10 or 21 or 22 or 24 or 46: Skill(i); break;
            case 11 or 23 or 29 or 30 or 36 or 37:
                LookToEnemy();
                Skill(i);
                break;
            case 1 or 25 or 31 or 32 or 38 or 39 or 44: UseWithin(CloseRange, i, facesEnemy: false); break;
            case 28 or 35 or 42 or 43 or 45: UseWithin(CloseRange, i, facesEnemy: true); break;
            case 5 when InMultipleRangeAttack(1, 0, 0): Skill(i); break;
            case 5 when InMultipleRangeAttack(CloseRange, 0, 0): RunToEnemy(); break;
            case 5: MoveToEnemy(); break;
        }
    }

    void UseWithin(float range, int slot, bool facesEnemy)
    {
        if (!InMultipleRangeAttack(range, 0, 0))
        {
            MoveToEnemy();
            return;
        }
        if (facesEnemy) LookToEnemy();
        Skill(slot);
    }

    // ---- state over several updates

    /// <summary>Seconds for which the hero has attacked without a break.</summary>
    public float AttackingSeconds { get; private set; }

    protected void UpdateRuning(float time)
    {
        AttackingSeconds = IsAttack || IsSkill ? AttackingSeconds + time : 0;
        countRun = isRuning ? countRun + 1 : 0;
        isRuning = false;
    }

    protected void UpdateJumping()
    {
        if (!isJumping || ++countJump < RiseUpdates) return;
        Attack();
        isJumping = false;
        countJump = 0;
    }
}
