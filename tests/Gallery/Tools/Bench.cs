using System.Diagnostics;
using System.Globalization;
using Krelo.Ai;
using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>Measures frame times of the game in its most crowded moment, compared with a bare loop that draws the same quads and simulates as many
/// bodies.</summary>
static class Bench
{
    const int Frames = 360, MaxUpdates = 240 * 60, WarmUp = 120;

    public static void Run(GraphicsDevice device, Exhibit exhibit)
    {
        var (fullest, crowd) = FindMostCrowded(exhibit);
        using var stage = Pictures.Open(device, exhibit, 1280, 720);
        using var painter = new Painter(device);
        using var canvas = Painter.Canvas(device, 1280, 720);              // a hidden window may have any size
        device.SetRenderTarget(canvas);
        var renderer = Renderer.Of(stage);
        var pixel = new Color[1];
        float time = 0;
        long spent = 0;                                    // bytes allocated by the game, without the simulated player

        Action updating = () =>                            // created once, so that they allocate nothing themselves
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            stage.Update();
            spent = GC.GetAllocatedBytesForCurrentThread() - before;
            exhibit.Play?.Invoke(time += Clock.Tick);
        };
        Action drawing = () =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            renderer.Draw(painter);
            spent += GC.GetAllocatedBytesForCurrentThread() - before;
            Wait();
        };
        Action repeating = () => { painter.Repeat(renderer.Background); Wait(); };
        void Wait() => device.GetBackBufferData(new Rectangle(0, 0, 1, 1), pixel, 0, 1);           // until the GPU has finished the frame

        for (int i = 0; i < fullest - WarmUp || i < fullest + WarmUp && Crowd(stage) < crowd; i++)
        {
            updating();
            // drawings are painted when they first appear, so they must have been drawn before the measurement
            if (i > fullest - 10 * WarmUp && i % 8 == 0) { drawing(); repeating(); }
        }
        using var bodies = Bodies(stage.FindAll<Body>().Count);
        bodies.Update();

        double[] update = new double[Frames], draw = new double[Frames], bare = new double[Frames], bytes = new double[Frames];
        int calls = 0;
        for (int i = 0; i < Frames; i++)
        {
            update[i] = Measure(updating);
            draw[i] = Measure(drawing);
            bytes[i] = spent;
            calls = Math.Max(calls, painter.DrawCalls);
            bare[i] = Measure(bodies.Update) + Measure(repeating);
        }
        Print("update_ms", Median(update));
        Print("draw_ms", Median(draw));
        Print("bare_ms", Median(bare));
        Print("ratio", (Median(update) + Median(draw)) / Median(bare));
        Print("bytes_per_frame", Median(bytes));                         // in a steady frame; drawings are painted and cached when they first appear
        Print("draw_calls", calls);
    }

    /// <summary>Plays the exhibit without a window to find the update with the most figures. Returns that update and their number.</summary>
    static (int Update, int Crowd) FindMostCrowded(Exhibit exhibit)
    {
        using var stage = Pictures.Open(device: null, exhibit, 1280, 720);
        var best = (Update: 0, Crowd: 0);
        for (int i = 0; i < MaxUpdates; i++)
        {
            stage.Update();
            exhibit.Play?.Invoke((i + 1) * Clock.Tick);
            if (i % 15 == 0 && Crowd(stage) is var crowd && crowd > best.Crowd) best = (i, crowd);
        }
        return best;
    }

    static int Crowd(Stage stage) => stage.FindAll<Figure>().Count;

    /// <summary>A stage with only physical bodies on a floor.</summary>
    static Stage Bodies(int count)
    {
        var stage = new Stage();
        for (int i = 0; i < count; i++)
        {
            var thing = new SceneObject { Position = new(i % 10 * 1.2f, i / 10 * 2) };
            thing.Add<BoxShape>(s => s.Size = new(0.8f, 1.8f));
            thing.Add<Body>();
        }
        new SceneObject { Position = new(0, -2) }.Add<BoxShape>(s => s.Size = new(100, 1));
        return stage;
    }

    static double Measure(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>The median.</summary>
    static double Median(IReadOnlyCollection<double> values) => values.Order().ElementAt(values.Count / 2);

    static void Print(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.###}"));

    /// <summary>Measures how long it takes to paint each land and its enemies without cached drawings.</summary>
    public static void MeasurePainting(GraphicsDevice device)
    {
        var cast = CreatureReader.ReadAll(Path.Combine(Folders.Content, "creatures")).All.Where(creature =>
            creature.Id >= 0).ToLookup(creature => creature.Land - 1,
            creature => creature.Body.figure);
        using (var title = Pictures.Open(device, new("art", () => { }), 1280, 720))       // painted before every land, so its drawings don't count
            Print("title_art_ms", Measure(title.Service<Art>().Load(Land.Drawings(title, "title")).Finish));
        for (int map = 0; map < World.Lands.Length; map++)
        {
            using var stage = Pictures.Open(device, new("art", () => { }), 1280, 720);
            string[] drawings = [.. Land.Drawings(stage, World.Lands[map]), .. cast[map].Select(stage.Service<Figures>().FolderOf).OfType<string>()];
            Print($"land{map + 1}_art_ms", Measure(stage.Service<Art>().Load(drawings).Finish));
        }
    }

    /// <summary>Measures the time from the start of the game to its first frame, alternating with a bare window of the same library, and the peak memory of
    /// this process.</summary>
    public static void MeasureStart(string game)
    {
        const int Pairs = 15;
        var times = new List<double>();
        var bare = new List<double>();
        FirstPicture(game, "--first-picture");             // not measured: fills the disk cache and paints all drawings
        for (int i = 0; i < Pairs; i++)
        {
            bare.Add(FirstPicture(game, "--bare-window"));
            times.Add(FirstPicture(game, "--first-picture"));
        }
        Print("bare_window_ms", Median(bare));
        Print("first_picture_ms", Median(times));
        Print("first_picture_ratio", Median([.. times.Zip(bare, (game, window) => game / window)]));  // by pair: steadier than either time on a busy machine
        Print("peak_mb", Process.GetCurrentProcess().PeakWorkingSet64 / 1e6);
    }

    static double FirstPicture(string game, string how)
    {
        long start = Stopwatch.GetTimestamp();
        using var process = Process.Start(new ProcessStartInfo(game, how) { RedirectStandardOutput = true })!;
        while (process.StandardOutput.ReadLine() is { } line && line != "first picture") { }
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        process.WaitForExit();
        return time;
    }
}
