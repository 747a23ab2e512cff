/*
 * Holds the rules for reading and changing a player's profile: slots, raids, multipliers, daily
 * rewards, heroes and shop purchases. Many getters repair the stored data as they read it, by
 * extending lists, raising slot counts or ending expired multipliers, so reading a property can
 * change the profile. Setters often ignore or limit values outside their range instead of
 * throwing. Limits and list lengths come from the content tables, and some unlocks and expiry
 * dates are also kept in the settings.
 */
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

// Rules of the profile. Unless stated otherwise, the caller saves changes.
public sealed partial class DataCreatePlayer
{
    /// <summary>
    /// Upper limit of the stored day counter, applied at the end of ClaimDailyReward.
    /// </summary>
    const int MostDays = 30;

    static Settings Settings => Stage.Current.Service<Settings>();
    static ObjectDataManager Data => ObjectDataManager.Instance;

    public Inventory Inventory { get => inventoryNew; set => inventoryNew = value; }
    public int bonusLevelUp { get => _bonusLevelUp; set => _bonusLevelUp = value; }

    /// <summary>Created on first access, once the server's time is known. That starts the first offer.</summary>
    public UserLimitedOffer UserLimitedOffer
    {
        get
        {
            if (_userLimitedOffer != null) return _userLimitedOffer;
            // Without the server's time, the caller gets a temporary object that isn't stored.
            // Changes to it are lost, and the next access tries again.
            if (UtilityGame.serverNow is not { } now) return new();
            _userLimitedOffer = new();
            _userLimitedOffer.NextPack(now, 0);
            return _userLimitedOffer;
        }
        set => _userLimitedOffer = value;
    }

    // ---- inventory slots

    public int SlotAccessoryPurchase { get =>
        slotAccessoryPurchase = Math.Max(slotInventoryPurchase, slotAccessoryPurchase); set => slotAccessoryPurchase = Math.Max(slotInventoryPurchase, value); }
    /// <summary>
    /// slotInventoryPurchase is a lower limit shared by the three sections, and the getter stores
    /// the raised value. With 20 there and 5 here, reading gives 20, and setting 10 stores 20.
    /// </summary>
    public int SlotMaterialPurchase { get =>
        slotMaterialPurchase = Math.Max(slotInventoryPurchase, slotMaterialPurchase); set => slotMaterialPurchase = Math.Max(slotInventoryPurchase, value); }
    public int SlotOtherPurchase { get =>
        slotOtherPurchase = Math.Max(slotInventoryPurchase, slotOtherPurchase); set => slotOtherPurchase = Math.Max(slotInventoryPurchase, value); }

    [PublicApi] public int totalSlotInventoryUnlock => slotInventoryUnlockFree + slotInventoryPurchase;
    /// <summary>
    /// This total and the next two are the limits that the inventory's isFull properties compare
    /// with the used slots.
    /// </summary>
    public int totalSlotAccessoryUnlock => slotInventoryUnlockFree + SlotAccessoryPurchase + slotVipUnlock;
    public int totalSlotMaterialUnlock => slotInventoryUnlockFree + SlotMaterialPurchase + slotVipUnlock;
    public int totalSlotOtherUnlock => slotInventoryUnlockFree + SlotOtherPurchase + slotVipUnlock;

    // ---- raids

    public List<int> TurnRaid => Fill(turnRaid ??= [], Data.campaign.listRaidMap.Count, UtilityGame.TURN_RAID_FREE);
    /// <summary>
    /// Starts at 0 for each raid, while TurnRaid starts at the number of free turns. Both lists
    /// grow when the campaign contains more raids than the profile has entries for.
    /// </summary>
    public List<int> TurnRaidBuy => Fill(turnRaidBuy ??= [], Data.campaign.listRaidMap.Count, 0);

