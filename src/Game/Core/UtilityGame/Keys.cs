namespace Krelo.Core;

public static partial class UtilityGame
{
    // Keys of the settings store. Players have data under exactly these texts, so spelling mistakes stay.
    // A key marked with "+" is a prefix that an id follows.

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
        IsActivedAutoAttack = "IsActivedAutoAttack",
        IsActivedAutoSkill = "IsActivedAutoSkill",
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
        KeyIsSeenGrowUpPackageSkip = "IsSeenGrowUpPackageSkip", KeyGrowUpSkipIsShort = "GrowUpSkipIsShort",
        KeyBlackMarketUserData = "KeyBlackMarketDataUser",
        KeyRewardInstallPartner = "RewardInstallPartner",
        KeyTimeToChestFree = "TimeToFreeChest_";                                // + chest

    public const string
        KeyGroupLadder = "KeyGroupLadder",
        KeyTimeGetLeaderBoard = "TimesGetLadderLeaderBoard",
        KeyDataLadderLeaderBoard = "dataLeaderBoardData",
        KeyTimeGetGroupDataLadder = "TimesGetGroupLadder",
        KeySaveBotLadderData = "KeySaveBotDataLadder";

    /// <summary>Settings that belong to the device and not to the saved game: display, sound, identity and the payments made on it.</summary>
    static readonly HashSet<string> deviceSettings =
    [
        SoundBgm, SoundSe, "SelectedLanguage", "IsSelectedLanguage", "QUALITY", "isShowKeys", "windowWidth", "windowHeight", "fullScreen",
        IsEnableAutoButton, IsEnableNotiFullStamina, IsEnableNotiHaveLimitedOffer, IsEnableNotiBeforeEndLimitedOffer,
        "TillBook", "PaymentsGiven", "IsoCurrencyCode", "DeviceIdentity", "IsAnalyticsOff", country_code_key, "Key_Force_Update_Ver", "Key_Should_Update_Ver",
    ];

    /// <summary>Whether a setting belongs to the device. Such settings aren't included in backups, and restoring a backup keeps them.</summary>
    public static bool IsDeviceSetting(string key) => deviceSettings.Contains(key);
}
