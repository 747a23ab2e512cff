using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The window of the events that are on now. Those that end while it is open leave it; with the last one it closes.</summary>
public sealed class ControlUILimitedEvent : AnimatorPanel, IChecksFirst, ILocalized
{
    Dictionary<LimitedEventTab, EventTab> tabs = [];
    LimitedEventView view = null!;

    /// <summary>The page that was opened last; null before the first.</summary>
    public LimitedEventTab? currentTab { get; private set; }

    protected override void OnCreate()
    {
        view = Object.Add<LimitedEventView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Window.Tabs!.Changed += tab => OpenTab((LimitedEventTab)tab);
        tabs = Enum.GetValues<LimitedEventTab>().ToDictionary(tab => tab, tab => LimitedEvents.Make(tab).Join(view, CheckNotiTab));
        CountToTimeController.EverySecond(this, Tick);
        this.RegisterListener(EventID.SpendMoney, (_, _) => Refresh());
    }

    /// <summary>At the page that has something to take, if one has. Without an event there is nothing to open, and no way here either.</summary>
    public void CheckToOpen()
    {
        currentTab = LimitedEvents.WithGift ?? currentTab;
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

    /// <summary>Writes the page in front anew.</summary>
    public void Refresh()
    {
        if (!IsOpened || currentTab is not { } tab) return;
        tabs[tab].ShowItem();
        CheckNotiTab();
    }

    // ---- which page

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
        if (view.Window.Tabs!.Chosen != (int)tab) view.Window.Tabs.Chosen = (int)tab;      // which leads here again
        if (isOther || view.Front == null || !IsOpened) tabs[tab].ShowItem();
        ref bool seen = ref LimitedEvents.Seen(tab);
        if (!seen)
        {
            seen = true;
            ManagerFeatureMain.Instance.SaveDataLocalAccount();
            this.PostEvent(EventID.UpdateNotiEvent);
        }
        CheckNotiTab();
    }

    // ---- once a second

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
        foreach (var tab in tabs.Keys) view.ShowTab((int)tab, LimitedEvents.Left(tab), LimitedEvents.News(tab));
    }

    public void CheckNotiTab()
    {
        foreach (var tab in tabs.Keys) view.Window.Tabs!.Mark((int)tab, LimitedEvents.News(tab));
    }
}
