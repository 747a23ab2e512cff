/*
 * Sends changed achievements to the game service through SocialManager. Sync chooses between a
 * running count and full completion, and Report sends the value. The flag wasChange is cleared
 * only in the confirmation, so an unconfirmed row is sent again at the next synchronization.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Quests;

/// <summary>Reports achievements to the platform's game service. A changed row is reported again until the service has confirmed it.</summary>
public sealed class AchievementServer : Component
{
    const double FullProgress = 100;

    static List<AchievementCsv> Table => ObjectDataManager.Instance.listAchievement;

    public void SyncAllAchievement()
    {
        foreach (var row in Table)
            if (row.wasChange) Sync(row);
    }

    public void SyncUnlockedAchievement() => SyncAllAchievement();

    /// <summary>Reports a claimed reward immediately if the player is logged in.</summary>
    public void AchievementProgress_onProgressComplete()
    {
        if (SocialManager.Instance.IsLogin) SyncUnlockedAchievement();
    }

    public void Sync(AchievementCsv row)
    {
        // Incremental rows report their current step whether claimed or not. The others wait until
        // their reward has been claimed, and then report FullProgress.
        if (row.isIncremental) Incrementing(row);
        else if (row.IsRewarded) Unlocking(row);
    }

    public void Incrementing(AchievementCsv row) => Report(row, row.CurrentStep);
    public void Unlocking(AchievementCsv row) => Report(row, FullProgress);

    void Report(AchievementCsv row, double progress)
    {
        if (row.ServerId != "") SocialManager.Instance.ReportProgress(row.ServerId, progress, isConfirmed => { if (isConfirmed) SyncAchievementSuccess(row); });
    }

    public void SyncAchievementSuccess(AchievementCsv row)
    {
        Log.Info($"Sync success: {row.idString}, {row.ServerId}");
        // Clears the flag on each row with this id, not just on the instance that was reported.
        foreach (var same in Table)
            if (same.id == row.id) same.wasChange = false;
    }

    [PublicApi] public void ShowAchievementUI() => SocialManager.Instance.ShowAchievement();
}
