using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Manages the windows of the main menu and the way back from each. Windows are created on first use, from the template "UI/" + name.</summary>
public sealed class PanelController : Component
{
    readonly Dictionary<TypeWindowInMainMenu, MainMenuBasePanel> allController = [];

    /// <summary>The window in front; None if no window is open.</summary>
    public TypeWindowInMainMenu currentWindow { get; private set; }
    /// <summary>The window from which the one in front was opened.</summary>
    public TypeWindowInMainMenu originWindow { get; private set; }
    /// <summary>Whether a window is about to open automatically. No other one should open then.</summary>
    public bool OpensSoon { get; set; }
    /// <summary>Whether the menu is revealing a new building. No tutorial should start then.</summary>
    public bool IsRevealingBuilding { get; set; }
    /// <summary>Whether something new was revealed in this visit. Tutorials about older features wait for another one.</summary>
    public bool HasNews { get; set; }

    /// <summary>Whether the player looks at received rewards, or at a window opened from there. Other messages wait.</summary>
    public bool IsReceiving
    {
        get
        {
            var panel = GetControllerUI(currentWindow);
            // the limit prevents an endless loop if two windows opened each other
            for (int steps = 0; panel != null && steps < 9; steps++, panel = GetControllerUI(panel.originPanelType))
                if (panel.windowType == TypeWindowInMainMenu.ShowItems) return true;
            return false;
        }
    }

    /// <summary>The controller of the open main menu; null outside the menu.</summary>
    public static PanelController? Instance => Stage.Current.Service<MainMenuBasePanel.Host>().Controller;

    /// <summary>Raised when the back step leaves the main menu.</summary>
    public event Action? Left;
    /// <summary>Raised when a window is requested, so that unused ones can be freed.</summary>
    public event Action<MainMenuBasePanel>? WindowRequested;

    protected override void OnCreate()
    {
        Stage.Service<MainMenuBasePanel.Host>().Controller = this;
        this.RegisterListener(EventID.ReceiveItemData, (_, post) => Run(RewardItems.Show(post)));
    }

    protected override void OnDestroy()
    {
        var host = Stage.Service<MainMenuBasePanel.Host>();
        if (host.Controller == this) host.Controller = null;
    }

    // ---- access

    /// <summary>A window, created if necessary. Null for None and for windows without a template.</summary>
    public MainMenuBasePanel? GetPanelPopup(TypeWindowInMainMenu type)
    {
        if (type == TypeWindowInMainMenu.None) return null;
        var panel = GetControllerUI(type) ?? LoadFromResources(type);
        if (panel != null) WindowRequested?.Invoke(panel);
        return panel;
    }

    /// <summary>Returns a window as its class, or as an interface that other modules use.</summary>
    public T? GetPanelControl<T>(TypeWindowInMainMenu type) where T : class => GetPanelPopup(type) as T;

    /// <summary>A window that exists already; otherwise null.</summary>
    public MainMenuBasePanel? GetControllerUI(TypeWindowInMainMenu type) =>
        allController.GetValueOrDefault(type) is { IsDestroyed: false } panel ? panel : null;
    [PublicApi] public bool isExistInScene(TypeWindowInMainMenu type) => GetControllerUI(type) != null;

    MainMenuBasePanel? LoadFromResources(TypeWindowInMainMenu type)
    {
        try
        {
            if (Stage.Templates.Make($"UI/{type}", Object)?.Get<MainMenuBasePanel>() is not { } panel) return null;
            panel.windowType = type;
            return allController[type] = panel;
        }
        catch (Exception error)
        {
            Log.Error(error);
            return null;
        }
    }

    // ---- opening

    /// <summary>Shows a window in front; null only resets the state.</summary>
    public void OpenPopup(MainMenuBasePanel? panel)
    {
        currentWindow = panel?.windowType ?? TypeWindowInMainMenu.None;
        panel?.Open();
        originWindow = panel?.originPanelType ?? TypeWindowInMainMenu.None;
    }

    /// <summary>Opens a window without storing from where.</summary>
    public void OpenPopupOnly(TypeWindowInMainMenu type) => OpenPopup(GetPanelPopup(type));

    /// <summary>Opens a window on the way back from another one.</summary>
    internal void Reopen(TypeWindowInMainMenu type)
    {
        var panel = GetPanelPopup(type);
        if (panel is not { IsOpened: false })
        {
            OpenPopup(panel);
            return;
        }
        panel.IsReopening = true;
        try { OpenPopup(panel); }
        finally { panel.IsReopening = false; }
        panel.OnReopened();
    }

