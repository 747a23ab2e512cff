using System.Numerics;

namespace Krelo.Engine;

/// <summary>Shows the effects of content/effects in the world: splashes, dust, flames, auras.</summary>
public static class Effects
{
    static EffectWorld World => Stage.Current.Service<EffectWorld>();

    /// <summary>Shows an effect. Its name may end in a pigment: "hit_vermilion", "slash_woad".</summary>
    /// <param name="at">The position in the world, or relative to <paramref name="on"/>.</param>
    /// <param name="angle">Degrees, from the x axis towards the y axis.</param>
    /// <param name="on">The effect moves along with this object, and ends when it is hidden or destroyed.</param>
    /// <param name="realTime">Whether the effect runs on at normal speed while the game is paused or slowed down.</param>
    public static EffectPlay Show(string name, Vector2 at, float angle = 0, bool flipped = false, float size = 1, SceneObject? on = null,
        bool realTime = false) =>
        World.Show(name, at, angle, flipped, size, on, realTime);

    /// <summary>Whether there is an effect of this name.</summary>
    public static bool Has(string name) => World.Find(name) != null;

    /// <summary>Paints everything in advance that a fight in this pigment will show.</summary>
    public static void Prerender(Colour pigment) => World.Prerender(pigment);

    /// <summary>Removes all effects at once.</summary>
    public static void Clear() => World.Clear();
}

/// <summary>A handle to an effect that was shown. It needn't be kept.</summary>
public readonly struct EffectPlay
{
    readonly EffectRun? run;
    readonly int turn;

    internal EffectPlay(EffectRun run)
    {
        this.run = run;
        turn = run.Turn;
    }

    /// <summary>Whether anything of the effect is still visible.</summary>
    public bool IsShown => run != null && run.Turn == turn;

    /// <summary>Stops emitting particles. Those that are in flight end normally.</summary>
    public void Stop()
    {
        if (IsShown) run!.IsOver = true;
    }
}

/// <summary>Plays an effect while the component is active: an aura, a burning lamp, dust from the roof.</summary>
public sealed class EffectSource : Component
{
    EffectPlay play;

    public string Name { get; set; } = "";
    /// <summary>Relative to the object.</summary>
    public Vector2 Offset { get; set; }
    public float Size { get; set; } = 1;

    protected internal override void OnEnable()
    {
        if (Name != "") play = Effects.Show(Name, Offset, size: Size, on: Object);
    }

    protected internal override void OnDisable() => play.Stop();
}
