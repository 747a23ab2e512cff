namespace Krelo.Core;

/// <summary>The events of the event bus. The comment behind an event names its parameter; the others have none.</summary>
public enum EventID
{
    None,

    // ---- a balance of the player has changed

    ChangeSoul, ChangeSkip, ChangeStamina, ChangeGold, ChangeEventCoin, ChangeCoinNormal, ChangeCoinVip,
    ChangeEXP,

    // ---- a purchase was paid

    BuyMoneySuccess,                                       // the purchased Item
    BuySkinSuccess,
    BuyPackageSuccess, BuyLimitedOfferSuccess,             // the table row
    BuyInvesmentSuccess, BuySuccessRemoveAds,
    BuyGrowUpSuccess,                                      // the number of the package
    BuyStartedPackageSuccess,
    BuyAdvancePackageSuccess,                              // the table row

    // ---- a purchase was delivered

    ReceiveMoney, ReceiveSkin, ReceivePackage, ReceiveLimitedOffer, ReceiveInvesment, ReceiveRemoveAds, ReceiveGrowUp, ReceiveStartedPackage,

    // ---- the menu

    SpendMoney,                                            // the price in real money
    LevelUp,                                               // the LevelChangeEventArgs of the hero
    UpdateNotiEvent,                                       // notification dots may have changed
    ChangeResources,
    BuyBlackMarketSuccess, BuyItemShopAccessoriesSuccess, BuyFirstPurchasePackageSuccess,      // the table row
    OpenChest, UpdateQuestProcess, UpdateAchievementProcess,
    SuggestBuyGold,                                        // an Action to call when the offer closes, or null
    ChangeAccessoryEquipped, RewardedQuest,
    ReceiveItemData,                                       // an ItemDataPost with the rewards to show
    ChooseItem,                                            // a DataChooseItem: the player selects items of the inventory

    // ---- the match

    PlayerAttackNormalEnemy, SpawnEnemy,                   // the enemy
    SpawnPlayer, SpawnPet,                                 // the hero or pet
    SpawnEnemySurvival,
    ChangeHero,                                            // the character that replaces another in the fight, such as the rider of a boss
    KillEnemy, KillPlayer, KillPet,                        // the defeated character
    UpdateQuestProcessEvent,
    ShowInfoItem,                                          // the BaseItem to explain
    ShowFullSlotPopup,                                     // a FullSlotOutbound
    BuySlotInventorySuccess,
    ShowHealthBoss,                                        // the boss
    ChangeHP,                                              // the PlayerHealth
    SawEnemy,                                              // the enemy
    ComboHit,                                              // the number of hits
    ChangeLadderPoint,
    EscapeButton,                                          // the back key was pressed and no popup handled it
}
