using Krelo.Data;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>A raid: a stage with a clock that pays a prize in place of a bonus. Nobody gets up again.</summary>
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

    /// <summary>What was promised at the door.</summary>
    public override IReadOnlyList<Item> Prize => isWinGame ? Room.reward : [];

    protected override void BookWin()
    {
        SubAutoTime();
        UpdateBestTime();
        if (BestTimes is { } times && stageId < times.Count) times[stageId] = bestTime;
        foreach (var item in Prize)
            // the hero of this match is the one who learns
            if (item is { type: TypeResources.Resources, id: (int)TypeResourcesValue.EXP }) mController.Level.ModifyExp(item.value);
            else Wallet.AddResource(item, false);
        SaveBonusPlayer();
        Hub.SaveDataToLocal();
        Count();
    }

    protected override void BookLoss()
    {
        SubAutoTime();
        SaveBonusPlayer();
        Count();
    }

    void Count()
    {
        new FightEnd(TypeMode.RaidMode, isWinGame).Tell();
        AnalyticManager.Instance.LogEventUserBehaviour("Raid_Result", $"{HandOver.idModeRaid}_{HandOver.idStageRaid}", isWinGame);
    }

    protected override void WinGame()
    {
        ShowResult(GetStar());
        Close();
    }

    protected override void LoseGame()
    {
        SoundManager.Instance.PlayJingle("defeat");
        ShowResult(0);
        Close();
    }

    void Close()
    {
        controlUI.OpenWinLoseDialog();
        Hub.CheckLevelUp();
        ShowAdmod();
    }

    // ---- after the result

    /// <summary>To the rooms of this raid: another visit is paid there.</summary>
    public override void ReplayGame() => LeaveFor(Door);
    public override void BackFromEnd() => BackMenu();      // it lies on no map
    public override TypeEventScene Door => TypeEventScene.OpenRaid;

    public override void NextToMap() => ReplayGame();
}
