using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A menu window with an opening animation over a dimmed background. The <see cref="Window"/> belongs to the same object.</summary>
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

    /// <summary>Explains why the window can't be closed yet.</summary>
    public override void ProcessBackButton() => (panel.Window as MenuWindow)?.ShowWaitNote();

    public override void OpenPanelOnly() => panel.Window.Open();
    public override void OnReopened() => panel.Window.RestoreFocus();
    public override void ClosePanelOnly() => panel.Window.Close();
    public override void CloseNotPlayAnimation() => panel.Window.CloseAtOnce();

    /// <summary>Frees the memory of a rarely used window.</summary>
    [PublicApi] public void ClearObject()
    {
        if (isCanDestroyOnClose) Object.Destroy();
    }
}

/// <summary>A menu window without animation.</summary>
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