    /// <summary>Opens a window over the current one.</summary>
    /// <param name="back">Called when the player returns from the window.</param>
    public void OpenPopupAndKeepParent(TypeWindowInMainMenu type, Action? back = null)
    {
        if (GetPanelPopup(type) is not { } panel) return;
        if (type != currentWindow) SetOrigin(panel, back);
        OpenPopup(panel);
    }

    /// <summary>Opens a window in place of the current one, which opens again on the way back.</summary>
    public void OpenPopupAndCloseParent(TypeWindowInMainMenu type, Action? back = null)
    {
        if (type == currentWindow || GetPanelPopup(type) is not { } panel) return;
        SetOrigin(panel, back);
        ClosePanel(GetControllerUI(currentWindow), isImmediate: true);
        OpenPopup(panel);
    }

    /// <summary>Opens a window in place of all open ones.</summary>
    public void OpenPopupAndCloseAllParentBefore(TypeWindowInMainMenu type, Action? back = null)
    {
        if (type == currentWindow || GetPanelPopup(type) is not { } panel) return;
        SetOrigin(panel, back);
        CloseAllOpen();
        OpenPopup(panel);
    }

    void SetOrigin(MainMenuBasePanel panel, Action? back)
    {
        if (panel.IsOpened) ClosePanel(panel, isImmediate: true);       // it may be below windows that were opened from it, so it is opened again in front
        panel.AddCallBack(back);
        panel.originPanelType = currentWindow;
    }

    /// <summary>Shows the previous windows below the current one again, up to the nearest full-screen window, so that it doesn't lie over the bare
    /// menu.</summary>
    public void ShowWindowsBelow()
    {
        if (GetControllerUI(currentWindow) is not { } front) return;
        var below = new Stack<MainMenuBasePanel>();
        for (var panel = front; panel.Get<MenuWindow>() == null
            && GetControllerUI(panel.originPanelType) is { IsOpened: false } next
            && !below.Contains(next); panel = next)
            below.Push(next);
        if (below.Count == 0) return;
        foreach (var panel in below) panel.OpenPanelOnly();
        front.CloseNotPlayAnimation();
        front.OpenPanelOnly();
    }

    // ---- closing

    public void ClosePanel(MainMenuBasePanel? panel, bool isImmediate)
    {
        if (isImmediate) panel?.CloseNotPlayAnimation();
        else panel?.ClosePanelOnly();
    }

    void CloseAllOpen()
    {
        foreach (var panel in allController.Values.ToArray())
            if (panel is { IsDestroyed: false, IsOpened: true }) panel.CloseNotPlayAnimation();
    }

    /// <summary>Closes the current window and returns to the one from which it was opened.</summary>
    public void CloseCurrentPopupAndOpenOrigin()
    {
        if (GetControllerUI(currentWindow) is not { } panel)
        {
            CloseAllOpen();
            return;
        }
        if (!panel.CanClose)
        {
            panel.ProcessBackButton();
            return;
        }
        ClosePanel(panel, GetPanelPopup(originWindow) is { IsOpened: false });       // immediately if the previous window has to open in its place
        panel.OpenPanelParent();
        try { panel.CallActionOpenParentAgain(); }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>Closes the current window and all that led to it, and clears the history.</summary>
    public void CloseToNonePopup()
    {
        while (GetControllerUI(currentWindow) is { } panel)
        {
            var next = panel.originPanelType;
            panel.originPanelTypes.Clear();                // two windows may have opened each other: this prevents an endless loop
            panel.listActionCallBackOpenParentAgain.Clear();
            ClosePanel(panel, isImmediate: false);
            currentWindow = next;
        }
        currentWindow = originWindow = TypeWindowInMainMenu.None;
    }

    [PublicApi] public void CloseToPopup(TypeWindowInMainMenu type)
    {
        CloseToNonePopup();
        OpenPopupOnly(type);
    }

    // ---- hiding the window for a popup

    public void HideCurrentPanel() => GetControllerUI(currentWindow)?.ClosePanelOnly();

    public void ShowCurrentPanel()
    {
        if (GetControllerUI(currentWindow) is not { IsOpened: false } panel) return;
        panel.OpenPanelOnly();
        panel.OnReopened();
    }

    /// <summary>Handles the back key in the main menu.</summary>
    public void BackGlobalWindow()
    {
        if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.CloseNotificationPopUp();
        else if (currentWindow != TypeWindowInMainMenu.None) CloseCurrentPopupAndOpenOrigin();
        else Left?.Invoke();
    }
}
