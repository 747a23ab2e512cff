/*
 * Builds a one-button message window whose height follows its text; what the button does is left
 * to the caller, through `Ok`.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>A window with a short text and one button.</summary>
public sealed class NoteDialog : PopupView
{
    public Button Ok { get; private set; } = null!;

    public void Build(string title, string line, string button)
    {
        MakeSheet(520, 136, Pigment.Vermilion);
        Window.Title.SetTextKey(title);
        var text = PutText(420);
        text.Text = HudText.Of(line);
        // Must come after the text is set, because the height is measured from it.
        Resize(108 + text.FitHeight());
        Ok = PutButton(PutRow("buttons"), Pigment.Malachite);
        Ok.SetText(HudText.Of(button));
        Window.FirstFocus = Ok;
    }
}
