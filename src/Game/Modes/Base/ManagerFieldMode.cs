using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>A match on a single field, without a win: it goes on until the hero is beaten.</summary>
public abstract class ManagerFieldMode : ManagerModeBase
{
    protected abstract ManagerMapBase BuildField();

    protected override void LoadSceneData()
    {
        var set = HandOver;
        (ratioExp, ratioGold, rateDropEventCoin, dataPowerUp) = (Math.Max(1, set.ratioExp), Math.Max(1, set.ratioGold), set.rateDropEventCoin, [.. set.dataPowerUp]);
        set.SetDataPlayer(isTryingHero);
        dataHero = set.dataPlayer ?? new();
    }

    protected override void InitMap()
    {
        var map = Stage.Build(BuildField);
        (mapInstance, typeGround, groundY, typeGameOver, countSpawn) = (map.Object, map.typeGround, map.groundY, TypeGameOver.HealthOver, 0);
        controlUI.ShowBloodHurt(false);
        SetGoNext(false);
    }

    protected override void InitPlayer()
    {
        base.InitPlayer();
        mTransform.WorldPosition = ManagerMapBase.Instance.posStartPlayer.WorldPosition;
        mController.isEnemy = false;
        mTransform.Show();
        mController.GamePlayStart();
    }

    protected override void UpdateUI()
    {
        SetAutoStateMode();
        base.UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        UtilityGame.UnPauseGame();
        ManagerMapBase.Instance.SetPosCamera();
        After(1, TimeCountOver, 1);
    }

    /// <summary>Another second has passed. When it is decided the clock stands.</summary>
    public void TimeCountOver()
    {
        if (isFinishGame) return;
        TotalTimePlay++;
        controlUI.SetTimeOverState(TotalTimePlay / 60, TotalTimePlay % 60);
        controlUI.ShowAutoRemainingTime(UnpaidTime);
        OnSecond();
    }

    protected virtual void OnSecond() { }

    /// <summary>What he is asked who wants to leave.</summary>
    protected abstract string Farewell { get; }

    /// <summary>He went by himself, on his own feet.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>The player gives up, if he says so twice: it counts as far as he has come.</summary>
    public void OnClickGetLost()
    {
        if (isFinishGame)                                  // he was beaten a moment ago
        {
            ReplayGame();
            return;
        }
        controlUI.CloseSetting();
        UtilityGame.PauseGame();
        PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("surrender"), Localize.GetLocalizedString(Farewell), () =>
        {
            if (isFinishGame) return;
            isFinishGame = canBackToMenu = HasLeft = true;
            mController.FinishGamePlay();
            ShowEnd();
        }, true, ResumeGame);
    }
}
