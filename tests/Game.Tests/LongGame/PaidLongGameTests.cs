namespace Krelo.Tests.LongGame;

/// <summary>The long game of those who pay, beside that of somebody who never does: a class of its own, so that nobody waits for the others.</summary>
[Trait("Takes", "long")]
public sealed class PaidLongGameTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("paid-game").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Whoever turns all he has into strength, the pocket money of a fortnight too, and as cleverly as he can, is some evenings ahead of who never pays: not a
    /// month.</summary>
    [Fact]
    public void Nobody_buys_his_way_past_the_game()
    {
        var (evenings, most) = LongGameTests.seeds == null ? (5, 5) : (30, 10);
        Purse[] purses = [Purse.Shut, Purse.Gold, Purse.Shortcuts];
        var lives = Array.ConvertAll(purses, purse => new Regular(Directory.CreateDirectory(Path.Combine(folder, $"{purse}")).FullName, 1, purse));
        var powers = Array.ConvertAll(lives, _ => new List<int>());
        void Live(int i)
        {
            lives[i].Live(LongGameTests.LongEvening);
            powers[i].Add(lives[i].Power);
        }
        try
        {
            SideBySide.Run(lives.Length, i =>
            {
                while (powers[i].Count < evenings) Live(i);
            });
            while (powers[0].Count < evenings + most && powers[0][^1] < powers.Max(power => power[evenings - 1])) Live(0);
        }
        finally
        {
            foreach (var life in lives) life.Dispose();
        }
        Assert.All(powers.Skip(1), bought => Assert.InRange(powers[0].FindIndex(power => power >= bought[^1]) + 1 - evenings, 1, most));
    }
}
