/*
 * Runs real game servers on a temporary folder and talks to them over plain HTTP or a raw socket,
 * to check that one guest can't harm the rest. Most tests call Start, then send forms through Ask,
 * which poses as a numbered player at a chosen sender address and returns the body or the bare
 * status number. Join builds the form that makes such a player known, and it has to be given the
 * same number as Ask. Two tests need no server and look at what Hero.Parse accepts.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Text;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Nobody spoils a server for the others: neither strangers, nor players who want too much, nor its twin.</summary>
public sealed class GreedyTests : IDisposable
{
    /// <summary>
    /// xunit builds a new instance for each test case, so no two cases share this folder. Servers
    /// are held with await using, which stops them before Dispose deletes it.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    readonly HttpClient web = new();

    public void Dispose()
    {
        web.Dispose();
        Directory.Delete(folder, true);
    }

    Task<GameServer> Start() => GameServer.Start(new() { Folder = folder, Facts = Facts.Find(), Public = "https://sagas.example.org" });

    /// <summary>
    /// A failed request comes back as text such as "404" instead of an exception, so a refusal
    /// shows up in a comparison of strings, and tests that don't care about it can drop the result.
    /// </summary>
    async Task<string> Ask(GameServer server, string route, string form, int who = 1, string from = "203.0.113.7")
    {
        using var request = new HttpRequestMessage(HttpMethod.Post,
            server.Address + route) { Content = new StringContent(form, Encoding.UTF8, "application/x-www-form-urlencoded") };
        request.Headers.Add("ow", $"the-key-of-player-number-{who}");
        request.Headers.Add("X-Forwarded-For", from);
        using var reply = await web.SendAsync(request);
        return reply.IsSuccessStatusCode ? await reply.Content.ReadAsStringAsync() : $"{(int)reply.StatusCode}";
    }

    /// <summary>
    /// The digit 0 is appended to the sum as text, not added: who = 7 gives the id 1000000000070.
    /// </summary>
    static string Join(int who) => $"id={100_000_000_000 + who}0&na=Player {who}&vs=1.0.0&pf=0";

    /// <summary>Somebody starts a second one by mistake.</summary>
    [Fact]
    public async Task Two_servers_on_one_folder_answer_everybody()
    {
        await using var one = await Start();
        await using var two = await Start();
        // Sixteen guests ask at the same time, 40 questions one after another each. Their numbers
        // start 100 apart, so guest 3 uses 300 to 339 and no id is asked for twice. Even numbers
        // go to the first server and odd ones to the second, which makes both work on the folder
        // at once.
        await Task.WhenAll(Enumerable.Range(0, 16).Select(async guest =>
        {
            for (int who = guest * 100; who < guest * 100 + 40; who++)
                Assert.Equal("{\"er\":200}", await Ask(who % 2 == 0 ? one : two, "/pvp/valid_join_pvp", Join(who), who, $"203.0.113.{guest}"));
        }));
    }

    /// <summary>A game that is closed hangs up in the middle of a word. Who runs the server reads of refusals, not of that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_leaves_in_the_middle_of_a_question_is_not_refused(bool atOnce)
    {
        // The server may report from several threads, hence a concurrent queue.
        var said = new ConcurrentQueue<string>();
        // The server is disposed at the end of this statement, before the queue is examined, so
        // what it says while stopping is examined too.
        await using (var server = await GameServer.Start(new() { Folder = folder, Facts = Facts.Find(), Say = said.Enqueue }))
            for (int guest = 0; guest < 20; guest++)
            {
                // With atOnce, a linger time of zero makes closing reset the connection. Otherwise
                // it is closed in the normal way.
                using var line = new TcpClient("127.0.0.1", new Uri(server.Address).Port) { LingerState = new(atOnce, 0) };
                line.GetStream().Write("POST /ranking/updateRanking HTTP/1.1\r\nHost: localhost\r\n"u8);
                // The header promises 90 bytes but 3 follow, so the server is still waiting for
                // the body when the line closes.
                line.GetStream().Write("Content-Type: application/x-www-form-urlencoded\r\nContent-Length: 90\r\n\r\nid="u8);
                // The wait grows from 0 to 38 ms, so the line breaks at different moments of the
                // server's work.
                await Task.Delay(guest * 2);
            }
        Assert.DoesNotContain(said, line => line.Contains("for POST"));
    }

    [Fact]
    public async Task A_stranger_pushes_no_report_out_of_the_log()
    {
        await using var server = await Start();
        await Ask(server, "/log/exception", "A fault that matters", from: "203.0.113.8");
        // That is 2.8 million characters from one address. Answers are ignored, because the server
        // is free to refuse some of them.
        for (int report = 0; report < 700; report++) await Ask(server, "/log/exception", new string('x', 4000));
        Assert.Contains("A fault that matters", File.ReadAllText(Path.Combine(folder, "reports.log")));
        // A third address must still get its report in after the flood.
        await Ask(server, "/log/exception", "Another one", from: "203.0.113.9");
        Assert.Contains("Another one", File.ReadAllText(Path.Combine(folder, "reports.log")));
    }

    /// <summary>Anybody can ask for a rival, but only who was invited is one.</summary>
    [Fact]
    public async Task Nobody_meets_a_stranger_who_has_no_password()
    {
        await using var server = await Start();
        var hero = Uri.EscapeDataString(Packed.Pack("{\"h\":1,\"l\":40,\"po\":4000}"));
        foreach (int who in new[] { 1, 2 }) await Ask(server, "/pvp/valid_join_pvp", Join(who), who);
        // An empty password stands for a stranger. The number goes into both the form and the key,
        // so they belong to the same player.
        Task<string> Match(int who, string password = "") => Ask(server, "/pvp/matching", $"{Join(who)}&dt={hero}&pa={password}", who);
        Assert.StartsWith("{\"er\":200", await Match(1));
        Assert.DoesNotContain("Player 1", await Match(2));
        // The same question as before, now with the password. Player 2 still asks without one, so
        // it is the password of the player being offered that counts, not that of the one who
        // asks.
        await Match(1, server.Secrets.Password);
        Assert.Contains("Player 1", await Match(2));
    }

    /// <summary>
    /// The upper bound shows that the name of 60,000 characters was cut, the lower one that a hero
    /// is still written.
    /// </summary>
    [Fact]
    public void A_hero_has_a_name_and_no_book() => Assert.InRange(Hero.Parse($"{{\"n\":\"{new string('x', 60_000)}\"}}")!.Write().Length, 50, 500);

    /// <summary>
    /// Gear is held to the smallest of itself, the level and 149: gear 149 at level 39 becomes 39,
    /// and gear 200 at level 300 becomes 149. The level is left as it came.
    /// </summary>
    [Theory]
    [InlineData(39, 149, 39)]
    [InlineData(39, 20, 20)]
    [InlineData(300, 200, 149)]
    public void A_hero_is_believed_what_he_can_have(int level, int gear, int believed)
    {
        var hero = Hero.Parse($"{{\"h\":1,\"l\":{level},\"w\":{gear},\"a\":{gear},\"r\":{gear},\"v\":{gear}}}")!;
        Assert.Equal((level, believed, believed, believed, believed), (hero.l, hero.w, hero.a, hero.r, hero.v));
    }

    [Theory]
    [InlineData(2_000_000, true)]
    [InlineData(6_005_014, true)]
    [InlineData(2_000_015, false)]
    [InlineData(2_077_000, false)]
    [InlineData(7_000_000, false)]
    [InlineData(0, false)]
    [InlineData(-1, false)]
    public async Task Only_stages_that_exist_have_a_board(int stage, bool exists)
    {
        await using var server = await Start();
        // This id is what Join gives for player 1, whose key Ask sends by default, so a refusal is
        // due to the stage and not to the owner. It arrives as an er code in a successful reply,
        // otherwise Ask would return a bare number.
        var result = $"{{\"tr\":2,\"id\":\"1000000000010\",\"na\":\"Player\",\"rp\":60,\"mp\":{stage}}}";
        Assert.Equal(exists ? "{\"er\":200}" : "{\"er\":404}",
            await Ask(server, "/ranking/updateRanking", $"pa={server.Secrets.Password}&data={Uri.EscapeDataString(result)}"));
    }
}
