using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Plays an animation whenever the value of a bar changes.</summary>
public sealed class EffectHealthBar : Component
{
    public Bar health = null!;
    public Action anima = () => { };
    public float lastValue;

    protected override void OnStart() => lastValue = health.Value;

    protected override void OnUpdate()
    {
        if (health.Value == lastValue) return;
        lastValue = health.Value;
        anima();
    }
}
