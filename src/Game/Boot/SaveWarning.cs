using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Warns the player if nothing can be saved. Waits until no match runs, and repeats the warning after <see cref="Reminder"/> seconds.</summary>
public sealed class SaveWarning
{
    const double Reminder = 600;

    SaveError told;
    double toldAt;

    public void Check()
    {
        var stage = Stage.Current;
        var trouble = stage.Service<Settings>().SaveError;
        if (trouble == SaveError.None) told = trouble;
        if (trouble == told && (trouble == SaveError.None || stage.Clock.RealNow - toldAt < Reminder)) return;
        if (!IsCalm || !PopupManager.Instance.OpenNotification(TextOf(trouble))) return;
        (told, toldAt) = (trouble, stage.Clock.RealNow);
    }

    internal static bool IsCalm =>
        !PopupNeeds.Instance.IsTutorialPlaying && Stage.Current.Scenes.Current is nameof(NameScene.mainMenu) or nameof(NameScene.SelectCharacter);

    static string TextOf(SaveError trouble) => trouble switch
    {
        SaveError.DiskFull => Localize.GetLocalizedString("disk_full"),
        _ => UtilityGame.Format(Localize.GetLocalizedString("folder_refuses"), TypedText.Escape(Folders.Data)),
    };
}
