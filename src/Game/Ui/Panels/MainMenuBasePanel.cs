using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A window of the main menu. It stores from which windows it was opened, and the callbacks for returning to them.</summary>
public abstract class MainMenuBasePanel : Component
{
    /// <summary>Service that holds the controller of the open main menu; null if the menu is closed.</summary>
    public sealed class Host { public PanelController? Controller; }

    public TypeWindowInMainMenu windowType;
    public bool isCanDestroyOnClose;
    public readonly List<TypeWindowInMainMenu> originPanelTypes = [];
    public readonly List<Action?> listActionCallBackOpenParentAgain = [];

    protected PanelController? Controller => Stage.Service<Host>().Controller;

    /// <summary>The window from which this one was last opened. Setting it pushes to the stack; setting None pops.</summary>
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

    /// <summary>Removes the last callback and runs it.</summary>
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

    /// <summary>Returns to the window from which this one was opened.</summary>
    public void OpenPanelParent()
    {
        var origin = originPanelType;
        RemoveParent();
        Controller?.Reopen(origin);
    }

    [PublicApi] public void OpenPanelWithoutCloseParent() => OpenPanelOnly();
    [PublicApi] public void ClosePanelWithoutOpenParent() => ClosePanelOnly();

    // ---- overridden by the kinds of windows

    public abstract bool IsOpened { get; }
    /// <summary>Whether the window opens again after another one was closed, and keeps its state.</summary>
    protected internal bool IsReopening { get; internal set; }
    /// <summary>Whether the back step can close the window. Otherwise it calls <see cref="ProcessBackButton"/>.</summary>
    public virtual bool CanClose => true;
    public virtual void Open() { }
    /// <summary>Closes the window and returns to the previous one.</summary>
    public abstract void Close();
    public virtual void ProcessBackButton() { }
    public abstract void OpenPanelOnly();
    /// <summary>Called after the window was opened again: restores the keyboard focus.</summary>
    public virtual void OnReopened() { }
    public abstract void ClosePanelOnly();
    public abstract void CloseNotPlayAnimation();
}
