using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Spins a flat object around its vertical axis, like a coin.</summary>
public sealed class Rotate : Component
{
    const float DegreesPerSecond = 100;

    float angle, width;

    protected override void OnStart() => width = Object.Scale.X;

    protected override void OnUpdate()
    {
        angle = (angle + DegreesPerSecond * Time.Delta) % 360;
        Object.Scale = Object.Scale with { X = width * MathF.Cos(angle * Angles.ToRadians) };
    }
}
