using Krelo.Data;

namespace Krelo.Combat;

/// <summary>The arithmetic of combat, shared by the matches and by the simulation that balances the game.</summary>
public static class FightRules
{
    // ---- hits

    /// <summary>Initial damage of a normal hit. <paramref name="luck"/> is a random whole number from -2 to 1.</summary>
    public static float HitDamage(float damage, int luck, float bonus = 0) => Math.Max(0, damage + luck + bonus);

    /// <summary>Damage of a skill after magic resistance.</summary>
    public static float AfterResistance(float damage, float resistance) => Math.Max(0, (1 - resistance) * damage);

    /// <summary>Damage of a normal hit to an enemy.</summary>
    /// <param name="pierced">Damage after defence; may be below 0.</param>
    /// <param name="desolator">Damage that ignores armour.</param>
    /// <param name="share">Factor for weaker hits, 0 to 1.</param>
    /// <param name="critical">Factor of a critical hit, otherwise 1.</param>
    public static float DamageToEnemy(float pierced, float desolator = 0, float share = 1, float critical = 1) =>
        RoundUp((pierced + desolator) * share * critical);

    /// <summary>Damage of a skill to an enemy, after its magic resistance.</summary>
    public static float SkillDamageToEnemy(float left) => RoundUp(left);

    static float RoundUp(float damage) => Math.Max(1, MathF.Ceiling(damage));

    /// <summary>Damage of a normal hit to a hero, before charms reduce it. The critical factor also multiplies the minimum of 1.</summary>
    public static float DamageToHero(float pierced, float desolator = 0, float share = 1, float critical = 1) =>
        Math.Max(1, (Math.Max(0, pierced) + desolator) * share) * critical;

    // ---- enemies

    /// <summary>Stats of an enemy with the factors of the difficulty, and of a special enemy if it is one. <see cref="DataLevel.NextExp"/> is the experience
    /// that it gives. Its walking speed still varies by 0.2, and its coins are worked out by <see cref="Coins"/>.</summary>
    public static DataLevel Enemy(DataLevel row, DataGameDifficult difficulty, CSVDataSpecialEnemy? special = null)
    {
        var enemy = new DataLevel(row.NextExp * difficulty.exp, row.Attack * difficulty.damage, row.Def * difficulty.def, row.HpMax * difficulty.hp,
            row.Crit * difficulty.critDamage, row.CritRate * difficulty.critRate, row.SpeedAttack * difficulty.attackSpeed, row.Speed + difficulty.moveSpeed,
            row.coinDrop, row.reduceMagic);
        if (special == null) return enemy;
        return new(enemy.NextExp * special.specialExp, enemy.Attack * special.specialAttack, enemy.Def * special.specialDef, enemy.HpMax * special.specialHp,
            enemy.Crit * special.specialCritDamage, enemy.CritRate * (1 + special.specialCritRate), enemy.SpeedAttack * special.specialAttackSpeed,
            enemy.Speed * special.specialMoveSpeed, enemy.coinDrop, enemy.reduceMagic);
    }

    /// <summary>Number of coins that an enemy drops. For a special enemy its factor applies twice.</summary>
    /// <param name="drawn">A random number within its <see cref="DataLevel.coinDrop"/>.</param>
    public static int Coins(float drawn, DataGameDifficult difficulty, CSVDataSpecialEnemy? special = null)
    {
        int coins = (int)(drawn * difficulty.gold);
        return special == null ? coins : (int)((int)(coins * special.specialGold) * special.specialGold);
    }

    /// <summary>Gold that the hero gets for coins with a bonus; at least 1.</summary>
    public static int GoldFor(int coins, float extra = 0) => Math.Max(1, (int)MathF.Round((extra + 1) * coins));

    // ---- the end of a stage

    /// <summary>Stars for the remaining seconds.</summary>
    public static int Stars(float left, int three, int two) => left > three ? 3 : left > two ? 2 : 1;

    /// <summary>Gold or experience for a won stage: all of it for three stars, a half for two, a third for one.</summary>
    public static int StageBonus(float whole, float difficulty, int stars) => (int)((float)(int)(whole * difficulty) / (4 - stars));
}
