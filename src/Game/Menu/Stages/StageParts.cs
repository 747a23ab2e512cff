/*
 * Pairs window classes with their TypeWindowInMainMenu keys on the stage passed in, in one run of
 * AddWindow calls that keeps no state of its own.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Registers the windows that lead into a match.</summary>
public static class StageParts
{
    public static void Register(Stage stage)
    {
        stage.AddWindow<ControlMapLevel>(TypeWindowInMainMenu.MapSelect);
        stage.AddWindow<ControlRequestMap>(TypeWindowInMainMenu.MapRequest);
        // Skipping has no common window: this key, SkipSurvival and SkipTrickMode each get their
        // own class, so a change to one leaves the other registrations as they are.
        stage.AddWindow<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE);
        stage.AddWindow<ControlUIMode>(TypeWindowInMainMenu.Mode);
        stage.AddWindow<ControlUIModeUnlock>(TypeWindowInMainMenu.UnlockMode);
        stage.AddWindow<ControlRequestServival>(TypeWindowInMainMenu.Survival);
        stage.AddWindow<ControlRequestTrickMode>(TypeWindowInMainMenu.TrickGame);
        stage.AddWindow<ControlUISkipSurvival>(TypeWindowInMainMenu.SkipSurvival);
        stage.AddWindow<ControlUISkipTrickMode>(TypeWindowInMainMenu.SkipTrickMode);
        stage.AddWindow<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo);
    }
}
