using System.Collections;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>Reads and updates the player's records of a campaign stage.</summary>
public partial class ManagerPVEMode
{
    /// <summary>Key of the stage in which this hero was last defeated, or -1.</summary>
    static int LostStage => Hub.currentDataPlayer?.stageIdLose ?? -1;

    int StoredBestTime => MapLevelManager.Instance.GetmapDataState(typeMap, mapId, stageId) is { } state ? UtilityGame.ConvertSecond(state.bestTime) : 0;

    /// <summary>Drop groups of this stage that the account has received. Each is given only once.</summary>
    List<int> GroupsReceived
    {
        get
        {
            var all = GameCounter.Instance.allTimeCounterData.AllGroupDropped;
            while (all.Count <= GlobalStage) all.Add([]);
            return all[GlobalStage];
        }
    }

    /// <summary>Name of the stage in the analytics, such as "Hard2014".</summary>
    string StageName => $"{typeMap}{mapId * 1000 + stageId}";
    static AnalyticManager Statistics => AnalyticManager.Instance;
    static FireBaseManager Names => FireBaseManager.Instance;

    void RecordWin(int stars)
    {
        LogFirstClear();
        MapLevelManager.Instance.DoneLevelStateGame(typeMap, mapId, stageId, stars, TimeTaken, bestTime, goldEndGame, expEndGame);
        Hub.SaveUnlockedHeroToAnnounce();
        ProfileNeeds.Instance.CheckEventStage(typeMap, mapId, stageId);
        if (Hub.currentDataPlayer is { } record) record.stageIdLose = -1;
        Hub.SaveDataToLocal();
        Statistics.LogEventFirebase(Names.EventWinPVE, StageName, stars);
        if (stageId == UtilityGame.MAX_STAGE_ID || GlobalStage == 0) Statistics.LogEventFirebase(UtilityGame.Format(Names.EventCompleteMap, mapId, stageId));
    }

    void LogFirstClear()
    {
        bool isFirst = !MapLevelManager.Instance.IsCompletedStage(typeMap, mapId, stageId);
        if (isFirst)
        {
            if (typeMap == TypeLevelMap.Normal && stageId == UtilityGame.MAX_STAGE_ID) SceneData.landFinished = mapId;
            var pack = Hub.dataAccount.starterPackData;
            if (typeMap == TypeLevelMap.Normal && !pack.wasActive && GlobalStage >= Data.starterPackageData.stageShow)
                pack.wasActiveNext = true;
            Statistics.LogUnLockPVEMap(typeMap, mapId, stageId, GameCounter.Instance.allTimeCounterData.TotalPlayedTimeMinutes);
        }
        Statistics.LogEventFacebook("PlayGame", $"{typeMap}_{mapId}_{stageId}", isFirst ? "First Open" : "Come Back");
    }

    /// <summary>Introduces a hero whom this stage has unlocked, at most one per win. Waits until popups and tutorials are closed.</summary>
    IEnumerator AnnounceUnlockedHero()
    {
        do yield return Wait.FrameEnd;
        while (!ProfileNeeds.Instance.IsAllPopupClose || ProfileNeeds.Instance.IsTutorialPlaying);
        if (Hub.TakeUnlockedHeroToAnnounce() is { } hero) controlUI.OpenUnlockHero(hero);
    }

    protected virtual void RecordLoss()
    {
        new FightEnd(TypeMode.PVEMode, IsWin: false).Report();
        Statistics.LogLosePVE(typeGameOver, typeMap, mapId, stageId);
        Statistics.LogEventFirebase(Names.EventLosePVE, StageName, typeGameOver);
        ShowAdmod();
        if (Hub.currentDataPlayer is not { } record) return;
        record.stageIdLose = StageKey;
        Hub.SaveDataPlayer();
    }

    /// <summary>There are no ads in the first stages.</summary>
    protected override void ShowAdmod()
    {
        const int quiet = 5;
        if (GlobalStage >= quiet || SceneData.typeMode != TypeMode.PVEMode) base.ShowAdmod();
    }

    /// <summary>Offers to buy the missing souls, then offers the revival again.</summary>
    void BuySoulRevival(int missing)
    {
        var popups = PopupManager.Instance;
        popups.UpdateBuyItems(missing, UtilityGame.NotificationRevival, TypeTabShop.Soul);
        popups.OpenBuyItems(() => ShowContinue());
    }
}
