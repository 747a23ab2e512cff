using System.Text.Json;
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>What a secret word is good for, as the far end wrote it. Fields that are missing are worth nothing; one that can't be read
/// spoils only itself.</summary>
public sealed class GiftCode
{
    const int Encoded = 10_000;

    /// <summary>How many costumes of a hero have a field of their own.</summary>
    const int Costumes = 13, CostumedHeroes = 4, Investments = 6;

    static readonly (string Field, TypeResourcesValue Coin)[] coins =
    [
        ("event_coin", TypeResourcesValue.EventCoin), ("gold", TypeResourcesValue.Gold), ("soul", TypeResourcesValue.Soul), ("skip", TypeResourcesValue.Skip),
        ("coin_normal", TypeResourcesValue.CoinNormal), ("coin_vip", TypeResourcesValue.CoinVip), ("stamina", TypeResourcesValue.Stamina),
    ];

    static readonly (string Field, TypeResources Kind)[] things =
    [
        ("materials_", TypeResources.Materials), ("recipes_", TypeResources.Recipes), ("accessories_", TypeResources.Accessory),
        ("scrolls_", TypeResources.Cards), ("crystals_", TypeResources.Crystals),
        ("itemkeys_", TypeResources.KeyItem), ("fragment_", TypeResources.FragmentAccessory), ("fragmentRandom_", TypeResources.FragmentRarityAccessory),
    ];

    readonly Dictionary<string, JsonElement> fields;

    /// <summary>As the player wrote it, without blanks around it.</summary>
    public string code { get; }
    /// <summary>The record itself.</summary>
    public string Text { get; }
    /// <summary>Fields that couldn't be read.</summary>
    public List<string> Spoilt { get; } = [];

    GiftCode(string code, string text, Dictionary<string, JsonElement> fields) => (this.code, Text, this.fields) = (code, text, fields);

    /// <summary>Null if it is no record at all.</summary>
    public static GiftCode? Read(string code, string text)
    {
        try { return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(text) is { } fields ? new(code, text, fields) : null; }
        catch (JsonException) { return null; }
    }

    // ---- fields

    /// <summary>A whole number above 0; 0 if there is none.</summary>
    public int Number(string field)
    {
        if (!fields.TryGetValue(field, out var value) || value.ValueKind == JsonValueKind.Null) return 0;
        if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number)) return Math.Max(0, number);
        Spoil(field);
        return 0;
    }

    public float Amount(string field)
    {
        if (!fields.TryGetValue(field, out var value) || value.ValueKind == JsonValueKind.Null) return 0;
        if (value.ValueKind == JsonValueKind.Number && value.TryGetSingle(out float amount) && float.IsFinite(amount)) return Math.Max(0, amount);
        Spoil(field);
        return 0;
    }

    public string Words(string field) => fields.TryGetValue(field, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()!.Trim() : "";

    public void Spoil(string field)
    {
        if (!Spoilt.Contains(field)) Spoilt.Add(field);
    }

    // ---- kinds of gifts

    public IEnumerable<Item> Coins =>
        coins.Where(row => Number(row.Field) > 0).Select(row => new Item(TypeResources.Resources, (int)row.Coin, Number(row.Field)));

    /// <summary>A costume as "2:4", and those that have fields of their own.</summary>
    public IEnumerable<Item> Skins
    {
        get
        {
            if (Words("skin") is { Length: > 0 } words)
            {
                if (words.Split(':') is [var left, var right] && int.TryParse(left, out int hero) && int.TryParse(right, out int skin) && IsSkin(hero, skin))
                    yield return new(TypeResources.Skin, hero, skin);
                else Spoil("skin");
            }
            for (int h = 0; h < CostumedHeroes; h++)
                for (int s = 0; s <= Costumes; s++)
                    if (Number($"skin_{h}_{s}") > 0 && IsSkin(h, s)) yield return new(TypeResources.Skin, h, s);
        }
    }

    static bool IsSkin(int hero, int skin) => ObjectDataManager.Instance.GetSkinData(hero, skin) != null;

    /// <summary>Things of the bag, written as 10,000 times their id and how many. An id that nobody knows becomes the first one.</summary>
    public IEnumerable<Item> Things
    {
        get
        {
            foreach (var (name, kind) in things)
                for (int n = 1; n <= 3; n++)
                {
                    if (Number(name + n) is not (> 0 and var value) || value % Encoded == 0) continue;
                    int id = value / Encoded;
                    yield return new(kind, IsKnown(kind, id) ? id : 0, value % Encoded);
                }
        }
    }

    static bool IsKnown(TypeResources kind, int id)
    {
        try { return AccessoriesHelper.GetItemData(kind, id) is { } thing && thing.id == id; }
        catch (Exception error) when (error is ArgumentException or KeyNotFoundException or InvalidOperationException) { return false; }
    }

    /// <summary>Savings by number; form 0 pays for 7 days, form 1 for longer.</summary>
    public IEnumerable<(int Id, int Form)> Savings =>
        Enumerable.Range(0, Investments * 2)
            .Select(i => (i / 2, i % 2))
            .Where(saving => Number($"investment_{saving.Item1}_{(saving.Item2 == 0 ? 7 : 30)}") > 0);

    public PackageData? Package => Number("pk") is > 0 and var pack ? ObjectDataHelper.GetPackageData(pack - 1)?.Today() : null;

    /// <summary>These are taken at once; there is nothing to lay out.</summary>
    public bool IsSilent =>
        Amount("spent_money") > 0 || new[] { "uncheat", "item", "elo_life_time", "attendance_continuous_spend" }.Any(name => Number(name) > 0);

    /// <summary>All that can be laid out.</summary>
    public IReadOnlyList<Reward> Look()
    {
        var all = new List<Reward>();
        all.AddRange(Coins.Select(Reward.Of));
        if (Number("pu_full") is > 0 and var dumplings) all.AddRange(Reward.Dumplings(dumplings));
        if (Package is { } package) all.AddRange(package.allItem.Select(Reward.Of));
        if (Number("hero") is > 0 and var hero && hero < UtilityGame.MAX_HERO) all.Add(Reward.Of(new Item(TypeResources.Hero, hero, 1)));
        if (Number("level") is > 0 and var level)
            all.Add(new("items/currency/exp_middle", level.ToString(), Name: UtilityGame.Format(Localize.GetLocalizedString("level_number"), level)));
        all.AddRange(Skins.Select(Reward.Of));
        all.AddRange(Savings.Select(saving =>
            new Reward($"items/shop/investment_{saving.Id}", Name: ObjectDataHelper.GetInvesmentData(saving.Id)?.Name ?? "")));
        if (Number("starter_package") > 0) all.Add(new("items/shop/starter_0", Name: Localize.GetLocalizedString("starter_bundle")));
        if (Number("grow_up_package") > 0) all.Add(new("items/shop/growth_0", Name: Localize.GetLocalizedString("grow_up")));
        if (Number("grow_up_package2") > 0) all.Add(new("items/shop/growth_1", Name: Localize.GetLocalizedString("grow_up_2")));
        all.AddRange(Things.Select(Reward.Of));
        return all;
    }
}