    /// <summary>
    /// Returns the stored list, so changes made by the caller reach the profile. The 0 used for
    /// filling means that the level has no time yet, which HasWonRaid relies on.
    /// </summary>
    public List<int> listBestTimeGold { get => Fill(_listBestTimeGold ??= [], RaidLevels(0), 0); set => _listBestTimeGold = value; }
    public List<int> listBestTimeExp { get => Fill(_listBestTimeExp ??= [], RaidLevels(1), 0); set => _listBestTimeExp = value; }
    public List<int> listBestTimeItem { get => Fill(_listBestTimeItem ??= [], RaidLevels(2), 0); set => _listBestTimeItem = value; }

    /// <summary>
    /// An unknown raid gives a new empty list that isn't part of the profile.
    /// </summary>
    public List<int> GetBestTimeRaid(int modeRaidId) => modeRaidId switch { 0 => listBestTimeGold, 1 => listBestTimeExp, 2 => listBestTimeItem, _ => [] };
    public bool HasWonRaid => Enumerable.Range(0, Data.campaign.listRaidMap.Count).Any(raid => GetBestTimeRaid(raid).Exists(time => time > 0));

    /// <summary>
    /// A raid missing from the tables has no levels, so its list isn't extended.
    /// </summary>
    static int RaidLevels(int raid) => raid < Data.campaign.listRaidMap.Count ? Data.campaign.listRaidMap[raid].listMapState.Count : 0;

    /// <summary>
    /// Only appends: existing values stay, and a longer list isn't cut. [3] with count 3 and value
    /// 0 becomes [3, 0, 0]. It returns the same list, so callers can index the result directly.
    /// </summary>
    static List<int> Fill(List<int> list, int count, int value)
    {
        while (list.Count < count) list.Add(value);
        return list;
    }

    // ---- wheels

    public int LuckyPointNormal { get => _luckyPointNormal; set => _luckyPointNormal = value >= 0 ? value : _luckyPointNormal; }
    /// <summary>
    /// As with the other wheel values, a negative value is ignored and the old one stays; 0 is
    /// accepted.
    /// </summary>
    public int LuckyPointVip { get => _luckyPointVip; set => _luckyPointVip = value >= 0 ? value : _luckyPointVip; }
    public int IdSpinNormal { get => _idSpinNormal; set => _idSpinNormal = value >= 0 ? value : _idSpinNormal; }
    public int IdSpinVip { get => _idSpinVip; set => _idSpinVip = value >= 0 ? value : _idSpinVip; }

    // ---- multipliers

    /// <summary>The higher of the permanent and the limited multiplier. The setter can only raise the permanent one.</summary>
    public int RatioExp { get => Math.Max(1, Math.Max(ratioExp, LimitedRatioExp)); set => ratioExp = Math.Max(ratioExp, value); }
    /// <summary>
    /// With a permanent 2 and a limited 3, this gives 3, and 2 again after the limited one expires.
    /// Setting 1 leaves the permanent 2 unchanged.
    /// </summary>
    public int RatioGold { get => Math.Max(1, Math.Max(ratioGold, LimitedRatioGold)); set => ratioGold = Math.Max(ratioGold, value); }

    /// <summary>Multiplier that expires. If it has expired, the getter resets it, removes its setting and saves.</summary>
    public int LimitedRatioExp
    {
        get => ResetIfExpired(ref limitedRatioExp, UtilityGame.ExpiryDateLimitedExpRatio);
        set => limitedRatioExp = value > 0 ? value : limitedRatioExp;
    }

    public int LimitedRatioGold
    {
        get => ResetIfExpired(ref limitedRatioGold, UtilityGame.ExpiryDateLimitedGoldRatio);
        set => limitedRatioGold = value > 0 ? value : limitedRatioGold;
    }

