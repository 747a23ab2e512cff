namespace Krelo.Data;

/// <summary>The characters that a charm's property affects.</summary>
public enum ApplyType { None, ALL, ENEMIES, PLAYER, BOSS }

public enum CustomPropertyType { None }

/// <summary>A charm: its requirements and its properties.</summary>
public class AccessoryData : BaseItem
{
    public RarityType rarity;
    public List<int> listIdsPropertype = [];
    public List<int> heroIDRequired = [];
    public int levelRequired;
    public int battlePoint;
    public int battlePointInc;
    /// <summary>Weight of this charm when fragments of its rarity are combined into a random one.</summary>
    public float fragmentRate;

    public AccessoryData() { }

    public AccessoryData(CsvRow row) : base(row, "spriteName", price: null)
    {
        rarity = row.EnumValue<RarityType>("rarity");
        listIdsPropertype = row.Ints("listIdsProperty");
        heroIDRequired = row.Ints("heroIdRequired");
        levelRequired = row.Int("levelRequired");
        _priceSell = row.Item("price");
        if (row.ContainsKey("battlePoint")) battlePoint = row.Int("battlePoint");
        if (row.ContainsKey("battlePointInc")) battlePointInc = row.Int("battlePointInc");
        if (row.ContainsKey("fragmentRate")) fragmentRate = row.Float("fragmentRate");
    }

    public bool isRequiredHero => heroIDRequired.Exists(hero => hero >= 0);

    public string GetLocalizeRarity() => UtilityGame.GetLocalizeRarity(rarity);

    public int GetStar() => GetStar((int)rarity);
    public int GetStar(int rarity) => rarity + 1;

    /// <summary>Describes the charm's properties, one a line.</summary>
    public override string GetStat(int level)
    {
        var text = "";
        for (int i = 0; i < listIdsPropertype.Count; i++)
        {
            var property = AccessoriesHelper.GetPropertyData(listIdsPropertype[i]);
            if (property.valuePerLevel == null)
            {
                Log.Error(UtilityGame.Format("property id {0} null", listIdsPropertype[i]));
                continue;
            }
            text += property.GetText(level);
            if (i < listIdsPropertype.Count - 1) text += "\n";
        }
        return text;
    }
}

/// <summary>A single effect of a charm.</summary>
public class PropertyData
{
    public int id;
    /// <summary>Whether the value is shown as a number; otherwise it is a share, shown in percent.</summary>
    public bool isNormal;
    public bool isNormalCustom;
    public string name = "";
    public string localize = "";
    public float value;
    /// <summary>Second value of the effect, such as a chance, a duration or a count.</summary>
    public float valueCustom;
    /// <summary>Total value at each level of the charm; null in an empty record.</summary>
    public List<float>? valuePerLevel;
    public StatType statType;
    public ApplyType applyToUnit;
    [PublicApi] public CustomPropertyType customPropertypeType;
    /// <summary>Id of the hero who benefits, or -1 for all.</summary>
    public int applyToHero;

    public PropertyData() { }

    public PropertyData(CsvRow row)
    {
        id = row.Int("id");
        isNormal = row.Bool("isNormal");
        isNormalCustom = row.Bool("customIsNormal");
        localize = row.String("localize");
        _ = float.TryParse(row.String("valueBasic"), out value);
        _ = float.TryParse(row.String("valueCustom"), out valueCustom);
        valuePerLevel = row.Read("valueIncreaseDetail", ParseGrowth);
        Enum.TryParse(row.String("statType"), true, out statType);
        applyToUnit = row.EnumValue<ApplyType>("applyToUnit");
        _ = int.TryParse(row.String("applyToHero"), out applyToHero);
    }

    /// <summary>Parses the increments for each level, such as "1:0.02~2:0.02", and sums them up.</summary>
    List<float> ParseGrowth(string text)
    {
        float sum = value;
        return [.. text.Trim()
            .Split('~', StringSplitOptions.RemoveEmptyEntries)
            .Select(piece => sum += Cells.Float(piece.Split(':') is [_, var step, ..] ? step : ""))];
    }

    public string GetText(int level)
    {
        float now = valuePerLevel != null && level < valuePerLevel.Count ? valuePerLevel[level] : value;
        return UtilityGame.Format(Localize.GetLocalizedString(localize), ValueText(now, isNormal), ValueText(valueCustom, isNormalCustom));
    }

    static string ValueText(float value, bool plain) => UtilityGame.Format("{0:0.##}", plain ? value : value * 100);
}
