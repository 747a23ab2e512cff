namespace Krelo.Engine;

/// <summary>The wind over a land at one moment. Everything that hangs, stands or flies there uses it, so that gusts run through the whole scene.</summary>
/// <param name="Time">Game seconds, so that everything stands still when the game is paused. A float would become too inaccurate after some days.</param>
/// <param name="Wind">-1 is a storm to the left, 1 one to the right.</param>
/// <param name="Distance">The distance that the air has moved, in px.</param>
public readonly record struct WindState(double Time, float Wind, double Distance)
{
    /// <summary>The wind on a fair day.</summary>
    public const float Calm = 0.25f;
    /// <summary>The speed of the air in a storm, in px per second.</summary>
    public const float Speed = 560;

    /// <summary>Constant fair weather since the game began.</summary>
    public static WindState FairWeather(Clock clock)
    {
        double time = SecondsOf(clock);
        return new(time, Calm, time * Calm * Speed);
    }

    /// <summary>The game seconds at the rendered frame, which may lie between two updates.</summary>
    public static double SecondsOf(Clock clock) => clock.Now - (1 - clock.Interpolation) * clock.Delta;

    /// <summary>The strength of gusts at a position, from 0 to 1. They move with the wind and never repeat exactly.</summary>
    public float Gust(float x)
    {
        double at = (x - Distance) * 0.0043;
        return (float)(0.5 + 0.27 * Math.Sin(at) + 0.23 * Math.Sin(at * 2.37 + 1.1 + Time * 0.11));
    }
}
