using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Hides its object some seconds after it has first been seen.</summary>
public sealed class TurnOffZoomCam : Component
{
    public float time;

    protected override void OnStart() => this.StartDelayMethod(time, () => Object.Hide());
}
