using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Rewards for amounts of money spent. Claimed ones are stored by the row's own key, so that the table can be reordered.</summary>
static class SpendSteps
{
    static Settings Settings => Stage.Current.Service<Settings>();

    public static bool IsRewarded(AccumulateSpendData step) => Settings.GetInt(KeyIsRewarded(step)) == 1;
    static string KeyIsRewarded(AccumulateSpendData step) => UtilityGame.AccumulateSpendRewarded + step.keyRewarded;
    public static void MarkRewarded(AccumulateSpendData step) => Settings.SetInt(KeyIsRewarded(step), 1);
    public static void ClearRewarded(AccumulateSpendData step) => Settings.Remove(KeyIsRewarded(step));

    public static string Money(float amount) => Store.FormatMoney(Store.Instance.IsoCurrencyCode, Math.Round((decimal)amount, 2));

    public static bool CanReward(AccumulateSpendData step, float spent) => !IsRewarded(step) && spent >= step.requireLocal;

    public static int Waiting(List<AccumulateSpendData> steps, float spent) => steps.Count(step => CanReward(step, spent));

    /// <summary>Marks a reward as claimed and grants it, once.</summary>
    /// <param name="title">Text key of the title.</param>
    public static void Claim(AccumulateSpendData step, float spent, string title)
    {
        if (!CanReward(step, spent)) return;
        MarkRewarded(step);
        EventRewards.GrantAndShow(step, title);
        GameManager.Instance.PostEvent(EventID.SpendMoney, 0f);
        AnalyticManager.Instance.LogClaimAccumulateSpent(KeyIsRewarded(step));
    }
}

/// <summary>Base controller of the pages with rewards for money spent.</summary>
abstract class SpendTab<T> : EventTab<T> where T : SpendPage, new()
{
    /// <summary>Index of the displayed reward; -1 selects one automatically.</summary>
    int chosen = -1;

    protected abstract List<AccumulateSpendData> Steps { get; }
    protected abstract float Spent { get; }
    protected abstract string Title { get; }

    MarkState StateOf(int step) => SpendSteps.IsRewarded(Steps[step]) ? MarkState.Claimed
        : Spent >= Steps[step].requireLocal ? MarkState.Ready : MarkState.NotReached;

    /// <summary>Opens the page. The selection is reset if its reward was claimed, or if another one can be claimed.</summary>
    public override void ShowItem()
    {
        if (chosen >= 0 && (StateOf(chosen) == MarkState.Claimed || StateOf(chosen) == MarkState.NotReached && SpendSteps.Waiting(Steps, Spent) > 0))
            chosen = -1;
        base.ShowItem();
    }

    protected override void Init(T page)
    {
        page.Track.Picked += step => CenterIndex(page, step);
        page.Previous.Clicked += () => CenterIndex(page, chosen - 1);
        page.Next.Clicked += () => CenterIndex(page, chosen + 1);
        page.Claim.Clicked += () =>
        {
            SpendSteps.Claim(Steps[chosen], Spent, Title);
            Refresh();
        };
    }

    protected override void InitData(T page)
    {
        page.ShowTotal(SpendSteps.Money(Spent), Spent, [.. Steps.Select(step => (double)step.requireLocal)]);
        for (int i = 0; i < Steps.Count; i++) page.ShowStep(i, EventRewards.IconOf(Steps[i].allItem[0]), SpendSteps.Money(Steps[i].requireLocal), StateOf(i));
        if (Steps.Count > 0)
            CenterIndex(page, chosen >= 0 ? chosen : Enumerable.Range(0, Steps.Count).FirstOrDefault(i => StateOf(i) != MarkState.Claimed, Steps.Count - 1));
    }

    public void CenterIndex(T page, int step)
    {
        chosen = Math.Clamp(step, 0, Steps.Count - 1);
        var row = Steps[chosen];
        var state = StateOf(chosen);
        string about = state switch
        {
            MarkState.NotReached => Text("bill_to_go", SpendSteps.Money(row.requireLocal - Spent)),
            MarkState.Ready => Text("bill_due"),
            _ => Text("bill_settled"),
        };
        page.Choose(chosen, Text("bill_from", SpendSteps.Money(row.requireLocal)), about, EventRewards.RewardsOf(row), state);
    }
}
