/*
 * Runs the Ladder window: its pages, the selected rival, the purchase of turns and the start of a
 * fight. OnCreate builds the view first, because the group display and the other pages are
 * attached to its objects. A picked row passes through SelectRowDashboard to FillRightInfo, which
 * stores the rival in dataCurrent, and FightClick starts the duel against that rival. The time
 * left in the season limits how many turns BuyTurn sells. Both ways of opening do nothing until
 * isReady is true.
 */
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The window of the Ladder, a season in which the players of a group compete. It opens when the group is loaded. If that fails, the player sees
/// why.</summary>
public sealed partial class ControlUILadder : AnimatorPanel, IChecksFirst, ILocalized
{
    const int LineSpacing = 19;

    LadderView view = null!;
    /// <summary>True when the group is loaded.</summary>
    bool isReady;
    /// <summary>
    /// Set once the duel scene has been entered, so that another click doesn't spend a second turn.
    /// </summary>
    bool isFighting;

    public ControlShowInfoGroup groupInfo { get; private set; } = null!;
    /// <summary>The selected rival.</summary>
    public DataPlayerInGamePlay? dataCurrent { get; private set; }

    public AllDataGroupMem? AllGroupDataLadder => groupInfo.data;
    public DataLadderOfPlayer? DataLadderPlayer => AllGroupDataLadder?.pdt;
    /// <summary>
    /// Falls back to 0 while there is no group data.
    /// </summary>
    public int MyRank => DataLadderPlayer?.rk ?? 0;

