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

    static SocialManager Club => SocialManager.Instance;

    public void Post()
    {
        if (isPosted || !Club.IsLogin || LeaderboardIdMagager.Instance is not { } boards) return;
        isPosted = true;
        Club.PostScore(boards.ScoreRank, GameCounter.Instance.allTimeCounterData.Score);
        Club.PostScore(boards.PumkinRank, GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore);
    }

    public void TryShowLeaderboardUI() => TryShow(boards => boards.ScoreRank, GameCounter.Instance.allTimeCounterData.Score, "MM_Leaderboard");
    public void TryShowPumkinRank() => TryShow(boards => boards.PumkinRank, GameCounter.Instance.allTimeAllSlotCounterData.PumkinScore);

    /// <summary>Signs in if necessary, submits the score and then shows the leaderboard.</summary>
    static void TryShow(Func<LeaderboardIdMagager, string> which, long score, string? click = null)
    {
        if (Club.IsLogin) Show();
        else Club.Login(isIn => { if (isIn) Show(); else Refuse(); });

        void Show()
        {
            string board = which(LeaderboardIdMagager.Instance!);
            Club.PostScore(board, score, isThere =>
            {
                if (!isThere) { Refuse(); return; }
                Club.ShowLeaderboard(board);
                if (click != null) AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, click);
            });
        }
    }

    static void Refuse() => ProfileNeeds.Instance.OpenNotification(UtilityGame.NotiCantOpenLeaderboard);
}
