/*
 * Pins down how table text becomes records, using small tables written in the tests instead of the
 * content files. Row and the inherited Table wrap the text, a reader or record constructor parses
 * it, and the results are compared with exact values. The cases cover CSV syntax, weights and
 * running totals, item lists, grouped drops and log messages. The last test writes records to a
 * binary pack and reads them back.
 */
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Tests.Data;

public class ImportTests : DataTest
{
    /// <summary>
    /// Parses one line of cells under a header and returns that record. The line needs a first
    /// cell, as rows without one are dropped and the index would then fail.
    /// </summary>
    static Dictionary<string, string> Row(string header, string cells) => CSVReader.Read(Table($"{header}\n{cells}"))[0];

    [Theory]
    [InlineData("\n")]
    [InlineData("\r")]
    [InlineData("\r\n")]
    [InlineData("\n\r")]
    public void Csv_rows_are_parsed_by_their_header(string end)
    {
        // The final empty string makes the text end with a line end. The row with an empty id must
        // disappear, and '|' stands for a comma inside a cell.
        var rows = CSVReader.Read(Table(string.Join(end, "id,name,price", "5,\"10|000\"", ",lost,3", "6,\"a,b\"", "")));
        Assert.Equal(2, rows.Count);
        // The row has only two cells, so price is absent from the record rather than empty.
        Assert.Equal(new() { ["id"] = "5", ["name"] = "10,000" }, rows[0]);
        // Quotes don't protect a comma: "a,b" is still split into name and price.
        Assert.Equal(new() { ["id"] = "6", ["name"] = "a", ["price"] = "b" }, rows[1]);
        Assert.Empty(CSVReader.Read(Table("id,name")));
    }

    [Fact]
    public void Csv_columns_keep_empty_cells()
    {
        var columns = CSVReader.ReadPro(Table("like,share\nA,B\n,C\n"));
        // The text after the last line end counts as a line with one empty cell. It adds a third
        // entry to like but none to share.
        Assert.Equal(["A", "", ""], columns["like"]);
        Assert.Equal(["B", "C"], columns["share"]);
    }

    [Fact]
    public void Weights_are_kept_and_thresholds_are_accumulated()
    {
        var general = new GeneralGameData();
        general.LoadDataPotionInGame(Table("type,id,duration,percent,rateDrop\nHP,0,0,0.2,0.5\nSpeed,1,8,0.3,0.3\nAtk,2,10,0.3,0.2"));
        // These rates stay plain weights, as written in the table.
        Assert.Equal([0.5f, 0.3f, 0.2f], general.listDataPotionInGame.Select(row => row.rateDrop));

        var film = new CSVDataVideoRewardInGame(Row("level,goldRewardMin,goldRewardMax,goldRewardRate,soulRewardMin,soulRewardMax,soulRewardRate,staminaRewardMin,staminaRewardMax,staminaRewardRate",
            "0,1,2,1,3,4,1,5,6,2"));
        Assert.Equal([(0, 1f), (1, 1f), (3, 2f)], film.itemRangeAndRates.Select(item => (item.itemRange.id, item.rate)));

        var drops = new MonsterDropData(Row("monsterId,materialDrop,recipeDrop,none", "3,1,1,2"));
        // Here the weights become running shares of their total: 1, 1 and 2 of 4 give 0.25, 0.5
        // and 1.
        Assert.Equal((0.25f, 0.5f, 1f), (drops.materialDrop, drops.recipeDrop, drops.none));

        var cups = new ObjectDataManager();
        cups.LoadRateDropTrickMode(Table("rateDropPotion,rateAttack,rateArmor,rateHP,rateSpeed,ratePoison\n0.1,0.25,0.25,0.25,0.125,0.125"));
        // Adds up the five rates after rateDropPotion, whose 0.1 is left out. The fractions are
        // exact in binary, so the floats can be compared without a tolerance.
        Assert.Equal([0.25f, 0.5f, 0.75f, 0.875f, 1f], cups.rateDropTrickMode.data);
    }

    [Fact]
    public void Enemy_drops_are_read_from_a_list_or_from_columns()
    {
        var list = new DropRateData(Row("monsterID,dropRate,count_min,count_max", "1,5:1~9:3,9:2,9:4"));
        // Counts are matched by id, not by position: they name only 9, which gets 2 to 4, while 5
        // falls back to 1 and 1.
        Assert.Equal([(5, 1f, 1, 1), (9, 3f, 2, 4)], list.dropRate.Select(item => (item.idItem, item.rate, item.minNumber, item.maxNumber)));
        // In this form the numeric headers are item ids and the cells their rates. Id 0 has rate 0
        // and is left out, and the missing column 2 is no error.
        var columns = new DropRateData(Row("monsterID,endIndex,0,1,3", "1,3,0,2,2"));
        Assert.Equal([(1, 2f), (3, 2f)], columns.dropRate.Select(item => (item.idItem, item.rate)));
        // The row gives a count for id 9, which has no rate, and leaves count_max empty. It must
        // throw instead of loading.
        Assert.Throws<CellException>(() => new DropRateData(Row("monsterID,dropRate,count_min,count_max", "1,5:1,9:2,")));
    }

