using Krelo.Data;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>A fight is over for good. Each mode tells it here, once; counters, quests, achievements and boards learn of it from nobody else.</summary>
public readonly record struct FightEnd(TypeMode Mode, bool IsWin)
{
    /// <summary>What was at stake.</summary>
    public int SoulBet { get; init; }
    public int GoldBet { get; init; }
    /// <summary>For the board of this mode: seconds, or points of the Theatre; and the key of the stage, where each has its own.</summary>
    public (RankType Board, int Value, int Stage)? Score { get; init; }

    public void Tell()
    {
        if (Score is { } score) Boards.Send(score.Board, score.Value, score.Stage);
        if (Mode == TypeMode.SurvivalMode) GameCounter.Instance.TrySaveDailyBestSurvivalTime(Score?.Value ?? 0);
        GameCounter.Instance.CountRow(Mode, IsWin);
        GameCounter.Instance.AddPassBattle(1, Mode, SoulBet, GoldBet);
        if (IsWin) GameCounter.Instance.AddWinBattle(1, Mode, SoulBet, GoldBet);
        else GameManager.Instance.isShowRate = false;      // nobody is asked how he likes it when he has just lost
        if (Mode == TypeMode.RaidMode) ProfileNeeds.Instance.AddValueToQuest(QuestType.PlayRaid, 1, 0);
    }
}
