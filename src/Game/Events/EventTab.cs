using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Controller of a page in an event window: fills the page and handles its buttons.</summary>
abstract class EventTab
{
    protected EventWindow View { get; private set; } = null!;
    Action changed = null!;

    protected static GameManager Hub => GameManager.Instance;
    protected static DataAccount Account => Hub.dataAccount;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;

    /// <param name="changed">Called after a reward was claimed, since the red dots may have changed.</param>
    public EventTab Connect(EventWindow view, Action changed)
    {
        View = view;
        this.changed = changed;
        return this;
    }

    /// <summary>Opens the page with current data.</summary>
    public abstract void ShowItem();
    /// <summary>Called every second while the page is open.</summary>
    public virtual void Tick() { }

    protected void RaiseChanged() => changed();
}

abstract class EventTab<T> : EventTab where T : EventPage, new()
{
    protected T? Page { get; private set; }

    public override void ShowItem() => View.Open<T>(page =>
    {
        if (Page == null)
        {
            Page = page;
            Init(page);
        }
        InitData(page);
    });

    /// <summary>Called once, after the page was created.</summary>
    protected abstract void Init(T page);
    /// <summary>Fills the page with current data.</summary>
    protected abstract void InitData(T page);

    /// <summary>Refreshes the page and the red dots after a reward was claimed.</summary>
    protected void Refresh()
    {
        InitData(Page!);
        RaiseChanged();
    }
}
