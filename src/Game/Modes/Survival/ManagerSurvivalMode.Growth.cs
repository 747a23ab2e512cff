using System.Collections;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>When enemies spawn, and how their strength grows with the time.</summary>
public sealed partial class ManagerSurvivalMode
{
    const float DelayTime = 0.5f;
    const int HighestLevel = 9, PreloadSeconds = 45;
    /// <summary>Power of a hero with the usual equipment, skills and charms, relative to one without any.</summary>
    const float UsualPowerFactor = 1.7f;
    /// <summary>Exponent of the hero's power in the strength of enemies. It is above 1 because players of very strong heroes are also more skilled.</summary>
    const float GrowthExponent = 1.01f;

    readonly Queue<int> listEnemiesInQueue = [];
    readonly List<EnemySurvivalData> listEnemiesData = [];
    List<SurvivalEnemy> listSurvivalEnemies = [];
    /// <summary>Number of enemy kinds whose drawings are loaded.</summary>
    int loadedKinds;
    int difficult, indexNextUpgradeMonster, timeNextUpgade;
    /// <summary>The current row of the growth table; null before the first one.</summary>
    UpgradeMonsterByTime? currentGrowth;
    /// <summary>The power to which enemies are scaled: the geometric mean of the hero's own power and the usual power at his level. A hero above the usual
    /// power therefore survives longer.</summary>
    float referencePower;

    /// <summary>Number of enemy kinds that appear up to a time, including the next <see cref="PreloadSeconds"/> seconds.</summary>
    static int KindsAt(int seconds) => Data.listSurvivalEnemies.Count(row => row.firstSpawn <= seconds + PreloadSeconds);

    /// <summary>The drawings that are needed at the beginning. The others are loaded during the match.</summary>
    public static IEnumerable<string> Drawings(Stage stage) =>
        [.. Engine.Land.Drawings(stage, Land, TimeOfDay.Evening),
            .. MapBuilder.Drawings(stage, Data.listSurvivalEnemies.Take(KindsAt(Skip.isUsedSkip ? Skip.skipTime : 0)).Select(row => row.id))];

    void InitListIdEnemies()
    {
        listSurvivalEnemies = Data.listSurvivalEnemies;
        listEnemiesData.Clear();
        listEnemiesData.AddRange(listSurvivalEnemies.Select(row => new EnemySurvivalData(row.id)));
        loadedKinds = KindsAt(TotalTimePlay);
    }

    /// <summary>Gives enemies the strength that they would have if the skipped time had been played.</summary>
    void InitSkipBattle()
    {
        int time = TotalTimePlay;
        for (int i = 0; i < listEnemiesData.Count; i++)
        {
            var now = listEnemiesData[i];
            var row = listSurvivalEnemies[i];
            now.atk += row.atkIncrease * (time / Math.Max(1, row.timeIncreaseAtk));
            now.def += row.defIncrease * (time / Math.Max(1, row.timeIncreaseDef));
            now.hp += row.hpIncrease * (time / Math.Max(1, row.timeIncreaseHp));
            now.gold += row.goldIncrease * (time / Math.Max(1, row.timeIncreaseGold));
            now.exp += row.expIncrease * (time / Math.Max(1, row.timeIncreaseExp));
            now.level = Math.Clamp(now.level + row.levelIncrease * ((time - row.firstSpawn) / Math.Max(1, row.timeIncreaseLevel)), 1, HighestLevel);
            now.countTimeSpawn = Math.Min(time, row.firstSpawn);
        }
        while (indexNextUpgradeMonster >= 0 && timeNextUpgade < time && UpdateMonterMultiStatAndRewardbyTime(time)) { }
    }

    IEnumerator SpawnEnemies()
    {
        while (true)
        {
            if (listEnemiesInQueue.TryDequeue(out int row)) SpawnEnemy(row);
            yield return Wait.Seconds(DelayTime);
        }
    }

