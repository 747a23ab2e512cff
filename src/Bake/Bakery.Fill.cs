/*
 * Copies the content tables into an ObjectDataManager, one area of the game after another. Most
 * steps go through Read, ReadAll or Try, which hand tables to a loader or lambda and turn the
 * exceptions they expect into entries in Problems, so that one bad table doesn't hide mistakes in
 * the next. Bake checks the cells of all tables before it calls Fill, and returns null if any
 * problem was found; BakeUnchecked calls Fill directly. The order matters where a step uses what
 * an earlier one stored, such as names, skills, companions and raid maps.
 */
using Krelo.Engine;

namespace Krelo.Bake;

// Which table fills which part of the game's data.
sealed partial class Bakery
{
    /// <summary>
    /// A new table needs a call in one of these steps: Bake reports the tables that are still in
    /// tables.Left after Fill as read by no code.
    /// </summary>
    void Fill(ObjectDataManager data)
    {
        Read("pictures", table =>
        {
            // Rows are added one by one, so those before a failing row stay in the data. That does
            // no harm in Bake, which returns null once there is a problem.
            foreach (var row in CSVReader.Read(table)) data.pictures.Add(row.String("name"), row.String("drawing"));
        });
        // Must come before FillHeroes, which copies the first and last names out of
        // generalGameData.allName.
        FillGeneral(data.generalGameData);
        FillAccessories(data.accessoriesData);
        FillHeroes(data);
        FillEnemies(data);
        FillModes(data);
        FillMaps(data);
        // Runs last, so that it gets the data with everything the tables above have put into it.
        ItemSources.Fill(data);
    }

    /// <summary>
    /// The loaders are passed as method groups on the same GeneralGameData, so each one adds its
    /// part to one shared object. Read calls them at once, in the order of these lines.
    /// </summary>
    void FillGeneral(GeneralGameData general)
    {
        Read("shop/currencies", general.LoadItemValue);
        Read("heroes/skins", general.LoadSkinData);
        // With two names, both tables go to one loader. Only the first becomes currentTable, so a
        // mistake in the second is also reported under the first one's file.
        Read("shop/premium_tiers", "shop/premium_texts", general.LoadDataPremiumUser);
        Read("shop/investments", general.LoadInvestmentData);
        Read("shop/starter_pack", general.LoadStarterPackage);
        Read("shop/first_purchase", general.LoadFirstPurchaseData);
        Read("shop/advance_packs", general.LoadAdvancePackageData);
        Read("shop/grow_up", "shop/grow_up_skip", general.LoadGrowUpPackage);
        Read("shop/packages", general.LoadDataPackage);
        Read("shop/accumulated_spending", general.LoadDataAccumulateSpend);
        Read("shop/limited_offers", general.LoadDataLimitedOffer);
        Read("shop/accessories", general.LoadItemShopAccessoriesData);
        Read("shop/exchange_rates", general.LoadExchangeRate);
        Read("shop/main_videos", general.LoadDataVideoRewardMain);

        Read("gifts/start", general.LoadDataCreatePlayer);
        Read("gifts/new_player", general.LoadNewPlayGiftData);
        Read("gifts/retention", general.LoadDataNotification);
        Read("gifts/daily", general.LoadDataDailyGift);
        Read("gifts/online", general.LoadDataOnlinegift);
        Read("gifts/social", general.LoadDataFacebook);
        Read("gifts/social_groups", general.LoadDataFacebookGroupId);
        Read("quests/unlocks", general.LoadDataUnlock);
        Read("quests/names", general.LoadDataNameCollections);
        Read("quests/achievements", general.LoadDataAchievement);

        Read("stages/potions", general.LoadDataPotionInGame);
        Read("stages/power_ups", general.LoadDataPowerUp);
        Read("stages/revive_prices", general.LoadDataRevivePrice);
        Read("stages/revive_values", general.LoadDataReviveValue);
        Read("stages/video_gifts", general.LoadDataVideoRewardInGame);
        Read("enemies/difficulties", general.LoadDataGameDifficult);
        Read("enemies/names_and_scores", general.LoadDataScoreEnemies);

        Read("modes/survival_rules", general.LoadDataSurvivalMechanic);
        Read("modes/survival_video", general.LoadDataSurvivalVideoReward);
        Read("modes/survival_difficulties", general.LoadDataDifficultSurvivalLevel);
        Read("modes/survival_entry", general.LoadDataSurvivalPlayCondition);
        Read("modes/survival_prize", general.LoadDataSurvivalPrize);
        Read("modes/survival_enemies", general.LoadDataSurvivalEnemySpawn);
        Read("modes/survival_growth", general.LoadDataUpgradeMonsterSurvivalByTime);
        Read("modes/trick_entry", general.LoadDataTrickModePlayCondition);
        Read("modes/trick_video", general.LoadDataTrickModeVideoReward);
        Read("pvp/ladder_ranks", general.LoadDataRankLadder);
        Read("pvp/ladder_shop", general.LoadDataShopLadder);

        // The # stands for the part of the name that differs within a family of tables. ReadAll
        // passes the whole family as one list and doesn't set currentTable, so a problem is
        // reported under the family's name instead of a single table.
        ReadAll("events/sale_#", general.LoadEventSaleData);
        Read("events/ladder", general.LoadDataEventLadder);
        Read("events/viral", general.LoadDataEventViral);
        Read("events/stages", general.LoadDataEventStage);
        Read("events/login", general.LoadDataEventLogin);
        ReadAll("events/exchange_#", general.LoadDataEventExchange);
        ReadAll("events/level_challenge_#", general.LoadDataEventLevelChallenges);
        Read("events/wheel_free_turns", "events/wheel_roll_prizes", general.LoadDataEventWheel);
        Read("events/lucky_wheel", "events/lucky_wheel_settings", general.LoadDataLuckyPrize);
        Read("events/pumpkin_shop", general.LoadHaloweenPumkinShop);
    }

