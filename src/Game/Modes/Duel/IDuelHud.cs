namespace Krelo.Modes;

/// <summary>What the HUD of a duel shows in addition to that of other matches.</summary>
public interface IDuelHud : IMatchHud
{
    /// <summary>Introduces both heroes, then calls <paramref name="onFinishAnim"/> to start the fight.</summary>
    void PlayReadyFight(Action onFinishAnim);
    /// <summary>Shows the share of health that a hero loses because the duel takes long.</summary>
    void ShowTimeTaken(float share, bool isEnemy);
    void UpdateWinLose(DataWinLosePVP data);
    void UpdateWinLoseLadder(bool isWin, int ladderPoint);
}

/// <summary>The result of a duel.</summary>
/// <param name="level">Level of the player, counted from 0.</param>
/// <param name="rewardElo">Elo points won or lost; never negative.</param>
/// <param name="gold">The player's gold before the bets are paid.</param>
/// <param name="currentElo">Elo points of this week, including this duel.</param>
/// <param name="streak">Consecutive wins, including this one.</param>
/// <param name="rewardStreak">Souls paid for the streak.</param>
public sealed record DataWinLosePVP(bool isWin, string name, int level, int rewardElo, long gold, int goldBet, long soul, int soulBet,
    int currentElo, float winRating, int battleCount, int streak, int rewardStreak, int eventCoin) : DataWinLose;
