/*
 * Gives the game one place to read its content tables. The template registered in DataTemplates
 * fills an instance from the baked data file, so the tables must be loaded before the lookups here
 * are useful. Part of the data sits in fields of this class, and the general tables sit in
 * generalGameData and are passed on by properties. The methods below turn a map level, hero id,
 * skill index or enemy id into a row, a text or a template path. Many log a bad index and return a
 * substitute, while others index directly and throw.
 */
using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Access to all content tables. The build prepares them; the game only reads them.</summary>
public partial class ObjectDataManager : SingletonMonoDontDestroy<ObjectDataManager>
{
    /// <summary>The drawings by their short names; used by <see cref="Atlas"/>.</summary>
    public SerializableDictionary<string, string> pictures = [];
    public CSVDataSpecialEnemy dataSpecialEnemy = new();
    public InAppPurchaseHero inAppPurchaseHero = new();
    public SpinLuckyTrickModeData spinTrickModeData = new();
    public StatEnemyRoundData statEnemyRoundData = new();
    public RoundMapTrickModeData roundMapTrickModeData = new();
    public RateDropTrickMode rateDropTrickMode = new();
    public SpinDifficultMapData spinDifficultMapData = new();
    public SpinDifficultRewardData spinDifficultRewardData = new();
    public List<IconPlayerInGame> listIconPlayerInGame = [];
    public SkillCollection skillCollection = new();
    public SkillPrice skillPrice = new();
    public HeroCollection heroCollection = new();
    public EquipmentCollection equipmentCollection = new();
    public TimeCoolDown maxTimeCDStamina = new(), maxTimeCDGift = new();
    /// <summary>
    /// Name parts for made-up characters. The two arrays are drawn from independently, so their
    /// lengths may differ and equal positions don't belong together.
    /// </summary>
    public string[] lastName = [], firstName = [];
    public ManagerPVPData managerPvpData = new();
    public QuestData questData = new();
    /// <summary>Gold that a match pays instead of a rewarded video.</summary>
    public int goldNoAds = 1000;
    public StatsSkillBigBang statsSkillBigBang = new();
    public StatsSkillComboShoot statsSkillComboShoot = new();
    public StatsSkillMegaBomb statsSkillMegaBomb = new();
    public StatsSkillFlameThrower statsSkillFlameThrower = new();
    [PublicApi] public StatsSkillUltraTechnology statsSkillUltraTechnology = new();
    public StatsSkillArrowRain statsSkillArrowRain = new();
    public StatsSkillChargeShot statsSkillChargeShot = new();
    public StatsSkillMultiShot statsSkillMultiShot = new();
    public StatsSkillSlideCombo statsSkillSlideCombo = new();
    public StatsSkillTyphoonBlow statsSkillTyphoonBlow = new();
    public StatsSkillGodOfWind statsSkillGodOfWind = new();
    public StatsSkillFireSpirit statsSkillFireSpirit = new();
    public StatsSkillEarthSpirit statsSkillEarthSpirit = new();
    public StatsSkillBlackHole statsSkillBlackHole = new();
    [PublicApi] public StatsSkillChaos statsSkillChaos = new();
    public StatsSkillWindSpirit statsSkillWindSpirit = new();
    [PublicApi] public StatsSkillVoidCreature statsSkillVoidCreature = new();
    public EventCoinMapData eventCoinMapData = new();
    public SpinHalloweenData spinHalloweenData = new();
    public List<EnemyMapCollection> listEnemyCollection = [];
    /// <summary>Enemy ids of the bosses.</summary>
    public List<int> listBossCollection = [];
    /// <summary>
    /// Two versions of the same kind of table. CollectionAccessoryData picks one on each read by
    /// the player's EnableOldDropRateOld, so code that needs the current rules should go through
    /// that property and not through these fields.
    /// </summary>
    public CollectionAccessoryData collectionAccessoryDataByMap = new(), collectionAccessoryDataByMonster = new();
    public List<DataLevelEnemy> dataEnemyPVE = [];
    /// <summary>
    /// Cache behind dataLevelConfigPVE, derived from dataEnemyPVE and therefore not serialized.
    /// </summary>
    [NonSerialized] Dictionary<int, DataLevelConfig>? _dataLevelConfigPVE;
    public List<DataLevelConfig> dataBossTutorials = [];
    public BonusLevelUp bonusLevelUp = new();
    public AccessoriesData accessoriesData = new();
    public GeneralGameData generalGameData = new();
    public NoelEventData dataNoelEvent = new();

