using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Progress of the player in one winter event. Each year starts with a new one.</summary>
sealed class WinterProgress
{
    public float spent, fetched;
    public List<int> bought = [], steps = [];
    public WinterQuests.States quests = new();

    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    static List<AccumulateSpendData> Steps => ObjectDataManager.Instance.dataNoelEvent.spendDataEvent;

    /// <summary>Copies the current progress from the profile.</summary>
    public static WinterProgress Current => new()
    {
        spent = Player.accumulateSpendLocalEvent, fetched = Player.moneyBankLastReceive, bought = Player.listNoelShopItemBuyTimes,
        steps = [.. Steps.Where(SpendSteps.IsRewarded).Select(step => step.keyRewarded)], quests = WinterQuests.Progress,
    };

    /// <summary>Writes this progress to the profile.</summary>
    public void Restore()
    {
        Player.accumulateSpendLocalEvent = spent;
        Player.moneyBankLastReceive = fetched;
        Player.listNoelShopItemBuyTimes = bought;
        foreach (var step in Steps)
            if (steps.Contains(step.keyRewarded)) SpendSteps.MarkRewarded(step);
            else SpendSteps.ClearRewarded(step);
        WinterQuests.Replace(quests);
    }
}

/// <summary>Progress of the player in one autumn event.</summary>
sealed class AutumnProgress
{
    public List<int> bought = [];
    public int score;

    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;
    static AllTimeAllSlotCounterData Counters => GameCounter.Instance.allTimeAllSlotCounterData;

    /// <summary>Copies the current progress from the profile.</summary>
    public static AutumnProgress Current => new() { bought = Player.listHaloweenPumkinShopItemBuyTimes, score = Counters.PumkinScore };

    /// <summary>Writes this progress to the profile.</summary>
    public void Restore()
    {
        Player.listHaloweenPumkinShopItemBuyTimes = bought;
        Counters.PumkinScore = score;
    }
}
