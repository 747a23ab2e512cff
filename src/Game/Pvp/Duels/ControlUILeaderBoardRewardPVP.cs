using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>What the places of a week bring.</summary>
public sealed class ControlUILeaderBoardRewardPVP : AnimatorPanel
{
    DuelPrizesView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<DuelPrizesView>(v => v.Build());
        view.Close.Clicked += Close;
    }

    /// <param name="place">Where the player stands, counted from 0; below 0 he has no place.</param>
    public void OnClickLeaderBoardRewardPVP(int place)
    {
        var rows = ObjectDataManager.Instance.managerPvpData.listPrizeRankWeekData;
        view.Show([.. rows.Select(row => (row.minRank, row.maxRank, (IReadOnlyList<Reward>)[.. row.listPrizeResources.Select(Reward.Of)]))],
            place < 0 ? -1 : rows.FindIndex(row => row.minRank <= place + 1 && place + 1 <= row.maxRank));
    }
}
