/*
 * Measures what one save of a large profile costs in time and memory, and checks that saved data
 * outlives a killed process. The first test saves through the wallet and a stage update within
 * this process. The second starts the game many times as a separate process on the same folder,
 * reads the lines it prints, kills it, and compares what the next start has found with the lines
 * collected before.
 */
using System.Diagnostics;
using Krelo.Core;
using Krelo.Engine;
using Xunit.Abstractions;

namespace Krelo.Tests.Profile;

public class SavingTests(ITestOutputHelper output) : ProfileTest
{
    [Fact]
    public void Saving_a_large_profile_is_fast()
    {
        LateGame.Fill();
        stage.Scenes.Load("scene");
        const int Rounds = 200;
        var times = new double[Rounds];
        long most = 0;
        // The 50 negative rounds only warm up the code and its caches. They leave the loop before
        // the arrays are touched, since a negative index would fail.
        for (int i = -50; i < Rounds; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 5, save: true);
            stage.Update();                                // the records are copied at the end of the update
            if (i < 0) continue;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            most = Math.Max(most, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Array.Sort(times);
        double undisturbed = times[0];                     // the fastest run, since other tests run at the same time
        // Guards the test itself: with a short text the limits below would prove nothing.
        int length = new[] { UtilityGame.DataAccountObscured, UtilityGame.DataCreatePlayerObscured }.Sum(key => Settings.GetText(key).Length);
        output.WriteLine($"{length / 1000} KB of text: {undisturbed:0.000} ms (at worst {times[^1]:0.000}), {most / 1024} KB");
        Assert.InRange(length, 100_000, int.MaxValue);
        Assert.InRange(undisturbed, 0, 1);
        Assert.InRange(most, 0, 200 * 1024);
    }

    /// <summary>Each start must find a complete state that was saved, no older than the last one reported as written to disk.</summary>
    [Fact, Trait("Takes", "long")]
    public async Task Saved_data_survives_a_hundred_process_kills()
    {
        const int Lanes = 4, Kills = 26;
        var folder = Directory.CreateTempSubdirectory("month").FullName;
        try
        {
            var days = await Task.WhenAll(Enumerable.Range(0, Lanes).Select(lane => Task.Run(() => PlayAndKill(Path.Combine(folder, $"{lane}"), lane, Kills))));
            output.WriteLine($"{Lanes * Kills} kills, {string.Join(", ", days)} days");
            Assert.All(days, count => Assert.InRange(count, 30, int.MaxValue));
        }
        finally { Directory.Delete(folder, true); }
    }

    static int PlayAndKill(string folder, int lane, int kills)
    {
        // The lane is the seed, so each lane draws the same numbers of lines and delays in each
        // run.
        var dice = new Random(lane);
        // Maps a turn to its checksum. A turn that is played again after a kill replaces its
        // earlier entry.
        var sums = new Dictionary<int, string>();
        int safe = 0, days = 0;
        for (int kill = 0; kill < kills; kill++)
        {
            using var game = Process.Start(new ProcessStartInfo("dotnet",
                [typeof(Month).Assembly.Location, folder, $"{lane * 1000 + kill}"]) { RedirectStandardOutput = true })!;
            // A process that ends without output yields an empty array, which fails the pattern
            // check below with a readable message.
            var words = game.StandardOutput.ReadLine()?.TrimEnd(';').Split(' ') ?? [];
            var told = new List<string>();
            // by lines and not by time, so that slow machines test the same
            for (int lines = dice.Next(40); lines > 0 && game.StandardOutput.ReadLine() is { } line; lines--)
                told.Add(line);
            Thread.Sleep(dice.Next(10));
            game.Kill();
            // Collects what was still in the pipe. The last line may be cut off, which is why only
            // lines that end with a semicolon count later.
            told.AddRange(game.StandardOutput.ReadToEnd().Split(Environment.NewLine));
            game.WaitForExit();
            Assert.True(words is ["found", _, _, _, "Good", "Good"], string.Join(' ', words));
            int turn = int.Parse(words[1]);
            days = int.Parse(words[2]);
            Assert.InRange(turn, safe, int.MaxValue);
            // At turn 0 nothing has been saved yet, so there is no checksum to compare.
            if (turn > 0) Assert.Equal(sums[turn], words[3]);
            // The state just found is the new lower bound; the "safe" lines of this run can raise
            // it. From "safe 12;" the range takes "12".
            safe = turn;
            foreach (var line in told.Where(line => line.EndsWith(';')))
                if (line.TrimEnd(';').Split(' ') is ["turn", var number, var sum]) sums[int.Parse(number)] = sum;
                else if (line.StartsWith("safe ")) safe = int.Parse(line[5..^1]);
        }
        return days;
    }
}
