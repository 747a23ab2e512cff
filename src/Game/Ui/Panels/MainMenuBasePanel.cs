using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A window of the main menu. It remembers which windows it was opened from, and what they want to do when it is their turn again.</summary>
public abstract class MainMenuBasePanel : Component
{
    /// <summary>The main menu puts itself here while it is open.</summary>
    public sealed class Host { public PanelController? Controller; }

    public TypeWindowInMainMenu windowType;
    public bool isCanDestroyOnClose;
    public readonly List<TypeWindowInMainMenu> originPanelTypes = [];
    public readonly List<Action?> listActionCallBackOpenParentAgain = [];

    protected PanelController? Controller => Stage.Service<Host>().Controller;

    /// <summary>The window it was last opened from. Setting one adds it; setting None takes the last one off.</summary>
    public TypeWindowInMainMenu originPanelType
    {
        get => originPanelTypes.Count > 0 ? originPanelTypes[^1] : TypeWindowInMainMenu.None;
        set
        {
            if (value == TypeWindowInMainMenu.None) RemoveParent();
            else originPanelTypes.Add(value);
        }
    }

    public void RemoveParent() => Pop(originPanelTypes);

    public Action? actionCallBackOpenParentAgain => listActionCallBackOpenParentAgain.Count > 0 ? listActionCallBackOpenParentAgain[^1] : null;

    public void AddCallBack(Action? callback) => listActionCallBackOpenParentAgain.Add(callback);

    /// <summary>Runs the last callback, once.</summary>
    public void CallActionOpenParentAgain()
    {
        var callback = actionCallBackOpenParentAgain;
        Pop(listActionCallBackOpenParentAgain);
        callback?.Invoke();
    }

    static void Pop<T>(List<T> stack)
    {
        if (stack.Count > 0) stack.RemoveAt(stack.Count - 1);
    }

    /// <summary>Opens the window it came from.</summary>
    public void OpenPanelParent()
    {
        var origin = originPanelType;
        RemoveParent();
        Controller?.OpenAgain(origin);
    }

    [Offered] public void OpenPanelWithoutCloseParent() => OpenPanelOnly();
    [Offered] public void ClosePanelWithoutOpenParent() => ClosePanelOnly();

    // ---- what kinds of windows do

    public abstract bool IsOpened { get; }
    /// <summary>The way back leads here again: it opens as it was left.</summary>
    protected internal bool IsBack { get; internal set; }
    /// <summary>False keeps the back step from closing it; <see cref="ProcessBackButton"/> is called in its place.</summary>
    public virtual bool CanClose => true;
    public virtual void Open() { }
    /// <summary>Closes it and goes back to where it came from.</summary>
    public abstract void Close();
    public virtual void ProcessBackButton() { }
    public abstract void OpenPanelOnly();
    /// <summary>It has come again: the keys go on where they were.</summary>
    public virtual void ComeAgain() { }
    public abstract void ClosePanelOnly();
    public abstract void CloseNotPlayAnimation();
}
