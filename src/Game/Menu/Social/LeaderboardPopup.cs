/*
 * LeaderboardPopups fetches the shared popup and gives it the id of a leaderboard. The popup opens
 * in its loading state, asks the server for the scores, and Fill shows them or the failure when
 * the answer comes. The field board holds the latest request, by which Fill recognises late
 * answers.
 */
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows leaderboards above any window.</summary>
sealed class LeaderboardPopups : ILeaderboardView
{
    public void Show(string leaderboardId) => PopupManager.Instance.Popup<LeaderboardPopup>().Show(leaderboardId);
}

/// <summary>A popup with a leaderboard: the first ten places, and the players whom the player could overtake next.</summary>
sealed class LeaderboardPopup : SharedPopup
{
    LeaderboardView view = null!;
    string board = "";

    protected internal override void Build()
    {
        view = Object.Add<LeaderboardView>(v => v.Build());
        view.Window.CloseButton.Clicked += Back;
    }

    public void Show(string leaderboardId)
    {
        board = leaderboardId;
        view.ShowLoading(board == LeaderboardIdMagager.Instance?.PumkinRank);
        // Must come before the request: without a server Fill runs at once, and it does nothing
        // while the popup is closed.
        Open();
        if (ServerManager.Instance is { } server) server.GetScores(board, Fill);
        else Fill(null);

        void Fill(HighScoresData? data)
        {
            if (leaderboardId != board || !IsOpen) return;         // another leaderboard was opened meanwhile
            if (data == null) view.Fail();
            else view.Show([.. data.dt.Select(Line)]);
        }
    }

    static RankEntry Line(HighScoreData who) => new(who.pl + 1, who.na, UtilityGame.FormatNumber(who.po))
    {
        Line = Text("level_number", who.lv + 1),
        Hero = who.hi,
        IsMine = who.id == GameManager.Instance.currentDataPlayer?.GetPVPId(),
        Id = who.id,
    };
}
