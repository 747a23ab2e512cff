/*
 * Feeds stored text in older formats to the profile and checks what it becomes after loading.
 * Begin puts the old keys in place, Play loads and converts them, and Restart with another Play
 * shows that the conversion doesn't run twice on the same data. The last test fixes the names and
 * the order of the stored fields, on which reading existing profiles depends. A change to a stored
 * class or to the loading order should be checked here first.
 */
using Krelo.Core;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

/// <summary>Tests with data from older versions of the game.</summary>
public class MigrationTests : ProfileTest
{
    [Fact]
    public void Profile_without_an_account_keeps_its_gifts()
    {
        Begin((UtilityGame.DataCreatePlayerObscured, """{"isClamFirstPurchase":true,"currentFistGift":3,"countVideoMainInDay":4}"""));
        Play();
        var account = Hub.dataAccount;
        // The values move out of the player data into the new account. The video count is 0 at its
        // old place afterwards, so it isn't kept twice.
        Assert.Equal((true, 3, true, 4, 0),
            (account.firstpurchaseData.wasClaim, account.playGiftData.currentGift, account.playGiftData.Enable, account.rewardAdsMain.countVideoMainInDay,
                Player.countVideoMainInDay));
        // The value is changed after the move. If the next start copied the old field again, it
        // would be 3 and not 5.
        account.playGiftData.currentGift = 5;
        Hub.SaveDataAccount();
        Restart();
        Play();
        Assert.Equal(5, Hub.dataAccount.playGiftData.currentGift);
    }

    [Fact]
    public void Old_inventory_is_migrated_once()
    {
        // The old format has one entry for each recipe, without a count, so two entries for item 1
        // must become a count of 2.
        Begin((UtilityGame.DataCreatePlayerObscured,
            """{"inventory":{"recipes":[{"idItem":1,"idOnInventory":0},{"idItem":1,"idOnInventory":1}],"materials":[{"idItem":2,"count":5}]}}"""));
        // The second start must find the same numbers. Converting again would give 4 recipes and
        // 10 materials.
        for (int start = 0; start < 2; start++)
        {
            Play();
            Assert.Equal((2, 5), (Wallet.GetCountItemByIdItem(TypeResources.Recipes, 1), Wallet.GetCountItemByIdItem(TypeResources.Materials, 2)));
            Restart();
        }
    }

    [Fact]
    public void Items_missing_in_the_tables_are_kept_and_restored()
    {
        Play();
        // Item 999 isn't in the tables. It is added next to a known item to show that the two are
        // treated differently.
        Wallet.AddResource([new(TypeResources.Materials, 2, 5), new(TypeResources.Materials, 999, 7)], save: true);
        Restart();
        Data.accessoriesData.MaterialsDataDict.Clear();                             // as if the table failed to load
        Play();
        // With the whole table empty both entries stay in the inventory, so a failed load doesn't
        // cost the player his items.
        Assert.Equal(2, Player.Inventory.materials.Count);
        Restart();
        Play();
        // A count of 0 means only that the item isn't offered now. Its 7 pieces are still stored,
        // as the next start shows.
        Assert.Equal((5, 0), (Wallet.GetCountItemByIdItem(TypeResources.Materials, 2), Wallet.GetCountItemByIdItem(TypeResources.Materials, 999)));
        Restart();
        // Once the table knows the id, the pieces return to the inventory and the separate store
        // is removed.
        Data.accessoriesData.MaterialsDataDict[999] = new();
        Play();
        Assert.Equal((5, 7, null),
            (Wallet.GetCountItemByIdItem(TypeResources.Materials, 2), Wallet.GetCountItemByIdItem(TypeResources.Materials, 999), Player.inventoryUnknown));
    }

