using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Marks a special enemy by a second contour for as long as this object is shown.</summary>
public sealed class DoubleCoat : Component
{
    Figure? Figure => Object.GetInAncestors<Figure>();

    protected override void OnEnable()
    {
        if (Figure is { } figure) figure.OutlineColour = Pigment.Hot;
    }

    protected override void OnDisable()
    {
        if (Figure is { } figure) figure.OutlineColour = null;
    }
}
