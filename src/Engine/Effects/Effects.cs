using System.Numerics;

namespace Krelo.Engine;

/// <summary>Shows the effects of content/effects in the world: splashes, dust, flames, auras.</summary>
public static class Effects
{
    static EffectWorld World => Stage.Current.Service<EffectWorld>();

    /// <summary>Shows an effect. Its name may end in a pigment: "hit_vermilion", "slash_woad".</summary>
    /// <param name="at">A place in the world; with <paramref name="on"/>, one relative to that object.</param>
    /// <param name="angle">Degrees, from the x axis towards the y axis.</param>
    /// <param name="on">It moves with this object and ends when that is hidden or gone.</param>
    /// <param name="realTime">It runs on while the game is paused or slowed.</param>
    public static EffectPlay Show(string name, Vector2 at, float angle = 0, bool flipped = false, float size = 1, SceneObject? on = null,
        bool realTime = false) =>
        World.Show(name, at, angle, flipped, size, on, realTime);

    /// <summary>Whether there is an effect of this name.</summary>
    public static bool Has(string name) => World.Find(name) != null;

    /// <summary>Has everything painted that a fight in this pigment will show, before the first blow.</summary>
    public static void Warm(Colour pigment) => World.Warm(pigment);

    /// <summary>Takes everything away at once.</summary>
    public static void Clear() => World.Clear();
}

/// <summary>An effect that was shown. It may be forgotten, or stopped.</summary>
public readonly struct EffectPlay
{
    readonly EffectRun? run;
    readonly int turn;

    internal EffectPlay(EffectRun run) => (this.run, turn) = (run, run.Turn);

    /// <summary>It is still to be seen.</summary>
    public bool IsShown => run != null && run.Turn == turn;

    /// <summary>Throws no more; what flies already ends by itself.</summary>
    public void Stop()
    {
        if (IsShown) run!.IsOver = true;
    }
}

/// <summary>Plays an effect for as long as it acts: an aura, a burning lamp, dust from the roof.</summary>
public sealed class EffectSource : Component
{
    EffectPlay play;

    public string Name { get; set; } = "";
    /// <summary>From the object's place.</summary>
    public Vector2 Offset { get; set; }
    public float Size { get; set; } = 1;

    protected internal override void OnEnable()
    {
        if (Name != "") play = Effects.Show(Name, Offset, size: Size, on: Object);
    }

    protected internal override void OnDisable() => play.Stop();
}
