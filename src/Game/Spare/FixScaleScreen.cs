using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Enlarges a thing on windows that are wider than it was made for.</summary>
public sealed class FixScaleScreen : Component
{
    /// <summary>The widest shape, width by height, for which it is large enough.</summary>
    public float min_W_H;

    protected override void OnCreate()
    {
        var window = Stage.Service<Screen>().Size;
        if (window.X / window.Y > min_W_H) Object.Scale *= window.X / window.Y / min_W_H;
    }
}
