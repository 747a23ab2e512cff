namespace Krelo.Engine;

/// <summary>The air over a land at one moment. All that hangs, stands or flies there leans on it, so that a gust runs through the whole picture.</summary>
/// <param name="Time">Game seconds: whatever moves stands still with them.</param>
/// <param name="Wind">-1 is a storm to the left, 1 one to the right.</param>
/// <param name="Way">How far the air has come, in px.</param>
public readonly record struct Air(float Time, float Wind, float Way)
{
    /// <summary>The breeze of a fair day.</summary>
    public const float Calm = 0.25f;
    /// <summary>Of a storm, in px a second.</summary>
    public const float Speed = 560;

    /// <summary>A fair day since the beginning.</summary>
    public static Air Fair(Clock clock)
    {
        float time = SecondsOf(clock);
        return new(time, Calm, time * Calm * Speed);
    }

    /// <summary>The game seconds of the picture, which may lie between two updates.</summary>
    public static float SecondsOf(Clock clock) => (float)(clock.Now - (1 - clock.Between) * clock.Delta);

    /// <summary>0 to 1: gusts come with the wind, never quite the same.</summary>
    public float Gust(float x)
    {
        float at = (x - Way) * 0.0043f;
        return 0.5f + 0.27f * MathF.Sin(at) + 0.23f * MathF.Sin(at * 2.37f + 1.1f + Time * 0.11f);
    }
}
