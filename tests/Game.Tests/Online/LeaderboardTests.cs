/*
 * Checks the leaderboards of stages, where a lower time is better and neighbours fill the board
 * beside the player. Board fetches a board through RankHelper, and Send reports results one after
 * another. The tests then move the field now forward by days to see neighbours answer the player's
 * best time.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;

namespace Krelo.Tests.Online;

/// <summary>Leaderboards of stages on a single-player server.</summary>
public class LeaderboardTests() : ServerTest(isForOne: true)
{
    const int Eighth = 2_000_007;

    RankResultData Board(int key) =>
        Answer<RankResultData>(done => stage.Service<RankHelper>().GetRankData(new() { type = RankType.Campaign, mapId = key }, done));

    /// <summary>
    /// The next result is sent only when the setting with unconfirmed results is empty, so the
    /// server gets them in the given order.
    /// </summary>
    void Send(int key, params int[] results)
    {
        foreach (int seconds in results)
        {
            stage.Service<RankHelper>().SentRankPointToServer(RankType.Campaign, seconds, key);
            Until(() => stage.Service<Settings>().GetText("UnheardResults") == "");
        }
    }

    [Fact]
    public void Leaderboard_keeps_the_best_result_and_neighbours_beat_it_later()
    {
        SignIn();
        var first = Board(Eighth).users;
        Assert.Equal(first.Select(row => (row.Name, row.Point)), Board(Eighth).users.Select(row => (row.Name, row.Point)));
        // Four less than the leader's time takes the first place. Of the results sent next, best +
        // 10 and best + 30 must not replace best, whichever comes first, and neither must the 2.
        int best = first[0].Point - 4;
        Send(Eighth, best + 10, best + 30, best, 2);
        Until(() => Board(Eighth).users.Exists(row => row.Name == "Madder" && row.Point == best));
        var board = Board(Eighth);
        Assert.Equal(board.users.OrderBy(row => row.Point).Select(row => row.Name), board.users.Select(row => row.Name));
        Assert.Equal(first.Select(row => row.Name).Order(), board.users.Where(row => row.Name != "Madder").Select(row => row.Name).Order());
        Assert.Equal([0, 1, 2, 3], board.users.Select(row => row.Rank));
        // After four days a fifth row has joined the three neighbours and the player, and the
        // leader's time is below the player's best.
        now = now.AddDays(4);
        Assert.Equal(5, Board(Eighth).users.Count);
        Assert.True(Board(Eighth).users[0].Point < best);
    }

    [Fact]
    public void Neighbours_beat_the_best_result_not_the_latest()
    {
        SignIn();
        int best = Board(Eighth).users[0].Point - 4;
        // The slower time is sent last; a server that kept the latest result would let neighbours
        // stop above best.
        Send(Eighth, best, best + 30);
        now = now.AddDays(4);
        Assert.True(Board(Eighth).users[0].Point < best);
    }

    [Fact]
    public void Every_stage_starts_with_three_results_of_neighbours()
    {
        SignIn();
        var leads = new HashSet<int>();
        for (int i = 0; i < 15; i++)
        {
            var times = Board(MapLevelManager.KeyOf(TypeLevelMap.Normal, 0, i)).users.ConvertAll(row => row.Point);
            var level = MapLevelManager.Instance.GetDataStageRaw(0, i);
            Assert.Equal(3, times.Distinct().Count());
            Assert.All(times, time => Assert.InRange(time, 0.7 * (level.timeInMap - level.time3Star), 1.15 * (level.timeInMap - level.time3Star)));
            // The runner-up's time as a percentage of the leader's, cut to an integer. At least
            // five different values over 15 stages show that the gaps vary.
            leads.Add(100 * times[1] / times[0]);
        }
        Assert.InRange(leads.Count, 5, 15);
        Assert.All(UtilityGame.listTypeMap, difficulty => Assert.Equal(3, Board(MapLevelManager.KeyOf(difficulty, 5, 14)).users.Count));
        // A key that belongs to no stage gives an empty board rather than an error.
        Assert.Empty(Board(99_999_999).users);
    }
}
