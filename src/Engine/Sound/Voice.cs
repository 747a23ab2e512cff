using System.Numerics;

namespace Krelo.Engine;

/// <summary>A sound that is being played.</summary>
public sealed class Voice : IWaitable
{
    internal SoundKind Kind = null!;
    internal SoundClip? Clip;
    internal bool Loops;
    /// <summary>Whether no other code refers to it, so that it can be reused.</summary>
    internal bool IsReusable;
    internal object? Owner;
    internal float GainDecibels;
    internal double StartTime;
    internal uint Source;
    /// <summary>Volume from 0 to 1 with which loops fade in and out.</summary>
    internal float Fade;
    internal bool Ending;
    internal float Gain, Pan;

    internal Voice Begin(SoundKind kind, SoundClip? clip, bool loops, object? owner, float trim, double begun)
    {
        Kind = kind;
        Clip = clip;
        Loops = loops;
        Owner = owner;
        GainDecibels = trim;
        StartTime = begun;
        Source = 0;
        Fade = loops ? 0 : 1;
        Ending = false;
        Gain = 1;
        Pan = 0;
        IsDone = false;
        return this;
    }

    public string Name => Kind.Name;
    public float Volume { get; set; } = 1;
    /// <summary>2 is an octave higher.</summary>
    public float Pitch { get; set; } = 1;
    /// <summary>Its position in the world; null is everywhere. A loop follows the object that owns it.</summary>
    public Vector2? At { get; set; }
    public bool IsDone { get; internal set; }

    /// <summary>Fades a loop out; stops any other sound at once.</summary>
    public void Stop() => Ending = true;
}
