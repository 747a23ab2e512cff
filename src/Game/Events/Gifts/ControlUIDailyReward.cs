using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The pages of the gift table. Their names are part of the tables.</summary>
public enum EventPlace { StarterGift, AccumulateSpend, LevelUpPackage, LevelUpPackageSkip, GiftCode }

/// <summary>The gift table: a gift each morning, gifts for what was spent, packs that pay with each level, and a place for secret words.</summary>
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
        foreach (var tab in tabs.Values) tab.Join(view, InitNotifications);
        CountToTimeController.EverySecond(this, () => { if (IsOpened && currentTab is { } tab) tabs[tab].Tick(); });
        foreach (var news in (ReadOnlySpan<EventID>)[EventID.SpendMoney, EventID.BuyGrowUpSuccess, EventID.LevelUp])
            this.RegisterListener(news, (_, _) => Refresh());
        this.RegisterListener(EventID.BuyGrowUpSuccess, (_, _) =>
        {
            if (!GrowUp.TakeReached()) PopupManager.Instance.OpenNotification(UtilityGame.BuyPackageComplete);
        });
        this.RegisterListener(EventID.UpdateNotiEvent, (_, _) => { if (IsOpened) InitNotifications(); });
    }

    /// <summary>Who has collected all mornings sees them again when a new day lays them out anew.</summary>
    static bool HasMornings =>
        RemoteConfigValue.Instance.EnableFeatureStarterGift && Hub.dataPlayerCreated.dayCollectR < ObjectDataManager.Instance.listItemDaily.Count;

    /// <summary>A newcomer isn't shown what is for buyers, unless something waits there.</summary>
    static bool IsOffered(EventPlace place) => place switch
    {
        EventPlace.StarterGift => HasMornings,
        EventPlace.GiftCode => true,
        _ => ModeManager.IsAtHome || News(place) != 0,
    };

    public override void OpenPanelOnly()
    {
        InitNotifications();
        Focus(FirstPage());
        view.Window.FirstFocus = currentTab == EventPlace.StarterGift ? view.Object.GetBelow<MorningsPage>(hidden: true)?.Today : null;
        base.OpenPanelOnly();
    }

    /// <summary>Where something can be taken, else where he was.</summary>
    EventPlace FirstPage()
    {
        var offered = Enum.GetValues<EventPlace>().Where(IsOffered).OrderByDescending(place => place == currentTab).ToArray();
        return offered.Where(static place => News(place) > 0).Concat(offered).First();
    }

    void ILocalized.OnLocalize() => Refresh();

    void Refresh()
    {
        if (IsOpened && currentTab is { } tab and not EventPlace.GiftCode) tabs[tab].ShowItem();
    }

    public void Focus(EventPlace tab)
    {
        currentTab = tab;
        if (view.Window.Tabs!.Chosen != (int)tab) view.Window.Tabs.Chosen = (int)tab;      // which leads here again
        else tabs[tab].ShowItem();
    }

    public void InitNotifications()
    {
        foreach (var place in Enum.GetValues<EventPlace>())
            view.ShowTab((int)place, IsOffered(place) || place == currentTab, News(place));
    }

    /// <summary>What waits on a page; below 0 it was never looked at.</summary>
    internal static int News(EventPlace place) => place switch
    {
        EventPlace.StarterGift => HasMornings && !Hub.IsCollectedDailyReward() ? 1 : 0,
        EventPlace.AccumulateSpend => ControlUIEventAccumulateSpend.Waiting,
        EventPlace.LevelUpPackage => GrowUp.News(0),
        EventPlace.LevelUpPackageSkip => GrowUp.News(1),
        _ => 0,
    };
}

/// <summary>Gifts for everything that was ever spent.</summary>
sealed class ControlUIEventAccumulateSpend : SpendTab<SpendPage>
{
    public static int Waiting => SpendSteps.Waiting(ObjectDataManager.Instance.listAccumulateSpendData, Player.accumulateSpendLocal);

    protected override List<AccumulateSpendData> Steps => ObjectDataManager.Instance.listAccumulateSpendData;
    protected override float Spent => Player.accumulateSpendLocal;
    protected override string Title => "accumulate_spend";
}
