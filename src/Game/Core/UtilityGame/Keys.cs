namespace Krelo.Core;

public static partial class UtilityGame
{
    // Keys of the settings store. Players have data under these very texts, misspelt ones too.
    // "+" marks a beginning that an id follows.

    public const string
        DataAccountObscured = "dataAccountObscured",
        DataCreatePlayerObscured = "dataCreatePlayerObscured",
        DataPlayerObscured = "dataPlayerObscured",                              // + slot
        DataPlayer = "dataPlayer",                                              // + slot, from older versions
        KeyIdUser = "KeyIdUser",
        KeyTimeAutoBackup = "KeyTimeAutoBackup",
        KeyEnableRestore = "KeyEnableRestore",
        KeyVersionDataBackup = "KeyVersionData",
        KeyLastDayLogin = "LastDayLoginGame",
        FirstTime = "FirstTime",
        Session = "SESSION",
        country_code_key = "KeyCountryUser";

    public const string
        SoundBgm = "soungBgm",
        SoundSe = "soungSe",
        IsEnableAutoButton = "IsEnableAutoButton",
        IsEnableNotiFullStamina = "IsEnableNotiFullStamina",
        IsEnableNotiHaveLimitedOffer = "isEnableNotiHaveLimitedOffer",
        IsEnableNotiBeforeEndLimitedOffer = "IsEnableNotiBeforeEndLimitedOffer";

    public const string
        RatedGame = "RatedGame",
        RemoveAds = "removeAds",
        NewVersion = "newVersion",
        FirstBranchPoint = "FirstBrandPoint",
        UnlockBetFeature = "unlockBet",
        ExpiryDateLimitedExpRatio = "ExpiryDateLimitedExpRatio",
        ExpiryDateLimitedGoldRatio = "ExpiryDateLimitedGoldRatio",
        PurchaseCounter = "PurchaseCounter",                                    // + item
        PurchaseMoneyCount = "PurchaseMoneyCout",
        AccumulateSpendRewarded = "AccumulateSpendRewarded",                    // + reward
        KeyIsAutoShowStarterPackage = "IsAutoShowStarterPackage",
        KeyIsBoughtStarterPackage = "IsBoughtStarterPackage",
        KeyIsSeenGrowUpPackage = "IsSeenGrowUpPackage",
        KeyIsSeenGrowUpPackageSkip = "IsSeenGrowUpPackageSkip",
        KeyBlackMarketUserData = "KeyBlackMarketDataUser",
        KeyRewardInstallPartner = "RewardInstallPartner",
        KeyTimeToChestFree = "TimeToFreeChest_";                                // + chest

    public const string
        KeyGroupLadder = "KeyGroupLadder",
        KeyTimeGetLeaderBoard = "TimesGetLadderLeaderBoard",
        KeyDataLadderLeaderBoard = "dataLeaderBoardData",
        KeyTimeGetGroupDataLadder = "TimesGetGroupLadder",
        KeySaveBotLadderData = "KeySaveBotDataLadder";
}
