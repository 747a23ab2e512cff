/*
 * Collects the spending steps still open and the unclaimed pumpkins into one gift, then grants and
 * shows it.
 */
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Grants unclaimed rewards after the winter event, if the player has paid for them.</summary>
static class UnclaimedWinterRewards
{
    public static void PayOut()
    {
        float spent = GameManager.Instance.dataPlayerCreated.accumulateSpendLocalEvent;
        var steps = ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.FindAll(step => SpendSteps.CanReward(step, spent));
        var gift = new ItemGroup { allItem = [.. steps.SelectMany(step => step.allItem)], pu = steps.Sum(step => step.pu) };
        // Marked before the grant, so another call doesn't find these steps again. The gift has
        // already copied their items and sums.
        steps.ForEach(SpendSteps.MarkRewarded);
        if (WinterBank.ClaimAll() is > 0 and var pumpkins) gift.allItem.Add(new(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, pumpkins));
        if (gift.allItem.Count == 0) return;
        EventRewards.Grant(gift);
        EventRewards.Show(gift, "first_snow");
    }
}
