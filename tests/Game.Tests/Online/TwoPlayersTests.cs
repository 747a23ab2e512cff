/*
 * Plays two accounts against the running server through its web routes and checks that neither
 * one's results, ranks, ladder group, backups or names leak into the other's. Requests go through
 * Ask, which posts a form, runs the stage until the answer is there and reads it into a record.
 * The server keeps its state for the length of a test, so the order of requests matters, and later
 * expectations build on earlier posts. Tests of weeks, seasons and events move the shared clock
 * now before they ask again.
 */
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Two players with consecutive numbers never affect each other's data.</summary>
public class TwoPlayersTests : ServerTest
{
    /// <summary>
    /// The numbers differ only in the last digit. Most routes take the id of a player, which is the
    /// account with "0" appended, such as 1000000000010 for Umber; backups take the account itself.
    /// </summary>
    const string Umber = "100000000001", Sienna = "100000000002";

    public sealed class Reply { public int er, rk, tr, vd; public string dt = "", data = ""; }
    public sealed class Group { public Own pdt = new(); public List<string> ldid = [], lbid = []; }
    public sealed class Own { public int wi, wa, tw, poch, poh; }
    public sealed class Reward { public int lw, lsr; }

    /// <summary>
    /// Adds the server password as "pa" unless the form brings its own, as the gift pass test does
    /// with the console key. The "ow" header differs by player, so who decides as whom the request
    /// is made, independently of the ids in the form. With signed given, the headers the client
    /// makes from that text are sent too.
    /// </summary>
    T Ask<T>(string who, string route, (string Name, string Value)[] form, string? signed = null) where T : class
    {
        var headers = signed == null ? [] : client.GetDataHeader(signed).Select(part => (part.Key, part.Value));
        (string, string)[] invited = form.Any(field => field.Name == "pa") ? form : [.. form, ("pa", server.Secrets.Password)];
        var call = stage.Service<Web>().PostForm(server.Address + route, invited, [("ow", $"the-key-of-player-{who}"), .. headers]);
        // The call completes only while the stage runs, so its text must not be read before this.
        Until(() => call.IsDone);
        return Record.Read<T>(call.Text);
    }

    Reply Ask(string who, string route, (string Name, string Value)[] form, string? signed = null) => Ask<Reply>(who, route, form, signed);

    /// <summary>
    /// Only id and power vary, so a difference in power between the two players can come only from
    /// what each of them sent.
    /// </summary>
    static string HeroOf(string who, int power) => CompressedText.Pack($$"""{"id":"{{who}}0","h":1,"l":60,"w":50,"a":50,"r":50,"po":{{power}}}""");

    static string NameOf(string who) => who == Umber ? "Umber" : "Sienna";

    [Fact]
    public void Each_player_has_own_weekly_rank_and_prize()
    {
        now = new(2027, 3, 8, 0, 5, 0);                    // at the beginning of a week few wins lead the ranking
        // Sienna wins 9 of 9 duels and Umber 9 of 10, which gives the rates 1 and 0.9 expected
        // below. With equal wins, mixed-up data would show in the duels, the points or the rate.
        foreach (var (who, duels, won, points) in new[] { (Umber, 10, 9, 1165), (Sienna, 9, 9, 1180) })
            Assert.Equal(200, Ask(who, "/pvp/battle_end", [("id", who + "0"), ("na", NameOf(who)), ("lel", $"{points}"), ("wel", $"{points}"),
                ("bc", $"{duels}"), ("bw", $"{won}"), ("dt", HeroOf(who, 9000))]).er);
        LeaderBoardData List(string who) => Ask<LeaderBoardData>(who, "/pvp/leaderboard", [("id", who + "0")]);
        // The board may hold other rows, so it is filtered by the two ids. Filtering keeps the
        // order, so this also proves that Sienna is listed before Umber.
        Assert.Equal([("Sienna", 9, 1180, 1f), ("Umber", 10, 1165, 0.9f)],
            List(Umber).l7!.Rows.Where(row => row.id is Umber + "0" or Sienna + "0").Select(row => (row.na, row.bc, row.el, row.wr)));
        Assert.True(List(Sienna).rk < List(Umber).rk);

        now = now.AddDays(7);
        // A paid value of "3" makes the server answer 99999 instead of the rank, while "2" leaves
        // the rank as it was.
        int Last(string who, string paid = "") => Ask(who, "/pvp/last_rank", [("id", who + "0"), ("ss", paid)]).rk;
        var (first, second) = (Last(Sienna), Last(Umber));
        // Both limits are inclusive, hence second - 1: equal ranks must fail.
        Assert.InRange(first, 0, second - 1);
        Assert.InRange(second, first + 1, 5000);
        // Asked again in the opposite order, so a rank that depended on the previous request or
        // was used up by reading would differ.
        Assert.Equal((second, first), (Last(Umber), Last(Sienna)));
        Assert.Equal((99999, second), (Last(Sienna, paid: "3"), Last(Umber, paid: "2")));  // only one of them has reported her prize as paid
    }