    /// <summary>
    /// Each difficulty from easy to hell has its own table and its own loader, for materials and
    /// again for recipes. A further difficulty therefore needs two more lines here as well as two
    /// more loaders.
    /// </summary>
    void FillAccessories(AccessoriesData data)
    {
        Read("accessories/monster_drops", data.ReadDataMonsterDrop);
        Read("accessories/recipes", data.ReadDataRecipes);
        Read("accessories/materials", data.ReadDataMaterials);
        Read("accessories/properties", data.ReadDataProperties);
        Read("accessories/accessories", data.ReadDataAccessories);
        Read("accessories/upgrades", data.ReadDataUpgradeAccessories);
        Read("accessories/cards", data.ReadDataCards);
        Read("accessories/crystals", data.ReadDataCrystals);
        // The loader needs the list of crates together with the rates of each crate, so the rate
        // tables are fetched inside the lambda. If that fails, the problem is filed under
        // accessories/crates.
        Read("accessories/crates", table => data.ReadDataCrates(table, [.. tables.MatchingTables("accessories/crate#_rates")]));
        Read("accessories/fragments", data.ReadDataFragmentAccessory);
        Read("accessories/rarity_fragments", data.ReadDataFragmentRarity);
        Read("accessories/chest_items", data.ReadDataChestItem);
        ReadAll("accessories/chest_item#_rates", data.ReadDataChestItemRate);
        Read("accessories/rarity_items", data.ReadDataRarityItemData);
        Read("accessories/drops_materials_easy", data.ReadEasyDataDropRateMaterialsData);
        Read("accessories/drops_materials_normal", data.ReadNormalDataDropRateMaterialsData);
        Read("accessories/drops_materials_hard", data.ReadHardDataDropRateMaterialsData);
        Read("accessories/drops_materials_extreme", data.ReadExtremeDataDropRateMaterialsData);
        Read("accessories/drops_materials_nightmare", data.ReadNightmareDataDropRateMaterialsData);
        Read("accessories/drops_materials_hell", data.ReadHellDataDropRateMaterialsData);
        Read("accessories/drops_recipes_easy", data.ReadEasyDataDropRateRecipesData);
        Read("accessories/drops_recipes_normal", data.ReadNormalDataDropRateRecipesData);
        Read("accessories/drops_recipes_hard", data.ReadHardDataDropRateRecipesData);
        Read("accessories/drops_recipes_extreme", data.ReadExtremeDataDropRateRecipesData);
        Read("accessories/drops_recipes_nightmare", data.ReadNightmareDataDropRateRecipesData);
        Read("accessories/drops_recipes_hell", data.ReadHellDataDropRateRecipesData);
        Read("accessories/black_market", data.ReadBlackMarketData);
        Read("accessories/keys", data.ReadKeyItemData);
        Read("accessories/black_market_resets", data.ReadDataResetMarket);
        Read("stages/reward_unlock", data.ReadDataRewardUnlockPVE);
        Read("accessories/slots_by_level", data.ReadSlotInventoryUnlock);
        Read("accessories/slot_prices", data.ReadSlotPurchase);
        // Flattens the tables into a single list, map by map and stage by stage: with S stages per
        // map, stage 1 of map 2 is at index S. Uses Try because there is no single table to take;
        // the name with # serves only for the report.
        Try("stages/drops_map#", () => data.ReadDataMapDropRateItemsData([.. StageTables("stages/drops_map{0}_stage{1:00}").SelectMany(map => map)]));
    }

