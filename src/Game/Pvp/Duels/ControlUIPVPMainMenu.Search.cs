using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Pvp;

// From the list through the gate to a rival, and on into the duel or back.
public sealed partial class ControlUIPVPMainMenu
{
    /// <summary>From this level on, counted from 0, heroes meet only each other.</summary>
    const int HighLevel = 100;
    /// <summary>Long enough to read who comes out.</summary>
    const float ReadyTime = 0.8f;

    /// <summary>The player has walked away from a rival: the next one is somebody else.</summary>
    bool isQuit;

    static void Count(string what) => AnalyticManager.Instance.LogPVP(what, 1);

    /// <summary>Only from where the button is, once; and not while the far end is closed.</summary>
    bool MayGo(TypePVPPopup from)
    {
        if (typePopup != from) return false;
        if (ServerManager.isMaintain) SetMaintain();
        return !ServerManager.isMaintain;
    }

    // ---- the gate

    void ShutGate(Action then)
    {
        controlPanelPvp.EnableFindEnemy();
        controlFinding.OnCloseGate();
        controlFinding.eventAnimFinishCloseGate = then;
    }

    void OpenGate(Action? then = null)
    {
        controlFinding.OnOpenGate();
        controlFinding.eventAnimFinishOpenGate = () =>
        {
            controlPanelPvp.DisableFindEnemy();
            then?.Invoke();
        };
    }

    // ---- looking for somebody

    public void OnClickFind()
    {
        Count("Click Find");
        if (!MayGo(TypePVPPopup.Leaderboard)) return;
        if (Record.isPlayingBattlePVP) PayForLeaving();
        else ShutGate(SeachingEnemy);
    }

    /// <summary>The game was ended in the middle of a duel: that one is lost, with all that lay on the table.</summary>
    void PayForLeaving()
    {
        float share = Hub.dataPlayerCreated.RatioBetLose;
        int gold = (int)(share * Record.goldBet), soul = (int)(share * Record.soulBet);
        Popups.OpenNotification(UtilityGame.Format(LeftDuel.HasBegun ? UtilityGame.KillAppPVP : Localize.GetLocalizedString("rival_left_standing"),
            Rules.eloLose, UtilityGame.ConvertKMT(gold), UtilityGame.ConvertKMT(soul)));
        Record.isPlayingBattlePVP = false;
        if (LeftDuel.HasBegun)
        {
            Record.battleQuit++;
            Record.battleStreak = 0;
            GameCounter.Instance.CountRow(TypeMode.PVPMode, isWin: false);
        }
        Record.EloLifeTime -= Rules.eloLose;
        Record.EloWeek -= Rules.eloLose;
        if (gold > 0) Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold, false);
        if (soul > 0) Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, soul, false);
        var bets = Hub.dataAccount.betData;
        bets.totalGoldBetLose += Record.goldBet;
        bets.totalSoulBetLose += Record.soulBet;
        Record.goldBet = Record.soulBet = 0;
        Hub.SaveDataToLocal();
        var report = DuelReport.Take();
        if (LeftDuel.HasBegun) report.rv = LeftDuel.Rival;
        Server.SendEndBattle(report, null, isNoti: false);
        controlLeaderBoard.UpdateUITopUser();
    }

    public void SeachingEnemy()
    {
        controlFinding.OnFindingGate();
        Search(isQuit);
    }

    /// <param name="forAnother">Not the one who was seen last.</param>
    void Search(bool forAnother) => Server.FindMatching(Record.GetPVPId(), (_, reply) =>
    {
        var rival = (ErrorCode?)reply?.er switch
        {
            ErrorCode.Success when Record.Level >= HighLevel || reply!.lv < HighLevel => reply,
            ErrorCode.Success or ErrorCode.None_Enemy => Hub.GetBotFindMatching(reply!.na),
            _ => null,
        };
        if (rival != null) isQuit = false;
        Meet(rival);
    }, forAnother ? controlVs.enemyData.data.n : "");

    /// <summary>The gate opens on whoever was found, or on the room that was there before.</summary>
    void Meet(FindMatchingData? rival)
    {
        if (IsGone) return;
        OnSearchingSuccess(rival);
        controlVs.ForgetFindNext();
        OpenGate(typePopup == TypePVPPopup.Vs ? view.Versus.Enter : null);
    }

    public void OnSearchingSuccess(FindMatchingData? rival)
    {
        if (rival == null) return;
        if (!controlVs.UpdateInfo(rival))
        {
            Popups.OpenNotification(Localize.GetLocalizedString("not_found"));
            return;
        }
        controlPanelPvp.DisableLeaderBoard();
        controlPanelPvp.EnableVs();
    }

    // ---- before the rival

    /// <summary>Somebody else, whoever it is.</summary>
    public void OnClickFindNext()
    {
        Count("Click FindNext");
        if (!MayGo(TypePVPPopup.Vs)) return;
        if (Record.battleStreak > 1)
            Popups.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString("another_rival_ends_row"), Record.battleStreak), FindNext, isYesNo: true);
        else FindNext();
    }

    void FindNext()
    {
        if (!MayGo(TypePVPPopup.Vs) || Lacks(TypeResourcesValue.Soul, controlVs.SoulFindNext) || !controlVs.OnFindNext(FindNext)) return;
        SetFindNext();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPVPFindOpponent);
    }

    void SetFindNext() => ShutGate(() =>
    {
        controlFinding.OnFindingGate();
        Search(forAnother: true);
    });

    /// <summary>Who has too little is offered the rest.</summary>
    static bool Lacks(TypeResourcesValue coin, int price)
    {
        long missing = price - Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
        if (missing > 0) Popups.OpenBuyItems(TypeResources.Resources, coin, (int)missing);
        return missing > 0;
    }

    public void OnClickFight()
    {
        Count("Click Fight");
        if (!MayGo(TypePVPPopup.Vs) || Lacks(TypeResourcesValue.Stamina, StaminaNeedPlayPVP)) return;
        Hub.SubStatmina(StaminaNeedPlayPVP);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
        ShutGate(() =>
        {
            controlFinding.OnReadyForBattle();
            After(ReadyTime, controlVs.StartPlayPVP);
        });
    }

    public void OnClickBackVs()
    {
        if (MayGo(TypePVPPopup.Vs)) controlVs.OnClickBackVs(OnBackVsPVP);
    }

    void OnBackVsPVP()
    {
        isQuit = true;
        AnalyticManager.Instance.LogEventUserBehaviour("PVP_PlayPVP_Back");
        ShutGate(() =>
        {
            Count("Click Back Vs");
            controlPanelPvp.DisableVs();
            controlPanelPvp.EnableLeaderBoard();
            controlLeaderBoard.UpdateUITopUser();
            OpenGate();
        });
    }
}
