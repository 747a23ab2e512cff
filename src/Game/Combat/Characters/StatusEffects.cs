using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Negative status effects of a hero.</summary>
public enum StatusEffect { Poison, Fire, Ice, Wrapped, Dazed, Confused, Slow, Weak }

/// <summary>The negative status effects that a hero is under. Each cause has its own timer: two causes of slowness multiply, and when one ends the other goes
/// on.</summary>
public sealed class StatusEffects : Component
{
    readonly record struct ActiveEffect(StatusEffect StatusEffect, object Cause, float SpeedFactor, float Time, float Left);

    readonly List<ActiveEffect> all = [];
    EffectPlay slowEffect, iceEffect;

    /// <summary>Factor of all status effects on the walking speed.</summary>
    public float SpeedFactor
    {
        get
        {
            float speedFactor = 1;
            foreach (var one in all) speedFactor *= one.SpeedFactor;
            return speedFactor;
        }
    }

    /// <summary>Whether a status effect keeps the hero from moving at all.</summary>
    public bool Immobilises => Of(StatusEffect.Ice).Left > 0 || Of(StatusEffect.Wrapped).Left > 0;

    /// <summary>Starts a status effect. If the same cause has already started it, it restarts.</summary>
    public void Begin(StatusEffect statusEffect, object cause, float seconds, float speedFactor = 1)
    {
        Remove(statusEffect, cause);
        all.Add(new(statusEffect, cause, speedFactor, seconds, seconds));
        Show();
    }

    public void End(StatusEffect statusEffect, object cause)
    {
        Remove(statusEffect, cause);
        Show();
    }

    void Remove(StatusEffect statusEffect, object cause)
    {
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].StatusEffect == statusEffect && all[i].Cause == cause) all.RemoveAt(i);
    }

    /// <summary>Remaining and total seconds of the status effect; of several causes, those of the one that lasts longest.</summary>
    public (float Left, float Time) Of(StatusEffect statusEffect)
    {
        var longest = (Left: 0f, Time: 0f);
        foreach (var one in all)
            if (one.StatusEffect == statusEffect && one.Left > longest.Left) longest = (one.Left, one.Time);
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
        Show(StatusEffect.Slow, "clings", ref slowEffect);
        Show(StatusEffect.Ice, "frost", ref iceEffect);
    }

    void Show(StatusEffect statusEffect, string effect, ref EffectPlay play)
    {
        bool on = Of(statusEffect).Left > 0;
        if (on == play.IsShown) return;
        if (on) play = Effects.Show(effect, default, on: Object); else play.Stop();
    }
}
