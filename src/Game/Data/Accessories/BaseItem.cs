namespace Krelo.Data;

/// <summary>Common data of all items except currencies: names, icon and selling price.</summary>
public class BaseItem
{
    public int id;
    public string _name = "";
    public string localizeName = "";
    public string localize = "";
    /// <summary>Name of the icon.</summary>
    public string spriteName = "";
    public Item? _priceSell;

    public BaseItem() { }

    /// <summary>Reads the common columns; their names differ from table to table.</summary>
    private protected BaseItem(CsvRow row, string sprite = "sprite_name", string? price = null, string name = "name", string id = "id")
    {
        this.id = row.Int(id);
        _name = row.String(name);
        localizeName = row.Optional("localizeName");
        localize = row.Optional("localize");
        spriteName = row.String(sprite);
        _priceSell = new(TypeResources.Resources, (int)TypeResourcesValue.Gold, price == null ? 100 : row.Int(price));
    }

    public string Name => _name;

    /// <summary>Selling price of one item. Returns a copy, which the caller may change.</summary>
    public Item priceSell => _priceSell == null ? new() : new(_priceSell);

    /// <summary>The localized name, or else the one in the table.</summary>
    public virtual string NameLocalize
    {
        get => localizeName != "" && Localize.GetLocalizedString(localizeName) is { Length: > 0 } name ? name : _name;
        set => _name = value;
    }

    public virtual string GetDescription() => Localize.GetLocalizedString(localize);

    /// <summary>Describes the item's effects at a level.</summary>
    public virtual string GetStat(int level) => "";
}
