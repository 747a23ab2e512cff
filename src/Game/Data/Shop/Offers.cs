using Krelo.Engine;

namespace Krelo.Data;

/// <summary>A package that is offered for a limited time.</summary>
public abstract class TimedPack
{
    public ItemGroup rewardData = new();
    public float originPrice = 1;
    public float price = 1;
    public int savePercent;
    public int lifeHours = 8;
    public string androidID = "";
    public string iosID = "";

    private protected TimedPack() { }

    private protected TimedPack(CsvRow row, string title)
    {
        rewardData.allItem = AccessoriesHelper.GetListItemFromDictionary(title, row, "reward_");
        originPrice = row.Float("origin_price");
        price = row.Float("price");
        savePercent = row.Int("save_percent");
        lifeHours = row.Int("lifeHours");
        androidID = row.String("androidIdStore");
        iosID = row.String("iosIdStore");
    }

    public string StoreID => androidID;
    public int SavePercent => savePercent;
    public string PriceString => Store.PriceText(StoreID, price);

    /// <summary>The price before the discount.</summary>
    public string OriginPriceString => Store.Instance.GetPriceById(StoreID) is > 0 and var now && savePercent is > 0 and < 100
        ? Store.FormatMoney(Store.Instance.IsoCurrencyCode, Math.Round(now * 100 / (100 - savePercent), 2)) : Store.FormatMoney("", (decimal)originPrice);
}

/// <summary>The starter package.</summary>
public class StarterPackageData : TimedPack
{
    /// <summary>The stage (map × 15 + stage) whose first win starts the offer.</summary>
    public int stageShow;

    public StarterPackageData() { }
    public StarterPackageData(CsvRow row) : base(row, "Starter Pack Data") => _ = int.TryParse(row.String("stageShow"), out stageShow);
}

/// <summary>A package with a hero that the player doesn't own.</summary>
public class AdvancePackData : TimedPack
{
    public int id;
    /// <summary>The stages whose wins start the offer.</summary>
    public List<int> stageConditions = [];
    public Item? hero;

    public AdvancePackData() { }

    public AdvancePackData(CsvRow row) : base(row, "Advance Pack Data")
    {
        id = row.Int("id");
        stageConditions = row.Ints("stageShow");
        hero = rewardData.allItem.FindLast(item => item.type == TypeResources.Hero);
    }
}

/// <summary>The package for the first purchase.</summary>
public class FirstPurchaseData
{
    public ItemGroup rewards = new();
    public int stageShow;
    public string androidID = "";
    public string iosID = "";
    public float price = 0.99f;

    public FirstPurchaseData() { }

    public FirstPurchaseData(CsvRow row)
    {
        rewards.allItem = AccessoriesHelper.GetListItemFromDictionary("First Purchase Data", row, "reward_");
        stageShow = row.Int("stage_show");
        price = row.Float("price");
        androidID = row.String("androidID");
        iosID = row.String("iosID");
    }

    public string StoreID => androidID;
}

/// <summary>An item of the limited offers. The packs follow one another; which one is next depends on whether this one was bought.</summary>
public class LimitedOfferData
{
    public int id;
    public int idPack;
    public Item reward = new();
    /// <summary>The previous rewards, if they were ever changed, oldest first.</summary>
    public List<Item> earlier = [];
    public float price;
    public float originalPrice;
    /// <summary>In seconds, like the times until the next pack.</summary>
    public int duration;
    public int idPackNextNotBuy;
    public int idPackNextBuy;
    public int timeNextBuy;
    public int timeNextNotBuy;
    public string keyAndroid = "";
    public string keyIos = "";

    public LimitedOfferData() { }

