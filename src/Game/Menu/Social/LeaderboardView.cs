/*
 * Lays out the window and its list of ranks, and switches the list between loading, failure and
 * results. Build must run first, since it creates the list.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>A panel with a leaderboard.</summary>
public sealed class LeaderboardView : MenuSheet
{
    const float Wide = 720, High = 560;

    RankList list = null!;

    public void Build()
    {
        Build("ranks_word", Wide, High, Pigment.Ochre);
        // The list is 656 wide and 484 high, which leaves 32 free at the left, right and bottom.
        // Rows of 48 at steps of 55 have gaps of 7.
        list = Window.Put<RankList>("list", new(32, 44, Wide - 64, High - 76), l => (l.RowHeight, l.RowStep) = (48, 55));
        list.SetColumns(("", 170));
        Window.FirstFocus = Window.CloseButton;
    }

    /// <summary>Shows that the leaderboard is being loaded.</summary>
    public void ShowLoading(bool isPumpkins)
    {
        Window.Title.SetTextKey(isPumpkins ? "pumpkin_rank" : "ranks_word");
        list.SetTitle(0, Localize.GetLocalizedString(isPumpkins ? "pumpkin" : "all_time_score"));
        list.ShowServerStatus(UtilityGame.Waiting, isLoading: true);
    }

    public void Fail() => list.ShowServerStatus(Localize.GetLocalizedString("far_end_is_far"), isLoading: false);

    public void Show(IReadOnlyList<RankEntry> lines) => list.Show(lines);
}
