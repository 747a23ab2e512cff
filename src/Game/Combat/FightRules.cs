using Krelo.Data;

namespace Krelo.Combat;

/// <summary>The arithmetic of a fight, in one place: the figures of a match and the simulation that balances the game both call it.</summary>
public static class FightRules
{
    // ---- blows

    /// <summary>What a blow starts with. <paramref name="luck"/> is a whole number from -2 to 1.</summary>
    public static float Blow(float damage, int luck, float bonus = 0) => Math.Max(0, damage + luck + bonus);

    /// <summary>What magic resistance leaves of a spell.</summary>
    public static float Resist(float damage, float resistance) => Math.Max(0, (1 - resistance) * damage);

    /// <summary>What a blow takes from an enemy.</summary>
    /// <param name="pierced">The blow less the defence; may be below 0.</param>
    /// <param name="desolator">Damage that ignores armour.</param>
    /// <param name="share">Of the blow; not all carry its full weight.</param>
    /// <param name="critical">The factor of a critical blow, otherwise 1.</param>
    public static float HurtEnemy(float pierced, float desolator = 0, float share = 1, float critical = 1) =>
        Whole((pierced + desolator) * share * critical);

    /// <summary>What a spell takes from an enemy, after its resistance.</summary>
    public static float SpellOnEnemy(float left) => Whole(left);

    static float Whole(float damage) => Math.Max(1, MathF.Ceiling(damage));

    /// <summary>What a blow takes from a hero, before charms soften it. The least damage, 1, still grows with a critical blow.</summary>
    public static float HurtHero(float pierced, float desolator = 0, float share = 1, float critical = 1) =>
        Math.Max(1, (Math.Max(0, pierced) + desolator) * share) * critical;

    // ---- enemies

    /// <summary>An enemy as difficulty makes it, and as it is when special. <see cref="DataLevel.NextExp"/> is what it teaches. Its walk still
    /// varies by 0.2, and its coins are <see cref="Coins"/>.</summary>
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

    /// <summary>The coins an enemy carries. A special one is paid the factor twice.</summary>
    /// <param name="drawn">A random number within its <see cref="DataLevel.coinDrop"/>.</param>
    public static int Coins(float drawn, DataGameDifficult difficulty, CSVDataSpecialEnemy? special = null)
    {
        int coins = (int)(drawn * difficulty.gold);
        return special == null ? coins : (int)((int)(coins * special.specialGold) * special.specialGold);
    }

    /// <summary>What the hero picks up of them: at least one coin.</summary>
    public static int Picked(int coins, float extra = 0) => Math.Max(1, (int)MathF.Round((extra + 1) * coins));

    // ---- the end of a stage

    /// <summary>Stars for the seconds that were left.</summary>
    public static int Stars(float left, int three, int two) => left > three ? 3 : left > two ? 2 : 1;

    /// <summary>The gold or experience of a won stage: three stars pay all of it, two a half, one a third.</summary>
    public static int StageBonus(float whole, float difficulty, int stars) => (int)((float)(int)(whole * difficulty) / (4 - stars));
}
