namespace Krelo.Engine;

/// <summary>The time of a stage: 60 updates a second, game seconds that can slow down or stand still, real seconds that can't.</summary>
public sealed class Clock
{
    public const float Tick = 1 / 60f;
    public const float PhysicsTick = 0.02f;

    /// <summary>0 is paused, 1 is normal.</summary>
    public float Scale { get; set; } = 1;
    /// <summary>Game seconds of this update.</summary>
    public float Delta => (float)(Tick * (double)Scale);
    public double Now { get; internal set; }
    public double RealNow { get; internal set; }
    public long Frame { get; internal set; }
    /// <summary>How far the picture is between the last two updates, 0 to 1.</summary>
    public float Between { get; internal set; } = 1;
    /// <summary>The calendar: tests set it.</summary>
    public Func<DateTime> Calendar { get; set; } = () => DateTime.Now;
}

/// <summary>Short ways to the clock of the current stage.</summary>
public static class Time
{
    static Clock Clock => Stage.Current.Clock;

    /// <summary>Game seconds of this update; 0 while paused.</summary>
    public static float Delta => Clock.Delta;
    /// <summary>Real seconds of this update, paused or not.</summary>
    public static float RealDelta => Clock.Tick;
    public static float Now => (float)Clock.Now;
    public static float RealNow => (float)Clock.RealNow;
    public static long Frame => Clock.Frame;
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
    /// <summary>Date and time of day on this machine.</summary>
    public static DateTime LocalNow => Clock.Calendar();
}
