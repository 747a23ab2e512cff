using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Enlarges an object if the window is wider than the layout for which it was designed.</summary>
public sealed class FixScaleScreen : Component
{
    /// <summary>Aspect ratio (width / height) up to which the object keeps its size.</summary>
    public float min_W_H;

    protected override void OnCreate()
    {
        var window = Stage.Service<Screen>().Size;
        if (window.X / window.Y > min_W_H) Object.Scale *= window.X / window.Y / min_W_H;
    }
}
