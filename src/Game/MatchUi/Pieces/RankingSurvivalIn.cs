/*
 * Places the running survival match among the times of the other players. GetRankSurvival requests
 * the board and passes it to FillTopUserData, which separates the player's own entry from the
 * others and works out his starting place. UpdatePositionPanelRank then moves that place up as the
 * time grows, and has no effect until a board has been stored in listData. The rows are rewritten
 * when the place changes, while the time in the player's row is set at each update.
 */
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Compares the running survival match with the leaderboard, and shows the player's place on it.</summary>
public sealed class RankingSurvivalIn(RankSigns signs)
{
    List<RankMapData> others = [];
    RankResultData? listData;
    int myPointInRank, shown = -1;

    static GameManager Hub => GameManager.Instance;
    static DataPlayer? Me => Hub.currentDataPlayer;
    static string myName => Me?.ShownName ?? "";

    /// <summary>The player's place, counted from 0.</summary>
    public int currentRank { get; private set; }
    /// <summary>The time, in seconds, that the player must exceed to move up.</summary>
    public int NextRankPoint => currentRank > 0 && currentRank <= others.Count ? others[currentRank - 1].Point : int.MaxValue;

    public void GetRankSurvival()
    {
        signs.Object.Hide();
        if (!Hub.dataPlayerCreated.isLoggedGoogle) return;
        Leaderboards.Request(new() { type = RankType.Survival, limit = RankSigns.Lines }, NameScene.gameplayServivalMode, board =>
        {
            if (!signs.IsDestroyed) FillTopUserData(board);
        }, () => { });
    }

    public void FillTopUserData(RankResultData board)
    {
        Leaderboards.Survival = listData = board;
        var id = Me?.GetPVPId();
        // The player is taken out so that he isn't ranked against himself; ShowRows puts him back
        // at currentRank.
        others = [.. board.users.Where(who => who.UserId != id).OrderBy(who => who.Rank)];
        myPointInRank = board.users.Find(who => who.UserId == id)?.Point ?? 0;
        // An equal time stays ahead of him: with others at 90, 60 and 60, his own 60 gives place
        // 3.
        currentRank = others.Count(who => who.Point >= myPointInRank);
        shown = -1;
        signs.Object.Show();
    }

    /// <summary>Called every second.</summary>
    public void UpdatePositionPanelRank(int time)
    {
        if (listData == null) return;
        // With others at 90 and 60 and place 2, a time of 61 leads to place 1. At place 0
        // NextRankPoint is int.MaxValue, which ends the loop.
        int now = Math.Max(time, myPointInRank);
        while (NextRankPoint < now) currentRank--;
        if (currentRank != shown) ShowRows(now);
        if (currentRank >= RankSigns.Lines) return;
        Span<char> text = stackalloc char[16];
        signs.SetTime(currentRank, Leaderboards.TimeText(now, text));
    }

    void ShowRows(int now)
    {
        // After a new board shown is -1, so the first filling plays no rise.
        bool rises = shown >= 0;
        shown = currentRank;
        for (int i = 0; i < RankSigns.Lines; i++)
        {
            bool isMine = i == currentRank;
            // Rows below the player are shifted by one: at place 2, row 3 shows others[2]. Rows
            // past the end get no name and a time of 0.
            var who = isMine ? null : others.ElementAtOrDefault(i > currentRank ? i - 1 : i);
            signs.Show(i, isMine ? myName : who?.Name ?? "", Leaderboards.TimeText(isMine ? now : who?.Point ?? 0), isMine);
        }
        if (rises && currentRank < RankSigns.Lines) signs.Rise(currentRank);
    }

    /// <summary>Sends the result of the match to the leaderboard.</summary>
    [PublicApi] public void SentTimeSurvivalServer(int seconds) => Leaderboards.Send(RankType.Survival, seconds, stage: 0);
}
