using Xunit.Abstractions;

namespace Krelo.Tests;

/// <summary>Somebody who never pays, from his first evening to the last boss, with a restart each day.</summary>
/// <remarks>Every new stage is fought; when he plays an old one for its gold, that is reckoned.</remarks>
public class LongGameTests(ITestOutputHelper output) : IDisposable
{
    const int Longest = 90;

    readonly string folder = Directory.CreateTempSubdirectory("long-game").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void A_patient_player_reaches_the_end_and_loses_nothing_on_the_way()
    {
        using var log = new LogLines();
        var life = new PatientPlayer(folder);
        while (!life.IsAtTheEnd)
        {
            life.LiveADay();
            output.WriteLine(life.Diary);
            Assert.True(life.Days < Longest, $"He is stuck: {life.Diary}");
        }
        output.WriteLine($"{life.Hours:0} hours, {life.Plan.Hours:0} planned; {life.Defeats} defeats, {life.Plan.Defeats} planned");
        Assert.Equal([], log.Errors);
        Assert.InRange(life.Hours / life.Plan.Hours, 0.6, 1.6);
    }
}
