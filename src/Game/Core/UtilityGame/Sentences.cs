/*
 * Builds the sentences, names and inline icons that the player reads. Most members fetch a
 * template by its key with Text and fill in the values with Format, which returns "Error Content!"
 * if the template asks for more values than it gets. They are computed at each read, so nothing is
 * cached here. Lookups by currency, rarity, difficulty or membership end in a fallback or a log
 * entry for unknown values, and the int overload for rarities casts and shares the enum's method.
 */
namespace Krelo.Core;

public static partial class UtilityGame
{
    /// <summary>
    /// Unlike the members below, these are fixed English texts that don't pass through Text. The
    /// first two contain {0} and need Format before they are shown.
    /// </summary>
    public const string
        GiftCodeHero = "You've got {0}. Hope you have good time!",
        GiftCodeNoHero = "We coundn't find hero Id: {0}. Contact PRODUCER to get more infomation. Thanks",
        ChangeName = "Your name get some words valid.\nChange another name, please!!!",
        Unban = "We apologize for this inconvenience.\nNow you can play Arena again!!!";

    // ---- currencies: a symbol is an inline icon of texts

    [PublicApi] public const string LadderPointSymbol = ":ladderpoint:", LuckyCoinSymbol = ":coinnormal:", FortuneCoinSymbol = ":coinvip:",
        EventVideoSymbol = ":video:";

    public static string SoulSymbol => Text("soul_symbol");
    public static string GoldSymbol => Text("gold_symbol");
    public static string StaminaSymbol => Text("stamina_symbol");
    public static string SkipSymbol => Text("skip_symbol");
    /// <summary>
    /// The key differs from the name of the currency: the event coin's icon is stored under
    /// "pumpkin_symbol".
    /// </summary>
    public static string EventCoinSymbol => Text("pumpkin_symbol");
    [PublicApi] public static string GoldLocalize => Text("gold");
    public static string ExpLocalize => Text("exp");

    /// <summary>
    /// Expects one of the currency names declared as constants of this class, such as "gold",
    /// without colons and in exact case. Anything else, null included, is logged and shown with the
    /// soul icon, so the sentence around it still gets an icon.
    /// </summary>
    public static string GetSymbolItem(string word)
    {
        switch (word)
        {
            case Gold: return GoldSymbol;
            case Soul: return SoulSymbol;
            case Skip: return SkipSymbol;
            case Stamina: return StaminaSymbol;
            case EventCoin: return EventCoinSymbol;
        }
        Log.Info("Symbol is not exist: " + word);
        return SoulSymbol;
    }

    public static string GetSymbolItem(TypeResourcesValue currency)
    {
        // Only reports None and numbers outside the enum; the lookup below runs for them as well.
        // The number is logged because an undefined value has no name.
        if (currency == TypeResourcesValue.None || !Enum.IsDefined(currency)) Log.Info("Symbol is not exist: " + (int)currency);
        return Currency.Of(currency).InText;
    }

    // ---- sentences

    /// <summary>A received amount with its icon, such as "Cinnabar × 50".</summary>
    public static string AmountWithIcon(TypeResourcesValue currency, long amount) =>
        $"{Numerals.Of(Currency.Of(currency).Name, FormatNumber(amount))} {GetSymbolItem(currency)}";

    [PublicApi] public static string NotificationNotEnoughGold => NotEnough(GoldSymbol);
    public static string NotificationNotEnoughSoul => NotEnough(SoulSymbol);
    public static string NotificationNotEnoughSkip => NotEnough(SkipSymbol);
    public static string NotificationNotEnoughStamina => NotEnough(StaminaSymbol);

    /// <summary>
    /// Shared by the four notifications above, so they differ only in the icon that replaces {0} in
    /// one common template.
    /// </summary>
    static string NotEnough(string symbol) => Format(Text("warning_not_enough_resource"), symbol);

