using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>Somebody who plays for the first time, from the title on: he fights whenever he can, and else agrees to whatever he is asked. Where that leads
/// nowhere he goes back after a while.</summary>
public sealed class Newcomer(Stage stage)
{
    const int Patience = 15;

    readonly SimpleFighter fighter = new(stage);
    string place = "";
    float thinks;
    int presses;

    public void Play()
    {
        if (place != stage.Scenes.Current) (place, thinks) = (stage.Scenes.Current, 0);
        if (ManagerModeBase.Instance is { mController.isControl: true } && stage.Service<Hands>().FrontWindow == null) fighter.Play();
        else if ((thinks += Clock.Tick) >= 1)
        {
            thinks = 0;
            bool goesBack = stage.Service<Hands>().FrontWindow != null && ++presses % Patience == 0;
            stage.Service<Input>().Tap(goesBack ? Key.Escape : Key.Enter);
        }
    }
}
