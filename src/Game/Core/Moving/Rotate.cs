using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Turns a flat thing about its upright axis, like a coin.</summary>
public sealed class Rotate : Component
{
    const float DegreesPerSecond = 100;

    float angle, width;

    protected override void OnStart() => width = Object.Scale.X;

    protected override void OnUpdate()
    {
        angle = (angle + DegreesPerSecond * Time.Delta) % 360;
        Object.Scale = Object.Scale with { X = width * MathF.Cos(angle * MathF.PI / 180) };
    }
}