    [Fact]
    public void Data_of_single_heroes_is_merged()
    {
        // The first hero's data is under the older key and the second hero's under the newer one,
        // so both must be read. The second hero has id 2 at position 1, which shows that keys are
        // looked up by id.
        Begin(
            (UtilityGame.DataCreatePlayerObscured, """{"listPlayerCreated":[{"indexCreate":0,"idPlayer":1,"_idAccessory":[3,3,-5,9]},{"indexCreate":2,"idPlayer":1}],"inventoryNew":{"accessories":[{"idItem":0,"idOnInventory":3,"count":1}]}}"""),
            ("dataPlayer0", """{"namePlayer":"A","ownedSkinsId":[1],"listDataMap":[{"listDataState":[{"mapLevel":0,"star":2}]}]}"""),
            ("dataPlayerObscured2", """{"namePlayer":"B","ownedSkinsId":[1,10],"listDataMap":[{"listDataState":[{"mapLevel":0,"star":3},{"mapLevel":1,"star":1}]},{"listDataStateHard":[{"mapLevel":4,"star":1,"complete":true}]}]}"""),
            ("player_0_AllTimeCounterData", """{"winBetTimes":90,"spenedSoul":5,"killedEnemies":[{"enemyId":"7","number":2}]}"""),
            ("player_2_AllTimeCounterData", """{"winBetTimes":40,"spenedSoul":6,"killedEnemies":[{"enemyId":"7","number":1},{"enemyId":"9","number":4}]}"""),
            ("player_0_AchievementData", """{"achievementPrefs":[{"isRewarded":true},{"isRewarded":false},{"isRewarded":true}]}"""));
        Play();
        var all = Counter.allTimeCounterData;
        // Most of these are sums: 5 + 6 = 11 souls, and 2 + 1 = 3 kills of enemy 7. winBetTimes
        // isn't added up: 90 and 40 give 40.
        Assert.Equal((40, 11, 3, 4), (all.winBetTimes, all.spenedSoul, all.GetKilledEnemy("7"), all.GetKilledEnemy("9")));
        // The old list had a flag for each position. The new one holds just the positions that
        // were set.
        Assert.Equal([0, 2], Hub.dataAccount.achievementData.achievementClaimed);
        // Both heroes are of type 1, so their costumes are joined. The shared 1 appears once, and
        // the stored 10 becomes 7.
        Assert.Equal([1, 7], Player.dataSkinHeroes.GetDataSkinHero(1).ownedSkinsId);
        // Only inventory entry 3 exists. The repeated 3, the negative number and the missing 9 all
        // become -1, the mark for an empty place, so one item can't be worn twice.
        Assert.Equal([3, -1, -1, -1], Player.listPlayerCreated[0].IdAccessory);
        // Where both heroes have a result for a stage, the first hero's 2 stars stay and the
        // second hero's 3 don't replace them. Stages that only the second hero has are added, and
        // a map that doesn't exist gives 0.
        Assert.Equal((2, 1, 1, 0),
            (Player.GetStarStage(0, 0), Player.GetStarStage(0, 1), Player.GetStarStage(TypeLevelMap.Hard, 1, 4), Player.GetStarStage(7, 0)));
        // The heroes' own lists are emptied after the merge, so it can't be repeated on the next
        // start.
        Assert.All(Player.listPlayerCreated, slot => Assert.Empty(slot.dataPlayer!.listDataMap));
        // Stored numbers start at 0 and the text starts at 1, so map 1 with stage 4 is shown as
        // 2-5.
        Assert.Equal($"{UtilityGame.GetLocalizeTypeLevelMap(TypeLevelMap.Hard)} 2-5", Hero.dataPersonalRecord.HighestMapPassed);
    }

    /// <summary>Older versions stored the counters of each hero under keys of their own.</summary>
    [Fact]
    public void Counters_of_a_single_hero_are_kept()
    {
        // The result is compared as text, so the fields are listed in the order in which they are
        // written.
        const string Today = """{"bestSurvivalTime":31,"winPVPBattleCount":32,"watchAdsCount":33,"watchAdsRewardMainCount":34}""";
        var always = new AllTimeCounterData { sawEnemies = [5], killedEnemies = [new("7", number: 6)], createTime = new(2025, 1, 2, 3, 4, 5),
            allGroupDroppedItemMap = [[8]] };
        // Each number field gets a different value, starting at 41, so a lost or swapped field
        // can't go unnoticed. Fields added later are covered without changing the test.
        int value = 40;
        foreach (var field in typeof(AllTimeCounterData).GetFields().Where(field => field.FieldType == typeof(int)))
            field.SetValue(always, ++value);
        Begin((UtilityGame.DataCreatePlayerObscured, """{"listPlayerCreated":[{"indexCreate":3,"idPlayer":1}]}"""),
            ("player_3_DailyCounterData", Today), ("player_3_AllTimeCounterData", Engine.Record.Write(always)));
        Play();
        // Loading once more must not add the old counters a second time.
        Counter.LoadValue();
        // The conversion sets this mark itself, so it belongs to the expected result though the
        // stored text had it off.
        always.isConvert = true;
        Assert.Equal((Today, Engine.Record.Write(always)), (Engine.Record.Write(Counter.dailyCounterData), Engine.Record.Write(Counter.allTimeCounterData)));
    }

