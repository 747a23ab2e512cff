/*
 * Decides which of survival, trick mode and raids the current hero may play, shows turns and best
 * results, and leads into a match. WhyNot is the one source for locks: cards, play buttons,
 * selection and click handlers ask it, and null means unlocked. Refresh writes the state of the
 * modes and raid cards to the view before the panel opens, after a change of language and when a
 * window opened over the menu calls back. Survival and trick mode open a request window on top of
 * the menu, while a raid closes the menu in favour of the raid window.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The menu of survival mode, trick mode and raids: what unlocks them, and how many turns are left today.</summary>
public sealed class ControlUIMode : AnimatorPanel, ILocalized
{
    /// <summary>Modes that were locked the last time, so that their unlocking can be animated.</summary>
    sealed class LockedModes { public readonly HashSet<(int Slot, int Mode)> Closed = []; }

    /// <summary>
    /// Supplies just the name of the difficulty in the lock text; the stage check itself is made by
    /// ModeManager.
    /// </summary>
    static readonly TypeLevelMap first = TypeLevelMap.Normal;

    ModeChooserView view = null!;
    RankingTrickOut trickModeRank = null!;
    /// <summary>
    /// Mode last passed to Select. OnPicked compares with it to tell a second click on the same
    /// mode from a first one.
    /// </summary>
    int chosen;

    static GameManager Hub => GameManager.Instance;
    static ModeManager Modes => ModeManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<ModeChooserView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Picked += OnPicked;
        view.PlaySurvival.Clicked += ButtonPlayOnClick;
        view.PlayTheatre.Clicked += ButtonPlayOnClickTrickMode;
        for (int i = 0; i < view.RaidCards.Count; i++)
        {
            // Each handler needs its own copy. A lambda that captured i would see its final value,
            // RaidCards.Count, on every card.
            int map = i;
            view.RaidCards[i].Play.Clicked += () => ButtonPlayOnClickRaidMode(map);
        }
        trickModeRank = new(view.Ranking);
        SelectSurvival();
    }

    public override void OpenPanelOnly()
    {
        // A panel that is already open is not refreshed here; the leaderboard below is requested
        // again in both cases.
        if (!IsOpened) Refresh();
        view.HideDetails(isBehind: false);
        trickModeRank.GetRank();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Refresh();
    }

    // ---- availability

    /// <summary>Returns what unlocks a mode, or null if it is unlocked. The stage is named before the level.</summary>
    static string? LockReason(bool isStageWon, bool isLevelReached, DataUnlock row) =>
        !isStageWon ? Text("pass_stage_to_unlock", row.mapId + 1, row.stageRequired + 1, UtilityGame.GetLocalizeTypeLevelMap(first))
            : !isLevelReached ? Text("from_level", row.levelRequired)
            : null;

    /// <summary>
    /// Any value other than Survival and Theatre counts as raids. Raids compare the displayed hero
    /// level with the required one, whereas the other two take both answers from ModeManager.
    /// </summary>
    public static string? WhyNot(int mode) => mode switch
    {
        ModeChooserView.Survival => LockReason(Modes.CanUnlockSurvivalMode, Modes.CanPlaySurvivalMode, Modes.dataUnlockSurvival),
        ModeChooserView.Theatre => LockReason(Modes.CanUnlockTrickMode, Modes.CanPlayTrickMode, Modes.dataUnlockTrickMode),
        _ => LockReason(Modes.CanUnlockRaidMode, Hub.HeroLv.UILevel >= Modes.RequireLevelToUnlockRaid, Modes.dataUnlockRaid),
    };

    /// <summary>Whether a mode is unlocked but this hero has never played it; for raids, whether none was ever won.</summary>
    public static bool IsNew(int mode) => WhyNot(mode) == null && Hub.currentDataPlayer is { } record && mode switch
    {
        ModeChooserView.Survival => !record.isPlayedServival,
        ModeChooserView.Theatre => !record.isPlayedTrickMode,
        _ => !Hub.dataPlayerCreated.HasWonRaid,
    };

    void Refresh()
    {
        // Without a current hero there is nothing to show, and the view keeps its previous
        // content.
        if (Hub.currentDataPlayer is not { } record) return;
        var player = Hub.dataPlayerCreated;
        // TurnRaid holds the turns left per raid, so it is summed as it is. The total is the free
        // turns of each raid plus the bought ones: with three raids and one bought turn it is 3 *
        // TURN_RAID_FREE + 1.
        int raids = player.TurnRaid.Sum(), allRaids = player.TurnRaidBuy.Sum() + UtilityGame.TURN_RAID_FREE * player.TurnRaid.Count;
        const int nights = ManagerFeatureMain.NUMBER_TURN_FREE_SURVIVAL;
        // Survival counts turns played instead of turns left, so the rest is calculated. If nights
        // were 3, one bought turn and two played ones would give 2 of 4. Max keeps the rest from
        // falling below zero.
        string left = Text("turns_today", Math.Max(0, record.turnSurvivalBuy + nights - record.turnSurvivalWasPlay), nights + record.turnSurvivalBuy);
        Show(ModeChooserView.Survival, left, Text("best_night", $"{record.timeBestSurvival.X:00}:{record.timeBestSurvival.Y:00}") + "\n" + left);
        Show(ModeChooserView.Theatre, "", Text("best_round", record.roundBestTrickMode));
        Show(ModeChooserView.Raids, Text("turns_today", raids, allRaids), "");
        // The card index is also the raid index in TurnRaid and TurnRaidBuy, so both need an entry
        // for every card.
        for (int i = 0; i < view.RaidCards.Count; i++)
            view.RaidCards[i].Show(player.TurnRaid[i], UtilityGame.TURN_RAID_FREE + player.TurnRaidBuy[i], WhyNot(ModeChooserView.Raids));
        foreach (var (button, mode) in new[] { (view.PlaySurvival, ModeChooserView.Survival), (view.PlayTheatre, ModeChooserView.Theatre) })
            (button.IsDisabled, button.DisabledReason) = (WhyNot(mode) != null, WhyNot(mode));
    }

    void Show(int mode, string status, string facts)
    {
        var why = WhyNot(mode);
        // A lock reason replaces both the status and the facts, so turns and best results stay
        // hidden while the mode is locked.
        view.Modes[mode].Show(why ?? status, why ?? facts, why != null);
        // Entries are kept per save slot and mode, so that switching heroes does not look like an
        // unlocking. Remove returns true once after a mode was seen locked, which plays the
        // animation and sound a single time; a mode first seen unlocked plays neither.
        var closed = Stage.Service<LockedModes>().Closed;
        if (why != null) closed.Add((Hub.selectedSlotIndex, mode));
        else if (closed.Remove((Hub.selectedSlotIndex, mode)))
        {
            view.Modes[mode].PaintIn();
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        }
    }

    // ---- selection

    void OnPicked(int mode)
    {
        // The first click on a locked mode just selects it; another click on it opens the window
        // that lists what is locked.
        if (mode == chosen && WhyNot(mode) != null) Open(TypeWindowInMainMenu.UnlockMode);
        else Select(mode);
    }

    void Select(int mode) => view.Choose(chosen = mode);

    /// <summary>Selects a mode. If it is locked, a new or at least an unlocked one is selected instead.</summary>
    public void SelectUnlocked(int mode)
    {
        int[] all = [ModeChooserView.Survival, ModeChooserView.Theatre, ModeChooserView.Raids];
        // OrderBy is stable, so equal candidates keep the order of the array. If raids are locked,
        // survival was played and trick mode is new, the keys are 1, 0 and 2, and trick mode wins.
        // If all are locked, survival is selected.
        Select(WhyNot(mode) == null ? mode : all.OrderBy(other => IsNew(other) ? 0 : WhyNot(other) == null ? 1 : 2).First());
    }

    public void SelectSurvival() => Select(ModeChooserView.Survival);
    public void SelectTrickMode() => Select(ModeChooserView.Theatre);
    public void SelectRaidMode() => Select(ModeChooserView.Raids);

    /// <summary>Opens a window over the menu.</summary>
    void Open(TypeWindowInMainMenu sheet)
    {
        view.HideDetails(isBehind: true);
        // The callback reverses the hiding above and refreshes, because turns and locks may have
        // changed in the meantime.
        Controller?.OpenPopupAndKeepParent(sheet, () =>
        {
            view.HideDetails(isBehind: false);
            Refresh();
        });
    }

    public void ButtonPlayOnClick() => OpenRequest(TypeWindowInMainMenu.Survival, ModeChooserView.Survival);
    public void ButtonPlayOnClickTrickMode() => OpenRequest(TypeWindowInMainMenu.TrickGame, ModeChooserView.Theatre);

    void OpenRequest(TypeWindowInMainMenu sheet, int mode)
    {
        // The lock is checked here as well as on the button, because ReopenAfterMatch gets here
        // without a click.
        if (WhyNot(mode) != null || Controller?.GetPanelControl<ControlRequestEndless>(sheet) is not { } ask)
            return;
        ask.ClickStart();
        Open(sheet);
    }

    public void ButtonPlayOnClickRaidMode(int mapId)
    {
        if (WhyNot(ModeChooserView.Raids) != null) return;
        Modes.CurrentModePlay = TypeMode.RaidMode;
        // The index has to be set before the window opens, as ControlUIRaidInfo reads mapId while
        // it opens.
        if (Controller?.GetPanelControl<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo) is { } rooms)
            rooms.mapId = mapId;
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.PopupRaidInfo);
    }

    /// <summary>Opens the window from which the last match was started.</summary>
    public void ReopenAfterMatch(TypeEventScene from)
    {
        // The mode is selected first, so that the menu shows the matching one even if its lock
        // then stops the window from opening. Other events do nothing.
        switch (from)
        {
            case TypeEventScene.OpenSurvival:
                SelectSurvival();
                ButtonPlayOnClick();
                break;
            case TypeEventScene.OpenTrickMode:
                SelectTrickMode();
                ButtonPlayOnClickTrickMode();
                break;
            case TypeEventScene.OpenRaid:
                SelectRaidMode();
                ButtonPlayOnClickRaidMode(DataSceneManager.Instance.idModeRaid);
                break;
        }
    }
}
