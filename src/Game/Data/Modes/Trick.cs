using System.Numerics;
using Krelo.Engine;

namespace Krelo.Data;

/// <summary>What it takes to play trick rounds.</summary>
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
        staminaCost = row.Small("stamina");
        freeTicket = row.Small("freeTurn");
        soulRatioTicket = row.Small("priceSoulPerRound");
        levelCondition = row.Small("reQuireLevel");
        rateDropSoul = row.Number("rateDropSoul");
    }

    /// <summary>The ticket in cinnabar, by how often one has played today: dearer each time.</summary>
    public int FareOf(int played) => played < freeTicket ? 0 : soulRatioTicket * (played + 1);
}

/// <summary>The cups of the trick rounds: attack, armour, health, speed, poison.</summary>
public class RateDropTrickMode
{
    public float rate;
    /// <summary>Rising thresholds: the first one above a draw tells the cup.</summary>
    public List<float> data = [];
}

/// <summary>How enemies grow from round to round.</summary>
public class StatEnemyRoundData
{
    public List<ItemStatEnemyRoundData> data = [];

    public ItemStatEnemyRoundData? GetEnemyDataById(int id) => data.Find(row => row.id == id);
}

/// <summary>What a round adds to one kind of enemy.</summary>
public class ItemStatEnemyRoundData
{
    public int id, atk, def, hp;

    public ItemStatEnemyRoundData() { }
    public ItemStatEnemyRoundData(int id, int atk, int def, int hp) => (this.id, this.atk, this.def, this.hp) = (id, atk, def, hp);
}

/// <summary>Which maps the rounds wander through.</summary>
public class RoundMapTrickModeData
{
    public List<ItemRoundMapTrickModeData> data = [];
}

/// <summary>The maps of one round: rising shares in percent, the first one at or above a draw is it.</summary>
public class ItemRoundMapTrickModeData
{
    public int round;
    public List<int> rate = [];
}

/// <summary>The lantern's last wheel.</summary>
public class SpinLuckyTrickModeData
{
    public List<ItemSpinLuckyTrickModeData> data = [];
}

/// <summary>A slot of the last wheel: "unlucky" or "bonus", with a value like x2.</summary>
public class ItemSpinLuckyTrickModeData
{
    public float rate;
    public string type = "";
    public string value = "";
    public int increase;

    public ItemSpinLuckyTrickModeData() { }
    public ItemSpinLuckyTrickModeData(float rate, string type, string value, int increase) =>
        (this.rate, this.type, this.value, this.increase) = (rate, type, value, increase);

    public int GetIntBonus() => int.Parse(value[1..]);
}

/// <summary>The wheel that picks a round's difficulty.</summary>
public class SpinDifficultMapData
{
    public List<ItemSpinDifficultMapData> data = [];
}

/// <summary>The wheel that picks what a round pays.</summary>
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

/// <summary>What a film pays after the trick rounds.</summary>
public class CSVDataTrickModeVideoReward
{
    public TypeResources prize;
    public int id;
    public Vector2 value;
    /// <summary>What each step of growth adds to both ends.</summary>
    public Vector2 valueIncrease;
    /// <summary>Rises from row to row: the first one at or above a draw is it.</summary>
    public float rate;

    public CSVDataTrickModeVideoReward() { }

    public CSVDataTrickModeVideoReward(CsvRow row)
    {
        (prize, id) = row.Read("prize", text => (new ItemText(text, 2).Kind(), new ItemText(text, 2).Whole(1)));
        value = row.Pair("value", 0);
        valueIncrease = row.Pair("valueIncrease", 0);
        rate = row.Number("rate");
    }

    /// <summary>What it may pay after so many steps of growth.</summary>
    public ItemRangeAndRate At(int steps) =>
        new(new ItemRange { type = prize, id = id, valueRange = new((int)(value.X + valueIncrease.X * steps), (int)(value.Y + valueIncrease.Y * steps)) },
            rate);
}
