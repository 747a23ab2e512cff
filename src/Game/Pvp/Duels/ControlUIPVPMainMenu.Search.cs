using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Pvp;

// The search for a rival, from the leaderboard to the duel or back.
public sealed partial class ControlUIPVPMainMenu
{
    /// <summary>Heroes below this level, counted from 0, never meet rivals above it.</summary>
    const int HighLevel = 100;
    /// <summary>Seconds for which the gate shows that the duel is ready.</summary>
    const float ReadyTime = 0.8f;

    /// <summary>True if the player has left a rival: the next search excludes him.</summary>
    bool isQuit;

    static void Count(string what) => AnalyticManager.Instance.LogPVP(what, 1);

    /// <summary>Whether a button may act: only in its own view, and not while the server is in maintenance.</summary>
    bool CanAct(TypePVPPopup from)
    {
        if (typePopup != from) return false;
        if (ServerManager.isMaintain) SetMaintain();
        return !ServerManager.isMaintain;
    }

    // ---- gate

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

    // ---- search

    public void OnClickFind()
    {
        Count("Click Find");
        if (!CanAct(TypePVPPopup.Leaderboard)) return;
        if (PayForLeaving()) controlLeaderBoard.UpdateUITopUser();
        else ShutGate(SeachingEnemy);
    }

    /// <summary>Charges a duel during which the game was closed: it counts as lost, with the bets. A rival who was left before the duel costs the same
    /// points. All heroes share one purse, so the bets of other heroes are charged too, before their money can be spent. Returns false if there is nothing to
    /// charge.</summary>
    internal static bool PayForLeaving()
    {
        bool hasLeft = Hub.currentDataPlayer is { isPlayingBattlePVP: true };
        int gold = 0, soul = 0;
        foreach (var slot in Hub.dataPlayerCreated.listPlayerCreated)
            if (slot.dataPlayer is { isPlayingBattlePVP: true } record) PayBets(record, ref gold, ref soul);
        if (!hasLeft && gold == 0 && soul == 0) return false;
        if (gold > 0) Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold, save: false);
        if (soul > 0) Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, soul, save: false);
        if (hasLeft)
        {
            Record.isPlayingBattlePVP = false;
            if (LeftDuel.HasBegun)
            {
                Record.battleQuit++;
                Record.battleStreak = 0;
                GameCounter.Instance.UpdateWinStreak(TypeMode.PVPMode, isWin: false);
            }
            Record.EloLifeTime -= Rules.eloLose;
            Record.EloWeek -= Rules.eloLose;
        }
        Hub.SaveDataToLocalAllSlot();
        if (hasLeft) ServerManager.Instance?.ResendDuel();
        Popups.OpenNotification(UtilityGame.Format(hasLeft && !LeftDuel.HasBegun ? Localize.GetLocalizedString("rival_left_standing") : UtilityGame.KillAppPVP,
            hasLeft ? Rules.eloLose : 0, UtilityGame.ConvertKMT(gold), UtilityGame.ConvertKMT(soul)));
        return true;
    }

    static void PayBets(DataPlayer record, ref int gold, ref int soul)
    {
        float share = Hub.dataPlayerCreated.RatioBetLose;
        gold += (int)(share * record.goldBet);
        soul += (int)(share * record.soulBet);
        Hub.dataAccount.betData.totalGoldBetLose += record.goldBet;
        Hub.dataAccount.betData.totalSoulBetLose += record.soulBet;
        record.goldBet = record.soulBet = 0;
    }

    public void SeachingEnemy()
    {
        controlFinding.OnFindingGate();
        Search(isQuit);
    }

    /// <param name="forAnother">Excludes the last rival.</param>
    void Search(bool forAnother) => Server.FindMatching(Record.GetPVPId(), (_, reply) =>
    {
        var rival = (ErrorCode?)reply?.er switch
        {
            ErrorCode.Success when Record.Level >= HighLevel || reply!.lv < HighLevel => reply,
            ErrorCode.Success or ErrorCode.None_Enemy => Hub.GetBotFindMatching(reply!.na),
            _ => null,
        };
        if (rival != null) isQuit = false;
        ShowRival(rival);
    }, forAnother ? controlVs.enemyData.data.n : "");

    /// <summary>Shows the rival and opens the gate. If none was found, the previous view appears.</summary>
    void ShowRival(FindMatchingData? rival)
    {
        if (IsDestroyed) return;
        OnSearchingSuccess(rival);
        controlVs.ForgetFindNext();
        OpenGate(typePopup == TypePVPPopup.Vs ? view.Versus.PlayEntrance : null);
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

    // ---- view of the rival

    /// <summary>Searches for another rival. If this ends a winning streak, the player is asked first.</summary>
    public void OnClickFindNext()
    {
        Count("Click FindNext");
        if (!CanAct(TypePVPPopup.Vs)) return;
        if (Record.battleStreak > 1)
            Popups.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString("another_rival_ends_row"), Record.battleStreak), FindNext, isYesNo: true);
        else FindNext();
    }

    void FindNext()
    {
        if (!CanAct(TypePVPPopup.Vs) || OfferIfMissing(TypeResourcesValue.Soul, controlVs.SoulFindNext) || !controlVs.OnFindNext(FindNext))
            return;
        SetFindNext();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPVPFindOpponent);
    }

    void SetFindNext() => ShutGate(() =>
    {
        controlFinding.OnFindingGate();
        Search(forAnother: true);
    });

    /// <summary>Returns true if the player can't pay the price. Then he is offered what he lacks.</summary>
    static bool OfferIfMissing(TypeResourcesValue coin, int price)
    {
        long missing = price - Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
        if (missing > 0) Popups.OpenBuyItems(TypeResources.Resources, coin, (int)missing);
        return missing > 0;
    }

    public void OnClickFight()
    {
        Count("Click Fight");
        if (!CanAct(TypePVPPopup.Vs) || OfferIfMissing(TypeResourcesValue.Stamina, StaminaNeedPlayPVP))
            return;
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
        if (CanAct(TypePVPPopup.Vs)) controlVs.OnClickBackVs(OnBackVsPVP);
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