    /// <summary>The tables of all stages by map. The name contains both numbers, counted from 1.</summary>
    List<List<TextAsset>> StageTables(string name)
    {
        // Maps are counted until one has no table for its first stage, so a gap ends the search:
        // if map 3 lacks stage 1, map 4 isn't looked at. Within a map that was found, each stage
        // up to MAX_STAGE_IN_MAP is taken. For map 2 and stage 3, the spawn pattern gives
        // stages/spawn_map2_stage03.
        var maps = new List<List<TextAsset>>();
        for (int map = 1; tables.Find(string.Format(name, map, 1)) != null; map++)
            maps.Add([.. Enumerable.Range(1, UtilityGame.MAX_STAGE_IN_MAP).Select(stage => tables.Take(string.Format(name, map, stage)))]);
        return maps;
    }

    /// <summary>
    /// Keep the order of the reads: the skill trees are attached to heroes from heroes/heroes, and
    /// the level tables of skills are found through the list from skills/skills.
    /// </summary>
    void FillHeroes(ObjectDataManager data)
    {
        Read("heroes/heroes", table =>
        {
            // Both lists below are made from the same rows in the same order, so an index means
            // the same hero in each.
            var rows = CSVReader.Read(table);
            data.heroCollection._listHero = [.. rows.Select(row => new Hero
            {
                name = "Hero" + row.String("id"), _name = row.String("name"), _description = row.String("description"), _spriteName = row.String("spriteName"),
            })];
            data.listIconPlayerInGame = [.. rows.Select(row => new IconPlayerInGame
            {
                avatar = row.String("spriteName"), attack = row.String("attackIcon"), jump = row.String("jumpIcon"), dash = row.String("dashIcon"),
            })];
        });
        // The loader gets all the heroes' level tables at once, in the order in which
        // MatchingTables returns them.
        ReadAll("heroes/hero#_levels", list => data.LoadDataPlayer([.. list]));
        Read("heroes/equipment_levels", data.LoadDataEquipment);
        Read("heroes/equipment_looks", table =>
        {
            // Groups the looks by piece and hero, and keeps the order of the rows within each
            // group. A lookup gives an empty sequence for a missing key, so a piece without rows
            // ends up with an empty list and causes no exception.
            var looks = CSVReader.Read(table).ToLookup(row => (row.String("piece"), row.Int("hero")),
                row => new EquipmentLink { _icon = row.String("icon"), _spine = row.String("attachment") });
            Equipment Piece(string piece, int hero) => new() { _listEquipmentLink = [.. looks[(piece, hero)]] };
            var equipment = data.equipmentCollection;
            // Rings and amulets look the same on all heroes; their rows have -1 in the hero
            // column.
            equipment._ring = Piece("ring", -1);
            equipment._armulet = Piece("amulet", -1);
            // The position in the weapon and armour lists is the hero's number, from 0 to MAX_HERO
            // - 1. Rows with a number outside this range are never picked up.
            equipment._listWeapon = [.. Enumerable.Range(0, UtilityGame.MAX_HERO).Select(hero => Piece("weapon", hero))];
            equipment._listArmor = [.. Enumerable.Range(0, UtilityGame.MAX_HERO).Select(hero => Piece("armour", hero))];
        });
        Read("heroes/level_up_bonus", data.bonusLevelUp.LoadDataCsv);
        Read("heroes/buyable", data.LoadInAppPurchaseHero);
        (data.firstName, data.lastName) = ([.. data.generalGameData.allName.firstName], [.. data.generalGameData.allName.lastName]);

        // The order of the rows counts: the next step builds file names from each skill's position
        // in this list.
        Read("skills/skills", table => data.skillCollection._listSkill = [.. CSVReader.Read(table).Select(Skill)]);
        Read("skills/tiers", table =>
        {
            // The price tables are only stored here, as text assets in the tiers, before
            // LoadDataSkill runs.
            data.skillPrice.listTierLevels = [.. tables.MatchingTables("skills/tier#_prices").Select(prices => new TierLevel { textAsset = prices })];
            // The name consists of the position, counted from 1 with two digits, and the type: a
            // third skill of type X is read from skills/03_X. The id column plays no part, so
            // inserting a row renames the tables of all skills after it. The query runs only when
            // it is spread into the call below, still inside Read, which reports a failure under
            // skills/tiers.
            var levels = data.skillCollection._listSkill.Select((skill, i) => tables.Take($"skills/{i + 1:00}_{skill._typeName}"));
            data.LoadDataSkill([.. levels], table);
        });
        // The position in the family is passed to GetHero as the hero's index, so there must not
        // be more trees than heroes.
        ReadAll("skills/tree_hero#", trees =>
        {
            // Replaces the hero's whole tree. The connections are lists of numbers within one
            // cell, read by Ints.
            for (int hero = 0; hero < trees.Count; hero++)
                data.GetHero(hero)._skillTree = new() { listSkills = [.. CSVReader.Read(trees[hero]).Select(row => new SkillData
                {
                    name = row.String("name"), typeName = row.EnumValue<SkillTypeName>("typeName"), skillIndex = row.Int("skillIndex"),
                    skillId = row.Int("skillId"),
                    connectSkillIndex = [.. row.Ints("connectSkillIndex")], preConnectSkillIndex = [.. row.Ints("preConnectSkillIndex")],
                })] };
        });
        // Pairs the end of each table's name with the object that loads it: ArrowRain is read from
        // skills/tuning_ArrowRain into statsSkillArrowRain. A new tuning table needs a pair here.
        foreach (var (skill, tuning) in new (string, StatsSkill)[]
        {
            ("ArrowRain", data.statsSkillArrowRain), ("GodOfWind", data.statsSkillGodOfWind), ("TyphoonBlow", data.statsSkillTyphoonBlow),
            ("BigBang", data.statsSkillBigBang), ("BlackHole", data.statsSkillBlackHole), ("EarthSpirit", data.statsSkillEarthSpirit),
            ("FireSpirit", data.statsSkillFireSpirit), ("WindSpirit", data.statsSkillWindSpirit), ("ComboShoot", data.statsSkillComboShoot),
            ("FlameThrower", data.statsSkillFlameThrower), ("MegaBomb", data.statsSkillMegaBomb),
        })
            Read("skills/tuning_" + skill, tuning.LoadData);
    }

