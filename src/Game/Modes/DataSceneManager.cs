using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>Carries what was chosen in the menus into the next match, and what came of a trial back.</summary>
public sealed partial class DataSceneManager : SingletonMonoDontDestroy<DataSceneManager>
{
    const int FirstLentHero = 2;

    public TypeMode typeMode = TypeMode.PVEMode;
    public int currentMapId = -1;
    public float rateDropEventCoin;
    /// <summary>The template of the map.</summary>
    public string map = "";
    public string mapTryHero = "Map/PVE/Map0";
    /// <summary>Who is tried, or -1 for the one of the loadout.</summary>
    public int heroId = -1;
    public DataPlayerObj? dataPlayerObject;
    public DataPlayerObj dataEnemyObject = new();
    /// <summary>The heroes who can be tried before they are bought, from the third one on.</summary>
    public DataPlayerObj[] listDataTryingHero = [.. Enumerable.Range(FirstLentHero, UtilityGame.MAX_HERO - FirstLentHero).Select(Lend)];
    public List<DataPlayerObj> dataTryingHeroTutorial = [Lend(0)];
    public DataPlayerInGamePlay? dataPlayer;
    public TypeLevelMap typeLevelMap;
    public int mapId, stageId;
    /// <summary>The dumplings that were eaten before the match: 0 attack, 1 health, 2 attack speed, 3 defence.</summary>
    public List<int> dataPowerUp = [];
    public int ratioExp, ratioGold;
    public int bestTimeSurvival;
    public bool isSkipTrickMode;
    /// <summary>The land that has just been finished, or -1. The menu says so once.</summary>
    public int landFinished = -1;

    // ---- the other hero of a duel

    public DataPlayerInGamePlay? dataEnemy;
    public string nameEnemy = "", namePlayer = "";
    public int levelEnemy;
    /// <summary>How well he fights, from 0 to 1: his points say it, or his step on the Ladder.</summary>
    public float? practiceEnemy;
    /// <summary>The arena, 0 to 3.</summary>
    public int typeMap;
    public int goldBet, soulBet;

    // ---- trials

    /// <summary>A trial has just ended.</summary>
    public bool finishTryHero;
    /// <summary>The player liked the hero and wants him.</summary>
    public bool buyTryHero;
    /// <summary>The match is the first one of all, which teaches how to fight.</summary>
    public bool isTutorialTryHero;
    /// <summary>That match was completed; the hero scene says so once.</summary>
    public bool finishTutorialTryHero;

    // ---- raids

    public int idModeRaid, idStageRaid;
    /// <summary>A film has paid for stronger blows, armour and health.</summary>
    public bool isPowerUpVideo { get; set; }

    protected override void OnCreate() => className = nameof(DataSceneManager);

    public void Init() { }

    /// <summary>Strong enough to enjoy, and to win with.</summary>
    static DataPlayerObj Lend(int hero) => new()
    {
        heroId = hero, heroLevel = hero < FirstLentHero ? 4 : 14, weaponLevel = 4, armorLevel = 4, ringLevel = 4, amuletLevel = 4,
        listSkills = hero < FirstLentHero ? [100, 1, 400, 1, 500, 1, 1000, 1] : [100, 1, 400, 1, 1300, 1, 1900, 1],       // with his companion
    };

    // ---- before a match

    public void SetPowerUps(bool[] powerUps)
    {
        dataPowerUp = [];
        for (int i = 0; i < powerUps.Length; i++)
            if (powerUps[i]) dataPowerUp.Add(i);
    }

    public void LoadMapPVE(int mapId) => (currentMapId, map) = (mapId, MapPath(mapId));
    public void LoadMapRaid(int mapId) => (currentMapId, map) = (mapId, RaidPath(mapId));
    internal static string MapPath(int mapId) => "Map/PVE/Map" + mapId;
    internal static string RaidPath(int raid) => "Map/Raid/Map" + raid;

    public void SaveDataHeroTrying(int heroId)
    {
        (this.heroId, typeLevelMap, mapId, stageId) = (heroId, TypeLevelMap.Normal, 0, 8);
        int lent = heroId - FirstLentHero;
        if (lent >= 0 && lent < listDataTryingHero.Length) dataPlayerObject = listDataTryingHero[lent];
    }

    /// <summary>Who fights in a trial. Nothing changes in any other match.</summary>
    public void SetDataPlayer(bool isTryingHero)
    {
        if (!isTryingHero) return;
        dataPlayerObject ??= Lend(Math.Max(0, heroId));    // nobody has been lent yet
        dataPlayer = Snapshot(dataPlayerObject, heroId >= 0 ? heroId : dataPlayerObject.heroId);
        dataEnemy = Snapshot(dataEnemyObject, dataEnemyObject.heroId);
    }

    static DataPlayerInGamePlay Snapshot(DataPlayerObj hero, int id) => new()
    {
        h = id, l = hero.heroLevel, w = hero.weaponLevel, a = hero.armorLevel, r = hero.ringLevel, v = hero.amuletLevel, sn = hero.skinId,
        sl = hero.listSkills, al = hero.listAccessories,
    };
}
