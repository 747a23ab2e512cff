namespace Krelo.Tests.LongGame;

/// <summary>Compares simulated players who spend pocket money with one who doesn't. In a class of its own, so that it runs in parallel with <see
/// cref="LongGameTests"/>.</summary>
[Trait("Takes", "long")]
public sealed class PaidLongGameTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("paid-game").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Spending all pocket money and souls on strength, as efficiently as possible, may save a limited number of evenings, but not a month.</summary>
    [Fact]
    public void Spending_money_saves_only_a_limited_number_of_evenings()
    {
        var (evenings, most) = LongGameTests.seeds == null ? (5, 5) : (30, 10);
        SpendingPlan[] purses = [SpendingPlan.NeverPays, SpendingPlan.Gold, SpendingPlan.Shortcuts];
        var lives = Array.ConvertAll(purses, purse =>
            new SimulatedPlayer(Directory.CreateDirectory(Path.Combine(folder, $"{purse}")).FullName, seed: 1, purse));
        var powers = Array.ConvertAll(lives, _ => new List<int>());
        void Live(int i)
        {
            lives[i].PlayDay(LongGameTests.LongEveningMinutes);
            powers[i].Add(lives[i].Power);
        }
        try
        {
            ParallelRuns.Run(lives.Length, i =>
            {
                while (powers[i].Count < evenings) Live(i);
            });
            while (powers[0].Count < evenings + most && powers[0][^1] < powers.Max(power => power[evenings - 1]))
                Live(0);
        }
        finally
        {
            foreach (var life in lives) life.Dispose();
        }
        Assert.All(powers.Skip(1), bought => Assert.InRange(powers[0].FindIndex(power => power >= bought[^1]) + 1 - evenings, 1, most));
    }
}
