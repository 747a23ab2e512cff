/*
 * Defines the rows of the shop's tables: currency offers, packages, exchange rates, accessories
 * and the pumpkin shop. Constructors that take a CsvRow copy its cells, and code that needs
 * different amounts or contents calls With, which leaves the loaded row untouched. The idStore
 * properties choose between the Android and iOS ids through Store.ProductId whenever they are
 * read, so both ids are kept in the row.
 */
namespace Krelo.Data;

/// <summary>What a row of the shop sells. Each has its own tab.</summary>
public enum TypeItemSell { Soul, Stamina, Gold, Skip }

/// <summary>An offer in a currency tab of the shop.</summary>
public class ShopItemValue
{
    public string name = "";
    public int id;
    public int value;
    public int bonus;
    /// <summary>The bonus in percent, for display.</summary>
    public int percent;
    /// <summary>In dollars, or in souls if <see cref="isSoul"/> is set.</summary>
    public float price;
    public bool isSoul;
    [PublicApi] public string idProduct = "";
    public string androidIdStore = "";
    public string iosIdStore = "";
    /// <summary>
    /// Soul is the first member of the enum, so a row from the empty constructor counts as Soul
    /// until AddProduct sets the type.
    /// </summary>
    public TypeItemSell typeBuy;
    [PublicApi] public System.Numerics.Vector2 valueRandom;

    public ShopItemValue() { }

    public ShopItemValue(CsvRow row)
    {
        id = row.Int("id");
        AddProduct(XMathf.ParseEnum<TypeItemSell>(row.String("typeResource")), row.Int("originalValue"), row.Int("bonusValue"), row.Int("percentBonus"),
            row.Float("price"), row.Bool("isSoul"), row.String("androidIdStore"), row.String("iosIdStore"), row.String("name"));
    }

    /// <summary>A copy with other amounts.</summary>
    public ShopItemValue With(int value, int bonus)
    {
        // All other fields are carried over, including id, price and the store ids. The percent is
        // carried over too and not recalculated: a row with 100 + 10 and 10 percent still shows 10
        // after With(200, 50).
        var row = (ShopItemValue)MemberwiseClone();
        row.value = value;
        row.bonus = bonus;
        return row;
    }

    /// <summary>
    /// Fills a row from plain values, for the CsvRow constructor as well as for rows built in code.
    /// It doesn't set id, idProduct or valueRandom, so the caller has to assign those it needs.
    /// </summary>
    public void AddProduct(TypeItemSell type, int value, int bonus, int percent, float price, bool isSoul, string androidIdStore, string iosIdStore,
        string name)
    {
        typeBuy = type;
        this.value = value;
        this.bonus = bonus;
        this.percent = percent;
        this.price = price;
        this.isSoul = isSoul;
        this.androidIdStore = androidIdStore;
        this.iosIdStore = iosIdStore;
        this.name = name;
    }

    public string idStore => Store.ProductId(androidIdStore, iosIdStore);
    public string keyIap => idStore;
}

/// <summary>A package of the package tab. Its id is its index.</summary>
public class PackageData : ItemGroup
{
    public int id;
    public string name = "";
    public float price;
    public bool isSoul;
    public string keyAndroid = "", keyIos = "";

    public PackageData() { }

    public PackageData(CsvRow row)
    {
        // This value lasts only until ObjectDataHelper.GetPackageData returns the row, which
        // overwrites it with the list index. The order of the table therefore determines the id.
        id = row.Int("id");
        name = row.String("name");
        isSoul = row.Bool("isSoul");
        (keyAndroid, keyIos) = (row.String("idStoreAndroid"), row.String("idStoreIos"));
        // The price column is optional; without it the price stays 0.
        if (row.ContainsKey("price")) price = row.Float("price");
        allItem.AddRange(AccessoriesHelper.GetListItemFromDictionary("packageData", row, "reward_"));
    }

    /// <summary>A copy with other contents.</summary>
    public PackageData With(List<Item> inside)
    {
        // The clone shares its references with the loaded row, so allItem is replaced as a whole;
        // adding to it would change the original too. The given list is kept, not copied, so later
        // changes to it show up in the package.
        var box = (PackageData)MemberwiseClone();
        box.allItem = inside;
        return box;
    }

    public string idStore => Store.ProductId(keyAndroid, keyIos);

    /// <summary>
    /// Reading doesn't return what was written: the stored name is turned into a text key and
    /// translated. "Starter Pack" becomes starter_pack. The invariant lower case keeps the key the
    /// same under every system language.
    /// </summary>
    public string Name { get => Localize.GetLocalizedString(name.ToLowerInvariant().Replace(' ', '_')); set => name = value; }
}

/// <summary>The currency of a country, and its units per dollar.</summary>
public class ExchangeRate
{
    public string countryCode = "";
    public string country = "";
    public string currency = "";
    /// <summary>
    /// Multiplied with a dollar price: at 23000, 2 dollars become 46000. Countries may share a
    /// currency, and ObjectDataHelper.GetRate then uses the first row that has it.
    /// </summary>
    public float exchangeRate;

    public ExchangeRate() { }

    public ExchangeRate(CsvRow row)
    {
        countryCode = row.String("countryCode");
        country = row.String("country");
        currency = row.String("currency");
        exchangeRate = row.Float("exchangeRate");
    }
}

/// <summary>An offer in the accessory tab.</summary>
public class ItemShopAccessoriesData
{
    public int id;
    public TypeResources type;
    public int idItem;
    public int count;
    public Item price = new();
    public float money_price;
    public float rate;
    public string idStoreAndroid = "";
    public string idStoreIOS = "";

    public ItemShopAccessoriesData() { }

    /// <summary>
    /// The iOS id comes from the column idStoreIOS, spelled differently from idStoreIos in the
    /// package table.
    /// </summary>
    public ItemShopAccessoriesData(CsvRow row)
    {
        id = row.Int("id");
        type = row.EnumValue<TypeResources>("type");
        idItem = row.Int("idItem");
        count = row.Int("count");
        price = row.ItemOrNone("price");
        money_price = row.Float("moneyPrice");
        (idStoreAndroid, idStoreIOS) = (row.String("idStoreAndroid"), row.String("idStoreIOS"));
    }

    public string StoreID => idStoreAndroid;
}

/// <summary>An offer in the pumpkin shop.</summary>
public class PumkinShopData
{
    /// <summary>
    /// There is no CsvRow constructor, so whoever creates the offer sets the fields. Until then,
    /// reward and price are empty items rather than null, and maxBuyTime is 0.
    /// </summary>
    public int id;
    public Item reward = new();
    public Item price = new();
    public int maxBuyTime;
}
