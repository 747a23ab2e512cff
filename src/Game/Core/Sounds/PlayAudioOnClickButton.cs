using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Gives a button a sound of its own.</summary>
public sealed class PlayAudioOnClickButton : Component
{
    public TypeSoundSE typeSound = TypeSoundSE.ClickButton;
}
