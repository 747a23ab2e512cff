/*
 * Turns table rows into crafting recipes with gold and soul prices and a list of materials. A
 * recipe keeps just the id of its charm and looks the charm up whenever its name or stats are
 * read, so parsing a row doesn't need the charm.
 */
namespace Krelo.Data;

/// <summary>A recipe for crafting a charm.</summary>
public class RecipeData : BaseItem
{
    public int idAccessory;
    public string description = "";
    public int craftPriceGold;
    public int craftPriceSoul;
    public List<MaterialRequiredData> materialsRequired = [];

    public RecipeData() { }

    public RecipeData(CsvRow row) : base(row, price: "sellGold")
    {
        idAccessory = row.Int("idAccessory");
        description = localize;
        craftPriceGold = row.Int("craftPriceGold");
        craftPriceSoul = row.Int("craftPriceSoul");
        materialsRequired = row.List("materialsRequired", piece => new MaterialRequiredData(piece));
    }

    /// <summary>
    /// Built from the charm's name on each read; the setter fills _name, which this getter doesn't
    /// use.
    /// </summary>
    public override string NameLocalize
    {
        get => UtilityGame.RecipeOf(AccessoriesHelper.GetAccessoryData(idAccessory).NameLocalize);
        set => _name = value;
    }

    public override string GetStat(int level) => AccessoriesHelper.GetAccessoryData(idAccessory).GetStat(level);
}

/// <summary>A material and its required amount. Written as material:count.</summary>
public class MaterialRequiredData
{
    public int idMat;
    public int count;

    public MaterialRequiredData() { }

    public MaterialRequiredData(string text)
    {
        var parts = text.Trim().Split(':');
        // Parts after the second are ignored: 3:2:9 gives idMat 3 and count 2, while a lone 3
        // throws.
        if (parts.Length < 2) throw new FormatException($"\"{text}\" should be a material and a count, like 3:2");
        idMat = Cells.Int(parts[0]);
        count = Cells.Int(parts[1]);
    }
}