    /// <summary>
    /// The price is abbreviated and rounded down from 10,000 upwards: 12399 is shown as "12.3K".
    /// Where the exact amount matters, use FormatNumber instead.
    /// </summary>
    [PublicApi] public static string SellForGold(string symbol, long gold) => Format(Text("sell_for"), symbol, ConvertKMT(gold));
    public static string SellItemAccessory(string name) => Format(Text("sell_accessories"), name);
    /// <summary>
    /// Uses another template than the overload without a count: the count fills {0} and the name
    /// {1}, so translations must keep these positions.
    /// </summary>
    public static string SellItemAccessory(int count, string name) => Format(Text("sell_material"), count, name);
    public static string CraftFragmentAccessory(int count, string accessory) => Format(Text("craft_fragment_accessory"), count, accessory);
    public static string CraftFragmentAccessoryRandom(int count, string rarity) => Format(Text("craft_fragment_random"), count, rarity);
    public static string LevelRequired(int level) => Format(Text("need_level_to_equip"), level);
    public static string EquippedBuyName(string name) => Format(Text("equipped_by"), name);
    /// <summary>The unlock condition of a stage: winning the one before it.</summary>
    public static string UnlockCondition(int map, int stage) =>
        stage > 0 ? Format(Text("pass_stage_unlock_feature"), map + 1, stage) : Format(Text("pass_stage_unlock_feature"), map, MAX_STAGE_IN_MAP);
    /// <summary>
    /// Format gets no values here, so the template must not contain a placeholder such as {0}, or
    /// the result is "Error Content!".
    /// </summary>
    [PublicApi] public static string CantCombine => Format(Text("cant_combine"));
    public static string EquippedAccessory => Format(Text("equip_same_accessory"));

    // ---- names

    public static string GetLocalizeTypeLevelMap(TypeLevelMap difficulty) => difficulty switch
    {
        TypeLevelMap.Normal => StageLevelNormal,
        TypeLevelMap.Hard => StageLevelHard,
        TypeLevelMap.Extreme => StageLevelExtreme,
        TypeLevelMap.Nightmare => StageLevelNightmare,
        TypeLevelMap.Hell => StageLevelHell,
        _ => "",
    };

    public static string GetLocalizeRarity(int rarity) => GetLocalizeRarity((RarityType)rarity);

    /// <summary>
    /// BASIC has a name here although GetStringColorRarity has no colour of its own for it. Numbers
    /// outside the enum, which the int overload lets through, give an empty name.
    /// </summary>
    public static string GetLocalizeRarity(RarityType rarity) => rarity switch
    {
        RarityType.BASIC => Text("basic"),
        RarityType.COMMON => Text("common"),
        RarityType.ELITE => Text("elite"),
        RarityType.UNIQUE => Text("unique_item"),
        RarityType.LENGENDARY => Text("legendary"),
        RarityType.RELIC => Text("relic"),
        _ => "",
    };

    /// <summary>
    /// Keeps the text key and the colour of a tier in one place, so that a new tier needs one row.
    /// For tiers without a row, default makes both parts null in spite of their non-nullable types;
    /// callers must test for null before use.
    /// </summary>
    static (string Key, string Colour) Member(TypePremiumUser tier) => tier switch
    {
        TypePremiumUser.Gold => ("gold_member", "FCFF27FF"),
        TypePremiumUser.Platium => ("platium_member", "58FF17FF"),
        TypePremiumUser.Diamond => ("diamond_member", "FF06D9FF"),
        TypePremiumUser.Luxury => ("luxury_member", "515EFFFF"),
        TypePremiumUser.Supreme => ("supreme_member", "FF4F00FF"),
        TypePremiumUser.BigBoss => ("big_boss", "FD0F0FFF"),
        _ => default,
    };

    /// <summary>
    /// A tier without a row is shown under its enum name, untranslated.
    /// </summary>
    public static string GetLocalizeMember(TypePremiumUser tier) => Member(tier).Key is { } key ? Text(key) : tier.ToString();

    /// <summary>
    /// Wraps the translated name in its colour with ToUITextFormat. A tier without a row has no
    /// colour either and returns the plain enum name, the same text as GetLocalizeMember.
    /// </summary>
    public static string GetMemberStringAndColor(TypePremiumUser tier) =>
        Member(tier).Colour is { } colour ? XMathf.ToUITextFormat(GetLocalizeMember(tier), colour) : tier.ToString();
}
