namespace Krelo.Load;

/// <summary>Kills a server repeatedly while it writes, and checks that confirmed data are not lost.</summary>
static class CrashTest
{
    const int Clients = 8;

    /// <returns>Number of confirmed names, and how many of them were lost.</returns>
    public static async Task<(int Confirmed, int Lost)> Run(int kills)
    {
        var folder = Directory.CreateTempSubdirectory("server").FullName;
        var names = new List<(int Number, string Name)>();
        int lost = 0;
        try
        {
            for (int kill = 0; kill <= kills; kill++)
            {
                using var server = new ServerProgram(folder);
                using var web = new HttpClient { BaseAddress = new(server.Address) };
                foreach (var (number, name) in names)
                    // 406: the name is taken, as it should be
                    if (await new LoadClient(web, server, number: 999_999).Send("/pvp/check_name", ("na", name)) != 406)
                        lost++;
                names.RemoveRange(0, Math.Max(names.Count - 200, 0));
                if (kill == kills) break;
                var dead = new CancellationTokenSource();
                await new LoadClient(web, server, number: 999_998).Join();  // warm-up
                var started = new TaskCompletionSource();  // a busy server may need longer than the delay for its first response
                var writing = Enumerable.Range(0, Clients)
                    .Select(client => Write(web, server, kill * 100_000 + client * 10_000, started, dead.Token)).ToArray();
                await started.Task;
                await Task.Delay(Random.Shared.Next(50, 200));
                server.Kill();
                dead.Cancel();
                foreach (var written in await Task.WhenAll(writing)) names.AddRange(written);
            }
            return (names.Count, lost);
        }
        finally { Directory.Delete(folder, true); }
    }

    static async Task<List<(int, string)>> Write(HttpClient web, ServerProgram server, int first, TaskCompletionSource started, CancellationToken dead)
    {
        var confirmed = new List<(int, string)>();
        try
        {
            for (int number = first; !dead.IsCancellationRequested; number++)
            {
                var client = new LoadClient(web, server, number);
                if (await client.Join() == 200) confirmed.Add((number, client.Name));
                started.TrySetResult();
            }
        }
        catch (HttpRequestException) { started.TrySetResult(); }
        return confirmed;
    }
}
