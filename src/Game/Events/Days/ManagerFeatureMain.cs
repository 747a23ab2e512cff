using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Starts new days and new events, by server time: resets the daily limits, counters and rewards.</summary>
public sealed class ManagerFeatureMain : SingletonMonoDontDestroy<ManagerFeatureMain>
{
    public const int NUMBER_TURN_FREE_SURVIVAL = 3;

    /// <summary>Which event pages the player has seen today.</summary>
    public DataDailyLocal dataDaiLyResetOnDay { get; private set; } = new();

    static GameManager Hub => GameManager.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    static DataAccount Account => Hub.dataAccount;
    Settings Settings => Stage.Service<Settings>();

    protected override void OnCreate()
    {
        className = nameof(ManagerFeatureMain);
        Stage.Scenes.Opened += Listen;
        Listen("");
    }

    protected override void OnDestroy() => Stage.Scenes.Opened -= Listen;

    /// <summary>Registers the listeners again, since each scene has an event bus of its own.</summary>
    void Listen(string scene) => this.RegisterListener(EventID.SpendMoney, (_, money) => AddSpendMoneyEventSale(money is float amount ? amount : 0));

    public void LoadDataLocalAccount()
    {
        if (RecordStore.Instance.Load<DataDailyLocal>(DataDailyLocal.Key) is { } stored) dataDaiLyResetOnDay = stored;
        else
        {
            dataDaiLyResetOnDay = new();
            SaveDataLocalAccount();
        }
    }

    public void SaveDataLocalAccount() => Settings.SetRecord(DataDailyLocal.Key, dataDaiLyResetOnDay);

    // ---- new day

    /// <summary>Starts a new day if the date differs from the last one, even if it is earlier. A clock that is set back by an hour at midnight doesn't
    /// count.</summary>
    public void CheckNewDay(DateTime now)
    {
        if (Player.lastTimeLogin is { } last && !last.IsDayOver(now)) return;
        NewDay(now);
        Player.lastTimeLogin = new(now);
        Hub.SaveDataToLocalAllSlot();
    }

    void NewDay(DateTime now)
    {
        if (Player.dayCollectR >= ObjectDataManager.Instance.listItemDaily.Count) Player.dayCollectR = 0;
        dataDaiLyResetOnDay.ResetForNewDayLocal();
        ResetFreeTimeChest();
        ResetTurnSurvival();
        ResetTurnRaid();
        Account.rewardAdsMain.lastTimeWatchVideo = new(now.Date);
        Account.rewardAdsMain.countVideoMainInDay = 0;
        Settings.Remove(UserAdsRewardData.KeySaveRewarded);
        GameCounter.Instance.ResetBuyItemPremiumUser();
        LimitedEvents.NewDay();
        Account.dataOnlineGift.idOnlineGiftCurent = 0;
        Account.dataOnlineGift.timeInGameFromLastReceive = 0;
        ProfileNeeds.Instance.NewQuest();
        GameCounter.Instance.ResetGameCounter();
    }

    public void ResetFreeTimeChest() => Player.chestFreeOnday = [.. ObjectDataManager.Instance.accessoriesData.CratesDataDict.Keys.Select(_ => 0)];

    static void ResetTurnSurvival()
    {
        foreach (var slot in Player.listPlayerCreated)
            if (slot.dataPlayer is { } hero) { hero.turnSurvivalBuy = 0; hero.turnSurvivalWasPlay = 0; }
    }

    static void ResetTurnRaid()
    {
        for (int map = 0; map < Player.TurnRaid.Count; map++)
        {
            Player.TurnRaid[map] = UtilityGame.TURN_RAID_FREE;
            Player.TurnRaidBuy[map] = 0;
        }
    }

    // ---- live events

    /// <summary>Starts events that are due. Without the remote configuration nothing changes; it is requested instead.</summary>
    public void CheckNewEventData()
    {
        if (!RemoteConfig.Instance.IsHasData)
        {
            RemoteConfig.Instance.FetchData();
            return;
        }
        foreach (var tab in LimitedEvents.Order) LimitedEvents.CheckPeriod(tab);
        Hub.SaveDataToLocal();
    }

    /// <summary>Counts a stage that was won or swept for the stage event.</summary>
    public void CheckEventStage(TypeLevelMap typeMap, int mapId, int stageId) => ControlTabLimitedEventStage.Count(typeMap, mapId, stageId);

    /// <summary>Counts a purchase for the sale event.</summary>
    public void AddSpendMoneyEventSale(float money) => ControlTabLimitedEventSale.Count(money);

    [PublicApi] public void GetOldRewardNotReceive() => ControlTabLimitedEventSale.PayOut();

    // ---- store page

    /// <summary>URL of the game's store page; the paid edition may have one of its own. Falls back to the publisher's page.</summary>
    public static string StorePage
    {
        get
        {
            string game = PlayerFacts.Instance.isBuyVersion && Page("page_update_paid") is { Length: > 0 } paid ? paid : Page("page_update");
            return game != "" ? game : Page("page_maker");
        }
    }

    static string Page(string key) => RemoteConfig.Instance.GetStringValue(key);

    public static void OpenMarket() => Stage.Current.Service<Links>().Open(StorePage);
}
