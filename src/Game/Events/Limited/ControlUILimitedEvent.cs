using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Window of the running limited events, with a tab for each. Tabs disappear when their event ends; after the last one the window closes.</summary>
public sealed class ControlUILimitedEvent : AnimatorPanel, IChecksFirst, ILocalized
{
    Dictionary<LimitedEventTab, EventTab> tabs = [];
    LimitedEventView view = null!;

    /// <summary>The tab that was opened last; null if none was.</summary>
    public LimitedEventTab? currentTab { get; private set; }

    protected override void OnCreate()
    {
        view = Object.Add<LimitedEventView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += tab => OpenTab((LimitedEventTab)tab);
        tabs = Enum.GetValues<LimitedEventTab>().ToDictionary(tab => tab, tab => LimitedEvents.Create(tab).Connect(view, CheckNotiTab));
        CountToTimeController.EverySecond(this, Tick);
        this.RegisterListener(EventID.SpendMoney, (_, _) => Refresh());
    }

    /// <summary>Opens the window, at a tab with a reward to claim if there is one. Without a running event, only updates the main menu, which then hides the
    /// way here.</summary>
    public void CheckToOpen()
    {
        currentTab = LimitedEvents.FirstWithReward ?? currentTab;
        if (LimitedEvents.IsAnyOn) Controller?.OpenPopupAndCloseParent(windowType);
        else this.PostEvent(EventID.UpdateNotiEvent);
    }

    public override void OpenPanelOnly()
    {
        ShowTabs();
        if (currentTab is { } tab && LimitedEvents.Left(tab) > TimeSpan.Zero) OpenTab(tab);
        else if (!ClickTabAvaiable())
        {
            this.PostEvent(EventID.UpdateNotiEvent);
            Controller?.CloseToNonePopup();
            return;
        }
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize() => Refresh();

    /// <summary>Refreshes the open page.</summary>
    public void Refresh()
    {
        if (!IsOpened || currentTab is not { } tab) return;
        tabs[tab].ShowItem();
        CheckNotiTab();
    }

    // ---- selecting a tab

    bool ClickTabAvaiable()
    {
        int first = Array.FindIndex(LimitedEvents.Order, tab => LimitedEvents.Left(tab) > TimeSpan.Zero);
        if (first >= 0) OpenTab(LimitedEvents.Order[first]);
        return first >= 0;
    }

    public void OpenTab(LimitedEventTab tab)
    {
        bool isOther = currentTab != tab;
        currentTab = tab;
        if (view.Window.Tabs!.Chosen != (int)tab) view.Window.Tabs.Chosen = (int)tab;      // raises Changed, which calls this method again
        if (isOther || view.OpenPage == null || !IsOpened) tabs[tab].ShowItem();
        ref bool seen = ref LimitedEvents.SeenFlag(tab);
        if (!seen)
        {
            seen = true;
            ManagerFeatureMain.Instance.SaveDataLocalAccount();
            this.PostEvent(EventID.UpdateNotiEvent);
        }
        CheckNotiTab();
    }

    // ---- updated every second

    void Tick()
    {
        if (!IsOpened) return;
        ShowTabs();
        if (currentTab is not { } tab) return;
        if (LimitedEvents.Left(tab) > TimeSpan.Zero) tabs[tab].Tick();
        else
        {
            this.PostEvent(EventID.UpdateNotiEvent);
            if (!ClickTabAvaiable()) Controller?.CloseToNonePopup();
        }
    }

    void ShowTabs()
    {
        foreach (var tab in tabs.Keys) view.ShowTab((int)tab, LimitedEvents.Left(tab), LimitedEvents.DotCount(tab));
    }

    public void CheckNotiTab()
    {
        foreach (var tab in tabs.Keys) view.Window.Tabs!.SetDot((int)tab, LimitedEvents.DotCount(tab));
    }
}