    int ResetIfExpired(ref int ratio, string key)
    {
        // The multiplier stays if it has no effect anyway, if it has no expiry date, if the date
        // can't be read, or if the date hasn't passed. Checking the ratio first avoids reading the
        // settings in the common case.
        if (ratio <= 1 || !Settings.Has(key) || !Record.TryRead<TimeInGame>(Settings.GetText(key), out var end) || end.DateTime >= Time.LocalNow)
            return ratio;
        // The ratio drops to 1 before saving, so reading the property during the save returns at
        // once instead of starting another save.
        ratio = 1;
        Settings.Remove(key);
        Save();
        return ratio;
    }

    /// <summary>
    /// The numeric value of lastPremiumUser is the row's position, so the table must keep the order
    /// of the tiers. Without a row, the multiplier is 1.
    /// </summary>
    public int RatioDailyGift => Data.premiumUserDatas.ElementAtOrDefault((int)lastPremiumUser)?.multiplierDailyReward ?? 1;

    /// <summary>
    /// Stored as a whole percentage: 1.5 becomes 150 and is read as 1.5. Values of 0 or less are
    /// ignored, and anything stored below 100 is read as 1. RatioBetLose has no such lower limit.
    /// </summary>
    public float RatioBetLimit { get => Math.Max(ratioBetLimit / 100f, 1); set => ratioBetLimit = value > 0 ? (int)(value * 100) : ratioBetLimit; }
    public float RatioBetLose { get => ratioBetLose / 100f; set => ratioBetLose = value > 0 ? (int)(value * 100) : ratioBetLose; }
    /// <summary>
    /// The range applies only when reading: 25 is stored as 25 but read as 10.
    /// </summary>
    public int MultiRewardVideo { get => Math.Clamp(_multiRewardVideo, 1, 10); set => _multiRewardVideo = value > 0 ? value : _multiRewardVideo; }

    // ---- the daily reward

    public bool isClamNewPlayerGift => GameManager.Instance.dataAccount.playGiftData.currentGift >= Data.generalGameData.newPlayGiftData.Count;

    /// <summary>Counts the day as claimed. The caller pays the reward and saves.</summary>
    public void ClaimDailyReward()
    {
        // Without the server's time, the day isn't counted, and the player only sees a message.
        if (!UtilityGame.haveTimeServer || UtilityGame.serverNow is not { } today)
        {
            ProfileNeeds.Instance.OpenNotification(UtilityGame.DisconnectServer);
            return;
        }
        timeCollect = new(today);
        dayCollectR++;
        if (UtilityGame.dayCollectDailyRewardTracking.Contains(dayCollectR))
        {
            Statistics.Instance.LogEventUserBehaviour(UtilityGame.Format("DailyReward_{0}", dayCollectR));
            Statistics.Instance.LogEventFacebook("RecieveDailyReward", $"{dayCollectR}", "Success");
        }
        // The limit comes after the tracking check. A claim at day 30 is therefore checked as day
        // 31 and then stored as 30 again.
        dayCollectR = Math.Min(dayCollectR, MostDays);
    }

    // ---- heroes

    public int NumberSlotCreated
    {
        get
        {
            if (listPlayerCreated != null) return listPlayerCreated.Count;
            Log.Error("listPlayerCreated is null");
            return 0;
        }
    }

    /// <summary>The next unused slot id. Profiles of older versions contain only the ids of existing heroes.</summary>
    int NextSlot => listPlayerCreated.Aggregate(nextSlot, (next, slot) => Math.Max(next, slot.indexCreate + 1));

    public void AddSlot(int heroId, string heroName)
    {
        // With nextSlot 3 and a hero in slot 4, the new hero gets 5 and nextSlot becomes 6.
        int slot = NextSlot;
        listPlayerCreated.Add(new(slot, heroId, heroName));
        nextSlot = slot + 1;
    }

    /// <summary>Prevents new heroes from getting ids that were used in another saved game of this player.</summary>
    public void ReserveSlotIdsOf(DataCreatePlayer other) => nextSlot = Math.Max(NextSlot, other.NextSlot);

