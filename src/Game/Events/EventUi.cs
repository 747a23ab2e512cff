using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Helpers shared by the event pages.</summary>
static class EventUi
{
    /// <summary>Fills a row of rewards and gives all of them the same state.</summary>
    public static void Fill(this RewardRow row, IReadOnlyList<Reward> gifts, RewardState state)
    {
        row.Fill(gifts);
        foreach (var cell in row.Cells) cell.State = state;
    }

    public static RewardState ToRewardState(this GoalState goal) => goal switch
    {
        GoalState.NotReached => RewardState.Plain,
        GoalState.Ready => RewardState.Ready,
        GoalState.Claimed => RewardState.Claimed,
        _ => RewardState.Locked,
    };
}