    static GameManager Hub => GameManager.Instance;
    static DataPlayer Hero => Hub.currentDataPlayer!;
    static PopupManager Popups => PopupManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<LadderView>(v => v.Build());
        groupInfo = view.Group.Object.Add<ControlShowInfoGroup>();
        view.Leaders.Object.Add<ControlLadderLeaderBoard>(page => page.Ladder = this);
        view.Steps.Object.Add<ControlLadderPrize>(page => page.Ladder = this);
        view.Shop.Object.Add<ControlLadderShop>(page => page.Ladder = this);
        view.Window.BackButton.Clicked += Close;
        view.Rules.Clicked += OpenNotice;
        view.Group.Fight.Clicked += FightClick;
        view.Group.Turns.Clicked += BuyTurn;
        view.Group.Members.Picked += row =>
        {
            // A negative row is ignored: it changes neither the page nor the selection.
            if (row >= 0) SelectRowDashboard(row, row);
        };
    }

    // ---- window; the back key leads to its first page, then closes it

    bool IsMain => view.Window.Tabs!.Chosen == (int)LadderPage.Group;

    /// <summary>
    /// False while the window is open on any page but the group. ProcessBackButton then returns to
    /// the group page, from which the window can close.
    /// </summary>
    public override bool CanClose => !IsOpened || IsMain;
    public override void ProcessBackButton() => OpenMain();

    public override void Open()
    {
        if (isReady) base.Open();
    }

    public override void OpenPanelOnly()
    {
        if (isReady) base.OpenPanelOnly();
    }

    public void OpenMain() => view.Show(LadderPage.Group);
    public void OpenLeaderBoardLadder() => view.Show(LadderPage.Leaders);
    [PublicApi] public void OpenRewardLadderInfo() => view.Show(LadderPage.Steps);
    [PublicApi] public void OpenShopLadder() => view.Show(LadderPage.Shop);

    void ILocalized.OnLocalize()
    {
        // Without a loaded group there is nothing to write again in the new language.
        if (!isReady) return;
        groupInfo.Show();
        FillTurn();
        FillRightInfo();
        ShowTime();
    }

    // ---- group

    public void SelectRowDashboard(int viewIndex, int dataIndex)
    {
        OpenMain();
        groupInfo.SelectedRow(viewIndex, dataIndex);
        FillRightInfo();
    }

    void FillRightInfo()
    {
        if (groupInfo.Selected is not { } member) return;
        if (Hub.isTest) view.Group.OfferWin(WinWithoutFight);
        dataCurrent = member.dt;
        // The last argument says why the rival can't be fought. A defeated rival comes first, then
        // a season that hasn't begun; it is null when neither applies.
        groupInfo.ShowRival(member,
            groupInfo.IsDefeated(member) ? Text("beaten_already")
                : cooldownTimeEnd > 0 ? null
                : $"{Text("season_starts_in")} {getHoursString(Math.Max(0, cooldownTimeStart))}");
    }

    public void FillTurn() => view.Group.ShowTurns(Hero.NumberTurnLadderAvailable, WhyNoTurns);

    /// <summary>
    /// Clamped at zero, so that a season that is over leaves no time instead of a negative span.
    /// </summary>
    TimeSpan SeasonLeft => TimeSpan.FromSeconds(Math.Max(cooldownTimeEnd, 0));
    /// <summary>
    /// With 8 rivals remaining, 5.5 minutes left and 2 turns owned, only 5 fights fit, so 3 more
    /// turns are useful.
    /// </summary>
    int UsefulTurns => LadderTurns.UsefulTurns(groupInfo.RemainingRivals, Hero.NumberTurnLadderAvailable, SeasonLeft);
    /// <summary>
    /// Null exactly when more turns are useful. With 8 rivals, 2 turns and 90 seconds left, only
    /// one fight fits, so the time is the reason; with 2 rivals and 2 turns, the turns already
    /// suffice.
    /// </summary>
    string? WhyNoTurns => UsefulTurns > 0 ? null : groupInfo.RemainingRivals <= Hero.NumberTurnLadderAvailable ? Text("turns_for_everybody")
        : $"{Text("season_ends_in")} {CountdownSign.Write(SeasonLeft)}";

    /// <summary>Counts the selected rival as defeated, without a fight. For testers.</summary>
    void WinWithoutFight()
    {
        if (groupInfo.Selected is not { } member || groupInfo.IsDefeated(member) || Server is not { } server)
            return;
        server.UpdateWinLose(Record.Write(new WinLoseUpdate { id = Hero.GetPVPId(), did = member.dtl.id }), code =>
        {
            if (code != (int)ErrorCode.Success) return;
            // The win is counted even if the window has gone meanwhile; only loading the group
            // again needs the window.
            server.CountWin(member.dtl.id);
            if (!IsDestroyed) AskGroup();
        });
    }

    // ---- turns

    /// <summary>Sells turns. They expire with the season, so no more are sold than can be used until then.</summary>
    public void BuyTurn()
    {
        // The same limit decides whether the purchase opens and how many turns it offers. In the
        // other branch UsefulTurns is 0, so WhyNoTurns has a text.
        if (UsefulTurns is > 0 and var most)
            Popups.controlUiBuyTurn.Open(TypeResources.Resources, (int)TypeResourcesValue.Soul, LadderTurns.Price, 1, most, count =>
            {
                LadderTurns.Add(Hero, count);
                // The turns are added and saved in any case; only the display depends on the
                // window still existing.
                if (!IsDestroyed) FillTurn();
                LogEvent(FireBaseManager.Instance.EventBuyTurnLadder, Hero.lastSeasonLadder, count);
            }, timeLeft: () => SeasonLeft);
        else Popups.OpenNotification(WhyNoTurns!);
    }

    static void LogEvent(string what, params object[] values) => AnalyticManager.Instance.LogEventUserBehaviour(what, values);

    // ---- fight

    /// <summary>Starts the fight. A turn is spent once, and only if the fight can start.</summary>
    public void FightClick()
    {
        if (isFighting || dataCurrent is not { } rival) return;
        if (Hero.NumberTurnLadderAvailable < 1)
        {
            BuyTurn();
            return;
        }
        try
        {
            // The mode and the duel's data are set before Enter. The rank and the wins that
            // PracticeOf receives fall back to 0 if they are unknown.
            int arena = RandNumber.Random(0, ManagerPVPMode.countMapRandom);
            ModeManager.Instance.CurrentModePlay = TypeMode.Ladder;
            DataSceneManager.Instance.SaveDataPVP(arena, rival, LadderSteps.PracticeOf(groupInfo.Selected?.dtl.rk ?? 0, DataLadderPlayer?.wi ?? 0));
            // Throwing here skips the lines that spend and save the turn, and leads to the same
            // message as any other failure.
            if (!FightingControlMode.Enter()) throw new InvalidOperationException("There is no scene for duels.");
            isFighting = Hero.isPlayedPVP = true;
            Hero.SubTurnLadder();
            Hub.SaveDataToLocal();
            PopupNeeds.Instance.CoverMenu();
        }
        catch (Exception error)
        {
            Log.Error(error);
            Popups.OpenNotification(Text("error_anything"));
        }
    }

    public void OpenNotice()
    {
        Popups.UpdateInfo(UtilityGame.LadderRuleTitle, UtilityGame.Format(UtilityGame.LadderRule, LadderPole.WinsToRise, LadderPole.WinsToKeep), LineSpacing);
        Popups.OpenInfo();
    }
}
