using Krelo.Engine;

namespace Krelo.Data;

// Loads the tables that are stored in this class. Used only by the bake.
public partial class ObjectDataManager
{
    public void LoadDataPlayer(TextAsset[] tables)
    {
        for (int hero = 0; hero < UtilityGame.MAX_HERO; hero++) GetHero(hero).LoadDataPlayer(tables[hero]);
    }

    /// <summary>Loads one table per skill, in the order of the collection, and then the prices.</summary>
    public void LoadDataSkill(TextAsset?[] tables, TextAsset prices)
    {
        for (int i = 0; i < skillCollection.ListSkill.Count; i++)
            if (i < tables.Length && tables[i] is { } table)
                skillCollection.ListSkill[i].DataLevel = [.. CSVReader.Read(table).Select(row => new DataSkillLevel(
                    row.Whole("levelUpgrade"), row.Number("dame"), row.Number("damePercent"), row.Number("def"), row.Number("defPercent"),
                    row.Number("hp"), row.Number("hpPercent"), row.Number("attackSpeed"), row.Number("cooldown"), row.Number("enum"), row.Number("enumPercent"),
                    row.Number("activeRate"), row.Whole("duration"), Ratio(row), row.ContainsKey("targetAttack") ? row.Whole("targetAttack") : 0))];
        skillPrice.LoadData(prices);
    }

    static float Ratio(CsvRow row)
    {
        if (float.TryParse(row.Optional("ratioDivisionDamage"), out float ratio)) return ratio;
        Log.Warning($"\"{row.Optional("ratioDivisionDamage")}\" should be a number");
        return 1;
    }

    /// <summary>Parses one level a line, without a header. Lines with fewer than seven values are ignored.</summary>
    public void LoadDataEquipment(TextAsset? table)
    {
        if (table == null) return;
        var rows = equipmentCollection.ListEquipmentDataLevel;
        rows.Clear();
        foreach (var line in table.text.Split('\n'))
            if (line.Trim().Split(',') is { Length: >= 7 } cells)
                rows.Add(new(Cells.Whole(cells[0]), Cells.Number(cells[1]), Cells.Number(cells[2]), Cells.Number(cells[3]), Cells.Number(cells[4]),
                    Cells.Whole(cells[5]), Cells.Whole(cells[6])));
    }

    public void LoadDataPVP(TextAsset rules, TextAsset elo, TextAsset bets, TextAsset prizes, TextAsset[] randomAccessories) =>
        managerPvpData.LoadAllPVPData(rules, elo, bets, prizes, randomAccessories);

    public void LoadInAppPurchaseHero(TextAsset table) => inAppPurchaseHero.purchaseHeroDatas = [.. CSVReader.Read(table).Select(row =>
    {
        var (map, stage) = row.Read("unlockStage", PrizeRankWeekData.Bounds);
        return new PurchaseHeroData(row.Whole("id"), row.Number("priceUsd"), row.Whole("priceTry"), row.Whole("priceSoul"), row.Cell("androidIdStore"),
            row.Cell("iosIdStore"), row.Number("beforeSalePrice"), row.Cell("androidIDStoreforbsp"), row.Cell("iosIDStoreforbsp"), map, stage);
    })];

    public void LoadHaloweenTrickOrTreat(TextAsset table) => spinHalloweenData.dataSpinHalloween = [.. CSVReader.Read(table).Select(row =>
        new ItemSpinHalloweenData(row.Number("rate"), row.Cell("type"), row.Cell("value"), row.Cell("increaseValue") == "" ? 0 : row.Whole("increaseValue")))];

    public void LoadSpinTrickModeData(TextAsset table) => spinTrickModeData.data =
        [.. CSVReader.Read(table).Select(row => new ItemSpinLuckyTrickModeData(row.Number("rate"), row.Cell("type"), row.Cell("value"), 0))];

    public void LoadStatEnemyRoundData(TextAsset table) => statEnemyRoundData.data =
        [.. CSVReader.Read(table).Select(row => new ItemStatEnemyRoundData(row.Whole("id"), row.Whole("atk"), row.Whole("def"), row.Whole("hp")))];

    public void LoadRateDropTrickMode(TextAsset table)
    {
        rateDropTrickMode = new();
        foreach (var row in CSVReader.Read(table))
        {
            rateDropTrickMode.rate = row.Number("rateDropPotion");
            float sum = 0;
            foreach (var cup in new[] { "rateAttack", "rateArmor", "rateHP", "rateSpeed", "ratePoison" }) rateDropTrickMode.data.Add(sum += row.Number(cup));
        }
    }

    /// <summary>Each row is a slot of both wheels.</summary>
    public void LoadDifficultTrickMode(TextAsset table)
    {
        var rows = CSVReader.Read(table);
        spinDifficultMapData.data = [.. rows.Select(row => new ItemSpinDifficultMapData
        {
            type = UtilityGame.GetTypeLevelMap(row.Cell("difficult")), color = row.Read("colorDifficult", Colour.Parse),
        })];
        spinDifficultRewardData.data = [.. rows.Select(row => new ItemSpinDifficultRewardData
        {
            type = UtilityGame.GetTypeLevelMap(row.Cell("bonus")), color = row.Read("colorBonus", Colour.Parse),
        })];
    }
}
