/*
 * Drives the ladder routes of a running server over HTTP and checks groups, fights, season
 * changes, rewards and report signatures. Ask posts one form and steps the stage until the reply
 * is there; GroupOf and Fight build on it, and Register signs a player in and reports a hero. A
 * hero must be reported before a group can be fetched, and a group fetched before its rivals can
 * be fought. Two pieces of shared state steer the tests: the field now, which is moved to end
 * seasons, and Account.Instance, which decides as whom the next request is sent.
 */
using System.Text;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Server side of the Ladder.</summary>
public class LadderServerTests : ServerTest
{
    public sealed class Reply { public int er, tr; public string dt = ""; }
    /// <summary>
    /// Record.Read fills these fields from the decompressed reply by name, so the names must match
    /// the server's. ldtu holds people and lbid the ids of bots that fill the remaining places;
    /// ldid grows with each rival beaten, to 40 after forty wins.
    /// </summary>
    public sealed class Group { public List<DataUser> ldtu = []; public Own pdt = new(); public List<string> ldid = [], lbid = []; }
    public sealed class Own { public int wi, rk, wa; }
    public sealed class Reward { public int id, lp, lrr, cr, lw, lsr; }

    /// <summary>
    /// The key of the current account is sent as "ow", so swapping Account.Instance before the call
    /// changes the sender. Signature headers are added only if a signed text is given; requests
    /// without one, such as get_group, carry the key alone.
    /// </summary>
    Reply Ask(string route, (string, string)[] form, string? signed = null)
    {
        var headers = signed == null ? [] : client.GetDataHeader(signed).Select(part => (part.Key, part.Value));
        var call = stage.Service<Web>().PostForm(server.Address + route, form, [("ow", Account.Instance.key), .. headers]);
        Until(() => call.IsDone);
        return Record.Read<Reply>(call.Text);
    }

    /// <summary>
    /// The group arrives compressed inside dt, unlike the reward, which is read from dt directly.
    /// Before a hero is reported the reply has code 502, so call this only after
    /// update_player_data.
    /// </summary>
    Group GroupOf(string id) => Record.Read<Group>(StringCompressor.DecompressString(Ask("/ladder/get_group", [("id", id)]).dt));

    int Fight(string id, string rival)
    {
        // One variable serves as both form value and signed text, because the server refuses a
        // signature made for any other text. An empty rival reports a defeat.
        var report = $"{{\"id\":\"{id}\",\"did\":\"{rival}\"}}";
        return Ask("/ladder/update_win_lose", [("pa", client.configSercurity.password), ("dt", report)], report).er;
    }

    [Fact]
    public void Forty_wins_raise_the_step_and_are_paid_once()
    {
        var id = SignIn();
        Assert.Equal(502, Ask("/ladder/get_group", [("id", id)]).er);  // the hero wasn't reported yet
        var hero = StringCompressor.CompressString(Record.Write(new DataPlayerInGamePlay { id = id, l = 30, po = 5000 }));
        Assert.Equal(200, Ask("/ladder/update_player_data", [("pa", client.configSercurity.password), ("dt", hero)]).er);
        var group = GroupOf(id);
        Assert.Equal(50, group.lbid.Distinct().Count());

        // Forty is the number that raises the step; with 39 wins it stays, as the season table
        // further down shows.
        foreach (var rival in group.lbid.Take(40)) Assert.Equal(200, Fight(id, rival));
        Assert.Equal(200, Fight(id, group.lbid[0]));       // a second win over the same opponent doesn't count
        Assert.Equal(404, Fight(id, "r999"));
        Assert.Equal(200, Fight(id, ""));
        // The group began with 50 rivals. Forty wins and one defeat use up 41, which leaves 9; the
        // repeated win and the unknown rival used none.
        Assert.Equal(9, Ask("/ladder/get_group", [("id", id)]).tr);
        Assert.Equal(group.lbid, GroupOf(id).lbid);
        Assert.Equal((40, 40), (GroupOf(id).pdt.wi, GroupOf(id).ldid.Count));

        now = new(2027, 3, 6, 1, 0, 0);                    // Saturday: next season
        // The rival belongs to the group of the season that has just ended, so a late report gets
        // 401 instead of counting for the new season.
        Assert.Equal(401, Fight(id, group.lbid[45]));
        var paid = Ask("/ladder/get_reward_ladder", [("id", id)]);
        var reward = Record.Read<Reward>(paid.dt);
        // The step went from 0 to 1 with 40 wins. The last value, 2, is the number of the ended
        // season, the same one that is passed as "ss" below.
        Assert.Equal((20, 0, 1, 40, 2), (reward.lp, reward.lrr, reward.cr, reward.lw, reward.lsr));
        Assert.Equal(paid.dt, Ask("/ladder/get_reward_ladder", [("id", id)]).dt);  // repeated, as after a lost response
        now = now.AddMinutes(11);
        Assert.Equal(404, Ask("/ladder/get_reward_ladder", [("id", id)]).er);  // without "ss" it is repeated for ten minutes only
        // Fetching the group in the new season shows the raised step, while the wins start again
        // at 0.
        Assert.Equal((1, 0), (GroupOf(id).pdt.rk, GroupOf(id).pdt.wi));
        Assert.Equal(200, Ask("/ladder/check_on_last_ladder", [("id", id)]).er);
        Assert.Equal(200, Ask("/ladder/get_leaderboard", [("pa", client.configSercurity.password)]).er);
        now = now.AddDays(20);
        Assert.Equal(paid.dt, Ask("/ladder/get_reward_ladder", [("id", id), ("ss", "2")]).dt);  // with "ss" it is repeated until paid
        Assert.Equal(404, Ask("/ladder/get_reward_ladder", [("id", id), ("ss", "3")]).er);
    }

