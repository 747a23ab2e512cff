using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    /// <summary>What the game knows while it runs, and forgets when it ends.</summary>
    sealed class Knowledge
    {
        public DateTime? ServerTime;
        public double ToldAt, Ahead;
        public bool HaveServerTime, ClickedNews;
        public int LockIos = -1;
        public string CountryCode = "";
    }

    static Knowledge Now => Stage.Current.Service<Knowledge>();

    /// <summary>The date that the server last told (GMT+0), or null if it never did. It stands still; <see cref="serverNow"/> goes on.</summary>
    public static DateTime? currentTimeServerTimeZoneZero
    {
        get => Now.ServerTime;
        set => (Now.ServerTime, Now.ToldAt, Now.Ahead) = (value, Stage.Current.Clock.RealNow, 0);
    }

    /// <summary>The server's date at this moment (GMT+0), or null if it never told one.</summary>
    public static DateTime? serverNow
    {
        get
        {
            double passed = Stage.Current.Clock.RealNow - Now.ToldAt;
            return Now.ServerTime?.AddSeconds(passed + Math.Max(Now.Ahead - passed * Slower, 0));
        }
    }

    /// <summary>Whoever is ahead of the server goes a little slower until it catches up: no moment comes twice.</summary>
    const double Slower = 0.1, MostAhead = 3600;

    /// <summary>The server tells its time again.</summary>
    public static void SetTimeRight(DateTime told)
    {
        double ahead = serverNow is { } known ? (known - told).TotalSeconds : 0;
        currentTimeServerTimeZoneZero = told;
        if (ahead is > 0 and < MostAhead) Now.Ahead = ahead;
    }

    /// <summary>The server told its time since the menu last asked.</summary>
    public static bool haveTimeServer { get => Now.HaveServerTime && Now.ServerTime != null; set => Now.HaveServerTime = value; }

    /// <summary>The news window was opened since the game started.</summary>
    public static bool IsClickNewFeed { get => Now.ClickedNews; set => Now.ClickedNews = value; }

    [Offered] public static int lockIos { get => Now.LockIos; set => Now.LockIos = value; }

    /// <summary>Where the player lives; empty until it was looked up.</summary>
    public static string country_code { get => Now.CountryCode; set => Now.CountryCode = value; }
}
