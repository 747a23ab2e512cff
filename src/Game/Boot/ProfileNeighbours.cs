using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;

namespace Krelo.Boot;

/// <summary>The answers of the game's folders to what the profile asks.</summary>
sealed class ProfileNeighbours : Neighbours
{
    public override TypeMode CurrentModePlay => ModeManager.Instance.CurrentModePlay;
    public override bool IsTutorialPlaying => TutorialUiManager.Instance.isPlaying;
}
