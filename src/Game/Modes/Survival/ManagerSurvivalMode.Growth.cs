using System.Collections;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Who comes when, and how strong they have become.</summary>
public sealed partial class ManagerSurvivalMode
{
    const float DelayTime = 0.5f;
    const int HighestLevel = 9, PaintAhead = 45;
    /// <summary>What pieces, skills and charms usually make of a hero; and what they do beyond that, more with the years.</summary>
    const float Usual = 1.7f, Practice = 1.01f;

    readonly Queue<int> listEnemiesInQueue = [];
    readonly List<EnemySurvivalData> listEnemiesData = [];
    List<SurvivalEnemy> listSurvivalEnemies = [];
    /// <summary>How many kinds have their drawings ready.</summary>
    int painted;
    int difficult, indexNextUpgradeMonster, timeNextUpgade;
    /// <summary>How far it has grown since dusk.</summary>
    UpgradeMonsterByTime? night;
    /// <summary>The battle power that it takes for the hero's: half is his own, half what is usual at his level. So whoever has grown
    /// beyond that lasts longer.</summary>
    float dusk;

    /// <summary>The kinds that may be about at a time, from the first on.</summary>
    static int KindsAt(int seconds) => Data.listSurvivalEnemies.Count(row => row.firstSpawn <= seconds + PaintAhead);

    /// <summary>What must be painted before the night begins. The others follow while it goes on.</summary>
    public static IEnumerable<string> Drawings(Stage stage) =>
        [.. Engine.Land.Drawings(stage, Land, true),
            .. MapBuilder.Drawings(stage, Data.listSurvivalEnemies.Take(KindsAt(Skip.isUsedSkip ? Skip.skipTime : 0)).Select(row => row.id))];

    void InitListIdEnemies()
    {
        listSurvivalEnemies = Data.listSurvivalEnemies;
        listEnemiesData.Clear();
        listEnemiesData.AddRange(listSurvivalEnemies.Select(row => new EnemySurvivalData(row.id)));
        painted = KindsAt(TotalTimePlay);
    }

    /// <summary>Everybody is as strong as if the time had passed.</summary>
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

    /// <summary>Wherever it comes from, it is as strong as the hour, and worth as much. The night begins with the strength of the
    /// hero, as he was before he ate.</summary>
    void Fit(SurvivalEnemy row)
    {
        if (night is not { } hour) return;
        if (dusk == 0) dusk = MathF.Sqrt(Hub.GetBattlePoint(dataHero) * Usual * Data.GetHeroDataLevel(dataHero.h, dataHero.l).power);
        float own = MathF.Pow(dusk / row.power, Practice);
        (BuffMultiStatsEnemy, ratioRewardEnemy) = (own * hour.multiStats - 1, MathF.Sqrt(own) * hour.multiPrize);
    }

    void SpawnEnemy(int kind)
    {
        var data = listEnemiesData[kind];
        Fit(listSurvivalEnemies[kind]);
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

    // ---- growing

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

    /// <summary>One row of the table at a time; whoever is there already stays as he is.</summary>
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
