namespace Krelo.Quests;

/// <summary>Shows new players around.</summary>
public sealed class TutorialUiManager : SingletonMonoDontDestroy<TutorialUiManager>
{
    /// <summary>A step is on the screen.</summary>
    public bool isPlaying { get; private set; }

    /// <summary>No lessons until the game ends.</summary>
    public bool isTurnOffTutorial;

    public void Init() => className = nameof(TutorialUiManager);

    /// <summary>Ends the step that is being shown.</summary>
    public void OnClickSkipButton() => isPlaying = false;
}
