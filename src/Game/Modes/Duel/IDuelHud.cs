namespace Krelo.Modes;

/// <summary>What a duel tells the screen around it, besides what every match tells.</summary>
public interface IDuelHud : IMatchHud
{
    /// <summary>Names both heroes and strikes; then the fight begins.</summary>
    void PlayReadyFight(Action onFinishAnim);
    /// <summary>Time itself has taken a share of somebody's health.</summary>
    void ShowTimeTaken(float share, bool isEnemy);
    void UpdateWinLose(DataWinLosePVP data);
    void UpdateWinLoseLadder(bool isWin, int ladderPoint);
}

/// <summary>What a duel has changed.</summary>
/// <param name="level">Counted from 0.</param>
/// <param name="rewardElo">What it brought, or took.</param>
/// <param name="gold">What was in the purse before the bets were paid.</param>
/// <param name="currentElo">Of this week, with this duel in it.</param>
/// <param name="streak">Wins in a row, this one counted.</param>
/// <param name="rewardStreak">The cinnabar that they pay.</param>
public sealed record DataWinLosePVP(bool isWin, string name, int level, int rewardElo, long gold, int goldBet, long soul, int soulBet,
    int currentElo, float winRating, int battleCount, int streak, int rewardStreak, int eventCoin) : DataWinLose;
