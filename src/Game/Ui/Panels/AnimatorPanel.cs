using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A window on a sheet that unrolls over a dimmed ground. The sheet belongs to the same object.</summary>
public abstract class AnimatorPanel : MainMenuBasePanel
{
    UIAniamtionOnOff? sheet;

    public UIAniamtionOnOff panel => sheet ??= new(Get<Window>() ?? throw new InvalidOperationException($"{GetType().Name} has no window."));

    public override bool IsOpened => panel.IsOpen;

    public override void Open()
    {
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        OpenPanelOnly();
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        Controller?.CloseCurrentPopupAndOpenOrigin();
    }

    /// <summary>Nobody presses the way back in vain: what can't be left yet says so.</summary>
    public override void ProcessBackButton() => (panel.Window as MenuWindow)?.SayWait();

    public override void OpenPanelOnly() => panel.Window.Open();
    public override void ComeAgain() => panel.Window.GoOn();
    public override void ClosePanelOnly() => panel.Window.Close();
    public override void CloseNotPlayAnimation() => panel.Window.CloseAtOnce();

    /// <summary>Frees the memory of a window that is seldom needed.</summary>
    [Offered] public void ClearObject()
    {
        if (isCanDestroyOnClose) Object.Destroy();
    }
}

/// <summary>A window that is simply shown and hidden.</summary>
public abstract class StaticPanel : MainMenuBasePanel
{
    public SceneObject panelWindow = null!;
    public SceneObject? layerBg;

    public override bool IsOpened => panelWindow.IsShownInScene;

    public override void Open() => OpenPanelOnly();

    public override void Close()
    {
        ClosePanelOnly();
        OpenPanelParent();
    }

    public override void OpenPanelOnly() => Show(true);
    public override void ClosePanelOnly() => Show(false);
    public override void CloseNotPlayAnimation() => ClosePanelOnly();

    void Show(bool show)
    {
        panelWindow.Show(show);
        layerBg?.Show(show);
    }
}
