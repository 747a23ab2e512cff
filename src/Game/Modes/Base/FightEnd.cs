using Krelo.Data;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>The final result of a match. Each mode reports it exactly once; counters, quests, achievements and leaderboards depend on it.</summary>
public readonly record struct FightEnd(TypeMode Mode, bool IsWin)
{
    /// <summary>Souls that were bet on a duel; 0 in other modes.</summary>
    public int SoulBet { get; init; }
    public int GoldBet { get; init; }
    /// <summary>Entry for the mode's leaderboard: seconds, or points in trick mode; and the stage's key on leaderboards of a single stage, else 0.</summary>
    public (RankType Board, int Value, int Stage)? Score { get; init; }

    /// <summary>Updates leaderboards, counters, achievements and quests.</summary>
    public void Report()
    {
        if (Score is { } score) Leaderboards.Send(score.Board, score.Value, score.Stage);
        if (Mode == TypeMode.SurvivalMode) GameCounter.Instance.TrySaveDailyBestSurvivalTime(Score?.Value ?? 0);
        GameCounter.Instance.UpdateWinStreak(Mode, IsWin);
        GameCounter.Instance.AddPassBattle(1, Mode, SoulBet, GoldBet);
        if (IsWin) GameCounter.Instance.AddWinBattle(1, Mode, SoulBet, GoldBet);
        else GameManager.Instance.isShowRate = false;      // don't ask for a rating of the game after a defeat
        if (Mode == TypeMode.RaidMode) ProfileNeeds.Instance.AddValueToQuest(QuestType.PlayRaid, 1, 0);
    }
}
