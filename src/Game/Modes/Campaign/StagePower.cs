using Krelo.Data;

namespace Krelo.Modes;

/// <summary>Recommended power of stages, on the same scale as the power of heroes. With the recommended power a hero wins nearly always, with two thirds of it
/// hardly ever.</summary>
static class StagePower
{
    /// <summary>Recommended power in trick mode, relative to a single enemy. It lets the hero defeat an enemy with a few hits.</summary>
    const float TrickModeFactor = 1.15f;

    /// <summary>From this share of the recommended power on, a stage is won more often than not. Below it the power is shown in red.</summary>
    const float EnoughShare = 0.85f;

    public static bool IsEnough(float power, int recommended) => power >= EnoughShare * recommended;

    /// <summary>Recommended power of the stage, relative to the first stage.</summary>
    public static float RelativePower(TypeLevelMap level, int map, int stageId) =>
        Of(level, map, stageId) / (float)Math.Max(1, Of(TypeLevelMap.Normal, map: 0, 0));

    /// <summary>Recommended power of the stage.</summary>
    public static int Of(TypeLevelMap level, int map, int stageId)
    {
        var on = ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(level)];
        return Round(MapLevelManager.Instance.GetDataStageRaw(map, stageId).battlePoint * MathF.Sqrt(on.damage * on.hp));
    }

    /// <summary>Recommended power for a round of trick mode with the enemies of this stage. They grow stronger with each round.</summary>
    public static float InRound(int round, int map, int stageId)
    {
        var data = ObjectDataManager.Instance;
        float sum = 0, count = 0;
        foreach (var enemies in MapLevelManager.Instance.GetDataStageRaw(map,
            stageId).listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn))
        {
            if (enemies.isSpecial || data.listBossCollection.Contains(enemies.idE) || !data.dataLevelConfigPVE.TryGetValue(enemies.idE, out var levels))
                continue;
            var now = levels.dataState[0].dataLevel[(int)enemies.randomLevel.Y];
            var growth = data.statEnemyRoundData.GetEnemyDataById(enemies.idE) ?? new();
            sum += (now.power + round * Power.Of(growth.atk, growth.def, growth.hp)) * enemies.randNumEnemy.Y;
            count += enemies.randNumEnemy.Y;
        }
        return count == 0 ? 0 : TrickModeFactor * sum / count;
    }

    /// <summary>Rounds to two significant digits.</summary>
    static int Round(float power)
    {
        float step = MathF.Pow(10, MathF.Floor(MathF.Log10(MathF.Max(power, 10))) - 1);
        return (int)(MathF.Round(power / step) * step);
    }
}
