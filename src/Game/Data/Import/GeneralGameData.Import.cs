/*
 * Fills the general settings of the game, from shop and offers to modes, gifts and events. A table
 * with a record per line goes through CSVReader.Read and then Rows, First or Last, depending on
 * whether the field holds a list or a single record. Tables whose columns differ in length or are
 * used as lists go through CSVReader.ReadPro, which returns columns instead. Loading again
 * replaces the fields, except that luckyPrizeData is an existing object that loads its own tables.
 */
namespace Krelo.Data;

// Loads the general tables. Used only by the bake.
public partial class GeneralGameData
{
    static List<T> Rows<T>(TextAsset table, Func<CsvRow, T> read) => [.. CSVReader.Read(table).Select(read)];
    /// <summary>
    /// Needs at least one row: a table with only a header throws on the index. Further rows are
    /// ignored.
    /// </summary>
    static T First<T>(TextAsset table, Func<CsvRow, T> read) => read(CSVReader.Read(table)[0]);
    /// <summary>
    /// Like First, but the bottom row counts, so a row appended to the table takes over from those
    /// above it.
    /// </summary>
    static T Last<T>(TextAsset table, Func<CsvRow, T> read) => read(CSVReader.Read(table)[^1]);

    // ---- shop, costumes, offers

    public void LoadItemValue(TextAsset? table)
    {
        // Without a table the four lists keep what they held.
        if (table == null) return;
        // A lookup gives an empty sequence for a type without rows, so all four tabs get a list,
        // if only an empty one. Rows of any other type are dropped.
        var rows = Rows(table, row => new ShopItemValue(row)).ToLookup(row => row.typeBuy);
        listItemShopTabSoul = [.. rows[TypeItemSell.Soul]];
        listItemShopTabStamina = [.. rows[TypeItemSell.Stamina]];
        listItemShopTabCoin = [.. rows[TypeItemSell.Gold]];
        listItemShopTabSkip = [.. rows[TypeItemSell.Skip]];
    }

    /// <summary>The rows are grouped by hero, starting with hero 0.</summary>
    public void LoadSkinData(TextAsset table)
    {
        listSkinsData = [];
        foreach (var row in CSVReader.Read(table))
        {
            int hero = row.Int("playerId");
            // A hero is added only when its number is the next free index, which keeps the index
            // equal to the hero number. Rows for heroes 0, 0, 1 pass; rows for 0, 2 stop at the
            // check below with "hero 2 comes before hero 1". Later rows may return to a hero that
            // is already listed.
            if (hero == listSkinsData.Count) listSkinsData.Add(new());
            if (hero < 0 || hero >= listSkinsData.Count) throw new CellException("playerId", $"hero {hero} comes before hero {listSkinsData.Count}");
            listSkinsData[hero].listSkinsData.Add(new(row.String("name"), hero, row.Int("id"), row.Float("price"), row.Float("soul"), row.Int("priority"),
                row.Bool("isEvent"), row.Bool("isFreeInPaidVersion"), row.String("androidIdStore"), row.String("iosIdStore"), row.String("animationSkinName")));
        }
    }

    public void LoadDataPremiumUser(TextAsset tiers, TextAsset texts)
    {
        premiumUserDatas = Rows(tiers, row => new PremiumUserData(row));
        premiumLocalizeDatas = Rows(texts, row => new PremiumUserLocalize(row));
    }

    public void LoadInvestmentData(TextAsset table) => listInvestmentData = Rows(table, row => new InvestmentData(row));
    public void LoadStarterPackage(TextAsset table) => starterPackageData = First(table, row => new StarterPackageData(row));
    public void LoadFirstPurchaseData(TextAsset table) => firstPurchaseData = First(table, row => new FirstPurchaseData(row));
    public void LoadAdvancePackageData(TextAsset table) => advancePackageData = Rows(table, row => new AdvancePackData(row));

    public void LoadGrowUpPackage(TextAsset souls, TextAsset skips)
    {
        growUpDatas = [GetGrowupFrom(souls), GetGrowupFrom(skips)];
        // The id is the position in the list: 0 for souls and 1 for skips.
        for (int i = 0; i < growUpDatas.Count; i++) growUpDatas[i].id = i;
    }

    /// <summary>
    /// The level column sets the number of rewards, and the id and item columns need a cell at each
    /// of those positions. Price and store ids belong to the whole package and are taken from the
    /// first line below the header. A bad number here throws a FormatException that doesn't name
    /// the column, since Cells.Int gets only the text.
    /// </summary>
    public GrowUpData GetGrowupFrom(TextAsset table)
    {
        var columns = CSVReader.ReadPro(table);
        return new()
        {
            listRewardData = [.. columns["level"].Select((level, i) =>
                new GrowUpRewardData(Cells.Int(columns["id"][i]), Cells.Int(level), new(columns["item"][i])))],
            price = Cells.Float(columns["price"][0]), androidId = columns["android_id"][0], iosId = columns["ios_id"][0],
        };
    }

