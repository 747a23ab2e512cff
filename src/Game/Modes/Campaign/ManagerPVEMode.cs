using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Modes;

/// <summary>A campaign stage. It is won when every enemy of the spawn plan is defeated within the time limit.</summary>
public partial class ManagerPVEMode : ManagerStageMode
{
    /// <summary>Change of the enemy stats when the hero repeats the stage that he has lost last.</summary>
    const float LostStageBuff = -0.1f;

    /// <summary>Seconds that must be left for three stars, and for two.</summary>
    public int timeTo3Star, timeTo2Star;

    protected override TypeMode Mode => TypeMode.PVEMode;
    protected MapLevel Level => MapLevelManager.Instance.GetDataStageRaw(mapId, stageId);
    /// <summary>Enemies and time limits of the match.</summary>
    protected virtual SpawnPoint Plan => Level;
    public virtual int RecommendedPower => StagePower.Of(typeMap, mapId, stageId);
    protected int StageKey => MapLevelManager.KeyOf(typeMap, mapId, stageId);
    int GlobalStage => mapId * UtilityGame.MAX_STAGE_IN_MAP + stageId;

    // ---- setup

    protected override void OnCreate()
    {
        BuffMultiStatsEnemy = LostStage == MapLevelManager.KeyOf(SceneData.typeLevelMap, SceneData.mapId, SceneData.stageId) ? LostStageBuff : 0;
        base.OnCreate();
    }

    protected override void LoadSceneData()
    {
        var set = SceneData;
        typeMap = set.typeLevelMap;
        mapId = set.mapId;
        stageId = set.stageId;
        ratioExp = Math.Max(1, set.ratioExp);
        ratioGold = Math.Max(1, set.ratioGold);
        rateDropEventCoin = set.rateDropEventCoin;
        var level = Plan;
        SoundManager.bgmAudio = level.bgAudio;
        SoundManager.Instance.PlayAudioBGM();
        objMap = set.map;
        dataHero = set.dataPlayer ?? new();
        listSpawnPoint = level.ListDataSpawnEnemy;
        dataPowerUp = [.. set.dataPowerUp];
        timeToFinish = level.timeInMap;
        timeTo3Star = level.time3Star;
        timeTo2Star = level.time2Star;
        LoadBonus();
    }

    /// <summary>Loads the bonus for a win and the best time so far.</summary>
    protected virtual void LoadBonus()
    {
        var difficulty = GetGameDifficult();
        (bonusGold, bonusEXP) = ((int)(Level.rwGold * difficulty.gold), (int)(Level.rwExp * difficulty.exp));
        bestTime = StoredBestTime;
    }

    protected override void InitMap()
    {
        base.InitMap();
        bonusSoul = 0;
        typeGameOver = TypeGameOver.HealthOver;
        InitItemDropOnPVE();
    }

    protected override void UpdateUI()
    {
        SetAutoStateMode();
        base.UpdateUI();
        this.StartDelayMethod(0.1f, TryEnableAuto);
    }

    public void TryEnableAuto()
    {
        if (Hub.IsActiveAutoMode) controlUI.EnableAutoMode();
    }

    protected override void OnStart()
    {
        base.OnStart();
        After(1, TimeCountOver, every: 1);
        StartAnalyticMode();
    }

    protected virtual void StartAnalyticMode() => Statistics.LogScenceTitle($"Game state {typeMap} {mapId}-{stageId}");

    // ---- the clock

    public void TimeCountOver()
    {
        if (!isFinishGame) TotalTimePlay++;
        int left = Math.Max(timeToFinish - TotalTimePlay, 0);
        controlUI.SetTimeOverState(left / 60, left % 60);
        controlUI.ShowAutoRemainingTime(UnchargedAutoTime);
        if (left > 0 || isFinishGame) return;
        typeGameOver = TypeGameOver.TimeOver;
        isFinishGame = true;
        mController.FinishGamePlay();
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Defeat);
        ShowEnd();
        canBackToMenu = true;
    }

    // ---- the course of the fight

    public override void CheckTotalEnemy()
    {
        if (--totalEnemy <= 0) CheckToWin();
    }

    public override void GameOver(bool isEnemy)
    {
        if (isFinishGame) return;
        SaveDataPlayerInGamePlay();
        typeGameOver = TypeGameOver.HealthOver;
        base.GameOver(isEnemy: false);
    }

    /// <summary>Returns the number of stars for a win at this moment.</summary>
    public int GetStar() => FightRules.Stars(timeToFinish - TotalTimePlay, timeTo3Star, timeTo2Star);
}
