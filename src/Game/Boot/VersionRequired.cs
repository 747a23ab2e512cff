/*
 * Asks the player to update when the installed version is below a number stored in the settings.
 * SetLocal remembers the installed version and picks the required or the optional message. Both go
 * through ShowMessage, which fills the view and then opens the panel. isForceUpdate carries that
 * decision on to the buttons, to Close and to the back action.
 */
using Krelo.Engine;
using Krelo.Events;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Tells the player about a newer version. If it is required, he can only update or quit.</summary>
public sealed class VersionRequired : AnimatorPanel
{
    public const string keyVersionForceUpdateData = "Key_Force_Update_Ver", keyVersionShouldUpdateData = "Key_Should_Update_Ver";

    VersionRequiredView? createdView;
    int installed;

    [PublicApi] public string urlCheck = "";
    /// <summary>
    /// Starts as true; SetShouldupdate clears it. While it is true, Close does nothing and the view
    /// offers Quit instead of Later.
    /// </summary>
    public bool isForceUpdate = true;

    /// <summary>Created when it is needed, because few players ever see it.</summary>
    VersionRequiredView view => createdView ??= MakeView();

    /// <summary>
    /// Tests the field, not the view property, so that merely asking doesn't create the window.
    /// </summary>
    public override bool IsOpened => createdView != null && base.IsOpened;
    public Label description => view.Text;
    public Button cancel => view.Later;
    public Row grid => view.Row;

    /// <summary>Adds the closed prompt to a screen.</summary>
    public static VersionRequired Make(SceneObject page) => new SceneObject("newer version", page).Add<VersionRequired>();

    VersionRequiredView MakeView()
    {
        // Works on the local variable because createdView is still null here: reading view would
        // call this method again without end.
        var fresh = Object.Add<VersionRequiredView>(v => v.Build());
        fresh.Later.Clicked += Later;
        fresh.Quit.Clicked += UtilityGame.QuitGame;
        fresh.Update.Clicked += OpenMarket;
        fresh.Window.BackPressed += GoBack;
        return fresh;
    }

    /// <summary>Compares the installed version with those that the server last asked for.</summary>
    public void SetLocal(int currentVersion)
    {
        // Must be stored before a message is chosen, since ShowMessage prints it. The required
        // version is tested first and wins if both are higher. Installed 10203 with 10300 required
        // gives the forced prompt, showing 1.3 and 1.2.3; an equal number gives none.
        installed = currentVersion;
        var settings = Stage.Service<Settings>();
        if (currentVersion < settings.GetInt(keyVersionForceUpdateData)) SetForceUpdate();
        else if (currentVersion < settings.GetInt(keyVersionShouldUpdateData)) SetShouldupdate();
    }

    public void SetForceUpdate() => ShowMessage("noti_force_update", keyVersionForceUpdateData);

    public void SetShouldupdate()
    {
        // Cleared before ShowMessage, which passes the flag to the view.
        isForceUpdate = false;
        ShowMessage("noti_should_update", keyVersionShouldUpdateData);
    }

    [PublicApi] public void SetNone() { }

    void ShowMessage(string text, string versionKey)
    {
        int version = Stage.Service<Settings>().GetInt(versionKey);
        view.Show(text, (Write(version), Write(installed)), isForceUpdate, Links.IsPage(ManagerFeatureMain.StorePage));
        Open();
    }

    /// <summary>Formats a version number: 10203 is 1.2.3, and 10300 is 1.3.</summary>
    static string Write(int version) => $"{version / 10000}.{version / 100 % 100}{(version % 100 > 0 ? $".{version % 100}" : "")}";

    public override void Open()
    {
        // A second call while the prompt is open would otherwise play the sound again.
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        OpenPanelOnly();
    }

    public override void Close()
    {
        if (!isForceUpdate) ClosePanelOnly();
    }

    public void Later() => Close();
    [PublicApi] public void Fanpage() => FBManager.Instance?.OpenFanpageOnApp();
    public void OpenMarket() => ManagerFeatureMain.OpenMarket();

    void GoBack()
    {
        // A required update can't be dismissed, so going back only moves the focus to Quit.
        if (isForceUpdate) Stage.Service<WidgetInput>().Focus.Set(view.Quit);
        else Later();
    }
}