    [Fact]
    public void Each_player_has_own_ladder_season()
    {
        void Show(string who, int power) => Assert.Equal(200, Ask(who, "/ladder/update_player_data", [("dt", HeroOf(who, power))]).er);
        (Own Own, int Beaten, int Turns) Stand(string who)
        {
            // The group comes packed inside dt, while the turns left stand beside it in the reply.
            var reply = Ask(who, "/ladder/get_group", [("id", who + "0")]);
            var group = Record.Read<Group>(CompressedText.Unpack(reply.dt, CompressedText.MaxGame)!);
            return (group.pdt, group.ldid.Count, reply.tr);
        }
        void Fight(string who, string rival)
        {
            // The same text is sent as the form field and used for the signed header, so both must
            // come from one variable.
            var report = $"{{\"id\":\"{who}0\",\"did\":\"{rival}\"}}";
            Assert.Equal(200, Ask(who, "/ladder/update_win_lose", [("dt", report)], report).er);
        }
        Reply Paid(string who) => Ask(who, "/ladder/get_reward_ladder", [("id", who + "0")]);

        foreach (var (who, power) in new[] { (Umber, 5000), (Sienna, 3000) })
        {
            Show(who, power);
            Stand(who);
        }
        // Ten different rivals, r201 to r210. Sienna then beats r201 as well, which must count for
        // her although Umber has already beaten him.
        for (int rival = 1; rival <= 10; rival++) Fight(Umber, $"r2{rival:00}");
        Fight(Sienna, "r201");
        // A report without a rival costs a turn but brings no win: of 50 turns Sienna has 48 left
        // after two reports, with one win.
        Fight(Sienna, "");
        Show(Umber, 6000);
        var umber = Stand(Umber);
        var sienna = Stand(Sienna);
        // Ten fights leave 40 of 50 turns, and the rise in power from 5000 to 6000 gives the
        // change of 1000. Sienna's change below stays 0, as she showed her hero only once.
        Assert.Equal((10, 10, 40, 1000, 6000), (umber.Own.wi, umber.Beaten, umber.Turns, umber.Own.poch, umber.Own.poh));
        Assert.Equal((1, 1, 48, 0, 3000), (sienna.Own.wi, sienna.Beaten, sienna.Turns, sienna.Own.poch, sienna.Own.poh));

        now = new(2027, 3, 6, 1, 0, 0);                    // Saturday: next season
        // Only Sienna asks for her group here, so Umber's reward is requested before he has looked
        // at the new season.
        Stand(Sienna);                                     // starts the season for her
        Assert.Equal((10, 2), Record.Read<Reward>(Paid(Umber).dt) is var his ? (his.lw, his.lsr) : default);
        now = now.AddMinutes(11);
        Assert.Equal(404, Paid(Umber).er);                 // the ten minutes start with each player's first request
        // Sienna's request for her group eleven minutes ago did not start her ten minutes; only
        // asking for the reward does.
        Assert.Equal((1, 2), Record.Read<Reward>(Paid(Sienna).dt) is var hers ? (hers.lw, hers.lsr) : default);
        umber = Stand(Umber);
        sienna = Stand(Sienna);
        // The wins of the season start again at 0 with 50 turns, while tw keeps the 10 wins of the
        // last one. Umber gets no mark in wa with his 10 wins, but Sienna does with 1.
        Assert.Equal((0, 0, 10, 50), (umber.Own.wi, umber.Own.wa, umber.Own.tw, umber.Turns));
        Assert.Equal((0, 1, 1, 50), (sienna.Own.wi, sienna.Own.wa, sienna.Own.tw, sienna.Turns));  // a mark for too few wins
        // The second id follows Sienna's in the numbering but has never played, so the server must
        // not find a last season for it.
        Assert.Equal((200, 404), (Ask(Umber, "/ladder/check_on_last_ladder", [("id", Umber + "0")]).er,
            Ask(Umber, "/ladder/check_on_last_ladder", [("id", "1000000000030")]).er));
    }

