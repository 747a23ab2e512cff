/*
 * Shows a known board at once, or a waiting note, and replaces it when the server answers.
 */
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the three fastest players of a stage.</summary>
public sealed class RankingPVEOut(RankList list)
{
    const int Places = 3;

    /// <summary>
    /// The stage asked for last. Answers arrive later and are compared with it, so that a late one
    /// can't overwrite the list of another stage.
    /// </summary>
    int key;

    public void GetRankPVE(TypeLevelMap type, int mapId, int stageId)
    {
        int asked = key = MapLevelManager.KeyOf(type, mapId, stageId);
        if (Leaderboards.OfStage(asked) is { } known) Show(known);
        else list.ShowServerStatus(Localize.GetLocalizedString("waiting"), isLoading: true);
        Leaderboards.Request(new() { type = RankType.Campaign, limit = Places, mapId = asked }, NameScene.mainMenu, board =>
        {
            // Stored even if another stage is shown by now, so that a return to this one finds it.
            Leaderboards.Store(asked, board);
            if (asked == key && !list.IsDestroyed) Show(board);         // another stage may be shown by now
        }, () =>
        {
            // After a failure a board that is already known stays visible.
            if (asked == key && !list.IsDestroyed && Leaderboards.OfStage(asked) == null)
                list.ShowServerStatus(Localize.GetLocalizedString("far_end_is_far"), isLoading: false);
        });
    }

    void Show(RankResultData board)
    {
        var me = GameManager.Instance.currentDataPlayer?.GetPVPId();
        // Ranks count from 0 and are shown from 1.
        if (board.users.Count == 0) list.ShowNote(Localize.GetLocalizedString("nobody_yet"));
        else
            list.Show([.. board.users.OrderBy(who => who.Rank)
                .Take(Places)
                .Select(who => new RankEntry(who.Rank + 1, who.Name, Leaderboards.TimeText(who.Point)) { IsMine = who.UserId == me, Id = who.UserId })]);
    }
}
