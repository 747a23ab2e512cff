using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Hides its object a number of seconds after it was first shown.</summary>
public sealed class TurnOffZoomCam : Component
{
    public float time;

    protected override void OnStart() => this.StartDelayMethod(time, () => Object.Hide());
}