    /// <summary>Creates a skill from its row. Skills that belong to one hero are active ones, including the basic attacks.</summary>
    static Skill Skill(CsvRow row)
    {
        // The order of the SkillTypeName values decides the class: those before BasicAttackNV1
        // become passive, that one and all later ones active. Adding or moving a value in the enum
        // can therefore change the kind of a skill.
        var name = row.EnumValue<SkillTypeName>("typeName");
        // These columns are read for active skills only, so their cells have no effect in the row
        // of a passive one. An empty ghostColor means white.
        var skill = name < SkillTypeName.BasicAttackNV1 ? (Skill)new SkillPassive() : new SkillActive
        {
            _audio = row.String("audio"), _isFallAll = row.Bool("isFallAll"), _isAnimChar = row.Bool("isAnimChar"), _isUseSpeed = row.Bool("isUseSpeed"),
            _isUseGhost = row.Bool("isUseGhost"), _isAttackInAir = row.Bool("isAttackInAir"), _isUseObj = row.Bool("isUseObj"),
            _objectId = row.Int("objectId"),
            _ghostColor = row.String("ghostColor") == "" ? Colour.White : row.Read("ghostColor", Colour.Parse),
            _nameAnimChar = row.String("nameAnimChar"), _nameAnimCharStart = row.String("nameAnimCharStart"),
            _nameAnimCharLoop = row.String("nameAnimCharLoop"),
            _nameAnimCharEnd = row.String("nameAnimCharEnd"), _time = row.Float("time"), _speed = row.Float("speed"),
        };
        // Both kinds share these fields, so they are set after the object has been created.
        skill._id = row.Int("id");
        skill._typeName = name;
        skill._type = row.EnumValue<SkillType>("type");
        skill._spriteName = row.String("spriteName");
        skill._description = row.String("description");
        return skill;
    }