    public void RemoveSlot(int slotId)
    {
        // Must happen before the removal, because NextSlot also looks at the existing heroes. If
        // nextSlot is 0 and the hero with the highest id, 2, is removed, storing 3 first keeps id
        // 2 from being given out again.
        nextSlot = NextSlot;
        if (listPlayerCreated.FindIndex(slot => slot.indexCreate == slotId) is >= 0 and var index)
            listPlayerCreated.RemoveAt(index);
    }

    /// <summary>Checks the settings first, then the profile. Data that is missing in the settings is restored.</summary>
    public bool CheckUnlockCharacter(int idCharacter)
    {
        if (Settings.Has(keyUnlockCharacter + idCharacter)) return true;
        if (!characterUnlocks.Contains(idCharacter)) return false;
        // The hero is only in the profile, so this writes the missing setting, and the next check
        // ends at the first line.
        UnLockCharacter(idCharacter);
        return true;
    }

    /// <summary>
    /// Records the unlock in both places, and the list never gets the same id twice from here.
    /// </summary>
    public void UnLockCharacter(int idCharacter)
    {
        Settings.SetInt(keyUnlockCharacter + idCharacter, 1);
        if (!characterUnlocks.Contains(idCharacter)) characterUnlocks.Add(idCharacter);
    }

    public bool IsUnlockedHero(int heroId) => CheckUnlockCharacter(heroId);

    // ---- the account

    public string? GetIdAccount() => idGoogle;
    /// <summary>
    /// Without an account id, the result is "b" for the bought version and an empty text otherwise,
    /// never null.
    /// </summary>
    public string GetSocialId() => GameManager.Instance.isBuyVersion ? "b" + idGoogle : idGoogle ?? "";

    // ---- the campaign

    public int GetStarStage(int mapId, int stageId) => GetStarStage(TypeLevelMap.Normal, mapId, stageId);

    /// <summary>
    /// If a stage was recorded more than once, the last record counts. Unknown maps and stages
    /// without a record give 0 stars.
    /// </summary>
    public int GetStarStage(TypeLevelMap typeLevelMap, int mapId, int stageId) =>
        listDataMap != null && mapId >= 0 && mapId < listDataMap.Count
            ? listDataMap[mapId].GetDataMap(typeLevelMap).FindLast(stage => stage.mapLevel == stageId)?.star ?? 0 : 0;

    // ---- the pumpkin shop

    [PublicApi] public void AddPumpkinShopItemBuyTime(int pumkinShopItemId)
    {
        if (pumkinShopItemId < 0) return;
        // The list is indexed by item id, so it is first extended to that id: buying item 3 with
        // an empty list gives [0, 0, 0, 1].
        Fill(listHaloweenPumkinShopItemBuyTimes, pumkinShopItemId + 1, 0)[pumkinShopItemId]++;
        Save();
    }

    /// <summary>
    /// Items that were never bought may lie beyond the end of the list; they and negative ids give
    /// 0.
    /// </summary>
    public int GetCurrentBuyTimePumpkinShopItem(int pumkinShopItemId) => listHaloweenPumkinShopItemBuyTimes.ElementAtOrDefault(pumkinShopItemId);
    public bool IsBuyWithPumpkin(int pumkinShopItemId) => GetCurrentBuyTimePumpkinShopItem(pumkinShopItemId) > 0;

    /// <summary>Checks only the purchase limit. The shop of the Halloween event also checks whether the player owns the item.</summary>
    [PublicApi] public bool IsCanBuyPumpkinShopItem(int pumkinShopItemId) => !IsBuyWithPumpkin(pumkinShopItemId)
        || GetCurrentBuyTimePumpkinShopItem(pumkinShopItemId) < (Data.listPumkinShopData.Find(item => item.id == pumkinShopItemId)?.maxBuyTime ?? 0);

    public void Save() => GameManager.Instance.SaveDataPlayerCreated();
}
