using Krelo.Engine;

namespace Krelo.Tests;

static class StageExtensions
{
    /// <summary>Runs the game for a number of seconds of game time.</summary>
    public static void RunFor(this Stage stage, float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }
}
