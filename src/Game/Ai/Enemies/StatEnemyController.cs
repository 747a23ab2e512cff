using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Ai;

/// <summary>Stats of an enemy, from its level, the difficulty, and whether it is a special one.</summary>
public sealed class StatEnemyController(EnemyController owner) : StatController
{
    const float SpeedVariation = 0.2f;                               // greatest random deviation of the walking speed

    readonly EnemyController _eController = owner;

    public void InitStats(DataLevel row, DataGameDifficult difficulty)
    {
        var special = _eController.isSpecial ? ObjectDataManager.Instance.dataSpecialEnemy : null;
        float gait = RandNumber.Random(-SpeedVariation, SpeedVariation) * (special?.specialMoveSpeed ?? 1);
        var own = FightRules.Enemy(row, difficulty, special);
        Fill(own.Speed + gait, own.HpMax, own.Attack, own.Def, own.Crit, own.CritRate, own.SpeedAttack, own.reduceMagic);
    }

    /// <summary>Gives a joined part the same stats as its main body.</summary>
    public void InitStats(EnemyController parent)
    {
        var own = parent.stat;
        Fill(own.moveSpeed.GetFinal(), own.health.FinalValue, own.physicalDamage.FinalValue, own.physicalDefense.FinalValue,
            own.critical.GetFinal(), own.criticalRate.GetFinal(), own.attackSpeed.GetFinal(), own.magicResistance.FinalValue);
    }

    void Fill(float speed, float hp, float damage, float defence, float crit, float critRate, float speedAttack, float reduceMagic)
    {
        moveSpeed = new(speed, 0);
        health = new(_eController, hp, 0);
        physicalDamage = new EnemyPhysicalDamage(damage, 0);
        physicalDefense = new EnemyPhysicalDefense(defence, 0);
        critical = new Critical(crit, 0);
        criticalRate = new(critRate);
        attackSpeed = new(speedAttack, 0);
        magicResistance = new(reduceMagic);
        hpToDamageLoop = new EnemyHpToDamageLoop(_eController);
        gungnir = _eController.Object.GetOrAdd<Gungnir>();
        gungnir.Reset();
    }

    /// <summary>Applies the bonus of the match for all enemies.</summary>
    public void NeftStats(float multiplier)
    {
        var bonus = new Bonus(0, multiplier);
        health.AddBonus(bonus);
        physicalDamage.AddBonus(bonus);
        physicalDefense.AddBonus(bonus);
    }

    /// <summary>Applies the growth in a survival match, and heals the enemy.</summary>
    public void UpdateSurvivalInfo(float atkIncrease, float defIncrease, float hpIncrease, float ratio)
    {
        physicalDamage.BaseValue += atkIncrease * ratio;
        physicalDefense.BaseValue += defIncrease * ratio;
        health.BaseValue += hpIncrease * ratio;
        SetFullHp();
    }
}