    /// <summary>Each edition has backups of its own.</summary>
    [Fact]
    public void Each_account_and_edition_has_own_backups()
    {
        static string Game(string words) =>
            CompressedText.Pack($$"""{"listDataSaving":[{{string.Join(',', Enumerable.Repeat($$"""{"key":"a","value":"{{{words}}}"}""", 3))}}]}""");
        // Sends the version before the new one as "vd" and expects the server to answer with the
        // new one, so copies must be kept in order from 1. The "b" before an account belongs to
        // the backup's name and not to the player, so it is cut off for the request.
        void Keep(string account, string edition, int version, string words)
        {
            var copy = Game(words);
            Assert.Equal((200, version), Ask(account.TrimStart('b'), "/backup/backup_data",
                [("id", account), ("dt", copy), ("bv", edition), ("vd", $"{version - 1}"), ("dv", "desk")],
                copy) is var reply ? (reply.er, reply.vd) : default);
        }
        Keep(Sienna, "0", 1, "hers");
        Keep("b" + Umber, "1", 1, "bought");
        // Seven copies in a row for one account; the restore below must give the seventh, while
        // the other two backups stay at version 1.
        for (int copy = 1; copy <= 7; copy++) Keep(Umber, "0", copy, $"his {copy}");
        foreach (var (account, edition, version, words) in new[] { (Umber, "0", 7, "his 7"), (Sienna, "0", 1, "hers"), ("b" + Umber, "1", 1, "bought") })
        {
            var reply = Ask(account.TrimStart('b'), "/backup/restore_data", [("id", account), ("bv", edition)], account);
            Assert.Equal((200, version, Game(words)), (reply.er, reply.vd, reply.dt));
        }
        // Here the form and the signed text name Umber's account but the key is Sienna's, and the
        // server must refuse.
        Assert.Equal(501, Ask(Sienna, "/backup/restore_data", [("id", Umber), ("bv", "0")], Umber).er);
    }

