using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>The ways into a match: each writes down all that its mode will ask for.</summary>
public sealed partial class DataSceneManager
{
    static GameManager Hub => GameManager.Instance;

    /// <summary>Nothing of the last match is left but <see cref="landFinished"/>, which the menu has yet to tell.</summary>
    void Empty()
    {
        dataPlayer = null;
        (ratioExp, ratioGold, rateDropEventCoin, dataPowerUp) = (0, 0, 0, []);
        (typeLevelMap, mapId, stageId, currentMapId, map) = (default, 0, 0, -1, "");
        (idModeRaid, idStageRaid) = (0, 0);
        (isPowerUpVideo, bestTimeSurvival, skipSurvival, isSkipTrickMode, brought) = (false, 0, new(), false, default);
        (dataEnemy, nameEnemy, levelEnemy, practiceEnemy) = (null, "", 0, null);
        (namePlayer, typeMap, goldBet, soulBet) = ("", 0, 0, 0);
        (heroId, dataPlayerObject, isTutorialTryHero) = (-1, null, false);
        finishTryHero = buyTryHero = finishTutorialTryHero = false;
    }

    /// <summary>What all matches share in which something is found.</summary>
    void Begin(int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Empty();
        (this.ratioGold, this.ratioExp, this.rateDropEventCoin) = (ratioGold, ratioExp, rateDropEventCoin);
        dataPlayer = Hub.GetDataPlayerInGamePlay();
    }

    /// <summary>What a shortcut brings was bought: it is his before he sets out.</summary>
    static void Pay(int gold, int exp)
    {
        Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpCurrent + Math.Max(0, exp));
        if (Hub.currentDataPlayer is { } record) record.Exp = (long)Hub.HeroLv.ExpCurrent;             // in some places nobody hears of it
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, Math.Max(0, gold))], true);
    }

    /// <param name="watchedVideo">1: with all four dumplings inside.</param>
    public void SaveDataPVE(TypeLevelMap typeLevelMap, int mapId, int stageId, int watchedVideo, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        (this.typeLevelMap, this.mapId, this.stageId) = (typeLevelMap, mapId, stageId);
        bool all = watchedVideo == 1;
        SetPowerUps([all, all, all, all]);
        LoadMapPVE(mapId);
        TrackingAccessories();
    }

    /// <param name="mapId">The raid.</param>
    /// <param name="stageId">Its room.</param>
    public void SaveDataRaid(TypeLevelMap typeLevelMap, int mapId, int stageId, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        (this.typeLevelMap, this.mapId, this.stageId) = (typeLevelMap, mapId, stageId);
        (idModeRaid, idStageRaid) = (mapId, stageId);
        LoadMapRaid(mapId);
    }

    /// <param name="isPowerUpVideo">A film has paid for more strength.</param>
    /// <param name="shortcut">Where the night begins, if not in the evening. What the hours before have paid is paid once more, and then never again.</param>
    public void SaveDataSurvival(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin,
        bool isPowerUpVideo = false, ManagerSurvivalMode.Shortcut? shortcut = null)
    {
        if (shortcut != null)
        {
            if (Hub.currentDataPlayer is { } record) (record.skipGold, record.skipExp) = (0, 0);
            Pay(shortcut.skipGold, shortcut.skipExp);
        }
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        bestTimeSurvival = UtilityGame.ConvertSecond(Hub.currentDataPlayer?.timeBestSurvival ?? default);
        SetPowerUps(powerUps);
        this.isPowerUpVideo = isPowerUpVideo;
        if (shortcut != null) skipSurvival = shortcut;
    }

    /// <param name="isPowerUpVideo">A film has paid for more strength.</param>
    /// <param name="isSkip">It goes on where the farthest evening has ended. What those rounds have paid is paid once more, and then never again.</param>
    public void SaveDataTrickMode(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin, bool isPowerUpVideo = false, bool isSkip = false)
    {
        var due = (Gold: 0, Exp: 0);
        if (isSkip && Hub.currentDataPlayer is { } record)
        {
            due = (Math.Max(0, record.skipGoldTrickMode), Math.Max(0, record.skipExpTrickMode));
            (record.skipGoldTrickMode, record.skipExpTrickMode) = (0, 0);
            Pay(due.Gold, due.Exp);
        }
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        brought = due;
        SetPowerUps(powerUps);
        (this.isPowerUpVideo, isSkipTrickMode) = (isPowerUpVideo, isSkip);
    }

    /// <param name="practiceEnemy">How well he fights, if that is known.</param>
    public void SaveDataPVP(int typeMap, DataPlayerInGamePlay dataEnemy, float? practiceEnemy = null, int goldBet = 0, int soulBet = 0)
    {
        Empty();
        this.dataEnemy = dataEnemy.Check();
        (nameEnemy, levelEnemy, this.practiceEnemy) = (dataEnemy.n, dataEnemy.l + 1, practiceEnemy);
        (this.typeMap, this.goldBet, this.soulBet) = (typeMap, goldBet, soulBet);
        namePlayer = Hub.currentDataPlayer?.namePVP ?? "";
        dataPlayer = Hub.GetDataPlayerInGamePlay();
        TrackingAccessories();
    }

    public void SaveDataHeroTrying(int heroId)
    {
        Empty();
        (this.heroId, typeLevelMap, stageId) = (heroId, TypeLevelMap.Normal, 8);
        dataPlayerObject = listDataTryingHero.ElementAtOrDefault(heroId - FirstLentHero) ?? Lend(Math.Max(0, heroId));
        SetDataPlayer(true);
    }

    /// <summary>Prepares the first match of all.</summary>
    public void SaveDataHeroTryingTutorial()
    {
        Empty();
        isTutorialTryHero = true;
        dataPlayerObject = dataTryingHeroTutorial[Math.Clamp(RemoteConfigValue.Instance.IndexMapTutorials, 0, dataTryingHeroTutorial.Count - 1)];
        (mapId, typeLevelMap, heroId) = (1, TypeLevelMap.Normal, dataPlayerObject.heroId);
        SetDataPlayer(true);
    }

    /// <summary>Tells the statistics which charms are worn where.</summary>
    public void TrackingAccessories()
    {
        if (dataPlayer is not { al: var worn }) return;
        for (int i = 0; i + 1 < worn.Count; i += 2)
            if (worn[i] >= 0) Statistics.Instance.LogEventUserBehaviour("UseAccessoriesByMode", ModeManager.Instance.CurrentModePlay, worn[i], worn[i + 1]);
    }
}
