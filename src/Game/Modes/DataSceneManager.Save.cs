using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Prepares the next match. Each mode has a method that sets everything the mode will read.</summary>
public sealed partial class DataSceneManager
{
    static GameManager Hub => GameManager.Instance;

    /// <summary>Resets everything except <see cref="landFinished"/>, which the menu still has to announce.</summary>
    void ClearMatchData()
    {
        dataPlayer = null;
        ratioExp = 0;
        ratioGold = 0;
        rateDropEventCoin = 0;
        dataPowerUp = [];
        typeLevelMap = default;
        mapId = 0;
        stageId = 0;
        currentMapId = -1;
        map = "";
        (idModeRaid, idStageRaid) = (0, 0);
        isPowerUpVideo = false;
        bestTimeSurvival = 0;
        skipSurvival = new();
        isSkipTrickMode = false;
        skippedRewards = default;
        dataEnemy = null;
        nameEnemy = "";
        levelEnemy = 0;
        practiceEnemy = null;
        namePlayer = "";
        typeMap = 0;
        goldBet = 0;
        soulBet = 0;
        heroId = -1;
        dataPlayerObject = null;
        isTutorialTryHero = false;
        finishTryHero = buyTryHero = finishTutorialTryHero = false;
    }

    /// <summary>Sets what the modes with rewards have in common.</summary>
    void Begin(int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        ClearMatchData();
        this.ratioGold = ratioGold;
        this.ratioExp = ratioExp;
        this.rateDropEventCoin = rateDropEventCoin;
        dataPlayer = Hub.GetDataPlayerInGamePlay();
    }

    /// <summary>Credits the rewards of a shortcut. They were bought, so the player gets them before the match.</summary>
    static void CreditShortcut(int gold, int exp)
    {
        Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpCurrent + Math.Max(0, exp));
        if (Hub.currentDataPlayer is { } record) record.Exp = (long)Hub.HeroLv.ExpCurrent;             // not every scene listens to changes of the level
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, Math.Max(0, gold))], save: true);
    }

    /// <param name="watchedVideo">1 if an ad was watched: the hero gets all four power-ups.</param>
    public void SaveDataPVE(TypeLevelMap typeLevelMap, int mapId, int stageId, int watchedVideo, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        this.typeLevelMap = typeLevelMap;
        this.mapId = mapId;
        this.stageId = stageId;
        bool all = watchedVideo == 1;
        SetPowerUps([all, all, all, all]);
        LoadMapPVE(mapId);
        TrackingAccessories();
    }

    /// <param name="mapId">Index of the raid.</param>
    /// <param name="stageId">Index of its room.</param>
    public void SaveDataRaid(TypeLevelMap typeLevelMap, int mapId, int stageId, int ratioGold, int ratioExp, float rateDropEventCoin)
    {
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        this.typeLevelMap = typeLevelMap;
        this.mapId = mapId;
        this.stageId = stageId;
        (idModeRaid, idStageRaid) = (mapId, stageId);
        LoadMapRaid(mapId);
    }

    /// <param name="isPowerUpVideo">True if an ad was watched for more strength.</param>
    /// <param name="shortcut">The time at which the match starts; null for the beginning. The rewards of the skipped time are credited once and then
    /// reset.</param>
    public void SaveDataSurvival(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin,
        bool isPowerUpVideo = false, ManagerSurvivalMode.Shortcut? shortcut = null)
    {
        if (shortcut != null)
        {
            if (Hub.currentDataPlayer is { } record) (record.skipGold, record.skipExp) = (0, 0);
            CreditShortcut(shortcut.skipGold, shortcut.skipExp);
        }
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        bestTimeSurvival = UtilityGame.ConvertSecond(Hub.currentDataPlayer?.timeBestSurvival ?? default);
        SetPowerUps(powerUps);
        this.isPowerUpVideo = isPowerUpVideo;
        if (shortcut != null) skipSurvival = shortcut;
    }

    /// <param name="isPowerUpVideo">True if an ad was watched for more strength.</param>
    /// <param name="isSkip">Continues from the highest round reached. The rewards of the skipped rounds are credited once and then reset.</param>
    public void SaveDataTrickMode(bool[] powerUps, int ratioGold, int ratioExp, float rateDropEventCoin, bool isPowerUpVideo = false, bool isSkip = false)
    {
        var due = (Gold: 0, Exp: 0);
        if (isSkip && Hub.currentDataPlayer is { } record)
        {
            due = (Math.Max(0, record.skipGoldTrickMode), Math.Max(0, record.skipExpTrickMode));
            (record.skipGoldTrickMode, record.skipExpTrickMode) = (0, 0);
            CreditShortcut(due.Gold, due.Exp);
        }
        Begin(ratioGold, ratioExp, rateDropEventCoin);
        skippedRewards = due;
        SetPowerUps(powerUps);
        this.isPowerUpVideo = isPowerUpVideo;
        isSkipTrickMode = isSkip;
    }

    /// <param name="practiceEnemy">Playing skill of the rival from 0 to 1; null if unknown.</param>
    public void SaveDataPVP(int typeMap, DataPlayerInGamePlay dataEnemy, float? practiceEnemy = null, int goldBet = 0, int soulBet = 0)
    {
        ClearMatchData();
        this.dataEnemy = dataEnemy.Check();
        nameEnemy = dataEnemy.n;
        levelEnemy = dataEnemy.l + 1;
        this.practiceEnemy = practiceEnemy;
        this.typeMap = typeMap;
        this.goldBet = goldBet;
        this.soulBet = soulBet;
        namePlayer = Hub.currentDataPlayer?.namePVP ?? "";
        dataPlayer = Hub.GetDataPlayerInGamePlay();
        TrackingAccessories();
    }

    public void SaveDataHeroTrying(int heroId)
    {
        ClearMatchData();
        this.heroId = heroId;
        typeLevelMap = TypeLevelMap.Normal;
        stageId = 8;
        dataPlayerObject = listDataTryingHero.ElementAtOrDefault(heroId - FirstTrialHero) ?? CreatePresetHero(Math.Max(0, heroId));
        SetDataPlayer(true);
    }

    /// <summary>Prepares the tutorial match, the first match of a new player.</summary>
    public void SaveDataHeroTryingTutorial()
    {
        ClearMatchData();
        isTutorialTryHero = true;
        dataPlayerObject = dataTryingHeroTutorial[Math.Clamp(RemoteConfigValue.Instance.IndexMapTutorials, 0, dataTryingHeroTutorial.Count - 1)];
        mapId = 1;
        typeLevelMap = TypeLevelMap.Normal;
        heroId = dataPlayerObject.heroId;
        SetDataPlayer(true);
    }

    /// <summary>Reports the equipped accessories to the analytics.</summary>
    public void TrackingAccessories()
    {
        if (dataPlayer is not { al: var worn }) return;
        for (int i = 0; i + 1 < worn.Count; i += 2)
            if (worn[i] >= 0) Statistics.Instance.LogEventUserBehaviour("UseAccessoriesByMode", ModeManager.Instance.CurrentModePlay, worn[i], worn[i + 1]);
    }
}
