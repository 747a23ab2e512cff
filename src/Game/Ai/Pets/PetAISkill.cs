namespace Krelo.Ai;

/// <summary>How companions decide: they fight whoever is there, and stay near their hero otherwise.</summary>
public sealed class PetAISkill(PetController pController) : PetAIMain(pController)
{
    /// <summary>It has lost its hero, and runs after him until it is as near as this.</summary>
    const float howFarToFollow = 8, howFarToStop = 2;

    public bool isMoveToPlayer;

    public override void EnableAI()
    {
        isMoveToPlayer = false;
        base.EnableAI();
    }

    public override bool NeedFindEnemy => !eController || eController.isDead;

    public override void UpdateAI(float time)
    {
        if (!petController.isFinishShowTime || petController.isDead || petController.isAttack || !mController) return;
        float away = GetDistance(petController.positionX);
        if (mController.isDead)                            // it stays with him
        {
            petController.MoveHorizontal(0);
            if (away > howFarToStop) RunToPlayer();
            return;
        }
        if (isMoveToPlayer ? away < howFarToStop : away > howFarToFollow) isMoveToPlayer = !isMoveToPlayer;
        if (isMoveToPlayer && !eController)
        {
            RunToPlayer();
            return;
        }
        petController.MoveHorizontal(0);
        AIExecute();
    }

    public void AIExecute()
    {
        if (NeedFindEnemy)
        {
            FindEnemy();
            return;
        }
        if (petController.isAttack) return;
        float away = MathF.Abs(eController!.positionX - petController.positionX);
        if (away < rangeAIAttack.X) MoveFarEnemy();
        else if (away <= rangeAIAttack.Y) AttackEnemy();
        else if (away > rangeSee) RunToEnemy();
        else MoveToEnemy();
    }
}
