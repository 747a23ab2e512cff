namespace Krelo.Data;

/// <summary>A rank of the Ladder. Its number is the index in the table.</summary>
public class LadderRank
{
    public int id;
    public string rankName = "";
    public int rankReward;

    public LadderRank() { }

    public LadderRank(CsvRow row)
    {
        id = row.Int("id");
        rankName = row.String("rankName");
        rankReward = row.Int("rankReward");
    }
}

/// <summary>An item that can be bought with ladder points.</summary>
public class ItemShopLadder
{
    public int id;
    public Item reward = new();
    /// <summary>Purchase limit per season.</summary>
    public int quantity;
    public Item price = new();
    public int rankRequired;

    public ItemShopLadder() { }

    public ItemShopLadder(CsvRow row)
    {
        id = row.Int("id");
        reward = row.Item("reward");
        price = row.Item("price");
        quantity = row.Int("quantity");
        rankRequired = row.Int("rankRequired");
    }
}