    void FillEnemies(ObjectDataManager data)
    {
        Read("enemies/special", data.dataSpecialEnemy.LoadDataSpecialEnemy);
        // Only the id column is used here; the bosses' levels come from the tables of enemies
        // below.
        Read("enemies/bosses", table => data.listBossCollection = [.. CSVReader.Read(table).Select(row => row.Int("id"))]);
        Read("enemies/per_map", table => data.listEnemyCollection =
            [.. CSVReader.Read(table).Select(row => new EnemyMapCollection { enemyIds = row.Ints("enemyIds") })]);
        // The list of names decides how many enemies are looked for. Each enemy has its own Try,
        // so a mistake in one doesn't keep the others from loading. A failed enemy isn't added,
        // which moves the later ones up in dataEnemyPVE, but their id stays right.
        for (int enemy = 0; enemy < data.listEnemiesName.Count; enemy++)
        {
            // A for variable is shared by all lambdas that capture it; this copy belongs to one
            // round only.
            int id = enemy;
            // An enemy has either one table or one per phase, and the single table wins if both
            // exist. Enemy 7 is read from enemies/07_levels, or else from all tables that match
            // enemies/07_levels_phase#.
            Try($"enemies/{enemy:00}_levels", () => data.dataEnemyPVE.Add(new() { id = id, dataLevel = Levels(data.listEnemiesName[id],
                tables.Find($"enemies/{id:00}_levels") != null
                    ? [tables.Take($"enemies/{id:00}_levels")]
                    : tables.MatchingTables($"enemies/{id:00}_levels_phase#")) }));
        }
        // Has one phase, so its only table is wrapped in a list for Levels.
        Read("enemies/tutorial_boss_levels", table => data.dataBossTutorials = [Levels("tutorial boss", [table])]);
        // Creates the list of pets, with the position in the family as the id.
        ReadAll("heroes/companion#_levels", list =>
            data.dataPets = [.. list.Select((table, hero) => new DataLevelEnemy { id = hero, dataLevel = Levels("companion", [table]) })]);
        // Must follow the companions: their step assigns a new list, which would drop the summoner
        // if it were added first.
        Read("heroes/summoner_levels", table => data.dataPets.Add(new() { id = UtilityGame.SUMMONER_ID, dataLevel = Levels("summoner", [table]) }));
        Read("enemies/boss5_immortal", data.immortalBoss5Config.LoadData);
        Read("enemies/dragon_breath", data.boss4SkillConfig.LoadData);
        Read("enemies/dragon_pickups", data.boss4DropConfig.LoadData);
    }

    /// <summary>
    /// Makes one state per table and one level per row, so an enemy with three phase tables gets
    /// three states. The lists are filled at once, not on demand, so a bad cell throws while the
    /// caller's Try can still catch it.
    /// </summary>
    static DataLevelConfig Levels(string name, IEnumerable<TextAsset> phases) => new()
    {
        name = name, dataState = [.. phases.Select(table => new DataStateConfig { dataLevel = [.. CSVReader.Read(table).Select(row => new DataLevel(row))] })],
    };

