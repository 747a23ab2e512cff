/*
 * Lays out and animates the announcement of a new tier. Build creates the widgets and a fixed set
 * of benefit rows once; Show then fills them for a tier and starts the animations, so it can be
 * called again for a later tier. What the two buttons do is decided by NewTierPopup, which
 * attaches its handlers after Build.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>View of a new premium tier: its picture and its new benefits.</summary>
public sealed class NewTierView : MenuSheet
{
    const float Wide = 600, High = 336, Row = 34;
    /// <summary>
    /// NewTierPopup cuts its list to the same number; raising one without the other has no visible
    /// effect.
    /// </summary>
    const int MaxBenefits = 4;

    readonly (Picture Tick, Label Text)[] benefits = new (Picture, Label)[MaxBenefits];
    Picture splash = null!, picture = null!;
    Label text = null!;

    /// <summary>Opens the window with all benefits.</summary>
    public Button More { get; private set; } = null!;
    public Button Thanks { get; private set; } = null!;

    public void Build()
    {
        Build("premium_user", Wide, High, Pigment.Plum, 790);
        splash = Window.Put<Picture>("splash", new(-436, -50, 440, 440), p =>
        {
            p.Sprite = Paper.Splash(130, reach: 216, fingers: 21, Pigment.Gold, seed: 5);
            p.Fit = PictureFit.Native;
        });
        picture = Window.Put<Picture>("picture", new(-346, 34, 260, 260));
        text = PutText(500);
        for (int i = 0; i < MaxBenefits; i++)
            benefits[i] = (Window.Put<Picture>("tick", new(92, 112 + i * Row, 26, 26), p => p.Sprite = Paper.Stamped(26)),
                Window.Put<Label>("new", new(132, 108 + i * Row, Wide - 180, Row), l => l.Style = new(19, ShrinkToFit: true)));
        More = AddButton("patron_rights", Pigment.Indigo);
        Thanks = AddButton("thank_you", Pigment.Gold);
        // The close button acts as a click on Thanks, so the owner needs one handler for both.
        Window.CloseButton.Clicked += Thanks.Click;
    }

    /// <param name="rights">New benefits, the most important ones first. Up to four are shown.</param>
    public void Show(string drawing, string name, string words, IReadOnlyList<string> rights)
    {
        picture.Name = drawing;
        // Build gave the title a text key; it is replaced by an empty one before the tier's name
        // is set as plain text.
        Window.Title.SetTextKey("").Text = name;
        text.Text = words;
        // The picture waits until the window has opened, plus 0.1 s.
        float at = WindowAnimation.OpenTime + 0.1f;
        // Made small at once, so that the splash is already at its starting size when the delayed
        // growth to 1 begins.
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(WindowAnimation.OpenTime).RealTime();
        picture.HopIn(at);
        for (int i = 0; i < MaxBenefits; i++)
        {
            var (tick, line) = benefits[i];
            tick.Object.Show(i < rights.Count);
            line.Object.Show(i < rights.Count);
            // Skips the hidden rows, for which rights has no entry.
            if (i >= rights.Count) continue;
            line.Text = rights[i];
            // Rows follow each other by 0.12 s: the first starts at + 0.2, the fourth at + 0.56.
            // Tick and text of a row start together.
            tick.StampIn(at + 0.2f + 0.12f * i);
            line.FadeIn(at + 0.2f + 0.12f * i);
        }
    }
}
