namespace Krelo.Data;

/// <summary>One of the welcome gifts for new players.</summary>
public class NewPlayGiftData
{
    public int idAccessorySpecial;
    public string spriteIconName = "";
    public ItemGroup data = new();
    /// <summary>Seconds after the previous gift.</summary>
    public float timeRequired;

    public NewPlayGiftData() { }

    public NewPlayGiftData(CsvRow row)
    {
        idAccessorySpecial = row.Int("idAccess");
        spriteIconName = row.String("spriteName");
        timeRequired = row.Float("timeRequired");
        data.allItem = AccessoriesHelper.GetListItemFromDictionary("new Player Gift", row, "reward_");
    }
}

/// <summary>A gift for players who return after an absence.</summary>
public class RetensionGiftData
{
    public int id;
    public DictionaryOfStringAndString conditions = [];
    public List<Item> rewards = [];
}

/// <summary>The daily login gift of one day.</summary>
public class ItemDaily
{
    public int day;
    public Item reward = new();
    public bool isSpecial;

    public ItemDaily() { }

    public ItemDaily(int day, Item reward, bool isSpecial)
    {
        this.day = day;
        this.reward = reward;
        this.isSpecial = isSpecial;
    }
}

/// <summary>A gift for time spent in the game.</summary>
public class DataOnlineGift
{
    public int id;
    /// <summary>Seconds of play time since the previous gift.</summary>
    public int timeRequired;
    public Item? reward;

    public DataOnlineGift() { }

    public DataOnlineGift(CsvRow row)
    {
        id = row.Int("id");
        timeRequired = row.Int("timeRequired");
        var rewards = AccessoriesHelper.GetListItemFromDictionary("List Data Online Gift", row, "reward_");
        if (rewards.Count == 1) reward = rewards[0];
        else Log.Error($"The gift {id} for time in the game should have one reward, not {rewards.Count}");
    }

    public int TimeRequired => timeRequired;
}

/// <summary>The reward for an action in a social network.</summary>
public class FacebookReward
{
    public Item? reward;

    public FacebookReward() { }
    public FacebookReward(Item reward) => this.reward = reward;
    public FacebookReward(FacebookReward other) => reward = other.reward == null ? null : new(other.reward);

    /// <summary>The amount and its icon, such as "1.5K :gold:".</summary>
    public override string ToString()
    {
        if (reward != null)
            return UtilityGame.Format("{0} :{1}:", UtilityGame.ConvertKMT(reward.value), ((TypeResourcesValue)reward.id).ToString().ToLowerInvariant());
        Log.Error("A social reward without an item");
        return "";
    }
}

/// <summary>The rewards for actions in a social network, and their daily limits.</summary>
public class FacebookData
{
    public FacebookReward likeReward = new();
    /// <summary>For the first, second … share of a day.</summary>
    public List<FacebookReward> shareRewards = [];
    public FacebookReward inviteReward = new();
    public int maxRewardInOneInvite;
    public FacebookReward joinGroupReward = new();
    public int shareMaxTurnPerDay = 100;
    public int inviteMaxTurnPerDay = 100;
}

/// <summary>The player community of a country.</summary>
public class FacebookGroupId
{
    public string countryCode = "", fbGroupId = "", fbGroupLink = "";

    public FacebookGroupId() { }

    public FacebookGroupId(CsvRow row)
    {
        countryCode = row.String("countryCode");
        fbGroupId = row.String("fbGroupId");
        fbGroupLink = row.String("fbGroupLink");
    }
}
