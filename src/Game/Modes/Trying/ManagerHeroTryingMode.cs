/*
 * Plays one stage described by SceneData with the hero that SceneData supplies. LoadSceneData
 * picks the tutorial map or the chosen stage and sets Hub.isTryingHero, which stays set until
 * BackMenu clears it. Both the last enemy's fall and GameOver go through CheckToWin, which ends
 * the match as not won. LoseGame then opens the dialog or, in the tutorial, runs a closing
 * sequence that leaves by itself. Buying, replaying and that sequence share BackMenu as their
 * exit.
 */
using System.Collections;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>A trial of a preset hero on a single stage without a time limit. The tutorial match runs here, too. Nothing of it is saved.</summary>
public sealed class ManagerHeroTryingMode : ManagerStageMode
{
    const float FadeTime = 3, ReadTime = 4;

    protected override TypeMode Mode => TypeMode.TryingHero;
    public override int GetDifficultId() => 0;
    static bool IsTutorial => SceneData.isTutorialTryHero;

    /// <summary>
    /// Null outside the tutorial and also when the list is null or empty; otherwise the first
    /// entry.
    /// </summary>
    public override DataLevelConfig? TutorialBoss => IsTutorial && Data.dataBossTutorials is [var levels, ..] ? levels : null;

    protected override void LoadSceneData()
    {
        Hub.isTryingHero = true;
        var set = SceneData;
        typeMap = set.typeLevelMap;
        mapId = set.mapId;
        stageId = set.stageId;
        var maps = MapLevelManager.Instance;
        var level = IsTutorial ? maps.mapTryHeroTutorials[maps.TutorialMap] : maps.GetDataStageRaw(mapId, stageId);
        objMap = IsTutorial ? DataSceneManager.MapPath(maps.TutorialMap) : set.mapTryHero;
        // A stage with no music of its own, null or empty, takes that of stage 0 on map 0.
        SoundManager.bgmAudio = level.bgAudio is { Length: > 0 } own ? own : maps.GetDataStageRaw(0, 0).bgAudio;
        SoundManager.Instance.PlayAudioBGM();
        // Must come before the next line, which reads the dataPlayer of the same scene data.
        set.SetDataPlayer(true);
        dataHero = set.dataPlayer!;
        listSpawnPoint = level.ListDataSpawnEnemy;
    }

    /// <summary>Trials have no auto-play, so that the player gets to know the hero.</summary>
    protected override void UpdateUI()
    {
        base.UpdateUI();
        mController.autoController.SetAutoPlayer(false);
        controlUI.DisableAutoMode();
    }

    protected override void OnStart()
    {
        base.OnStart();
        AnalyticManager.Instance.LogScenceTitle("Trying Hero " + dataHero.h);
    }

    // ---- end of the trial, which is neither won nor lost

    public override void CheckTotalEnemy()
    {
        if (--totalEnemy <= 0) CheckToWin();
    }

    public override void CheckToWin()
    {
        if (!isFinishGame) Finish(isWin: false);
    }

    public override void GameOver(bool isEnemy) => CheckToWin();

    /// <summary>
    /// Ignores isWin, which is false even after a full clear, and goes by the enemies left instead.
    /// </summary>
    protected override bool CheersAtEnd(bool isWin) => totalEnemy <= 0;

    protected override void LoseGame() => OpenNotiFinishTryHero();

    void OpenNotiFinishTryHero()
    {
        if (!IsTutorial)
        {
            controlUI.OpenWinLoseDialog();
            return;
        }
        // Once the flags below are switched, IsTutorial is false, so TutorialBoss gives null and a
        // further call would open the dialog.
        Run(PlayEffectFinishTutorial());
        (SceneData.finishTutorialTryHero, SceneData.isTutorialTryHero) = (true, false);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCompleteFirstTutorials);
    }

    /// <summary>Fades the picture of the tutorial match out, shows a text, and leaves.</summary>
    IEnumerator PlayEffectFinishTutorial()
    {
        for (float t = 0; t < FadeTime; t += Time.Delta)
        {
            // The share rises from 0 and stays below 1: after 1.5 of the 3 seconds it is 0.5.
            controlUI.ShowTrialFade(t / FadeTime);
            yield return Wait.FrameEnd;
        }
        controlUI.ShowTrialMessage(CheersAtEnd(isWin: false));
        // Input is checked before the first wait too, so a key already held skips the text at
        // once.
        for (float t = 0; t < ReadTime && Stage.Service<Input>() is { AnyKeyPressed: false, PointerPressed: false }; t += Time.Delta)
            yield return null;
        BackMenu();
    }

    public void BuyHero()
    {
        if (isLockChange) return;
        SceneData.buyTryHero = true;
        BackMenu();
    }

    public override void BackMenu()
    {
        // If leaving is refused, no flag changes and no scene is loaded.
        if (!BeginToLeave()) return;
        UtilityGame.UnPauseGame();
        controlUI.TurnOnLoading();
        controlUI.CloseWinLoseDialog();
        SceneData.finishTryHero = true;
        // Also needed when the player leaves before the tutorial match ends, as
        // OpenNotiFinishTryHero hasn't cleared it then.
        SceneData.isTutorialTryHero = false;
        Hub.isTryingHero = false;
        SceneManager.Instance.LoadScence(NameScene.SelectCharacter, SysnScene: true);
    }

    public override void ReplayGame() => BackMenu();

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (!Stage.IsQuitting) ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
    }
}
