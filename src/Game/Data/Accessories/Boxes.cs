namespace Krelo.Data;

/// <summary>A crate of the shop: its possible contents and the price to open it.</summary>
public class CrateData
{
    public int id;
    public string name = "";
    public string localize = "";
    /// <summary>Seconds between free openings; 0 if it is never free.</summary>
    public int freeTime;
    /// <summary>Free openings per day; negative for no limit.</summary>
    public int freePerDay;
    public List<RateItem> singleRateMaterials = [];
    public List<RateItem> singleRateRecipes = [];
    public List<RateItem> multiRateMaterials = [];
    public List<RateItem> multiRateRecipes = [];
    public List<NumberItem> minNumberMaterial = [];
    public List<NumberItem> maxNumberMaterial = [];
    public Item priceSingle = new();
    public Item priceMulti = new();
    public float moneyPrice;
    public int requiredMember;
    public string idStoreAndroid = "";
    public string idStoreIOS = "";

    public CrateData() { }

    public CrateData(CsvRow row, List<CsvRow> rates)
    {
        id = row.Int("id");
        freeTime = row.Int("freeTime");
        name = row.String("name");
        localize = row.String("localize");
        freePerDay = row.Int("freePerDay");
        _ = float.TryParse(row.String("moneyPrice"), out moneyPrice);
        _ = int.TryParse(row.String("requiredMember"), out requiredMember);
        idStoreAndroid = row.String("idStoreAndroid");
        idStoreIOS = row.String("idStoreIOS");
        foreach (var rate in rates) AddRate(rate);
        if (row.String("priceSingle").Contains(':')) priceSingle = row.Item("priceSingle");
        if (row.String("priceMulti").Contains(':')) priceMulti = row.Item("priceMulti");
    }

    void AddRate(CsvRow rate)
    {
        var type = rate.String("type");
        if (type is not ("Recipes" or "Materials")) return;
        int item = rate.Int("id");
        (type == "Recipes" ? singleRateRecipes : singleRateMaterials).Add(new(item, rate.Int("singleRate")));
        (type == "Recipes" ? multiRateRecipes : multiRateMaterials).Add(new(item, rate.Int("multiRate")));
        if (type == "Recipes") return;
        minNumberMaterial.Add(new(item, rate.Int("minNumberMaterial")));
        maxNumberMaterial.Add(new(item, rate.Int("maxNumberMaterial")));
    }

    public string StoreID => idStoreAndroid;
}

/// <summary>An offer of the black market.</summary>
public class BlackMarketData
{
    public int id;
    public Item reward = new();
    public Item price = new();
    public float money_price;
    /// <summary>Weight of the first, second … copy of the offer in one selection. No further copies appear.</summary>
    public List<float> rate = [];
    public string idStoreAndroid = "";
    public string idStoreIOS = "";

    public BlackMarketData() { }

    public BlackMarketData(CsvRow row)
    {
        id = row.Int("id");
        reward = row.Item("reward");
        price = row.ItemOrNone("price");
        _ = float.TryParse(row.String("money_price"), out money_price);
        rate = row.Read("rate", text => text.Split(':').Select(Cells.Float).ToList());
        idStoreAndroid = row.String("idStoreAndroid");
        idStoreIOS = row.String("idStoreIOS");
    }

    public string StoreID => idStoreAndroid;
}

/// <summary>Prices for each further restock of the black market on one day, for a membership tier.</summary>
public class DataResetMarket
{
    public int levelMember;
    public List<Item> resetPrices = [];

    public DataResetMarket() { }

    public DataResetMarket(CsvRow row)
    {
        levelMember = row.Int("levelMember");
        resetPrices = AccessoriesHelper.GetListItemFromDictionary(row, "resetPrices");
    }
}

/// <summary>Prices and success rates of combining charms of one rarity, by level.</summary>
public class UpgradeAccessoryData
{
    public RarityType rarity;
    public List<Item> goldPrices = [];
    public List<Item> soulPrices = [];
    public List<RateItem> combineRate = [];
}
