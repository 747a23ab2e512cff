/*
 * Run opens an exhibit, warms it up and then measures its updates, its drawing and a bare loop in
 * turns; Starts measures how long the game takes to its first picture. Both print a name and a
 * value on each line, mostly medians taken by Middle. The ratio sets the game against the bare
 * loop on the same machine, so it depends less on how fast that machine is.
 */
using System.Diagnostics;
using System.Globalization;
using Krelo.Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>Measures the game in its fullest moment beside a bare loop that sends the same quads and steps the same bodies.</summary>
static class Bench
{
    /// <summary>
    /// Warm counts frames that aren't measured. Each of the three measurements then gets 24 rounds
    /// of 15 frames, 360 in all.
    /// </summary>
    const int Warm = 240, Rounds = 24, Frames = 15;

    public static void Run(GraphicsDevice device, Exhibit exhibit)
    {
        using var stage = Pictures.Open(device, exhibit, 1280, 720);
        using var painter = new Painter(device);
        using var target = new RenderTarget2D(device, 1280, 720);
        var renderer = Renderer.Of(stage);
        // As many bodies as the exhibit has right after it was opened.
        using var bodies = Bodies(stage.FindAll<Body>().Count);
        using var speck = new RenderTarget2D(device, 1, 1);
        using var batch = new SpriteBatch(device);
        var pixel = new byte[4];
        float time = 0;

        void Update()
        {
            stage.Update();
            exhibit.Play?.Invoke(time += Clock.Tick);
        }
        // Both kinds of drawing pass through here, so both bear the same cost of copying and
        // waiting.
        void Drawn(Action draw)
        {
            device.SetRenderTarget(target);
            draw();
            device.SetRenderTarget(speck);                 // one pixel that needs the whole picture: reading it waits until that is there
            batch.Begin();
            batch.Draw(target, new Microsoft.Xna.Framework.Rectangle(0, 0, 1, 1), Microsoft.Xna.Framework.Color.White);
            batch.End();
            device.SetRenderTarget(null);
            speck.GetData(pixel);
        }
        void Draw() => Drawn(() => renderer.Draw(painter));
        void Bare() => Drawn(() => painter.Repeat(renderer.Background));

        // 240 updates, and 60 drawings of each kind, so that first-time work such as compiling
        // methods stays out of the numbers.
        for (int i = 0; i < Warm; i++) { Update(); if (i % 4 == 0) { Draw(); Bare(); } }

        List<double> update = [], draw = [], bare = [];
        long bytes = 0;
        int calls = 0;
        // The three take turns within a round, so a slow spell of the machine touches them all
        // instead of spoiling one.
        for (int round = 0; round < Rounds; round++)
        {
            // Counts what this thread allocates during the updates; drawing comes after the second
            // reading.
            long before = GC.GetAllocatedBytesForCurrentThread();
            update.Add(Measure(Update));
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            draw.Add(Measure(Draw));
            // Read before the bare loop uses the same painter again.
            calls = Math.Max(calls, painter.DrawCalls);
            bare.Add(Measure(() => { bodies.Update(); Bare(); }));
        }
        Say("update_ms", Middle(update));
        Say("draw_ms", Middle(draw));
        Say("bare_ms", Middle(bare));
        Say("ratio", (Middle(update) + Middle(draw)) / Middle(bare));
        // Rounded down over 360 frames, so up to 359 stray bytes still read as 0.
        Say("bytes_per_frame", Math.Floor(bytes / (double)(Rounds * Frames)));
        Say("draw_calls", calls);
    }

    /// <summary>A stage with nothing on it but bodies on a floor.</summary>
    static Stage Bodies(int count)
    {
        // Rows of ten: number 23 stands at 3.6, 4. The steps of 1.2 and 2 exceed the size of 0.8
        // by 1.8, so no two overlap at the start.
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

    /// <summary>
    /// Milliseconds per frame, averaged over one round.
    /// </summary>
    static double Measure(Action frame)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++) frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
    }

    /// <summary>
    /// The median, which a few slow rounds don't move. Of 24 values it takes the 13th in order, of
    /// 3 the second; an empty list throws.
    /// </summary>
    static double Middle(List<double> values) => values.Order().ElementAt(values.Count / 2);

    static void Say(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.###}"));

    /// <summary>Starts the game anew and waits for its first picture, then reads how much memory this process took at most.</summary>
    public static void Starts(string game)
    {
        var times = new List<double>();
        for (int i = 0; i < 3; i++)
        {
            // The clock covers the start of the process up to its line "first picture". If the
            // output ends without that line, the loop ends as well. Waiting for the exit comes
            // after the time was taken, and keeps one run from overlapping the next.
            long start = Stopwatch.GetTimestamp();
            using var process = Process.Start(new ProcessStartInfo(game, "--first-picture") { RedirectStandardOutput = true })!;
            while (process.StandardOutput.ReadLine() is { } line && line != "first picture") { }
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            process.WaitForExit();
        }
        Say("first_picture_ms", Middle(times));
        Say("peak_mb", Process.GetCurrentProcess().PeakWorkingSet64 / 1e6);
    }
}