    [Fact]
    public void Stage_is_complete_with_one_star_and_keeps_the_highest_number()
    {
        var map = new MapDataLevel();
        // The star count is passed as the gold too. Stars keep the best result, 2, while gold
        // takes the latest one, 1. The 135 seconds are stored as 2 minutes and 15 seconds.
        foreach (int star in new[] { 0, 2, 1 }) map.UpdateDataState(TypeLevelMap.Hard, 4, star, 135, 135, star, 0);
        var stage = map.GetStageById(TypeLevelMap.Hard, 4)!;
        Assert.Equal((2, 1, new(2, 15), true), (stage.star, stage.gold, stage.clearTime, map.CheckCompelte(TypeLevelMap.Hard, level: 4)));
    }

    [Fact]
    public void Best_times_are_kept_when_raids_get_more_stages()
    {
        Begin((UtilityGame.DataCreatePlayerObscured, """{"_listBestTimeExp":[31,42],"turnRaid":[0]}"""));
        Play();
        // The stored times stay at their positions, and the new stages are filled with 0.
        Assert.Equal([31, 42, 0], Player.listBestTimeExp.Take(3));
        Assert.Equal(Data.campaign.listRaidMap[1].listMapState.Count, Player.GetBestTimeRaid(1).Count);
        // The stored 0 means that no turns are left and must stay. Only the two missing raids get
        // the full 2.
        Assert.Equal([0, 2, 2], Player.TurnRaid);
    }

    /// <summary>
    /// 04/03 is read with the month first. 23/04 can't be, so the day comes first there. The last
    /// moment of the year 9999 counts as no date.
    /// </summary>
    [Theory]
    [InlineData("2026-04-03T10:00:00", 4)]
    [InlineData("04/03/2026 10:00:00", 4)]
    [InlineData("23/04/2026 10:00:00", 4)]
    [InlineData("23.4.2026 10:00:00", 4)]
    [InlineData("12/31/9999 23:59:59", 0)]
    [InlineData("", 0)]
    public void Dates_of_all_versions_are_parsed(string text, int month)
    {
        Settings.SetText("LastPlayGameTime", text);
        Assert.Equal(month, Counter.LastPlayTime?.Month ?? 0);
        Counter.UpdateLastPlayTime();                                               // without the server's time, the stored value stays
        Assert.Equal(month, Counter.LastPlayTime?.Month ?? 0);
        // With a server time the update replaces whatever was stored. It also sets the first play
        // time, and the date is now written in one sortable format that doesn't depend on the
        // player's language.
        UtilityGame.currentTimeServerTimeZoneZero = today;
        Counter.UpdateLastPlayTime();
        Assert.Equal(today, Counter.LastPlayTime);
        Assert.Equal((today, "2026-05-01T12:00:00"), (Counter.FirstPlayTime, Settings.GetText("FirstPlayGameTime")));
    }

