using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>What each way into a match writes down.</summary>
public sealed partial class DataSceneManager
{
    public void SaveDataPVE(TypeLevelMap typeLevelMap, int mapId, int stageId, int watchedVideo, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Save(ratioGold, ratioExp, rateDropEventCoin);
        (this.typeLevelMap, this.mapId, this.stageId) = (typeLevelMap, mapId, stageId);
        bool all = watchedVideo == 1;
        SetPowerUps([all, all, all, all]);
        LoadMapPVE(mapId);
    }

    void Save(int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        (this.ratioGold, this.ratioExp, this.rateDropEventCoin) = (ratioGold, ratioExp, rateDropEventCoin);
        dataPlayer ??= new();
    }

    public void SaveDataHeroTryingTutorial()
    {
        dataPlayerObject = dataTryingHeroTutorial[0];
        (mapId, typeLevelMap, heroId) = (1, TypeLevelMap.Normal, dataPlayerObject.heroId);
    }
}
