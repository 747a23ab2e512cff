/*
 * Works out what a hit costs a hero. Execute in the base class copies the hit into value and calls
 * DoAction, which shows the reaction, reduces value.damage by the hero's stats and ends in
 * LoseHealth. The base DoAction then takes the health and calls OnTakeAttack here and OnGetAttack
 * on the attacker's side.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Applies hits to a hero.</summary>
public sealed class PlayerTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    /// <summary>
    /// Must be set before base.DoAction runs, because OnTakeAttack reads it from inside that call.
    /// </summary>
    float before;

    public PlayerController player => (PlayerController)control;

    protected override void DoAction()
    {
        if (!player.isAttack) player.playerSpineController.GetHurt();
        player.SetAnimatorGetHurt();
        player.CheckPushBack(value);
        player.GetHurtColor();
        Battle.Instance.GetHurtPlayer(player);

        var stat = player.statPlayer;
        // Skills meet magic resistance only: armour, critical factor, block and dodge are skipped,
        // and OnPlayerBeAttacked isn't called.
        if (value.isSkill)
        {
            value.damage = DuelRules.DamageTaken(stat.magicResistance.GetFinal(value.damage), isSkill: true, player, value.characterController);
            player.lostToSkills += value.damage;
            LoseHealth();
            return;
        }
        if (stat.magicArmor.Enable && !value.isMagicArmorResist && stat.magicArmor.GetGainHealth(value.damage) is > 0 and var gain)
            player.AddHealth(gain);
        if (value.isCrit) value.crit = stat.critResistance.GetFinal(value.crit);
        // In duels at least 45% gets through: of 100 damage, armour leaving 50 and bonusDef 20
        // give 30, which is raised to 45.
        float pierced = DuelRules.Pierce(value.damage, stat.physicalDefense.GetFinal(value.damage) - player.bonusDef);
        value.damage = FightRules.DamageToHero(pierced, value.desolatorValue, value.reduceDamage,
            value.isCrit ? value.crit : 1);
        if (stat.physicalResistance != null) value.damage = stat.physicalResistance.GetFinal(value);
        if (stat.blockDamage != null) value.damage = stat.blockDamage.GetFinal(value.damage);
        if (stat.dodgeAttack != null) value.damage = stat.dodgeAttack.GetFinal(value.damage);
        value.damage = DuelRules.DamageTaken(value.damage, isSkill: false, player, value.characterController);
        player.lostToHits += value.damage;
        LoseHealth();
        player.OnPlayerBeAttacked(value.characterController);
    }

    void LoseHealth()
    {
        before = player.stat.health.Hp;
        base.DoAction();
        // Compared after OnTakeAttack has healed, so a hit healed in full doesn't count as a hurt.
        if (player.stat.health.Hp < before) player.lastHurt = Time.Now;
    }

    /// <summary>Heals by a part of the health that the hit took. A hit that took none heals nothing.</summary>
    public override void OnTakeAttack() => player.statPlayer.playerHealth.AddWhenBeAttacked(before - player.stat.health.Hp);
    public override void OnGetAttack() => player.statPlayer.playerHealth.AddWhenAttack();
}
