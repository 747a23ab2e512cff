using System.Collections;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>When enemies spawn, and how their strength grows with the time.</summary>
public sealed partial class ManagerSurvivalMode
{
    const float DelayTime = 0.5f;
    const int HighestLevel = 9, PaintAhead = 45;
    /// <summary>Factor of what equipment, skills and charms usually add to a hero's power. Exponent by which enemies outgrow very strong heroes, whose players
    /// are also more skilled.</summary>
    const float Usual = 1.7f, Practice = 1.01f;

    readonly Queue<int> listEnemiesInQueue = [];
    readonly List<EnemySurvivalData> listEnemiesData = [];
    List<SurvivalEnemy> listSurvivalEnemies = [];
    /// <summary>Number of enemy kinds whose drawings are loaded.</summary>
    int painted;
    int difficult, indexNextUpgradeMonster, timeNextUpgade;
    /// <summary>The current row of the growth table; null before the first one.</summary>
    UpgradeMonsterByTime? night;
    /// <summary>The power to which enemies are scaled: the geometric mean of the hero's own power and the usual power at his level. A hero above the usual
    /// power therefore survives longer.</summary>
    float dusk;

    /// <summary>Number of enemy kinds that appear up to a time, including the next <see cref="PaintAhead"/> seconds.</summary>
    static int KindsAt(int seconds) => Data.listSurvivalEnemies.Count(row => row.firstSpawn <= seconds + PaintAhead);

    /// <summary>The drawings that are needed at the beginning. The others are loaded during the match.</summary>
    public static IEnumerable<string> Drawings(Stage stage) =>
        [.. Engine.Land.Drawings(stage, Land, Hour.Evening),
            .. MapBuilder.Drawings(stage, Data.listSurvivalEnemies.Take(KindsAt(Skip.isUsedSkip ? Skip.skipTime : 0)).Select(row => row.id))];

    void InitListIdEnemies()
    {
        listSurvivalEnemies = Data.listSurvivalEnemies;
        listEnemiesData.Clear();
        listEnemiesData.AddRange(listSurvivalEnemies.Select(row => new EnemySurvivalData(row.id)));
        painted = KindsAt(TotalTimePlay);
    }

    /// <summary>Gives enemies the strength that they would have if the skipped time had been played.</summary>
    void InitSkipBattle()
    {
        int time = TotalTimePlay;
        for (int i = 0; i < listEnemiesData.Count; i++)
        {
            var (now, row) = (listEnemiesData[i], listSurvivalEnemies[i]);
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
        if (night is not { } hour) return;
        if (dusk == 0) dusk = MathF.Sqrt(Hub.GetBattlePoint(dataHero) * Usual * Data.GetHeroDataLevel(dataHero.h, dataHero.l).power);
        float own = MathF.Pow(dusk / row.power, Practice);
        (BuffMultiStatsEnemy, ratioRewardEnemy) = (own * hour.multiStats - 1, MathF.Sqrt(own) * hour.multiPrize);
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
        PaintNext();
    }

    void PaintNext()
    {
        int due = KindsAt(TotalTimePlay);
        if (due <= painted) return;
        Stage.Service<Art>().Load([.. MapBuilder.Drawings(Stage, listSurvivalEnemies.Skip(painted).Take(due - painted).Select(row => row.id))]);
        painted = due;
    }

    // ---- growth

    void UpdateEnemiesData(int deltaTime)
    {
        for (int i = 0; i < listEnemiesData.Count; i++)
        {
            var (now, row) = (listEnemiesData[i], listSurvivalEnemies[i]);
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
            night = row;
            indexNextUpgradeMonster++;
        }
        if (indexNextUpgradeMonster < rows.Count) timeNextUpgade = rows[indexNextUpgradeMonster].time;
        else (indexNextUpgradeMonster, timeNextUpgade) = (-1, int.MaxValue);
        return true;
    }
}
