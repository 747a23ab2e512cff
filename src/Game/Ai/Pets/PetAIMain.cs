/*
 * Moves a companion relative to its enemy or hero, and picks and plays its attacks one clip at a
 * time. RandomAttack chooses an attack and its range, the subclass brings the companion within
 * that range, and AttackEnemy starts the current step. When the clip ends, the spine controller
 * invokes eventAttackFinish, which leads to CheckFinishRandomStep. That only settles what comes
 * next; the next clip starts when AttackEnemy is called again.
 */
using System.Numerics;
using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>Base of the AI of companions: movement and attacks. Their hero is <see cref="AIBase.mController"/>.</summary>
public abstract class PetAIMain : AIBase
{
    const float Run = 1.2f, StrollPace = 0.5f;

    protected readonly PetController petController;
    /// <summary>The next attack, and its index.</summary>
    public int indexAttack;
    public RangeAttackEnemy? attackAnimE;
    /// <summary>Nearest and farthest distance for the next attack.</summary>
    public Vector2 rangeAIAttack;
    public float rangeSee;
    readonly Action finished;

    protected PetAIMain(PetController pController)
    {
        petController = pController;
        rangeSee = pController.initRangeSee;
        finished = CheckFinishRandomStep;
    }

    public override void EnableAI() => RandomAttack();
    public override void UpdateAI(float time) { }

    // ---- movement

    public override void MoveToEnemy() => MoveTowards(eController, StrollPace);
    public override void RunToEnemy() => RunToTarget(eController);
    public virtual void RunToPlayer() => RunToTarget(mController);
    public virtual void RunToTarget(BaseCharacterController? target) => MoveTowards(target, Run);

    /// <summary>
    /// At equal positions it runs right: with both at 3, the pace is +1.2.
    /// </summary>
    public override void MoveFarEnemy() => petController.MoveHorizontal(eController!.positionX <= petController.positionX ? Run : -Run);

    void MoveTowards(BaseCharacterController? target, float pace)
    {
        float way = target ? target.positionX - petController.positionX : 0;
        if (way != 0) petController.MoveHorizontal(way < 0 ? -pace : pace);
    }

    // ---- attacks

    public void RandomAttack()
    {
        var spine = petController.petSpineController;
        indexAttack = spine.RandomIndexAttack();
        attackAnimE = spine.GetAttack(indexAttack);
        if (attackAnimE == null) return;
        attackAnimE.indexStep = 0;
        // Ranges shrink with the figure: 1.6 to 3.6 becomes 1.12 to 2.52 at a scale of 0.7. The
        // scale must be final by now; Accompany sets it through InitUpdateInfo before EnableAI.
        rangeAIAttack = attackAnimE.rangeAttack * petController.Object.Scale.Y;
        if (eController) CheckStep();
    }

    public void AttackEnemy()
    {
        if (petController.isDead || petController.isAttack || mController.isDead) return;
        float way = eController!.positionX - petController.positionX;
        if (way < 0) petController.FlipCharLeft();
        else if (way > 0) petController.FlipCharRight();
        if (attackAnimE == null) RandomAttack();
        if (attackAnimE == null) return;
        petController.eventAttackFinish = finished;
        petController.AttackTarget(indexAttack, attackAnimE.indexStep, isLoop: false);
    }

    /// <summary>Called when a clip of the attack has ended: goes on to the next step, or chooses another attack.</summary>
    public virtual void CheckFinishRandomStep()
    {
        if (petController.isDead) return;
        // Without an attack the comparison is null == false, which is false, so a new one is
        // chosen.
        if (attackAnimE?.FinishStep() == false) CheckStep(); else RandomAttack();
    }

    public void CheckStep() => petController.ControlFinishAllSound();
}
