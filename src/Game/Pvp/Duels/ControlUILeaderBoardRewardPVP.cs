using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Lists the rewards of a week of duels by place.</summary>
public sealed class ControlUILeaderBoardRewardPVP : AnimatorPanel
{
    DuelPrizesView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<DuelPrizesView>(v => v.Build());
        view.Close.Clicked += Close;
    }

    /// <param name="place">The player's current place, counted from 0; negative if he has none.</param>
    public void OnClickLeaderBoardRewardPVP(int place)
    {
        var rows = ObjectDataManager.Instance.managerPvpData.listPrizeRankWeekData;
        view.Show([.. rows.Select(row => (row.minRank, row.maxRank, (IReadOnlyList<Reward>)[.. row.listPrizeResources.Select(Reward.Of)]))],
            place < 0 ? -1 : rows.FindIndex(row => row.minRank <= place + 1 && place + 1 <= row.maxRank));
    }
}
