using Krelo.Balance;
using Xunit.Abstractions;

namespace Krelo.Tests.Ai;

/// <summary>The Blunder at the end of every land, fought by somebody simple who is as strong as the balance wants him.</summary>
/// <remarks>Each once. PLAYERS=6 sends six players with different luck.</remarks>
[Trait("Takes", "long")]
public class BossFightTests(ITestOutputHelper output)
{
    static readonly int players = int.TryParse(Environment.GetEnvironmentVariable("PLAYERS"), out int count) ? count : 1;

    [Fact]
    public void Every_Blunder_is_beaten_in_about_the_time_that_is_planned()
    {
        var fights = new BlunderRun[players * Curve.Maps];
        SideBySide.Run(fights.Length, i =>
        {
            using var fight = fights[i] = new(1 + i / Curve.Maps, i % Curve.Maps);
            fight.Play();
        });
        foreach (var land in fights.GroupBy(fight => fight.Map))
        {
            output.WriteLine($"{land.Key + 1}-15: {land.Average(f => f.Seconds):0} s ({land.Min(f => f.Seconds):0} to {land.Max(f => f.Seconds):0}), planned {land.Average(f => f.Planned):0}; "
                + $"{land.Average(f => f.Health):P0} left, {land.Sum(f => f.Defeats)} defeats");
            Assert.InRange(land.Average(f => f.Seconds / f.Planned), 0.5, 2);
        }
    }
}
