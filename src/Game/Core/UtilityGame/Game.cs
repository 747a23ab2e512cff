/*
 * Forwards game-wide commands and questions to the engine: time scale, frame rate, quitting and
 * the current scene. Pausing and resuming both go through SetTimeScale and remember no earlier
 * value, so resuming sets 1 whatever the scale was before the pause.
 */
using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    public static void PauseGame() => SetTimeScale(0);
    public static void UnPauseGame() => SetTimeScale(1);
    public static void SetTimeScale(float scale) => Time.Scale = scale;

    public static void SetFrameRate(int frames) => Stage.Current.Service<Screen>().FrameRate = frames;

    public static void QuitGame() => Stage.Current.Quit();

    public static bool IsLoadedSceneMainMenu() => Stage.Current.Scenes.Current == "mainMenu";
    [PublicApi] public static bool IsLoadedScenePVP() => Stage.Current.Scenes.Current == "gameplayPVPMode";

    /// <summary>Calls an action for each value of an enum, in ascending order.</summary>
    [PublicApi] public static void ForEachEnum<T>(Action<T>? action) where T : struct, Enum
    {
        if (action == null) return;
        // Enum.GetValues sorts by the unsigned bits, which puts negative members last; Order
        // compares the signed values and puts them first.
        foreach (var value in Enum.GetValues<T>().Order()) action(value);
    }
}
