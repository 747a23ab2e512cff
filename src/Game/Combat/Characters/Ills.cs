using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What a hero can suffer from.</summary>
public enum Ill { Poison, Fire, Ice, Wrapped, Dazed, Confused, Slow, Weak }

/// <summary>What a hero suffers from just now. Every cause runs by itself: two things that slow him do it twice, and when one of them
/// ends the other goes on.</summary>
public sealed class Ills : Component
{
    readonly record struct One(Ill Ill, object Cause, float Pace, float Time, float Left);

    readonly List<One> all = [];
    EffectPlay clings, frost;

    /// <summary>What they leave of his steps.</summary>
    public float Pace
    {
        get
        {
            float pace = 1;
            foreach (var one in all) pace *= one.Pace;
            return pace;
        }
    }

    /// <summary>Something still keeps him from moving at all.</summary>
    public bool Holds => Of(Ill.Ice).Left > 0 || Of(Ill.Wrapped).Left > 0;

    /// <summary>Begins, or begins anew what the same cause has done to him before.</summary>
    public void Begin(Ill ill, object cause, float seconds, float pace = 1)
    {
        Remove(ill, cause);
        all.Add(new(ill, cause, pace, seconds, seconds));
        Show();
    }

    public void End(Ill ill, object cause)
    {
        Remove(ill, cause);
        Show();
    }

    void Remove(Ill ill, object cause)
    {
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].Ill == ill && all[i].Cause == cause) all.RemoveAt(i);
    }

    /// <summary>Of all its causes the one that lasts longest: the seconds it still has, and those it had.</summary>
    public (float Left, float Time) Of(Ill ill)
    {
        var longest = (Left: 0f, Time: 0f);
        foreach (var one in all)
            if (one.Ill == ill && one.Left > longest.Left) longest = (one.Left, one.Time);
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

    /// <summary>Poison, flames and stars show themselves.</summary>
    void Show()
    {
        Show(Ill.Slow, "clings", ref clings);
        Show(Ill.Ice, "frost", ref frost);
    }

    void Show(Ill ill, string effect, ref EffectPlay play)
    {
        bool on = Of(ill).Left > 0;
        if (on == play.IsShown) return;
        if (on) play = Effects.Show(effect, default, on: Object); else play.Stop();
    }
}
