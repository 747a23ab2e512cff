using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Begins a clip whenever its figure is shown.</summary>
public sealed class PlayAnimOnEnable : Component
{
    public string a_showTime = "";
    /// <summary>Its own, unless another one is set.</summary>
    public Figure? skeletonAnimation;
    public bool loop;

    protected override void OnEnable()
    {
        skeletonAnimation ??= Get<Figure>();
        skeletonAnimation?.Set(0, a_showTime, loop);
    }
}
