namespace Krelo.Engine;

/// <summary>The clock of a stage, which makes 60 updates a second. Game time can slow down or pause; real time can't.</summary>
public sealed class Clock
{
    public const float Tick = 1 / 60f;
    public const float PhysicsTick = 0.02f;

    /// <summary>Speed of game time: 0 is paused, 1 is normal.</summary>
    public float Scale { get; set; } = 1;
    /// <summary>Game seconds that pass in this update.</summary>
    public float Delta => (float)(Tick * (double)Scale);
    /// <summary>Game seconds since the stage began.</summary>
    public double Now { get; internal set; }
    /// <summary>Real seconds since the stage began.</summary>
    public double RealNow { get; internal set; }
    /// <summary>The number of this update.</summary>
    public long Frame { get; internal set; }
    /// <summary>Where the rendered frame lies between the last two updates, from 0 to 1: used for interpolation.</summary>
    public float Interpolation { get; internal set; } = 1;
    /// <summary>Returns the local date and time; tests replace it.</summary>
    public Func<DateTime> Calendar { get; set; } = () => DateTime.Now;
}

/// <summary>Shortcuts to the clock of the current stage.</summary>
public static class Time
{
    static Clock Clock => Stage.Current.Clock;

    /// <summary>Game seconds that pass in this update; 0 while paused.</summary>
    public static float Delta => Clock.Delta;
    /// <summary>Real seconds that pass in each update, paused or not.</summary>
    public static float RealDelta => Clock.Tick;
    public static float Now => (float)Clock.Now;
    public static float RealNow => (float)Clock.RealNow;
    public static long Frame => Clock.Frame;
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
    /// <summary>Date and time of day on this machine.</summary>
    public static DateTime LocalNow => Clock.Calendar();
}
