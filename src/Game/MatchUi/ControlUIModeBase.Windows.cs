using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>The windows over the fight. They are built when they are first needed.</summary>
public abstract partial class ControlUIModeBase
{
    ControlUILoading? loading;
    PauseDialog? setting;

    public ControlUILoading controlUILoading => loading ??= new SceneObject("loading", Object).Add<ControlUILoading>();
    public PauseDialog dialogSetting => setting ??= new SceneObject("pause", Object).Add<PauseDialog>(p => p.Build());

    public void TurnOnLoading() => controlUILoading.TurnOnLoading();

    public void TurnOffLoading() => loading?.TurnOffLoading();

    /// <summary>While a window is open, the stick and the buttons of the fight can't be touched.</summary>
    bool Open(Window window)
    {
        if (window.IsOpen) return false;
        lockMoveTouch.IsOn = false;
        window.Open();
        return true;
    }

    void Close(Window? window)
    {
        if (window is not { IsOpen: true }) return;
        lockMoveTouch.IsOn = true;
        window.Close();
    }

    public void OpenSetting() => Open(dialogSetting.Window);
    public void CloseSetting() => Close(setting?.Window);

    public void BackWindow(ManagerModeBase match)
    {
        if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.CloseNotificationPopUp();
        else if (setting is { Window.IsOpen: true }) match.ResumeGame();
        else match.PauseGame();
    }

    public void ShowWind() => imgWind.Object.Show();
    public void ChangeWind(bool isLeft) => imgWind.Show(isLeft);
}
