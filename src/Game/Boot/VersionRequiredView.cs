/*
 * Builds the update window once and fills it for each message. Build must run before Show, because
 * the labels and buttons are null until then. Show sets the texts, fits the height and chooses
 * which buttons are visible.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>The window that tells about a newer version.</summary>
public sealed class VersionRequiredView : PopupView
{
    public Label Text { get; private set; } = null!;
    public Row Row { get; private set; } = null!;
    public Button Later { get; private set; } = null!;
    public Button Quit { get; private set; } = null!;
    public Button Update { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(560, 144, Pigment.Malachite);
        Text = PutText(420);
        PutCharacter("half-farmer", 476, 0.6f);
        Row = PutRow("buttons");
        Later = PutButton(Row, Pigment.Indigo);
        Quit = PutButton(Row, Pigment.Indigo);
        Update = PutButton(Row, Pigment.Vermilion);
    }

    /// <param name="text">Text key of the message.</param>
    /// <param name="versions">The version that is asked for, and the installed one.</param>
    public void Show(string text, (string Wanted, string Here) versions, bool must, bool hasPage) => SetTexts(() =>
    {
        Window.Title.Text = Localize.GetLocalizedString("update_title");
        // The wanted version is the first argument and the installed one the second; translated
        // texts depend on that order.
        Text.Text = UtilityGame.Format(Localize.GetLocalizedString(text), versions.Wanted, versions.Here);
        // Measured after the text is set, since the height depends on it: a text 40 high gives
        // 152.
        Resize(Text.FitHeight() + 112);
        // Exactly one of Later and Quit is visible, and Update only if there is a store page.
        Later.Object.Show(!must);
        Quit.Object.Show(must);
        Update.Object.Show(hasPage);
        Later.SetText(Localize.GetLocalizedString("later"));
        Quit.SetText(Localize.GetLocalizedString("quit"));
        Update.SetText(Localize.GetLocalizedString("update_now"));
        // Follows the visibility above, so that the focus starts on a visible button: a required
        // update without a store page starts on Quit.
        Window.FirstFocus = hasPage ? Update : must ? Quit : Later;
    });
}
