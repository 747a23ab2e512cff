using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>A raid: a stage with a clock that pays no bonus. Its prize waits in the menu, and nobody gets up again.</summary>
public sealed class ManagerRaidMode : ManagerPVEMode
{
    /// <summary>For one visit.</summary>
    public const int Tea = 10;

    protected override TypeMode Mode => TypeMode.RaidMode;

    RaidLevel Room => MapLevelManager.Instance.listRaidMap[mapId].listMapState[stageId];
    List<int> BestTimes => Hub.dataPlayerCreated.GetBestTimeRaid(mapId);

    protected override SpawnPoint Plan => Room;

    protected override void LoadBonus()
    {
        (bonusGold, bonusEXP) = (0, 0);
        bestTime = BestTimes.ElementAtOrDefault(stageId);
    }

    protected override void StartAnalyticMode() => AnalyticManager.Instance.LogScenceTitle($"Raid Mode: {typeMap} {mapId}-{stageId}");

    // ---- the end

    protected override void WinGame()
    {
        UpdateBestTime();
        if (BestTimes is { } times && stageId < times.Count) times[stageId] = bestTime;
        SubAutoTime();
        (bonusGold, bonusEXP) = (0, 0);
        SaveBonusPlayer();
        UtilityGame.PauseGame();
        Count(true);
        controlUI.SetValueWinLose(new DataWinLosePVE(true, GetStar(), TotalTimePlay, bestTime));
        controlUI.OpenWinLoseDialog();
        HandOver.isWinRaid = true;
        Hub.SaveDataPlayerCreated();
        Hub.CheckLevelUp();
        ShowAdmod();
    }

    protected override void LoseGame()
    {
        SubAutoTime();
        SaveBonusPlayer();
        UtilityGame.PauseGame();
        SoundManager.Instance.PlayJingle("defeat");
        Count(false);
        controlUI.SetValueWinLose(new DataWinLosePVE(false, 0, TotalTimePlay, bestTime));
        controlUI.OpenWinLoseDialog();
        HandOver.isWinRaid = false;
        Hub.CheckLevelUp();
        ShowAdmod();
    }

    static void Count(bool isWin)
    {
        new FightEnd(TypeMode.RaidMode, isWin).Tell();
        AnalyticManager.Instance.LogEventUserBehaviour("Raid_Result", $"{HandOver.idModeRaid}_{HandOver.idStageRaid}", isWin);
    }

    /// <summary>Who leaves before the result has seen no defeat of the campaign.</summary>
    protected override void RecordLoss() { }

    /// <summary>The game is closed while the prize still waits in the menu: it comes along.</summary>
    protected override void CreditRest()
    {
        base.CreditRest();
        if (!Stage.IsQuitting || !HandOver.isWinRaid) return;
        HandOver.isWinRaid = false;
        Wallet.ReceiveItem(new ItemGroup { allItem = [.. Room.reward] });
        Hub.SaveDataPlayerCreated();
    }

    // ---- after the result

    /// <summary>To the rooms of this raid: another visit is paid there.</summary>
    public override void ReplayGame() => LeaveFor(Door);
    public override void BackFromEnd() => BackMenu();      // it lies on no map
    public override TypeEventScene Door => TypeEventScene.OpenRaid;

    public override void NextToMap() => ReplayGame();
}
