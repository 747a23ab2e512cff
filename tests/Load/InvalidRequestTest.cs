using System.Net;

namespace Krelo.Load;

/// <summary>Sends forged, oversized and incomplete requests. They must neither use up memory nor delay players.</summary>
static class InvalidRequestTest
{
    const int Connections = 60, ValidRequests = 12_000;
    static readonly TimeSpan Rest = TimeSpan.FromSeconds(3);

    /// <summary>Valid requests come first, so that the memory of a warmed-up server is compared.</summary>
    /// <returns>Memory before and after the invalid requests, and the longest wait of a player meanwhile.</returns>
    public static async Task<(long Before, long After, TimeSpan Slowest)> Run(int requests)
    {
        var folder = Directory.CreateTempSubdirectory("server").FullName;
        try
        {
            using var server = new ServerProgram(folder);
            using var web = new HttpClient(new SocketsHttpHandler { MaxConnectionsPerServer = Connections }) { BaseAddress = new(server.Address) };
            using var playing = new HttpClient { BaseAddress = new(server.Address) };
            var player = new LoadClient(playing, server, number: 1);
            await Task.WhenAll(Enumerable.Range(2, Connections).Select(async number =>
            {
                var guest = new LoadClient(web, server, number);
                for (int turn = 0; turn < ValidRequests / Connections; turn++)
                {
                    await guest.Next(turn);
                    await Task.Delay(50);                  // below the rate limit
                }
            }));
            await Task.Delay(Rest);
            long before = server.Memory;
            var slowest = TimeSpan.Zero;
            int sent = 0;
            var strangers = Enumerable.Range(0, Connections).Select(async _ =>
            {
                for (int number; (number = Interlocked.Increment(ref sent)) <= requests;) await Send(web, number);
            }).ToArray();
            for (int turn = 0; !strangers.All(stranger => stranger.IsCompleted); turn++)
            {
                long began = System.Diagnostics.Stopwatch.GetTimestamp();
                await player.Next(turn);
                var took = System.Diagnostics.Stopwatch.GetElapsedTime(began);
                if (took > slowest) slowest = took;
                await Task.Delay(50);
            }
            await Task.WhenAll(strangers);
            await Task.Delay(Rest);
            return (before, server.Memory, slowest);
        }
        finally { Directory.Delete(folder, true); }
    }

    static async Task Send(HttpClient web, int number)
    {
        var (route, length) = (number % 4) switch { 0 => ("/pvp/matching", 2 << 20), 1 => ("/log/exception", 20 << 20),
            _ => ("/backup/backup_data", 10 << 20) };
        using var request = new HttpRequestMessage(HttpMethod.Post, route) { Content = new ByteArrayContent(new byte[length]),
            Version = HttpVersion.Version11 };
        request.Content.Headers.ContentType = new("application/x-www-form-urlencoded");
        if (number % 2 == 0) request.Headers.TransferEncodingChunked = true;  // the length is not announced
        foreach (var (name, value) in new[] { ("tr", "2027"), ("dt", Convert.ToBase64String(new byte[64])), ("hs", new string('0', 32)) })
            request.Headers.Add(name, value);
        try { using var reply = await web.SendAsync(request); }
        catch (HttpRequestException) { }                   // the server closed the connection
    }
}
