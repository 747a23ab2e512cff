/*
 * Asks a yes-or-no question whose text and reactions the caller sets through Init before the
 * window is shown.
 */
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Asks for a confirmation before items are combined.</summary>
public sealed class ControlUINotificationCombine : AnimatorPanel
{
    public Action? actionNo, actionYes, actionVideoFinish, actionVideoFalse;
    AskView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<AskView>(v => v.Build("tab_glue", "items/materials/rice-glue"));
        view.Yes.Clicked += OnClickYes;
        view.No.Clicked += OnClickNo;
        // Going back counts as a no, so the caller's refusal runs then, too.
        view.Window.BackPressed += OnClickNo;
    }

    public void Init(string des, Action? yes, Action? videoFinish, Action? videoFalse, Action? no)
    {
        view.Show(des);
        actionYes = yes;
        actionVideoFinish = videoFinish;
        actionVideoFalse = videoFalse;
        actionNo = no;
    }

    void OnClickYes() => CloseAndRun(actionYes);
    void OnClickNo() => CloseAndRun(actionNo);

    void CloseAndRun(Action? answer)
    {
        // Closes first, so that an answer that opens another window doesn't have it closed right
        // afterwards.
        Close();
        answer?.Invoke();
    }
}
