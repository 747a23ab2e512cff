using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    /// <summary>State that is lost when the game ends.</summary>
    sealed class SessionState
    {
        public DateTime? ServerTime;
        public double ReceivedAt, SecondsAhead;
        public bool HaveServerTime, ClickedNews;
        public int LockIos = -1;
        public string CountryCode = "";
    }

    static SessionState ThisSession => Stage.Current.Service<SessionState>();

    /// <summary>The last time received from the server (GMT+0); null if there was none. It doesn't advance; <see cref="serverNow"/> does.</summary>
    public static DateTime? currentTimeServerTimeZoneZero
    {
        get => ThisSession.ServerTime;
        set
        {
            ThisSession.ServerTime = value;
            ThisSession.ReceivedAt = Stage.Current.Clock.RealNow;
            ThisSession.SecondsAhead = 0;
        }
    }

    /// <summary>The server's current time (GMT+0), extrapolated from the last one received; null if there was none.</summary>
    public static DateTime? serverNow
    {
        get
        {
            double passed = Stage.Current.Clock.RealNow - ThisSession.ReceivedAt;
            return ThisSession.ServerTime?.AddSeconds(passed + Math.Max(ThisSession.SecondsAhead - passed * SlowdownShare, 0));
        }
    }

    /// <summary>If our clock is ahead of the server's, it runs slower by this share until both agree, so that time never goes backwards.</summary>
    const double SlowdownShare = 0.1, MaxSecondsAhead = 3600;

    /// <summary>Adjusts the clock to a time received from the server.</summary>
    public static void SyncServerTime(DateTime received)
    {
        double ahead = serverNow is { } known ? (known - received).TotalSeconds : 0;
        currentTimeServerTimeZoneZero = received;
        if (ahead is > 0 and < MaxSecondsAhead) ThisSession.SecondsAhead = ahead;
    }

    /// <summary>Whether the server's time was received since the menu last requested it.</summary>
    public static bool haveTimeServer { get => ThisSession.HaveServerTime && ThisSession.ServerTime != null; set => ThisSession.HaveServerTime = value; }

    /// <summary>Whether the news window was opened since the game started.</summary>
    public static bool IsClickNewFeed { get => ThisSession.ClickedNews; set => ThisSession.ClickedNews = value; }

    [PublicApi] public static int lockIos { get => ThisSession.LockIos; set => ThisSession.LockIos = value; }

    /// <summary>The player's country code; empty until it is known.</summary>
    public static string country_code { get => ThisSession.CountryCode; set => ThisSession.CountryCode = value; }
}
