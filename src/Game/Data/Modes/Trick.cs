using System.Numerics;
using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Entry requirements of trick mode.</summary>
public class TrickModePlayCondition
{
    public int staminaCost;
    public int freeTicket;
    public int soulRatioTicket;
    public int levelCondition;
    public float rateDropSoul;

    public TrickModePlayCondition() { }

    public TrickModePlayCondition(CsvRow row)
    {
        staminaCost = row.Short("stamina");
        freeTicket = row.Short("freeTurn");
        soulRatioTicket = row.Short("priceSoulPerRound");
        levelCondition = row.Short("reQuireLevel");
        rateDropSoul = row.Float("rateDropSoul");
    }

    /// <summary>Price of a ticket in souls. The first ones of a day are free; after that, each costs more than the last.</summary>
    public int TicketPrice(int played) => played < freeTicket ? 0 : soulRatioTicket * (played + 1);
}

/// <summary>Drop rates of the potions in trick mode: attack, armour, health, speed, poison.</summary>
public class RateDropTrickMode
{
    public float rate;
    /// <summary>Cumulative probabilities: the first one above a random number selects the potion.</summary>
    public List<float> data = [];
}

/// <summary>How the stats of enemies grow from round to round.</summary>
public class StatEnemyRoundData
{
    public List<ItemStatEnemyRoundData> data = [];

    public ItemStatEnemyRoundData? GetEnemyDataById(int id) => data.Find(row => row.id == id);
}

/// <summary>Increase of an enemy's stats per round.</summary>
public class ItemStatEnemyRoundData
{
    public int id, atk, def, hp;

    public ItemStatEnemyRoundData() { }

    public ItemStatEnemyRoundData(int id, int atk, int def, int hp)
    {
        this.id = id;
        this.atk = atk;
        this.def = def;
        this.hp = hp;
    }
}

/// <summary>The maps of each round.</summary>
public class RoundMapTrickModeData
{
    public List<ItemRoundMapTrickModeData> data = [];
}

/// <summary>Cumulative probabilities of the maps for one round, in percent. The first one that is not below a random number selects the map.</summary>
public class ItemRoundMapTrickModeData
{
    public int round;
    public List<int> rate = [];
}

/// <summary>The bonus wheel at the end of trick mode.</summary>
public class SpinLuckyTrickModeData
{
    public List<ItemSpinLuckyTrickModeData> data = [];
}

/// <summary>A slot of the bonus wheel: "unlucky" or "bonus", with a value such as x2.</summary>
public class ItemSpinLuckyTrickModeData
{
    public float rate;
    public string type = "";
    public string value = "";
    public int increase;

    public ItemSpinLuckyTrickModeData() { }

    public ItemSpinLuckyTrickModeData(float rate, string type, string value, int increase)
    {
        this.rate = rate;
        this.type = type;
        this.value = value;
        this.increase = increase;
    }

    public int GetIntBonus() => int.Parse(value[1..]);
}

/// <summary>The wheel that selects the difficulty of a round.</summary>
public class SpinDifficultMapData
{
    public List<ItemSpinDifficultMapData> data = [];
}

/// <summary>The wheel that selects the reward of a round.</summary>
public class SpinDifficultRewardData
{
    public List<ItemSpinDifficultRewardData> data = [];
}

public class ItemSpinDifficultMapData
{
    public TypeLevelMap type = TypeLevelMap.Normal;
    public Colour color = Colour.White;
}

public class ItemSpinDifficultRewardData
{
    public TypeLevelMap type = TypeLevelMap.Normal;
    public Colour color = Colour.White;
}

/// <summary>Possible reward of the rewarded video after trick mode.</summary>
public class CSVDataTrickModeVideoReward
{
    public TypeResources prize;
    public int id;
    public Vector2 value;
    /// <summary>Increment of both bounds per growth step.</summary>
    public Vector2 valueIncrease;
    /// <summary>Weight among the possible rewards.</summary>
    public float rate;

    public CSVDataTrickModeVideoReward() { }

    public CSVDataTrickModeVideoReward(CsvRow row)
    {
        (prize, id) = row.Read("prize", text => (new ItemText(text, 2).Kind(), new ItemText(text, 2).Int(1)));
        value = row.Pair("value", 0);
        valueIncrease = row.Pair("valueIncrease", 0);
        rate = row.Float("rate");
    }

    /// <summary>The reward after a number of growth steps.</summary>
    public ItemRangeAndRate At(int steps) =>
        new(new ItemRange { type = prize, id = id, valueRange = new((int)(value.X + valueIncrease.X * steps), (int)(value.Y + valueIncrease.Y * steps)) },
            rate);
}
