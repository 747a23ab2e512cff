using Krelo.Profile;

namespace Krelo.Events;

/// <summary>A live event: its days, what waits in it, its page. Each is one class in Tabs; its record is in the profile, and its days
/// are set by its switch.</summary>
interface ILimitedEvent
{
    /// <summary>The picture on its tab, and the key of its name.</summary>
    (string Icon, string Name) Sign { get; }
    LimitedEventRecord Record { get; }
    /// <summary>Its page was looked at today.</summary>
    ref bool Seen(DataDailyLocal day);
    /// <summary>When no page was chosen, it is looked for after this one; otherwise in the order of the tabs.</summary>
    LimitedEventTab? After => null;

    // ---- what waits

    /// <summary>How many gifts can be taken.</summary>
    int Waiting { get; }
    /// <summary>Without gifts it isn't there, whatever its switch says.</summary>
    bool HasGifts => true;
    /// <summary>There is something to begin, which is news as well.</summary>
    bool IsInviting => false;
    /// <summary>It is worth a card in the street, even if nothing else is on.</summary>
    bool IsWorthACard => true;

    // ---- its days

    /// <summary>Another run takes the place of the last one: what is left of that is paid.</summary>
    void Leave() { }
    /// <summary>It runs anew: the last time is forgotten.</summary>
    /// <param name="isFirst">There was no last time.</param>
    void Begin(bool isFirst);
    /// <summary>Somebody is here while it runs. Told several times a day.</summary>
    void Meet() { }
    /// <summary>A new day, whether it runs or not.</summary>
    void NewDay() { }
    /// <summary>It is over. Told again until it begins anew.</summary>
    void End() { }

    // ---- its page

    EventTab Join(EventWindow view, Action changed);
}
