using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Places an object of the world behind an element of the user interface, such as a hero behind his frame.</summary>
public sealed class FixedPos : Component
{
    /// <summary>Delay in seconds, after which the layout of the user interface is final.</summary>
    const float LayoutDelay = 0.2f;

    public Camera cameraMain = null!;
    public SceneObject posShowPlayerUI = null!;

    protected override void OnStart() => this.StartDelayMethod(LayoutDelay, () => Object.WorldPosition = cameraMain.ToWorld(posShowPlayerUI.WorldPosition));
}
