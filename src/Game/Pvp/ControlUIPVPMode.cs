/*
 * Connects the two cards with the game: it works out why a mode is locked, passes that to the view
 * and leads clicks to the window of the mode. The texts are filled again at each opening and at
 * each change of language.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The choice between duels and the Ladder, with the rules of both and what unlocks them.</summary>
public sealed class ControlUIPVPMode : AnimatorPanel, ILocalized
{
    CompetitionsView view = null!;

    static ModeManager Modes => ModeManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<CompetitionsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Duels.Clicked += ButtonPlayArenaOnClick;
        view.Ladder.Clicked += ButtonPlayLadderOnClick;
    }

    public override void OpenPanelOnly()
    {
        // Fills the cards before the panel opens, so it doesn't appear with old locks.
        OpenPanel();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize() => OpenPanel();

    /// <summary>Updates what is unlocked.</summary>
    public void OpenPanel()
    {
        view.Show(ControlUIPVPMainMenu.Rule, UtilityGame.Format(UtilityGame.LadderRule, LadderPole.WinsToRise, LadderPole.WinsToKeep),
            WhyNot(Modes.CanPlayPVPMode, Modes.CanUnlockPVPMode, Modes.dataUnlockPVP),
            WhyNot(Modes.CanPlayLadder, Modes.CanUnlockLadder, Modes.dataUnlockLadder));
    }

    /// <summary>
    /// The stage is named before the level, as long as it isn't won. Map and stage count from 0:
    /// mapId 0 and stageRequired 4 are shown as 1 and 5.
    /// </summary>
    static string? WhyNot(bool isOpen, bool isStageWon, DataUnlock row) =>
        isOpen ? null : isStageWon ? Text("from_level", row.levelRequired) : Text("pass_stage_unlock_feature", row.mapId + 1, row.stageRequired + 1);

    public void ButtonPlayArenaOnClick() => OpenIfAllowed(TypeWindowInMainMenu.PVPMainMenu);

    public void ButtonPlayLadderOnClick()
    {
        OpenIfAllowed(TypeWindowInMainMenu.Ladder);
        // Goes on only for a loaded hero who has not chosen the Ladder before, so saving and the
        // event happen once.
        if (GameManager.Instance.currentDataPlayer is not { isPlayedLadder: false } record)
            return;
        record.isPlayedLadder = true;
        GameManager.Instance.SaveDataPlayer();
        this.PostEvent(EventID.UpdateNotiEvent);
    }

    void OpenIfAllowed(TypeWindowInMainMenu window) => Controller?.GetPanelControl<IChecksFirst>(window)?.CheckToOpen();
}
