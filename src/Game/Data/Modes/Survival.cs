using System.Numerics;

namespace Krelo.Data;

/// <summary>Entry price of survival mode.</summary>
public class SurvivalPlayCondition
{
    public int staminaCost;
    public int freeTicket;
    public int soulRatioTicket;

    public SurvivalPlayCondition() { }

    public SurvivalPlayCondition(CsvRow row)
    {
        staminaCost = row.Short("staminaCost");
        freeTicket = row.Short("freeTicket");
        soulRatioTicket = row.Short("soulRatioTicket");
    }
}

/// <summary>When an enemy spawns in survival mode, and how its stats grow with time.</summary>
public class SurvivalEnemy
{
    public int id;
    public int firstSpawn;
    public int spawnFrequency;
    public int numberMonster;
    public int timeIncreaseLevel, levelIncrease;
    public int timeIncreaseAtk, atkIncrease;
    public int timeIncreaseDef, defIncrease;
    public int timeIncreaseHp, hpIncrease;
    public int timeIncreaseGold, goldIncrease;
    public int timeIncreaseExp, expIncrease;
    /// <summary>Power of the hero for whom the enemy is balanced.</summary>
    public int power;

    public SurvivalEnemy() { }

    public SurvivalEnemy(CsvRow row)
    {
        id = row.Short("id");
        firstSpawn = row.Int("firstSpawn");
        spawnFrequency = row.Int("spawnFrequency");
        numberMonster = row.Short("numberMonster");
        timeIncreaseLevel = row.Int("timeIncreaseLevel");
        levelIncrease = row.Short("levelIncrease");
        timeIncreaseAtk = row.Int("timeIncreaseAtk");
        atkIncrease = row.Int("atkIncrease");
        timeIncreaseDef = row.Int("timeIncreaseDef");
        defIncrease = row.Int("defIncrease");
        timeIncreaseHp = row.Int("timeIncreaseHp");
        hpIncrease = row.Int("hpIncrease");
        timeIncreaseGold = row.Int("timeIncreaseGold");
        goldIncrease = row.Short("goldIncrease");
        timeIncreaseExp = row.Int("timeIncreaseExp");
        expIncrease = row.Short("expIncrease");
        power = row.Int("power");
    }
}

/// <summary>Prize of survival mode by survival time. The vectors hold the minimum and maximum amount.</summary>
public class ServivalPrize
{
    public int minTime;
    public Vector2 minPrize;
    public int stepTime;
    public Vector2 stepPrize;
    public int maxTime;
    public Vector2 maxPrize;

    public ServivalPrize() { }

    public ServivalPrize(CsvRow row)
    {
        minTime = row.Int("minTime");
        stepTime = row.Int("stepTime");
        maxTime = row.Int("maxTime");
        minPrize = row.Pair("minPrize");
        stepPrize = row.Pair("stepPrize");
        maxPrize = row.Pair("maxPrize");
    }

    public Vector2 GetPrize(int seconds) =>
        seconds <= minTime ? minPrize : seconds > maxTime ? maxPrize : minPrize + stepPrize * ((seconds - minTime) / stepTime);
}

/// <summary>Factors for stats and rewards of all enemies in survival mode from a given time on.</summary>
public class UpgradeMonsterByTime
{
    public int id;
    public int time;
    public float multiStats;
    public float multiPrize;

    public UpgradeMonsterByTime() { }

    public UpgradeMonsterByTime(CsvRow row)
    {
        id = row.Int("id");
        time = row.Int("time");
        multiStats = row.Float("multiStats");
        multiPrize = row.Float("multiPrize");
    }
}

/// <summary>Rules of survival mode.</summary>
public class CSVDataSurvivalMechanic
{
    public float rateDropSoul;
    /// <summary>The match is lost when this many enemies are alive.</summary>
    public int enemyOverNumber;
    public float rateSpecialMonster;
    public int timeChangeDifficult;

    public CSVDataSurvivalMechanic() { }

    public CSVDataSurvivalMechanic(CsvRow row)
    {
        rateDropSoul = row.Float("rateDropSoul");
        enemyOverNumber = row.Int("enemyOverNumber");
        rateSpecialMonster = row.Float("rateSpecialMonster");
        timeChangeDifficult = row.Int("timeChangeDifficult");
    }
}

/// <summary>The time, in seconds, from which a difficulty applies.</summary>
public struct DifficultSurvivalLevel
{
    public TypeLevelMap typeMap;
    public int time;
}

/// <summary>Possible reward of the rewarded video after a match in survival mode.</summary>
public class CSVDataSurvivalVideoReward : CSVDataTrickModeVideoReward
{
    /// <summary>Seconds of play for one increment of the amount.</summary>
    public int timeIncrease;

    public CSVDataSurvivalVideoReward() { }
    public CSVDataSurvivalVideoReward(CsvRow row) : base(row) => timeIncrease = row.Int("timeIncrease");
}
