using System.Collections;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>How a match ends, and how one leaves it. Once it is decided the decision holds.</summary>
public abstract partial class ManagerModeBase
{
    const float SlowScale = 0.2f, SlowTime = 0.5f, AfterWin = 4, AfterLoss = 2, Joy = 1.4f, LastMoment = 3;

    /// <summary>The hero has won, unless the match was decided before.</summary>
    public virtual void CheckToWin()
    {
        if (!isFinishGame) Finish(true);
    }

    /// <summary>A hero was beaten, unless the match was decided before.</summary>
    public virtual void GameOver(bool isEnemy)
    {
        if (isFinishGame) return;
        mController.FinishGamePlay();
        Finish(false);
    }

    protected void Finish(bool isWin)
    {
        StopSequences();
        isWinGame = isWin;
        if (isWin) mController.HasWon = true;
        Run(EffectFinishGame(isWin));
    }

    /// <summary>The last blow is seen slowly; then comes the result. By then it has long been written down.</summary>
    protected virtual IEnumerator EffectFinishGame(bool isWin)
    {
        PopupManager.Instance.CloseAllPopups();
        controlUI.LockTouch(true);
        isFinishGame = true;
        UtilityGame.SetTimeScale(SlowScale);
        yield return Wait.FrameEnd;                        // whoever has fallen drops his things first
        Settle();
        yield return Wait.Seconds(SlowTime);
        UtilityGame.SetTimeScale(1);
        controlUI.LockTouch(false);
        CallPickups();
        bool isGlad = IsGlad(isWin);
        SoundManager.Instance.PlayAudioSE(isGlad ? TypeSoundSE.Victory : TypeSoundSE.Defeat);
        if (isGlad) SoundManager.Instance.PlayJingle("victory");
        if (isGlad && !isWin) mController.Cheer();
        yield return Wait.Seconds(isWin ? AfterWin - Joy : AfterLoss);
        if (isWin)
        {
            mController.Cheer();
            yield return Wait.Seconds(Joy);
            for (double latest = Time.Now + LastMoment; Time.Now < latest && Stage.FindAll<Ai.EnemyController>().Any();) yield return null;       // some take long to leave
        }
        ShowEnd();
        mController.FinishGamePlay();
        canBackToMenu = true;
    }

    /// <summary>Whether the hero has reason to be glad at the end.</summary>
    protected virtual bool IsGlad(bool isWin) => isWin;

    /// <summary>What follows from the end. Nobody sees anything of it yet.</summary>
    protected virtual void BookWin() => SubAutoTime();
    protected virtual void BookLoss() => SubAutoTime();

    /// <summary>Shows how it has ended, and what it has brought.</summary>
    protected virtual void WinGame() { }
    protected virtual void LoseGame() { }

    /// <summary>The match is decided: everything is written down now, once. From here on it doesn't matter when somebody leaves, or the game ends.</summary>
    protected void Settle()
    {
        if (isSettled || isTryingHero) return;
        isSettled = true;
        KeepPickups();
        if (isWinGame) BookWin(); else BookLoss();
    }

    protected void ShowEnd()
    {
        Settle();
        TakePickups();
        if (isCredited) PayPurse();                        // some things fall late
        if (isWinGame) WinGame(); else LoseGame();
    }

    /// <summary>Somebody goes. If he doesn't wait for the result, he has won or lost all the same; what he has found is his.</summary>
    protected void CloseBooks()
    {
        if (isFinishGame)
        {
            Settle();
            KeepPickups();                                 // some things fall late
        }
        CreditRest();
    }

    // ---- going on after a defeat

    /// <summary>Nothing is decided any more.</summary>
    protected void GoOn() => isFinishGame = canBackToMenu = isSettled = false;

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

    /// <summary>What would help next time.</summary>
    public void OpenStronger() => controlUI.OpenStronger();
    public virtual void OpenSpin() { }
    /// <summary>A film pays once more.</summary>
    public virtual void OnClickGift() { }
    public abstract void ReplayGame();

    // ---- leaving

    /// <summary>Back to the menus, once.</summary>
    public virtual void BackMenu()
    {
        if (!BeginToLeave()) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        if (!isFinishGame) SubAutoTime();
        CloseBooks();
        LoadMenu();
    }

    /// <summary>Leaves the result of a fight: the back key, and the button that is named after where it leads.</summary>
    public virtual void BackFromEnd() => BackMenu();

    /// <summary>The window of the menu that leads into such matches. Who leaves one early stands before it again.</summary>
    public virtual TypeEventScene Door => TypeEventScene.None;

    /// <summary>Back to the menu, which opens a window at once.</summary>
    public void LeaveFor(TypeEventScene window)
    {
        if (isLockChange) return;
        SceneManager.Instance.eventChangeScene = window;
        BackMenu();
    }

    /// <summary>False if somebody is leaving already.</summary>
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
        SceneManager.Instance.LoadScence(menu, true);
        controlUI.TurnOnLoading();
    }

    protected override void OnDestroy()
    {
        Stage.Quitting -= CloseBooks;
        Stage.Service<Screen>().PutAway -= OnPutAway;
        if (mapInstance) mapInstance.Destroy();
        if (Stage.Service<Battle>() == Battle) Stage.Provide(new Battle());        // or it would keep all who fought
        CancelTimers();
        StopSequences();
    }
}