    /// <summary>The maps and stages.</summary>
    public CampaignData campaign = new();
    /// <summary>Stats of the heroes' pets, and of the summoned one (<see cref="UtilityGame.SUMMONER_ID"/>).</summary>
    public List<DataLevelEnemy> dataPets = [];
    public ImmortalBoss5Config immortalBoss5Config = new();
    public Boss4SkillConfig boss4SkillConfig = new();
    public Boss4DropConfig boss4DropConfig = new();

    /// <summary>
    /// Loads nothing; the tables come from the data file that the template reads.
    /// </summary>
    public void Init() => className = "ObjectDataManager";

    // ---- tables

    public List<ShopItemValue> listItemShopTabSkip => generalGameData.listItemShopTabSkip;
    /// <summary>
    /// Like its neighbours, this returns the list of generalGameData itself and not a copy. A
    /// change made through it is seen by everyone who reads the table, and replacing
    /// generalGameData redirects the property at once.
    /// </summary>
    public List<ShopItemValue> listItemShopTabSoul => generalGameData.listItemShopTabSoul;
    public List<ShopItemValue> listItemShopTabStamina => generalGameData.listItemShopTabStamina;
    public List<ShopItemValue> listItemShopTabCoin => generalGameData.listItemShopTabCoin;
    public List<PackageData> listPackageData => generalGameData.listPackageData;
    public List<LimitedOfferData> listLimitedOfferData => generalGameData.listLimitedOfferData;
    public List<InvestmentData> listInvestmentData => generalGameData.listInvestmentData;
    public CSVDataCreateplayer dataCreatePlayer => generalGameData.dataCreatePlayer;
    public List<CSVDataPotionInGame> listDataPotionInGame => generalGameData.listDataPotionInGame;
    public List<DataGameDifficult> listDataGameDifficult => generalGameData.listDataGameDifficult;
    public List<CSVDataPowerUp> listDataPowerUp => generalGameData.listDataPowerUp;
    public List<CSVDataRevivePrice> listDataRevivePrice => generalGameData.listDataRevivePrice;
    public CSVDataReviveValue dataReviveValue => generalGameData.dataReviveValue;
    public List<CSVDataVideoRewardInGame> listDataVideoRewardInGame => generalGameData.listDataVideoRewardInGame;
    public List<CSVDataVideoRewardMain> listDataVideoRewardMain => generalGameData.listDataVideoRewardMain;
    public CSVDataSurvivalMechanic dataSurvivalMechanic => generalGameData.dataSurvivalMechanic;
    public TrickModePlayCondition trickModePlayCondition => generalGameData.trickModePlayCondition;
    public List<ItemDaily> listItemDaily => generalGameData.listItemDaily;
    public List<AccumulateSpendData> listAccumulateSpendData => generalGameData.listAccumulateSpendData;
    public List<ListSkinData> listSkinsData => generalGameData.listSkinsData;
    public List<string> listEnemiesName => generalGameData.listEnemiesName;
    public List<int> listEnemiesScore => generalGameData.listEnemiesScore;
    public FacebookData facebookData => generalGameData.facebookData;
    public List<SurvivalEnemy> listSurvivalEnemies => generalGameData.listSurvivalEnemies;
    public SurvivalPlayCondition survivalPlayCondition => generalGameData.survivalPlayCondition;
    public ServivalPrize survivalPrize => generalGameData.survivalPrize;
    public List<AchievementCsv> listAchievement => generalGameData.listAchievement;
    public List<RetensionGiftData> listNotificationData => generalGameData.listNotificationData;
    public List<PremiumUserData> premiumUserDatas => generalGameData.premiumUserDatas;
    public List<PremiumUserLocalize> premiumUserLocalizes => generalGameData.premiumLocalizeDatas;
    public EventWheelData eventWheelData => generalGameData.eventWheelData;
    public StarterPackageData starterPackageData => generalGameData.starterPackageData;
    public List<PumkinShopData> listPumkinShopData => generalGameData.listPumkinShopData;
    /// <summary>
    /// The pack of souls. The position is fixed, so the order of growUpDatas matters and an empty
    /// list throws.
    /// </summary>
    [PublicApi] public GrowUpData growUpData => generalGameData.growUpDatas[0];
    /// <summary>
    /// The pack of skip tickets, which needs a second row in growUpDatas.
    /// </summary>
    [PublicApi] public GrowUpData growUpDataSkip => generalGameData.growUpDatas[1];

    // ---- derived

