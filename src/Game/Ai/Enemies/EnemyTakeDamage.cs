/*
 * Works out what a hit does to an enemy: reactions, damage, then a fall. DoAction sets the order
 * and leaves the numbers to Hurt, which rewrites the damage in the hit itself before the base
 * class applies it. A dead enemy ignores hits.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Applies hits to an enemy.</summary>
public sealed class EnemyTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    EnemyController enemy => (EnemyController)control;

    protected override void DoAction()
    {
        if (enemy.isDead) return;
        if (enemy.conToChangeMode2) enemy.countHit++;
        enemy.GetHurtColor();
        // While the main body lives, the joined part only counts the hit and changes colour. The
        // body receives the damage before Hurt has altered it, so defence isn't subtracted twice.
        if (enemy is { isChild: true, controlerParent: { isDead: false } body })
        {
            if (value.canHurt) body.takeDamage!.Execute(value);
            return;
        }
        enemy.SetAnimatorGetHurt();
        if (value.canHurt) Hurt();
        if (value.isCrit) Battle.Instance.AttackShake();
        // Hurt may have just killed it; drops, hurt sound and falls are for survivors.
        if (enemy.isDead) return;
        if (enemy.useChildSpawn && !value.isSkill) enemy.DropItemBoss3();
        enemy.soundController?.PlayGetHurt();
        if (value.isFall) enemy.SetFallAndPushBack(value); else enemy.SetFall();
    }

    void Hurt()
    {
        if (value.isSkill) value.damage = FightRules.SkillDamageToEnemy(enemy.stat.magicResistance.GetFinal(value.damage));
        else
        {
            float pierced = enemy.stat.physicalDefense.GetFinal(value.damage);
            value.damage = FightRules.DamageToEnemy(pierced, value.desolatorValue, value.reduceDamage, value.isCrit ? value.crit : 1);
            if (value.characterController is PlayerController hero) hero.PostEvent(EventID.PlayerAttackNormalEnemy, enemy);
        }
        if (enemy.IsShieldedFrom(value.characterController))
        {
            // Applies after defence: 40 remaining with a shutter of 0.25 becomes 10.
            value.damage *= enemy.shutter;
            Effects.Show("clatter", default, flipped: enemy.flipChar, on: enemy.Object);
        }
        base.DoAction();
    }

    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}
