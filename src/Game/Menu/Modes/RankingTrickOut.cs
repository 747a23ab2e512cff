/*
 * Shows the cached board, or a waiting note if there is none, and replaces it when the server
 * answers. A failed request leaves a cached board in place.
 */
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the first ten places of the leaderboard of trick mode.</summary>
public sealed class RankingTrickOut(RankList list)
{
    /// <summary>
    /// A score packs rounds and time into one number, so that more rounds win and less time breaks
    /// ties: 12,099,400 means 12 rounds and 100,000 - 99,400 = 600 seconds.
    /// </summary>
    const int Places = 10, RoundPoints = 1_000_000, MaxSeconds = 100_000;

    public void GetRank()
    {
        if (Leaderboards.TrickMode is { } known) Show(known);
        else list.ShowServerStatus(Localize.GetLocalizedString("waiting"), isLoading: true);
        Leaderboards.Request(new() { type = RankType.TrickMode, limit = Places }, NameScene.mainMenu, board =>
        {
            // An empty answer is displayed but doesn't overwrite the cache.
            if (board.users.Count > 0) Leaderboards.TrickMode = board;
            // The menu may be gone by the time the answer arrives.
            if (!list.IsDestroyed) Show(board);
        }, () =>
        {
            if (!list.IsDestroyed && Leaderboards.TrickMode == null) list.ShowServerStatus(Localize.GetLocalizedString("far_end_is_far"), isLoading: false);
        });
    }

    void Show(RankResultData board)
    {
        var me = GameManager.Instance.currentDataPlayer?.GetPVPId();
        // Ranks count from zero and are shown from one.
        if (board.users.Count == 0) list.ShowNote(Localize.GetLocalizedString("ranks_word") + "\n" + Localize.GetLocalizedString("nobody_yet"));
        else list.Show([.. board.users.OrderBy(who => who.Rank).Take(Places).Select(who =>
            new RankEntry(who.Rank + 1, who.Name, (who.Point / RoundPoints).ToString(),
                Leaderboards.TimeText(MaxSeconds - who.Point % RoundPoints)) { IsMine = who.UserId == me, Id = who.UserId })]);
    }
}
