using System.Collections;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>The end of a campaign stage: rewards after a win, and revival after a defeat.</summary>
public partial class ManagerPVEMode
{
    /// <summary>Number of paid revivals: after a timeout, and after a defeat by enemies.</summary>
    int reviveGemTime, reviveGemOver;
    /// <summary>Seconds that the revivals have given back.</summary>
    int timeGivenBack;
    bool isNewBest;

    public bool canReviveGemTime => reviveGemTime == 0;
    public bool canReviveGemOver => reviveGemOver == 0;
    /// <summary>Seconds that count for leaderboards and records. Time that a revival gave back is included.</summary>
    int TimeTaken => TotalTimePlay + timeGivenBack;
    bool CanRevive => typeGameOver == TypeGameOver.TimeOver ? canReviveGemTime : canReviveGemOver;

    protected override void SaveWin()
    {
        base.SaveWin();
        int stars = GetStar();
        var level = Level;
        var difficulty = GetGameDifficult();
        (bonusEXP, bonusGold) = (FightRules.StageBonus(level.rwExp, difficulty.exp, stars), FightRules.StageBonus(level.rwGold, difficulty.gold, stars));
        UpdateBestTime();
        RecordWin(stars);
        SaveBonusPlayer();
        new FightEnd(TypeMode.PVEMode, IsWin: true) { Score = (RankType.Campaign, TimeTaken, StageKey) }.Report();
    }

    protected override void WinGame()
    {
        ShowResult(GetStar());
        controlUI.OpenWinLoseDialog();
        ShowRate(stageId);
        Run(AnnounceProgress());
        ShowAdmod();
    }

    /// <summary>Waits until the player has seen the stars, then shows level-ups and a newly unlocked hero.</summary>
    IEnumerator AnnounceProgress()
    {
        const float looks = 1.5f;
        yield return Wait.RealSeconds(looks);
        Hub.CheckLevelUp(() => { if (!IsDestroyed) Run(AnnounceUnlockedHero()); });         // the player may have left meanwhile
    }

    protected void ShowResult(int stars)
    {
        UtilityGame.PauseGame();
        controlUI.SetValueWinLose(new DataWinLosePVE(isWinGame, stars, TimeTaken, bestTime) { IsNewBest = isNewBest });
    }

    public void UpdateBestTime()
    {
        isNewBest = TimeTaken < bestTime;                  // the first time beats none
        if (bestTime == 0 || isNewBest) bestTime = TimeTaken;
    }

    /// <summary>Credits the purse. The defeat isn't recorded yet, because the player may still pay for a revival.</summary>
    protected override void SaveLoss()
    {
        base.SaveLoss();
        PayPurse();
    }

    protected override void LoseGame()
    {
        ShowResult(0);
        if (!CanRevive || !ShowContinue()) ShowLoseGame();
    }

    // ---- revival

    bool ShowContinue()
    {
        var note = Localize.GetLocalizedString(typeGameOver == TypeGameOver.TimeOver ? "revive_time_over" : "revive_game_over");
        return controlUI.OpenContinue(note, CanRevive, byVideo: false, GetValueRevive());
    }

    public int GetValueReviveTimeOver() => Data.GetDataRevive(GlobalStage).timeOverRevive;
    public int GetValuelReviveGameOver() => Data.GetDataRevive(GlobalStage).gameOverRevive;
    public int GetValueRevive() => typeGameOver == TypeGameOver.TimeOver ? GetValueReviveTimeOver() : GetValuelReviveGameOver();

    public override void NoRevive() => ShowLoseGame();

    /// <summary>Switches auto-play off after a defeat, so that the player decides what follows.</summary>
    static void EndAuto() => Hub.isActivedAutoAttack = Hub.isActivedAutoSkill = false;

    /// <summary>Makes the defeat final. There is no bonus, but the player keeps the purse and the experience.</summary>
    void ShowLoseGame()
    {
        (bonusGold, bonusEXP) = (0, 0);
        if (Hub.isActivedAutoAttack) EndAuto();
        RecordLoss();
        SaveBonusPlayer();
        SoundManager.Instance.PlayJingle("defeat");
        controlUI.OpenWinLoseDialog();
        Hub.CheckLevelUp();
    }

    /// <summary>Leaving the match instead of answering the offer of a revival counts as a defeat.</summary>
    protected override void CreditRest()
    {
        if (isFinishGame && !isWinGame && !isCredited) RecordLoss();
        base.CreditRest();
    }

    public override void RevivePlayer()
    {
        if (!isFinishGame || isWinGame || !CanRevive) return;
        int price = GetValueRevive();
        if (!CanPay(TypeResourcesValue.Soul, price))
        {
            BuySoulRevival((int)(price - ResourcesUtil.Instance.GetResourceSoul()));
            return;
        }
        EndAuto();
        controlUI.CheckAuto();
        Statistics.LogRevivePVE(typeGameOver, mapId, stageId);
        UtilityGame.UnPauseGame();
        var back = Data.dataReviveValue;
        bool time = typeGameOver == TypeGameOver.TimeOver;
        int before = TotalTimePlay;
        TotalTimePlay -= time ? back.timeOverTimeRevive : back.gameOverTimeRevive;
        timeGivenBack += before - TotalTimePlay;
        if (time)
        {
            reviveGemTime++;
            RevivePlayerTimeOver(price);
        }
        else
        {
            reviveGemOver++;
            RevivePlayerGameOver(price);
        }
        ResumeAfterDefeat();
        typeGameOver = TypeGameOver.HealthOver;
        controlUI.ShowBloodHurt(false);
        if (totalEnemy <= 0) CheckToWin();                 // the last enemy may have died just after the hero
    }

    // ---- after the result

    public override TypeEventScene EntryWindow => TypeEventScene.OpenMap;

    /// <summary>Starts the same stage again, for its price in stamina.</summary>
    public override void ReplayGame()
    {
        if (isLockChange) return;
        int stamina = Level.stamina;
        if (!CanPay(TypeResourcesValue.Stamina, stamina))
        {
            PopupManager.Instance.OfferMissing(TypeResourcesValue.Stamina, stamina);
            return;
        }
        BeginToLeave();
        CreditRest();
        Hub.SubStatmina(stamina);
        SaveDataPlayerInGamePlay();
        MapLevelManager.Instance.StartMapLevel(typeMap, mapId, stageId, powerUps: false);
        controlUI.TurnOnLoading();
    }

    /// <summary>Returns to the map; after a win it opens the next stage.</summary>
    public virtual void NextToMap()
    {
        if (!BeginToLeave()) return;
        CreditRest();
        SceneManager.Instance.eventChangeScene = isWinGame ? TypeEventScene.OpenStage : TypeEventScene.OpenMap;
        LoadMenu();
    }

    /// <summary>Returns to the map of this stage.</summary>
    public void BackToMap() => LeaveFor(TypeEventScene.OpenMap);
    public override void BackFromEnd() => BackToMap();
    public void OpenAccessories() => LeaveFor(TypeEventScene.OpenAccessories);
    public void OpenUpgradeChar() => LeaveFor(TypeEventScene.OpenUpdateChar);
    public void OpenUpgradeSkill() => LeaveFor(TypeEventScene.OpenUpgradeSkill);

    public override void OnClickGift()
    {
        if (isLockChange || isClaimGift || Data.listDataVideoRewardInGame is not { } rows || GlobalStage >= rows.Count)
            return;
        controlUI.OpenBonus(rows[GlobalStage].itemRangeAndRates);
    }
}
