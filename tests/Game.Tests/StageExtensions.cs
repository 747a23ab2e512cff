using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests;

static class StageExtensions
{
    /// <summary>Runs the game for a number of seconds of game time.</summary>
    public static void RunFor(this Stage stage, float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    /// <summary>Records a win of a stage, in one minute and without gold or experience.</summary>
    public static void WinStage(this MapLevelManager maps, int mapId, int stageId, int stars = 3, TypeLevelMap difficulty = TypeLevelMap.Normal) =>
        maps.DoneLevelStateGame(difficulty, mapId, stageId, stars, clearTime: 60, bestTime: 60, gold: 0, exp: 0);
}
