using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Pvp;

/// <summary>Lists the rewards of all ranks, from the highest down, and marks the player's own.</summary>
public sealed class ControlLadderPrize : Component, ILocalized
{
    public ControlUILadder Ladder { get; set; } = null!;

    protected override void OnEnable() => FillData();
    void ILocalized.OnLocalize() => FillData();

    public void FillData()
    {
        if (!IsActive) return;
        var table = ObjectDataManager.Instance.generalGameData.listRankLadder;
        Get<LadderStepsView>()!.Show([.. table.Select((step, i) => (LadderSteps.NameOf(i), "+" + UtilityGame.FormatNumber(step.rankReward))).Reverse()],
            table.Count - 1 - Ladder.MyRank);
    }
}
