using System.Diagnostics;

namespace Krelo.Desktop;

/// <summary>Prints the frame rate and the median and slowest frame times once a second. Turned on by --frame-times.</summary>
sealed class FrameTimes
{
    readonly List<double> times = [];
    long last = Stopwatch.GetTimestamp(), lastPrinted = Stopwatch.GetTimestamp();

    /// <summary>Call it after each rendered frame.</summary>
    public void AddFrame()
    {
        long now = Stopwatch.GetTimestamp();
        times.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
        last = now;
        if (Stopwatch.GetElapsedTime(lastPrinted, now).TotalSeconds < 1) return;
        times.Sort();
        Console.WriteLine($"{times.Count} pictures, middle {times[times.Count / 2]:0.0} ms, slowest twentieth {times[times.Count * 19 / 20]:0.0} ms, slowest {times[^1]:0.0} ms");
        lastPrinted = now;
        times.Clear();
    }
}
