/*
 * Builds the title screen and offers the controls that other code drives: progress, prompt,
 * buttons and hero animation. ReadAhead can be called before the view exists; OnCreate then asks
 * for the same drawings, builds the widgets from back to front and finishes the drawings last.
 * Loading and Prompt are separate groups, and Prompt starts hidden. Heroes has the same order as
 * heroPlaces, which AnimateHeroes relies on.
 */
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>The title screen: the five heroes, the logo above them, and the progress bar below.</summary>
public sealed class LoadingMenuView : Component
{
    /// <summary>
    /// Ground is the common height of all heroes. MatchScale converts the sizes in heroPlaces to
    /// those of Figure: 0.86 / 0.64 is about 1.34.
    /// </summary>
    const float Ground = 616, MatchScale = 0.64f;
    const int ErrandTexts = 6;
    const string Idle = "idle";

    /// <summary>Position, size, direction and animation speed of a hero.</summary>
    sealed record HeroPlace(string Figure, float X, float Scale, bool LooksLeft, float Rate);

    /// <summary>From back to front.</summary>
    static readonly HeroPlace[] heroPlaces =
    [
        new("hero4", X: 240, Scale: 0.74f, LooksLeft: false, Rate: 0.8f), new("hero3", X: 1030, Scale: 0.74f, LooksLeft: true, Rate: 0.95f),
        new("hero1", X: 418, Scale: 0.74f, LooksLeft: false, Rate: 0.88f),
        new("hero2", X: 846, Scale: 0.74f, LooksLeft: true, Rate: 1.12f), new("hero0", X: 640, Scale: 0.86f, LooksLeft: false, Rate: 1),
    ];

    /// <summary>Starts to load what the title screen needs, on other threads.</summary>
    public static void ReadAhead(Stage stage)
    {
        stage.Service<Art>().ReadAhead(Drawings);
        stage.Service<Figures>().ReadAhead(Idle, [.. heroPlaces.Select(place => place.Figure)]);
        LanguageManager.ReadAhead(stage);
    }

    /// <summary>
    /// The background and one drawing per hero, six names in all. ReadAhead and OnCreate share this
    /// list, so that what is read early is what is needed later.
    /// </summary>
    static string[] Drawings => ["lands/title", .. heroPlaces.Select(place => $"heroes/{place.Figure}{Art.BaseOnlySuffix}")];

    /// <summary>
    /// These properties are null until OnCreate has run, so callers must not use them earlier.
    /// </summary>
    public Group Loading { get; private set; } = null!;
    public Bar Bar { get; private set; } = null!;
    public Group Prompt { get; private set; } = null!;
    public Title PromptText { get; private set; } = null!;
    public Button Tap { get; private set; } = null!;
    public Button Quit { get; private set; } = null!;
    public List<Figure> Heroes { get; } = [];

    protected override void OnCreate()
    {
        // Requested before the widgets are built, so that both can go on at the same time; Finish
        // below ends the request.
        var drawings = Stage.Service<Art>().Load(Drawings);
        Object.Add<ScreenRoot>();
        Put<Scenery>("land", _ => { });
        PutHeroes();
        Put<Scenery>("front", s => s.IsFront = true);
        Object.PutOnPage<GameTitle>("title", new(416, 54, 455, 192), t => t.Anchors = Edges.Top).WipeIn();
        Object.PutOnPage<Label>("version", new(956, 681, 300, 24),
            l =>
            {
                l.Style = MenuText.Tag(14, Align.Right);
                l.Anchors = Edges.LowerRight;
            }).SetTextKey("version", UtilityGame.GetVersion());
        PutLoading();
        PutPrompt();
        drawings.Finish();                                 // they were painted on other threads meanwhile
        After(0.1f, () => PaperGround.Prerender(Stage));        // prepares the background of later scenes, after the first picture
    }

    /// <summary>Adds a widget that fills the window.</summary>
    T Put<T>(string name, Action<T> setUp) where T : Widget, new() =>
        Object.Put<T>(name, new(0, 0, Screen.MinWidth, Screen.MinHeight), w => { w.Anchors = Edges.All; setUp(w); });

