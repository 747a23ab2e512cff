using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A popup that every scene shares. It is built when it is first needed, and lives as long as the game.</summary>
public abstract class SharedPopup : Component
{
    UIAniamtionOnOff? sheet;

    public UIAniamtionOnOff panel => sheet ??= new(Get<Window>()!);
    public bool IsOpen => sheet is { IsOpen: true };

    internal PopupType Kind { get; set; }

    protected static PopupManager Manager => PopupManager.Instance;

    /// <summary>Lies down above everything. False, with nothing changed, if it is open already.</summary>
    public bool Open(Action? closed = null) => Manager.Open(this, closed);

    /// <summary>Builds what is seen.</summary>
    protected internal abstract void Build();

    /// <summary>What the back key does while this is the popup in front.</summary>
    protected internal virtual void Back() => Manager.Close(this);
}
