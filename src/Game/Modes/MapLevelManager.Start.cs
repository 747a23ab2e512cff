using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>Starts the matches that are chosen in the menus.</summary>
public sealed partial class MapLevelManager
{
    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Starts a campaign stage, with all four power-ups if <paramref name="powerUps"/> is true.</summary>
    public void StartMapLevel(TypeLevelMap typeMap, int mapId, int stageId, bool powerUps)
    {
        (mapIdSelected, stageIdSelected) = (mapId, stageId);
        DataSceneManager.Instance.SaveDataPVE(typeMap, mapId, stageId, powerUps ? 1 : 0, Hub.GetRatioGold(), Hub.GetRatioExp(),
            EventCoinRate(ObjectDataManager.Instance.eventCoinMapData.GetPVERate(typeMap, mapId, stageId)));
        PrepareLoadingScreen(mapId, stageId);
        SceneManager.Instance.LoadScence(NameScene.gameplayPVEMode, SysnScene: true);
    }

    /// <summary>Returns the drop rate of event coins: 0 unless an event is on that uses them.</summary>
    static float EventCoinRate(float rate) => Hub.isEndNoelEvent && Hub.isEndHaloweenEvent ? 0 : rate;

    /// <summary>Sets the scenery and the names that the loading screen shows.</summary>
    void PrepareLoadingScreen(int mapId, int stageId) => SceneManager.Instance.Destination = new(listAllMap[mapId].land,
        Localize.GetLocalizedString($"stage_name_{mapId}_{stageId}"), $"{Localize.GetLocalizedString("map_name_" + mapId)} {mapId + 1}-{stageId + 1}")
        { TimeOfDay = MapBuilder.HourOf(Stage.Current, mapId, stageId) };

    // ---- power-ups

    public int GetTotalPowerUp(int index)
    {
        var all = Wallet.GetResourcePowerUp();
        if (index >= 0 && index < all.Count) return all[index].total;
        Log.Error("PowerId is not exist: " + index);
        return 0;
    }

    /// <summary>Uses up one power-up. Returns false if there is none.</summary>
    public bool UsedPower(int index) =>
        index < UtilityGame.listNamePowerUp.Count && GetTotalPowerUp(index) > 0 && Wallet.SubResource(TypeResources.PowerUp, index, 1, save: true);

    /// <summary>Uses up the selected power-ups. Returns which of them were available.</summary>
    public bool[] UsePowerUp(bool[] powerUps) => [.. powerUps.Select((wanted, index) => wanted && UsedPower(index))];

    // ---- other modes

    static float SideModeEventCoinRate => EventCoinRate(ObjectDataManager.Instance.eventCoinMapData.SurvivalRate);

    /// <param name="isPowerUpVideo">True if an ad was watched for more strength.</param>
    /// <param name="shortcut">The time at which the match starts; null for the beginning.</param>
    public void StartSurvival(bool[] powerUps, bool isPowerUpVideo = false, ManagerSurvivalMode.Shortcut? shortcut = null)
    {
        DataSceneManager.Instance.SaveDataSurvival(UsePowerUp(powerUps), Hub.GetRatioGold(), Hub.GetRatioExp(), SideModeEventCoinRate, isPowerUpVideo, shortcut);
        SceneManager.Instance.LoadScence(NameScene.gameplayServivalMode, SysnScene: true);
    }

    /// <param name="isPowerUpVideo">True if an ad was watched for more strength.</param>
    /// <param name="isSkip">Continues from the highest round reached.</param>
    public void StartTrickMode(bool[] powerUps, bool isPowerUpVideo = false, bool isSkip = false)
    {
        DataSceneManager.Instance.SaveDataTrickMode(UsePowerUp(powerUps), Hub.GetRatioGold(), Hub.GetRatioExp(), SideModeEventCoinRate, isPowerUpVideo, isSkip);
        SceneManager.Instance.LoadScence(NameScene.gameplayTrickGameMode, SysnScene: true);
    }

    public void StartRaidLevel(TypeLevelMap typeMap, int mapId, int stageId)
    {
        DataSceneManager.Instance.SaveDataRaid(typeMap, mapId, stageId, Hub.GetRatioGold(), Hub.GetRatioExp(),
            EventCoinRate(ObjectDataManager.Instance.eventCoinMapData.GetPVERate(typeMap, mapId, stageId)));
        var raid = listRaidMap[mapId].listMapState[stageId];
        SceneManager.Instance.Destination = new(listAllMap[raid.idMap].land, Localize.GetLocalizedString("unlock_raid"))
            { TimeOfDay = MapBuilder.HourOf(Stage.Current, raid.idMap, raid.idStage) };
        SceneManager.Instance.LoadScence(NameScene.gameplayRaidMode, SysnScene: true);
    }

    /// <summary>Shows which difficulty must be completed before this one.</summary>
    [PublicApi] public void ShowNotiStateGame(TypeLevelMap typeMap)
    {
        if (typeMap == TypeLevelMap.Normal || Hub.isTest) return;
        var before = typeMap > TypeLevelMap.Normal ? Localize.GetLocalizedString("stage_level_" + (typeMap - 1).ToString().ToLowerInvariant()) : "";
        PopupManager.Instance.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString("notification_must_complete"), before));
    }
}
