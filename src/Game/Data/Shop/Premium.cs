/*
 * Holds the table rows for membership tiers, for the texts of their benefits and for the rewards
 * of videos in the main menu. Each row type copies its cells from a CsvRow in its constructor, and
 * its empty constructor leaves the defaults. Only the video rewards compute something:
 * CSVDataVideoRewardMain turns each range text into a ResourcesRewardGift, and GetRandomResource
 * later asks each of these for an amount that suits the player's level.
 */
namespace Krelo.Data;

/// <summary>Benefits of a membership tier. The rows have the order of the tiers; row 0 is for players without a membership.</summary>
public class PremiumUserData
{
    public int id;
    public int slotInventory;
    public List<Item> items = [];
    public int extraRestock, freeRestock;
    /// <summary>
    /// Whole factors. The empty constructor leaves them at 0, not 1, so code that builds a tier by
    /// hand has to set those it multiplies with.
    /// </summary>
    public int multiplierLootMaterials, multiplierEXP, multiplierGold, multiplierDailyReward, multiplierBetValue, multiRewardVideo;
    /// <summary>Share of a lost bet that is refunded.</summary>
    public float losePvpBetReduce;
    public bool autoMode;
    public bool claimGiftWithoutVideo;
    public float moneyRequired;
    public int turnSurvivalBuy, turnSurvivalPrice;
    public int turnRaid, priceTurn;
    /// <summary>The daily package and its price.</summary>
    public List<Item> listItem = [];
    public Item pricePackage = new();

    public PremiumUserData() { }

    public PremiumUserData(CsvRow row)
    {
        id = row.Int("id");
        slotInventory = row.Int("slotInventory");
        // Collects the items from the columns that go with the name dailyItem. These are separate
        // from listItem, which is read from dailyPackage and has a price.
        items = AccessoriesHelper.GetListItemFromDictionary(row, "dailyItem");
        (extraRestock, freeRestock) = (row.Int("extraRestock"), row.Int("freeRestock"));
        multiplierLootMaterials = row.Int("multiplierLootMaterials");
        multiplierEXP = row.Int("multiplierEXP");
        multiplierGold = row.Int("multiplierGold");
        multiplierDailyReward = row.Int("multiplierDailyReward");
        multiplierBetValue = row.Int("multiplierBetValue");
        multiRewardVideo = row.Int("multiRewardVideo");
        losePvpBetReduce = row.Float("losePvpBetReduce");
        autoMode = row.Bool("autoMode");
        claimGiftWithoutVideo = row.Bool("claimGiftWithoutVideo");
        moneyRequired = row.Float("moneyRequired");
        turnSurvivalBuy = row.Int("turnSurvivalBuy");
        turnSurvivalPrice = row.Int("turnSurvivalPrice");
        // Here the column names differ from the fields: turnRaid comes from turnRaidBuy, and
        // priceTurn from turnPrice. Renaming a field doesn't require a change to the table, but
        // renaming a column does require one here.
        turnRaid = row.Int("turnRaidBuy");
        priceTurn = row.Int("turnPrice");
        listItem = AccessoriesHelper.GetListItemFromDictionary(row, "dailyPackage");
        pricePackage = row.Item("dailyPackagePrice");
    }
}

/// <summary>A benefit's text, and the tiers that have it.</summary>
public class PremiumUserLocalize
{
    public int id;
    public string localize = "";
    /// <summary>
    /// One flag per tier, each read from the column of the same name. A further tier needs a field
    /// here as well as a line in the constructor.
    /// </summary>
    public bool normal, gold, platinum, diamond, luxury, supreme, bigBoss;

    public PremiumUserLocalize() { }

    public PremiumUserLocalize(CsvRow row)
    {
        id = row.Int("id");
        localize = row.String("localize");
        normal = row.Bool("normal");
        gold = row.Bool("gold");
        platinum = row.Bool("platinum");
        diamond = row.Bool("diamond");
        luxury = row.Bool("luxury");
        supreme = row.Bool("supreme");
        bigBoss = row.Bool("bigBoss");
    }
}

/// <summary>Reward of one of the day's rewarded videos in the main menu.</summary>
public class CSVDataVideoRewardMain
{
    public int id;
    public bool isSpecial;
    public List<ResourcesRewardGift> reward = [];
    public List<Item> items = [];
    /// <summary>Additional seconds of auto-play.</summary>
    public int autoTime;

    public CSVDataVideoRewardMain() { }

    public CSVDataVideoRewardMain(CsvRow row)
    {
        // Reads rewardRange_0 to rewardRange_9. Empty cells are skipped rather than ending the
        // loop, so gaps are allowed; an eleventh range would need a higher limit.
        for (int i = 0; i < 10; i++)
            if (row.Optional("rewardRange_" + i) is { Length: > 0 } text) reward.Add(new(text));
        // Optional cells are tested first, so an empty one keeps the default: 0 seconds, not
        // special.
        if (row.Optional("autoTime") != "") autoTime = row.Int("autoTime");
        if (row.Optional("isSpecial") != "") isSpecial = row.Bool("isSpecial");
        // The cell reward_0 decides whether fixed items are read at all; if it is empty, later
        // reward_ columns are ignored and the list stays empty.
        if (row.Optional("reward_0") != "") items = AccessoriesHelper.GetListItemFromDictionary("Video Reward Main Data", row, "reward_");
    }

    /// <summary>Draws an amount from each range and returns the last one above 0; null if there is none.</summary>
    public Item? GetRandomResource(int levelPlayer)
    {
        Item? drawn = null;
        // The loop doesn't stop at a hit, so a later range overrides an earlier one. Draws of 5, 0
        // and 3 give the third range's item with a value of 3; draws of 5, 0 and 0 leave the
        // first.
        foreach (var range in reward)
            if (range.GetRandomValue(levelPlayer) is > 0 and var value) drawn = new(range.type, range.id, value);
        return drawn;
    }
}

/// <summary>A random amount between two bounds that grow with the hero's level. Written as kind:id:a~b:c~d.</summary>
public class ResourcesRewardGift : ItemBase
{
    public ValueDuo minValue = new();
    public ValueDuo maxValue = new();

    public ResourcesRewardGift() { }

    public ResourcesRewardGift(string text)
    {
        // A malformed text is logged instead of stopping the load of the table. The object then
        // keeps the fields that were set before the failure and defaults for the rest, and the
        // caller still adds it to its list.
        try
        {
            var pieces = new ItemText(text, 4);
            type = pieces.Kind();
            id = pieces.Int(1);
            minValue = Growth(text.Split(':')[2]);
            maxValue = Growth(text.Split(':')[3]);
        }
        catch (FormatException error) { Log.Error(error); }
    }

    /// <summary>
    /// Accepts exactly two pieces, so both 10 and 10~2~3 are rejected. The exception must remain a
    /// FormatException, because the constructor catches no other type.
    /// </summary>
    static ValueDuo Growth(string text) => text.Split('~') is [var first, var step]
        ? new(Cells.Int(first), Cells.Int(step)) : throw new FormatException($"\"{text}\" should be a base and a step, like 10~2");

    /// <summary>
    /// Each bound is its base plus level times its step. For 10~2:20~3 at level 5, the bounds are
    /// 10 + 5 × 2 = 20 and 20 + 5 × 3 = 35; at level 0 they are the bases.
    /// </summary>
    public int GetRandomValue(int level) =>
        RandNumber.Random(minValue.firstValue + level * minValue.secondValue, maxValue.firstValue + level * maxValue.secondValue);
}
