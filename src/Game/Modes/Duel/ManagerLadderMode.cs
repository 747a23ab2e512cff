/*
 * Runs a Ladder fight on top of the ordinary duel, which supplies the clock, the loss of health
 * and the rival. Saving a result marks the fight in UnreportedFights and credits points, while the
 * handlers for winning and losing show those points and send the report. Answers of the server
 * arrive later, so a message is opened only if this fight is still the current one.
 */
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>A fight on the Ladder. There are no bets or Elo points, but the result must be reported to the server.</summary>
public sealed class ManagerLadderMode : ManagerPVPMode
{
    const int PointsOfWin = 5;

    /// <summary>Ladder points for a defeat. There are none if the player has given up.</summary>
    int PointsOfLoss => HasGivenUp ? 0 : 2;

    DataPlayerInGamePlay enemyData = new();

    protected override TypeMode Mode => TypeMode.Ladder;
    static ServerModuleLadder? Far => ServerManager.Instance?.ModuleLadder;

    protected override void LoadSceneData()
    {
        // The base method calls BeginBattle before it returns, so enemyData still holds its
        // default value there.
        base.LoadSceneData();
        enemyData = dataEnemy;
    }

    /// <summary>
    /// Replaces the base version, so no bets, playing flag or LeftDuel entry are stored for a
    /// Ladder fight.
    /// </summary>
    protected override void BeginBattle()
    {
        UnreportedFights.Begin(Hub.currentDataPlayer?.GetPVPId() ?? "");
        UnreportedFights.Report();                                // reports earlier results that weren't sent yet
    }

    // ---- end of the fight

    protected override void SaveWin()
    {
        UnreportedFights.Win(enemyData.id);
        CreditPoints(PointsOfWin);
    }

    protected override void SaveLoss()
    {
        UnreportedFights.Lose();
        CreditPoints(PointsOfLoss);
    }

    /// <summary>
    /// Add skips 0, so giving up credits nothing, while a defeat that was fought out gives 2
    /// points. Add doesn't save by itself, which is why the save must follow it.
    /// </summary>
    void CreditPoints(int points)
    {
        Add(TypeResourcesValue.LadderPoint, points);
        LosePurse();
        Hub.SaveDataToLocal();
        new FightEnd(TypeMode.Ladder, isWinGame).Report();
    }

    protected override void WinGame()
    {
        UtilityGame.PauseGame();
        mController.autoController.RemoveAI();
        UpdateDataEndBattleToServer();
        ShowResult(PointsOfWin);
    }

    protected override void LoseGame()
    {
        UtilityGame.PauseGame();
        SoundManager.Instance.PlayJingle("defeat");
        mController.autoController.RemoveAI();
        // Compares the server's season with the one stored for the player; a difference sends the
        // player back to the menu.
        Far?.GetTimeEndLadder((er, season) =>
        {
            if (er != (int)ErrorCode.Success) ShowErrorAndLeave(ConnectionErrorKey(er));
            else if (season!.ss != Hub.currentDataPlayer?.lastSeasonLadder) ShowErrorAndLeave("season_has_ended");
        });
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayLadder, Hub.currentDataPlayer?.lastSeasonLadder ?? 0);
        // Unlike after a win, no waiting window opens and a failed report shows no message.
        UnreportedFights.Report();
        ShowResult(PointsOfLoss);
    }

    /// <summary>
    /// Only displays the points; SaveWin and SaveLoss credit them.
    /// </summary>
    void ShowResult(int points)
    {
        controlUIPVP?.UpdateWinLoseLadder(isWinGame, points);
        RemoveRival();
    }

    // ---- reporting the result

    public override void UpdateDataEndBattleToServer()
    {
        if (isTryingHero || Far == null) return;
        PopupManager.Instance.OpenWaiting(UtilityGame.Waiting);
        UnreportedFights.Report(er =>
        {
            // Comes before the checks, so the waiting window closes even if the player has already
            // left.
            PopupManager.Instance.CloseWaiting();
            if (er == (int)ErrorCode.Season_Over) ShowErrorAndLeave("season_has_ended");
            else if (er == (int)ErrorCode.Server_User_Not_Exist) ShowErrorAndLeave("disconnect_server");
            else if (er is (int)ErrorCode.Time_Out or (int)ErrorCode.Disconnect or (int)ErrorCode.Maintain && IsStillRunning)
            {
                // These errors only show a message, without leaving the fight.
                Log.Info("Send End Battle Time Out");
                PopupManager.Instance.OpenNotification(Localize.GetLocalizedString(ConnectionErrorKey(er)));
            }
        });
    }

    static string ConnectionErrorKey(int er) => er == (int)ErrorCode.Maintain ? "server_maintain" : "disconnect_server";

    /// <summary>False when the player has left this fight. Answers of the server may arrive after that.</summary>
    bool IsStillRunning => !IsDestroyed && !isLockChange && Instance == this;

    void ShowErrorAndLeave(string messageKey)
    {
        if (IsStillRunning) PopupManager.Instance.OpenNotification(Localize.GetLocalizedString(messageKey), actionClose: BackMenu);
    }

    // ---- rematch

    /// <summary>Fights the same rival again, for one turn. A new arena is chosen.</summary>
    public void Retry()
    {
        // BeginToLeave is tested last, so it isn't called when no turn is left.
        if (Hub.currentDataPlayer is not { NumberTurnLadderAvailable: > 0 } record || !BeginToLeave())
            return;
        record.isPlayedPVP = true;
        // Arena, rival and mode must be stored before Enter, which reads the arena and the mode at
        // once.
        SceneData.SaveDataPVP(RandNumber.Random(0, countMapRandom), enemyData, SceneData.practiceEnemy);
        ModeManager.Instance.CurrentModePlay = TypeMode.Ladder;
        // The turn is taken and saved before the new scene loads.
        record.SubTurnLadder();
        Hub.SaveDataPlayer();
        FightingControlMode.Enter();
        controlUI.TurnOnLoading();
    }

    public override void BackFromEnd() => ReplayGame();
    /// <summary>
    /// During maintenance the player returns without the Ladder menu being opened.
    /// </summary>
    public override void ReplayGame() => LeaveFor(ServerManager.isMaintain ? TypeEventScene.None : TypeEventScene.OpenLadder);
}
