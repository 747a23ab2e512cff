/*
 * Translates values of the tables into what the screen needs, such as colours and drawing names,
 * and classifies difficulties and item kinds. The methods keep no state. Overloads that take a
 * plain number cast it to the enum and share the enum's method, except for difficulties, where the
 * range is checked first. Most lookups answer unknown values with a neutral result, such as white
 * or an empty name, instead of throwing.
 */
using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    // Colours and drawing names for values of the tables.

    public static string GetStringColorRarity(int rarity) => GetStringColorRarity((RarityType)rarity);

    /// <summary>
    /// The digits are rrggbbaa, with FF at the end for opaque, and GetColorRarity parses them with
    /// HexToColor. White is the result for BASIC, which has no case here, and for numbers outside
    /// the enum that the int overload casts unchecked.
    /// </summary>
    public static string GetStringColorRarity(RarityType rarity) => rarity switch
    {
        RarityType.COMMON => "00FF37FF",
        RarityType.ELITE => "3176FFFF",
        RarityType.UNIQUE => "FCFF42FF",
        RarityType.LENGENDARY => "A642FFFF",
        RarityType.RELIC => "FF3535FF",
        _ => "FFFFFFFF",
    };

    public static Colour GetColorRarity(int rarity) => GetColorRarity((RarityType)rarity);
    public static Colour GetColorRarity(RarityType rarity) => HexToColor(GetStringColorRarity(rarity));

    /// <summary>Parses colours such as "#rrggbb" and "0xrrggbbaa". Without alpha digits, the colour is opaque.</summary>
    public static Colour HexToColor(string text)
    {
        text = text.Replace("0x", "").Replace("#", "");
        // Eight digits are kept with their alpha, so "0x3176FFFF" is parsed as "3176FFFF". For
        // other lengths the first six count: "#3176FF" gives "3176FF", and a seventh digit is
        // dropped. Fewer than six digits throw.
        return Colour.Parse(text.Length == 8 ? text : text[..6]);
    }

    /// <summary>
    /// Currencies without a case give an empty name, so a caller must be ready for "".
    /// </summary>
    [PublicApi] public static string GetSpriteNameResources(TypeResourcesValue currency) => currency switch
    {
        TypeResourcesValue.Gold => "small_gold",
        TypeResourcesValue.Soul => "gem_3",
        TypeResourcesValue.Skip => "normal_skip",
        TypeResourcesValue.Stamina => "nomal_stamina",
        TypeResourcesValue.LadderPoint => "ladder_point",
        TypeResourcesValue.CoinNormal => "coin_normal",
        TypeResourcesValue.CoinVip => "coin_vip",
        TypeResourcesValue.EXP => "bonusexp",
        _ => "",
    };

    public static string GetSkinName(int heroId, int skinId) => $"skin_{heroId}_{skinId}";
    [PublicApi] public static string GetSpriteHeroName(int heroId) => $"hero_{heroId}";
    [PublicApi] public static string GetPackageName(int heroId, int skinId) => $"package_{heroId}_{skinId}";

    /// <summary>The inline icon of an item kind in texts.</summary>
    [PublicApi] public static string ConvertToImageFont(TypeResources type) => $":{type.ToString().ToLowerInvariant()}:";

    // ---- difficulties

    /// <summary>The table row of a difficulty, from 1.</summary>
    public static int GetTypeMapId(TypeLevelMap difficulty) => difficulty is > TypeLevelMap.Normal and <= TypeLevelMap.Hell ? (int)difficulty - 1 : 1;

    /// <summary>
    /// Takes the number of the enum value, not the table row: GetTypeMapId subtracts 1 for the
    /// difficulties above Normal, so its result can't be passed back here. Numbers outside 3 to 6,
    /// including 0 and negative ones, become Normal.
    /// </summary>
    public static TypeLevelMap GetTypeLevelMap(int difficulty) => difficulty is >= 3 and <= 6 ? (TypeLevelMap)difficulty : TypeLevelMap.Normal;

    /// <summary>
    /// The comparison is case-sensitive, so "Hard" isn't recognised. An unknown word gives None,
    /// unlike an unknown number in the overload above, which gives Normal.
    /// </summary>
    public static TypeLevelMap GetTypeLevelMap(string word) => word switch
    {
        "normal" => TypeLevelMap.Normal,
        "hard" => TypeLevelMap.Hard,
        "extreme" => TypeLevelMap.Extreme,
        "nightmare" => TypeLevelMap.Nightmare,
        "hell" => TypeLevelMap.Hell,
        _ => TypeLevelMap.None,
    };

    // ---- item kinds

    /// <summary>Whether items of this kind are kept in the player's inventory.</summary>
    public static bool IsItemInventory(TypeResources type) => type is TypeResources.Accessory or TypeResources.Materials or TypeResources.Recipes
        or TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem or TypeResources.FragmentAccessory or TypeResources.FragmentRarityAccessory;

    /// <summary>
    /// Overlaps with IsItemInventory but isn't a subset of it: RarityItem is accepted here and not
    /// there.
    /// </summary>
    public static bool IsUnixWithSameId(TypeResources type) => type is TypeResources.Accessory or TypeResources.Recipes or TypeResources.RarityItem;

    /// <summary>A random element; null if the list is empty.</summary>
    [PublicApi] public static string? RandomAudio(IReadOnlyList<string> sounds) => sounds.Count switch
    {
        0 => null,
        1 => sounds[0],
        _ => sounds[RandNumber.Random(0, sounds.Count)],
    };
}
