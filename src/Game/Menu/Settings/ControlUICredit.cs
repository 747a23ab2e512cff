/*
 * Fetches the credits text through OnLocalize before each opening and again on a change of
 * language, so the text matches the selected language.
 */
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the credits.</summary>
public sealed class ControlUICredit : AnimatorPanel, ILocalized
{
    CreditsView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<CreditsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
    }

    public override void OpenPanelOnly()
    {
        OnLocalize();
        base.OpenPanelOnly();
    }

    public void OnLocalize() => view.Show(Localize.GetLocalizedString("credits_text"));
}
