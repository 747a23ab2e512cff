/*
 * Displays the texts it gets through FillData, which ControlUIContactUs calls before it opens the
 * window; both buttons close it.
 */
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows a frequent question with its answer.</summary>
public sealed class ControlUIQAndA : AnimatorPanel
{
    AnswerView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<AnswerView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Ok.Clicked += Close;
    }

    public void FillData(string title, string question, string answer) => view.Show(title, question, answer);
}
