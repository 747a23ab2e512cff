using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Pages of the gift window. The names are used in the tables.</summary>
public enum EventPlace { StarterGift, AccumulateSpend, LevelUpPackage, LevelUpPackageSkip, GiftCode }

/// <summary>The gift window: daily gifts, gifts for purchases, packs that pay at each level, and gift codes.</summary>
public sealed class ControlUIDailyReward : AnimatorPanel, ILocalized
{
    Dictionary<EventPlace, EventTab> tabs = [];
    EventHubView view = null!;

    public EventPlace? currentTab { get; private set; }

    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<EventHubView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += tab => Focus((EventPlace)tab);
        tabs = new()
        {
            [EventPlace.StarterGift] = new ControlTabStarterGift(),
            [EventPlace.AccumulateSpend] = new ControlUIEventAccumulateSpend(),
            [EventPlace.LevelUpPackage] = new UiTabGrowUp(0),
            [EventPlace.LevelUpPackageSkip] = new UiTabGrowUp(1),
            [EventPlace.GiftCode] = new ControlUIGiftCode(),
        };
        foreach (var tab in tabs.Values) tab.Connect(view, InitNotifications);
        CountToTimeController.EverySecond(this, () => { if (IsOpened && currentTab is { } tab) tabs[tab].Tick(); });
        foreach (var news in (ReadOnlySpan<EventID>)[EventID.SpendMoney, EventID.BuyGrowUpSuccess, EventID.LevelUp])
            this.RegisterListener(news, (_, _) => Refresh());
        this.RegisterListener(EventID.BuyGrowUpSuccess, (_, _) =>
        {
            if (!GrowUp.ClaimReached()) PopupManager.Instance.OpenNotification(UtilityGame.BuyPackageComplete);
        });
        this.RegisterListener(EventID.UpdateNotiEvent, (_, _) => { if (IsOpened) InitNotifications(); });
    }

    /// <summary>Daily gifts are left. After the last one the page is hidden until the next day starts a new series.</summary>
    static bool HasDailyGifts =>
        RemoteConfigValue.Instance.EnableFeatureStarterGift && Hub.dataPlayerCreated.dayCollectR < ObjectDataManager.Instance.listItemDaily.Count;

    /// <summary>Pages for buyers are hidden from new players, unless something can be claimed there.</summary>
    static bool IsOffered(EventPlace place) => place switch
    {
        EventPlace.StarterGift => HasDailyGifts,
        EventPlace.GiftCode => true,
        _ => ModeManager.IsIntroductionOver || DotCount(place) != 0,
    };

    public override void OpenPanelOnly()
    {
        InitNotifications();
        Focus(FirstPage());
        view.Window.FirstFocus = currentTab == EventPlace.StarterGift ? view.Object.GetInDescendants<DailyGiftsPage>(hidden: true)?.Today : null;
        base.OpenPanelOnly();
    }

    /// <summary>The first page with something to claim; otherwise the page that was open last.</summary>
    EventPlace FirstPage()
    {
        var offered = Enum.GetValues<EventPlace>().Where(IsOffered).OrderByDescending(place => place == currentTab).ToArray();
        return offered.Where(static place => DotCount(place) > 0).Concat(offered).First();
    }

    void ILocalized.OnLocalize() => Refresh();

    void Refresh()
    {
        if (IsOpened && currentTab is { } tab and not EventPlace.GiftCode) tabs[tab].ShowItem();
    }

    public void Focus(EventPlace tab)
    {
        currentTab = tab;
        if (view.Window.Tabs!.Chosen != (int)tab) view.Window.Tabs.Chosen = (int)tab;      // raises Changed, which calls this method again
        else tabs[tab].ShowItem();
    }

    public void InitNotifications()
    {
        foreach (var place in Enum.GetValues<EventPlace>())
            view.ShowTab((int)place, IsOffered(place) || place == currentTab, DotCount(place));
    }

    /// <summary>Number of rewards that can be claimed on a page; below 0 if the player hasn't seen its offer yet.</summary>
    internal static int DotCount(EventPlace place) => place switch
    {
        EventPlace.StarterGift => HasDailyGifts && !Hub.IsCollectedDailyReward() ? 1 : 0,
        EventPlace.AccumulateSpend => ControlUIEventAccumulateSpend.Waiting,
        EventPlace.LevelUpPackage => GrowUp.DotCount(0),
        EventPlace.LevelUpPackageSkip => GrowUp.DotCount(1),
        _ => 0,
    };
}

/// <summary>Gifts for the total amount of money spent.</summary>
sealed class ControlUIEventAccumulateSpend : SpendTab<SpendPage>
{
    public static int Waiting => SpendSteps.Waiting(ObjectDataManager.Instance.listAccumulateSpendData, Player.accumulateSpendLocal);

    protected override List<AccumulateSpendData> Steps => ObjectDataManager.Instance.listAccumulateSpendData;
    protected override float Spent => Player.accumulateSpendLocal;
    protected override string Title => "accumulate_spend";
}
