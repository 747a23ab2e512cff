using System.Numerics;

namespace Krelo.Engine;

/// <summary>Amplitude of a camera shake in world units, its duration, and its oscillations per second.</summary>
public readonly record struct ShakePreset(Vector2 Strength, float Seconds, float Rate = 18);

/// <summary>Adds up the running shakes. Each fades out; together they never exceed the largest amplitude.</summary>
sealed class CameraShake
{
    readonly List<(ShakePreset Preset, float Time)> running = [];

    public Vector2 Offset { get; private set; }

    public void Add(ShakePreset preset) => running.Add((preset, 0));

    public void Advance(float seconds)
    {
        if (running.Count == 0 || seconds <= 0) return;
        var sum = Vector2.Zero;
        var most = Vector2.Zero;
        for (int i = running.Count - 1; i >= 0; i--)
        {
            var (preset, time) = running[i];
            time += seconds;
            if (time >= preset.Seconds) { running.RemoveAt(i); continue; }
            running[i] = (preset, time);
            float left = 1 - time / preset.Seconds, phase = time * preset.Rate * MathF.Tau;
            // two waves with unrelated frequencies look irregular
            sum += preset.Strength * left * left * new Vector2(MathF.Sin(phase * 0.83f + 0.9f), -MathF.Cos(phase) * 0.7f - 0.3f * MathF.Cos(phase * 1.7f));
            most = Vector2.Max(most, preset.Strength);
        }
        Offset = Vector2.Clamp(sum, -most, most);
    }
}
