using Krelo.Engine;

namespace Krelo.Tests;

static class Passing
{
    /// <summary>Lets the game go on for so many seconds of its own.</summary>
    public static void Pass(this Stage stage, float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }
}
