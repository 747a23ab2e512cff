using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Knows the windows of the main menu: which one is in front, and where the way back leads from each. A window is made when it is first asked for,
/// from the template "UI/" + its name.</summary>
public sealed class PanelController : Component
{
    readonly Dictionary<TypeWindowInMainMenu, MainMenuBasePanel> allController = [];

    /// <summary>The window in front; None while only the street is seen.</summary>
    public TypeWindowInMainMenu currentWindow { get; private set; }
    /// <summary>Where the window in front was opened from.</summary>
    public TypeWindowInMainMenu originWindow { get; private set; }
    /// <summary>In a moment something opens by itself: nothing else should begin in the street.</summary>
    public bool OpensSoon { get; set; }
    /// <summary>The street has something new to show: nobody explains it yet.</summary>
    public bool IsBeingPainted { get; set; }
    /// <summary>It had, in this visit: what was there before is explained another time.</summary>
    public bool HasNews { get; set; }

    /// <summary>Somebody looks at what he was given, or at a card that it led to: news can wait.</summary>
    public bool IsReceiving
    {
        get
        {
            var panel = GetControllerUI(currentWindow);
            for (int steps = 0; panel != null && steps < 9; steps++, panel = GetControllerUI(panel.originPanelType))       // two may have opened each other
                if (panel.windowType == TypeWindowInMainMenu.ShowItems) return true;
            return false;
        }
    }

    /// <summary>The menu whose scene is shown, if one is.</summary>
    public static PanelController? Instance => Stage.Current.Service<MainMenuBasePanel.Host>().Controller;

    /// <summary>The way back leads out of the menu.</summary>
    public event Action? Left;
    /// <summary>A window was asked for: whoever frees old ones wants to know.</summary>
    public event Action<MainMenuBasePanel>? Used;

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

    // ---- finding

    /// <summary>A window, made now if need be. Null for None, and for one that nobody builds.</summary>
    public MainMenuBasePanel? GetPanelPopup(TypeWindowInMainMenu type)
    {
        if (type == TypeWindowInMainMenu.None) return null;
        var panel = GetControllerUI(type) ?? LoadFromResources(type);
        if (panel != null) Used?.Invoke(panel);
        return panel;
    }

    /// <summary>The same by what it can do: its class, or an interface through which one subject's windows speak to another's.</summary>
    public T? GetPanelControl<T>(TypeWindowInMainMenu type) where T : class => GetPanelPopup(type) as T;

    /// <summary>A window that was made before.</summary>
    public MainMenuBasePanel? GetControllerUI(TypeWindowInMainMenu type) => allController.GetValueOrDefault(type) is { IsGone: false } panel ? panel : null;
    [Offered] public bool isExistInScene(TypeWindowInMainMenu type) => GetControllerUI(type) != null;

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

    /// <summary>Puts a window in front; nothing puts all away.</summary>
    public void OpenPopup(MainMenuBasePanel? panel)
    {
        currentWindow = panel?.windowType ?? TypeWindowInMainMenu.None;
        panel?.Open();
        originWindow = panel?.originPanelType ?? TypeWindowInMainMenu.None;
    }

    /// <summary>Puts a window in front and remembers no way back.</summary>
    public void OpenPopupOnly(TypeWindowInMainMenu type) => OpenPopup(GetPanelPopup(type));

    /// <summary>Puts a window in front that others have led away from.</summary>
    internal void OpenAgain(TypeWindowInMainMenu type)
    {
        var panel = GetPanelPopup(type);
        if (panel is not { IsOpened: false })
        {
            OpenPopup(panel);
            return;
        }
        panel.IsBack = true;
        try { OpenPopup(panel); }
        finally { panel.IsBack = false; }
        panel.ComeAgain();
    }

    /// <summary>Opens a window over the one in front.</summary>
    /// <param name="back">Runs when the way back leads out of it.</param>
    public void OpenPopupAndKeepParent(TypeWindowInMainMenu type, Action? back = null)
    {
        if (GetPanelPopup(type) is not { } panel) return;
        if (type != currentWindow) Remember(panel, back);
        OpenPopup(panel);
    }

    /// <summary>Opens a window in place of the one in front, which comes again on the way back.</summary>
    public void OpenPopupAndCloseParent(TypeWindowInMainMenu type, Action? back = null)
    {
        if (type == currentWindow || GetPanelPopup(type) is not { } panel) return;
        Remember(panel, back);
        ClosePanel(GetControllerUI(currentWindow), true);
        OpenPopup(panel);
    }

    /// <summary>Opens a window in place of all that are open.</summary>
    public void OpenPopupAndCloseAllParentBefore(TypeWindowInMainMenu type, Action? back = null)
    {
        if (type == currentWindow || GetPanelPopup(type) is not { } panel) return;
        Remember(panel, back);
        CloseAllOpen();
        OpenPopup(panel);
    }

    void Remember(MainMenuBasePanel panel, Action? back)
    {
        if (panel.IsOpened) ClosePanel(panel, true);       // it lies below those that it led to: it comes forward
        panel.AddCallBack(back);
        panel.originPanelType = currentWindow;
    }

    /// <summary>Lays what led to the window in front below it again, up to the one that fills the screen: a sheet doesn't lie over the bare street.</summary>
    public void LayBelow()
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
            if (panel is { IsGone: false, IsOpened: true }) panel.CloseNotPlayAnimation();
    }

    /// <summary>One step back: closes the window in front and opens the one it came from.</summary>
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
        ClosePanel(panel, GetPanelPopup(originWindow) is { IsOpened: false });       // the other one unrolls in its place
        panel.OpenPanelParent();
        try { panel.CallActionOpenParentAgain(); }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>Closes the window in front and all those that led to it. Their ways back are forgotten.</summary>
    public void CloseToNonePopup()
    {
        while (GetControllerUI(currentWindow) is { } panel)
        {
            var next = panel.originPanelType;
            panel.originPanelTypes.Clear();                // two windows may have opened each other: the second visit ends here
            panel.listActionCallBackOpenParentAgain.Clear();
            ClosePanel(panel, false);
            currentWindow = next;
        }
        currentWindow = originWindow = TypeWindowInMainMenu.None;
    }

    [Offered] public void CloseToPopup(TypeWindowInMainMenu type)
    {
        CloseToNonePopup();
        OpenPopupOnly(type);
    }

    // ---- making room for a popup that all scenes share

    public void HideCurrentPanel() => GetControllerUI(currentWindow)?.ClosePanelOnly();

    public void ShowCurrentPanel()
    {
        if (GetControllerUI(currentWindow) is not { IsOpened: false } panel) return;
        panel.OpenPanelOnly();
        panel.ComeAgain();
    }

    /// <summary>What the back key does in the menu.</summary>
    public void BackGlobalWindow()
    {
        if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.CloseNotificationPopUp();
        else if (currentWindow != TypeWindowInMainMenu.None) CloseCurrentPopupAndOpenOrigin();
        else Left?.Invoke();
    }
}
