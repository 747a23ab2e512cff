/*
 * Holds fixed values and small lookups in one static class, whose other parts build on them: the
 * sentences, for instance, use the currency names and the number of stages in a map. Hero slots
 * and hero ids are translated in both directions through slotCharacter, so the order of that list
 * decides both results. The two directions treat bad input differently: one throws, the other logs
 * and falls back.
 */
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Shared constants, settings keys, texts, formatting and lookups.</summary>
public static partial class UtilityGame
{
    /// <summary>
    /// Some limits belong together and must change together: MAX_HERO and MAX_HERO_ID match the
    /// five ids 0 to 4 in slotCharacter, and MAX_STAGE_ID is MAX_STAGE_IN_MAP less one.
    /// UnlockCondition prints MAX_STAGE_IN_MAP as the last stage of the preceding map.
    /// </summary>
    public const int
        MAX_HERO_LEVEL = 499,
        MAX_ENEMY_LEVEL = 100,
        MAX_PET_LEVEL = 9,
        MAX_EQUIPMENT_LEVEL = 149,
        MAX_SKILL_LEVEL = 10,
        MAX_HERO = 5,
        MAX_HERO_ID = 4,
        MAX_SKILL = 20,
        MAX_STAMINA = 100,
        MAX_STAMINA_REVIVE = 1,
        MAX_STAGE_ID = 14,
        MAX_MAP_ID = 3,
        MAX_COIN_IN_MAP = 75,
        MAX_STAGE_IN_MAP = 15,
        TIME_BETWEEN_VIDEO_MAIN = 10,
        MAX_VIDEO_MAIN = 7,
        MAX_SOUL_BET_WEEK = 3000,
        MAX_SOUL_STREAK_WEEK = 5000,
        TRUE = 1,
        FALSE = 0,
        RATE_GOLD_TO_EVENT_COIN = 10,
        SUMMONER_ID = 9999,
        limitSlotInventory1 = 99,
        limitSlotInventory2 = 999,
        TURN_RAID_FREE = 2,
        FreeTurnRaid = 2,
        STAMINA_RAID = 10,
        ROUNDSKIPTRICKMODE = 10,
        MAX_NUMBER_SLOT = 12;

    public const float
        MULTI_HEALTH_PVP = 10,                             // health factor in duels, where heroes deal more damage than elsewhere
        MAP_4_SPEED = 0.5f,
        rangeFlip = 0.05f,
        POWER_UP_VIDEO = 0.2f;

    /// <summary>Names of the currencies as inline icons of texts, such as ":gold:".</summary>
    public const string Gold = "gold", Soul = "soul", Skip = "skip", Stamina = "stamina", EventCoin = "event_coin";

    public const string ValueShopTypeSuggest = "SuggestShop", ValueShopTypeNormal = "NormalShop";

    /// <summary>Hero ids in the order of their slots.</summary>
    public static readonly IReadOnlyList<int> slotCharacter = [0, 1, 2, 3, 4];

    /// <summary>Times of day at which the market is restocked.</summary>
    [PublicApi] public static readonly TimeSpan TimeFirstResetMarket = new(5, 0, 0), TimeSecondResetMarket = new(18, 0, 0);
    [PublicApi] public static readonly DateTime timeStartEventLadder = new(2018, 5, 14, 0, 0, 1);

    [PublicApi] public static readonly Colour Transparent = new(255, 255, 255, 0);

    public static readonly IReadOnlyList<string> listNamePowerUp = ["Attack Damage", "Health Points", "Attack Speed", "Defence"];
    public static readonly IReadOnlyList<TypeLevelMap> listTypeMap =
        [TypeLevelMap.Normal, TypeLevelMap.Hard, TypeLevelMap.Extreme, TypeLevelMap.Nightmare, TypeLevelMap.Hell];

    /// <summary>Login days and hero levels that are reported to analytics.</summary>
    public static readonly IReadOnlyList<int> dayCollectDailyRewardTracking = [1, 3, 7, 14, 28], levelUserTracking = [5, 8, 10, 12, 15, 22, 30];

    public static Wait OneSecond => Wait.Seconds(1);

    [PublicApi] public static string RankKeySurvival => "SurvivalRank";
    [PublicApi] public static bool canUpdateDataToServer => false;
    [PublicApi] public static bool IsNetworkAvailable() => true;

    /// <summary>
    /// The slot must be 0 to 4, the positions of slotCharacter; any other number throws.
    /// </summary>
    public static int GetHeroId(int slot) => slotCharacter[slot];

    /// <summary>
    /// Reverse of GetHeroId: searches the list for the id and returns its position. An unknown id
    /// is logged and gives 0, which is also the slot of hero 0, so the result alone doesn't tell
    /// the two cases apart.
    /// </summary>
    public static int GetIndexHero(int heroId)
    {
        for (int i = 0; i < slotCharacter.Count; i++)
            if (slotCharacter[i] == heroId) return i;
        Journal.Info(Format("Not hero id {0} on list index", heroId));
        return 0;
    }
}
