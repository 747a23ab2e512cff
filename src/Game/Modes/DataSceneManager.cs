using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>Carries what was chosen in the menus into the next match, and what came of a match back. Every way into a match empties it first, and then fills
/// in all that its mode asks for; nobody else writes here before a match.</summary>
public sealed partial class DataSceneManager : SingletonMonoDontDestroy<DataSceneManager>
{
    const int FirstLentHero = 2;

    // ---- always the same

    public TypeMode typeMode = TypeMode.PVEMode;
    public string mapTryHero = "Map/PVE/Map0";
    /// <summary>The heroes who can be tried before they are bought, from the third one on.</summary>
    public DataPlayerObj[] listDataTryingHero = [.. Enumerable.Range(FirstLentHero, UtilityGame.MAX_HERO - FirstLentHero).Select(Lend)];
    public List<DataPlayerObj> dataTryingHeroTutorial = [Lend(0)];
    public DataPlayerObj dataEnemyObject = new();

    // ---- every match

    public DataPlayerInGamePlay? dataPlayer;

    // ---- all but duels and trials

    public int ratioExp, ratioGold;
    public float rateDropEventCoin;
    /// <summary>The dumplings that were eaten before the match: 0 attack, 1 health, 2 attack speed, 3 defence.</summary>
    public List<int> dataPowerUp = [];

    // ---- stages, raids and trials. The menu asks for them, too, when somebody comes back from a stage

    public TypeLevelMap typeLevelMap;
    public int mapId, stageId;
    public int currentMapId = -1;
    /// <summary>The template of the map.</summary>
    public string map = "";

    // ---- raids. The menu leads back to this one

    public int idModeRaid, idStageRaid;

    // ---- the Long Night and the Lantern Theatre

    /// <summary>A film has paid for stronger blows, armour and health.</summary>
    public bool isPowerUpVideo { get; set; }
    public int bestTimeSurvival;
    public ManagerSurvivalMode.Shortcut skipSurvival = new();
    public bool isSkipTrickMode;
    /// <summary>What a shortcut into the theatre has brought.</summary>
    public (int Gold, int Exp) brought;

    // ---- duels, and the Ladder

    public DataPlayerInGamePlay? dataEnemy;
    public string nameEnemy = "", namePlayer = "";
    /// <summary>As it is shown, counted from 1.</summary>
    public int levelEnemy;
    /// <summary>How well he fights, from 0 to 1: his points say it, or his step on the Ladder.</summary>
    public float? practiceEnemy;
    /// <summary>The arena, 0 to 3.</summary>
    public int typeMap;
    public int goldBet, soulBet;

    // ---- trials

    /// <summary>Who is tried, or -1 for the one of the loadout.</summary>
    public int heroId = -1;
    public DataPlayerObj? dataPlayerObject;
    /// <summary>The match is the first one of all, which teaches how to fight.</summary>
    public bool isTutorialTryHero;

    // ---- what came of a match

    /// <summary>A trial has just ended.</summary>
    public bool finishTryHero;
    /// <summary>The player liked the hero and wants him.</summary>
    public bool buyTryHero;
    /// <summary>The first match of all was completed; the hero scene says so once.</summary>
    public bool finishTutorialTryHero;
    /// <summary>The land that has just been finished, or -1. The menu says so once, however often he fights before he comes there.</summary>
    public int landFinished = -1;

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
    internal const string MapFolder = "Map/PVE/";
    internal static string MapPath(int mapId) => $"{MapFolder}Map{mapId}";
    internal static string RaidPath(int raid) => "Map/Raid/Map" + raid;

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