    public void LoadDataPackage(TextAsset table) => listPackageData = Rows(table, row => new PackageData(row));
    public void LoadDataAccumulateSpend(TextAsset table) => listAccumulateSpendData = Rows(table, row => new AccumulateSpendData(row));
    public void LoadDataLimitedOffer(TextAsset table) => listLimitedOfferData = Rows(table, row => new LimitedOfferData(row));

    public void LoadHaloweenPumkinShop(TextAsset table) => listPumkinShopData = Rows(table, row => new PumkinShopData
    {
        id = row.Int("Id"), maxBuyTime = row.Int("MaxBuyTimes"), reward = row.Item("reward"), price = row.Item("price"),
    });

    public void LoadItemShopAccessoriesData(TextAsset table) => listItemShopAccessories = Rows(table, row => new ItemShopAccessoriesData(row));
    public void LoadExchangeRate(TextAsset table) => listExchangeRate = Rows(table, row => new ExchangeRate(row));
    public void LoadDataVideoRewardMain(TextAsset table) => listDataVideoRewardMain = Rows(table, row => new CSVDataVideoRewardMain(row));

    // ---- matches and modes

    public void LoadDataCreatePlayer(TextAsset table) => dataCreatePlayer = First(table, row => new CSVDataCreateplayer(row));
    public void LoadDataGameDifficult(TextAsset table) => listDataGameDifficult = Rows(table, row => new DataGameDifficult(row));

    public void LoadDataPotionInGame(TextAsset table) => listDataPotionInGame = Rows(table, row => new CSVDataPotionInGame(row));
    public void LoadDataPowerUp(TextAsset table) => listDataPowerUp = Rows(table, row => new CSVDataPowerUp(row));
    public void LoadDataRevivePrice(TextAsset table) => listDataRevivePrice = Rows(table, row => new CSVDataRevivePrice(row));
    public void LoadDataReviveValue(TextAsset table) => dataReviveValue = First(table, row => new CSVDataReviveValue(row));
    public void LoadDataVideoRewardInGame(TextAsset table) => listDataVideoRewardInGame = Rows(table, row => new CSVDataVideoRewardInGame(row));
    public void LoadDataSurvivalMechanic(TextAsset table) => dataSurvivalMechanic = First(table, row => new CSVDataSurvivalMechanic(row));

    public void LoadDataSurvivalVideoReward(TextAsset table) => listDataSurvivalVideoReward = Rows(table, row => new CSVDataSurvivalVideoReward(row));
    public void LoadDataTrickModeVideoReward(TextAsset table) => listDataTrickModeVideoReward = Rows(table, row => new CSVDataTrickModeVideoReward(row));

    public void LoadDataDifficultSurvivalLevel(TextAsset table) => listDataDifficultSurvivalLevel =
        Rows(table, row => new DifficultSurvivalLevel { typeMap = row.EnumValue<TypeLevelMap>("difficult"), time = row.Int("timeChange") });

    public void LoadDataSurvivalPlayCondition(TextAsset table) => survivalPlayCondition = Last(table, row => new SurvivalPlayCondition(row));
    public void LoadDataTrickModePlayCondition(TextAsset table) => trickModePlayCondition = Last(table, row => new TrickModePlayCondition(row));
    public void LoadDataSurvivalPrize(TextAsset table) => survivalPrize = Last(table, row => new ServivalPrize(row));

    public void LoadDataSurvivalEnemySpawn(TextAsset? table)
    {
        if (table != null) listSurvivalEnemies = Rows(table, row => new SurvivalEnemy(row));
    }

    public void LoadDataScoreEnemies(TextAsset table)
    {
        var columns = CSVReader.ReadPro(table);
        // Cutting after the last name that isn't empty keeps both lists equally long, so an index
        // means the same enemy in each. For the cells "a", "b", "" the last index is 1 and rows is
        // 2. With no names FindLastIndex returns -1, rows is 0 and both lists are empty. An empty
        // name between others is kept, and its score must still be a number.
        int rows = columns["monster_name"].FindLastIndex(name => name != "") + 1;       // a trailing line break adds an empty cell
        listEnemiesName = columns["monster_name"][..rows];
        listEnemiesScore = [.. columns["score"][..rows].Select(Cells.Int)];
    }

    public void LoadDataUpgradeMonsterSurvivalByTime(TextAsset table) => upgradeMonsterByTimeSurvival = Rows(table, row => new UpgradeMonsterByTime(row));

    /// <summary>
    /// The list is ordered by map and then by stage, whatever the order in the table. Rows equal in
    /// both keep their table order.
    /// </summary>
    public void LoadDataUnlock(TextAsset table) =>
        listDataUnlock = [.. Rows(table, row => new DataUnlock(row)).OrderBy(row => row.mapId).ThenBy(row => row.stageRequired)];

    public void LoadDataNameCollections(TextAsset table)
    {
        allName = new();
        foreach (var row in CSVReader.Read(table)) allName.AddName(row);
    }

