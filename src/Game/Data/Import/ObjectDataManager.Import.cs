/*
 * Loads tables into the objects that this class holds, such as heroes, skills, equipment and the
 * wheels of the trick mode. Apart from rateDropTrickMode, which is created anew, these objects
 * must exist before the call, because only their contents are set. Tables for heroes and skills
 * are matched by position, so their order must follow that of the heroes and the skill collection.
 * Equipment is parsed directly from the text instead of through CSVReader.
 */
using Krelo.Engine;

namespace Krelo.Data;

// Loads the tables that are stored in this class. Used only by the bake.
public partial class ObjectDataManager
{
    public void LoadDataPlayer(TextAsset[] tables)
    {
        // The array needs at least MAX_HERO tables, the one at index i belonging to hero i.
        for (int hero = 0; hero < UtilityGame.MAX_HERO; hero++) GetHero(hero).LoadDataPlayer(tables[hero]);
    }

    /// <summary>Loads one table per skill, in the order of the collection, and then the prices.</summary>
    public void LoadDataSkill(TextAsset?[] tables, TextAsset prices)
    {
        // A skill with no table, because the array is shorter or has a null there, keeps the
        // levels it had. The prices are loaded in either case.
        for (int i = 0; i < skillCollection.ListSkill.Count; i++)
            if (i < tables.Length && tables[i] is { } table)
                skillCollection.ListSkill[i].DataLevel = [.. CSVReader.Read(table).Select(row => new DataSkillLevel(
                    row.Int("levelUpgrade"), row.Float("dame"), row.Float("damePercent"), row.Float("def"), row.Float("defPercent"),
                    row.Float("hp"), row.Float("hpPercent"), row.Float("attackSpeed"), row.Float("cooldown"), row.Float("enum"), row.Float("enumPercent"),
                    row.Float("activeRate"), row.Int("duration"), Ratio(row), row.ContainsKey("targetAttack") ? row.Int("targetAttack") : 0))];
        skillPrice.LoadData(prices);
    }

    /// <summary>
    /// Unlike the other columns of a skill, this one may be missing, empty or unreadable: the level
    /// then gets 1, and a warning is logged instead of an exception stopping the load.
    /// </summary>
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
        // Trim removes the "\r" that this split leaves on Windows line ends. A blank line yields
        // one cell and is passed over, but a header with seven cells would fail in Cells.Int.
        // Cells after the seventh are ignored.
        foreach (var line in table.text.Split('\n'))
            if (line.Trim().Split(',') is { Length: >= 7 } cells)
                rows.Add(new(Cells.Int(cells[0]), Cells.Float(cells[1]), Cells.Float(cells[2]), Cells.Float(cells[3]), Cells.Float(cells[4]),
                    Cells.Int(cells[5]), Cells.Int(cells[6])));
    }

    public void LoadDataPVP(TextAsset rules, TextAsset elo, TextAsset bets, TextAsset prizes, TextAsset[] randomAccessories) =>
        managerPvpData.LoadAllPVPData(rules, elo, bets, prizes, randomAccessories);

    public void LoadInAppPurchaseHero(TextAsset table) => inAppPurchaseHero.purchaseHeroDatas = [.. CSVReader.Read(table).Select(row =>
    {
        // Going through Read turns a FormatException from Bounds into a CellException that names
        // unlockStage.
        var (map, stage) = row.Read("unlockStage", PrizeRankWeekData.Bounds);
        return new PurchaseHeroData(row.Int("id"), row.Float("priceUsd"), row.Int("priceTry"), row.Int("priceSoul"), row.String("androidIdStore"),
            row.String("iosIdStore"), row.Float("beforeSalePrice"), row.String("androidIDStoreforbsp"), row.String("iosIDStoreforbsp"), map, stage);
    })];

    public void LoadHaloweenTrickOrTreat(TextAsset table) => spinHalloweenData.dataSpinHalloween = [.. CSVReader.Read(table).Select(row =>
        new ItemSpinHalloweenData(row.Float("rate"), row.String("type"), row.String("value"),
            row.String("increaseValue") == "" ? 0 : row.Int("increaseValue")))];

    public void LoadSpinTrickModeData(TextAsset table) => spinTrickModeData.data =
        [.. CSVReader.Read(table).Select(row => new ItemSpinLuckyTrickModeData(row.Float("rate"), row.String("type"), row.String("value"), 0))];

    public void LoadStatEnemyRoundData(TextAsset table) => statEnemyRoundData.data =
        [.. CSVReader.Read(table).Select(row => new ItemStatEnemyRoundData(row.Int("id"), row.Int("atk"), row.Int("def"), row.Int("hp")))];

    public void LoadRateDropTrickMode(TextAsset table)
    {
        rateDropTrickMode = new();
        foreach (var row in CSVReader.Read(table))
        {
            rateDropTrickMode.rate = row.Float("rateDropPotion");
            // The rates are stored as running sums, in the order of the columns: 10, 20, 30, 25,
            // 15 become 10, 30, 60, 85, 100. An entry's own rate is thus its difference from the
            // one before. The sum starts again at 0 for each row.
            float sum = 0;
            foreach (var cup in new[] { "rateAttack", "rateArmor", "rateHP", "rateSpeed", "ratePoison" })
                rateDropTrickMode.data.Add(sum += row.Float(cup));
        }
    }

    /// <summary>Each row is a slot of both wheels.</summary>
    public void LoadDifficultTrickMode(TextAsset table)
    {
        // Both lists are built from the same rows, so an index means the same slot on the
        // difficulty wheel and on the reward wheel.
        var rows = CSVReader.Read(table);
        spinDifficultMapData.data = [.. rows.Select(row => new ItemSpinDifficultMapData
        {
            type = UtilityGame.GetTypeLevelMap(row.String("difficult")), color = row.Read("colorDifficult", Colour.Parse),
        })];
        spinDifficultRewardData.data = [.. rows.Select(row => new ItemSpinDifficultRewardData
        {
            type = UtilityGame.GetTypeLevelMap(row.String("bonus")), color = row.Read("colorBonus", Colour.Parse),
        })];
    }
}
