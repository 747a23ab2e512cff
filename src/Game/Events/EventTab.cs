using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>What one page of an event's window does: it writes the page, and takes what is clicked there.</summary>
abstract class EventTab
{
    protected EventWindow View { get; private set; } = null!;
    Action changed = null!;

    protected static GameManager Hub => GameManager.Instance;
    protected static DataAccount Account => Hub.dataAccount;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;

    /// <param name="changed">Told when something was taken: dots may have changed.</param>
    public EventTab Join(EventWindow view, Action changed)
    {
        (View, this.changed) = (view, changed);
        return this;
    }

    /// <summary>Brings the page to the front, as things stand now.</summary>
    public abstract void ShowItem();
    /// <summary>A second has passed while it is in front.</summary>
    public virtual void Tick() { }

    protected void TellChange() => changed();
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

    /// <summary>The page was just made.</summary>
    protected abstract void Init(T page);
    /// <summary>Writes it.</summary>
    protected abstract void InitData(T page);

    /// <summary>Something was taken: the page knows, and so do the dots.</summary>
    protected void Renew()
    {
        InitData(Page!);
        TellChange();
    }
}
