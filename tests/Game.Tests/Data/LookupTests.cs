/*
 * Checks lookups in the game's tables and the values calculated from them. Some tests read the
 * loaded tables, some change an entry in Data first, and others build a small object of their own.
 * Data and stage come from the base class. Where a lookup can fail softly, LogLines collects the
 * messages, so a test can compare both the fallback value and what was logged.
 */
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Tests.Data;

public class LookupTests : DataTest
{
    [Fact]
    public void Invalid_ids_are_logged_and_give_a_default()
    {
        // The log has to exist before the first lookup, because its lines are compared at the end
        // in the order of the calls.
        using var log = new LogLines();
        int stages = Data.listDataPowerUp.Count;
        Assert.Same(Data.listDataPowerUp[0], Data.GetDataPowerUp(stages));
        // An unknown power id falls back to the damage price here, but to the defence percentage
        // in the next call.
        Assert.Equal(Data.listDataPowerUp[3].priceDamage, Data.GetPricePowerUp(3, 4));
        Assert.Equal(Data.listDataPowerUp[3].percentDef, Data.GetPercentPowerUp(3, 4));
        Assert.Same(Data.listDataRevivePrice[0], Data.GetDataRevive(stages));
        Assert.Equal("", Data.GetEnemyNameById(48));
        Assert.Same(Data.GetHero(0), Data.GetHero(7));
        Assert.Equal(SkillTypeName.None, Data.GetSkillData(2, 20).typeName);
        Assert.Empty(AccessoriesHelper.GetAccessoryData(999).GetStat(0));
        Assert.Empty(AccessoriesHelper.GetUpgradeAccessoryData((RarityType)9).goldPrices);
        Assert.Equal(
        [
            "Error : Error Data Power Up: 90", "Error : PowerId is not exist: 4", "Error : PowerId is not exist: 4", "Info : Get Data Revive Failed: 90",
            "Error : Id enemy is not exist: 48", "Error : Hero id is not exist: 7", "Error : Can't find skill connection: 2 20",
            "Error : There is no accessory 999", "Error : No price to raise charms of the rarity 9",
        ], log);
    }

    [Fact]
    public void Tables_are_complete()
    {
        using var log = new LogLines();
        // Six maps with 90 stages in total; the index into allMapDropData further down counts 15
        // stages per map.
        Assert.Equal((6, 90), (Data.campaign.listAllMap.Count, Data.campaign.listAllMap.Sum(map => map.listMapState.Count)));
        Assert.All(Data.campaign.listAllMap.SelectMany(map => map.listMapState), stage => Assert.True(stage.power > 0));
        Assert.Equal(48, Data.skillCollection.SkillDict.Count);
        // Enemy ids run from 0 to 47, which is why 48 serves as the first invalid id in the test
        // above.
        Assert.All(Enumerable.Range(0, 48), enemy => Assert.True(Data.dataLevelConfigPVE[enemy].GetPower(14, isSpecial: false, TypeLevelMap.Hell, Data) > 0));
        Assert.Equal((2, 5), (Data.dataLevelConfigPVE[7].dataState.Count, Data.dataLevelConfigPVE[31].dataState.Count));
        Assert.Equal("Enemy/Map3/Dogless Sledge", Data.EnemyPath(17));
        // Item 1 serves as the sample for the inventory types, except for charm fragments, which
        // are looked up with 66.
        foreach (var type in Enum.GetValues<TypeResources>().Where(UtilityGame.IsItemInventory))
            Assert.NotEmpty(AccessoriesHelper.GetItemData(type, type == TypeResources.FragmentAccessory ? 66 : 1)!.NameLocalize);
        Assert.Empty(log);
    }

    [Fact]
    public void Enemy_levels_are_indexed_again_after_a_change()
    {
        // Repeated reads return the same index object. Adding to dataEnemyPVE must make the next
        // read build a new one, or enemy 99 would not be found.
        var before = Data.dataLevelConfigPVE;
        Assert.Same(before, Data.dataLevelConfigPVE);
        Data.dataEnemyPVE.Add(new() { id = 99 });
        Assert.Contains(99, Data.dataLevelConfigPVE);
    }

    [Fact]
    public void Charm_describes_its_properties()
    {
        Data.accessoriesData._propertiesData.Add(new(CSVReader.Read(Table(
            "id,isNormal,customIsNormal,localize,valueBasic,valueCustom,valueIncreaseDetail,statType,applyToUnit,applyToHero\n900,True,True,stat_24,5,30,1:2~2:3,Summoner,ALL,-1"))[0]));
        // The increases add up from the basic value: 5 + 2 = 7, then 7 + 3 = 10.
        Assert.Equal([7, 10], Data.accessoriesData._propertiesData[^1].valuePerLevel!);
        // Levels 0 and 1 pick 7 and 10 from that list. Level 5 lies beyond it and falls back to
        // the basic value 5. The 30 comes from valueCustom.
        Assert.Equal(["Thumbprint helps for 7 s, every 30 s", "Thumbprint helps for 10 s, every 30 s", "Thumbprint helps for 5 s, every 30 s"],
            new[] { 0, 1, 5 }.Select(new AccessoryData { listIdsPropertype = [900] }.GetStat));
        Assert.Equal("+4% attack", AccessoriesHelper.GetAccessoryData(0).GetStat(0));
        Assert.Equal("Bent Pin Pattern", AccessoriesHelper.GetRecipesData(0).NameLocalize);
        Assert.Equal("Torn Plain", AccessoriesHelper.GetFragmentRarityData(0).NameLocalize);
    }

