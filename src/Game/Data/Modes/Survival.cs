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
        staminaCost = row.Small("staminaCost");
        freeTicket = row.Small("freeTicket");
        soulRatioTicket = row.Small("soulRatioTicket");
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
        id = row.Small("id");
        firstSpawn = row.Whole("firstSpawn");
        spawnFrequency = row.Whole("spawnFrequency");
        numberMonster = row.Small("numberMonster");
        (timeIncreaseLevel, levelIncrease) = (row.Whole("timeIncreaseLevel"), row.Small("levelIncrease"));
        (timeIncreaseAtk, atkIncrease) = (row.Whole("timeIncreaseAtk"), row.Whole("atkIncrease"));
        (timeIncreaseDef, defIncrease) = (row.Whole("timeIncreaseDef"), row.Whole("defIncrease"));
        (timeIncreaseHp, hpIncrease) = (row.Whole("timeIncreaseHp"), row.Whole("hpIncrease"));
        (timeIncreaseGold, goldIncrease) = (row.Whole("timeIncreaseGold"), row.Small("goldIncrease"));
        (timeIncreaseExp, expIncrease) = (row.Whole("timeIncreaseExp"), row.Small("expIncrease"));
        power = row.Whole("power");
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
        (minTime, stepTime, maxTime) = (row.Whole("minTime"), row.Whole("stepTime"), row.Whole("maxTime"));
        (minPrize, stepPrize, maxPrize) = (row.Pair("minPrize"), row.Pair("stepPrize"), row.Pair("maxPrize"));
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
        id = row.Whole("id");
        time = row.Whole("time");
        multiStats = row.Number("multiStats");
        multiPrize = row.Number("multiPrize");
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
        rateDropSoul = row.Number("rateDropSoul");
        enemyOverNumber = row.Whole("enemyOverNumber");
        rateSpecialMonster = row.Number("rateSpecialMonster");
        timeChangeDifficult = row.Whole("timeChangeDifficult");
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
    public CSVDataSurvivalVideoReward(CsvRow row) : base(row) => timeIncrease = row.Whole("timeIncrease");
}