    [Fact]
    public void Stage_drops_are_grouped_by_difficulty_and_group()
    {
        var stage = new MapItemDropData(31, CSVReader.Read(Table("""
            typeMap,group,reward_range,rate
            Normal,1,Resources:Gold:1,30
            Normal,1,Resources:Soul:1,70
            Hard,1,Resources:Gold:1,50
            Hard,1,Resources:Gold:2,50
            Hard,2,Resources:Gold:3,10
            """)));
        // The number 31 must give mapId 2 and stageId 1, so mapId isn't simply its leading digit.
        Assert.Equal((2, 1), (stage.mapId, stage.stageId));
        Assert.Equal([(2001, 100f)], stage.GetDataDropByTypeMap(TypeLevelMap.Normal)!.Select(group => (group.group, group.totalRate)));
        // The asserted group ids combine difficulty and group: Normal group 1 is 2001, Hard groups
        // 1 and 2 are 3001 and 3002. The total is the sum of the rates in the group, such as 50 +
        // 50.
        Assert.Equal([(3001, 100f), (3002, 10f)], stage.GetDataDropByTypeMap(TypeLevelMap.Hard)!.Select(group => (group.group, group.totalRate)));
        // Rates within a group are accumulated: 30, then 30 + 70.
        Assert.Equal([30f, 100f], stage.dataDrop[0].dropGroup[0].reward.Select(item => item.rate));
        // A difficulty without rows gives null, not an empty list, so callers must allow for it.
        Assert.Null(stage.GetDataDropByTypeMap(TypeLevelMap.Hell));
    }

    [Fact]
    public void Rewards_are_read_from_numbered_columns()
    {
        using var log = new LogLines();
        // The numbers after the prefix may have gaps, '~' separates items within a cell, and
        // price_0 must be ignored because its prefix differs.
        var row = Row("reward_0,reward_7,price_0", "Resources:Gold:100~Materials:3:2,Accessory:12:1,Cards:1:1");
        Assert.Equal(["Resources:0:100", "Materials:3:2", "Accessory:12:1"],
            AccessoriesHelper.GetListItemFromDictionary("Gifts", row, "reward_").Select(item => item.ToString()));
        Assert.Empty(AccessoriesHelper.GetListItemFromDictionary("Gifts", Row("id", "1"), "reward_"));
        // Finding no items is logged as an error, though the call still returns an empty list.
        Assert.Equal(["Info : 3 items read from Gifts", "Error : 0 items read from Gifts"], log);
        Assert.Single(AccessoriesHelper.GetListItemFromDictionary(row, "price_0"));
        // With the type passed in, the cell holds only id and amount; the empty piece between the
        // two '~' is skipped.
        Assert.Equal(["Materials:3:2", "Materials:5:1"],
            AccessoriesHelper.GetListItemFromDictionary(TypeResources.Materials, Row("a", "3:2~~5:1"), "a").Select(item => item.ToString()));
    }

    [Fact]
    public void Prices_and_prizes_of_duels_increase_with_each_step()
    {
        var duels = new ManagerPVPData();
        duels.LoadEloPvpData(Table("eloWin,eloLose,eloQuit,eloFindNext,findNext3rd,stepFindNext,winStreakSecondPrize\n20,15,20,0,10,1,2"));
        // The third value is findNext3rd, 10. After it the increases grow by one: 5, 6, 7.
        Assert.Equal([0, 0, 10, 15, 21, 28], duels.listSoulNextFind.Take(6));
        // Starts at 0 and first rises by winStreakSecondPrize, 2, then by 3, 4 and 5.
        Assert.Equal([0, 2, 5, 9, 14], duels.listSoulStreak.Take(5));
        var pairs = duels.GetListVector2FromString(Row("idAccessories", "5:1~7:3"), "idAccessories", check: false);
        Assert.Equal([new(5, 1), new(7, 3)], pairs);
    }

    [Fact]
    public void Hero_levels_are_parsed_without_a_header()
    {
        using var log = new LogLines();
        var hero = new Hero();
        // Only the first line has all nine cells. The lines with seven and eight yield no level,
        // and one error is logged for the whole text.
        hero.LoadDataPlayer(Table("100,5,3,50,1,0.1,1,3,0.2\n100,5,3,50,1,0.1,1\n100,5,3,50,1,0.1,1,3\n"));
        var level = Assert.Single(hero.ListDataLevel);
        // No cell contains 310, so power is calculated during loading.
        Assert.Equal((100, 5, 0.2f, 310), (level.NextExp, level.Attack, level.reduceMagic, level.power));
        Assert.Equal("Error : bug format table line 2", Assert.Single(log));
    }

    [Fact]
    public void Baked_records_round_trip()
    {
        // The values include a repeated string, -1 and the largest int, and below them a nested
        // dictionary and an item with a negative id.
        var records = new GeneralGameData { starterPackageData = new() { price = 2.5f }, listEnemiesName = ["Half Farmer", "Half Farmer"],
            listEnemiesScore = [-1, int.MaxValue] };
        records.listNotificationData.Add(new() { id = 3, conditions = { ["days"] = "7" }, rewards = [new("Skin:-1:7")] });
        var file = new MemoryStream();
        DataPack.Write(file, records);
        var read = new GeneralGameData();
        DataPack.Read(file.ToArray(), read);
        Assert.Equal(2.5f, read.starterPackageData.price);
        Assert.Equal(records.listEnemiesName, read.listEnemiesName);
        Assert.Equal(records.listEnemiesScore, read.listEnemiesScore);
        Assert.Equal("7", read.listNotificationData[0].conditions["days"]);
        Assert.Equal("Skin:-1:7", read.listNotificationData[0].rewards[0].ToString());
        // A pack can be read only into the record type it was written from; another type throws.
        Assert.Throws<InvalidDataException>(() => DataPack.Read(file.ToArray(), new AccessoriesData()));
    }
}
