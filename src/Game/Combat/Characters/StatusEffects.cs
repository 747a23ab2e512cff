using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Negative status effects of a hero.</summary>
public enum StatusEffect { Poison, Fire, Ice, Wrapped, Dazed, Confused, Slow, Weak }

/// <summary>The negative status effects that a hero is under. Each cause has its own timer: two causes of slowness multiply, and when one ends the other goes
/// on.</summary>
public sealed class StatusEffects : Component
{
    readonly record struct One(StatusEffect StatusEffect, object Cause, float SpeedFactor, float Time, float Left);

    readonly List<One> all = [];
    EffectPlay clings, frost;

    /// <summary>Factor of all status effects on the walking speed.</summary>
    public float SpeedFactor
    {
        get
        {
            float pace = 1;
            foreach (var one in all) pace *= one.SpeedFactor;
            return pace;
        }
    }

    /// <summary>Whether a status effect keeps the hero from moving at all.</summary>
    public bool Immobilises => Of(StatusEffect.Ice).Left > 0 || Of(StatusEffect.Wrapped).Left > 0;

    /// <summary>Starts a status effect. If the same cause has already started it, it restarts.</summary>
    public void Begin(StatusEffect ill, object cause, float seconds, float pace = 1)
    {
        Remove(ill, cause);
        all.Add(new(ill, cause, pace, seconds, seconds));
        Show();
    }

    public void End(StatusEffect ill, object cause)
    {
        Remove(ill, cause);
        Show();
    }

    void Remove(StatusEffect ill, object cause)
    {
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].StatusEffect == ill && all[i].Cause == cause) all.RemoveAt(i);
    }

    /// <summary>Remaining and total seconds of the status effect; of several causes, those of the one that lasts longest.</summary>
    public (float Left, float Time) Of(StatusEffect ill)
    {
        var longest = (Left: 0f, Time: 0f);
        foreach (var one in all)
            if (one.StatusEffect == ill && one.Left > longest.Left) longest = (one.Left, one.Time);
        return longest;
    }

    public void Clear()
    {
        all.Clear();
        Show();
    }

    protected override void OnUpdate()
    {
        if (all.Count == 0) return;
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].Left <= Time.Delta) all.RemoveAt(i);
            else all[i] = all[i] with { Left = all[i].Left - Time.Delta };
        Show();
    }

    protected override void OnDisable() => Clear();

    /// <summary>Updates the visual effects of slowness and ice. The other status effects have their own.</summary>
    void Show()
    {
        Show(StatusEffect.Slow, "clings", ref clings);
        Show(StatusEffect.Ice, "frost", ref frost);
    }

    void Show(StatusEffect ill, string effect, ref EffectPlay play)
    {
        bool on = Of(ill).Left > 0;
        if (on == play.IsShown) return;
        if (on) play = Effects.Show(effect, default, on: Object); else play.Stop();
    }
}
