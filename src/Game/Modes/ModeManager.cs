using Krelo.Core;

namespace Krelo.Modes;

/// <summary>Knows the mode of the match that is being played or prepared.</summary>
public sealed class ModeManager : SingletonMonoDontDestroy<ModeManager>
{
    public TypeMode CurrentModePlay { get; set; }

    protected override void OnCreate() => className = nameof(ModeManager);

    public void Init() { }
}