    /// <summary>Expected steps and marks after each season, by its wins. Each season also has one defeat.</summary>
    [Theory]
    [InlineData("40 0 0 0", "1:0 1:1 1:2 0:0")]
    [InlineData("9 10 0 0", "0:1 0:0 0:1 0:2")]
    [InlineData("0 39", "0:1 0:0")]
    public void Three_seasons_with_few_wins_lower_the_step(string wins, string stands)
    {
        var id = SignIn();
        var hero = StringCompressor.CompressString(Record.Write(new DataPlayerInGamePlay { id = id, l = 30, po = 5000 }));
        Ask("/ladder/update_player_data", [("pa", client.configSercurity.password), ("dt", hero)]);
        // Fetching the group enters the player in season 2, so that the bots fought in the first
        // round exist.
        GroupOf(id);
        stage.Clock.Calendar = () => now;                  // otherwise reports count as repeated
        int season = 2;
        var found = new List<string>();
        foreach (int won in wins.Split(' ').Select(int.Parse))
        {
            // Bot ids consist of "r", the season number and a two-digit place: the rivals of
            // season 2 are r201, r202 and so on. The counter must therefore keep in step with the
            // server's season.
            for (int rival = 1; rival <= won; rival++) Assert.Equal(200, Fight(id, $"r{season}{rival:00}"));
            Fight(id, "");
            // Seasons start on Monday, Wednesday and Saturday, three to a week. From Monday, 1
            // March, season 2 gives 0 + 5 days, Saturday the 6th; season 3 gives 7 + 0, Monday the
            // 8th; season 4 gives 7 + 2, Wednesday the 10th.
            now = new DateTime(2027, 3, 1, 1, 0, 0).AddDays(season / 3 * 7 + (season % 3) switch { 0 => 0, 1 => 2, _ => 5 });
            season++;
            // The clock is already in the next season, so this call shows how the last one was
            // settled and also enters the player in the new one. For "40 0 0 0", forty wins give
            // 1:0, two empty seasons add marks up to 1:2, and the third lowers the step and clears
            // the marks, 0:0. Nine wins earn a mark, while ten clear it.
            var own = GroupOf(id).pdt;
            found.Add($"{own.rk}:{own.wa}");
        }
        Assert.Equal(stands, string.Join(' ', found));
    }

    /// <summary>Registers a player's hero on the Ladder; -1 is the player himself.</summary>
    string Register(int player, int level)
    {
        if (player >= 0) { Account.Instance.id = $"1234567890{player}"; Account.Instance.key = $"the-key-of-friend-number-{player}"; }
        var id = SignIn();
        var hero = new DataPlayerInGamePlay { id = id, n = "Friend " + player, l = level, w = level, a = level, r = level, sl = [100, level / 10] };
        // Strength is computed from the finished hero, so this has to follow the initializer that
        // sets level, equipment values and skills.
        hero.po = Hub.GetBattlePoint(hero);
        Assert.Equal(200, Ask("/ladder/update_player_data",
            [("pa", client.configSercurity.password), ("dt", StringCompressor.CompressString(Record.Write(hero)))]).er);
        // Fetching the group is what gives the hero a place on the ladder, where later players can
        // meet it.
        GroupOf(id);
        return id;
    }

    /// <summary>Otherwise nobody among stronger players could win enough fights.</summary>
    [Fact]
    public void Friends_of_any_level_meet_with_equal_strength()
    {
        // Register overwrites the global account, so the player's own is kept here and put back
        // before registering with -1.
        var own = (Account.Instance.id, Account.Instance.key);
        // Thirty friends get levels from 3 * (10 - 8) = 6 to 3 * (39 - 8) = 93, most of them far
        // from the player's 39.
        for (int player = 10; player < 40; player++) Register(player, 3 * (player - 8));
        (Account.Instance.id, Account.Instance.key) = own;
        var group = GroupOf(Register(-1, level: 39));
        Assert.Equal((30, 20), (group.ldtu.Count, group.lbid.Count));
        // Whatever their own level, friends are shown near level 39, and their second skill value
        // is 3, which is 39 / 10. Their names stay their own.
        Assert.All(group.ldtu, friend =>
        {
            Assert.InRange(friend.dt.l, 29, 49);
            Assert.InRange(friend.dt.w, 36, 42);
            Assert.Equal([100, 3], friend.dt.sl);
            Assert.StartsWith("Friend ", friend.dt.n);
        });
    }

