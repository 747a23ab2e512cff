namespace Krelo.Engine;

/// <summary>The air over a land at one moment. All that hangs, stands or flies there leans on it, so that a gust runs through the whole picture.</summary>
/// <param name="Time">Game seconds: whatever moves stands still with them. Like the way they grow for days, in which short numbers would become coarse.</param>
/// <param name="Wind">-1 is a storm to the left, 1 one to the right.</param>
/// <param name="Way">How far the air has come, in px.</param>
public readonly record struct Air(double Time, float Wind, double Way)
{
    /// <summary>The breeze of a fair day.</summary>
    public const float Calm = 0.25f;
    /// <summary>Of a storm, in px a second.</summary>
    public const float Speed = 560;

    /// <summary>A fair day since the beginning.</summary>
    public static Air Fair(Clock clock)
    {
        double time = SecondsOf(clock);
        return new(time, Calm, time * Calm * Speed);
    }

    /// <summary>The game seconds of the picture, which may lie between two updates.</summary>
    public static double SecondsOf(Clock clock) => clock.Now - (1 - clock.Between) * clock.Delta;

    /// <summary>0 to 1: gusts come with the wind, never quite the same.</summary>
    public float Gust(float x)
    {
        double at = (x - Way) * 0.0043;
        return (float)(0.5 + 0.27 * Math.Sin(at) + 0.23 * Math.Sin(at * 2.37 + 1.1 + Time * 0.11));
    }
}
