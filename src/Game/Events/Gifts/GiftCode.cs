using System.Text.Json;
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The gifts of a gift code, as sent by the server. A missing field counts as 0. An invalid field is skipped and noted in <see
/// cref="InvalidFields"/>.</summary>
public sealed class GiftCode
{
    const int IdFactor = 10_000;

    /// <summary>Ranges of the fields that are named after a costume or an investment.</summary>
    const int Costumes = 13, CostumedHeroes = 4, Investments = 6;

    static readonly (string Field, TypeResourcesValue Coin)[] currencyFields =
    [
        ("event_coin", TypeResourcesValue.EventCoin), ("gold", TypeResourcesValue.Gold), ("soul", TypeResourcesValue.Soul), ("skip", TypeResourcesValue.Skip),
        ("coin_normal", TypeResourcesValue.CoinNormal), ("coin_vip", TypeResourcesValue.CoinVip), ("stamina", TypeResourcesValue.Stamina),
    ];

    static readonly (string Field, TypeResources Kind)[] itemFields =
    [
        ("materials_", TypeResources.Materials), ("recipes_", TypeResources.Recipes), ("accessories_", TypeResources.Accessory),
        ("scrolls_", TypeResources.Cards), ("crystals_", TypeResources.Crystals),
        ("itemkeys_", TypeResources.KeyItem), ("fragment_", TypeResources.FragmentAccessory), ("fragmentRandom_", TypeResources.FragmentRarityAccessory),
    ];

    readonly Dictionary<string, JsonElement> fields;

    /// <summary>The code as the player entered it, trimmed.</summary>
    public string code { get; }
    /// <summary>The JSON text.</summary>
    public string Text { get; }
    /// <summary>Names of the fields that couldn't be read or granted.</summary>
    public List<string> InvalidFields { get; } = [];

    GiftCode(string code, string text, Dictionary<string, JsonElement> fields)
    {
        this.code = code;
        Text = text;
        this.fields = fields;
    }

    /// <summary>Parses the server's answer; null if it isn't a JSON object.</summary>
    public static GiftCode? Read(string code, string text)
    {
        try { return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(text) is { } fields ? new(code, text, fields) : null; }
        catch (JsonException) { return null; }
    }

    // ---- fields

    /// <summary>Value of a field as a positive integer; 0 if it is missing or invalid.</summary>
    public int Int(string field)
    {
        if (!fields.TryGetValue(field, out var value) || value.ValueKind == JsonValueKind.Null)
            return 0;
        if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number)) return Math.Max(0, number);
        MarkInvalid(field);
        return 0;
    }

    public float Float(string field)
    {
        if (!fields.TryGetValue(field, out var value) || value.ValueKind == JsonValueKind.Null)
            return 0;
        if (value.ValueKind == JsonValueKind.Number && value.TryGetSingle(out float amount) && float.IsFinite(amount))
            return Math.Max(0, amount);
        MarkInvalid(field);
        return 0;
    }

    public string String(string field) => fields.TryGetValue(field, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()!.Trim() : "";

    public void MarkInvalid(string field)
    {
        if (!InvalidFields.Contains(field)) InvalidFields.Add(field);
    }

    // ---- types of gifts

    public IEnumerable<Item> Coins =>
        currencyFields.Where(row => Int(row.Field) > 0).Select(row => new Item(TypeResources.Resources, (int)row.Coin, Int(row.Field)));

    /// <summary>Costumes, written as "hero:costume" in one field or with a field for each.</summary>
    public IEnumerable<Item> Skins
    {
        get
        {
            if (String("skin") is { Length: > 0 } words)
            {
                if (words.Split(':') is [var left, var right] && int.TryParse(left, out int hero) && int.TryParse(right, out int skin) && IsSkin(hero, skin))
                    yield return new(TypeResources.Skin, hero, skin);
                else MarkInvalid("skin");
            }
            for (int h = 0; h < CostumedHeroes; h++)
                for (int s = 0; s <= Costumes; s++)
                    if (Int($"skin_{h}_{s}") > 0 && IsSkin(h, s)) yield return new(TypeResources.Skin, h, s);
        }
    }

    static bool IsSkin(int hero, int skin) => ObjectDataManager.Instance.GetSkinData(hero, skin) != null;

    /// <summary>Inventory items. A field contains the item's id times 10,000, plus the amount. An unknown id is replaced by 0.</summary>
    public IEnumerable<Item> Things
    {
        get
        {
            foreach (var (name, kind) in itemFields)
                for (int n = 1; n <= 3; n++)
                {
                    if (Int(name + n) is not (> 0 and var value) || value % IdFactor == 0)
                        continue;
                    int id = value / IdFactor;
                    yield return new(kind, IsKnown(kind, id) ? id : 0, value % IdFactor);
                }
        }
    }

    static bool IsKnown(TypeResources kind, int id)
    {
        try { return AccessoriesHelper.GetItemData(kind, id) is { } thing && thing.id == id; }
        catch (Exception error) when (error is ArgumentException or KeyNotFoundException or InvalidOperationException) { return false; }
    }

    /// <summary>Investments with their plan: 0 pays for 7 days, 1 for 30.</summary>
    public IEnumerable<(int Id, int Form)> Savings =>
        Enumerable.Range(0, Investments * 2)
            .Select(i => (i / 2, i % 2))
            .Where(saving => Int($"investment_{saving.Item1}_{(saving.Item2 == 0 ? 7 : 30)}") > 0);

    public PackageData? Package => Int("pk") is > 0 and var pack ? ObjectDataHelper.GetPackageData(pack - 1)?.ScaledToLevel() : null;

    /// <summary>The code changes the account and has no gifts to display, so it is claimed without a further click.</summary>
    public bool IsSilent =>
        Float("spent_money") > 0 || new[] { "uncheat", "item", "elo_life_time", "attendance_continuous_spend" }.Any(name => Int(name) > 0);

    /// <summary>Display data of all gifts.</summary>
    public IReadOnlyList<Reward> DisplayedRewards()
    {
        var all = new List<Reward>();
        all.AddRange(Coins.Select(Reward.Of));
        if (Int("pu_full") is > 0 and var dumplings) all.AddRange(Reward.Dumplings(dumplings));
        if (Package is { } package) all.AddRange(package.allItem.Select(Reward.Of));
        if (Int("hero") is > 0 and var hero && hero < UtilityGame.MAX_HERO) all.Add(Reward.Of(new Item(TypeResources.Hero, hero, 1)));
        if (Int("level") is > 0 and var level)
            all.Add(new("items/currency/exp_middle", level.ToString(), Name: UtilityGame.Format(Localize.GetLocalizedString("level_number"), level)));
        all.AddRange(Skins.Select(Reward.Of));
        all.AddRange(Savings.Select(saving =>
            new Reward($"items/shop/investment_{saving.Id}", Name: ObjectDataHelper.GetInvesmentData(saving.Id)?.Name ?? "")));
        if (Int("starter_package") > 0) all.Add(new("items/shop/starter_0", Name: Localize.GetLocalizedString("starter_bundle")));
        if (Int("grow_up_package") > 0) all.Add(new("items/shop/growth_0", Name: Localize.GetLocalizedString("grow_up")));
        if (Int("grow_up_package2") > 0) all.Add(new("items/shop/growth_1", Name: Localize.GetLocalizedString("grow_up_2")));
        all.AddRange(Things.Select(Reward.Of));
        return all;
    }
}
