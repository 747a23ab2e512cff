using System.Diagnostics;

namespace Krelo.Desktop;

/// <summary>Says once a second how many pictures there were, and how long the slow ones took: "--frame-times".</summary>
sealed class FrameTimes
{
    readonly List<double> times = [];
    long last = Stopwatch.GetTimestamp(), said = Stopwatch.GetTimestamp();

    /// <summary>To be called after every picture.</summary>
    public void Count()
    {
        long now = Stopwatch.GetTimestamp();
        times.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
        last = now;
        if (Stopwatch.GetElapsedTime(said, now).TotalSeconds < 1) return;
        times.Sort();
        Console.WriteLine($"{times.Count} pictures, middle {times[times.Count / 2]:0.0} ms, slowest twentieth {times[times.Count * 19 / 20]:0.0} ms, slowest {times[^1]:0.0} ms");
        said = now;
        times.Clear();
    }
}
