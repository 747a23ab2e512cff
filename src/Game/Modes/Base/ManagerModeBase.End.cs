using System.Collections;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>The end of a match, and the ways to leave it. The first decision is final: later wins and defeats are ignored.</summary>
public abstract partial class ManagerModeBase
{
    const float SlowScale = 0.2f, SlowTime = 0.5f, WinDelay = 4, LossDelay = 2, CheerSeconds = 1.4f, MaxEnemyWait = 3;

    /// <summary>Wins the match, unless it is decided already.</summary>
    public virtual void CheckToWin()
    {
        if (!isFinishGame) Finish(isWin: true);
    }

    /// <summary>Called when a hero is defeated. The match is lost, unless it is decided already.</summary>
    public virtual void GameOver(bool isEnemy)
    {
        if (isFinishGame) return;
        mController.FinishGamePlay();
        Finish(isWin: false);
    }

    protected void Finish(bool isWin)
    {
        StopSequences();
        isWinGame = isWin;
        if (isWin) mController.HasWon = true;
        Run(EffectFinishGame(isWin));
    }

    /// <summary>Closing scene: the last hit in slow motion, then the result. The result is saved before it is shown.</summary>
    protected virtual IEnumerator EffectFinishGame(bool isWin)
    {
        PopupManager.Instance.CloseAllPopups();
        controlUI.LockTouch(locked: true);
        isFinishGame = true;
        UtilityGame.SetTimeScale(SlowScale);
        yield return Wait.FrameEnd;                        // enemies that have just died drop their items first
        SaveResult();
        yield return Wait.Seconds(SlowTime);
        UtilityGame.SetTimeScale(1);
        controlUI.LockTouch(locked: false);
        FlyPickupsToHero();
        bool isGlad = CheersAtEnd(isWin);
        SoundManager.Instance.PlayAudioSE(isGlad ? TypeSoundSE.Victory : TypeSoundSE.Defeat);
        if (isGlad) SoundManager.Instance.PlayJingle("victory");
        if (isGlad && !isWin) mController.Cheer();
        yield return Wait.Seconds(isWin ? WinDelay - CheerSeconds : LossDelay);
        if (isWin)
        {
            mController.Cheer();
            yield return Wait.Seconds(CheerSeconds);
            // wait for dying enemies to disappear
            for (double latest = Time.Now + MaxEnemyWait; Time.Now < latest && Stage.FindAll<Ai.EnemyController>().Any();)
                yield return null;
        }
        ShowEnd();
        mController.FinishGamePlay();
        canBackToMenu = true;
    }

    /// <summary>Whether the hero cheers and the victory music plays.</summary>
    protected virtual bool CheersAtEnd(bool isWin) => isWin;

    /// <summary>Saves what the win or defeat brings about: rewards, records, counters. Called before anything of it is shown.</summary>
    protected virtual void SaveWin() => SubAutoTime();
    protected virtual void SaveLoss() => SubAutoTime();

    /// <summary>Shows the result and the rewards, which are saved by then.</summary>
    protected virtual void WinGame() { }
    protected virtual void LoseGame() { }

    /// <summary>Saves the result and its consequences, once, as soon as the match is decided. Leaving or closing the game afterwards changes nothing.</summary>
    protected void SaveResult()
    {
        if (isResultSaved || isTryingHero) return;
        isResultSaved = true;
        CreditPickups();
        if (isWinGame) SaveWin(); else SaveLoss();
    }

    protected void ShowEnd()
    {
        SaveResult();
        CollectPickups();
        if (isCredited) PayPurse();                        // pickups may have dropped after the payout
        if (isWinGame) WinGame(); else LoseGame();
    }

    /// <summary>Saves everything before the match is left or the game is closed: the result, if the match is decided, and the pickups.</summary>
    protected void SaveBeforeLeaving()
    {
        if (isFinishGame)
        {
            SaveResult();
            CreditPickups();                                 // pickups may have dropped after the result was saved
        }
        CreditRest();
    }

    // ---- revival

    /// <summary>Resumes the match after a defeat.</summary>
    protected void ResumeAfterDefeat() => isFinishGame = canBackToMenu = isResultSaved = false;

    public virtual void RevivePlayer() { }
    public virtual void ReviveVideo() => NoRevive();
    public virtual void NoRevive() { }

    public void RevivePlayerGameOver(int gemUsed)
    {
        Pay(TypeResourcesValue.Soul, gemUsed);
        Stage.Service<Sound>().PlayOnce("heal");
        mController.ReviveGameOver();
    }

    public void RevivePlayerTimeOver(int gemUsed)
    {
        Pay(TypeResourcesValue.Soul, gemUsed);
        Stage.Service<Sound>().PlayOnce("heal");
        mController.ReviveTimeOver();
    }

    // ---- windows after the end

    /// <summary>Opens the window with ways to become stronger.</summary>
    public void OpenStronger() => controlUI.OpenStronger();
    public virtual void OpenSpin() { }
    /// <summary>Offers a further reward for watching an ad.</summary>
    public virtual void OnClickGift() { }
    public abstract void ReplayGame();

    // ---- leaving

    /// <summary>Returns to the menu. Further calls are ignored.</summary>
    public virtual void BackMenu()
    {
        if (!BeginToLeave()) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        if (!isFinishGame) SubAutoTime();
        SaveBeforeLeaving();
        LoadMenu();
    }

    /// <summary>Leaves the result window. Called by the back key and by the button that names its destination.</summary>
    public virtual void BackFromEnd() => BackMenu();

    /// <summary>The menu window in which matches of this mode are chosen. It opens when the player leaves a match early.</summary>
    public virtual TypeEventScene EntryWindow => TypeEventScene.None;

    /// <summary>Returns to the menu and opens the given window there.</summary>
    public void LeaveFor(TypeEventScene window)
    {
        if (isLockChange) return;
        SceneManager.Instance.eventChangeScene = window;
        BackMenu();
    }

    /// <summary>Marks the match as being left. Returns false if it was marked already.</summary>
    protected bool BeginToLeave()
    {
        if (isLockChange) return false;
        return isLockChange = true;
    }

    protected void LoadMenu()
    {
        UtilityGame.UnPauseGame();
        SaveDataPlayerInGamePlay();
        var menu = Stage.Scenes.Has(nameof(NameScene.mainMenu)) ? NameScene.mainMenu : NameScene.SelectCharacter;
        SceneManager.Instance.LoadScence(menu, SysnScene: true);
        controlUI.TurnOnLoading();
    }

    protected override void OnDestroy()
    {
        Stage.Quitting -= SaveBeforeLeaving;
        Stage.Service<Screen>().Minimised -= OnMinimised;
        Stage.Service<Screen>().KeepsPointer = false;
        if (mapInstance) mapInstance.Destroy();
        if (Stage.Service<Battle>() == Battle) Stage.Provide(new Battle());        // otherwise the service would keep the fighters in memory
        CancelTimers();
        StopSequences();
    }
}
