/*
 * Shows the loading screen at chosen moments, a whole change of scene, and the icons within texts.
 * Each exhibit first registers the parts it needs on the current stage and then builds its
 * objects. The loading exhibits set a fixed progress on a LoadingView, while the transition goes
 * through SceneManager as in the game.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>Loading screens and text icons.</summary>
static class CoreExhibits
{
    public static IEnumerable<Exhibit> All =>
    [
        Loading("core/loading", 0.6f, new("pressed-woods", "Page 212", "Pressed Woods 2-8", 2)),
        Loading("core/loading-begins", 0.06f, new("paperwhite", "Where Paint Stops", "Paperwhite 3-1", 0)),
        Loading("core/loading-late", 0.6f, new("almost-village", "Well, Half a Well", "Almost Village 1-7", 0) { TimeOfDay = TimeOfDay.Evening }),
        Loading("core/loading-done", 1, new("the-spill", "Eight Excuses", "The Spill 6-15", 4)) with { Size = (1680, 720) },
        Loading("core/loading-home", 0.8f, new("title", "Back to the desk", Hero: 0)),
        new("core/text-icons", Icons),
        new("core/on-the-way", SceneTransition) { FrameInterval = 0.35f },
    ];

    static Exhibit Loading(string name, float progress, Destination journey) => new(name, () =>
    {
        // The parts are registered and the drawings loaded before the view exists, so its first
        // frame already has them.
        CoreParts.Register(Stage.Current);
        Prepare(journey);
        new SceneObject("loading").Add<LoadingView>(view => { view.Destination = journey; view.Progress = progress; });
    }) { PictureTime = 1.5f };

    /// <summary>
    /// Finish completes the loading here. For the journey to sealwax-court with hero 3, that is
    /// heroes/hero3 and lands/sealwax-court.
    /// </summary>
    static void Prepare(Destination journey) => Stage.Current.Service<Art>().Load("heroes/hero" + journey.Hero, "lands/" + journey.Land).Finish();

    /// <summary>The whole transition from a button to the next scene.</summary>
    static void SceneTransition()
    {
        var stage = Stage.Current;
        CoreParts.Register(stage);
        UiParts.Register(stage);
        // Registers a page with a single label under the name mainMenu, so the transition has
        // somewhere to arrive without building the whole menu.
        stage.Scenes.Register("mainMenu", () =>
        {
            var page = new SceneObject("page");
            page.Add<ScreenRoot>();
            page.PutOnPage<Label>("there", new(340, 300, 600, 100), l =>
            {
                l.Text = "Here we are.";
                l.Style = new(40, Align: Align.Centre);
            });
        });
        // The destination must be set and its drawings loaded before the change of scene starts
        // below.
        var journey = SceneManager.Instance.Destination = new("sealwax-court", "Hot Wax, Cold Desk", "Sealwax Court 5-6", 3);
        Prepare(journey);
        SceneManager.Instance.LoadScence(NameScene.mainMenu, SysnScene: true);
    }

    static void Icons()
    {
        // Registered before the label is made, because its text contains the symbols.
        TextIcons.Register(Stage.Current);
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.PutOnPage<Panel>("sheet", new(240, 160, 800, 400));
        var symbols = Enumerable.Range(0, 8).Select(id => $"{UtilityGame.GetSymbolItem((TypeResourcesValue)id)} 1.2K");
        page.PutOnPage<Label>("text", new(280, 190, 720, 340), label =>
        {
            label.Style = new(28, Align: Align.Centre, Wrap: true);
            // Skip(1) leaves out the user type with the lowest value; the others are each written
            // with their own text and colour.
            label.Text = $"{string.Join("   ", symbols)}\n{UtilityGame.NotificationNotEnoughSoul}\nWatch {UtilityGame.EventVideoSymbol} and go on\n{string.Join(", ", Enum.GetValues<TypePremiumUser>().Skip(1).Select(UtilityGame.GetMemberStringAndColor))}";
        });
    }
}
