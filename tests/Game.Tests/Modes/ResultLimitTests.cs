using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;

namespace Krelo.Tests.Modes;

/// <summary>Results that are too low for a loaded leaderboard aren't sent.</summary>
public sealed class ResultLimitTests : IDisposable
{
    const int StageKey = 2_000_007;

    readonly Stage stage = new(new() { Seed = 1 });

    public void Dispose() => stage.Dispose();

    /// <param name="last">Result in the last place; 0 if places are free, and null if the leaderboard wasn't loaded.</param>
    [Theory]
    // seconds that a stage took: fewer are better
    [InlineData(RankType.Campaign, 59, 60, true)]
    [InlineData(RankType.Campaign, 60, 60, false)]
    [InlineData(RankType.Campaign, 61, 60, false)]
    [InlineData(RankType.Campaign, 500, 0, true)]
    [InlineData(RankType.Campaign, 500, null, true)]
    // survived seconds
    [InlineData(RankType.Survival, 61, 60, true)]
    [InlineData(RankType.Survival, 60, 60, false)]
    [InlineData(RankType.Survival, 59, 60, false)]
    [InlineData(RankType.Survival, 1, 0, true)]
    [InlineData(RankType.Survival, 1, null, true)]
    // points
    [InlineData(RankType.TrickMode, 61, 60, true)]
    [InlineData(RankType.TrickMode, 60, 60, false)]
    [InlineData(RankType.TrickMode, 59, 60, false)]
    [InlineData(RankType.TrickMode, 1, 0, true)]
    [InlineData(RankType.TrickMode, 1, null, true)]
    public void Result_is_sent_only_if_it_beats_the_last_place(RankType type, int result, int? last, bool isSent)
    {
        if (last is { } points)
        {
            var board = new RankResultData { minPoint = points };
            if (type == RankType.Campaign) Leaderboards.Store(StageKey, board);
            else if (type == RankType.Survival) Leaderboards.Survival = board;
            else Leaderboards.TrickMode = board;
        }
        var sent = new List<(RankType, int, int)>();
        var helper = stage.Service<RankHelper>();
        helper.isEnable = false;                           // there is no server
        helper.Sent += (type, value, key) => sent.Add((type, value, key));
        int key = type == RankType.Campaign ? StageKey : 0;
        Leaderboards.Send(type, result, key);
        Assert.Equal(isSent ? [(type, result, key)] : [], sent);
    }
}
