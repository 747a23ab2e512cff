using System.Collections;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>The end of a duel, and its effect on bets, Elo points and records.</summary>
public partial class ManagerPVPMode
{
    const float ReactionDelay = 0.75f;

    DataWinLosePVP? result;

    /// <summary>The winning streak before this duel.</summary>
    public int streakBefore { get; private set; }

    /// <param name="isEnemy">True if the rival was defeated.</param>
    public override void GameOver(bool isEnemy)
    {
        if (isGameFinished) return;
        isFinishGame = true;
        foreach (var clock in (string[])[nameof(TimeCountOver), nameof(UpdateHpWeaker), nameof(UpdateHpStronger)])
            CancelTimer(clock);
        foreach (var hero in new[] { mController, eController! })
        {
            hero.FinishGamePlay();
            hero.DisableTag();
        }
        Finish(isEnemy);
    }

    protected override IEnumerator EffectFinishGame(bool isWin)
    {
        this.StartDelayMethod(ReactionDelay, () =>
        {
            (isWin ? eController : mController)?.Mourn();
            if (!isWin) eController?.Cheer();
        });
        return base.EffectFinishGame(isWin);
    }

    protected override void SaveWin()
    {
        UpdateWinLose(true);
        var all = GameCounter.Instance.allTimeCounterData;
        all.WinBetTimes = Math.Min(all.WinBetTimes, TotalTimePlay);
        GameCounter.Instance.SaveAllTimeCounterData();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCompletePVP, "TRUE");
    }

    protected override void SaveLoss()
    {
        UpdateWinLose(false);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCompletePVP, "FALSE");
    }

    protected override void WinGame()
    {
        UtilityGame.PauseGame();
        ShowResult();
        RemoveRival();
    }

    protected override void LoseGame()
    {
        UtilityGame.PauseGame();
        mController.autoController.RemoveAI();
        SoundManager.Instance.PlayJingle("defeat");
        ShowResult();
        RemoveRival();
    }

    void ShowResult()
    {
        if (result != null) controlUIPVP?.UpdateWinLose(result);
    }

    /// <summary>Removes the rival, who is hidden behind the result window.</summary>
    protected void RemoveRival()
    {
        if (!eController) return;
        RemoveEnemy(eController);
        eController.Object.Destroy();
        eController = null;
        eTransform = null;
    }

    // ---- bets and records

    /// <summary>Pays the bets and records the duel. Everything is saved together, so that closing the game can't save only a part of it.</summary>
    public void UpdateWinLose(bool isWin)
    {
        if (isTryingHero || Hub.currentDataPlayer is not { } record) return;
        var bets = Hub.dataAccount.betData;
        var rules = Data.managerPvpData;
        record.isPlayingBattlePVP = false;
        streakBefore = record.battleStreak;
        if (isWin)
        {
            bets.totalGoldBetWin += goldBet;
            bets.totalSoulBetWin += soulBet;
            record.battleWin++;
            record.battleStreak++;
        }
        else
        {
            bets.totalGoldBetLose += goldBet;
            bets.totalSoulBetLose += soulBet;
            record.battleLose++;
            record.battleStreak = 0;
        }
        int elo = isWin ? rules.eloWin : rules.eloLose, change = isWin ? elo : -elo;
        int streakPays = Math.Max(0, Math.Min(Math.Clamp(record.battleStreak / 2 + 1, 0, maxRewardWin), UtilityGame.MAX_SOUL_STREAK_WEEK - record.SoulStreak));
        int coins = GetValueResourcesCommon(TypeResourcesValue.EventCoin);
        result = new DataWinLosePVP(isWin, record.namePVP, record.Level, elo, Wallet.GetResourceGold(), goldBet, Wallet.GetResourceSoul(), soulBet,
            record.EloWeek + change, record.WinRating, record.BattleCount, record.battleStreak, streakPays, coins);
        record.EloLifeTime += change;
        var all = GameCounter.Instance.allTimeCounterData;
        // the points at the beginning of the week count as well
        all.HighestElo = Math.Max(all.HighestElo, Math.Max(record.EloWeek, record.EloWeek + change));
        record.EloWeek += change;
        all.HighestWinstreak = Math.Max(all.HighestWinstreak, record.battleStreak);
        if (isWin)
        {
            Add(TypeResourcesValue.Soul, soulBet);
            Add(TypeResourcesValue.Gold, goldBet);
            Add(TypeResourcesValue.Soul, streakPays);
            record.SoulStreak += streakPays;
        }
        else
        {
            float ratio = Hub.dataPlayerCreated.RatioBetLose;
            Subtract(TypeResourcesValue.Gold, (int)(ratio * goldBet));
            Subtract(TypeResourcesValue.Soul, (int)(ratio * soulBet));
        }
        Add(TypeResourcesValue.EventCoin, coins);
        LosePurse();                                       // its event coins were credited above
        (record.goldBet, record.soulBet) = (0, 0);
        Hub.SaveDataToLocal();
        LogBet("Gold", goldBet);
        LogBet("Gem", soulBet);
        new FightEnd(TypeMode.PVPMode, isWin) { SoulBet = soulBet, GoldBet = goldBet }.Report();
        UpdateDataEndBattleToServer();

        void LogBet(string what, int value) =>
            AnalyticManager.Instance.LogPVP($"Bet {what} {(isWin ? "Win" : "Lose")}", isWin ? value : (int)(Hub.dataPlayerCreated.RatioBetLose * value));
    }

    protected static void Add(TypeResourcesValue currency, int value)
    {
        if (value > 0) Wallet.AddResource(TypeResources.Resources, (int)currency, value, save: false);
    }

    /// <summary>Subtracts the value, or as much as the player has.</summary>
    static void Subtract(TypeResourcesValue currency, int value)
    {
        value = (int)Math.Min(value, currency == TypeResourcesValue.Gold ? Wallet.GetResourceGold() : Wallet.GetResourceSoul());
        if (value > 0) Wallet.SubResource(TypeResources.Resources, (int)currency, value, save: false);
    }

    /// <summary>Reports the hero's new record to the server. The bets stay paid if the report fails.</summary>
    public virtual void UpdateDataEndBattleToServer()
    {
        if (isTryingHero) return;
        ServerManager.Instance?.SendEndBattle(DuelReport.Create(), (er, _) =>
        {
            if (er == (int)ErrorCode.Time_Out) Log.Info("Send End Battle Time Out");
        }, isNoti: true);
    }

    // ---- leaving

    /// <summary>Returns to the menu of duels.</summary>
    public override void ReplayGame() => LeaveFor(ServerManager.isMaintain ? TypeEventScene.None : TypeEventScene.OpenPVP);

    /// <summary>Nothing is credited for a duel that was left. If the game is closed during a duel, it counts as lost at the next start.</summary>
    protected override void CreditRest() => LosePurse();
    protected override void AutoSave() => SaveDataPlayerInGamePlay();
}
