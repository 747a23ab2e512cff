using Krelo.Data;

namespace Krelo.Profile;

// Money spent: once in the prices of the tables, and once in the player's currency. The latter decides the membership tier.
public sealed partial class GameCounter
{
    const string ProductOfGiftCodes = "com.krelo.tovan.brushkin.sagas.noads";

    static List<AccumulateSpendData> Steps => ObjectDataManager.Instance.listAccumulateSpendData;

    public void AddSpendMoney(float value)
    {
        spentMoneyCounter.SpentMoney = Math.Min(spentMoneyCounter.SpentMoney + value, float.MaxValue);
        SaveSpentMoneyCounter();
    }

    public void AddSpendLocalMoney(float value)
    {
        Hub.dataAccount.firstpurchaseData.IsShow = false;
        if (!Hub.isEndNoelEvent) Hub.dataPlayerCreated.accumulateSpendLocalEvent += value;             // the winter event has its own counter
        SpendLocal(value);
    }

    public void AddSpendLocalMoneyWithGifeCode(float value) => SpendLocal((float)Store.Instance.GetPriceById(ProductOfGiftCodes) * value);

    void SpendLocal(float value)
    {
        Hub.dataPlayerCreated.accumulateSpendLocal += value;
        Hub.SaveDataPlayerCreated();
        this.PostEvent(EventID.SpendMoney, value);
    }

    /// <summary>Loads the total of older versions, which used the prices of the tables, and converts it once to the player's currency.</summary>
    public void LoadSpentMoneyCounterData()
    {
        spentMoneyCounter = Load<SpentMoneyCounter>(KeyAllTimeAllSlotSpentMoneyCounterData) ?? new();
        ConvertLocalMoney(spentMoneyCounter, ref Hub.dataPlayerCreated.accumulateSpendLocal, Steps.Select(step => (step.require, step.requireLocal)));
    }

    [PublicApi] public void LoadSpentMoneyCounterDataEvent()
    {
        spentMoneyCounterEvent = Load<SpentMoneyCounter>(KeyAllTimeAllSlotSpentMoneyCounterDataEvent) ?? new();
        ConvertLocalMoney(spentMoneyCounterEvent, ref Hub.dataPlayerCreated.accumulateSpendLocalEvent,
            ObjectDataManager.Instance.dataNoelEvent.spendDataEvent.Select(step => (step.require, step.requireLocal)));
    }

    static void ConvertLocalMoney(SpentMoneyCounter counter, ref float local, IEnumerable<(float Require, float Local)> steps)
    {
        if (counter.SpentMoney <= 0 || local != 0) return;
        foreach (var (require, worth) in steps.Reverse())
            if (require > 0 && require <= counter.SpentMoney)
            {
                local = counter.SpentMoney / require * worth;
                Hub.SaveDataPlayerCreated();
                return;
            }
    }

    /// <summary>Number of spending levels that the player has reached.</summary>
    public int GetAccumulateSpentLevel() => GetAccumulateSpentLevel(Hub.dataPlayerCreated.accumulateSpendLocal);
    public int GetAccumulateSpentLevel(float accumulateSpendLocal) => Steps.FindLastIndex(step => step.requireLocal <= accumulateSpendLocal) + 1;

    // ---- the members' shop

    public void AddBuyItemPremiumUserData(int id)
    {
        buyItemPremiumUserData.listId.Add(id);
        SaveBuyItemPremiumUserData();
    }

    /// <summary>Whether the offer can still be bought.</summary>
    public bool IsValidBuyItemPremiumUserData(int id) => !buyItemPremiumUserData.listId.Contains(id);

    public void ResetBuyItemPremiumUser()
    {
        buyItemPremiumUserData.Reset();
        SaveBuyItemPremiumUserData();
    }

    [PublicApi] public void AddClaimRollPrize(int id)
    {
        Hub.dataAccount.dataEventWheel.listIdReward.Add(id);
        Hub.SaveDataPlayerCreated();
    }
}