    /// <summary>Banned players are replaced by bots, and newcomers by established players.</summary>
    [Fact]
    public void Places_in_a_ladder_group_are_refilled()
    {
        // This is the account that Register(70) uses later, with the same key. Joining on five
        // days beforehand makes it an established player.
        const string Friend = "123456789070";
        var own = (Account.Instance.id, Account.Instance.key);
        Account.Instance.id = Friend;
        Account.Instance.key = "the-key-of-friend-number-70";
        for (int day = 0; day < 5; day++, now = now.AddDays(1))
            Assert.Equal(200,
                Ask("/pvp/valid_join_pvp", [("id", Friend + "0"), ("na", "Umber"), ("vs", "1.0.0"), ("pf", "0"), ("pa", server.Secrets.Password)]).er);
        var others = Enumerable.Range(10, 50).Select(player => Register(player, level: 39)).ToArray();
        (Account.Instance.id, Account.Instance.key) = own;
        var id = Register(-1, level: 39);
        Assert.Equal((50, 0), Counts());
        Assert.Equal(200, Fight(id, others[0]));
        Register(70, level: 39);
        (Account.Instance.id, Account.Instance.key) = own;
        // The group was already full, so Umber can only have taken the place of a newcomer who
        // hadn't been fought.
        Assert.Equal((50, 0), Counts());
        Assert.Contains(GroupOf(id).ldtu, other => other.dt.n == "Umber");
        foreach (var other in others[..10]) Assert.True(Answer<bool>(done => client.SendBanUser(other, done)));
        var (people, neighbours) = Counts();
        // Ten of the registered players are banned. If all were still in the group, 40 people
        // remain; if Umber had replaced one of them, 41.
        Assert.InRange(people, 40, 41);
        Assert.Equal(49, people + neighbours);             // one banned player was beaten
        Assert.Equal(200, Fight(id, GroupOf(id).lbid[^1]));

        (int, int) Counts() => (GroupOf(id).ldtu.Count, GroupOf(id).lbid.Count);
    }

    [Fact]
    public void Signature_is_valid_for_one_text_and_one_time()
    {
        var id = SignIn();
        var hero = StringCompressor.CompressString(Record.Write(new DataPlayerInGamePlay { id = id }));
        Ask("/ladder/update_player_data", [("pa", client.configSercurity.password), ("dt", hero)]);
        var rivals = GroupOf(id).lbid;
        string Report(string rival) => $"{{\"id\":\"{id}\",\"did\":\"{rival}\"}}";
        // These headers are made once, for a win over the first rival, and reused for the sends
        // below. Refused sends must leave no trace in the final count.
        var header = client.GetDataHeader(Report(rivals[0])).Select(part => (part.Key, part.Value)).Append(("ow", Account.Instance.key)).ToArray();
        int Send(string text, (string, string)[] with)
        {
            var call = stage.Service<Web>().PostForm(server.Address + "/ladder/update_win_lose", [("pa", client.configSercurity.password), ("dt", text)], with);
            Until(() => call.IsDone);
            return Record.Read<Reply>(call.Text).er;
        }
        Assert.Equal(501, Send(Report(rivals[1]), header));  // signed for another text
        Assert.Equal(501, Send(Report(rivals[0]), [("ow", Account.Instance.key)]));
        // Each of the three signature headers is altered in turn by a leading "1"; one wrong
        // header is enough for 501.
        foreach (var changed in (string[])["tr", "dt", "hs"])
            Assert.Equal(501, Send(Report(rivals[0]), [.. header.Select(part => part.Item1 == changed ? (changed, "1" + part.Item2) : part)]));
        Assert.Equal(200, Send(Report(""), [.. client.GetDataHeader(Report("")).Select(part => (part.Key, part.Value)), ("ow", Account.Instance.key)]));
        for (int i = 0; i < 3; i++) Assert.Equal(200, Send(Report(rivals[0]), header));
        // 50 rivals minus one defeat and one win make 48: the same signed report sent three times
        // is accepted each time but counted once.
        Assert.Equal(48, Ask("/ladder/get_group", [("id", id)]).tr);
    }

    [Fact]
    public async Task Unreadable_database_is_set_aside()
    {
        var folder = Directory.CreateTempSubdirectory("server").FullName;
        try
        {
            var said = new List<string>();
            await (await GameServer.Start(new() { Folder = folder })).DisposeAsync();
            var path = Path.Combine(folder, "server.db");
            Assert.False(File.Exists(path + "-wal"));      // merged at shutdown
            // This replaces the whole file with a few bytes of text, so nothing in it can be
            // repaired and the server has to begin a new database.
            await File.WriteAllBytesAsync(path, Encoding.UTF8.GetBytes("nonsense, and more of it than a page has"));
            await using (var again = await GameServer.Start(new() { Folder = folder, Log = said.Add })) Assert.NotEqual("", again.Address);
            Assert.True(File.Exists(path + ".broken"));
            Assert.NotEmpty(said);
        }
        finally { Directory.Delete(folder, true); }
    }
}
