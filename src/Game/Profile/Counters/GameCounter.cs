using System.Globalization;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>The data of an enemy that the counters need.</summary>
public interface ICountedEnemy
{
    int Kind { get; }
    bool IsBoss { get; }
    /// <summary>Whether defeating the enemy isn't counted.</summary>
    bool IsUncounted { get; }
    int GetScore();
}

/// <summary>Counts the player's actions for quests, achievements, membership and the statistics page.</summary>
public sealed partial class GameCounter : SingletonMonoDontDestroy<GameCounter>
{
    public const string
        KeyDailyEachSlotCounterData = "DailyCounterData",
        KeyDailyEachSlotCounterDataEventQuest = "DailyCounterDataEvent",
        KeyDailyAllSlotCounterData = "AllSlotDailyCounterData",
        KeyAllTimeAllSlotCounterData = "AllTimeAllSlotCounterData",
        KeyAllTimeAllSlotSpentMoneyCounterData = "SpentMoneyCounterData",
        KeyAllTimeAllSlotSpentMoneyCounterDataEvent = "SpentMoneyCounterDataEvent",
        KeyBuyItemPremiumUser = "BuyItemPremiumUser",
        KeyEventWheelCounterData = "EventWheelCounterData",
        KeyAllTimeAllSlotFirstPlayGameTime = "FirstPlayGameTime",
        KeyAllTimeAllSlotLastPlayGameTime = "LastPlayGameTime",
        KeyAllTimeAllSlotLastPremiumLevel = "LastPremiumLevel", KeyRiseToTell = "PremiumLevelToTell", KeyGiftToTell = "PremiumGiftToTell",
        KeyDailyEachSlotCurrentDailyQuestKeys = "KeyDailyQuestPlayerPrefsKeys";

    // Counted since the game was started; never stored.
    public readonly Dictionary<string, int> dailyKilledEnemies = [], dailyUsedSkillsTime = [];
    public readonly Dictionary<TypeResourcesValue, int> dailyUsedResourceAmounts = [];
    public readonly Dictionary<EquipmentType, int> dailyUpgradedItemTime = [];

    public DailyCounterData dailyCounterData = new(), dailyCounterDataEvent = new();
    public AllSlotDailyCounterData allSlotDailyCounterData = new();
    public AllTimeAllSlotCounterData allTimeAllSlotCounterData = new();
    public SpentMoneyCounter spentMoneyCounter = new();
    public SpentMoneyCounter? spentMoneyCounterEvent;
    public BuyItemPremiumUserData buyItemPremiumUserData = new();
    public EventWheelCounterData eventWheelCounterData = new();
    public List<int> activeSkillsId = [];
    public CountTimeOnlineGame? countTimeInGame;

    Settings Settings => Stage.Service<Settings>();
    static GameManager Hub => GameManager.Instance;

    /// <summary>The lifetime statistics. While the player tries out a hero, changes to them are discarded.</summary>
    public AllTimeCounterData allTimeCounterData => Hub.isTryingHero ? new() : Hub.dataAccount.achievementData.allTimeCounterData;

    protected override void OnCreate()
    {
        className = nameof(GameCounter);
        countTimeInGame = Object.GetOrAdd<CountTimeOnlineGame>();
    }

    public void Init()
    {
        LoadValue();                                       // before anything is counted
        Stage.Quitting -= SaveDataCreatPlayer;
        Stage.Quitting += SaveDataCreatPlayer;
        countTimeInGame!.RegisterListener(0, new(10, SaveDataCreatPlayer));
        countTimeInGame.RegisterListener(1, new(1, IncTimeOnline));
        countTimeInGame.Init();
    }

    /// <summary>Autosave: a crash loses at most ten seconds of changes that weren't saved explicitly.</summary>
    void SaveDataCreatPlayer()
    {
        if (ResourcesUtil.Instance.IsInitedDataPlayer) Hub.SaveDataPlayerCreated();
    }

