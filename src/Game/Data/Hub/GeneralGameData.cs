/*
 * Holds the rows of the general tables in public fields, which begin as empty lists or default
 * objects until the table data is read into them. ObjectDataManager owns an instance and passes
 * many of these fields on under its own properties. Feature unlocks go through a lookup by id that
 * is built from listDataUnlock on first use, and RequiredLevel falls back to built-in levels when
 * the table has no row for a feature. The next welcome gift combines a list here with the player's
 * position in it, which comes from PlayerFacts.
 */
namespace Krelo.Data;

/// <summary>The general tables: shop, offers, gifts, events and the rules of the modes. Lists have the order of their tables.</summary>
public partial class GeneralGameData
{
    /// <summary>
    /// Four separate lists, one per shop tab, so adding a row to one leaves the others alone.
    /// </summary>
    public List<ShopItemValue> listItemShopTabSoul = [], listItemShopTabStamina = [], listItemShopTabSkip = [], listItemShopTabCoin = [];
    /// <summary>By hero id.</summary>
    public List<ListSkinData> listSkinsData = [];
    public List<PremiumUserData> premiumUserDatas = [];
    /// <summary>
    /// ObjectDataManager exposes this list as premiumUserLocalizes, so a search for its uses has to
    /// cover both names.
    /// </summary>
    public List<PremiumUserLocalize> premiumLocalizeDatas = [];
    public List<InvestmentData> listInvestmentData = [];
    public StarterPackageData starterPackageData = new();
    public List<AdvancePackData> advancePackageData = [];
    public FirstPurchaseData firstPurchaseData = new();
    /// <summary>
    /// The order of rows is the order of giving, because PlayerFacts.currentGift is a position in
    /// this list. Inserting or removing a row changes which gift a player in the middle of the
    /// series gets next.
    /// </summary>
    public List<NewPlayGiftData> newPlayGiftData = [];
    /// <summary>Two packs: souls, then skip tickets.</summary>
    public List<GrowUpData> growUpDatas = [];
    public List<PackageData> listPackageData = [];
    public List<AccumulateSpendData> listAccumulateSpendData = [];
    public List<RetensionGiftData> listNotificationData = [];
    public CSVDataCreateplayer dataCreatePlayer = new();
    public List<CSVDataPotionInGame> listDataPotionInGame = [];
    /// <summary>Use <see cref="UtilityGame.GetTypeMapId"/> as the index. The first row is unused.</summary>
    public List<DataGameDifficult> listDataGameDifficult = [];
    /// <summary>At index map × 15 + stage.</summary>
    public List<CSVDataPowerUp> listDataPowerUp = [];
    /// <summary>
    /// GetDataRevive uses the map level as the index and falls back to row 0 for levels past the
    /// end, so the table needs at least one row.
    /// </summary>
    public List<CSVDataRevivePrice> listDataRevivePrice = [];
    public CSVDataReviveValue dataReviveValue = new();
    public List<CSVDataVideoRewardInGame> listDataVideoRewardInGame = [];
    public List<CSVDataVideoRewardMain> listDataVideoRewardMain = [];
    public CSVDataSurvivalMechanic dataSurvivalMechanic = new();
    public List<CSVDataSurvivalVideoReward> listDataSurvivalVideoReward = [];
    public List<DifficultSurvivalLevel> listDataDifficultSurvivalLevel = [];
    public TrickModePlayCondition trickModePlayCondition = new();
    public List<CSVDataTrickModeVideoReward> listDataTrickModeVideoReward = [];
    public List<ItemDaily> listItemDaily = [];
    public List<LimitedOfferData> listLimitedOfferData = [];
    /// <summary>By enemy id, like the scores.</summary>
    public List<string> listEnemiesName = [];
    public List<int> listEnemiesScore = [];
    public FacebookData facebookData = new();
    public List<SurvivalEnemy> listSurvivalEnemies = [];
    public SurvivalPlayCondition survivalPlayCondition = new();
    public ServivalPrize survivalPrize = new();
    public List<AchievementCsv> listAchievement = [];
    public List<ExchangeRate> listExchangeRate = [];
    public List<ItemShopLadder> listDataLadderShop = [];
    public List<LadderRank> listRankLadder = [];
    public NameCollections allName = new();
    public List<DataOnlineGift> listDataOnlineGift = [];
    public List<PumkinShopData> listPumkinShopData = [];
    public List<ItemShopAccessoriesData> listItemShopAccessories = [];
    public List<FacebookGroupId> allFacebookGroupId = [];
    public List<UpgradeMonsterByTime> upgradeMonsterByTimeSurvival = [];
    public List<EventSaleData> allDataEventSale = [];
    public List<EventLadderData> allDataEventLadder = [];
    public List<EventViralData> allDataEventViral = [];
    public List<EventStageData> allDataEventStage = [];
    public List<EventLoginData> allDataEventLogin = [];
    public List<EventExchangeGroupData> allDataEventExchange = [];
    public List<EventLevelChallengesData> allDataEventLevelChallenges = [];
    public EventWheelData eventWheelData = new();
    public LuckyPrizeData luckyPrizeData = new();
    /// <summary>Sorted by map, then by stage.</summary>
    public List<DataUnlock> listDataUnlock = [];
    /// <summary>
    /// Derived from listDataUnlock, so it is kept out of serialization and built again on demand.
    /// </summary>
    [NonSerialized] IdMap<DataUnlock>? _dictionaryDataUnlock;

    /// <summary>
    /// An empty map counts as not built: a read before the table is loaded doesn't leave the lookup
    /// empty for good. Once it holds a row it is reused, so later additions to listDataUnlock don't
    /// show up here.
    /// </summary>
    public Dictionary<int, DataUnlock> dictionaryDataUnlock =>
        _dictionaryDataUnlock is { Count: > 0 } known ? known : _dictionaryDataUnlock = new(listDataUnlock, row => row.id);

    /// <summary>The row of a feature; null if the table doesn't have it.</summary>
    public DataUnlock? FindUnlock(Feature feature) => dictionaryDataUnlock.GetValueOrDefault((int)feature);

    /// <summary>The hero level, as displayed, that a feature requires.</summary>
    public int RequiredLevel(Feature feature) => FindUnlock(feature)?.levelRequired ?? feature switch
    {
        Feature.Accessory => 8,
        Feature.Survival => 10,
        Feature.TrickMode => 22,
        Feature.PVP => 30,
        Feature.Ladder => 15,
        Feature.Raid => 16,
        _ => 0,
    };

    /// <summary>The next welcome gift; an empty one after the last.</summary>
    public NewPlayGiftData currentPlayGiftData
    {
        // With 7 gifts, positions 0 to 6 give a row, while 7 logs an error and gives a new empty
        // gift. Callers therefore never get null from the fallback, but each such read creates
        // another object.
        get
        {
            int next = PlayerFacts.Instance.currentGift;
            if (next >= 0 && next < newPlayGiftData.Count) return newPlayGiftData[next];
            Engine.Journal.Error("limit list data PlayGiftData");
            return new();
        }
    }
}
