using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Everybody's names.</summary>
public sealed class ControlUICredit : AnimatorPanel
{
    protected override void OnCreate()
    {
        var view = Object.Add<CreditsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Show(Localize.GetLocalizedString("credits_text"));
    }
}
