namespace Krelo.Load;

/// <summary>CrashTest a server again and again while it writes, and looks whether it remembers everything that it had confirmed.</summary>
static class CrashTest
{
    const int Guests = 8;

    /// <returns>What it confirmed, and what of that was lost.</returns>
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
                    if (await new LoadClient(web, server, 999_999).Send("/pvp/check_name", ("na", name)) != 406) lost++;         // taken: it is remembered
                names.RemoveRange(0, Math.Max(names.Count - 200, 0));
                if (kill == kills) break;
                var dead = new CancellationTokenSource();
                await new LoadClient(web, server, 999_998).Join();             // it is awake
                var writing = Enumerable.Range(0, Guests).Select(guest => Write(web, server, kill * 100_000 + guest * 10_000, dead.Token)).ToArray();
                await Task.Delay(Random.Shared.Next(50, 200));
                server.Kill();
                dead.Cancel();
                foreach (var written in await Task.WhenAll(writing)) names.AddRange(written);
            }
            return (names.Count, lost);
        }
        finally { Directory.Delete(folder, true); }
    }

    static async Task<List<(int, string)>> Write(HttpClient web, ServerProgram server, int first, CancellationToken dead)
    {
        var confirmed = new List<(int, string)>();
        for (int number = first; !dead.IsCancellationRequested; number++)
        {
            var guest = new LoadClient(web, server, number);
            try
            {
                if (await guest.Join() == 200) confirmed.Add((number, guest.Name));
            }
            catch (HttpRequestException) { break; }
        }
        return confirmed;
    }
}
