using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Marks an enemy that was painted over twice: a second contour lies around it for as long as this is shown.</summary>
public sealed class DoubleCoat : Component
{
    Figure? Figure => Object.GetAbove<Figure>();

    protected override void OnEnable()
    {
        if (Figure is { } figure) figure.Coat = Pigment.Hot;
    }

    protected override void OnDisable()
    {
        if (Figure is { } figure) figure.Coat = null;
    }
}
