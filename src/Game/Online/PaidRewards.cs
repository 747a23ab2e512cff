using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Up to which week of duels, and which season of the Ladder, a hero has had his prizes. The far end says them again until he has; and as each
/// one counts its own weeks, each has a note of its own.</summary>
public static class PaidRewards
{
    public const string Week = "PaidWeek", Season = "PaidSeason";

    static Settings Settings => Stage.Current.Service<Settings>();

    static string KeyOf(string what, string hero) => $"{what} {hero} {(ServerManager.Instance is { IsRemote: true } ? Config.Instance.PvpHost : "")}";

    /// <param name="seen">What the game remembers of the time before it took such notes.</param>
    public static int PaidUntil(string what, string hero, int seen) => Settings.GetInt(KeyOf(what, hero), seen);

    /// <summary>Stored together with what was paid.</summary>
    public static void SetPaid(string what, string hero, int now) => Settings.SetInt(KeyOf(what, hero), now);
}
