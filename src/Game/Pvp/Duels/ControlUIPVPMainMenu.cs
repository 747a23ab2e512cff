/*
 * Leads the player from the menu into the window of duels and settles the finished week on the
 * way. CheckToOpen runs the entry checks, RequestWeek asks for the session, BeginWeek pays and
 * marks a new week if there is one, and UpdateLeaderBoard loads the list and opens the window.
 * Each step starts in the callback of the one before. The field hasPrize carries a paid reward
 * from UpdateRewardPVP to the end of UpdateLeaderBoard, where its window is shown. While the
 * window is open, controlPanelPvp knows which view is in front, and BackWindow acts on that.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The window of duels. Before it opens, the game and the server check whether the player may enter, and the reward of the last week is
/// paid.</summary>
public sealed partial class ControlUIPVPMainMenu : AnimatorPanel, IChecksFirst, ILocalized
{
    /// <summary>Price of a duel in stamina.</summary>
    public const int StaminaNeedPlayPVP = 15;

    DuelLobbyView view = null!;
    /// <summary>True if a reward was paid that still has to be shown.</summary>
    bool hasPrize;

    public ControlUIPanelPVP controlPanelPvp { get; private set; } = null!;
    public ControlUIVsPVP controlVs { get; private set; } = null!;
    public ControlUILeaderBoardPVP controlLeaderBoard { get; private set; } = null!;
    public ControlUIFindingPVP controlFinding { get; private set; } = null!;
    public TypePVPPopup typePopup => controlPanelPvp.typePopup;

    static GameManager Hub => GameManager.Instance;
    static DataPlayer Record => Hub.currentDataPlayer!;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static PopupManager Popups => PopupManager.Instance;
    static ServerManager Server => ServerManager.Instance!;
    static ManagerPVPData Rules => ObjectDataManager.Instance.managerPvpData;

    protected override void OnCreate()
    {
        view = Object.Add<DuelLobbyView>(v => v.Build());
        controlVs = Object.Add<ControlUIVsPVP>(c => c.Build(view.Versus));
        controlLeaderBoard = new(view);
        // The gate gets a scene object of its own, created without a parent, so OnDestroy has to
        // remove it. It must exist before controlPanelPvp, which takes its object.
        controlFinding = new SceneObject("gate").Add<ControlUIFindingPVP>();
        controlPanelPvp = new(view.Lobby.Object, view.Versus.Object, controlFinding.Object);
        view.Window.BackButton.Clicked += BackWindow;
        view.FindRival.Clicked += OnClickFind;
        view.Rules.Clicked += RuleOnClick;
        view.Prizes.Clicked += RewardPVPOnClick;
        view.Versus.Next.Clicked += OnClickFindNext;
        view.Versus.Fight.Clicked += OnClickFight;
        view.ShowServerStatus(UtilityGame.Waiting, isLoading: true);
    }

    protected override void OnDestroy()
    {
        if (controlFinding) controlFinding.Object.Destroy();
    }

    protected override void OnEnable()
    {
        // The timer fires for the first time after a second, so the countdown is set once by hand
        // to avoid showing an old value.
        UpdateUITime();
        After(1, UpdateUITime, every: 1);
    }

    protected override void OnDisable() => CancelTimer(nameof(UpdateUITime));

    void UpdateUITime()
    {
        // A negative time hides the countdown, while 0 still shows it at zero. The clamp below
        // keeps the hidden countdown from getting a negative span.
        view.WeekCountdown.Object.Show(ServerManager.cooldownTime >= 0);
        view.WeekCountdown.Left = TimeSpan.FromSeconds(Math.Max(0, ServerManager.cooldownTime));
    }

    void ILocalized.OnLocalize()
    {
        // Before the first answer of the server there is no list to draw again in the new
        // language.
        if (controlLeaderBoard.IsKnown) controlLeaderBoard.UpdateUITopUser();
    }

    // ---- opening

    public void CheckToOpen() => CalculatorPanelPvpMainMenu();

    public void CalculatorPanelPvpMainMenu()
    {
        // Logged before the checks, so a click counts even if the player isn't let in.
        AnalyticManager.Instance.LogPVP("Click PVP", 1);
        EntryRequirements.Check(ModeManager.Instance.RequireLevelToUnlockPVP, CheckToOpen, name => name.isOpenPVP = true, RequestWeek);
    }

    /// <summary>The requests run one after the other, because the leaderboard must show what the end of a week has changed.</summary>
    void RequestWeek()
    {
        // Less than a second left means that the known week is over or its end isn't known, so the
        // time is asked again, except during maintenance.
        if (ServerManager.cooldownTime < 1 && !ServerManager.isMaintain) Server.GetTimeArena();
        // Filled by the second callback and read by the first. If it is still null when the first
        // one runs, no new week is settled and only the leaderboard is loaded.
        int? week = null;
        Server.GetSessionInPVP(() =>
        {
            Popups.OpenWaiting(UtilityGame.Waiting);
            if (week is { } begun) BeginWeek(begun);
            else UpdateLeaderBoard();
        }, begun => week = begun);
    }

    void BeginWeek(int week) => Server.GetLastRank(Record.GetPVPId(), (er, rank) =>
    {
        // The answer can arrive after the panel is gone; then nothing is paid or marked.
        if (IsDestroyed) return;
        // On an error the week isn't marked as begun, so its reward stays open, but the
        // leaderboard is loaded all the same. The reward comes before the reset, because it reads
        // the Elo points and bets of the finished week.
        if (er == (int)ErrorCode.Success)
        {
            // all changes are saved together, so that a reward can't be paid twice
            UpdateRewardPVP(rank);
            ServerManager.session = week;
            Server.leaderboardData = null;
            // The slot is part of the key, so each hero slot keeps its own last settled week.
            Stage.Service<Settings>().SetInt(ServerManager.KeySession + Hub.selectedSlotId, week);
            PaidRewards.SetPaid(PaidRewards.Week, Record.GetPVPId(), week);
            Hub.ResetDataSessionPVP(week);
        }
        Popups.OpenWaiting(UtilityGame.Waiting);
        UpdateLeaderBoard();
    });

    /// <summary>Pays the reward for a place in the last week, counted from 0.</summary>
    public void UpdateRewardPVP(int rank)
    {
        // The table counts places from 1, the rank from 0: rank 3 is place 4 and fits a row from 4
        // to 10. Without a fitting row nothing is paid and hasPrize stays as it was.
        if (Rules.listPrizeRankWeekData.Find(row => row.minRank <= rank + 1 && rank + 1 <= row.maxRank) is not { } prize)
            return;
        // FindAll pays while it filters: TryGrant adds each item without saving, and only those
        // that were really added are listed in the reward window. One save follows for all of
        // them.
        var given = prize.listPrizeResources.FindAll(TryGrant);
        Hub.SaveDataPlayerCreated();
        var bets = Hub.dataAccount.betData;
        Controller?.GetPanelControl<ControlUIPVPReward>(TypeWindowInMainMenu.RewardPVP)?.UpdateInfo(rank + 1, Server.serverTime, Record.EloWeek,
            bets.totalGoldBetWin - bets.totalGoldBetLose, bets.totalSoulBetWin - bets.totalSoulBetLose, given);
        hasPrize = true;
    }

    static bool TryGrant(Item item)
    {
        // Heroes and skins skip the lookup of ContainStat. An unknown type never reaches
        // AddResource; it is logged and left out, and the other prizes are still paid.
        bool isKnown = item.type is TypeResources.Hero or TypeResources.Skin || Wallet.ContainStat(item.type);
        if (isKnown && Wallet.AddResource(item, save: false)) return true;
        Log.Error($"A prize can't be given: {item.type} {item.id}");
        return false;
    }

    /// <summary>Loads the leaderboard, then opens the window.</summary>
    public void UpdateLeaderBoard() => Server.GetLeaderBoard(Record.GetPVPId(), (_, data) =>
    {
        // The waiting popup is shared, so it is released and closed before the check for a
        // destroyed panel; otherwise it would stay on the screen.
        Popups.controlUIWaiting.canCloseWaiting = true;
        Popups.CloseWaiting();
        if (IsDestroyed) return;
        if (data != null)
        {
            // The list is filled before the window opens, so the player doesn't see an empty one.
            UpdateLeaderboard(data);
            Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.PVPMainMenu);
        }
        else if (IsOpened) view.ShowServerStatus(UtilityGame.DisconnectServer, isLoading: false);
        // Opened after the main window so that it lies on top, and also if the leaderboard failed
        // to load. The flag is then cleared, or the next load would show the same reward again.
        if (hasPrize) Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.RewardPVP);
        hasPrize = false;
    });

    public void UpdateLeaderboard(LeaderBoardData data)
    {
        controlLeaderBoard.UpdateDataTopUsers(data);
        controlLeaderBoard.UpdateUITopUser();
    }

    /// <summary>If the window is opened directly, it loads the leaderboard afterwards.</summary>
    public override void OpenPanelOnly()
    {
        // Read before the base call, since opening changes the state that is tested here.
        bool mustAsk = !IsOpened && !controlLeaderBoard.IsKnown;
        base.OpenPanelOnly();
        if (mustAsk) UpdateLeaderBoard();
    }

    // ---- closing

    public void BackWindow()
    {
        // In the other views, such as Finding, going back does nothing.
        switch (typePopup)
        {
            case TypePVPPopup.Leaderboard: Close(); break;
            case TypePVPPopup.Vs: OnClickBackVs(); break;
        }
    }

    /// <summary>Called when the server is in maintenance. Leaving a rival costs nothing then.</summary>
    public void SetMaintain()
    {
        Record.isPlayingBattlePVP = false;
        Hub.SaveDataPlayer();
        // DisableFindEnemy may put the rival's view in front again, and DisableVs only hides it
        // without changing typePopup. EnableLeaderBoard therefore comes last, so that the window
        // starts with the leaderboard next time.
        controlPanelPvp.DisableFindEnemy();
        controlPanelPvp.DisableVs();
        controlPanelPvp.EnableLeaderBoard();
        Close();
        Popups.OpenNotification(UtilityGame.ServerMaintain);
    }

    // ---- rules and rewards

    public static string Rule => UtilityGame.Format(UtilityGame.PvpRule, Rules.eloWin, Rules.eloLose, Rules.eloQuit, Rules.eloFindNext);

    public void RuleOnClick()
    {
        Popups.UpdateInfo(UtilityGame.PvpRuleTitle, Rule, 19);
        Popups.OpenInfo();
    }

    public void RewardPVPOnClick()
    {
        // Goes on only if the panel exists and is closed, so a second click doesn't fill and open
        // it again.
        if (Controller?.GetPanelControl<ControlUILeaderBoardRewardPVP>(TypeWindowInMainMenu.LeaderboardPVP) is not { IsOpened: false } prizes)
            return;
        prizes.OnClickLeaderBoardRewardPVP(controlLeaderBoard.Place);
        Controller.OpenPopupAndKeepParent(TypeWindowInMainMenu.LeaderboardPVP);
    }
}
