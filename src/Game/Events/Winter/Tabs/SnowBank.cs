using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>A bank that pays pumpkins for dollars: the more was spent, the better its rate.</summary>
static class SnowBank
{
    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    public static List<BankData> Blocks => ObjectDataManager.Instance.dataNoelEvent.listBankData;

    public static float Spent => Seasons.InDollars(Player.accumulateSpendLocalEvent);

    /// <summary>Pumpkins that weren't fetched yet.</summary>
    public static int Waiting => Math.Max(0, GetRewardBySpendMoney(Spent) - GetRewardBySpendMoney(Player.moneyBankLastReceive));

    /// <summary>All that so much spending earns, rounded once.</summary>
    public static int GetRewardBySpendMoney(float spend) =>
        (int)Math.Round(Blocks.Where(block => block.from < spend).Sum(block => Earned(block, block.from, spend)));

    /// <summary>What one block still owes for the spending between two sums.</summary>
    public static int GetRewardByBlock(BankData block, float spendNew, float spendOld) =>
        (int)Math.Round(Earned(block, Math.Max(block.from, spendOld), spendNew));

    static double Earned(BankData block, float lower, float upper) =>
        Math.Max(0, (HasEnd(block) ? Math.Min(upper, block.to) : upper) - lower) * (double)block.profitPerExchangeRate / block.exchangeRate;

    public static bool HasEnd(BankData block) => block.to > 0;
    public static bool IsCurrent(BankData block) => Spent >= block.from && (!HasEnd(block) || Spent < block.to);

    /// <summary>Marks everything as fetched, and tells how much that was.</summary>
    public static int Empty()
    {
        int pumpkins = Waiting;
        if (pumpkins > 0) Player.moneyBankLastReceive = Spent;
        return pumpkins;
    }
}
