using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>A simulated new player: fights in matches, and confirms everything in menus. Every now and then presses the back key instead, in case that leads
/// nowhere.</summary>
public sealed class Newcomer(Stage stage)
{
    const int BackKeyInterval = 15;

    readonly SimpleFighter fighter = new(stage);
    string place = "";
    float secondsWaited;
    int presses;

    public void Play()
    {
        if (place != stage.Scenes.Current) { place = stage.Scenes.Current; secondsWaited = 0; }
        if (ManagerModeBase.Instance is { mController.isControl: true } && stage.Service<WidgetInput>().FrontWindow == null) fighter.Play();
        else if ((secondsWaited += Clock.Tick) >= 1)
        {
            secondsWaited = 0;
            bool goesBack = stage.Service<WidgetInput>().FrontWindow != null && ++presses % BackKeyInterval == 0;
            stage.Service<Input>().Tap(goesBack ? Key.Escape : Key.Enter);
        }
    }
}
