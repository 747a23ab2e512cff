using Krelo.Data;

namespace Krelo.Modes;

/// <summary>How strong a hero should be for a stage, in the number that also tells how strong he is. With that he wins nearly always, and with two thirds of it
/// hardly ever.</summary>
static class StagePower
{
    /// <summary>In the theatre Slips fall after some blows of the hero whom they expect: so much stronger than one of them he is.</summary>
    const float HeroToSlip = 1.15f;

    /// <summary>How often one is as strong as a beginner who can win it.</summary>
    public static float Times(TypeLevelMap level, int map, int stageId) => Of(level, map, stageId) / (float)Math.Max(1, Of(TypeLevelMap.Normal, 0, 0));

    public static int Of(TypeLevelMap level, int map, int stageId)
    {
        var on = ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(level)];
        return Round(MapLevelManager.Instance.GetDataStageRaw(map, stageId).battlePoint * MathF.Sqrt(on.damage * on.hp));
    }

    /// <summary>The same for a round of the theatre that borrows the stage: with each round its Slips have grown.</summary>
    public static float InRound(int round, int map, int stageId)
    {
        var data = ObjectDataManager.Instance;
        float sum = 0, count = 0;
        foreach (var enemies in MapLevelManager.Instance.GetDataStageRaw(map,
            stageId).listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn))
        {
            if (enemies.isSpecial || data.listBossCollection.Contains(enemies.idE) || !data.dataLevelConfigPVE.TryGetValue(enemies.idE, out var levels))
                continue;
            var (now, growth) = (levels.dataState[0].dataLevel[(int)enemies.randomLevel.Y], data.statEnemyRoundData.GetEnemyDataById(enemies.idE) ?? new());
            sum += (now.power + round * Power.Of(growth.atk, growth.def, growth.hp)) * enemies.randNumEnemy.Y;
            count += enemies.randNumEnemy.Y;
        }
        return count == 0 ? 0 : HeroToSlip * sum / count;
    }

    /// <summary>To two places: nobody is as strong as that exactly.</summary>
    static int Round(float power)
    {
        float step = MathF.Pow(10, MathF.Floor(MathF.Log10(MathF.Max(power, 10))) - 1);
        return (int)(MathF.Round(power / step) * step);
    }
}
