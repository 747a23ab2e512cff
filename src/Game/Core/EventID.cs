namespace Krelo.Core;

/// <summary>What can be posted on the event bus. "With" says what comes along; where it isn't said, nothing does.</summary>
public enum EventID
{
    None,

    // ---- the purse holds another amount

    ChangeSoul, ChangeSkip, ChangeStamina, ChangeGold, ChangeEventCoin, ChangeCoinNormal, ChangeCoinVip,
    ChangeEXP,

    // ---- something was paid for

    BuyMoneySuccess,                                       // with the Item that was bought
    BuySkinSuccess,
    BuyPackageSuccess, BuyLimitedOfferSuccess,             // with their row of the tables
    BuyInvesmentSuccess, BuySuccessRemoveAds,
    BuyGrowUpSuccess,                                      // with its number
    BuyStartedPackageSuccess,
    BuyAdvancePackageSuccess,                              // with its row of the tables

    // ---- the same, and it has arrived

    ReceiveMoney, ReceiveSkin, ReceivePackage, ReceiveLimitedOffer, ReceiveInvesment, ReceiveRemoveAds, ReceiveGrowUp, ReceiveStartedPackage,

    // ---- the menu

    SpendMoney,                                            // with the price in real money
    LevelUp,                                               // with the LevelChangeEventArgs of the hero
    UpdateNotiEvent,                                       // red dots may have changed
    ChangeResources,
    BuyBlackMarketSuccess, BuyItemShopAccessoriesSuccess, BuyFirstPurchasePackageSuccess,      // with their row of the tables
    OpenChest, UpdateQuestProcess, UpdateAchievementProcess,
    SuggestBuyGold,                                        // with an Action for when the offer closes, or null
    ChangeAccessoryEquipped, RewardedQuest,
    ReceiveItemData,                                       // with an ItemDataPost: rewards are shown
    ChooseItem,                                            // with a DataChooseItem: some of the bag are to be picked

    // ---- the match

    PlayerAttackNormalEnemy, SpawnEnemy,                   // with the enemy
    SpawnPlayer, SpawnPet,                                 // with the hero, the pet
    SpawnEnemySurvival,
    ChangeHero,                                            // with whoever fights on in the place of another: a boss's rider
    KillEnemy, KillPlayer, KillPet,                        // with the one who fell
    UpdateQuestProcessEvent,
    ShowInfoItem,                                          // with the BaseItem that is explained
    ShowFullSlotPopup,                                     // with a FullSlotOutbound
    BuySlotInventorySuccess,
    ShowHealthBoss,                                        // with the boss
    ChangeHP,                                              // with the PlayerHealth
    SawEnemy,                                              // with the enemy
    ComboHit,                                              // with the number of blows
    ChangeLadderPoint,
    EscapeButton,                                          // the back key, and no popup wanted it
}