    void PutHeroes()
    {
        var stand = Object.Put<Group>("heroes", new(0, 0, Screen.MinWidth, Screen.MinHeight), g =>
        {
            g.Pivot = default;
            g.Anchors = Edges.Bottom;
        });
        // The order of heroPlaces decides who stands in front, so a new hero must be inserted at
        // the right depth.
        foreach (var (name, x, scale, looksLeft, _) in heroPlaces)
        {
            var place = new SceneObject(name, stand.Object) { Position = new(x, Ground), IsFlipped = looksLeft };
            place.Add<Shadow>(s => s.Width = 260 * scale);
            var figure = place.Add<Figure>(f => { f.Name = name; f.Size = scale / MatchScale; });
            figure.Play(0, Idle, loop: true);
            Heroes.Add(figure);
        }
        // The rates are set here, after the loop, because AnimateHeroes works through the filled
        // list.
        AnimateHeroes(true);
    }

    /// <summary>Starts or stops the animation of the heroes.</summary>
    public void AnimateHeroes(bool animate)
    {
        // A rate of 0 freezes a figure in its current pose; the other value restores its own
        // speed, such as 0.8 for hero4.
        for (int i = 0; i < Heroes.Count; i++) Heroes[i].Rate = animate ? heroPlaces[i].Rate : 0;
    }

    void PutLoading()
    {
        Loading = Object.PutOnPage<Group>("loading", new(360, 634, 560, 56), g => g.Anchors = Edges.Bottom);
        Bar = Loading.PutOnPage<Bar>("bar", new(360, 664, 560, 26), b =>
        {
            b.OnlyGrows = true;
            b.FollowSeconds = 0.1f;
            b.TextSize = 17;
            b.TextAlign = Align.Right;
        });
        // Has the rectangle of the bar, because the brush adds the bar's width to its own left
        // edge.
        Loading.PutOnPage<LoadingBrush>("brush", new(360, 664, 560, 26), b => b.Bar = Bar);
        Loading.PutOnPage<Label>("errand", new(360, 632, 560, 26), l => l.Style = MenuText.Tag(19)).SetTextKey("errand_" + RandNumber.Random(0, ErrandTexts));
    }

    public void SetProgress(float share)
    {
        Bar.Value = share;
        // The text is written from the bar's value, not from the argument, so that both agree.
        // Eight characters are enough for "100%".
        Bar.SetText(Percent.Write(Bar.Value, stackalloc char[8]));
    }

    void PutPrompt()
    {
        // Tap and Quit belong to this group, so they can be used only while it is shown.
        Prompt = Put<Group>("prompt", _ => { });
        Tap = Prompt.Put<Button>("tap", new(0, 0, Screen.MinWidth, Screen.MinHeight), b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.Anchors = Edges.All;
            b.TakesFocus = false;
        });
        Quit = Prompt.PutOnPage<Button>("quit", new(1204, 16, 52, 52), b =>
        {
            b.Shape = ButtonShape.Round;
            b.Colour = Pigment.Night;
            b.Icon = "door";
            b.TakesFocus = false;
            b.Anchors = Edges.UpperRight;
        });
        PromptText = Prompt.PutOnPage<Title>("text", new(468, 640, 344, 58), t =>
        {
            t.Colour = Pigment.Ink;
            t.TextColour = Pigment.Gold;
            t.TextSize = 30;
            t.Anchors = Edges.Bottom;
        }).SetTextKey("press_any_key");
        // The text is hidden separately from the group. Showing the group therefore enables the
        // buttons, but the text waits for ShowPromptText.
        PromptText.Object.Hide();
        Prompt.Object.Hide();
    }

    /// <summary>Shows or hides the text of the prompt. A tap anywhere works in both cases.</summary>
    public void ShowPromptText(bool show)
    {
        // Without this, repeated calls with true would start the wipe and the breathing again.
        if (PromptText.Object.IsShown == show) return;
        PromptText.Object.Show(show);
        if (!show) return;
        PromptText.WipeIn();
        PromptText.Breathe();
    }
}