    /// <summary>Called every second: counts toward the next online gift.</summary>
    void IncTimeOnline()
    {
        if (ResourcesUtil.Instance.IsInitedDataPlayer) Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive++;
    }

    // ---- loading and saving

    public void LoadValue()
    {
        LoadDailyCounterData(Hub.selectedSlotId);
        LoadAllSlotDailyCounterData();
        LoadAllTimeAllSlotCounterData();
        LoadBuyItemPremiumUserData();
        LoadEventWheelCounterData();
    }

    public void LoadDailyCounterData(int playerId)
    {
        dailyCounterData = Load<DailyCounterData>(KeyDailyEachSlotCounterData) ?? Load<DailyCounterData>(GetDailyCounterDataKey(playerId)) ?? new();
        dailyCounterDataEvent = Load<DailyCounterData>(KeyDailyEachSlotCounterDataEventQuest) ?? new();
    }

    public void LoadAllSlotDailyCounterData() => allSlotDailyCounterData = Load<AllSlotDailyCounterData>(KeyDailyAllSlotCounterData) ?? allSlotDailyCounterData;
    public void LoadAllTimeAllSlotCounterData() =>
        allTimeAllSlotCounterData = Load<AllTimeAllSlotCounterData>(KeyAllTimeAllSlotCounterData) ?? allTimeAllSlotCounterData;
    public void LoadBuyItemPremiumUserData() => buyItemPremiumUserData = Load<BuyItemPremiumUserData>(KeyBuyItemPremiumUser) ?? buyItemPremiumUserData;
    public void LoadEventWheelCounterData() => eventWheelCounterData = Load<EventWheelCounterData>(KeyEventWheelCounterData) ?? eventWheelCounterData;

    T? Load<T>(string key) where T : class => RecordStore.Instance.Load<T>(key);

    public void SaveAllTimeCounterData() => Hub.SaveDataAccount();
    public void SaveDailyCounterData() => Settings.SetRecord(KeyDailyEachSlotCounterData, dailyCounterData);
    public void SaveDailyCounterDataEventQuest() => Settings.SetRecord(KeyDailyEachSlotCounterDataEventQuest, dailyCounterDataEvent);
    public void SaveAllSlotDailyCounterData() => Settings.SetRecord(KeyDailyAllSlotCounterData, allSlotDailyCounterData);
    public void SaveAllTimeAllSlotData() => Settings.SetRecord(KeyAllTimeAllSlotCounterData, allTimeAllSlotCounterData);
    public void SaveSpentMoneyCounter() => Settings.SetRecord(KeyAllTimeAllSlotSpentMoneyCounterData, spentMoneyCounter);
    public void SaveBuyItemPremiumUserData() => Settings.SetRecord(KeyBuyItemPremiumUser, buyItemPremiumUserData);
    [PublicApi] public void SaveEventWheelCounterData() => Settings.SetRecord(KeyEventWheelCounterData, eventWheelCounterData);

    /// <summary>To be called in each match, because every scene has its own event bus.</summary>
    public void RegisterListener()
    {
        this.RegisterListener(EventID.KillEnemy, (_, enemy) => CountEnemyDie(enemy as ICountedEnemy));
        this.RegisterListener(EventID.SawEnemy, (_, enemy) => AddSawEnemy(enemy as ICountedEnemy));
    }

    /// <summary>Resets the daily counters when a new day begins.</summary>
    public void ResetGameCounter()
    {
        allSlotDailyCounterData.Reset();
        SaveAllSlotDailyCounterData();
        dailyCounterData.Reset();
        SaveDailyCounterData();
    }

    // ---- when the game was played

    public DateTime FirstPlayTime
    {
        get
        {
            if (ReadDate(KeyAllTimeAllSlotFirstPlayGameTime) is { } first) return first;
            return FirstPlayTime = Engine.Time.LocalNow;
        }
        set => WriteDate(KeyAllTimeAllSlotFirstPlayGameTime, value);
    }

