using System.Reflection;
using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The stored profile: heroes, currencies, inventory, unlocked content and progress.</summary>
public sealed partial class DataCreatePlayer
{
    public const string keyUnlockCharacter = "unlockCharacter";

    /// <summary>Whether the server has banned the player.</summary>
    public bool isCheated;
    /// <summary>Whether the developer tools were used. Records of such a profile aren't trusted.</summary>
    public bool wasTested;
    // Written by the wallet at every save.
    public long _gold, _gems, _skips, _coinNormal, _coinVip;
    public int _ladderPoint;
    public int _luckyPointNormal, _luckyPointVip;
    public int _idSpinNormal, _idSpinVip;
    public int ratioExp = 1, ratioGold = 1;
    public List<int> characterUnlocks = [];
    public DataSkinHeroManager dataSkinHeroes = new();
    public InventoryOld inventory = new();
    public bool isConvertInventory;
    public bool isClamFirstPurchase;
    public Inventory inventoryNew = new();
    public UserLimitedOffer? _userLimitedOffer;
    /// <summary>Limited multipliers; their expiry dates are stored in the settings.</summary>
    public int limitedRatioExp, limitedRatioGold;
    public List<DataCreatePlayerInfo> listPlayerCreated = [];
    /// <summary>Slot id of the next hero. Ids are never reused, because the server keeps data about each one.</summary>
    public int nextSlot;
    /// <summary>Number of claimed daily rewards, 0 to 30, and the time of the last one.</summary>
    public int dayCollectR;
    public TimeInGame timeCollect = TimeInGame.Never;
    public TimeInGame? timeBackupData;
    public TimeInGame timeGift = TimeInGame.Never;
    public TimeInGame? firstTimeEnterGame;
    public TimeInGame? lastTimeClaimPlayGift;
    public TimeInGame timeGiftDailyRewardVip = TimeInGame.Never;
    public TimeInGame? lastTimeLogin;
    [PublicApi] public TimeInGame? lastWeekLogin;
    public bool isLoggedGoogle;
    public string? idGoogle, nameGoogle, emailGoogle, urlAvatar;
    public bool isLoggedFacebook;
    /// <summary>Whether gift codes granted costume 7 of hero 0 and of hero 1.</summary>
    public bool isHuyetNguyetnv1, isHuyetNguyetnv2;
    public List<InvestmentPlayerPrefData> listInvestmentPlayerPrefData = [];
    public TypePremiumUser lastPremiumUser;
    /// <summary>In percent.</summary>
    public int ratioBetLimit = 100, ratioBetLose = 100;
    public int _multiRewardVideo = 1;
    public List<int> listHaloweenPumkinShopItemBuyTimes = [], listNoelShopItemBuyTimes = [];
    /// <summary>In the player's currency.</summary>
    public float accumulateSpendLocal, accumulateSpendLocalEvent;
    public float moneyBankLastReceive;
    public int slotInventoryUnlockFree;
    /// <summary>Slots bought in older versions, when the inventory had a single section. They count for each section.</summary>
    public int slotInventoryPurchase;
    public int slotAccessoryPurchase;
    public int slotVipUnlock;
    public bool isHasDataAccount;
    public int countVideoMainInDay;
    public TimeInGame timeSaveStamina = TimeInGame.Never;
    public List<int> chestFreeOnday = [];
    public int timeAutoTotal;
    public bool isConvertDataPVE;
    [PublicApi] public bool isRestoreEnable = true;
    public int premiumuserLastTraking;
    public int currentFistGift;
    public List<int> winLadder = [];
    public int currentLadderSeason;
    public List<int> allRewardLadderReceived = [];
    /// <summary>Campaign progress of all heroes, by map.</summary>
    public List<MapDataLevel>? listDataMap;
    public int slotMaterialPurchase, slotOtherPurchase;
    public List<int>? turnRaid, turnRaidBuy;
    public int _bonusLevelUp;
    public List<int>? _listBestTimeGold, _listBestTimeExp, _listBestTimeItem;
    /// <summary>Items that are missing in the tables. They are restored once the tables contain them again.</summary>
    public Inventory? inventoryUnknown;
}

/// <summary>The costumes of all heroes.</summary>
public sealed class DataSkinHeroManager
{
    public List<DataSkinHero> dataSkinHero = [];

    public DataSkinHero GetDataSkinHero(int heroId)
    {
        if (dataSkinHero.Find(entry => entry.heroId == heroId) is { } known) return known;
        var made = new DataSkinHero { heroId = heroId };
        dataSkinHero.Add(made);
        return made;
    }
}

/// <summary>The costumes of one hero.</summary>
public sealed class DataSkinHero
{
    public int heroId;
    public List<int> ownedSkinsId = [];

    public void AddSkin(int skinId)
    {
        if (!ownedSkinsId.Contains(skinId)) ownedSkinsId.Add(skinId);
    }
}

/// <summary>Flags that are reset every day, such as windows viewed. Stored separately.</summary>
public sealed partial class DataDailyLocal
{
    public const string Key = "DATA_DAILY";

    [PublicApi] public bool wasNotiFirstPurchase;
    /// <summary>Whether today was counted as a day of the login event.</summary>
    public bool wasLoginCounted;

    /// <summary>Resets all flags.</summary>
    public void ResetForNewDayLocal()
    {
        foreach (var flag in typeof(DataDailyLocal).GetFields(BindingFlags.Public | BindingFlags.Instance))
            flag.SetValue(this, false);
        Engine.Stage.Current.Service<Engine.Settings>().SetRecord(Key, this);
    }
}
