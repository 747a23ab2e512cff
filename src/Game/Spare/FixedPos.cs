using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Puts a thing of the world behind a piece of the screen: whoever is presented there stands in his frame.</summary>
public sealed class FixedPos : Component
{
    /// <summary>By then the screen has found its shape.</summary>
    const float Rest = 0.2f;

    public Camera cameraMain = null!;
    public SceneObject posShowPlayerUI = null!;

    protected override void OnStart() => this.StartDelayMethod(Rest, () => Object.WorldPosition = cameraMain.ToWorld(posShowPlayerUI.WorldPosition));
}
