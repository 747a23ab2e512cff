namespace Krelo.Data;

/// <summary>A campaign map.</summary>
public class MapTotalLevel
{
    /// <summary>Name in the tables, such as "Almost Village". It isn't displayed.</summary>
    public string name = "";
    /// <summary>Key of the displayed name.</summary>
    public string nameMap = "";
    /// <summary>Folder of its drawings, such as "almost-village".</summary>
    public string land = "";
    public List<MapLevel> listMapState = [];
}

/// <summary>A stage of the campaign.</summary>
public class MapLevel : SpawnPoint
{
    public string name = "";
    public int stageId;
    public bool isBoss;
    /// <summary>Whether a special enemy appears, apart from bosses.</summary>
    public bool isSpecial;
    public float rwGold;
    public float rwExp;
    public int stamina;
    /// <summary>Recommended power on the easiest difficulty.</summary>
    public int battlePoint;

    public override void LoadDataSpawnPoint(TextAsset dataMap, ObjectDataManager? objectDataManager)
    {
        onLoadSpawnPoint = () => isSpecial = true;
        base.LoadDataSpawnPoint(dataMap, objectDataManager);
    }

    public override void LoadDataPower(ObjectDataManager objectDataManager) => LoadDataPower(TypeLevelMap.Normal, objectDataManager);
}

/// <summary>A raid map.</summary>
public class RaidTotalLevel
{
    public string nameMap = "";
    public List<RaidLevel> listMapState = [];
}

/// <summary>A stage of a raid.</summary>
public class RaidLevel : SpawnPoint
{
    public TypeLevelMap typeMap;
    public int idMap;
    public int idStage;
    public List<Item> reward = [];
    /// <summary>Required hero level.</summary>
    public int levelRequier;
    public int battleP;

    public override void LoadDataPower(ObjectDataManager objectDataManager) => LoadDataPower(typeMap, objectDataManager);
}

/// <summary>A reward of a raid.</summary>
public class RewardRaidData
{
    public TypeResources typeResources;
    public int id;
    public int count;
}

/// <summary>All maps for single players: campaign, raids and tutorials.</summary>
public partial class CampaignData
{
    public List<MapTotalLevel> listAllMap = [];
    public List<RaidTotalLevel> listRaidMap = [];
    public List<MapLevel> mapTryHeroTutorials = [];
}

/// <summary>The features that are unlocked by progress. The values are the ids of the table quests/unlocks.</summary>
public enum Feature { BlackMarket = 0, Accessory = 2, Survival = 4, TrickMode = 5, PVP = 6, Ladder = 7, Raid = 8 }

/// <summary>The stage and the level that unlock a <see cref="Feature"/>.</summary>
public class DataUnlock
{
    public int id;
    public int mapId;
    public int stageRequired;
    public int levelRequired;
    public string localName = "";
    public string spriteName = "";
    public float spriteSizeWidth, spriteSizeHeight;
    public string keyDescription = "";

    public DataUnlock() { }

    public DataUnlock(CsvRow row)
    {
        id = row.Int("id");
        levelRequired = row.Int("levelRequired");
        mapId = row.Int("mapID");
        stageRequired = row.Int("stageRequired");
        localName = row.String("localName");
        spriteName = row.String("spriteName");
        spriteSizeWidth = row.Float("spriteSizeWidth");
        spriteSizeHeight = row.Float("spriteSizeHeight");
        keyDescription = row.String("localID");
    }

    public string name => Localize.GetLocalizedString(localName);
    public string Description => Localize.GetLocalizedString(keyDescription);
}
