namespace Krelo.Data;

/// <summary>Initial resources of a new player.</summary>
public class CSVDataCreateplayer
{
    public int gold, soul, skip, stamina;
    /// <summary>Hero level, as displayed, that unlocks bets.</summary>
    public int betUnlockLevel;
    /// <summary>Probability that an enemy drops a potion, in all modes.</summary>
    public float rateDropPotion;

    public CSVDataCreateplayer() { }

    public CSVDataCreateplayer(CsvRow row)
    {
        gold = row.Int("gold");
        soul = row.Int("soul");
        skip = row.Int("skip");
        stamina = row.Int("stamina");
        betUnlockLevel = row.Int("betUnlockLevel");
        rateDropPotion = row.Float("rateDropSoulSurvival");
    }
}

/// <summary>The potions that drop in a match. The names are those in the table.</summary>
public enum TypeBonusInMap { HP, Def, Speed, Atk }

/// <summary>A potion that drops in a match.</summary>
public class CSVDataPotionInGame
{
    public string type = "";
    public int id;
    public float percent;
    public int duration;
    /// <summary>Weight among the potions.</summary>
    public float rateDrop;

    public TypeBonusInMap Kind => Enum.Parse<TypeBonusInMap>(type);

    public CSVDataPotionInGame() { }

    public CSVDataPotionInGame(CsvRow row)
    {
        type = row.String("type");
        id = row.Int("id");
        duration = row.Int("duration");
        percent = row.Float("percent");
        rateDrop = row.Float("rateDrop");
    }
}

/// <summary>Effects and prices of the four power-ups in a stage.</summary>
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
        levelMap = row.Int("levelMap");
        percentHP = row.Float("percentHP");
        priceHP = row.Int("priceHP");
        percentDamage = row.Float("percentDamage");
        priceDamage = row.Int("priceDamage");
        percentDef = row.Float("percentDef");
        priceDef = row.Int("priceDef");
        percentSpeed = row.Float("percentSpeed");
        priceSpeed = row.Int("priceSpeed");
    }
}

/// <summary>Prices of a revive in a stage.</summary>
public class CSVDataRevivePrice
{
    public int level;
    /// <summary>Price of a revive after the hero's death, and its currency.</summary>
    public int gameOverRevive;
    public string valueGameOver = "";
    /// <summary>Price of a revive after the time limit, and its currency.</summary>
    public int timeOverRevive;
    public string valueTimeOver = "";

    public CSVDataRevivePrice() { }

    public CSVDataRevivePrice(CsvRow row)
    {
        level = row.Int("level");
        gameOverRevive = row.Int("gameOverRevive");
        valueGameOver = row.String("valueGameOver");
        timeOverRevive = row.Int("timeOverRevive");
        valueTimeOver = row.String("valueTimeOver");
    }
}

/// <summary>Health and time that a revive restores.</summary>
public class CSVDataReviveValue
{
    public float gameOverPercentHpRevive;
    public int gameOverTimeRevive;
    public float timeOverPercentHpRevive;
    public int timeOverTimeRevive;

    public CSVDataReviveValue() { }

    public CSVDataReviveValue(CsvRow row)
    {
        gameOverPercentHpRevive = row.Float("gameOverPercentHpRevive");
        gameOverTimeRevive = row.Int("gameOverTimeRevive");
        timeOverPercentHpRevive = row.Float("timeOverPercentHpRevive");
        timeOverTimeRevive = row.Int("timeOverTimeRevive");
    }
}

/// <summary>Possible rewards of the rewarded video after a stage: gold, souls or stamina.</summary>
public class CSVDataVideoRewardInGame
{
    public int level;
    public List<ItemRangeAndRate> itemRangeAndRates = [];

    public CSVDataVideoRewardInGame() { }

    public CSVDataVideoRewardInGame(CsvRow row)
    {
        level = row.Int("level");
        foreach (var (word, currency) in new[] { ("gold", TypeResourcesValue.Gold), ("soul", TypeResourcesValue.Soul),
            ("stamina", TypeResourcesValue.Stamina) })
        {
            var range = new ItemRange { id = (int)currency, valueRange = new(row.Int(word + "RewardMin"), row.Int(word + "RewardMax")) };
            itemRangeAndRates.Add(new(range, row.Float(word + "RewardRate")));
        }
        Weights.Checked(itemRangeAndRates, item => item.rate);
    }
}

/// <summary>Rewards for a new hero level.</summary>
public class BonusLevelUp
{
    public int gem;
    public int stamina;

    public BonusLevelUp() { }
    public BonusLevelUp(int gem, int stamina) => (this.gem, this.stamina) = (gem, stamina);

    public void LoadDataCsv(TextAsset table)
    {
        foreach (var row in CSVReader.Read(table)) (gem, stamina) = (row.Int("soul"), row.Int("stamina"));
    }
}

/// <summary>Inventory slots that a hero level unlocks.</summary>
public class SlotInventoryData
{
    public int level;
    public int slotUnlock;

    public SlotInventoryData() { }

    public SlotInventoryData(CsvRow row)
    {
        level = row.Int("level");
        slotUnlock = row.Int("slot");
    }
}

/// <summary>Inventory slots that can be bought.</summary>
public class SlotPurchaseData
{
    public int slot;
    public Item price = new();

    public SlotPurchaseData() { }

    public SlotPurchaseData(CsvRow row)
    {
        slot = row.Int("numberSlot");
        price = row.Item("priceSlot");
    }
}

public enum TypesTraits { Fire, Water, Wood, Earth, Metal, Thunder, Position, Light, Dark, Wind, Ice, Luck, Agi, HP, MP, Str, Intel }

/// <summary>An innate trait of a hero.</summary>
public class TraitsCharacters
{
    public TypesTraits idType;
    public float value;
    public bool percent;
    public bool buff;
}

/// <summary>Names for random players and opponents.</summary>
public class NameCollections
{
    public List<string> firstName = [];
    public List<string> lastName = [];

    public void AddName(CsvRow row)
    {
        firstName.Add(row.String("firstName"));
        lastName.Add(row.String("lastName"));
    }
}

/// <summary>Border sizes of a nine-patch sprite: the parts that don't stretch.</summary>
public class AtlasBorder
{
    public string spriteName = "";
    public float left, right, bottom, top;
}
