namespace Krelo.Core;

/// <summary>All there is to know about a currency but how much of it one has. A new one needs a name in TypeResourcesValue, a row
/// here, its drawings and its word.</summary>
/// <param name="Key">Its name in the languages, and in keys that are stored.</param>
/// <param name="Icon">The word of its small picture within a text: "gold" for ":gold:".</param>
/// <param name="Drawing">How its drawings in items/currency begin.</param>
/// <param name="Rarity">The frame that it gets as a reward, 0 to 5.</param>
/// <param name="Changed">Posted when the player has more or less of it.</param>
/// <param name="Shelf">The page of the shop that sells it.</param>
public sealed record Currency(string Key, string Icon, string Drawing, int Rarity, EventID? Changed = null, TypeTabShop? Shelf = null)
{
    /// <summary>There is a coin of it for buttons and price tags: "ui/coin_gold".</summary>
    public bool HasCoin { get; init; }
    /// <summary>Somebody sells it. Of the others there is more only for who plays.</summary>
    public bool IsSold { get; init; }

    public string Name => Key == "" ? "" : Localize.GetLocalizedString(Key);
    public string InText => $":{Icon}:";

    static readonly Dictionary<TypeResourcesValue, Currency> all = Enum.GetValues<TypeResourcesValue>().ToDictionary(kind => kind, Row);

    public static IEnumerable<Currency> All => all.Where(row => row.Key != TypeResourcesValue.None).Select(row => row.Value);

    public static Currency Of(TypeResourcesValue kind) => all.GetValueOrDefault(kind) ?? all[TypeResourcesValue.None];

#pragma warning disable CS8524                             // numbers without a name are no currencies; a name without a row is an error
    static Currency Row(TypeResourcesValue kind) => kind switch
    {
        TypeResourcesValue.None => new("", "soul", "gold", 1),
        TypeResourcesValue.Gold => new("gold", "gold", "gold", 1, EventID.ChangeGold, TypeTabShop.Coin) { HasCoin = true, IsSold = true },
        TypeResourcesValue.Soul => new("soul", "soul", "soul", 3, EventID.ChangeSoul, TypeTabShop.Soul) { HasCoin = true, IsSold = true },
        TypeResourcesValue.Skip => new("skip", "skip", "skip", 2, EventID.ChangeSkip, TypeTabShop.Skip) { HasCoin = true, IsSold = true },
        TypeResourcesValue.Stamina => new("stamina", "stamina", "stamina", 1, EventID.ChangeStamina, TypeTabShop.Stamina) { HasCoin = true, IsSold = true },
        TypeResourcesValue.LadderPoint => new("ladder_point", "ladderpoint", "ladder-point", 2, EventID.ChangeLadderPoint),
        TypeResourcesValue.CoinNormal => new("lucky_coin", "coinnormal", "lucky-coin", 2, EventID.ChangeCoinNormal) { IsSold = true },
        TypeResourcesValue.CoinVip => new("fortune_coin", "coinvip", "fortune-coin", 4, EventID.ChangeCoinVip),
        TypeResourcesValue.EventCoin => new("event_coin", "pumpkin", "pumpkin", 4, EventID.ChangeEventCoin),
        TypeResourcesValue.EXP => new("exp", "exp", "exp", 0),
    };
#pragma warning restore CS8524
}
