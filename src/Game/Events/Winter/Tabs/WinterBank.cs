using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Logic of the winter event's bank: pays pumpkins for money spent during the event, at rates that rise with the total.</summary>
static class WinterBank
{
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    public static List<BankData> Blocks => ObjectDataManager.Instance.dataNoelEvent.listBankData;

    public static float Spent => Seasons.InDollars(Player.accumulateSpendLocalEvent);

    /// <summary>Number of pumpkins that can be claimed.</summary>
    public static int Waiting => Math.Max(0, GetRewardBySpendMoney(Spent) - GetRewardBySpendMoney(Player.moneyBankLastReceive));

    /// <summary>Pumpkins for a total amount in dollars. Rounded only once, over all ranges.</summary>
    public static int GetRewardBySpendMoney(float spend) =>
        (int)Math.Round(Blocks.Where(block => block.from < spend).Sum(block => Earned(block, block.from, spend)));

    /// <summary>Pumpkins that a range pays for the expenses between two totals.</summary>
    public static int GetRewardByBlock(BankData block, float spendNew, float spendOld) =>
        (int)Math.Round(Earned(block, Math.Max(block.from, spendOld), spendNew));

    static double Earned(BankData block, float lower, float upper) =>
        Math.Max(0, (HasEnd(block) ? Math.Min(upper, block.to) : upper) - lower) * (double)block.profitPerExchangeRate / block.exchangeRate;

    public static bool HasEnd(BankData block) => block.to > 0;
    public static bool IsCurrent(BankData block) => Spent >= block.from && (!HasEnd(block) || Spent < block.to);

    /// <summary>Marks all pumpkins as claimed and returns their number. The caller grants them.</summary>
    public static int ClaimAll()
    {
        int pumpkins = Waiting;
        if (pumpkins > 0) Player.moneyBankLastReceive = Spent;
        return pumpkins;
    }
}
