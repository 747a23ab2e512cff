using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Krelo.Load;

/// <summary>Attacks a server in various ways, with and without the shared password, while an honest player uses it. Closed connections are opened
/// again.</summary>
sealed class AttackTest(ServerProgram server, CancellationToken end)
{
    const int IncompleteBodies = 6_400, SilentConnections = 11_000, FileLimit = 4_096, Attackers = 50,
        Heroes = 20, BackupSenders = 130, UnreadRestores = 400, HugeGame = 16_000_000, LargeGame = 180_000;
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(1), MaxWait = TimeSpan.FromSeconds(30);

    const string HonestAddress = "203.0.113.5", AttackerAddress = "198.51.100.7";

    /// <summary>Result of an attack: longest wait of the honest player, power of his strongest rival relative to his own, most memory of the server, and growth
    /// of its database in an hour.</summary>
    public readonly record struct Result(string Name, TimeSpan Slowest, double Strongest, long Memory, long DiskInAnHour);

    static readonly string[] forgedFields = [",\"e\":1e9", ",\"l\":499,\"w\":149,\"a\":149,\"r\":149",
        ",\"al\":[24,10,24,10,24,10]", ",\"sl\":[0,3,500,10,500,10,500,10]"];

    /// <param name="HasProxy">The attackers have an address of their own.</param>
    /// <param name="Files">Limit for open files of the server.</param>
    /// <param name="Seconds">Duration.</param>
    sealed record Attack(string Name, Func<AttackTest, Task> Run, bool HasProxy = false, int Files = 0, int Seconds = 20);

    static readonly Attack[] all =
    [
        new("nobody else", _ => Task.CompletedTask),
        new("long texts whose last letters never come", attack => attack.SendIncompleteBodies(65_000)),
        new("shorter ones whose last letters never come", attack => attack.SendIncompleteBodies(16_000)),
        new("connections that say nothing", attack => attack.HoldConnections(SilentConnections, "")),
        new("pages that are asked for and never read", attack => attack.SendWithoutReading(IncompleteBodies, string.Concat(Enumerable.Repeat(
            $"GET /pages/body.ttf HTTP/1.1\r\nHost: localhost\r\nX-Forwarded-For: {AttackerAddress}\r\n\r\n", 20))), HasProxy: true),
        new("small copies of huge games", attack => attack.SendBackups(LoadClient.Game(HugeGame, isEmpty: true))),
        new("copies without end", attack => attack.SendBackups(LoadClient.Game(LargeGame, isEmpty: false)), HasProxy: true),
        new("copies that are asked for and never read", attack => attack.RestoreWithoutReading()),
        new("names without end", attack => attack.Repeat((guest, turn) => guest.Join(turn), isInvited: false), HasProxy: true),
        new("results without end", attack => attack.Repeat((guest, turn) => guest.Win(turn % Heroes, turn / Heroes)), HasProxy: true, Seconds: 120),
        new("heroes whom the game doesn't know", attack => attack.Repeat((guest, turn) => guest.Report(turn % Heroes, forgedFields[turn % forgedFields.Length])), HasProxy: true),
        new("a thousand questions at a time", attack => attack.Repeat((guest, _) => guest.Send("/ranking/get_scores", ("bo", "score")), isInvited: false, people: 1000), HasProxy: true),
        new("many connections that say nothing, where few files may be open", attack => attack.HoldConnections(FileLimit + 500, ""), Files: FileLimit),
    ];

    public static async IAsyncEnumerable<Result> RunAll(string only)
    {
        foreach (var (name, run, hasProxy, files, seconds) in all.Where(attack => attack.Name.Contains(only)))
        {
            var lasts = TimeSpan.FromSeconds(seconds);
            var folder = Directory.CreateTempSubdirectory("server");
            try
            {
                using var server = new ServerProgram(folder.FullName, hasProxy, files);
                Play(server, number: 0);                           // warm-up
                var before = server.DataLength;
                var half = 0L;
                var strongest = 0.0;
                using var halfway = new Timer(_ => half = server.DataLength, null, lasts / 2, Timeout.InfiniteTimeSpan);
                using var end = new CancellationTokenSource(lasts);
                var strangers = Task.Run(() => run(new(server, end.Token)));
                long memory = 0;
                using var watch = new Timer(_ => memory = Math.Max(memory, server.Memory), null, 0, 50);
                var slowest = await Task.Factory.StartNew(() =>
                {
                    var slowest = TimeSpan.Zero;
                    // Behind a proxy the same player is used, since new accounts are limited per address.
                    for (int turn = 1; !end.IsCancellationRequested; turn++, Thread.Sleep(hasProxy ? 200 : 50))
                    {
                        var (took, rival) = hasProxy ? Play(server, number: 0, HonestAddress) : Play(server, turn);
                        (slowest, strongest) = (took > slowest ? took : slowest, Math.Max(strongest, rival));
                    }
                    return slowest;
                }, TaskCreationOptions.LongRunning);
                await strangers;
                yield return new(name, slowest, strongest, memory,
                    half - before + (long)((server.DataLength - half) * (TimeSpan.FromHours(1) / (lasts / 2) - 1)));
            }
            finally { folder.Delete(true); }
        }
    }