    public void LoadDataAchievement(TextAsset table)
    {
        listAchievement = Rows(table, row => new AchievementCsv(row));
        // Marks one achievement per type, the one with the highest id: for ids 4, 6 and 5 it is 6,
        // wherever the row stands. A group from GroupBy has at least one element, so MaxBy finds
        // one.
        foreach (var kind in listAchievement.GroupBy(row => row.type)) kind.MaxBy(row => row.id)!.isLastOfType = true;
    }

    // ---- gifts, events, social networks

    public void LoadNewPlayGiftData(TextAsset table) => newPlayGiftData = Rows(table, row => new NewPlayGiftData(row));

    /// <summary>The conditions are written as key:value and separated by an ampersand.</summary>
    public void LoadDataNotification(TextAsset table) => listNotificationData = Rows(table, row =>
    {
        var gift = new RetensionGiftData { id = row.Int("id"), rewards = AccessoriesHelper.GetListItemFromDictionary("Retension Gift", row, "reward_") };
        // "days:3&level:5" gives two conditions. An empty cell still splits into one empty part,
        // which fails the test below, so a row needs at least one condition. The value may be
        // empty, as in "days:", and anything after a second colon is ignored.
        foreach (var pair in row.String("conditions").Split('&'))
        {
            var parts = pair.Split(':');
            if (parts.Length < 2 || parts[0].Trim() == "") throw new CellException("conditions", $"\"{pair}\" should be a key and a value, like days:3");
            gift.conditions[parts[0].Trim()] = parts[1].Trim();
        }
        return gift;
    });

    /// <summary>
    /// An isSpecial cell that is neither True nor False counts as false instead of stopping the
    /// load, but the column must exist. The day must fit in 16 bits.
    /// </summary>
    public void LoadDataDailyGift(TextAsset table) => listItemDaily =
        Rows(table, row => new ItemDaily(row.Short("day"), row.Item("item"), bool.TryParse(row.String("isSpecial"), out bool special) && special));

    public void LoadDataFacebook(TextAsset table)
    {
        // Single settings stand in the first line below the header, while share_reward may run on
        // for as many lines as there are rewards. Reading by column allows this mix, and the empty
        // share_reward cells are filtered out before an Item is made from them.
        var columns = CSVReader.ReadPro(table);
        FacebookReward Reward(string column) => new(new Item(columns[column][0]));
        int Number(string column) => Cells.Int(columns[column][0]);
        facebookData = new()
        {
            likeReward = Reward("like_reward"), inviteReward = Reward("invite_reward"), joinGroupReward = Reward("join_group_reward"),
            shareRewards = [.. columns["share_reward"].Where(cell => cell != "").Select(cell => new FacebookReward(new Item(cell)))],
            shareMaxTurnPerDay = Number("share_max_turn_per_day"), maxRewardInOneInvite = Number("invite_max_resource"),
            inviteMaxTurnPerDay = Number("invite_max_turn_per_day"),
        };
    }

    public void LoadDataFacebookGroupId(TextAsset table) => allFacebookGroupId = Rows(table, row => new FacebookGroupId(row));
    public void LoadDataShopLadder(TextAsset table) => listDataLadderShop = Rows(table, row => new ItemShopLadder(row));
    public void LoadDataRankLadder(TextAsset table) => listRankLadder = Rows(table, row => new LadderRank(row));
    public void LoadDataOnlinegift(TextAsset table) => listDataOnlineGift = Rows(table, row => new DataOnlineGift(row));
    public void LoadDataLuckyPrize(TextAsset? prizes, TextAsset? settings) => luckyPrizeData.LoadData(prizes, settings);
    public void LoadEventSaleData(List<TextAsset> tables) => allDataEventSale = [.. tables.Select(table => new EventSaleData(CSVReader.Read(table)))];
    public void LoadDataEventLadder(TextAsset table) => allDataEventLadder = Rows(table, row => new EventLadderData(row));
    public void LoadDataEventViral(TextAsset table) => allDataEventViral = Rows(table, row => new EventViralData(row));
    public void LoadDataEventStage(TextAsset table) => allDataEventStage = Rows(table, row => new EventStageData(row));
    public void LoadDataEventLogin(TextAsset table) => allDataEventLogin = Rows(table, row => new EventLoginData(row));
    public void LoadDataEventWheel(TextAsset freeTurns, TextAsset prizes) => eventWheelData = new(freeTurns, prizes);

    /// <summary>
    /// Each table becomes a group of its own, in the order of the list, and its rows stay together
    /// in that group.
    /// </summary>
    public void LoadDataEventExchange(List<TextAsset> tables) => allDataEventExchange =
        [.. tables.Select(table => new EventExchangeGroupData { allDataExchange = Rows(table, row => new EventExchangeData(row)) })];

    public void LoadDataEventLevelChallenges(List<TextAsset> tables) =>
        allDataEventLevelChallenges = [.. tables.Select(table => new EventLevelChallengesData(CSVReader.Read(table)))];
}