    [Fact]
    public void Each_leaderboard_has_own_results()
    {
        (string Who, int Kind, int Stage, int Points)[] results =
        [
            (Umber, 0, 0, 600), (Sienna, 0, 0, 500), (Umber, 0, 0, 700), (Sienna, 0, 0, 400),
            (Sienna, 1, 0, 1_050_000), (Umber, 2, 2_000_007, 90), (Sienna, 2, 2_000_007, 95), (Umber, 2, 2_000_007, 99), (Sienna, 2, 2_000_008, 80),
        ];
        // Kinds 0 and 2 get repeated results. Kind 0 keeps the highest, so Umber's 600 becomes 700
        // and Sienna's 400 is ignored; kind 2 keeps the lowest, so Umber's 90 stays after 99, and
        // lists the lowest first.
        foreach (var (who, kind, key, points) in results)
            Assert.Equal(200, Ask(who, "/ranking/updateRanking", [("data",
                $$"""{"tr":{{kind}},"id":"{{who}}0","na":"{{NameOf(who)}}","hi":{{(who == Umber ? 1 : 2)}},"lv":{{(who == Umber ? 40 : 60)}},"rp":{{points}},"mp":{{key}}}""")]).er);
        // Umber asks for all boards, since a board must not depend on who reads it.
        string Board(int kind, int key) => string.Join(", ", Record.Read<RankResultData>(Ask(Umber, "/ranking/getRanking",
            [("tr", $"{kind}"), ("sl", "50"), ("mp", $"{key}")]).data).users.Where(row => row.UserId is Umber + "0" or Sienna + "0")
            .Select(row => $"{row.Name} {row.Point} as {row.HeroId} of level {row.Level}"));
        // The key separates boards of one kind: Sienna's 80 on 2000008 must not replace her 95 on
        // 2000007.
        Assert.Equal(["Umber 700 as 1 of level 40, Sienna 500 as 2 of level 60", "Sienna 1050000 as 2 of level 60",
            "Umber 90 as 1 of level 40, Sienna 95 as 2 of level 60", "Sienna 80 as 2 of level 60"],
            new[] { Board(0, 0), Board(1, 0), Board(2, 2_000_007), Board(2, 2_000_008) });

        now = new(2027, 10, 20, 12, 0, 0);                 // during Lantern Night
        foreach (var (who, board, points) in new[] { (Umber, "score", 20_000), (Sienna, "score", 500), (Umber, "pumpkins", 70) })
            Assert.Equal(200, Ask(who, "/ranking/post_score",
                [("id", who + "0"), ("bo", board), ("po", $"{points}"), ("na", NameOf(who)), ("lv", "60"), ("hi", "1")]).er);
        // Keeps only the rows of the player who asks, so a score stored under the wrong id would
        // show up as a missing or additional number.
        long[] Scores(string who, string board) =>
            [.. Ask<HighScoresData>(who, "/ranking/get_scores", [("id", who + "0"), ("bo", board)]).dt.Where(row => row.id == who + "0").Select(row => row.po)];
        Assert.Equal([[20_000], [500], [70], []],
            new[] { Scores(Umber, "score"), Scores(Sienna, "score"), Scores(Umber, "pumpkins"), Scores(Sienna, "pumpkins") });
    }

    [Fact]
    public void Names_and_gift_passes_belong_to_one_player()
    {
        int Rename(string who, string name) => Ask(who, "/pvp/check_require_change_name", [("id", who + "0"), ("na", name)]).er;
        int IsFree(string name) => Ask(Umber, "/pvp/check_name", [("na", name)]).er;
        Assert.Equal((200, 200), (Rename(Umber, "Umber"), Rename(Sienna, "Sienna")));
        // The tuple is evaluated from left to right. Sienna must try "umber" while Umber still
        // holds the name; it is refused because case is ignored. His change to "Ochre" then frees
        // it.
        Assert.Equal((406, 200), (Rename(Sienna, "umber"), Rename(Umber, "Ochre")));
        // Umber is the one asking, and even his own current name counts as taken.
        Assert.Equal((200, 406, 406), (IsFree("Umber"), IsFree("Ochre"), IsFree("Sienna")));

        int Leave(string who) => Ask(who, "/pvp/check_giftcode", [("id", who + "0")]).er;
        // Umber sends the request but names Sienna's id, so the pass must go to her. It lasts for
        // one use: her second attempt below fails.
        Assert.Equal(200, Ask(Umber, "/pvp/unlock_giftcode", [("pa", server.Secrets.ConsoleKey), ("id", Sienna + "0")]).er);
        Assert.NotEqual(200, Leave(Umber));
        Assert.Equal(200, Leave(Sienna));
        Assert.NotEqual(200, Leave(Sienna));
    }
}
