/*
 * Runs the winter event's window and switches between its pages. OnCreate builds the view, makes
 * one controller for each tab and connects it, then starts the countdown and the listeners. Tab
 * clicks, links on pages and refreshes go through Focus, which fills the chosen page and updates
 * the red dots. The spinning flag lives in the balance display, so while it is set, gains stay
 * hidden, closing is barred and tab changes are refused.
 */
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Pages of the winter event. The names are used in the tables.</summary>
public enum UiTabNoel { Summary, Introduce, AccumulateSpend, Bank, Quest, Spin, Chest, Shop }

/// <summary>Main window of the winter event (First Snow). Can't be closed while the wheel is running.</summary>
public sealed class ControlUIEventNoel : SeasonalEventWindow, ILocalized
{
    Dictionary<UiTabNoel, EventTab> tabs = [];
    WinterView view = null!;

    /// <summary>The animation of the lamp wheel is running.</summary>
    public bool isSpinning { get => view.Window.Balances.HidesGains; set => view.Window.Balances.HidesGains = value; }
    public UiTabNoel currentTab { get; private set; }

    public override bool CanClose => !isSpinning;

    protected override TimeSpan? TimeLeft => Seasons.WinterLeft;
    protected override CountdownSign Countdown => view.Countdown;

    protected override void OnCreate()
    {
        view = Object.Add<WinterView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Tabs.Changed += tab =>
        {
            // During a run the tab bar has already moved to the clicked tab, so it is set back to
            // the page still on show.
            if (!isSpinning) Focus((UiTabNoel)tab);
            else view.Tabs.Chosen = (int)currentTab;
        };
        tabs = new()
        {
            [UiTabNoel.Summary] = new TabSummary(this),
            [UiTabNoel.Introduce] = new TabIntroduce(this),
            [UiTabNoel.AccumulateSpend] = new TabAccumulateSpendEvent(),
            [UiTabNoel.Bank] = new TabBank(),
            [UiTabNoel.Quest] = new TabQuestEvent(),
            [UiTabNoel.Spin] = new TabSpin(this),
            [UiTabNoel.Chest] = new TabChest(),
            [UiTabNoel.Shop] = new TabShopEvent(),
        };
        foreach (var tab in tabs.Values) tab.Connect(view, ShowDots);
        CountToTimeController.EverySecond(this, CountDownTime);
        // Refreshes are skipped while the wheel runs; TabSpin refreshes its own page when the run
        // has ended.
        foreach (var change in (ReadOnlySpan<EventID>)[EventID.SpendMoney, EventID.ChangeEventCoin, EventID.OpenChest])
            this.RegisterListener(change, (_, _) => { if (!isSpinning) Refresh(); });
    }

    public override void OpenPanelOnly()
    {
        // Clears a flag left from an earlier run, which would otherwise block closing and tab
        // changes. Focus is called directly because Refresh does nothing until the window is open.
        isSpinning = false;
        Focus(currentTab);
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize() => Refresh();

    void Refresh()
    {
        if (IsOpened) Focus(currentTab);
    }

    public void Focus(UiTabNoel tab)
    {
        currentTab = tab;
        if (view.Tabs.Chosen != (int)tab) view.Tabs.Chosen = (int)tab;     // raises Changed, which calls this method again
        else tabs[tab].ShowItem();
        ShowDots();
    }

    void ShowDots()
    {
        foreach (var (tab, count) in DotCounts) view.Tabs.SetDot((int)tab, count);
    }

    /// <summary>Values for the red dots of the tabs.</summary>
    internal static IEnumerable<(UiTabNoel Tab, int Count)> DotCounts =>
    [
        (UiTabNoel.AccumulateSpend, TabAccumulateSpendEvent.Waiting), (UiTabNoel.Bank, WinterBank.Waiting > 0 ? 1 : 0), (UiTabNoel.Quest, WinterQuests.Waiting),
        (UiTabNoel.Chest, Math.Min(TabChest.Keys, 99)),
    ];
}
