using System.Collections;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>How a duel ends, and what it changes: the bets, the points, the record.</summary>
public partial class ManagerPVPMode
{
    const float MovedAfter = 0.75f;

    DataWinLosePVP? result;

    /// <summary>The wins in a row that this duel found.</summary>
    public int streakBefore { get; private set; }

    /// <param name="isEnemy">The other hero has lost.</param>
    public override void GameOver(bool isEnemy)
    {
        if (isGameFinished) return;
        isFinishGame = true;
        foreach (var clock in (string[])[nameof(TimeCountOver), nameof(UpdateHpWeaker), nameof(UpdateHpStronger)]) CancelTimer(clock);
        foreach (var hero in new[] { mController, eController! })
        {
            hero.FinishGamePlay();
            hero.DisableTag();
        }
        Finish(isEnemy);
    }

    protected override IEnumerator EffectFinishGame(bool isWin)
    {
        this.StartDelayMethod(MovedAfter, () =>
        {
            (isWin ? eController : mController)?.Mourn();
            if (!isWin) eController?.Cheer();
        });
        return base.EffectFinishGame(isWin);
    }

    protected override void BookWin()
    {
        UpdateWinLose(true);
        var all = GameCounter.Instance.allTimeCounterData;
        all.WinBetTimes = Math.Min(all.WinBetTimes, TotalTimePlay);
        GameCounter.Instance.SaveAllTimeCounterData();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCompletePVP, "TRUE");
    }

    protected override void BookLoss()
    {
        UpdateWinLose(false);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCompletePVP, "FALSE");
    }

    protected override void WinGame()
    {
        UtilityGame.PauseGame();
        ShowResult();
        LeaveRival();
    }

    protected override void LoseGame()
    {
        UtilityGame.PauseGame();
        mController.autoController.RemoveAI();
        SoundManager.Instance.PlayJingle("defeat");
        ShowResult();
        LeaveRival();
    }

    void ShowResult()
    {
        if (result != null) controlUIPVP?.UpdateWinLose(result);
    }

    /// <summary>The result covers the field: he isn't needed any more.</summary>
    protected void LeaveRival()
    {
        if (!eController) return;
        RemoveEnemy(eController);
        eController.Object.Destroy();
        (eController, eTransform) = (null, null);
    }

    // ---- what it changes

    /// <summary>Pays the bets and counts the duel, all in one go: whoever ends the game now finds either everything or nothing of it.</summary>
    public void UpdateWinLose(bool isWin)
    {
        if (isTryingHero || Hub.currentDataPlayer is not { } record) return;
        var bets = Hub.dataAccount.betData;
        var rules = Data.managerPvpData;
        (record.isPlayingBattlePVP, streakBefore) = (false, record.battleStreak);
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
        all.HighestElo = Math.Max(all.HighestElo, Math.Max(record.EloWeek, record.EloWeek + change));          // what he began the week with is his, too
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
            Take(TypeResourcesValue.Gold, (int)(ratio * goldBet));
            Take(TypeResourcesValue.Soul, (int)(ratio * soulBet));
        }
        Add(TypeResourcesValue.EventCoin, coins);
        LosePurse();                                       // what was in it has just been paid
        (record.goldBet, record.soulBet) = (0, 0);
        Hub.SaveDataToLocal();
        LogBet("Gold", goldBet);
        LogBet("Gem", soulBet);
        new FightEnd(TypeMode.PVPMode, isWin) { SoulBet = soulBet, GoldBet = goldBet }.Tell();
        UpdateDataEndBattleToServer();

        void LogBet(string what, int value) =>
            AnalyticManager.Instance.LogPVP($"Bet {what} {(isWin ? "Win" : "Lose")}", isWin ? value : (int)(Hub.dataPlayerCreated.RatioBetLose * value));
    }

    protected static void Add(TypeResourcesValue currency, int value)
    {
        if (value > 0) Wallet.AddResource(TypeResources.Resources, (int)currency, value, false);
    }

    /// <summary>As much of it as there is.</summary>
    static void Take(TypeResourcesValue currency, int value)
    {
        value = (int)Math.Min(value, currency == TypeResourcesValue.Gold ? Wallet.GetResourceGold() : Wallet.GetResourceSoul());
        if (value > 0) Wallet.SubResource(TypeResources.Resources, (int)currency, value, false);
    }

    /// <summary>Tells the far end how the hero stands now. What was paid here stays paid, whether it hears of it or not.</summary>
    public virtual void UpdateDataEndBattleToServer()
    {
        if (isTryingHero) return;
        var report = DuelReport.Take();
        report.rv = nameEnemy;
        ServerManager.Instance?.SendEndBattle(report, (er, _) =>
        {
            if (er == (int)ErrorCode.Time_Out) Log.Info("Send End Battle Time Out");
        }, true);
    }

    // ---- leaving

    /// <summary>To the next duel.</summary>
    public override void ReplayGame() => LeaveFor(ServerManager.isMaintain ? TypeEventScene.None : TypeEventScene.OpenPVP);

    /// <summary>Whoever ends the game in the middle of a duel keeps nothing of it; the next time he comes, it counts as lost.</summary>
    protected override void CreditRest() => LosePurse();
    protected override void KeepPurse() => SaveDataPlayerInGamePlay();
}
