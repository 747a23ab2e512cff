namespace Krelo.Core;

// Enums shared by tables, records and screens. Their numbers and names are stored: never change them.

/// <summary>Kinds of items that a player can receive or pay with.</summary>
public enum TypeResources
{
    None, Resources, PowerUp, Skin, Accessory, Level, EventCoin, Materials, Recipes, Cards, Crystals, KeyItem, Hero,
    FragmentAccessory, FragmentRarityAccessory, ChestItem, RarityItem,
}

/// <summary>The currencies; these are the ids of <see cref="TypeResources.Resources"/>.</summary>
public enum TypeResourcesValue { None = -1, Gold, Soul, Skip, Stamina, LadderPoint, CoinNormal, CoinVip, EventCoin, EXP }

/// <summary>The difficulties of a campaign map.</summary>
public enum TypeLevelMap { None = 0, Normal = 2, Hard, Extreme, Nightmare, Hell }

/// <summary>Rarity of an item. The number of stars shown is one higher.</summary>
public enum RarityType { BASIC, COMMON, ELITE, UNIQUE, LENGENDARY, RELIC }

/// <summary>Membership tiers.</summary>
public enum TypePremiumUser { None, Gold, Platium, Diamond, Luxury, Supreme, BigBoss }

/// <summary>Match modes.</summary>
public enum TypeMode { PVEMode, SurvivalMode, TrickMode, PVPMode, TryingHero, Ladder, RaidMode, TeamBattle, None }

/// <summary>Tabs of the shop. Their names are part of stored keys.</summary>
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
