/*
 * Shows one run of a film whose progress is kept elsewhere: the caller passes the share seen, from
 * 0 to 1, and nothing here reacts to the buttons. Build has to run once before Show, because it
 * creates the widgets that Show changes. Each call of Show then derives picture, bar and letter
 * from that share, and the first one that reaches 1 replaces Skip and the bar with Thanks.
 */
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Full-screen view in which a landscape is painted from left to right, while a letter is written below it.</summary>
public sealed class HouseAdView : Component
{
    const int LetterCount = 6, FrontOrder = 80;
    const float LetterDoneAt = 0.8f;
    static readonly string[] lands = ["almost-village", "pressed-woods", "paperwhite", "the-spill", "sealwax-court"];

    sealed class PaperWindow : Window
    {
        Sprite? paper;
        /// <summary>
        /// The cached paper was made for the old size, so it is dropped and the next Paint makes
        /// one that fits.
        /// </summary>
        protected override void OnResized() => paper = null;
        protected override void Paint(Painter painter, in System.Numerics.Matrix3x2 transform) =>
            painter.Draw(paper ??= PaperGround.Of(Width, Height), System.Numerics.Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
    }

    PaintedLand land = null!;
    Label letter = null!;
    Bar bar = null!;
    string words = "";
    /// <summary>
    /// No count of letters equals -1, so the first Show sets the text even while 0 letters are
    /// visible.
    /// </summary>
    int shownLetters = -1;

    public Window Window { get; private set; } = null!;
    public Button Skip { get; private set; } = null!;
    public Button Thanks { get; private set; } = null!;

    public void Build()
    {
        Object.Add<ScreenRoot>(root => root.Order = FrontOrder);
        Window = Object.Put<PaperWindow>("film", new(0, 0, Screen.MinWidth, Screen.MinHeight), w => w.Anchors = Edges.All);
        var place = lands[RandNumber.Random(0, lands.Length)];
        Stage.Service<Art>().Load("lands/" + place);
        Window.Put<Title>("title", new(460, 30, 360, 62),
            t => { t.Colour = Pigment.Indigo; t.Anchors = Edges.Middle; }).Text = Localize.GetLocalizedString("word_from_painter");
        land = Window.Put<PaintedLand>("land", new(96, 116, 1088, 396), l => { l.Land = place; l.Anchors = Edges.Middle; });
        letter = Window.Put<Label>("letter", new(180, 528, 920, 84), l =>
        {
            l.Style = new(26, Face.Display, Pigment.Ink, Align: Align.Centre, Wrap: true, ShrinkToFit: true);
            l.Anchors = Edges.Middle;
        });
        words = Localize.GetLocalizedString("painter_letter_" + RandNumber.Random(0, LetterCount));
        bar = Window.Put<Bar>("bar", new(460, 652, 360, 18), b =>
        {
            b.Anchors = Edges.Middle;
            b.OnlyGrows = true;
            b.FollowSeconds = 0;
        });
        // The buttons are far apart and Skip doesn't get the focus, so that a click or key meant for "Thanks" never skips the video by mistake.
        Skip = Put("no_time", new(1056, 632, 184, 56), 1, Pigment.Slate, Edges.LowerRight);
        Thanks = Put("thank_you", new(548, 632, 184, 56), 0.5f, Pigment.Gold, Edges.Middle);
        // Show takes a visible Thanks as the sign that the end was already handled, so it has to
        // start hidden.
        Thanks.Object.Hide();
    }

    Button Put(string key, Box place, float pivot, Colour colour, Edges keepsTo) => Window.Put<Button>(key, place, b =>
    {
        b.Colour = colour;
        b.Text = Localize.GetLocalizedString(key);
        b.Anchors = keepsTo;
        b.Pivot = new(pivot, 0.5f);
        b.FitWidth();
    });

    public void Show(float seen)
    {
        land.Painted = seen;
        bar.Value = seen;
        // Rounds down and reaches the whole text at 0.8. With 200 letters, 0.2 gives 50 and 0.4
        // gives 100.
        int now = (int)(words.Length * MathF.Min(1, seen / LetterDoneAt));
        // the rest is transparent, so that the line breaks don't change
        if (now != shownLetters) letter.Text = $"{words[..(shownLetters = now)]}[00000000]{words[now..]}[-]";
        // Without the second check, each call after the end would start the hop and set the focus
        // again. The bar is hidden below because Thanks takes its place: 548 to 732 lies within
        // 460 to 820.
        if (seen < 1 || Thanks.Object.IsShown) return;
        Skip.Object.Hide();
        bar.Object.Hide();
        Thanks.Object.Show();
        Thanks.HopIn();
        Stage.Service<WidgetInput>().Focus.Set(Thanks);
    }
}
