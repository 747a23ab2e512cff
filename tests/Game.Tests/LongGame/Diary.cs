using Krelo.Core;
using Krelo.Profile;

namespace Krelo.Tests.LongGame;

/// <summary>Records what a simulated player did each day, and the income and expenses, as a Markdown table.</summary>
sealed class Diary
{
    static readonly TypeResourcesValue[] coins = [TypeResourcesValue.Gold, TypeResourcesValue.Soul];

    readonly List<string> lines = ["| Day | Hero | Won / lost | New stages | Power | Gold | Cinnabar | Tea left | What else |",
        "|--:|---|---|---|--:|---|---|--:|---|"];
    readonly List<string> otherActions = [];
    readonly List<(string Place, bool IsWon)> firstAttempts = [];
    readonly long[] balances = new long[coins.Length], income = new long[coins.Length], expenses = new long[coins.Length];
    int won, lost;

    /// <summary>Souls spent since the start of the game.</summary>
    public long Spent { get; private set; }

    static long Has(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);

    public void Open()
    {
        Spent = 0;
        for (int i = 0; i < coins.Length; i++) balances[i] = Has(coins[i]);
    }

    /// <summary>Records the changes of the balances since the last call.</summary>
    public void UpdateBalances()
    {
        for (int i = 0; i < coins.Length; i++)
        {
            long now = Has(coins[i]), change = now - balances[i];
            if (change == 0) continue;
            Assert.True(now >= 0, $"He owes {-now} {coins[i]}.");
            balances[i] = now;
            if (change > 0) income[i] += change;
            else expenses[i] -= change;
            if (change < 0 && coins[i] == TypeResourcesValue.Soul) Spent -= change;
        }
    }

    public void CountFight(bool isWon)
    {
        if (isWon) won++;
        else lost++;
    }

    /// <summary>Records an attempt at a stage that hadn't been won before.</summary>
    public void AddAttempt(string place, bool isWon) => firstAttempts.Add((place, isWon));
    /// <summary>Adds an entry to the last column of the day.</summary>
    public void AddAction(string what) => otherActions.Add(what);

    public void Close(int day, string hero, int power, long tea)
    {
        UpdateBalances();
        var stages = string.Join(", ", firstAttempts.Select(row => row.IsWon ? row.Place : $"**{row.Place} lost**"));
        var others = string.Join(", ", otherActions.GroupBy(deed => deed).Select(same => same.Count() > 1 ? $"{same.Count()}x {same.Key}" : same.Key));
        lines.Add($"| {day} | {hero} | {won} / {lost} | {stages} | {power:n0} | {FormatBalance(0)} | {FormatBalance(1)} | {tea} | {others} |");
        (won, lost) = (0, 0);
        firstAttempts.Clear();
        otherActions.Clear();
        Array.Clear(income);
        Array.Clear(expenses);
    }

    string FormatBalance(int coin) => $"+{income[coin]:n0} -{expenses[coin]:n0} = {balances[coin]:n0}";

    public void Add(string line) => lines.Add(line);
    public override string ToString() => string.Join('\n', lines);
}