    public Dictionary<int, DataLevelConfig> dataLevelConfigPVE
    {
        get
        {
            // The row count tells whether the cache is current. Read before loading, it is an
            // empty dictionary; when the table then has 200 rows, 0 differs from 200 and it is
            // built again. Replacing a row without changing the count goes unnoticed, so set the
            // property to null after such an edit.
            if (_dataLevelConfigPVE?.Count == dataEnemyPVE.Count) return _dataLevelConfigPVE;
            // Ids must be unique in dataEnemyPVE, as ToDictionary throws on a repeated key.
            return _dataLevelConfigPVE = dataEnemyPVE.ToDictionary(row => row.id, row => row.dataLevel);
        }
        // An assigned dictionary lasts only while its count equals that of dataEnemyPVE; otherwise
        // the next read replaces it.
        set => _dataLevelConfigPVE = value;
    }

    /// <summary>The sources of charms and materials, by the drop rules that are currently enabled.</summary>
    public CollectionAccessoryData CollectionAccessoryData =>
        PlayerFacts.Instance.EnableOldDropRateOld ? collectionAccessoryDataByMonster : collectionAccessoryDataByMap;

    /// <summary>Drop weight, duration and strength of a potion.</summary>
    public CSVDataPotionInGame GetDataPotion(TypeBonusInMap kind) => listDataPotionInGame.Find(row => row.Kind == kind) ?? new();

    /// <summary>
    /// The index is map × 15 + stage, so map 2 with stage 3 is row 33. If the table has only 30
    /// rows, that logs an error and gives row 0. The index must not be negative and the table must
    /// not be empty.
    /// </summary>
    public CSVDataPowerUp GetDataPowerUp(int mapLevel)
    {
        if (mapLevel < listDataPowerUp.Count) return listDataPowerUp[mapLevel];
        Log.Error("Error Data Power Up: " + mapLevel);
        return listDataPowerUp[0];
    }

    /// <summary>
    /// The ids 0 to 3 stand for damage, HP, speed and defence, the same numbering as in
    /// GetPricePowerUp's counterpart GetPercentPowerUp. Keep the two switches in step, or the
    /// player pays for one power and gets another.
    /// </summary>
    public int GetPricePowerUp(int mapLevel, int powerId)
    {
        var row = GetDataPowerUp(mapLevel);
        switch (powerId)
        {
            case 0: return row.priceDamage;
            case 1: return row.priceHP;
            case 2: return row.priceSpeed;
            case 3: return row.priceDef;
        }
        Log.Error("PowerId is not exist: " + powerId);
        // An unknown id is logged and priced as damage, so the caller still gets a price from the
        // row of this map level.
        return row.priceDamage;
    }

    /// <summary>
    /// Reads the strength of a power from the same row that GetPricePowerUp takes its price from,
    /// including the fallback to row 0 for a level past the end.
    /// </summary>
    public float GetPercentPowerUp(int mapLevel, int powerId)
    {
        var row = GetDataPowerUp(mapLevel);
        switch (powerId)
        {
            case 0: return row.percentDamage;
            case 1: return row.percentHP;
            case 2: return row.percentSpeed;
            case 3: return row.percentDef;
        }
        Log.Error("PowerId is not exist: " + powerId);
        return row.percentDef;
    }

    /// <summary>
    /// A level past the end gets the prices of row 0, logged as information and not as an error.
    /// </summary>
    public CSVDataRevivePrice GetDataRevive(int mapLevel)
    {
        if (mapLevel < listDataRevivePrice.Count) return listDataRevivePrice[mapLevel];
        Log.Info("Get Data Revive Failed: " + mapLevel);
        return listDataRevivePrice[0];
    }

    /// <summary>
    /// The table decides which ids exist: an id past its end gives an empty string, even if a
    /// translation for it is present.
    /// </summary>
    public string GetEnemyNameById(int id)
    {
        // A translation wins over the table. Id 12 looks up enemy_name_12, and if that text is
        // null or empty, the name in row 12 is used.
        if (id < listEnemiesName.Count) return Localize.GetLocalizedString("enemy_name_" + id) is { Length: > 0 } text ? text : listEnemiesName[id];
        Log.Error("Id enemy is not exist: " + id);
        return "";
    }

    /// <summary>Name of a hero's portrait.</summary>
    [PublicApi] public string GetIconPlayer(int heroId)
    {
        // A hero without a row gets the portrait of hero 0, so the list must have at least one
        // row.
        if (heroId < listIconPlayerInGame.Count) return listIconPlayerInGame[heroId].avatar;
        Log.Error("Hero is not exist");
        return listIconPlayerInGame[0].avatar;
    }

    /// <summary>Prizes of the Market Wheel (0) or the Palace Wheel (any other number).</summary>
    public List<LuckyPrizeItem> GetLuckyPrizeItem(int type) =>
        type == 0 ? generalGameData.luckyPrizeData.listPeasantPrize : generalGameData.luckyPrizeData.listRoyalPrize;

