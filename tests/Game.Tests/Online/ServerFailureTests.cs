/*
 * Tests that the game and the server survive each other's failures. One half gives the client a
 * server that cannot start, starts late or replies with nonsense, and checks that play continues
 * and callbacks still come. The other half sends the real server malformed, unsigned, slow or
 * excessive requests, often over raw connections because the game's client would not produce them.
 * These tests check that the server answers with a suitable status and keeps serving honest
 * players.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;

namespace Krelo.Tests.Online;

public class ServerFailureTests : ServerTest
{
    /// <summary>
    /// Marks the case in which the connection is accepted but nothing is sent for 30 seconds.
    /// </summary>
    const string NoAnswer = "silence";

    [Fact]
    public void Game_goes_on_when_the_local_server_cannot_start()
    {
        var folder = Directory.CreateTempSubdirectory("player");
        using (var home = new Stage(new() { Content = folder.FullName }))  // the game's data are missing
        {
            var own = home.Service<LocalServer>();
            // The callback reports success, so here it must not be called.
            own.Start(folder.FullName, _ => Assert.Fail("It has started."));
            Assert.True(own.IsStarting);                                   // at the first request, without the pause after a failure
            // The failed attempt has to come to an end, or the game would wait for its server
            // forever.
            Until(() => !own.IsStarting, where: home);
        }
        folder.Delete(true);
    }

    [Fact]
    public void First_request_waits_until_the_local_server_has_started()
    {
        var folder = Directory.CreateTempSubdirectory("player");
        using (var home = CreateOtherGame(folder.FullName))
        {
            // Never connected to an address, so its request depends on the local server of this
            // game.
            var local = new SceneObject("server").Add<ServerManager>();
            // Counted in game time, which runs faster than real time while the server starts.
            local.timeout = 3600;
            string? time = null;
            local.GetTime(text => time = text);
            Until(() => time != null, where: home);
            Assert.NotEqual("", time);
        }
        folder.Delete(true);
    }

    /// <summary>
    /// The cases are a body that is not JSON, an empty body, an error status, a body shorter than
    /// announced, a connection closed without a byte, and silence.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n<a/>")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n")]
    [InlineData("HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 400\r\n\r\n{\"er\":2")]
    [InlineData("")]
    [InlineData(NoAnswer)]
    public void Every_request_is_answered_once(string reply)
    {
        // Short for the silent case, which can only end by timeout.
        client.timeout = reply == NoAnswer ? 0.5f : 10;
        var id = SignIn();
        using var broken = new TcpListener(IPAddress.Loopback, 0);
        broken.Start();
        Config.Instance.SetHosts($"http://127.0.0.1:{((IPEndPoint)broken.LocalEndpoint).Port}");
        _ = Serve();

        // Collects one number per callback, whatever its type, so that a missing or repeated call
        // changes the count.
        var answers = new List<int>();
        client.SendEndBattle(new() { id = id }, (er, _) => answers.Add(er), isNoti: true);
        client.FindMatching(id, (er, _) => answers.Add(er));
        client.GetLastRank(id, (er, _) => answers.Add(er));
        client.GetNameRandom((er, _) => answers.Add(er));
        client.CheckName("Umber", answers.Add);
        client.CheckRequiredChangeName(id, "Umber", answers.Add);
        client.CheckValidJoinPVP(id, "Umber", answers.Add);
        client.CheckGiftCode(id, answers.Add);
        client.GetRewarded((er, _) => answers.Add(er));
        client.GetLockIos(answers.Add);
        client.GetVersion((er, _) => answers.Add(er));
        // A missing answer counts as 0, as does an empty time in the next call.
        client.SendGetVersion(answer => answers.Add(answer?.er ?? 0));
        client.GetTime(time => answers.Add(time.Length));
        client.GetTimeEnd((er, _, _, _) => answers.Add(er));
        client.GetSession((er, _) => answers.Add(er));
        client.GetLeaderBoard(id, (er, _) => answers.Add(er));
        client.GetRanking(0, 10, 0, board => answers.Add(board.er));
        client.BackupData(isAuto: false, Account.Instance.id, "x", good => answers.Add(good ? 1 : 0));
        client.RestoreData(Account.Instance.id, isNotice: true, (good, _, _) => answers.Add(good ? 1 : 0));
        client.SetLockIos(isLock: true, answers.Add);
        client.SendResetDB(good => answers.Add(good ? 1 : 0));
        Until(() => answers.Count == 21);
        // Gives a wrongly repeated callback time to add a 22nd number.
        for (int i = 0; i < 60; i++) stage.Update();
        // Sorted, since the order of arrival is not fixed. The list has 1 + 5 + 3 + 12 = 21
        // entries. It contains no 1, so the backup, restore and reset calls must all have reported
        // failure.
        Assert.Equal([-2, 0, 0, 0, 0, 0, 399, 404, 504, .. Enumerable.Repeat(999, 12)], answers.Order());
        if (reply == NoAnswer) Assert.Equal([0, 0], answers.TakeLast(2));  // backups have a longer timeout
        broken.Stop();

        async Task Serve()
        {
            try
            {
                while (true) _ = Reply(await broken.AcceptTcpClientAsync());
            }
            catch (Exception error) when (error is SocketException or InvalidOperationException) { }
        }

        async Task Reply(TcpClient guest)
        {
            using (guest)
            {
                // Waits for the first bytes of a request before replying. A guest that closes
                // without sending is no error here.
                await guest.GetStream().ReadAtLeastAsync(new byte[4096], 1, throwOnEndOfStream: false);
                if (reply == NoAnswer) await Task.Delay(TimeSpan.FromSeconds(30));
                // The connection closes right after this, which cuts off the reply that announces
                // 400 bytes.
                await guest.GetStream().WriteAsync(Encoding.UTF8.GetBytes(reply));
            }
        }
    }

    [Fact]
    public async Task Invalid_requests_get_an_error_and_do_no_harm()
    {
        using var guest = new HttpClient { BaseAddress = new(server.Address) };
        async Task<int> Send(HttpMethod method, string route, string body = "", string kind = "application/x-www-form-urlencoded", string? host = null,
            string? origin = null)
        {
            // A GET request is sent without content.
            using var request = new HttpRequestMessage(method,
                route) { Content = method == HttpMethod.Get ? null : new StringContent(body, Encoding.UTF8, kind) };
            if (host != null) request.Headers.Host = host;
            if (origin != null) request.Headers.Add("Origin", origin);
            return (int)(await guest.SendAsync(request)).StatusCode;
        }
        Assert.Equal(404, await Send(HttpMethod.Get, "/nothing"));
        // The same route gives 200 further down, so the foreign origin or host alone causes the
        // refusal.
        Assert.Equal(403, await Send(HttpMethod.Get, "/pvp/time", origin: "http://page"));
        Assert.Equal(403, await Send(HttpMethod.Get, "/pvp/time", host: "page"));
        // A body of 100,003 bytes, over the limit for this route.
        Assert.Equal(413, await Send(HttpMethod.Post, "/pvp/matching", "id=" + new string('1', 100_000)));
        // This and the next two are well-formed HTTP with useless values, so the status stays 200.
        // They must not cause a failure in the server's log, which is checked at the end.
        Assert.Equal(200, await Send(HttpMethod.Post, "/pvp/matching", "id='; drop table player; --"));
        Assert.Equal(200, await Send(HttpMethod.Post, "/pvp/matching", "{", "application/json"));
        // The first number is too large for 64 bits, the second is negative and the third is no
        // number.
        Assert.Equal(200, await Send(HttpMethod.Post, "/ranking/getRanking", "tr=99999999999999999999&sl=-5&mp=x"));
        Assert.Equal(401, await Send(HttpMethod.Post, "/giftcode/check", "user_id=123456789012&login_provider=0&code=wet paint"));  // even for valid codes
        int[] answers = [];
        // Sends up to 50 rounds of 100 simultaneous requests and stops at the first round in which
        // one was refused.
        for (int turn = 0; turn < 50 && !answers.Contains(429); turn++)  // a busy machine may stay below the rate limit
            answers = await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => Send(HttpMethod.Post, "/pvp/matching", "id=1234567890120")));
        Assert.Contains(429, answers);
        // Reaching the limit on one route must not shut the guest out of this one.
        Assert.Equal(200, await Send(HttpMethod.Get, "/pvp/time"));
        // The server's threads write to this list, hence the lock.
        lock (serverLog) Assert.DoesNotContain(serverLog, line => line.Contains("failed"));
    }

    /// <summary>Otherwise each of these connections would reserve memory.</summary>
    [Fact]
    public async Task Body_of_an_unsigned_backup_is_not_read()
    {
        using var guest = new TcpClient();
        await guest.ConnectAsync(IPEndPoint.Parse(new Uri(server.Address).Authority));
        // Announces 300,000 bytes but sends only 8, and carries no signature. An answer can
        // therefore only come if the server does not wait for the rest.
        await guest.GetStream().WriteAsync(Encoding.UTF8.GetBytes(
            "POST /backup/backup_data HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: 300000\r\n\r\nid=1&dt="));
        var answer = new byte[1000];
        int length = await guest.GetStream().ReadAsync(answer).AsTask().WaitAsync(TimeSpan.FromSeconds(30));  // the timeout would be a minute
        Assert.Contains("200 OK", Encoding.UTF8.GetString(answer, 0, length));
    }

    /// <summary>The senders know the password.</summary>
    [Fact]
    public void Slow_uploads_do_not_block_backups_of_others()
    {
        SignIn();
        // Takes the headers that the client itself would send, so that these uploads get past the
        // check that turns unsigned ones away.
        var head = string.Concat(client.GetDataHeader("x").Select(header => $"{header.Key}: {header.Value}\r\n"));
        // ToArray opens all the connections here and once. Without it they would be opened only
        // when the sequence is read, after the backup.
        var guests = Enumerable.Range(0, 100).Select(_ =>
        {
            var guest = new TcpClient();
            guest.Connect(IPEndPoint.Parse(new Uri(server.Address).Authority));
            guest.GetStream().Write(Encoding.UTF8.GetBytes($"POST /backup/backup_data HTTP/1.1\r\nHost: 127.0.0.1\r\n{head}Content-Type: application/x-www-form-urlencoded\r\nContent-Length: 300000\r\n\r\nid=1&dt="));
            return guest;
        }).ToArray();
        Thread.Sleep(300);                                 // the server reads them
        var game = new AllDataSaving();
        game.InitData();
        bool? isTaken = null;
        client.BackupData(isAuto: false, Account.Instance.id, game.Pack(), good => isTaken = good);
        // The 100 uploads are still open and unfinished at this point, so success within the limit
        // shows that they do not hold up this backup.
        Until(() => isTaken != null, 30);                  // slow senders are closed after a minute
        Assert.True(isTaken);
        foreach (var guest in guests) guest.Dispose();
    }

    [Fact]
    public void Requests_in_another_player_s_name_do_not_use_up_the_rate_limit()
    {
        var id = SignIn();
        Assert.Equal(200, Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done)));
        using var stranger = new HttpClient { BaseAddress = new(server.Address) };
        for (int turn = 0; turn < 5; turn++)
        {
            // Carries the player's id but no key. The 60 requests run while the player makes his
            // own.
            var flood = Task.WhenAll(Enumerable.Range(0, 60).Select(_ =>
                stranger.PostAsync("/pvp/matching", new StringContent($"id={id}", Encoding.UTF8, "application/x-www-form-urlencoded"))));
            Assert.Equal(200, Answer<int>(done => client.CheckValidJoinPVP(id, "Madder Lake", done)));
            // Lets the round finish before the next one starts, and before the stranger's client
            // is disposed.
            Until(() => flood.IsCompleted);
        }
    }
}
