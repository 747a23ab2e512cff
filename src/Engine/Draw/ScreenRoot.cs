namespace Krelo.Engine;

/// <summary>The root of a window layer. Objects below it belong to the screen, not to the world: in px of 1280 x 720, y down, drawn in the order of the
/// tree.</summary>
public sealed class ScreenRoot : Component
{
    /// <summary>Layers with a higher order are drawn on top.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (!IsActive) return;
            Renderer.Of(Stage).Remove(this);
            Renderer.Of(Stage).Add(this);
        }
    }

    int order;

    protected internal override void OnEnable() => Renderer.Of(Stage).Add(this);
    protected internal override void OnDisable() => Renderer.Of(Stage).Remove(this);
}
