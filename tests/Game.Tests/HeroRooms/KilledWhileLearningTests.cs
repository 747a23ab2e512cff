/*
 * Runs several lanes side by side, each with its own folder, in which a child process is started,
 * read and killed again and again. A start that finds saved heroes reports on them, and the test
 * checks these lines once all lanes are done.
 */
using System.Diagnostics;

namespace Krelo.Tests.HeroRooms;

/// <summary>Kills a game process at random moments while it buys things, then checks its saved data.</summary>
[Trait("Takes", "long")]
public class KilledWhileLearningTests(Xunit.Abstractions.ITestOutputHelper output)
{
    const int Lanes = 4, Kills = 28;

    /// <summary>A purchase and its price must be saved together: after a crash the player has both or neither.</summary>
    [Fact]
    public async Task Killing_the_game_never_separates_a_purchase_from_its_price()
    {
        var folder = Directory.CreateTempSubdirectory("learning").FullName;
        try
        {
            var lives = await Task.WhenAll(Enumerable.Range(0, Lanes).Select(lane => Task.Run(() => BuyUntilKilled(Path.Combine(folder, $"{lane}"), lane))));
            foreach (var found in lives)
            {
                output.WriteLine(found[^1]);
                Assert.All(found, line => Assert.StartsWith("found good", line));
                // The range is wide because some reports aren't read and a start without saved
                // heroes makes none.
                Assert.InRange(found.Count, Kills / 2, Kills + 1);
                // In "found good 35 4 2" the third word is 35, the sum of equipment levels. It
                // proves that purchases survived the kills.
                Assert.True(int.Parse(found[^1].Split(' ')[2]) > Kills);
            }
        }
        finally { Directory.Delete(folder, true); }
    }

    static List<string> BuyUntilKilled(string folder, int lane)
    {
        var random = new Random(lane);
        var found = new List<string>();
        for (int kill = 0; kill <= Kills; kill++)
        {
            string[] last = kill == Kills ? ["last"] : [];
            using var game = Process.Start(new ProcessStartInfo("dotnet",
                [typeof(PurchaseProcess).Assembly.Location, "learn", folder, $"{lane * 1000 + kill}", .. last]) { RedirectStandardOutput = true })!;
            // One round in six skips the reading, so the kill can also hit the start. The last
            // round is read until the output ends.
            if (kill == Kills || random.Next(6) > 0)
                while (game.StandardOutput.ReadLine() is { } line && line != "open") found.Add(line);
            if (kill < Kills) Thread.Sleep(random.Next(100));
            game.Kill();
            game.WaitForExit();
        }
        return found;
    }
}
