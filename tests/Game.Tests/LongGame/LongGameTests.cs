using Krelo.Balance;
using Krelo.Boot;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.LongGame;

/// <summary>Simulates a player who plays the whole game, an evening each day.</summary>
/// <remarks>By default only for a few evenings. With the environment variable LONG_GAME=1,2,3 a game is played with each of these seeds until the last boss is
/// defeated and all heroes are unlocked, which takes some minutes each. Their diaries are then written beside the test assembly, as long-game-1.md and so
/// on.</remarks>
[Trait("Takes", "long")]
public class LongGameTests : IDisposable
{
    const int FewDays = 5, MostDays = 80;
    internal const float LongEveningMinutes = 40;
    const float EveningMinutes = 25;

    internal static readonly string? seeds = Environment.GetEnvironmentVariable("LONG_GAME");

    readonly string folder = Directory.CreateTempSubdirectory("long-game").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    public static TheoryData<int> Seeds => [.. (seeds ?? "1").Split(',').Select(int.Parse)];

    [Theory, MemberData(nameof(Seeds))]
    public void Player_progresses_every_evening_and_loses_nothing(int seed)
    {
        using var log = new LogLines();
        using var life = new SimulatedPlayer(folder, seed);
        try
        {
            if (seeds == null) while (life.Days < FewDays) life.PlayDay(EveningMinutes);
            else while (!life.HasFinished)
            {
                life.PlayDay(LongEveningMinutes);
                Assert.True(life.Days < MostDays, "He doesn't get any further.");
            }
        }
        finally
        {
            if (seeds != null)
                File.WriteAllText(Path.Combine(AppContext.BaseDirectory, $"long-game-{seed}.md"),
                    string.Join('\n', [life.Diary.ToString(), "", .. life.WinsByPower, "", .. life.Problems, .. log.Errors]));
        }
        Assert.Equal([], log.Errors);
        Assert.Equal([], life.Problems);
        Assert.InRange(life.Farthest.Hours / HoursTo(life.Farthest.Stage), 0.5, 2);
    }

    /// <summary>Hours of play after which the balance expects a player to reach a stage. Assumes one session a day, since daily gifts are worth more to players
    /// with short sessions.</summary>
    static double HoursTo(int stageNumber)
    {
        using var stage = new Stage(new());
        GameParts.Register(stage);
        return new Player(ObjectDataManager.Instance, seed: 1, PlayerSkill.Typical, sessionsPerDay: 1).Until(new(0, stageNumber)).Minutes / 60;
    }
}
