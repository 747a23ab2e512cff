using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>What each way into a match writes down.</summary>
public sealed partial class DataSceneManager
{
    static GameManager Hub => GameManager.Instance;

    void Save(int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        (this.ratioGold, this.ratioExp, this.rateDropEventCoin) = (ratioGold, ratioExp, rateDropEventCoin);
        dataPlayer = Hub.GetDataPlayerInGamePlay();
    }

    /// <param name="watchedVideo">1: with all four dumplings inside.</param>
    public void SaveDataPVE(TypeLevelMap typeLevelMap, int mapId, int stageId, int watchedVideo, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Save(ratioGold, ratioExp, rateDropEventCoin);
        (this.typeLevelMap, this.mapId, this.stageId) = (typeLevelMap, mapId, stageId);
        bool all = watchedVideo == 1;
        SetPowerUps([all, all, all, all]);
        LoadMapPVE(mapId);
        TrackingAccessories();
    }

    public void SaveDataRaid(TypeLevelMap typeLevelMap, int mapId, int stageId, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Save(ratioGold, ratioExp, rateDropEventCoin);
        (this.typeLevelMap, this.mapId, this.stageId) = (typeLevelMap, mapId, stageId);
        SetPowerUps([]);
        LoadMapRaid(mapId);
    }

    public void SaveDataSurvival(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Save(ratioGold, ratioExp, rateDropEventCoin);
        bestTimeSurvival = UtilityGame.ConvertSecond(Hub.currentDataPlayer?.timeBestSurvival ?? default);
        SetPowerUps(powerUps);
    }

    public void SaveDataTrickMode(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Save(ratioGold, ratioExp, rateDropEventCoin);
        SetPowerUps(powerUps);
    }

    public void SaveDataPVP(int typeMap, DataPlayerInGamePlay dataEnemy)
    {
        (this.dataEnemy, this.typeMap, namePlayer) = (dataEnemy.Check(), typeMap, Hub.currentDataPlayer?.namePVP ?? "");
        dataPlayer = Hub.GetDataPlayerInGamePlay();
        TrackingAccessories();
    }

    /// <summary>Prepares the first match of all.</summary>
    public void SaveDataHeroTryingTutorial()
    {
        dataPlayerObject = dataTryingHeroTutorial[Math.Clamp(RemoteConfigValue.Now.IndexMapTutorials, 0, dataTryingHeroTutorial.Count - 1)];
        (mapId, typeLevelMap, heroId) = (1, TypeLevelMap.Normal, dataPlayerObject.heroId);
    }

    /// <summary>Tells the statistics which charms are worn where.</summary>
    public void TrackingAccessories()
    {
        if (dataPlayer is not { al: var worn }) return;
        for (int i = 0; i + 1 < worn.Count; i += 2)
            if (worn[i] >= 0) Statistics.Now.LogEventUserBehaviour("UseAccessoriesByMode", ModeManager.Instance.CurrentModePlay, worn[i], worn[i + 1]);
    }
}
