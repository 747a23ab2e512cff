using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Krelo.Load;

/// <summary>Strangers, and players who were let in, take whatever a server gives, all from the address from which somebody honest
/// comes, too. Whoever is thrown out comes again.</summary>
sealed class Siege(ServerProgram server, CancellationToken end)
{
    const int Withheld = 6_400, Silent = 11_000, Greedy = 130, Unread = 400, LongestGame = 16_000_000, UsualLimit = 180_000;
    static readonly TimeSpan Lasts = TimeSpan.FromSeconds(20), Pause = TimeSpan.FromSeconds(1), MostPatience = TimeSpan.FromSeconds(30);

    static readonly (string Name, Func<Siege, Task> Run)[] all =
    [
        ("nobody else", _ => Task.CompletedTask),
        ("long texts whose last letters never come", siege => siege.Withhold(65_000)),
        ("shorter ones whose last letters never come", siege => siege.Withhold(16_000)),
        ("connections that say nothing", siege => siege.Crowd(Silent, "")),
        ("small copies of huge games", siege => siege.Copy(Guest.Game(LongestGame, isEmpty: true))),
        ("copies without end", siege => siege.Copy(Guest.Game(UsualLimit, isEmpty: false))),
        ("copies that are asked for and never read", siege => siege.AskAndSleep()),
    ];

    /// <returns>Of each siege: how long somebody honest waited at most, the most memory that the server took, and what it wrote.</returns>
    public static async IAsyncEnumerable<(string Name, TimeSpan Slowest, long Memory, long Disk)> RunAll(string only)
    {
        foreach (var (name, run) in all.Where(siege => siege.Name.Contains(only)))
        {
            var folder = Directory.CreateTempSubdirectory("server");
            try
            {
                using var server = new ServerProgram(folder.FullName);
                Play(server, 0);                           // it is awake
                using var end = new CancellationTokenSource(Lasts);
                var strangers = Task.Run(() => run(new(server, end.Token)));
                long memory = 0;
                using var watch = new Timer(_ => memory = Math.Max(memory, server.Memory), null, 0, 50);
                var slowest = await Task.Factory.StartNew(() =>
                {
                    var slowest = TimeSpan.Zero;
                    for (int turn = 1; !end.IsCancellationRequested; turn++, Thread.Sleep(50))
                        if (Play(server, turn) is var took && took > slowest) slowest = took;
                    return slowest;
                }, TaskCreationOptions.LongRunning);
                await strangers;
                yield return (name, slowest, memory, folder.EnumerateFiles().Sum(file => file.Length));
            }
            finally { folder.Delete(true); }
        }
    }

    /// <summary>A new player comes on a connection of his own, and reports a duel. He tries until he is answered.</summary>
    static TimeSpan Play(ServerProgram server, int number)
    {
        for (var waited = Stopwatch.StartNew(); ; Thread.Sleep(50))
        {
            using var web = new HttpClient { BaseAddress = new(server.Address), Timeout = MostPatience };
            var guest = new Guest(web, server, number) { IsAlone = true };
            try
            {
                if (guest.Join().GetAwaiter().GetResult() == 200 && guest.Report().GetAwaiter().GetResult() == 200) return waited.Elapsed;
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException) { }
            if (waited.Elapsed > MostPatience) return waited.Elapsed;
        }
    }

    // ---- without a password

    Task Withhold(int letters) =>
        Crowd(Withheld, $"POST /pvp/matching HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: {letters + 9}\r\n\r\nid={new string('1', letters)}");

    Task Crowd(int connections, string says)
    {
        var (words, answer) = (Encoding.ASCII.GetBytes(says), new byte[1000]);
        return Together(connections, async _ =>
        {
            using var line = await Connect();
            if (words.Length > 0) await line.SendAsync(words, end);
            await line.ReceiveAsync(answer, end);          // until it hangs up
        });
    }

    async Task<Socket> Connect()
    {
        var line = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        await line.ConnectAsync(IPEndPoint.Parse(new Uri(server.Address).Authority), end);
        return line;
    }

    // ---- with the password of all players

    async Task Copy(string game)
    {
        using var web = new HttpClient { BaseAddress = new(server.Address) };
        await Together(Greedy, async number =>
        {
            var guest = new Guest(web, server, 100_000 + number);
            var form = guest.FormOf(game);
            while (!end.IsCancellationRequested) await guest.Copy(game, form, end);
        });
    }

    async Task AskAndSleep()
    {
        using var web = new HttpClient { BaseAddress = new(server.Address) };
        var guest = new Guest(web, server, 100_000);
        foreach (int size in new[] { UsualLimit, LongestGame / 2 })                // the largest that it takes
            try
            {
                var game = Guest.Game(size, isEmpty: false);
                await guest.Copy(game, guest.FormOf(game), end);
            }
            catch (HttpRequestException) { }               // it hung up
        await Together(Unread, async _ =>
        {
            using var line = await Connect();
            await line.SendAsync(Encoding.ASCII.GetBytes(guest.AskForCopy()), end);
            while (line.Poll(0, SelectMode.SelectWrite) && !line.Poll(0, SelectMode.SelectError)) await Task.Delay(Pause, end);
        });
    }

    async Task Together(int people, Func<int, Task> work) => await Task.WhenAll(Enumerable.Range(0, people).Select(async number =>
    {
        while (!end.IsCancellationRequested)
            try
            {
                await work(number);
                await Task.Delay(Pause * Random.Shared.Next(1, 5), end);
            }
            catch (Exception error) when (error is SocketException or HttpRequestException or OperationCanceledException)
            {
                if (!end.IsCancellationRequested) await Task.Delay(Pause * Random.Shared.Next(1, 5));
            }
    }));
}
