namespace Krelo.Core;

/// <summary>Properties of a currency, apart from the player's balance. A new currency needs a member of <see cref="TypeResourcesValue"/>, a row here, its
/// drawings and a localized name.</summary>
/// <param name="Key">Localization key of its name; also part of stored keys.</param>
/// <param name="Icon">Name of its inline icon in texts: "gold" for ":gold:".</param>
/// <param name="Drawing">Prefix of its drawings in items/currency.</param>
/// <param name="Rarity">Rarity of the frame around it when it is a reward, 0 to 5.</param>
/// <param name="Changed">Event that is posted when the player's balance changes.</param>
/// <param name="Shelf">Shop tab that sells it.</param>
public sealed record Currency(string Key, string Icon, string Drawing, int Rarity, EventID? Changed = null, TypeTabShop? Shelf = null)
{
    /// <summary>Whether it has a coin drawing for buttons and price tags, such as "ui/coin_gold".</summary>
    public bool HasCoin { get; init; }
    /// <summary>Whether it can be bought. Other currencies are only earned by playing.</summary>
    public bool IsSold { get; init; }

    public string Name => Key == "" ? "" : Localize.GetLocalizedString(Key);
    public string InText => $":{Icon}:";

    static readonly Dictionary<TypeResourcesValue, Currency> all = Enum.GetValues<TypeResourcesValue>().ToDictionary(kind => kind, Row);

    public static IEnumerable<Currency> All => all.Where(row => row.Key != TypeResourcesValue.None).Select(row => row.Value);

    public static Currency Of(TypeResourcesValue kind) => all.GetValueOrDefault(kind) ?? all[TypeResourcesValue.None];

#pragma warning disable CS8524                             // unnamed values need no row; a named value without one stays an error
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
