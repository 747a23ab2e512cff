using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Controls the bank page of the winter event.</summary>
sealed class TabBank : EventTab<SnowBankPage>
{
    protected override void Init(SnowBankPage page) => page.Claim.Clicked += ClaimButton;

    static string Dollars(float amount) => "$" + Numerals.Fraction(amount, "0.##");

    protected override void InitData(SnowBankPage page)
    {
        for (int i = 0; i < SnowBank.Blocks.Count; i++)
        {
            var block = SnowBank.Blocks[i];
            page.ShowBlock(i, SnowBank.HasEnd(block) ? Text("bank_between", Dollars(block.from), Dollars(block.to)) : Text("bill_from", Dollars(block.from)),
                Text("receive_per_money", block.profitPerExchangeRate, block.exchangeRate),
                UtilityGame.FormatNumber(SnowBank.GetRewardByBlock(block, SnowBank.Spent, Player.moneyBankLastReceive)), SnowBank.IsCurrent(block));
        }
        page.ShowSums($"{Text("spent")} {Dollars(SnowBank.Spent)}",
            $"{Text("total:")} {UtilityGame.FormatNumber(SnowBank.GetRewardBySpendMoney(SnowBank.Spent))}", SnowBank.Waiting);
    }

    void ClaimButton()
    {
        if (SnowBank.Empty() is not (> 0 and var pumpkins)) return;
        Stage.Current.Service<Sound>().PlayOnce("snow_shovel");
        EventRewards.GrantAndShow(new() { allItem = [new(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, pumpkins)] }, "winter_bank");
        Refresh();
    }
}
