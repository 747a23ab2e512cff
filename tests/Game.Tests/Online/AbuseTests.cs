/*
 * Runs real game servers on a temporary folder and sends them the requests of many players,
 * addresses and broken connections. Most tests go through Send, which turns a reply into a short
 * text, so that a test compares either the game's own code in the body or a bare HTTP status.
 * Tests that need to see the log or change the settings start the server themselves, and some
 * write raw bytes to a socket because HttpClient wouldn't send such requests. Server state is kept
 * between the requests of a test, so their order matters.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Limits for clients without the password, for greedy players, and for a second server on the same folder.</summary>
public sealed class AbuseTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test case, so no case sees the players or
    /// logs of another. The servers are disposed at the end of the test method, before Dispose
    /// deletes the folder they use.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    readonly HttpClient web = new();

    public void Dispose()
    {
        web.Dispose();
        Directory.Delete(folder, true);
    }

    Task<GameServer> Start() => GameServer.Start(new() { Folder = folder, PublicAddress = "https://sagas.example.org" });

    /// <summary>
    /// Returns the body if the HTTP status is a success, else only the status as text. So "429" is
    /// a refusal by status, while {"er":406} is an answer of the game with status 200. The key in
    /// the header belongs to the player given by who, and the forwarded address can be varied
    /// independently of him.
    /// </summary>
    async Task<string> Send(GameServer server, string route, string form, int who = 1, string from = "203.0.113.7")
    {
        using var request = new HttpRequestMessage(HttpMethod.Post,
            server.Address + route) { Content = new StringContent(form, Encoding.UTF8, "application/x-www-form-urlencoded") };
        request.Headers.Add("ow", $"the-key-of-player-number-{who}");
        request.Headers.Add("X-Forwarded-For", from);
        using var reply = await web.SendAsync(request);
        return reply.IsSuccessStatusCode ? await reply.Content.ReadAsStringAsync() : $"{(int)reply.StatusCode}";
    }

    /// <summary>
    /// The id is 100000000000 plus the player's number, followed by one more digit: player 1 gets
    /// 1000000000010. Tests that need several heroes of one player change that last digit through
    /// id. The hero is passed without its outer braces, which are added here before packing.
    /// </summary>
    Task<string> Report(GameServer server, int who, string name, string hero, string? id = null) => Send(server, "/pvp/battle_end",
        $"id={id ?? $"{100_000_000_000 + who}0"}&na={name}&lel=1000&wel=1020&bc=1&bw=1&dt={Uri.EscapeDataString(CompressedText.Pack($"{{{hero}}}"))}&pa={server.Secrets.Password}", who);

    /// <summary>
    /// Contains no password. Tests that want the player to be registered append it themselves.
    /// </summary>
    static string Join(int who) => $"id={100_000_000_000 + who}0&na=Player {who}&vs=1.0.0&pf=0";

    [Fact]
    public async Task Two_servers_can_share_a_folder()
    {
        await using var one = await Start();
        await using var two = await Start();
        // Each of the 16 guests has an address of his own and sends 40 joins, fewer than the 60
        // that are accepted from one address below. Even numbers go to one server and odd ones to
        // the other, so both work on the folder at the same time.
        await Task.WhenAll(Enumerable.Range(0, 16).Select(async guest =>
        {
            for (int who = guest * 100; who < guest * 100 + 40; who++)
                Assert.Equal("{\"er\":200}", await Send(who % 2 == 0 ? one : two, "/pvp/valid_join_pvp", Join(who), who, $"203.0.113.{guest}"));
        }));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Disconnected_clients_are_not_logged_as_refused(bool atOnce)
    {
        var said = new ConcurrentQueue<string>();
        // The block disposes the server before the log is searched, so lines written while it
        // shuts down are included.
        await using (var server = await GameServer.Start(new() { Folder = folder, Log = said.Enqueue }))
            for (int guest = 0; guest < 20; guest++)
            {
                // With a linger time of 0, closing resets the connection at once; without it the
                // connection is closed in the normal way. The server sees these two endings
                // differently, so both are tried.
                using var line = new TcpClient("127.0.0.1", new Uri(server.Address).Port) { LingerState = new(atOnce, 0) };
                line.GetStream().Write("POST /ranking/updateRanking HTTP/1.1\r\nHost: localhost\r\n"u8);
                // The header announces 90 bytes but only three follow, so the server is still
                // waiting for the body when the client leaves. The growing delay of 0 to 38 ms
                // lets this happen at different moments of the request.
                line.GetStream().Write("Content-Type: application/x-www-form-urlencoded\r\nContent-Length: 90\r\n\r\nid="u8);
                await Task.Delay(guest * 2);
            }
        Assert.DoesNotContain(said, line => line.Contains("for POST"));
    }

    /// <summary>Thousands of such requests would fill the server's memory.</summary>
    [Fact]
    public async Task Requests_of_disconnected_clients_are_dropped()
    {
        var said = new ConcurrentQueue<string>();
        // Without this option the rest of the test could run inside TrySetResult, on the thread of
        // the log callback, before that thread gets to its wait.
        var busy = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        // Declared before the server and therefore disposed after it, because the log callback
        // waits on it.
        using var open = new ManualResetEventSlim();
        await using var server = await GameServer.Start(new()
        {
            Log = line =>
            {
                said.Enqueue(line);
                busy.TrySetResult();
                // Holds up the server in the middle of the first request, whose wrong password
                // makes it write a line. The requests of the 100 guests pile up behind it, and
                // their clients are gone by the time it continues.
                open.Wait();
            },
        });
        var first = Send(server, "/pvp/write_log_file", "pa=a guess");
        await busy.Task;
        for (int guest = 0; guest < 100; guest++)
        {
            using var line = new TcpClient("127.0.0.1", new Uri(server.Address).Port);
            line.GetStream().Write("GET /pvp/time HTTP/1.1\r\nHost: localhost\r\n\r\n"u8);
            await Task.Delay(5);                           // the request has been read and waits
        }
        await Task.Delay(200);
        open.Set();
        Assert.Equal("{\"er\":501}", await first);
        await Send(server, "/pvp/write_log_file", $"pa={server.Secrets.ConsoleKey}");
        // The two are the requests to write the log file. Had the waiting ones been handled after
        // all, the count would be up to 100 higher.
        Assert.Contains("Asked 2 times, 0 times too often.", said);
    }

    /// <summary>Thousands of such connections would take gigabytes. Only Linux reports the size of the buffers.</summary>
    [Fact]
    public async Task Unread_responses_fill_no_socket_buffers()
    {
        if (!OperatingSystem.IsLinux()) return;
        await using var server = await Start();
        int port = new Uri(server.Address).Port;
        // The client never reads and has a small receive buffer, so the 20 responses soon have
        // nowhere to go and must wait on the server's side.
        using var client = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        await client.ConnectAsync("127.0.0.1", port);
        const string Question = "GET /pages/body.ttf HTTP/1.1\r\nHost: localhost\r\n\r\n";
        await client.SendAsync(Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat(Question, 20))));
        long held = 0;
        // Measures for at least two seconds, so that the buffers have time to fill, and for up to
        // a minute as long as nothing is held. Only the last measurement counts.
        for (var waited = Stopwatch.StartNew(); waited.Elapsed.TotalSeconds < 2 || held == 0 && waited.Elapsed.TotalSeconds < 60; await Task.Delay(50))
            held = File.ReadLines("/proc/net/tcp").Concat(File.ReadLines("/proc/net/tcp6"))
                .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                .Where(line => line[1].EndsWith($":{port:X4}")).Sum(line => Convert.ToInt64(line[4].Split(':')[0], 16));
        // The sum comes from the fifth column of the system's tables, where the hexadecimal number
        // before the colon is the bytes waiting to be sent, for sockets whose local port is the
        // server's. At least 1 proves that responses really were stuck; otherwise the test would
        // pass without testing anything.
        Assert.InRange(held, 1, 64 << 10);
    }

    /// <summary>The number of error lines is limited, so clients must not be able to cause them.</summary>
    [Theory]
    [InlineData("application/x-www-form-urlencoded; charset=utf-7", "id=5")]
    [InlineData("application/x-www-form-urlencoded; charset=nonsense", "id=5")]
    [InlineData("multipart/form-data", "id=5")]
    [InlineData("multipart/form-data; boundary=x", "--x\r\nContent-Disposition: nonsense")]
    [InlineData("multipart/form-data; boundary=x", "--x\r\nContent-Disposition: a\nThe server failed. Run this command\r\n\r\n")]
    public async Task Malformed_forms_are_not_logged_as_errors(string type, string body)
    {
        var said = new ConcurrentQueue<string>();
        await using var server = await GameServer.Start(new() { Folder = folder, Log = said.Enqueue });
        using var content = new ByteArrayContent(Encoding.ASCII.GetBytes(body));
        // The normal way to set this header parses it and would throw for some of these values
        // before anything is sent.
        content.Headers.TryAddWithoutValidation("Content-Type", type);
        using var reply = await web.PostAsync(server.Address + "/pvp/matching", content);
        Assert.InRange((int)reply.StatusCode, 200, 499);
        // One of the bodies contains this word after a line break, so the check also fails if text
        // of the client gets into the log as it stands.
        Assert.DoesNotContain(said, line => line.Contains("failed"));
    }

    [Fact]
    public void Log_entry_is_one_line_of_limited_length()
    {
        var said = new List<string>();
        new ServerSettings { Log = said.Add }.Log("first\nsecond\r\u001b[2K" + new string('x', 100_000));
        // The line break, the carriage return and the escape character each become one space,
        // hence the two spaces before the bracket. What is left of the escape sequence is plain
        // text that a terminal doesn't obey.
        Assert.StartsWith("first second  [2Kx", said[0]);
        Assert.InRange(said[0].Length, 1000, 5000);
    }

    /// <summary>The lines of a minute are limited, but not their length.</summary>
    [Fact]
    public async Task Long_paths_are_not_logged()
    {
        var said = new ConcurrentQueue<string>();
        await using var server = await GameServer.Start(new() { Folder = folder, Log = said.Enqueue });
        foreach (int length in new[] { 1, 8000 })
        {
            using var line = new TcpClient("127.0.0.1", new Uri(server.Address).Port);
            line.GetStream().Write(Encoding.ASCII.GetBytes($"GET /{new string('"', length)} HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n"));
            using var reply = new StreamReader(line.GetStream());
            Assert.StartsWith("HTTP/1.1 4", await reply.ReadLineAsync());
        }
        // Both requests are refused, but only one line may appear for the two of them. Single also
        // fails if nothing was logged.
        Assert.InRange(Assert.Single(said).Length, 1, 1000);
    }

    [Fact]
    public async Task One_address_cannot_fill_the_report_log()
    {
        await using var server = await Start();
        await Send(server, "/log/exception", "A fault that matters", from: "203.0.113.8");
        // 2.8 million characters from one address. The earlier report of another address must
        // survive them, and a later one from a third address must still be written.
        for (int report = 0; report < 700; report++) await Send(server, "/log/exception", new string('x', 4000));
        Assert.Contains("A fault that matters", File.ReadAllText(Path.Combine(folder, "reports.log")));
        await Send(server, "/log/exception", "Another one", from: "203.0.113.9");
        Assert.Contains("Another one", File.ReadAllText(Path.Combine(folder, "reports.log")));
    }

    [Fact]
    public async Task Players_without_the_password_are_never_rivals()
    {
        await using var server = await Start();
        var hero = Uri.EscapeDataString(CompressedText.Pack("{\"h\":1,\"l\":40,\"po\":4000}"));
        foreach (int who in new[] { 1, 2 }) await Send(server, "/pvp/valid_join_pvp", $"{Join(who)}&pa={(who == 1 ? server.Secrets.Password : "")}", who);
        Task<string> Match(int who, string password = "") => Send(server, "/pvp/matching", $"{Join(who)}&dt={hero}&pa={password}", who);
        Assert.StartsWith("{\"er\":200", await Match(1));
        Assert.DoesNotContain("Player 1", await Match(2));
        // Only now does player 1 search with the password. His search without it was answered
        // normally, but didn't make him a rival for player 2, as the check before this line shows.
        await Match(1, server.Secrets.Password);
        Assert.Contains("Player 1", await Match(2));
    }

    /// <summary>Other digits made every search fail that found the player.</summary>
    [Theory]
    [InlineData("６６６６６６６６６６６６０")]
    [InlineData("6666666666660\n")]
    public async Task Only_ascii_digits_are_player_ids(string id)
    {
        await using var server = await Start();
        // The first id has full-width digits, which char.IsDigit accepts. The second ends with a
        // line break, which a pattern ending in $ lets pass. Both must be refused although the
        // password is right.
        Assert.Equal("{\"er\":501}", await Report(server, 1, "Nobody", "\"h\":1,\"l\":40", id: Uri.EscapeDataString(id)));
    }

    /// <summary>SERVER_PUBLIC isn't set.</summary>
    [Fact]
    public async Task Addresses_are_told_apart_behind_an_undeclared_proxy()
    {
        await using var server = await GameServer.Start(new() { Folder = folder });
        Task<string> Come(int who, string from) => Send(server, "/pvp/valid_join_pvp", $"{Join(who)}&pa={server.Secrets.Password}", who, from);
        for (int who = 1; who <= 60; who++) Assert.Equal("{\"er\":200}", await Come(who, "203.0.113.7"));
        Assert.Equal("429", await Come(61, "203.0.113.7"));
        // The same player is accepted from another address right after his refusal, so the limit
        // depends on the address and not on him.
        Assert.Equal("{\"er\":200}", await Come(61, "203.0.113.8"));
    }

    [Fact]
    public async Task Heroes_per_player_are_limited_and_need_the_password()
    {
        await using var server = await Start();
        // The ids differ only in what follows the player's number, and the key is always that of
        // player 1, so these are 30 heroes of one player.
        Task<string> Take(int slot, string password = "") =>
            Send(server, "/pvp/valid_join_pvp", $"id=100000000001{slot}&na=Name {slot}&vs=1.0.0&pf=0&pa={password}");
        // Asks for each name whether it is in use, which 406 confirms. This is needed because
        // joining is answered with 200 even if nothing was registered.
        async Task<int> Taken()
        {
            int taken = 0;
            for (int slot = 1; slot <= 30; slot++)
                if (await Send(server, "/pvp/check_name", $"na=Name {slot}") == "{\"er\":406}") taken++;
            return taken;
        }
        for (int slot = 1; slot <= 30; slot++) await Take(slot);
        Assert.Equal(0, await Taken());
        await Task.Delay(1000);                            // rate limit per second
        for (int slot = 1; slot <= 30; slot++) Assert.Equal("{\"er\":200}", await Take(slot, server.Secrets.Password));
        // All 30 joins were answered with 200, but only 20 of the names are taken.
        Assert.Equal(20, await Taken());
    }

    [Fact]
    public async Task Player_is_registered_with_the_first_request_that_has_the_password()
    {
        await using var server = await Start();
        const string Hero = "\"h\":1,\"l\":40,\"po\":4000";
        async Task<string> Search(int who) => await Send(server, "/pvp/matching",
            $"id={100_000_000_000 + who}0&dt={Uri.EscapeDataString(CompressedText.Pack($"{{{Hero}}}"))}&pa={server.Secrets.Password}", who);
        Assert.Equal("{\"er\":200}", await Send(server, "/pvp/valid_join_pvp", Join(1), 1));
        Assert.StartsWith("{\"er\":200", await Send(server, "/pvp/leaderboard", Join(1), 1));
        Assert.Equal("{\"er\":200,\"rk\":99999}", await Send(server, "/pvp/last_rank", Join(1), 1));
        Assert.Equal("401", await Send(server, "/giftcode/claim", "user_id=100000000001&code=X", 1));  // without an account the claim couldn't be stored
        // This search is the first request with the password and creates the account. The requests
        // before it got friendly answers, but left player 1 without a rank and without the right
        // to claim a code.
        Assert.StartsWith("{\"er\":200", await Search(1));
        Assert.Equal("{\"er\":200}", await Report(server, 1, "Player 1", Hero));
        Assert.Equal("{\"er\":406}", await Send(server, "/pvp/valid_join_pvp", Join(2).Replace("Player 2", "Player 1"), 2));
        // Player 2 sends the id of player 1 with his own key. The id is bound to the key it was
        // registered with, so this is refused with another code than a name in use.
        Assert.Equal("{\"er\":501}", await Send(server, "/pvp/valid_join_pvp", Join(1), 2));
        Assert.Equal("{\"er\":200}", await Send(server, "/pvp/check_require_change_name", Join(1).Replace("Player 1", "Umber"), 1));
        Assert.Equal("{\"er\":406}", await Send(server, "/pvp/check_name", "na=Umber"));
    }

    /// <summary>The reported power is low, but the other values are impossible.</summary>
    [Fact]
    public async Task Rivals_have_only_what_their_level_allows()
    {
        await using var server = await Start();
        const string Usual = "\"h\":1,\"l\":40,\"w\":30,\"a\":30,\"r\":30,\"po\":70000,\"sl\":[0,3]",
            Lie = ",\"e\":1e9,\"al\":[24,10,24,10,24,10,25,99,26,10,27,10],\"sl\":[0,3,500,3,500,3,501,3,700,1000]";
        // Eight heroes of one player stand against a single one of player 2, all with the same
        // power.
        for (int slot = 0; slot < 8; slot++) await Report(server, 1, $"Liar {slot}", Usual + Lie, $"100000000001{slot}");
        await Report(server, 2, "Umber", Usual);
        var hero = Uri.EscapeDataString(CompressedText.Pack($"{{{Usual}}}"));
        var met = new List<Hero>();
        for (int search = 0; search < 4; search++)
        {
            using var rival = JsonDocument.Parse(await Send(server, "/pvp/matching", $"{Join(3)}&dt={hero}&pa={server.Secrets.Password}", 3));
            met.Add(Hero.Read(rival.RootElement.GetProperty("dt").GetString()!)!);
        }
        // Two of four searches find Umber although he has one hero among nine. A player therefore
        // can't crowd out others by registering many heroes.
        Assert.Equal(2, met.Count(rival => rival.n == "Umber"));
        Assert.All(met, rival =>
        {
            Assert.InRange(rival.e, 0, 5645);              // experience needed to leave the level
            Assert.InRange(rival.al.Count, 0, 4);
            // The list alternates between a skill and its level. Skills with the same hundreds
            // exclude each other: 500 and 501 both give 5, so just one of them may remain, and
            // then the number of pairs equals the number of different hundreds.
            Assert.Equal(rival.sl.Count / 2, rival.sl.Where((_, i) => i % 2 == 0).Select(skill => skill / 100).Distinct().Count());
            Assert.InRange(rival.sl.Where((_, i) => i % 2 == 1).Max(), 1, 3);
        });
    }

    [Fact]
    public async Task Ban_hides_everything_until_it_is_lifted()
    {
        await using var server = await Start();
        Task<string> Result(int who, string name) => Send(server, "/ranking/updateRanking",
            $"pa={server.Secrets.Password}&data={Uri.EscapeDataString($"{{\"tr\":0,\"id\":\"{100_000_000_000 + who}0\",\"na\":\"{name}\",\"rp\":{60 * who}}}")}", who);
        Task<string> Console(string route, string who) => Send(server, route, $"pa={server.Secrets.ConsoleKey}&ch=true&id={who}");
        Task<string> Board() => Send(server, "/ranking/getRanking", "tr=0&sl=20", who: 9);
        await Report(server, 1, "Umber", "\"h\":1,\"l\":40");
        await Result(1, "Somebody else");
        // The name contains an invisible character that reverses the direction of text. The board
        // drops it, which leaves Umber, and adds a number to tell him from the registered one.
        await Result(2, "Umb\u202Eer");
        await Result(3, "Sienna");
        // The board is JSON packed as text inside JSON, so its quotes carry backslashes. Removing
        // them allows a simple comparison with the name in quotes.
        Assert.Contains("\"Umber\"", (await Board()).Replace("\\", ""));  // the registered name
        Assert.Contains("\"Umber (2)\"", (await Board()).Replace("\\", ""));
        Assert.Matches("^{\"er\":200.*Umber.*Sienna", await Console("/pvp/set_ban", "1000000000010,1000000000030"));  // names them
        Assert.DoesNotContain("\"Umber\"", (await Board()).Replace("\\", ""));
        Assert.DoesNotContain("Sienna", await Board());
        Assert.Equal("{\"er\":405}", await Result(1, "Umber"));
        // A name in use would give 406. While its owner is banned it counts as free, and as this
        // join has no password, it doesn't take the name away from him.
        Assert.Equal("{\"er\":200}", await Send(server, "/pvp/valid_join_pvp", "id=1000000000040&na=Umber&vs=1.0.0&pf=0", 4));
        Assert.StartsWith("{\"er\":200", await Console("/pvp/unban", "1000000000010,1000000000030"));
        Assert.Equal("{\"er\":200}", await Result(1, "Umber"));
        Assert.Contains("Sienna", await Board());          // all results are shown again
    }

    /// <summary>Otherwise the operator might ban somebody else for an attacker's results.</summary>
    [Theory]
    [InlineData("Ironman 10", "lronman I0"), InlineData("Otto", "0tto"), InlineData("Cherry", "Che\u034Frry"), InlineData("Carmine", "Carmine.")]
    public async Task Search_by_name_also_finds_names_that_look_the_same(string name, string other)
    {
        await using var server = await Start();
        await Report(server, 1, name, "\"h\":1,\"l\":40");
        await Send(server, "/ranking/updateRanking",
            $"pa={server.Secrets.Password}&data={Uri.EscapeDataString($"{{\"tr\":0,\"id\":\"1000000000020\",\"na\":\"{other}\",\"rp\":90}}")}", 2);
        // The first player is registered and the second has only sent a result under his similar
        // name. The search must list both, so that the operator can compare their ids.
        Assert.Matches("1000000000010.*1000000000020", await Send(server, "/pvp/who", $"pa={server.Secrets.ConsoleKey}&id={name}"));
    }

    /// <summary>Players may use the name or the id of another one as their name.</summary>
    [Fact]
    public async Task Only_ids_can_be_banned_and_nobody_can_use_one_as_a_name()
    {
        await using var server = await Start();
        Task<string> Result(int who, string name) => Send(server, "/ranking/updateRanking",
            $"pa={server.Secrets.Password}&data={Uri.EscapeDataString($"{{\"tr\":0,\"id\":\"{100_000_000_000 + who}0\",\"na\":\"{name}\",\"rp\":{60 * who}}}")}", who);
        Task<string> Ban(string who, string more = "&ch=true") =>
            Send(server, "/pvp/set_ban", $"pa={server.Secrets.ConsoleKey}&id={Uri.EscapeDataString(who)}{more}");
        await Result(1, "Berry");
        // Looks like the name before it but is written with other letters. The next names are the
        // id of player 1, accents without a letter, and characters that show as blanks.
        await Result(2, "\u0412\u0435rr\u0443");
        await Result(3, "1000000000010");
        await Result(4, "\u0301\u0301");
        await Result(5, "\u3164\u115F\u1160\uFFA0");
        Assert.Equal("{\"er\":406}", await Send(server, "/pvp/valid_join_pvp", "id=1000000000030&na=1000000000010&vs=1.0.0&pf=0", 3));
        Assert.Matches("1000000000010.*1000000000020", await Send(server, "/pvp/who", $"pa={server.Secrets.ConsoleKey}&id=Berry"));
        // A name, a list with an empty entry and a list with one unknown id are refused as a
        // whole. The result sent by player 1 afterwards is accepted, so the valid ids in these
        // lists weren't banned either.
        foreach (var unknown in new[] { "Berry", "1000000000010,", "1000000000010,1000000000990" })
            Assert.Equal("{\"er\":502}", await Ban(unknown));
        Assert.Equal("{\"er\":404}", await Ban("1000000000010", more: ""));  // it would lift a ban
        Assert.Equal("{\"er\":200}", await Result(1, "Berry"));
        var board = await Send(server, "/ranking/getRanking", "tr=0&sl=20", who: 9);
        // Names that are another's id or show nothing are replaced by the player's own id. A quote
        // inside the text can be escaped in two ways, which are made equal before the comparison.
        foreach (int nameless in new[] { 3, 4, 5 }) Assert.Contains($"\\\"Name\\\":\\\"10000000000{nameless}0", board.Replace("\\u0022", "\\\""));
        Assert.StartsWith("{\"er\":200", await Ban("1000000000020"));
        Assert.Equal("{\"er\":405}", await Result(2, "Berry"));
    }

    [Fact]
    public void Long_hero_names_are_cut() => Assert.InRange(Hero.Parse($"{{\"n\":\"{new string('x', 60_000)}\"}}")!.Write().Length, 50, 500);

    [Theory]
    [InlineData(39, 149, 39)]
    [InlineData(39, 20, 20)]
    [InlineData(300, 200, 149)]
    public void Gear_is_limited_by_the_level(int level, int gear, int believed)
    {
        var hero = Hero.Parse($"{{\"h\":1,\"l\":{level},\"w\":{gear},\"a\":{gear},\"r\":{gear},\"v\":{gear}}}")!;
        // Gear is cut to the lowest of three numbers: its own value, the level and 149. Level 39
        // with gear 149 gives 39, and level 300 with gear 200 gives 149. The level itself stays as
        // it was sent, even at 300.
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
    public async Task Only_existing_stages_have_a_leaderboard(int stage, bool exists)
    {
        await using var server = await Start();
        var result = $"{{\"tr\":2,\"id\":\"1000000000010\",\"na\":\"Player\",\"rp\":60,\"mp\":{stage}}}";
        // A result for a stage that doesn't exist is refused, so made-up numbers can't create new
        // leaderboards.
        Assert.Equal(exists ? "{\"er\":200}" : "{\"er\":404}",
            await Send(server, "/ranking/updateRanking", $"pa={server.Secrets.Password}&data={Uri.EscapeDataString(result)}"));
    }
}
