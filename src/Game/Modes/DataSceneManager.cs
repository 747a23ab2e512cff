using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>Carries the choices of the menus into the next match, and the outcome of a match back to the menus. Only the methods named SaveData prepare a
/// match: they reset everything first, then set what the mode reads.</summary>
public sealed partial class DataSceneManager : SingletonMonoDontDestroy<DataSceneManager>
{
    const int FirstTrialHero = 2;

    // ---- constant

    public TypeMode typeMode = TypeMode.PVEMode;
    public string mapTryHero = "Map/PVE/Map0";
    /// <summary>Preset heroes for trials, from the third hero on.</summary>
    public DataPlayerObj[] listDataTryingHero = [.. Enumerable.Range(FirstTrialHero, UtilityGame.MAX_HERO - FirstTrialHero).Select(CreatePresetHero)];
    public List<DataPlayerObj> dataTryingHeroTutorial = [CreatePresetHero(0)];
    public DataPlayerObj dataEnemyObject = new();

    // ---- all modes

    public DataPlayerInGamePlay? dataPlayer;

    // ---- all modes except duels and trials

    public int ratioExp, ratioGold;
    public float rateDropEventCoin;
    /// <summary>Power-ups that were bought for this match: 0 attack, 1 health, 2 attack speed, 3 defence.</summary>
    public List<int> dataPowerUp = [];

    // ---- stages, raids and trials; the menu reads them again after a stage

    public TypeLevelMap typeLevelMap;
    public int mapId, stageId;
    public int currentMapId = -1;
    /// <summary>The template of the map.</summary>
    public string map = "";

    // ---- raids; the menu returns to this one

    public int idModeRaid, idStageRaid;

    // ---- survival and trick mode

    /// <summary>True if an ad was watched for more attack, armour and health.</summary>
    public bool isPowerUpVideo { get; set; }
    public int bestTimeSurvival;
    public ManagerSurvivalMode.Shortcut skipSurvival = new();
    public bool isSkipTrickMode;
    /// <summary>Rewards of the rounds that were skipped in trick mode. They are credited before the match.</summary>
    public (int Gold, int Exp) skippedRewards;

    // ---- duels and the Ladder

    public DataPlayerInGamePlay? dataEnemy;
    public string nameEnemy = "", namePlayer = "";
    /// <summary>The level as it is displayed, counted from 1.</summary>
    public int levelEnemy;
    /// <summary>Playing skill of the rival from 0 to 1, derived from his points or his rank on the Ladder; null if unknown.</summary>
    public float? practiceEnemy;
    /// <summary>The arena, 0 to 3.</summary>
    public int typeMap;
    public int goldBet, soulBet;

    // ---- trials

    /// <summary>The hero who is tried, or -1 for the hero of <see cref="dataPlayerObject"/>.</summary>
    public int heroId = -1;
    public DataPlayerObj? dataPlayerObject;
    /// <summary>True in the tutorial match, which teaches how to fight.</summary>
    public bool isTutorialTryHero;

    // ---- outcome of the last match

    /// <summary>A trial has just ended.</summary>
    public bool finishTryHero;
    /// <summary>The player wants to buy the hero after the trial.</summary>
    public bool buyTryHero;
    /// <summary>The tutorial match was completed. The hero selection announces it once.</summary>
    public bool finishTutorialTryHero;
    /// <summary>The map that was just completed, or -1. It is kept through further matches and restarts until the menu has announced it.</summary>
    public int landFinished
    {
        get => Stage.Service<Settings>().GetInt(nameof(landFinished), -1);
        set => Stage.Service<Settings>().SetInt(nameof(landFinished), value);
    }

    protected override void OnCreate() => className = nameof(DataSceneManager);

    public void Init() { }

    /// <summary>Creates a preset hero who is strong enough to win.</summary>
    static DataPlayerObj CreatePresetHero(int hero) => new()
    {
        heroId = hero, heroLevel = hero < FirstTrialHero ? 4 : 14, weaponLevel = 4, armorLevel = 4, ringLevel = 4, amuletLevel = 4,
        listSkills = hero < FirstTrialHero ? [100, 1, 400, 1, 500, 1, 1000, 1] : [100, 1, 400, 1, 1300, 1, 1900, 1],       // with his pet
    };

    // ---- preparing a match

    public void SetPowerUps(bool[] powerUps)
    {
        dataPowerUp = [];
        for (int i = 0; i < powerUps.Length; i++)
            if (powerUps[i]) dataPowerUp.Add(i);
    }

    public void LoadMapPVE(int mapId)
    {
        currentMapId = mapId;
        map = MapPath(mapId);
    }


    public void LoadMapRaid(int mapId)
    {
        currentMapId = mapId;
        map = RaidPath(mapId);
    }

    internal const string MapFolder = "Map/PVE/";
    internal static string MapPath(int mapId) => $"{MapFolder}Map{mapId}";
    internal static string RaidPath(int raid) => "Map/Raid/Map" + raid;

    /// <summary>Sets the heroes of a trial. Does nothing in other matches.</summary>
    public void SetDataPlayer(bool isTryingHero)
    {
        if (!isTryingHero) return;
        dataPlayerObject ??= CreatePresetHero(Math.Max(0, heroId));    // no preset was chosen
        dataPlayer = Snapshot(dataPlayerObject, heroId >= 0 ? heroId : dataPlayerObject.heroId);
        dataEnemy = Snapshot(dataEnemyObject, dataEnemyObject.heroId);
    }

    static DataPlayerInGamePlay Snapshot(DataPlayerObj hero, int id) => new()
    {
        h = id, l = hero.heroLevel, w = hero.weaponLevel, a = hero.armorLevel, r = hero.ringLevel, v = hero.amuletLevel, sn = hero.skinId,
        sl = hero.listSkills, al = hero.listAccessories,
    };
}
