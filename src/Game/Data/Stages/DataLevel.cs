using System.Numerics;

namespace Krelo.Data;

/// <summary>Stats of a character at one level.</summary>
public class DataLevel
{
    public float NextExp;
    public float HpMax;
    public float Attack;
    public float Def;
    public float Speed;
    public float SpeedAttack;
    public float Crit;
    public float CritRate;
    /// <summary>Minimum and maximum number of coins.</summary>
    public Vector2 coinDrop;
    public float reduceMagic;
    public float power;

    /// <summary>Maximum values of the five stat bars that introduce a hero.</summary>
    const float maxDamage = 80, maxDefense = 35, maxHp = 1000, maxAttackSpeed = 2, maxMoveSpeed = 10;
    public float[] ToBars() => [Attack / maxDamage, Def / maxDefense, HpMax / maxHp, SpeedAttack / maxAttackSpeed, Speed / maxMoveSpeed];

    public DataLevel() { }

    public DataLevel(float NextExp, float Attack, float Def, float HpMax, float Crit, float CritRate, float SpeedAttack, float Speed,
        Vector2 coinDrop, float reduceMagic)
    {
        this.NextExp = NextExp;
        this.Attack = Attack;
        this.Def = Def;
        this.HpMax = HpMax;
        this.Crit = Crit;
        this.CritRate = CritRate;
        this.SpeedAttack = SpeedAttack;
        this.Speed = Speed;
        this.coinDrop = coinDrop;
        this.reduceMagic = reduceMagic;
        power = Power.Of(Attack, Def, HpMax);
    }

    public DataLevel(CsvRow row) : this(row.Float("NextExp"), row.Float("Attack"), row.Float("Def"), row.Float("HpMax"), row.Float("Crit"),
        row.Float("CritRate"), row.Float("SpeedAttack"), row.Float("Speed"), new(row.Float("coinMin"), row.Float("coinMax")),
        row.Float("reduceMagic")) { }

    /// <summary>Power of an enemy of this level on a difficulty.</summary>
    public float GetPower(bool isSpecial, TypeLevelMap typeMap, ObjectDataManager data)
    {
        var difficulty = data.listDataGameDifficult[UtilityGame.GetTypeMapId(typeMap)];
        var special = data.dataSpecialEnemy;
        return isSpecial
            ? Power.Of(Attack * special.specialAttack * difficulty.damage, Def * special.specialDef * difficulty.def, HpMax * special.specialHp * difficulty.hp)
            : Power.Of(Attack * difficulty.damage, Def * difficulty.def, HpMax * difficulty.hp);
    }
}

/// <summary>A single number for comparing the strength of characters.</summary>
public static class Power
{
    public static float Of(float attack, float defence, float health) => attack * 40 + defence * 20 + health;
}

/// <summary>Stats of one phase of a character, by level.</summary>
public class DataStateConfig
{
    public List<DataLevel> dataLevel = [];
}

/// <summary>All stats of a character. A boss with several phases has a state for each.</summary>
public class DataLevelConfig
{
    public string name = "";
    public List<DataStateConfig> dataState = [];

    /// <summary>Sum of the power of all phases.</summary>
    public float GetPower(int level, bool isSpecial, TypeLevelMap typeMap, ObjectDataManager data)
    {
        if (dataState.Count > 0 && level < dataState[0].dataLevel.Count)
            return dataState.Sum(state => state.dataLevel[level].GetPower(isSpecial, typeMap, data));
        Log.Error($"{name} has no level {level}");
        return 0;
    }
}

/// <summary>Stats of a kind of enemy or a pet.</summary>
public class DataLevelEnemy
{
    public int id;
    public DataLevelConfig dataLevel = new();
}
