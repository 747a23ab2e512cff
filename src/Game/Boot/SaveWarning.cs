/*
 * Compares the current save error with the last one shown, each time Check is called. A new error
 * is due at once, the same one only after the pause, and a check without an error forgets the last
 * one. InvitationWarning shares CanInterrupt.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Warns the player if nothing can be saved. Waits until no match runs, and repeats the warning after <see cref="RepeatSeconds"/> seconds.</summary>
public sealed class SaveWarning
{
    const double RepeatSeconds = 600;

    SaveError lastWarning;
    double lastWarningTime;

    public void Check()
    {
        var stage = Stage.Current;
        var saveError = stage.Service<Settings>().SaveError;
        if (saveError == SaveError.None) lastWarning = saveError;
        // An error shown at second 100 stays quiet at 699 and is due again at 700.
        if (saveError == lastWarning && (saveError == SaveError.None || stage.Clock.RealNow - lastWarningTime < RepeatSeconds))
            return;
        // Nothing is remembered if the popup can't open, so the next check tries again.
        if (!CanInterrupt || !PopupManager.Instance.OpenNotification(TextOf(saveError))) return;
        lastWarning = saveError;
        lastWarningTime = stage.Clock.RealNow;
    }

    internal static bool CanInterrupt =>
        !PopupNeeds.Instance.IsTutorialPlaying && Stage.Current.Scenes.Current is nameof(NameScene.mainMenu) or nameof(NameScene.SelectCharacter);

    static string TextOf(SaveError saveError) => saveError switch
    {
        SaveError.DiskFull => Localize.GetLocalizedString("disk_full"),
        _ => UtilityGame.Format(Localize.GetLocalizedString("folder_refuses"), TypedText.Escape(Folders.Data)),
    };
}
