/*
 * Runs the game's online jobs against a small HTTP server on the loopback address that replies
 * with canned bodies. The constructor starts the listener before reading its port into the ranking
 * host, then leaves Serve running in the background while the test drives the stage by hand. Both
 * sides share the queue of answers and the flag that records requests made after the host was
 * changed.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Krelo.Boot;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Online;
using Krelo.Services;

namespace Krelo.Tests.Boot;

public class OnlineJobTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });
    readonly TcpListener server = new(IPAddress.Loopback, 0);
    /// <summary>
    /// Two useless answers come first, so the versions arrive only if the job asks a third time.
    /// The last answer stays in the queue and is repeated for later requests.
    /// </summary>
    readonly Queue<string> answers = new(["nonsense", """{"er":401}""", """{"er":200,"fv":10203,"cv":10300}"""]);
    bool wasAskedAgain;

    public OnlineJobTests()
    {
        GameParts.Register(stage);
        server.Start();
        stage.Service<Config>().RankingHost = $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}";
        _ = Serve();
    }

    public void Dispose()
    {
        server.Dispose();
        stage.Dispose();
    }

    async Task Serve()
    {
        var piece = new byte[65536];
        while (true)
        {
            using var guest = await server.AcceptTcpClientAsync();
            var stream = guest.GetStream();
            var got = new StringBuilder();
            // Starting at 1 lets the loop begin; a read of 0 means that the client has closed the
            // connection.
            for (int read = 1; read > 0 && !IsComplete(got.ToString()); got.Append(Encoding.UTF8.GetString(piece, 0, read)))
                read = await stream.ReadAsync(piece);
            wasAskedAgain |= got.ToString().Contains("/again/");
            var body = answers.Count > 1 ? answers.Dequeue() : answers.Peek();
            await stream.WriteAsync(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n{body}"));
        }
    }

    static bool IsComplete(string question) => question.Split("\r\n\r\n") is [var head, var form]
        && head.Split("\r\n").First(line => line.StartsWith("Content-Length: ")) is var length && form.Length == int.Parse(length["Content-Length: ".Length..]);

    [Fact]
    public void Versions_are_requested_until_the_server_answers()
    {
        using var log = new LogLines();
        new SceneObject("server").Add<ServerManager>();
        GameCounter.Instance.Init();
        OnlineJobs.Begin();
        OnlineJobs.Begin();
        var settings = stage.Service<Settings>();
        // The limit is real time, since the answers travel through a real socket while the updates
        // run much faster.
        for (var patience = Stopwatch.StartNew(); !settings.Has(VersionRequired.keyVersionForceUpdateData)
            && patience.Elapsed.TotalSeconds < 120; Thread.Sleep(1))
            stage.Update();
        Assert.Equal((10203, 10300), (settings.GetInt(VersionRequired.keyVersionForceUpdateData), settings.GetInt(VersionRequired.keyVersionShouldUpdateData)));

        WaitForAnswers();
        stage.Service<Config>().RankingHost += "/again";   // tells new requests from those that are still running
        WaitForAnswers();
        Assert.False(wasAskedAgain);
        Assert.True(RemoteConfig.Instance.IsHasData);
    }

    void WaitForAnswers()
    {
        for (int i = 0; i < 300; i++) stage.Update();
        Thread.Sleep(100);
    }
}
