namespace Krelo.Data;

/// <summary>What the player can own besides currencies: names, picture and price.</summary>
public class BaseItem
{
    public int id;
    public string _name = "";
    public string localizeName = "";
    public string localize = "";
    /// <summary>The picture's name in the game's art.</summary>
    public string spriteName = "";
    public Item? _priceSell;

    public BaseItem() { }

    /// <summary>Reads what most kinds share; the columns' names differ from table to table.</summary>
    private protected BaseItem(CsvRow row, string sprite = "sprite_name", string? price = null, string name = "name", string id = "id")
    {
        this.id = row.Whole(id);
        _name = row.Cell(name);
        localizeName = row.Optional("localizeName");
        localize = row.Optional("localize");
        spriteName = row.Cell(sprite);
        _priceSell = new(TypeResources.Resources, (int)TypeResourcesValue.Gold, price == null ? 100 : row.Whole(price));
    }

    public string Name => _name;

    /// <summary>What one sells for. Always a copy, yours to change.</summary>
    public Item priceSell => _priceSell == null ? new() : new(_priceSell);

    /// <summary>The name to show.</summary>
    public virtual string NameLocalize
    {
        get => localizeName != "" && Localize.GetLocalizedString(localizeName) is { Length: > 0 } name ? name : _name;
        set => _name = value;
    }

    public virtual string GetDescription() => Localize.GetLocalizedString(localize);

    /// <summary>What the item does at a level.</summary>
    public virtual string GetStat(int level) => "";
}
