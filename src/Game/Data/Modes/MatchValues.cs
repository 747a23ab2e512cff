namespace Krelo.Data;

/// <summary>What a new player starts with.</summary>
public class CSVDataCreateplayer
{
    public int gold, soul, skip, stamina;
    /// <summary>The shown hero level that opens bets.</summary>
    public int betUnlockLevel;
    public float rateDropPotion;

    public CSVDataCreateplayer() { }

    public CSVDataCreateplayer(CsvRow row)
    {
        (gold, soul, skip, stamina) = (row.Whole("gold"), row.Whole("soul"), row.Whole("skip"), row.Whole("stamina"));
        betUnlockLevel = row.Whole("betUnlockLevel");
        rateDropPotion = row.Number("rateDropSoulSurvival");
    }
}

/// <summary>The cups that lie around in a match, by their names in the table of potions.</summary>
public enum TypeBonusInMap { HP, Def, Speed, Atk }

/// <summary>A cup that drops in a fight.</summary>
public class CSVDataPotionInGame
{
    public string type = "";
    public int id;
    public float percent;
    public int duration;
    /// <summary>Rises from row to row: the first one at or above a draw is it.</summary>
    public float rateDrop;

    public TypeBonusInMap Kind => Enum.Parse<TypeBonusInMap>(type);

    public CSVDataPotionInGame() { }

    public CSVDataPotionInGame(CsvRow row)
    {
        (type, id, duration) = (row.Cell("type"), row.Whole("id"), row.Whole("duration"));
        (percent, rateDrop) = (row.Number("percent"), row.Number("rateDrop"));
    }
}

/// <summary>What the four dumplings do in a stage, and their price.</summary>
public class CSVDataPowerUp
{
    public int levelMap;
    public float percentHP;
    public int priceHP;
    public float percentDamage;
    public int priceDamage;
    public float percentDef;
    public int priceDef;
    public float percentSpeed;
    public int priceSpeed;

    public CSVDataPowerUp() { }

    public CSVDataPowerUp(CsvRow row)
    {
        levelMap = row.Whole("levelMap");
        (percentHP, priceHP) = (row.Number("percentHP"), row.Whole("priceHP"));
        (percentDamage, priceDamage) = (row.Number("percentDamage"), row.Whole("priceDamage"));
        (percentDef, priceDef) = (row.Number("percentDef"), row.Whole("priceDef"));
        (percentSpeed, priceSpeed) = (row.Number("percentSpeed"), row.Whole("priceSpeed"));
    }
}

/// <summary>What getting up again costs in a stage.</summary>
public class CSVDataRevivePrice
{
    public int level;
    public int gameOverRevive;
    public string valueGameOver = "";
    public int timeOverRevive;
    public string valueTimeOver = "";

    public CSVDataRevivePrice() { }

    public CSVDataRevivePrice(CsvRow row)
    {
        level = row.Whole("level");
        (gameOverRevive, valueGameOver) = (row.Whole("gameOverRevive"), row.Cell("valueGameOver"));
        (timeOverRevive, valueTimeOver) = (row.Whole("timeOverRevive"), row.Cell("valueTimeOver"));
    }
}

/// <summary>What getting up again gives back.</summary>
public class CSVDataReviveValue
{
    public float gameOverPercentHpRevive;
    public int gameOverTimeRevive;
    public float timeOverPercentHpRevive;
    public int timeOverTimeRevive;

    public CSVDataReviveValue() { }

    public CSVDataReviveValue(CsvRow row)
    {
        (gameOverPercentHpRevive, gameOverTimeRevive) = (row.Number("gameOverPercentHpRevive"), row.Whole("gameOverTimeRevive"));
        (timeOverPercentHpRevive, timeOverTimeRevive) = (row.Number("timeOverPercentHpRevive"), row.Whole("timeOverTimeRevive"));
    }
}

/// <summary>What a film pays after a stage: gold, soul or stamina.</summary>
public class CSVDataVideoRewardInGame
{
    public int level;
    public List<ItemRangeAndRate> itemRangeAndRates = [];

    public CSVDataVideoRewardInGame() { }

    public CSVDataVideoRewardInGame(CsvRow row)
    {
        level = row.Whole("level");
        foreach (var (word, currency) in new[] { ("gold", TypeResourcesValue.Gold), ("soul", TypeResourcesValue.Soul),
            ("stamina", TypeResourcesValue.Stamina) })
        {
            var range = new ItemRange { id = (int)currency, valueRange = new(row.Whole(word + "RewardMin"), row.Whole(word + "RewardMax")) };
            itemRangeAndRates.Add(new(range, row.Number(word + "RewardRate")));
        }
        Weights.Checked(itemRangeAndRates, item => item.rate);
    }
}

/// <summary>What a hero's new level brings.</summary>
public class BonusLevelUp
{
    public int gem;
    public int stamina;

    public BonusLevelUp() { }
    public BonusLevelUp(int gem, int stamina) => (this.gem, this.stamina) = (gem, stamina);

    public void LoadDataCsv(TextAsset table)
    {
        foreach (var row in CSVReader.Read(table)) (gem, stamina) = (row.Whole("soul"), row.Whole("stamina"));
    }
}

/// <summary>Slots of the bag that a hero level opens.</summary>
public class SlotInventoryData
{
    public int level;
    public int slotUnlock;

    public SlotInventoryData() { }
    public SlotInventoryData(CsvRow row) => (level, slotUnlock) = (row.Whole("level"), row.Whole("slot"));
}

/// <summary>Slots of the bag that are for sale.</summary>
public class SlotPurchaseData
{
    public int slot;
    public Item price = new();

    public SlotPurchaseData() { }
    public SlotPurchaseData(CsvRow row) => (slot, price) = (row.Whole("numberSlot"), row.Item("priceSlot"));
}

public enum TypesTraits { Fire, Water, Wood, Earth, Metal, Thunder, Position, Light, Dark, Wind, Ice, Luck, Agi, HP, MP, Str, Intel }

/// <summary>Something a hero is born with.</summary>
public class TraitsCharacters
{
    public TypesTraits idType;
    public float value;
    public bool percent;
    public bool buff;
}

/// <summary>Names for players and rivals.</summary>
public class NameCollections
{
    public List<string> firstName = [];
    public List<string> lastName = [];

    public void AddName(CsvRow row)
    {
        firstName.Add(row.Cell("firstName"));
        lastName.Add(row.Cell("lastName"));
    }
}

/// <summary>The parts of a picture's edge that don't stretch.</summary>
public class AtlasBorder
{
    public string spriteName = "";
    public float left, right, bottom, top;
}
