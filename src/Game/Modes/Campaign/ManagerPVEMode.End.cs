using System.Collections;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>What a stage pays when it is won, and what can be done when it is lost.</summary>
public partial class ManagerPVEMode
{
    /// <summary>How often he has paid to go on, after his time was up and after a defeat.</summary>
    int reviveGemTime, reviveGemOver;
    /// <summary>Seconds that he has got for it.</summary>
    int timeGivenBack;

    public bool canReviveGemTime => reviveGemTime == 0;
    public bool canReviveGemOver => reviveGemOver == 0;
    /// <summary>The seconds that rankings and records count: paying makes nobody faster.</summary>
    int TimeTaken => TotalTimePlay + timeGivenBack;
    bool CanRevive => typeGameOver == TypeGameOver.TimeOver ? canReviveGemTime : canReviveGemOver;

    protected override void BookWin()
    {
        base.BookWin();
        int stars = GetStar();
        var (level, difficulty) = (Level, GetGameDifficult());
        (bonusEXP, bonusGold) = (FightRules.StageBonus(level.rwExp, difficulty.exp, stars), FightRules.StageBonus(level.rwGold, difficulty.gold, stars));
        UpdateBestTime();
        RecordWin(stars);
        SaveBonusPlayer();
        new FightEnd(TypeMode.PVEMode, true) { Score = (RankType.Campaign, TimeTaken, StageKey) }.Tell();
    }

    protected override void WinGame()
    {
        ShowResult(GetStar());
        controlUI.OpenWinLoseDialog();
        ShowRate(stageId);
        Run(Grow());
        ShowAdmod();
    }

    /// <summary>First he sees his stars.</summary>
    IEnumerator Grow()
    {
        const float looks = 1.5f;
        yield return Wait.RealSeconds(looks);
        Hub.CheckLevelUp(() => { if (!IsGone) Run(MeetHero()); });         // he may have gone on meanwhile
    }

    protected void ShowResult(int stars)
    {
        UtilityGame.PauseGame();
        controlUI.SetValueWinLose(new DataWinLosePVE(isWinGame, stars, TimeTaken, bestTime));
    }

    public void UpdateBestTime()
    {
        if (bestTime == 0 || TimeTaken < bestTime) bestTime = TimeTaken;
    }

    /// <summary>He may go on. What he has found until now is his in any case.</summary>
    protected override void BookLoss()
    {
        base.BookLoss();
        PayPurse();
    }

    protected override void LoseGame()
    {
        ShowResult(0);
        if (!CanRevive || !ShowContinue()) ShowLoseGame();
    }

    // ---- going on

    bool ShowContinue()
    {
        var note = Localize.GetLocalizedString(typeGameOver == TypeGameOver.TimeOver ? "revive_time_over" : "revive_game_over");
        return controlUI.OpenContinue(note, CanRevive, false, GetValueRevive());
    }

    public int GetValueReviveTimeOver() => Data.GetDataRevive(GlobalStage).timeOverRevive;
    public int GetValuelReviveGameOver() => Data.GetDataRevive(GlobalStage).gameOverRevive;
    public int GetValueRevive() => typeGameOver == TypeGameOver.TimeOver ? GetValueReviveTimeOver() : GetValuelReviveGameOver();

    public override void NoRevive() => ShowLoseGame();

    /// <summary>Auto has had its try: now the player is asked.</summary>
    static void EndAuto() => Hub.isActivedAutoAttack = Hub.isActivedAutoSkill = false;

    /// <summary>The defeat is final. A lost stage pays no bonus. What he picked up and learnt on the way stays his.</summary>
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

    /// <summary>Who leaves in place of an answer has lost.</summary>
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
        GoOn();
        typeGameOver = TypeGameOver.HealthOver;
        controlUI.ShowBloodHurt(false);
        if (totalEnemy <= 0) CheckToWin();                 // the last of them fell just after him
    }

    // ---- after the result

    public override TypeEventScene Door => TypeEventScene.OpenMap;

    /// <summary>The same stage once more, for its tea.</summary>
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
        MapLevelManager.Instance.StartMapLevel(typeMap, mapId, stageId, false);
        controlUI.TurnOnLoading();
    }

    /// <summary>Back to the map; after a win to the next stage.</summary>
    public virtual void NextToMap()
    {
        if (!BeginToLeave()) return;
        CreditRest();
        SceneManager.Instance.eventChangeScene = isWinGame ? TypeEventScene.OpenStage : TypeEventScene.OpenMap;
        LoadMenu();
    }

    /// <summary>To the land of this stage, won or lost.</summary>
    public void BackToMap() => LeaveFor(TypeEventScene.OpenMap);
    public override void BackFromEnd() => BackToMap();
    public void OpenAccessories() => LeaveFor(TypeEventScene.OpenAccessories);
    public void OpenUpgradeChar() => LeaveFor(TypeEventScene.OpenUpdateChar);
    public void OpenUpgradeSkill() => LeaveFor(TypeEventScene.OpenUpgradeSkill);

    public override void OnClickGift()
    {
        if (isLockChange || isClaimGift || Data.listDataVideoRewardInGame is not { } rows || GlobalStage >= rows.Count) return;
        controlUI.OpenBonus(rows[GlobalStage].itemRangeAndRates);
    }
}