    void FillModes(ObjectDataManager data)
    {
        Read("quests/daily", data.questData.LoadData);
        Read("modes/trick_growth", data.LoadStatEnemyRoundData);
        Read("modes/trick_maps", table => data.roundMapTrickModeData.data =
            [.. CSVReader.Read(table).Select(row => new ItemRoundMapTrickModeData { round = row.Int("round"), rate = row.Ints("rate") })]);
        Read("modes/trick_potions", data.LoadRateDropTrickMode);
        Read("modes/trick_difficulty_wheel", data.LoadDifficultTrickMode);
        Read("modes/trick_lucky_wheel", data.LoadSpinTrickModeData);
        // Five sets of tables go to one loader. Only pvp/rules is the current table, so it is
        // named in the report even if one of the others is missing.
        Read("pvp/rules", rules => data.LoadDataPVP(rules, tables.Take("pvp/elo"), tables.Take("pvp/bets"), tables.Take("pvp/weekly_prizes"),
            [.. tables.MatchingTables("pvp/hero#_accessories")]));
        Read("events/halloween_wheel", data.LoadHaloweenTrickOrTreat);
        Read("events/christmas_bank", data.dataNoelEvent.LoadDataBank);
        Read("events/christmas_shop", data.dataNoelEvent.LoadEventShopData);
        Read("events/christmas_spending", data.dataNoelEvent.LoadAccumualteSpendData);
        Read("events/christmas_quests", data.dataNoelEvent.LoadQuestEventData);
        Read("events/christmas_wheel", data.dataNoelEvent.LoadSpinData);
        // This table holds settings, not a list: only its first row is used.
        Read("stages/event_coins", table =>
        {
            var coins = data.eventCoinMapData;
            var row = CSVReader.Read(table)[0];
            coins._normalRate = row.Float("normalRate");
            coins._survivalRate = row.Float("survivalRate");
            coins._specialRate = row.Float("specialRate");
            // Each entry needs exactly three parts separated by colons; in x:2:5, x is the
            // difficulty, 2 the map and 5 the stage. Any other number of parts throws, and Try
            // reports the message together with the table.
            coins._listStateData = row.List("specialStages", text => text.Split(':') is [var difficulty, var map, var stage]
                ? new EventCoinMapData.StageData { typeLevelMap = XMathf.ParseEnum<TypeLevelMap>(difficulty), mapId = Cells.Int(map),
                    stageId = Cells.Int(stage) }
                : throw new FormatException($"\"{text}\" should be difficulty:map:stage"));
        });
        // These two times come from no table, so they can only be changed here.
        data.maxTimeCDStamina = new(0, 2, 30);
        data.maxTimeCDGift = new(0, 10, 0);
    }

    /// <summary>
    /// The maps must exist before their spawn tables are loaded, because the loaders at the end
    /// work on the same campaign object.
    /// </summary>
    void FillMaps(ObjectDataManager data)
    {
        var campaign = data.campaign;
        // Creates each map with its full number of stages. Stages count from 0 here, and the one
        // at MAX_STAGE_ID gets the music from the blunderMusic column; the others share the music
        // column.
        Read("stages/maps", table => campaign.listAllMap = [.. CSVReader.Read(table).Select(row => new MapTotalLevel
        {
            name = row.String("name"), nameMap = row.String("nameMap"), land = row.String("land"),
            listMapState = [.. Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Select(stage =>
                new MapLevel { bgAudio = row.String(stage == UtilityGame.MAX_STAGE_ID ? "blunderMusic" : "music") })],
        })]);
        Read("raids/maps", table => campaign.listRaidMap = [.. CSVReader.Read(table).Select(row => new RaidTotalLevel { nameMap = row.String("nameMap") })]);
        // Raids count from 0 in the table names, unlike campaign maps, which count from 1. The
        // result is kept as a list because it is used twice: for the number of levels, and for the
        // spawn data.
        var raids = Enumerable.Range(0, campaign.listRaidMap.Count).Select(raid => tables.MatchingTables($"raids/spawn_{raid}_#")).ToList();
        // Gives each raid one empty level per spawn table, so that the levels are there when
        // LoadAllRaidDataSpawn runs.
        foreach (var (raid, plans) in campaign.listRaidMap.Zip(raids)) raid.listMapState = [.. plans.Select(_ => new RaidLevel())];
        Read("stages/bonus", "raids/stages", campaign.LoadLevelBonusData);
        // Keeps the tables grouped by map, whereas the item drops are passed as one flat list.
        Try("stages/spawn_map#", () => campaign.LoadAllMapDataSpawn(StageTables("stages/spawn_map{0}_stage{1:00}"), data));
        Try("raids/spawn_#", () => campaign.LoadAllRaidDataSpawn(raids, data));
        Read("stages/spawn_tutorial", table => campaign.LoadMapDataSpawnTryHeroTutorial([table]));
    }
}