    /// <summary>Scales an enemy's stats and rewards to the elapsed time and to the hero's power without power-ups. All kinds of enemies become equally
    /// strong.</summary>
    void ScaleToHero(SurvivalEnemy row)
    {
        if (currentGrowth is not { } current) return;
        if (referencePower == 0)
            referencePower = MathF.Sqrt(Hub.GetBattlePoint(dataHero) * UsualPowerFactor * Data.GetHeroDataLevel(dataHero.h, dataHero.l).power);
        float strength = MathF.Pow(referencePower / row.power, GrowthExponent);
        BuffMultiStatsEnemy = strength * current.multiStats - 1;
        ratioRewardEnemy = MathF.Sqrt(strength) * current.multiPrize;
    }

    void SpawnEnemy(int kind)
    {
        var data = listEnemiesData[kind];
        ScaleToHero(listSurvivalEnemies[kind]);
        data.isSpecial = rateSpecialMonster > RandNumber.Random01();
        this.PostEvent(EventID.SpawnEnemySurvival, data);
    }

    protected override void OnSecond()
    {
        UpdateEnemiesData(1);
        UpdateDifficult();
        UpdateMonterMultiStatAndRewardbyTime(TotalTimePlay);
        LoadNextDrawings();
    }

    void LoadNextDrawings()
    {
        int due = KindsAt(TotalTimePlay);
        if (due <= loadedKinds) return;
        Stage.Service<Art>().Load([.. MapBuilder.Drawings(Stage, listSurvivalEnemies.Skip(loadedKinds).Take(due - loadedKinds).Select(row => row.id))]);
        loadedKinds = due;
    }

    // ---- growth

    void UpdateEnemiesData(int deltaTime)
    {
        for (int i = 0; i < listEnemiesData.Count; i++)
        {
            var now = listEnemiesData[i];
            var row = listSurvivalEnemies[i];
            if (IsDue(ref now.countTimeAtk, deltaTime, row.timeIncreaseAtk)) now.atk += row.atkIncrease;
            if (IsDue(ref now.countTimeDef, deltaTime, row.timeIncreaseDef)) now.def += row.defIncrease;
            if (IsDue(ref now.countTimeHp, deltaTime, row.timeIncreaseHp)) now.hp += row.hpIncrease;
            if (IsDue(ref now.countTimeGold, deltaTime, row.timeIncreaseGold)) now.gold += row.goldIncrease;
            if (IsDue(ref now.countTimeExp, deltaTime, row.timeIncreaseExp)) now.exp += row.expIncrease;
            if (IsDue(ref now.countTimeSpawn, deltaTime, now.isFirstSpawn ? row.spawnFrequency : row.firstSpawn))
            {
                now.isFirstSpawn = true;
                for (int n = 0; n < row.numberMonster; n++) listEnemiesInQueue.Enqueue(i);
            }
            if (now.isFirstSpawn && IsDue(ref now.countTimeLevel, deltaTime, row.timeIncreaseLevel))
                now.level = now.level < HighestLevel ? now.level + row.levelIncrease : HighestLevel;
        }
    }

    static bool IsDue(ref int count, int deltaTime, int period)
    {
        count += deltaTime;
        if (count < period) return false;
        count -= period;
        return true;
    }

    void UpdateDifficult()
    {
        var rows = Data.generalGameData.listDataDifficultSurvivalLevel;
        for (int i = rows.Count - 1; i >= 0; i--)
            if (rows[i].time < TotalTimePlay)
            {
                difficult = (int)rows[i].typeMap;
                return;
            }
    }

    /// <summary>Advances by at most one row of the growth table. Enemies on the field keep their stats. Returns false if no row is due.</summary>
    bool UpdateMonterMultiStatAndRewardbyTime(int totalsecond)
    {
        if (indexNextUpgradeMonster < 0 || timeNextUpgade >= totalsecond) return false;
        var rows = Data.generalGameData.upgradeMonsterByTimeSurvival;
        if (indexNextUpgradeMonster < rows.Count)
        {
            var row = rows[indexNextUpgradeMonster];
            if (row.time >= totalsecond) return false;
            currentGrowth = row;
            indexNextUpgradeMonster++;
        }
        if (indexNextUpgradeMonster < rows.Count) timeNextUpgade = rows[indexNextUpgradeMonster].time;
        else { indexNextUpgradeMonster = -1; timeNextUpgade = int.MaxValue; }
        return true;
    }
}
