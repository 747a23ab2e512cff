/*
 * Shows the title screen at various moments. Start builds each exhibit: it registers the core
 * parts, adds the screen and posts the given moment, which then sets the slider or opens what is
 * to be seen. Its time and interval hold for all unless an entry replaces them.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>From the first picture to the first choice.</summary>
static class Boots
{
    public static IEnumerable<Exhibit> All =>
    [
        Start("boot/splash", screen => screen.SetValueLoadingSlider(0.62f)),
        Start("boot/splash-21x9", screen => screen.SetValueLoadingSlider(0.3f)) with { Size = (1680, 720) },
        Start("boot/splash-4x3", screen => screen.SetValueLoadingSlider(1)) with { Size = (1280, 960) },
        Start("boot/tap", Ask) with { Every = 0.4f },
        Start("boot/failure", screen => { screen.TurnOffLoadingSlider(); screen.ShowFailure("start_failed_profile"); }),
        Start("boot/welcome", screen => { screen.TurnOffLoadingSlider(); screen.OpenWellComePopUp(); }),
    ];

    static void Ask(ControlUILoadingScene screen)
    {
        screen.TurnOffLoadingSlider();
        screen.TurnOnTabToPlay();
    }

    /// <summary>The title picture at some moment.</summary>
    static Exhibit Start(string name, Action<ControlUILoadingScene> moment) => new(name, () =>
    {
        // Looked up when the exhibit is built, not when All is listed, so every build works on its
        // own stage.
        var stage = Stage.Current;
        CoreParts.Register(stage);
        var screen = new SceneObject("page").Add<ControlUILoadingScene>();
        stage.Post(() => moment(screen));                  // when its create step has run
    }) { At = 2, Every = 0.15f };
}
