using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Sets the click sound of its button.</summary>
public sealed class PlayAudioOnClickButton : Component
{
    public TypeSoundSE typeSound = TypeSoundSE.ClickButton;
}