    // ---- heroes, skills, costumes

    public Hero GetHero(int heroId) => heroCollection.GetHero(heroId);
    public DataLevel GetHeroDataLevel(int heroId, int level) => GetHero(heroId).GetDataLevel(level);
    public SkillsConnection GetSkillsConnection(int heroId) => GetHero(heroId).SkillTree;

    /// <summary>
    /// Checks both ends of the index and returns a new, empty SkillData for a bad one. Callers
    /// don't have to test for null, but they can't tell the substitute from a real node except by
    /// its content.
    /// </summary>
    public SkillData GetSkillData(int heroId, int skillIndex)
    {
        var nodes = GetSkillsConnection(heroId).listSkills;
        if (skillIndex >= 0 && skillIndex < nodes.Count) return nodes[skillIndex];
        Log.Error($"Can't find skill connection: {heroId} {skillIndex}");
        return new();
    }

    /// <summary>
    /// Goes from the hero's skill tree to the node, and from the node's typeName to the skill in
    /// the collection. The result may be null, so callers have to test it.
    /// </summary>
    public T? GetSkill<T>(int heroId, int skillIndex) where T : Skill => skillCollection.GetSkill<T>(GetSkillData(heroId, skillIndex).typeName);
    public Tier GetTier(int skillIndex, int level) => skillPrice.GetTier(skillIndex, level);

    /// <summary>
    /// The hero id is the position in listSkinsData, so the rows must follow the hero ids without
    /// gaps; an id outside the list throws.
    /// </summary>
    public List<SkinData> GetListSkinData(int heroId) => listSkinsData[heroId].GetListSkins();
    public SkinData? GetSkinData(int heroId, int skinId) => listSkinsData[heroId].GetSkinById(skinId);
    public string GetSkinName(int heroId, int skinId) => UtilityGame.GetSkinName(heroId, skinId);

    /// <summary>The icon of a charm; null if it is missing.</summary>
    public Sprite? GetIconAccessory(string name)
    {
        var icon = Atlas.Get(name);
        // The test uses the name that the returned icon carries, not the requested one, so the
        // icon has to be fetched first.
        if (!Stage.Service<Art>().Missing.Contains(icon.Name)) return icon;
        Log.Error("Icon is not exist: " + name);
        return null;
    }

    // ---- templates

    public static string HeroPath(int index) => "Player/Player" + index;
    /// <summary>Index of the map whose collection contains the enemy; -1 if there is none.</summary>
    public int LandOf(int enemy)
    {
        // Searches from the last map to the first, so an enemy listed in maps 1 and 3 belongs to
        // 3. If no map has it, or there are no maps, the index ends at -1.
        int land = listEnemyCollection.Count - 1;
        while (land >= 0 && !listEnemyCollection[land].enemyIds.Contains(enemy)) land--;
        return land;
    }

    /// <summary>
    /// Folders count from 1 while map indexes count from 0: an enemy of map index 2 is under
    /// Enemy/Map3, and one in no collection is under Enemy/Map0. The last part is the raw table
    /// name and not the translation, so the path doesn't depend on the language, but renaming a row
    /// in the table changes it.
    /// </summary>
    public string EnemyPath(int index) => $"Enemy/Map{LandOf(index) + 1}/{listEnemiesName[index]}";
    /// <summary>
    /// The summoned pet has its own template; other indexes go into the name, so 3 gives
    /// SkillUlti/Skill_Ulti_Nv3.
    /// </summary>
    public static string PetPath(int index) => index == UtilityGame.SUMMONER_ID ? "Accessory/Summoner" : "SkillUlti/Skill_Ulti_Nv" + index;

    /// <summary>Creates the object that a charm adds to the hero; null for most charms.</summary>
    public SceneObject? GetAccessory(string name) => Stage.Templates.Has("Accessory/" + name) ? Stage.Templates.Make("Accessory/" + name) : null;

    // ---- names

    [PublicApi] public string GetRandomCharacterFirstName() => firstName[RandNumber.Random(0, firstName.Length)].Trim();
    /// <summary>
    /// Trim drops white space around the table entry, so joined names don't get stray gaps. The
    /// array must not be empty.
    /// </summary>
    [PublicApi] public string GetRandomCharacterLastName() => lastName[RandNumber.Random(0, lastName.Length)].Trim();
}

/// <summary>The enemies of one map, as shown in the album.</summary>
public class EnemyMapCollection
{
    public List<int> enemyIds = [];
}