    /// <summary>An honest player registers, reports a duel and searches for a rival, on a new connection. Repeated until it succeeds.</summary>
    static (TimeSpan Waited, double Rival) Play(ServerProgram server, int number, string from = "")
    {
        for (var waited = Stopwatch.StartNew(); ; Thread.Sleep(50))
        {
            using var web = new HttpClient { BaseAddress = new(server.Address), Timeout = MaxWait };
            var guest = new LoadClient(web, server, number) { IsSynchronous = true, Address = from };
            try
            {
                if (guest.Join().GetAwaiter().GetResult() == 200 && guest.Report().GetAwaiter().GetResult() == 200)
                    return (waited.Elapsed, guest.Search().GetAwaiter().GetResult());
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException) { }
            if (waited.Elapsed > MaxWait) return (waited.Elapsed, 0);
        }
    }

    // ---- without the password

    Task SendIncompleteBodies(int letters) =>
        HoldConnections(IncompleteBodies, $"POST /pvp/matching HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: {letters + 9}\r\n\r\nid={new string('1', letters)}");

    Task HoldConnections(int connections, string request)
    {
        var words = Encoding.ASCII.GetBytes(request);
        var answer = new byte[1000];
        return InParallel(connections, async _ =>
        {
            using var line = await Connect();
            if (words.Length > 0) await line.SendAsync(words, end);
            await line.ReceiveAsync(answer, end);          // until the server closes the connection
        });
    }

    Task SendWithoutReading(int connections, string question) => InParallel(connections, async _ =>
    {
        using var line = await Connect();
        await line.SendAsync(Encoding.ASCII.GetBytes(question), end);
        while (line.Poll(0, SelectMode.SelectWrite) && !line.Poll(0, SelectMode.SelectError))
            await Task.Delay(Pause, end);
    });

    async Task<Socket> Connect()
    {
        var line = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        await line.ConnectAsync(IPAddress.Loopback, new Uri(server.Address).Port, end);
        return line;
    }

    // ---- with the password

    async Task SendBackups(string game)
    {
        using var web = new HttpClient { BaseAddress = new(server.Address) };
        await InParallel(BackupSenders, async number =>
        {
            var guest = new LoadClient(web, server, 100_000 + number) { Address = AttackerAddress };
            var form = guest.BackupForm(game);
            while (!end.IsCancellationRequested) await guest.BackUp(game, form, end);
        });
    }

    async Task RestoreWithoutReading()
    {
        using var web = new HttpClient { BaseAddress = new(server.Address) };
        var guest = new LoadClient(web, server, number: 100_000);
        foreach (int size in new[] { LargeGame, HugeGame / 2 })  // the largest backups that are accepted
            try
            {
                var game = LoadClient.Game(size, isEmpty: false);
                await guest.BackUp(game, guest.BackupForm(game), end);
            }
            catch (HttpRequestException) { }               // the server closed the connection
        await SendWithoutReading(UnreadRestores, guest.RestoreRequest());
    }

    /// <summary>Attackers repeat an action as fast as the server responds.</summary>
    async Task Repeat(Func<LoadClient, int, Task<int>> action, bool isInvited = true, int people = Attackers)
    {
        using var web = new HttpClient { BaseAddress = new(server.Address) };
        await InParallel(people, async number =>
        {
            var guest = new LoadClient(web, server, 100_000 + number) { Address = AttackerAddress, HasPassword = isInvited };
            for (int turn = 0; !end.IsCancellationRequested; turn++) await action(guest, turn);
        });
    }

    async Task InParallel(int people, Func<int, Task> work) => await Task.WhenAll(Enumerable.Range(0, people).Select(async number =>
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
