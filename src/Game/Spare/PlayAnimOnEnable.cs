using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Starts an animation clip whenever its object is shown.</summary>
public sealed class PlayAnimOnEnable : Component
{
    public string a_showTime = "";
    /// <summary>The animated figure. By default, the one on the same object.</summary>
    public Figure? skeletonAnimation;
    public bool loop;

    protected override void OnEnable()
    {
        skeletonAnimation ??= Get<Figure>();
        skeletonAnimation?.Play(0, a_showTime, loop);
    }
}
