using Krelo.Core;
using Krelo.Profile;

namespace Krelo.Tests.LongGame;

/// <summary>Records what a simulated player did each day, and the income and expenses, as a Markdown table.</summary>
sealed class Diary
{
    static readonly TypeResourcesValue[] coins = [TypeResourcesValue.Gold, TypeResourcesValue.Soul];

    readonly List<string> lines = ["| Day | Hero | Won / lost | New stages | Power | Gold | Cinnabar | Tea left | What else |",
        "|--:|---|---|---|--:|---|---|--:|---|"];
    readonly List<string> deeds = [];
    readonly List<(string Place, bool IsWon)> firsts = [];
    readonly long[] held = new long[coins.Length], came = new long[coins.Length], went = new long[coins.Length];
    int won, lost;

    /// <summary>Souls spent since the start of the game.</summary>
    public long Spent { get; private set; }

    static long Has(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);

    public void Open()
    {
        Spent = 0;
        for (int i = 0; i < coins.Length; i++) held[i] = Has(coins[i]);
    }

    /// <summary>Records the changes of the balances since the last call.</summary>
    public void Look()
    {
        for (int i = 0; i < coins.Length; i++)
        {
            long now = Has(coins[i]), change = now - held[i];
            if (change == 0) continue;
            Assert.True(now >= 0, $"He owes {-now} {coins[i]}.");
            held[i] = now;
            if (change > 0) came[i] += change;
            else went[i] -= change;
            if (change < 0 && coins[i] == TypeResourcesValue.Soul) Spent -= change;
        }
    }

    public void Fought(bool isWon)
    {
        if (isWon) won++;
        else lost++;
    }

    /// <summary>Records an attempt at a stage that hadn't been won before.</summary>
    public void Tried(string place, bool isWon) => firsts.Add((place, isWon));
    /// <summary>Adds an entry to the last column of the day.</summary>
    public void Did(string what) => deeds.Add(what);

    public void Close(int day, string hero, int power, long tea)
    {
        Look();
        var stages = string.Join(", ", firsts.Select(row => row.IsWon ? row.Place : $"**{row.Place} lost**"));
        var others = string.Join(", ", deeds.GroupBy(deed => deed).Select(same => same.Count() > 1 ? $"{same.Count()}x {same.Key}" : same.Key));
        lines.Add($"| {day} | {hero} | {won} / {lost} | {stages} | {power:n0} | {Money(0)} | {Money(1)} | {tea} | {others} |");
        (won, lost) = (0, 0);
        firsts.Clear();
        deeds.Clear();
        Array.Clear(came);
        Array.Clear(went);
    }

    string Money(int coin) => $"+{came[coin]:n0} -{went[coin]:n0} = {held[coin]:n0}";

    public void Add(string line) => lines.Add(line);
    public override string ToString() => string.Join('\n', lines);
}
