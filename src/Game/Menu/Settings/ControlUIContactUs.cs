/*
 * Offers a fixed list of questions and two community links; a picked question replaces this window
 * with the one that shows its answer.
 */
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Lists frequent questions, and leads to the community pages.</summary>
public sealed class ControlUIContactUs : AnimatorPanel
{
    /// <summary>
    /// Keys of the question texts. Each answer is found under the same key with "_text" added, so a
    /// new question needs both entries.
    /// </summary>
    static readonly string[] questions = ["question_tea", "question_charms", "question_copy", "question_sketch", "question_goat"];

    protected override void OnCreate()
    {
        var view = Object.Add<QuestionsView>(v => v.Build(questions));
        view.Window.CloseButton.Clicked += Close;
        view.OurPage.Clicked += FBManager.Instance.OpenFanpageOnApp;
        view.PlayersGroup.Clicked += FBManager.Instance.OpenGroupOnApp;
        view.Asked += asked => OnClickProblem(questions[asked]);
    }

    void OnClickProblem(string question)
    {
        // The answer is filled in before its window opens.
        Controller?.GetPanelControl<ControlUIQAndA>(TypeWindowInMainMenu.QAndA)
            ?.FillData(Localize.GetLocalizedString("contact_word"), Localize.GetLocalizedString(question), Localize.GetLocalizedString(question + "_text"));
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.QAndA);
    }
}
