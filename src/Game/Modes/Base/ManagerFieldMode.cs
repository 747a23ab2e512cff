using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>Base of the modes on a single field that can't be won: the match goes on until the hero is defeated.</summary>
public abstract class ManagerFieldMode : ManagerModeBase
{
    protected abstract ManagerMapBase BuildField();

    protected override void LoadSceneData()
    {
        var set = SceneData;
        ratioExp = Math.Max(1, set.ratioExp);
        ratioGold = Math.Max(1, set.ratioGold);
        rateDropEventCoin = set.rateDropEventCoin;
        dataPowerUp = [.. set.dataPowerUp];
        set.SetDataPlayer(isTryingHero);
        dataHero = set.dataPlayer ?? new();
    }

    protected override void InitMap()
    {
        var map = Stage.Build(BuildField);
        mapInstance = map.Object;
        typeGround = map.typeGround;
        groundY = map.groundY;
        typeGameOver = TypeGameOver.HealthOver;
        countSpawn = 0;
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
        After(1, TimeCountOver, every: 1);
    }

    /// <summary>Called every second. The clock stops when the match is decided.</summary>
    public void TimeCountOver()
    {
        if (isFinishGame) return;
        TotalTimePlay++;
        controlUI.SetTimeOverState(TotalTimePlay / 60, TotalTimePlay % 60);
        controlUI.ShowAutoRemainingTime(UnchargedAutoTime);
        OnSecond();
    }

    protected virtual void OnSecond() { }

    /// <summary>Text key of the question that asks the player to confirm giving up.</summary>
    protected abstract string GiveUpQuestion { get; }

    /// <summary>True if the player has given up instead of being defeated.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>Ends the match after the player has confirmed it. The result so far counts.</summary>
    public void OnClickGetLost()
    {
        if (isFinishGame)                                  // the hero was defeated just before the click
        {
            ReplayGame();
            return;
        }
        controlUI.CloseSetting();
        UtilityGame.PauseGame();
        PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("surrender"), Localize.GetLocalizedString(GiveUpQuestion), () =>
        {
            if (isFinishGame) return;
            isFinishGame = canBackToMenu = HasLeft = true;
            mController.FinishGamePlay();
            ShowEnd();
        }, isYesNo: true, ResumeGame);
    }
}
