using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Begins new days and new events, in the server's time: what was used up comes back, what was counted begins anew.</summary>
public sealed class ManagerFeatureMain : SingletonMonoDontDestroy<ManagerFeatureMain>
{
    public const int NUMBER_TURN_FREE_SURVIVAL = 3;
    /// <summary>What the films of the day have paid.</summary>
    public const string KeySaveRewarded = "RewardedInDay";

    /// <summary>Which pages the player has seen today.</summary>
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

    /// <summary>Each scene has a bus of its own.</summary>
    void Listen(string scene) => this.RegisterListener(EventID.SpendMoney, (_, money) => AddSpendMoneyEventSale(money is float amount ? amount : 0));

    public void LoadDataLocalAccount()
    {
        if (RecordShelf.Instance.Load<DataDailyLocal>(DataDailyLocal.Key) is { } stored) dataDaiLyResetOnDay = stored;
        else
        {
            dataDaiLyResetOnDay = new();
            SaveDataLocalAccount();
        }
    }

    public void SaveDataLocalAccount() => Settings.SetRecord(DataDailyLocal.Key, dataDaiLyResetOnDay);

    // ---- a new day

    /// <summary>Any other date than that of the last time begins a day, an earlier one too; but not the hour that is lived twice when
    /// a clock is set right.</summary>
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
        (Account.rewardAdsMain.lastTimeWatchVideo, Account.rewardAdsMain.countVideoMainInDay) = (new(now.Date), 0);
        Settings.Remove(KeySaveRewarded);
        GameCounter.Instance.ResetBuyItemPremiumUser();
        LimitedEvents.NewDay();
        (Account.dataOnlineGift.idOnlineGiftCurent, Account.dataOnlineGift.timeInGameFromLastReceive) = (0, 0);
        ProfileNeeds.Instance.NewQuest();
        GameCounter.Instance.ResetGameCounter();
    }

    public void ResetFreeTimeChest() => Player.chestFreeOnday = [.. ObjectDataManager.Instance.accessoriesData.CratesDataDict.Keys.Select(_ => 0)];

    static void ResetTurnSurvival()
    {
        foreach (var slot in Player.listPlayerCreated)
            if (slot.dataPlayer is { } hero) (hero.turnSurvivalBuy, hero.turnSurvivalWasPlay) = (0, 0);
    }

    static void ResetTurnRaid()
    {
        for (int map = 0; map < Player.TurnRaid.Count; map++) (Player.TurnRaid[map], Player.TurnRaidBuy[map]) = (UtilityGame.TURN_RAID_FREE, 0);
    }

    // ---- live events

    /// <summary>Looks whether events have begun. Without the switches, nothing is known and nothing changes.</summary>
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

    /// <summary>A stage was won, or swept.</summary>
    public void CheckEventStage(TypeLevelMap typeMap, int mapId, int stageId) => ControlTabLimitedEventStage.Count(typeMap, mapId, stageId);

    /// <summary>Something was bought.</summary>
    public void AddSpendMoneyEventSale(float money) => ControlTabLimitedEventSale.Count(money);

    [Offered] public void GetOldRewardNotReceive() => ControlTabLimitedEventSale.PayOut();

    // ---- where the game is to be had

    /// <summary>The game's page in its store; the paid edition may have one of its own. Without any, the maker's page leads on.</summary>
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
