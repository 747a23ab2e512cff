using Krelo.Data;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>A raid: a stage with a time limit that pays a fixed reward. There is no revival.</summary>
public sealed class ManagerRaidMode : ManagerPVEMode
{
    /// <summary>Price of a raid in stamina.</summary>
    public const int StaminaPrice = 10;

    protected override TypeMode Mode => TypeMode.RaidMode;

    RaidLevel RaidStage => MapLevelManager.Instance.listRaidMap[mapId].listMapState[stageId];
    List<int> BestTimes => Hub.dataPlayerCreated.GetBestTimeRaid(mapId);

    protected override SpawnPoint Plan => RaidStage;
    public override int RecommendedPower => (int)RaidStage.battleP;

    protected override void LoadBonus()
    {
        (bonusGold, bonusEXP) = (0, 0);
        bestTime = BestTimes.ElementAtOrDefault(stageId);
    }

    protected override void StartAnalyticMode() => AnalyticManager.Instance.LogScenceTitle($"Raid Mode: {typeMap} {mapId}-{stageId}");

    // ---- end of the raid

    /// <summary>The reward that the menu has promised for this raid.</summary>
    public override IReadOnlyList<Item> Prize => isWinGame ? RaidStage.reward : [];

    protected override void SaveWin()
    {
        SubAutoTime();
        UpdateBestTime();
        if (BestTimes is { } times && stageId < times.Count) times[stageId] = bestTime;
        foreach (var item in Prize)
            // experience goes to the hero of this match
            if (item is { type: TypeResources.Resources, id: (int)TypeResourcesValue.EXP }) mController.Level.ModifyExp(item.value);
            else Wallet.AddResource(item, save: false);
        SaveBonusPlayer();
        Hub.SaveDataToLocal();
        RecordResult();
    }

    protected override void SaveLoss()
    {
        SubAutoTime();
        SaveBonusPlayer();
        RecordResult();
    }

    void RecordResult()
    {
        new FightEnd(TypeMode.RaidMode, isWinGame).Report();
        AnalyticManager.Instance.LogEventUserBehaviour("Raid_Result", $"{SceneData.idModeRaid}_{SceneData.idStageRaid}", isWinGame);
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

    /// <summary>Returns to the choice of raids, where the next one must be paid.</summary>
    public override void ReplayGame() => LeaveFor(EntryWindow);
    public override void BackFromEnd() => BackMenu();      // raids aren't part of a campaign map
    public override TypeEventScene EntryWindow => TypeEventScene.OpenRaid;

    public override void NextToMap() => ReplayGame();
}
