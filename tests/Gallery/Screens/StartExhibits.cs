/*
 * Shows the start of the game: the real beginning, the title screen in fixed states, and the
 * window's icon. Start builds the title screen and posts a callback that puts it in the wanted
 * state. LengthenTexts stretches the texts on the current stage, and its overload wraps another
 * exhibit to do so partway to its picture.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The start of the game, until the player can choose something.</summary>
static class StartExhibits
{
    /// <summary>
    /// In the long variants LengthenTexts comes last, so that it also reaches texts set by the step
    /// before it.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        new("boot/begins", () => GameParts.Begin(Stage.Current)) { PictureTime = 1.5f, FrameInterval = 0.3f, Play = Tap },
        Start("boot/splash", screen => screen.SetValueLoadingSlider(0.62f)),
        Start("boot/splash-21x9", screen => screen.SetValueLoadingSlider(0.3f)) with { Size = (1680, 720) },
        Start("boot/splash-4x3", screen => screen.SetValueLoadingSlider(1)) with { Size = (1280, 960) },
        Start("boot/tap", ShowStartButton) with { FrameInterval = 0.4f },
        Start("boot/tap-long", screen => { ShowStartButton(screen); LengthenTexts(); }),
        Start("boot/splash-long", screen => { screen.SetValueLoadingSlider(0.62f); LengthenTexts(); }),
        Start("boot/failure", screen => { screen.TurnOffLoadingSlider(); screen.ShowFailure("start_failed_profile"); }),
        Start("boot/welcome", screen => { screen.TurnOffLoadingSlider(); screen.OpenWellComePopUp(); }),
        new("boot/icon", () => Icon("#ffffff")) { Size = (1280, 720) },
        new("boot/icon-on-black", () => Icon("#000000")) { Size = (1280, 720) },
    ];

    /// <summary>The icon of the window. A white and a black background show its transparency.</summary>
    static void Icon(Colour ground)
    {
        Renderer.Of(Stage.Current).Background = ground;
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        // A square of 216 at (532, 252) has its centre at (640, 360), the middle of 1280 by 720.
        page.Put<Portrait>("face", new(532, 252, 216, 216));
    }

    /// <summary>Makes all texts 40 % longer, as in the longest languages.</summary>
    public static void LengthenTexts()
    {
        // Repeats the last two fifths of the text: ten characters gain four, four gain one. Texts
        // under four characters or without a letter, such as numbers, stay as they are.
        static string More(string text) => text + (text.Length < 4 || !text.Any(char.IsLetter) ? "" : text[^(text.Length * 2 / 5)..]);
        foreach (var label in Stage.Current.FindAll<Label>()) label.Text = More(label.Text);
        foreach (var title in Stage.Current.FindAll<Title>()) title.Text = More(title.Text);
        foreach (var button in Stage.Current.FindAll<Button>()) button.Text = More(button.Text);
    }

    /// <summary>An exhibit with such texts.</summary>
    public static Exhibit LengthenTexts(Exhibit exhibit) => exhibit with
    {
        Play = time =>
        {
            // The exhibit's own Play goes first, so texts it sets at this moment are lengthened as
            // well.
            exhibit.Play?.Invoke(time);
            // The window of half a tick to either side lets one step through when time advances by
            // whole ticks. A second pass would lengthen again, from 10 to 14 to 19 characters.
            // With a PictureTime of 2 the moment is 1.2.
            if (MathF.Abs(time - 0.6f * exhibit.PictureTime) < Clock.Tick / 2) LengthenTexts();
        },
    };

    /// <summary>Presses a key when the game asks for one.</summary>
    static void Tap(float time)
    {
        // The same window around 1 s gives a single key press, before the picture at 1.5 s.
        if (MathF.Abs(time - 1) < Clock.Tick / 2) Stage.Current.Service<Input>().Tap(Key.Space);
    }

    static void ShowStartButton(ControlUILoadingScene screen)
    {
        screen.TurnOffLoadingSlider();
        screen.TurnOnTabToPlay();
    }

    /// <summary>The title screen in some state.</summary>
    static Exhibit Start(string name, Action<ControlUILoadingScene> moment) => new(name, () =>
    {
        var stage = Stage.Current;
        CoreParts.Register(stage);
        UiParts.Register(stage);
        var screen = new SceneObject("page").Add<ControlUILoadingScene>();
        stage.Post(() => moment(screen));                  // after its OnCreate
    }) { PictureTime = 2, FrameInterval = 0.15f };
}