    /// <summary>By the server's clock; null if it is unknown.</summary>
    public DateTime? LastPlayTime
    {
        get => ReadDate(KeyAllTimeAllSlotLastPlayGameTime);
        set
        {
            if (value is { } time) WriteDate(KeyAllTimeAllSlotLastPlayGameTime, time);
        }
    }

    /// <summary>Stores the current time, if the server's time is known. Read the old value first, to find out how long the player was away.</summary>
    public void UpdateLastPlayTime() => LastPlayTime = Hub.isTest ? Engine.Time.LocalNow : UtilityGame.serverNow;

    void WriteDate(string key, DateTime time) => Settings.SetText(key, time.ToString("s", CultureInfo.InvariantCulture));

    /// <summary>Parses a stored date. Older versions used the format of the device's language, and the year 9999 for an unknown time.</summary>
    DateTime? ReadDate(string key)
    {
        var text = Settings.GetText(key);
        return (DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time)
            || DateTime.TryParseExact(text, ["d/M/yyyy H:m:s", "d.M.yyyy H:m:s", "d-M-yyyy H:m:s", "d/M/yyyy h:m:s tt"], CultureInfo.InvariantCulture,
                DateTimeStyles.None, out time))
            && time.Year < 9999 ? time : null;
    }

    /// <summary>The highest membership tier that was announced to the player.</summary>
    public TypePremiumUser LastPremiumUser
    {
        get => (TypePremiumUser)Math.Clamp(Settings.GetInt(KeyAllTimeAllSlotLastPremiumLevel), (int)TypePremiumUser.None, (int)TypePremiumUser.BigBoss);
        set => Settings.SetInt(KeyAllTimeAllSlotLastPremiumLevel, (int)value);
    }

    /// <summary>The membership tier whose announcement is pending; None if there is none.</summary>
    public TypePremiumUser PendingTierAnnouncement
    {
        get => (TypePremiumUser)Math.Clamp(Settings.GetInt(KeyRiseToTell), (int)TypePremiumUser.None, (int)TypePremiumUser.BigBoss);
        set => Settings.SetInt(KeyRiseToTell, (int)value);
    }

    /// <summary>Membership gifts that were added to the inventory but not yet shown to the player.</summary>
    public List<Item> PendingGiftAnnouncement
    {
        get => Settings.GetText(KeyGiftToTell) is { Length: > 0 } text && Record.TryRead<List<Item>>(text, out var gift) ? gift : [];
        set
        {
            if (value.Count == 0) Settings.Remove(KeyGiftToTell);
            else Settings.SetText(KeyGiftToTell, Record.Write(value));
        }
    }

    // ---- settings keys of each hero

    public string GetDailyCounterDataKey() => KeyDailyEachSlotCounterData;
    public string GetDailyCounterDataKey(int playerId) => $"player_{playerId}_DailyCounterData";
    [PublicApi] public string GetDailyCounterDataKeyEventQuest(int playerId) => $"player_{playerId}_DailyCounterDataEvent";
    public string GetAllTimeCounterDataKey(int playerId) => $"player_{playerId}_AllTimeCounterData";
    [PublicApi] public string GetSpentMoneyCounterDataKey() => KeyAllTimeAllSlotSpentMoneyCounterData;
    [PublicApi] public string GetSpentMoneyCounterEventDataKey() => KeyAllTimeAllSlotSpentMoneyCounterDataEvent;
    public string KeySaveKeys() => KeyDailyEachSlotCurrentDailyQuestKeys;
    public string KeySaveKeys(int playerId) => $"player_{playerId}_{KeyDailyEachSlotCurrentDailyQuestKeys}";
    [PublicApi] public string SelectedPlayerIdName => $"player_{Hub.selectedSlotId}";

    [PublicApi] public void DeleteKeyQuestDay(int slotId) => Settings.Remove($"player_{slotId}_QuestSaveDay");
    [PublicApi] public void DeleteAchievement(int slotId) => Settings.Remove("player_0_AchievementData");
    [PublicApi] public void LoadActiveSkillsId() => activeSkillsId = Hub.GetActiveSkillsId();
}
