using System.Diagnostics;
using Krelo.Load;

// "Load 1000 30": so many players each send a request per second, for so many seconds.
// "Load kills 50": the server is killed so many times while it writes.
// "Load strangers 1000": sends so many invalid requests, after which the server may use only a few megabytes more.
// "Load siege [NAME]": runs all attacks, or those whose name contains the text. An honest player must get responses within two seconds and meet a fair rival,
// and the server may use 400 MB.
if (args is ["kills", var count])
{
    var (confirmed, lost) = await CrashTest.Run(int.Parse(count));
    Console.WriteLine($"{count} kills, {lost} confirmed names lost ({confirmed} looked for at the end)");
    return lost == 0 ? 0 : 1;
}
if (args is ["strangers", var number])
{
    var (before, after, slowest) = await InvalidRequestTest.Run(int.Parse(number));
    Console.WriteLine($"{number} requests of strangers: memory {before >> 20} MB after honest ones, {after >> 20} MB after these; players waited {slowest.TotalMilliseconds:0} ms at most");
    return after < before + (10 << 20) ? 0 : 1;
}
if (args is ["siege", .. var named])
{
    bool isHeld = true;
    await foreach (var siege in AttackTest.RunAll(string.Join(' ', named)))
    {
        Console.WriteLine($"{siege.Name}: somebody honest waited {siege.Slowest.TotalSeconds:0.0} s at most, and his strongest rival was {siege.Strongest:0.0} times as strong as he; memory {siege.Memory >> 20} MB, the data grow by {siege.DiskInAnHour >> 20} MB in an hour");
        isHeld &= siege.Slowest.TotalSeconds < 2 && siege.Strongest < 1.5 && siege.Memory < 400 << 20;
    }
    return isHeld ? 0 : 1;
}
int players = args.Length > 0 ? int.Parse(args[0]) : 1000, seconds = args.Length > 1 ? int.Parse(args[1]) : 30;
var folder = Directory.CreateTempSubdirectory("server").FullName;
try
{
    using var server = new ServerProgram(folder);
    using var web = new HttpClient(new SocketsHttpHandler { MaxConnectionsPerServer = players }) { BaseAddress = new(server.Address) };
    await Task.WhenAll(Enumerable.Range(0, players).Select(async number =>  // one connection for each
    {
        await Task.Delay(number * 2000 / players);
        await new LoadClient(web, server, number).Join();
    }));
    var times = new List<double>();
    int errors = 0;
    long most = 0;
    var end = DateTime.UtcNow.AddSeconds(seconds);
    await Task.WhenAll(Enumerable.Range(0, players).Select(async number =>
    {
        var guest = new LoadClient(web, server, number);
        await Task.Delay(number * 1000 / players);
        for (int turn = number; DateTime.UtcNow < end; turn++)
        {
            long began = Stopwatch.GetTimestamp();
            int answer;
            try { answer = await guest.Next(turn); }
            catch (HttpRequestException) { answer = 0; }
            var took = Stopwatch.GetElapsedTime(began);
            lock (times)
            {
                times.Add(took.TotalMilliseconds);
                if (answer is not (200 or 402)) errors++;
                if (times.Count % 1000 == 0) most = Math.Max(most, server.Memory);
            }
            if (took.TotalSeconds < 1) await Task.Delay(TimeSpan.FromSeconds(1) - took);
        }
    }));
    times.Sort();
    Console.WriteLine($"{times.Count} requests of {players} players, {errors} errors; middle {times[times.Count / 2]:0.0} ms, 99 % within {times[times.Count * 99 / 100]:0.0} ms, slowest {times[^1]:0} ms; memory {most >> 20} MB; {server.ProcessorTime.TotalMilliseconds / times.Count:0.00} ms of work for each");
    return errors == 0 ? 0 : 1;
}
finally { Directory.Delete(folder, true); }