    [Fact]
    public void Inventory_slots_are_unlocked_by_hero_level()
    {
        Data.accessoriesData.slotInventoryData = [new() { level = 1, slotUnlock = 10 }, new() { level = 5, slotUnlock = 15 },
            new() { level = 10, slotUnlock = 20 }];
        // The last entry whose level has been reached counts, so level 7 gets the 15 slots of
        // level 5, and level 0 gets none.
        Assert.Equal([0, 15, 20], new[] { 0, 7, 99 }.Select(AccessoriesHelper.GetSlotInventoryUnlock));
        // The reverse lookup: slot 12 is beyond the 10 slots of level 1, so it needs level 5. Slot
        // 25 is beyond the last entry and gives 0.
        Assert.Equal([5, 0], new[] { 12, 25 }.Select(AccessoriesHelper.GetLevelUnlock));
    }

    [Fact]
    public void Price_is_converted_to_the_players_currency()
    {
        Assert.Equal("125K VND", ObjectDataHelper.GetLocalPrice(4.99f, "VN"));
        // An unknown country is priced in dollars and leaves the cached rate alone, so the cache
        // still holds VN afterwards.
        Assert.Equal("4.99$", ObjectDataHelper.GetLocalPrice(4.99f, "XX"));
        Assert.Equal("VN", ObjectDataHelper.cacheExchangeRate!.countryCode);
        Assert.Equal("125K VND", ObjectDataHelper.GetLocalPrice(4.99f, "vn"));
        // 4.99 * 25000 = 124750, which the text above shows rounded to thousands as 125K.
        Assert.Equal(124750, ObjectDataHelper.GetValuePriceLocal(4.99f, "VN"), 0);
        // An empty country code makes the lookup use this one.
        UtilityGame.country_code = "JP";
        Assert.Equal("750 JPY", ObjectDataHelper.GetLocalPrice(4.99f, ""));
        Assert.Equal("USD", ObjectDataHelper.GetCurrency("XX"));
    }

    [Fact]
    public void Package_id_is_its_index()
    {
        // The stored id is spoiled on purpose: the lookup has to return the position in the list
        // as the id.
        Data.listPackageData[2].id = 0;
        Assert.Equal(2, ObjectDataHelper.GetPackageData(2)!.id);
        Assert.Null(ObjectDataHelper.GetPackageData(Data.listPackageData.Count));
        Assert.Empty(ObjectDataHelper.GetPackLimitedOffer(99));
        Assert.Equal(3, ObjectDataHelper.GetPackLimitedOffer(1).Count);
    }

    [Fact]
    public void Investment_pays_once_a_day()
    {
        var data = new InvestmentData(id: 0, "x", price: 1, totalDay1: 7, firstDay1: 60, nextDay1: 30, totalDay2: 30, firstDay2: 60, nextDay2: 10);
        // Day 0 pays the first amount, days 1 to 7 the daily one, and days outside that range give
        // -1.
        Assert.Equal([-1, 60, 30, 30, -1], new[] { -1, 0, 1, 7, 8 }.Select(day => data.GetDayValue(0, day)));
        // The total is 60 + 7 * 30 = 270. The other value is what is still to come after the given
        // day: 7 * 30 = 210 after day 0 and nothing after day 7.
        Assert.Equal((270, 210, 0), (data.TotalValueP1, data.GetOtherValue(0, 0), data.GetOtherValue(0, 7)));
        var mine = new InvestmentPlayerPrefData { id = 0 };
        Assert.True(mine.IsCanClaim);
        // The calendar day of the server time decides, not 24 hours: a claim at 23:00 blocks the
        // rest of that day, and 61 minutes later the next one is allowed.
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 23, 0, 0);
        mine.Claim();
        Assert.False(mine.IsCanClaim);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 2, 0, 1, 0);
        Assert.True(mine.IsCanClaim);
    }

    [Fact]
    public void Sources_list_the_stages_that_drop_a_charm()
    {
        var lenses = Data.CollectionAccessoryData.accessoryCollection.Find(entry => entry.id == 26)!;
        Assert.NotEmpty(lenses.cratesSingle);
        Assert.All(lenses.dropAccessoryCollectionMap, place =>
            Assert.Contains(Data.accessoriesData.allMapDropData[place.mapId * 15 + place.stageId].GetDataDropByTypeMap(place.typeMap)!,
                group => group.reward.Exists(item => item is { type: TypeResources.Recipes, id: 26 })));
    }

    [Fact]
    public void Required_spending_keeps_the_last_local_price()
    {
        var step = Data.listAccumulateSpendData[0];
        // Without a price from a store, the amount from the table is used.
        Assert.Equal(step.require, step.requireLocal);
        var store = new FixedStore { Price = 24000 };
        stage.Provide<Store>(store);
        Assert.Equal(24000, step.requireLocal);
        // A price of 0 counts as no answer, so the 24000 read before must be kept instead of going
        // back to the table's amount.
        store.Price = 0;                                                    // the store no longer answers
        Assert.Equal(24000, step.requireLocal);
    }

    sealed class FixedStore : Store
    {
        /// <summary>
        /// Returned for whatever id is asked; the test changes it between reads.
        /// </summary>
        public decimal Price;
        public override decimal GetPriceById(string id) => Price;
    }
}
