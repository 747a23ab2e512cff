/*
 * Offers two ways out of a trial: giving the hero back returns to the menu from any mode, while
 * keeping him works only in `ManagerHeroTryingMode`. `Build` must run before `Show`, which names
 * the hero.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Asks after a trial whether the player wants to buy the hero.</summary>
public sealed class TrialDialog : PopupView
{
    Label text = null!;

    public void Build()
    {
        MakeSheet(520, 136, Pigment.Vermilion);
        Window.Title.SetTextKey("trial_over");
        text = PutText(420);
        var row = PutRow("buttons");
        Button back = PutButton(row, Pigment.Indigo), keep = PutButton(row, Pigment.Vermilion);
        back.SetText(HudText.Of("give_back"));
        keep.SetText(HudText.Of("keep_hero"));
        back.Clicked += () => ManagerModeBase.Instance?.BackMenu();
        keep.Clicked += () => (ManagerModeBase.Instance as ManagerHeroTryingMode)?.BuyHero();
        Window.FirstFocus = back;
    }

    public void Show(int hero)
    {
        text.Text = HudText.Of("trial_over_line", ObjectDataManager.Instance.GetHero(hero).Name);
        // Fits the window again for each hero, since a longer name can need another line.
        Resize(108 + text.FitHeight());
    }
}
