/*
 * Fills the bank page from WinterBank and turns a claim into a grant. Both the sums and the blocks
 * are computed afresh at each refresh, so a claim only has to refresh the page to show them at
 * zero.
 */
using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Controls the bank page of the winter event.</summary>
sealed class TabBank : EventTab<WinterBankPage>
{
    protected override void Init(WinterBankPage page) => page.Claim.Clicked += ClaimButton;

    static string Dollars(float amount) => "$" + Numerals.Decimal(amount, "0.##");

    protected override void InitData(WinterBankPage page)
    {
        for (int i = 0; i < WinterBank.Blocks.Count; i++)
        {
            var block = WinterBank.Blocks[i];
            // Each block is rounded by itself, so the blocks may not add up to the claimable sum:
            // 1.4 and 1.4 show as 1 and 1, but together give 3.
            page.ShowBlock(i, WinterBank.HasEnd(block) ? Text("bank_between", Dollars(block.from), Dollars(block.to)) : Text("bill_from", Dollars(block.from)),
                Text("receive_per_money", block.profitPerExchangeRate, block.exchangeRate),
                UtilityGame.FormatNumber(WinterBank.GetRewardByBlock(block, WinterBank.Spent, Player.moneyBankLastReceive)), WinterBank.IsCurrent(block));
        }
        page.ShowSums($"{Text("spent")} {Dollars(WinterBank.Spent)}",
            $"{Text("total:")} {UtilityGame.FormatNumber(WinterBank.GetRewardBySpendMoney(WinterBank.Spent))}", WinterBank.Waiting);
    }

    void ClaimButton()
    {
        // ClaimAll marks the sum as claimed before it is granted here, so a second click gets 0
        // and stops.
        if (WinterBank.ClaimAll() is not (> 0 and var pumpkins)) return;
        Stage.Current.Service<Sound>().PlayOnce("snow_shovel");
        EventRewards.GrantAndShow(new() { allItem = [new(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, pumpkins)] }, "winter_bank");
        Refresh();
    }
}
