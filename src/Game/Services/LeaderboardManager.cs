using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>The names of the platform's boards.</summary>
public abstract class LeaderboardIdMagager : Component
{
    public static LeaderboardIdMagager? Instance => NativeManagers.Get<LeaderboardIdMagager, LeaderboardIdService>(nameof(LeaderboardIdMagager));

    public virtual string ScoreRank { get; set; } = "score";
    public virtual string PumkinRank { get; set; } = "pumpkins";
    public virtual string SurvivalRank { get; set; } = "survival";
}

public sealed class LeaderboardIdService : LeaderboardIdMagager;

/// <summary>Tells the platform how well the player does, once a visit of the menu, and shows its board.</summary>
public sealed class LeaderboardManager : SingletonMono<LeaderboardManager>
{
    bool isPosted;

    static SocialManager Club => SocialManager.Instance;

    public void Post()
    {
        if (isPosted || !Club.IsLogin || LeaderboardIdMagager.Instance is not { } boards) return;
        isPosted = true;
        Club.PostScore(boards.ScoreRank, GameCounter.Instance.allTimeCounterData.Score);
        Club.PostScore(boards.PumkinRank, GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore);
    }

    /// <summary>The board is shown only to those whose score has got there.</summary>
    public void TryShowLeaderboardUI()
    {
        if (Club.IsLogin) Show();
        else Club.Login(isIn => { if (isIn) Show(); else Refuse(); });
    }

    static void Show() => Club.PostScore(LeaderboardIdMagager.Instance!.ScoreRank, GameCounter.Instance.allTimeCounterData.Score, isThere =>
    {
        if (!isThere) { Refuse(); return; }
        Club.ShowLeaderboard(LeaderboardIdMagager.Instance!.ScoreRank);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, "MM_Leaderboard");
    });

    static void Refuse() => Neighbours.Now.OpenNotification(UtilityGame.NotiCantOpenLeaderboard);
}
