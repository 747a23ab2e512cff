/*
 * Decides at each update whether a companion follows its hero, looks for an enemy or fights.
 * UpdateAI does nothing during the entrance, an attack or after death. Otherwise it settles the
 * following first, then hands over to AIExecute, which compares the distance to the enemy with the
 * range that RandomAttack has set.
 */
namespace Krelo.Ai;

/// <summary>The AI of companions: they attack enemies, and otherwise stay near their hero.</summary>
public sealed class PetAISkill(PetController pController) : PetAIMain(pController)
{
    /// <summary>Distance from which on it follows its hero, and distance at which it stops.</summary>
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
        if (!petController.isFinishShowTime || petController.isDead || petController.isAttack || !mController)
            return;
        float away = GetDistance(petController.positionX);
        if (mController.isDead)                            // it stays beside its hero
        {
            petController.MoveHorizontal(0);
            if (away > howFarToStop) RunToPlayer();
            return;
        }
        // Two limits keep it from dithering: it sets off beyond 8 and stops below 2, and at 5 it
        // goes on as before.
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
        // With a range of 1.6 to 3.6 and a rangeSee of 4.5, it backs off at 1, attacks at 3, walks
        // at 4 and runs at 5.
        if (away < rangeAIAttack.X) MoveFarEnemy();
        else if (away <= rangeAIAttack.Y) AttackEnemy();
        else if (away > rangeSee) RunToEnemy();
        else MoveToEnemy();
    }
}
