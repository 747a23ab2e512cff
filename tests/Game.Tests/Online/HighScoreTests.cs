/*
 * Checks score lists, friends and stage boards by making the client's calls against the test
 * server. List and Post wrap calls that report through a callback, and Answer turns that into a
 * return value. A test signs in first, then posts and reads the list back. Time is moved by
 * setting now, and another person is played by swapping the id and key of Account.Instance before
 * signing in again.
 */
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Tests.Online;

/// <summary>High score lists and friends.</summary>
public class HighScoreTests : ServerTest
{
    /// <summary>
    /// The null check is silenced, so a missing list fails the test at the first use of its rows.
    /// </summary>
    HighScoresData List(string board) => Answer<HighScoresData?>(done => client.GetScores(board, done))!;
    bool Post(string board, long score) => Answer<bool>(done => client.PostScore(board, score, done));

    [Fact]
    public void Player_is_ranked_among_the_neighbours()
    {
        var id = SignIn();
        Hub.currentDataPlayer!.Level = 90;
        Assert.DoesNotContain(List("score").dt, row => row.id == id);
        // Both posts are accepted, yet the list keeps 20,000: success means that the score was
        // received, not that the row changed.
        Assert.True(Post("score", 20_000) && Post("score", 500));  // a lower score, as after restoring a backup
        var rows = List("score").dt;
        var mine = Assert.Single(rows, row => row.id == id);
        Assert.Equal((20_000, "Madder"), (mine.po, mine.na));
        Assert.InRange(mine.pl, 2000, 2999);
        // Places count from 0. The list holds the first ten, then five neighbours above the
        // player, himself and five below: at place 2500 these are 2495 to 2505. As his place is at
        // least 2000, the two ranges can't overlap.
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, .. Enumerable.Range(mine.pl - 5, 11)], rows.Select(row => row.pl));
        Assert.Equal(rows.OrderByDescending(row => row.po), rows);
        Assert.All(rows, row => Assert.NotEqual("", row.na));

        Post("score", 2_000_000);
        Assert.InRange(List("score").dt.Single(row => row.id == id).pl, 500, 1900);
        long best = List("score").dt[0].po;
        now = now.AddMonths(2);
        Assert.True(List("score").dt[0].po > best);        // simulated players go on
    }

    [Fact]
    public void Only_honest_owners_are_ranked()
    {
        SignIn();
        var player = Hub.dataPlayerCreated;
        Assert.True(Post("score", 10));
        // Each pair breaks one condition and mends it again. The post that succeeds afterwards
        // shows that this condition alone caused the refusal and that the refusal doesn't last.
        foreach (var (set, back) in new (Action, Action)[]
        {
            (() => player.isCheated = true, () => player.isCheated = false),
            (() => player.isLoggedGoogle = false, () => player.isLoggedGoogle = true),
            (() => player.idGoogle = "999999999999", () => player.idGoogle = Account.Instance.id),
        })
        {
            set();
            Assert.False(Post("score", 20));
            back();
            Assert.True(Post("score", 20));
        }
    }

    [Fact]
    public void Player_has_one_row_for_all_heroes()
    {
        var first = SignIn();
        Hub.currentDataPlayer!.Level = 20;
        Post("score", 20_000);
        Hub.CreateHero(1, "Vera");
        Hub.SelectPlayerStartGame(1);
        var second = Hub.currentDataPlayer!.GetPVPId();
        Assert.NotEqual(first, second);
        Post("score", 500);
        // The row carries the id of the hero who posted last but keeps the best score of the
        // account, here 20,000 from the first hero. Single fails if both heroes have a row.
        Assert.Equal((second, 20_000), List("score").dt.Where(row => row.id == first || row.id == second).Select(row => (row.id, row.po)).Single());
    }

    [Fact]
    public void Each_Lantern_Night_has_its_own_list()
    {
        var id = SignIn();
        now = new(2027, 11, 3, 12, 0, 0);
        Post("pumpkins", 700);
        Assert.Equal(700, List("pumpkins").dt.Single(row => row.id == id).po);
        now = new(2028, 3, 1);
        // The result is dropped, as what matters is that 900 doesn't get into the list.
        Post("pumpkins", 900);                             // outside the event
        Assert.DoesNotContain(List("pumpkins").dt, row => row.po == 900);
        Assert.Contains(List("pumpkins").dt, row => row.id == id);  // the last list is still shown
        now = new(2028, 10, 11);
        Assert.DoesNotContain(List("pumpkins").dt, row => row.id == id);
        // The new list has a first row with a score at once, although nobody has posted in this
        // event.
        Assert.InRange(List("pumpkins").dt[0].po, 1, 700);
    }

    [Fact]
    public void Friends_are_met_neighbours_and_all_real_players()
    {
        var id = SignIn();
        HighScoresData Friends() => Answer<HighScoresData?>(client.GetFriends)!;
        Assert.Empty(Friends().dt);
        // Being matched with a rival is enough to make him a friend.
        var (_, rival) = Answer<int, FindMatchingData?>(done => client.FindMatching(id, done));
        var met = Assert.Single(Friends().dt);
        Assert.Equal(rival!.na, met.na);
        var (_, stranger) = Answer<int, string>(client.GetNameRandom);
        var report = DuelReport.Create();
        report.id = id;
        report.na = "Anna";
        report.bc = 1;
        // A reported fight adds the rival named here. The names are sorted before comparing, so
        // their order in the list isn't tested.
        report.rv = stranger;
        Answer<int, bool>(done => client.SendEndBattle(report, done, isNoti: false));
        Assert.Equal(new[] { met.na, stranger }.Order(), Friends().dt.Select(friend => friend.na).Order());

        // Kept to return to the first player after acting as a second one, whose id in the lists
        // is his account id with a 0 appended.
        var own = (Account.Instance.id, Account.Instance.key);
        Account.Instance.id = "123456789012";
        Account.Instance.key = new('y', 32);
        SignIn();
        Assert.True(Post("score", 10));                    // real players come first, whatever their score
        (Account.Instance.id, Account.Instance.key) = own;
        Assert.Equal(id, SignIn());
        // The three are the matched rival, the reported one and the real player, who stands first
        // with just 10 points.
        Assert.Equal(("1234567890120", 3), (Friends().dt[0].id, Friends().dt.Count()));
        Account.Instance.key = new('x', 32);               // friends are private
        Assert.Null(Answer<HighScoresData?>(client.GetFriends));
    }

    [Fact]
    public void Leaderboard_shows_the_hero_of_the_result()
    {
        Hub.LoadPlayerCreated();
        Hub.CreateHero(3, "Woad");
        var id = SignIn();
        const int stageKey = 2_000_007;
        RankResultData Board() =>
            Answer<RankResultData>(done => stage.Service<RankHelper>().GetRankData(new() { type = RankType.Campaign, mapId = stageKey }, done));
        // Four points less than the first row keeps the result close to the top, so that the
        // player is among the rows shown.
        stage.Service<RankHelper>().SentRankPointToServer(RankType.Campaign, Board().users[0].Point - 4, stageKey);
        // Sending takes no callback, so the test waits until no request is pending. Reading the
        // board earlier could miss the result.
        Until(() => stage.Service<Web>().PendingRequests == 0);
        Assert.Equal(3, Board().users.Single(row => row.UserId == id).HeroId);
    }
}
