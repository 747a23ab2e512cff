namespace Krelo.Core;

// The words that tables, records and screens share. Their numbers and spellings are stored: never change them.

/// <summary>The kinds of things a player can get or pay with.</summary>
public enum TypeResources
{
    None, Resources, PowerUp, Skin, Accessory, Level, EventCoin, Materials, Recipes, Cards, Crystals, KeyItem, Hero,
    FragmentAccessory, FragmentRarityAccessory, ChestItem, RarityItem,
}

/// <summary>The currencies: ids within <see cref="TypeResources.Resources"/>.</summary>
public enum TypeResourcesValue { None = -1, Gold, Soul, Skip, Stamina, LadderPoint, CoinNormal, CoinVip, EventCoin, EXP }

/// <summary>The difficulties of a campaign map.</summary>
public enum TypeLevelMap { None = 0, Normal = 2, Hard, Extreme, Nightmare, Hell }

/// <summary>How rare an item is; it shows one star more than its number.</summary>
public enum RarityType { BASIC, COMMON, ELITE, UNIQUE, LENGENDARY, RELIC }

/// <summary>The tiers of membership.</summary>
public enum TypePremiumUser { None, Gold, Platium, Diamond, Luxury, Supreme, BigBoss }

/// <summary>The modes of a match.</summary>
public enum TypeMode { PVEMode, SurvivalMode, TrickMode, PVPMode, TryingHero, Ladder, RaidMode, TeamBattle, None }

/// <summary>The tabs of the shop. Their names are part of stored keys.</summary>
public enum TypeTabShop
{
    Soul, Skip, Stamina, Gold, Skin, Other, RemoveAds, LimitedOffer, Package, Invesment, StartedPackage, GrowUp, Accessories, Coin,
}

/// <summary>What can be bought. The names are part of stored keys.</summary>
public enum ItemTypeBuy
{
    Soul, Skip, Stamina, Gold, Skin, RemoveAds, LimitedOffer, Package, Invesment, StartedPackage, GrowUp, Hero, ItemOnBlackMarket,
    ItemShopAccessories, FirstPurchasePackage, AdvancePackage, Coin,
}

/// <summary>Why a match has ended.</summary>
public enum TypeGameOver { TimeOver, HealthOver, EnemiesOver }
