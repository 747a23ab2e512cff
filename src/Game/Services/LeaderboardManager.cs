/*
 * Sends the all-time scores to the platform's leaderboards through SocialManager, with board ids
 * from a separate component that is created on first access. Post works silently and at most once
 * per instance. The TryShow methods run on a player's request instead: sign in if needed, submit,
 * and open the board when the submission is confirmed, with a notification if either step fails.
 */
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Ids of the leaderboards.</summary>
public abstract class LeaderboardIdMagager : Component
{
    public static LeaderboardIdMagager? Instance => NativeManagers.Get<LeaderboardIdMagager, LeaderboardIdService>(nameof(LeaderboardIdMagager));

    public virtual string ScoreRank { get; set; } = "score";
    public virtual string PumkinRank { get; set; } = "pumpkins";
    public virtual string SurvivalRank { get; set; } = "survival";
}

public sealed class LeaderboardIdService : LeaderboardIdMagager;

/// <summary>Submits the player's scores once per visit to the menu, and shows the leaderboards.</summary>
public sealed class LeaderboardManager : SingletonMono<LeaderboardManager>
{
    bool isPosted;

    static SocialManager Social => SocialManager.Instance;

    public void Post()
    {
        // These checks come before the flag is set, so a call made before the sign-in doesn't use
        // up the one submission and a later call can still send the scores.
        if (isPosted || !Social.IsLogin || LeaderboardIdMagager.Instance is not { } boards)
            return;
        isPosted = true;
        Social.PostScore(boards.ScoreRank, GameCounter.Instance.allTimeCounterData.Score);
        Social.PostScore(boards.PumkinRank, GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore);
    }

    public void TryShowLeaderboardUI() => TryShow(boards => boards.ScoreRank, GameCounter.Instance.allTimeCounterData.Score, "MM_Leaderboard");
    public void TryShowPumkinRank() => TryShow(boards => boards.PumkinRank, GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore);

    /// <summary>Signs in if necessary, submits the score and then shows the leaderboard.</summary>
    static void TryShow(Func<LeaderboardIdMagager, string> leaderboardOf, long score, string? analyticsLabel = null)
    {
        // The score was read by the caller, so a sign-in that takes a while still submits the
        // value from the moment of the request. The board's id is only looked up in Show.
        if (Social.IsLogin) Show();
        else Social.Login(isIn => { if (isIn) Show(); else ShowFailure(); });

        void Show()
        {
            string board = leaderboardOf(LeaderboardIdMagager.Instance!);
            // The board opens in the callback, not right after the call, so that it isn't shown
            // before the score has arrived.
            Social.PostScore(board, score, isThere =>
            {
                if (!isThere) { ShowFailure(); return; }
                Social.ShowLeaderboard(board);
                if (analyticsLabel != null) AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, analyticsLabel);
            });
        }
    }

    static void ShowFailure() => ProfileNeeds.Instance.OpenNotification(UtilityGame.NotiCantOpenLeaderboard);
}
