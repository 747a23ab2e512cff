using System.Reflection;
using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The profile: heroes, money, bag, unlocked things and progress, as they are stored.</summary>
public sealed partial class DataCreatePlayer
{
    public const string keyUnlockCharacter = "unlockCharacter";

    /// <summary>The server has banned the player.</summary>
    public bool isCheated;
    /// <summary>Somebody played with the makers' tools: such records prove nothing.</summary>
    public bool wasTested;
    // The wallet writes these at every save.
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
    /// <summary>They end at a date in the settings.</summary>
    public int limitedRatioExp, limitedRatioGold;
    public List<DataCreatePlayerInfo> listPlayerCreated = [];
    /// <summary>The number of the next hero. None comes back: the far end remembers what became of each.</summary>
    public int nextSlot;
    /// <summary>Daily rewards taken, 0 to 30, and when the last one was.</summary>
    public int dayCollectR;
    public TimeInGame timeCollect = TimeInGame.Never;
    public TimeInGame? timeBackupData;
    public TimeInGame timeGift = TimeInGame.Never;
    public TimeInGame? firstTimeEnterGame;
    public TimeInGame? lastTimeClaimPlayGift;
    public TimeInGame timeGiftDailyRewardVip = TimeInGame.Never;
    public TimeInGame? lastTimeLogin;
    [Offered] public TimeInGame? lastWeekLogin;
    public bool isLoggedGoogle;
    public string? idGoogle, nameGoogle, emailGoogle, urlAvatar;
    public bool isLoggedFacebook;
    /// <summary>Gift codes gave costume 7 of hero 0, and of hero 1.</summary>
    public bool isHuyetNguyetnv1, isHuyetNguyetnv2;
    public List<InvestmentPlayerPrefData> listInvestmentPlayerPrefData = [];
    public TypePremiumUser lastPremiumUser;
    /// <summary>Hundredths.</summary>
    public int ratioBetLimit = 100, ratioBetLose = 100;
    public int _multiRewardVideo = 1;
    public List<int> listHaloweenPumkinShopItemBuyTimes = [], listNoelShopItemBuyTimes = [];
    /// <summary>In the player's money.</summary>
    public float accumulateSpendLocal, accumulateSpendLocalEvent;
    public float moneyBankLastReceive;
    public int slotInventoryUnlockFree;
    /// <summary>Bought when the bag had one part only; each part has at least as many.</summary>
    public int slotInventoryPurchase;
    public int slotAccessoryPurchase;
    public int slotVipUnlock;
    public bool isHasDataAccount;
    public int countVideoMainInDay;
    public TimeInGame timeSaveStamina = TimeInGame.Never;
    public List<int> chestFreeOnday = [];
    public int timeAutoTotal;
    public bool isConvertDataPVE;
    [Offered] public bool isRestoreEnable = true;
    public int premiumuserLastTraking;
    public int currentFistGift;
    public List<int> winLadder = [];
    public int currentLadderSeason;
    public List<int> allRewardLadderReceived = [];
    /// <summary>The campaign, map by map, for all heroes.</summary>
    public List<MapDataLevel>? listDataMap;
    public int slotMaterialPurchase, slotOtherPurchase;
    public List<int>? turnRaid, turnRaidBuy;
    public int _bonusLevelUp;
    public List<int>? _listBestTimeGold, _listBestTimeExp, _listBestTimeItem;
    /// <summary>Things that the tables don't know. They come back when the tables know them again.</summary>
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

/// <summary>What the player has looked at today. It is stored by itself.</summary>
public sealed partial class DataDailyLocal
{
    public const string Key = "DATA_DAILY";

    [Offered] public bool wasNotiFirstPurchase;
    /// <summary>Today counts as a day of the event for coming back.</summary>
    public bool wasLoginCounted;

    /// <summary>All of it speaks of one day.</summary>
    public void ResetForNewDayLocal()
    {
        foreach (var flag in typeof(DataDailyLocal).GetFields(BindingFlags.Public | BindingFlags.Instance)) flag.SetValue(this, false);
        Engine.Stage.Current.Service<Engine.Settings>().SetRecord(Key, this);
    }
}
