namespace Krelo.Engine;

/// <summary>Everything below this object belongs to the window, not to the world: px of 1280 x 720, y down, drawn in tree order.</summary>
public sealed class ScreenRoot : Component
{
    /// <summary>Higher ones lie on top.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (!IsActing) return;
            Renderer.Of(Stage).Leave(this);
            Renderer.Of(Stage).Join(this);
        }
    }

    int order;

    protected internal override void OnEnable() => Renderer.Of(Stage).Join(this);
    protected internal override void OnDisable() => Renderer.Of(Stage).Leave(this);
}