    /// <summary>The names of stored fields must never change, because players have data with these names.</summary>
    [Fact]
    public void Stored_records_keep_their_field_names()
    {
        // The hero's data is set here but missing in the text, because it is stored under its own
        // key.
        Assert.Equal("""{"indexCreate":2,"idPlayer":1,"_lvPlayer":0,"namePlayer":"Ben","_expPlayer":0,"_lvWeapon":0,"_lvArmor":0,"_lvRing":0,"_lvVong":0,"_idAccessory":[-1,-1],"_idAccessoryNew":null,"activeSkinId":0,"isActiveSkin":false}""",
            Engine.Record.Write(new DataCreatePlayerInfo(2, 1, "Ben") { dataPlayer = new() }));
        Assert.Equal("""{"type":0,"idItem":4,"idOnInventory":1,"count":9,"level":0}""",
            Engine.Record.Write(new ItemStack { idItem = 4, idOnInventory = 1, count = 9 }));
        // The constructor takes just the gift number, and the stored state is then 2.
        Assert.Equal("""{"state":2,"currentGift":3}""", Engine.Record.Write(new UserPlayGiftData(3)));
        // Times are stored as a pair, with minutes in x and seconds in y.
        Assert.Equal("""{"mapLevel":3,"star":2,"clearTime":{"x":2,"y":15},"bestTime":{"x":0,"y":0},"gold":1,"exp":0,"complete":true}""",
            Engine.Record.Write(new MapDataState(level: 3, star: 2, clearTime_x: 2, clearTime_y: 15, bestTime_x: 0, bestTime_y: 0, gold: 1, exp: 0,
                isComplete: true)));
        // The names are compared exactly, including odd spellings. Correcting one would make the
        // value in existing profiles unreadable.
        Assert.Equal("""
            namePlayer, namePVP, eloWeek, eloLifeTime, battleWin, battleLose, battleQuit, battleStreak, turnSurvivalWasPlay, turnSurvivalBuy, isPlayingBattlePVP,
            isRequireChangeName, numberRequireChangeName, goldBet, soulBet, timeLastFindNext, numFindNextToday, numTurnBattleLadder,
            numTurnBattleLadderBuyOnSeason, numTurnBattleLadderBuyLiveTime, lastSeasonLadder, stageIdLose, dataPersonalRecord, _lvPlayer, _expPlayer, _stamina,
            _soulStreak, maxSlotItem, timePlayServival, timeBestSurvival, roundBestTrickMode, skipTime, skipGold, skipSoul, skipExp, skipRoundTrickMode,
            skipTimeTrickMode, skipGoldTrickMode, skipSoulTrickMode, skipExpTrickMode, countPlayTrickMode, timePlayTrickMode, itemWeapon, itemArmor, itemRing,
            itemVong, isPlayedServival, isPlayedTrickMode, isPlayedPVP, isPlayedLadder, skillData, listDataPowerUpMap, listDataPowerUpServival,
            listDataPowerUpTrickMode, listDataPowerUpPVPMode, listDataMap, countDataBuyShopLadder, ownedSkinsId, activeSkinId, claimedGrowUpPackageId,
            claimedGrowUpPackageSkipId, isBoughtGrowUpPackage, isBoughtGrowUpPackageSkip, isClickedGrowUpTab, _bonusLevelUp
            """.ReplaceLineEndings(" "), Fields(new DataPlayer()));
        // The order counts as well, so a new field has to be added to this list at the place where
        // it is written.
        Assert.Equal("""
            isCheated, wasTested, _gold, _gems, _skips, _coinNormal, _coinVip, _ladderPoint, _luckyPointNormal, _luckyPointVip, _idSpinNormal, _idSpinVip, ratioExp,
            ratioGold, characterUnlocks, dataSkinHeroes, inventory, isConvertInventory, isClamFirstPurchase, inventoryNew, _userLimitedOffer, limitedRatioExp,
            limitedRatioGold, listPlayerCreated, nextSlot, dayCollectR, timeCollect, timeBackupData, timeGift, firstTimeEnterGame, lastTimeClaimPlayGift,
            timeGiftDailyRewardVip, lastTimeLogin, lastWeekLogin, isLoggedGoogle, idGoogle, nameGoogle, emailGoogle, urlAvatar, isLoggedFacebook,
            isHuyetNguyetnv1, isHuyetNguyetnv2, listInvestmentPlayerPrefData, lastPremiumUser, ratioBetLimit, ratioBetLose, _multiRewardVideo,
            listHaloweenPumkinShopItemBuyTimes, listNoelShopItemBuyTimes, accumulateSpendLocal, accumulateSpendLocalEvent, moneyBankLastReceive,
            slotInventoryUnlockFree, slotInventoryPurchase, slotAccessoryPurchase, slotVipUnlock, isHasDataAccount, countVideoMainInDay, timeSaveStamina,
            chestFreeOnday, timeAutoTotal, isConvertDataPVE, isRestoreEnable, premiumuserLastTraking, currentFistGift, winLadder, currentLadderSeason,
            allRewardLadderReceived, listDataMap, slotMaterialPurchase, slotOtherPurchase, turnRaid, turnRaidBuy, _bonusLevelUp, _listBestTimeGold,
            _listBestTimeExp, _listBestTimeItem, inventoryUnknown
            """.ReplaceLineEndings(" "), Fields(new DataCreatePlayer()));

        // Reads the names back from the written text, not from the class, so fields that aren't
        // stored don't appear. Only the outer level is listed.
        static string Fields(object record) =>
            string.Join(", ", System.Text.Json.JsonDocument.Parse(Engine.Record.Write(record)).RootElement.EnumerateObject().Select(field => field.Name));
    }
}
