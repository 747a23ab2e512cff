using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Stores up to which duel week and Ladder season a hero's rewards were paid. Servers repeat rewards until then. Each server has its own entries,
/// since each counts its own weeks.</summary>
public static class PaidRewards
{
    public const string Week = "PaidWeek", Season = "PaidSeason";

    static Settings Settings => Stage.Current.Service<Settings>();

    static string KeyOf(string what, string hero) => $"{what} {hero} {(ServerManager.Instance is { IsRemote: true } ? Config.Instance.PvpHost : "")}";

    /// <summary>Returns the first week or season that was not paid yet.</summary>
    /// <param name="seen">Default if nothing is stored.</param>
    public static int PaidUntil(string what, string hero, int seen) => Settings.GetInt(KeyOf(what, hero), seen);

    /// <summary>Must be saved together with the reward.</summary>
    public static void SetPaid(string what, string hero, int now) => Settings.SetInt(KeyOf(what, hero), now);
}