    public LimitedOfferData(CsvRow row)
    {
        id = row.Int("id");
        idPack = row.Int("idPack");
        reward = row.Item("item");
        originalPrice = row.Float("originalPrice");
        price = row.Float("price");
        duration = row.Int("duration");
        (keyAndroid, keyIos) = (row.String("idStoreAndroid"), row.String("idStoreIos"));
        timeNextBuy = row.Int("timeNextBuy");
        timeNextNotBuy = row.Int("timeNextNotBuy");
        idPackNextNotBuy = row.Int("idPackNextNotBuy");
        idPackNextBuy = row.Int("idPackNextBuy");
        if (row.ContainsKey("earlier")) earlier = row.List("earlier", text => new Item(text));
    }

    /// <summary>The offer as it was before a change; for offers that started earlier.</summary>
    public LimitedOfferData Before(int change)
    {
        if (change < 0 || change >= earlier.Count) return this;
        var row = (LimitedOfferData)MemberwiseClone();
        row.reward = earlier[change];
        return row;
    }

    public string idStore => Store.ProductId(keyAndroid, keyIos);
}

/// <summary>The growth package: bought once per hero, it pays a reward at each level.</summary>
public class GrowUpData
{
    public int id;
    public List<GrowUpRewardData> listRewardData = [];
    public float price;
    public string androidId = "";
    public string iosId = "";

    public int Id => id;
    public List<GrowUpRewardData> ListRewardData => listRewardData;
    public float Price { get => price; set => price = value; }
    [PublicApi] public string AndroidId { set => androidId = value; }
    [PublicApi] public string IosId { set => iosId = value; }
    public string ServerId => androidId;
    public decimal LocalPrice => Store.Instance.GetPriceById(androidId);
    public string PriceString => Store.PriceText(androidId, price);

    /// <summary>A copy with all rewards multiplied.</summary>
    public GrowUpData Times(int factor)
    {
        var pack = (GrowUpData)MemberwiseClone();
        pack.listRewardData = listRewardData.ConvertAll(gift =>
            new GrowUpRewardData(gift.id, gift.level, new(gift.item.type, gift.item.id, gift.item.value * factor)));
        return pack;
    }
}

/// <summary>The reward of one level.</summary>
public class GrowUpRewardData
{
    public int id;
    public int level;
    public Item item = new();

    public GrowUpRewardData() { }

    public GrowUpRewardData(int id, int level, Item item)
    {
        this.id = id;
        this.level = level;
        this.item = item;
    }

    public int Id { get => id; set => id = value; }
    public int Level { get => level; set => level = value; }
    public Item Item => item;
    [PublicApi] public string LevelString => $"{Localize.GetLocalizedString("level")} {level}";
}

/// <summary>The reward for a total amount of money spent.</summary>
public class AccumulateSpendData : ItemGroup
{
    /// <summary>In dollars.</summary>
    public float require;
    public string idAndroid = "", idIOS = "";
    /// <summary>Permanent id under which the claimed reward is stored.</summary>
    public int keyRewarded;

    public AccumulateSpendData() { }

    public AccumulateSpendData(CsvRow row)
    {
        allItem = AccessoriesHelper.GetListItemFromDictionary("Accumulate Spend Data", row, "reward_");
        require = row.Float("slot");
        pu = row.Int("pu");
        keyRewarded = row.Int("keyRewarded");
        (idAndroid, idIOS) = (row.String("idStoreAndroid"), row.String("idStoreIos"));
    }

    /// <summary>A product whose price equals the required amount.</summary>
    public string keyIap => Store.ProductId(idAndroid, idIOS);

    /// <summary>The required amount in the player's currency: the current price of <see cref="keyIap"/>, else the last known one, else converted by the
    /// exchange rate.</summary>
    public float requireLocal
    {
        get
        {
            var settings = Stage.Current.Service<Settings>();
            if ((float)Store.Instance.GetPriceById(keyIap) is not (> 0 and var price))
                return settings.GetFloat(keyIap, require * ObjectDataHelper.GetRate(Store.Instance.IsoCurrencyCode));
            settings.SetFloat(keyIap, price);
            return price;
        }
    }
}
